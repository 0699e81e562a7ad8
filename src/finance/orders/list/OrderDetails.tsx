import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';

import { LOADING, type Loaded } from '@/core/actions/loaded';
import { parseApiError } from '@/core/http/errorSentences';
import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { autoLoadField } from '@/core/view-models/autoLoadField';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import { createViewModel } from '@/core/view-models/viewModel';
import {
  getPurchaseOrderLineRows,
  type PurchaseOrderLineRow,
  readOrderCurrency,
} from '@/reports/orders/purchaseOrderFields';
import { buildSingleStockOrderSections } from '@/reports/orders/purchaseOrderSections';
import { reportCellText } from '@/reports/writers/reportModel';
import type { RowViewProps } from '@/resource-list/contract/recordKind';
import type { Row } from '@/resource-list/contract/row';
import { useListState } from '@/resource-list/engine/useOpenList';
import { FactLines } from '@/resource-list/frame/FactLines';
import { Spinner } from '@/ui/icons/Spinner';
import { DataTable, type TableColumn } from '@/ui/lists/DataTable';
import { ReadFailure } from '@/ui/pages/ReadFailure';

import { fetchOrderWithItems } from './singleOrderExports';

/** Loads the items, because the orders in the list don't have them. */
export function OrderDetails({ row }: RowViewProps) {
  const styles = useStyles(buildStyles);
  const token = useListState((list) => list.getSetup().session.token) ?? '';
  const [viewModel] = useState(() => {
    const first: { readonly order: Loaded<Row> } = { order: LOADING };
    const created = createViewModel(first);
    autoLoadField(created, 'order', {
      dependsOn: ['/stock-orders'],
      load: () => fetchOrderWithItems(token, row),
      failure: (error) => `Couldn't load the items of this order. ${parseApiError(error)}`,
    });
    return created;
  });
  useAutoReload(viewModel);
  const { status, value, message } = useStore(viewModel.store, ({ order }) => order);
  const lines = value && getPurchaseOrderLineRows(value);
  return (
    <View style={styles.details}>
      <FactLines facts={factsOf(value ?? row)} />
      {status === 'loading' && <Spinner aria-label="Loading the items" style={styles.loading} />}
      <ReadFailure message={message} onRetry={viewModel.load} />
      {lines?.length === 0 && <Text style={styles.none}>This order has no items.</Text>}
      {value && lines && lines.length > 0 && (
        <DataTable
          label="Ordered items"
          columns={columnsIn(readOrderCurrency(value))}
          rows={lines}
          keyOf={({ no }) => no}
        />
      )}
    </View>
  );
}

/** The same facts as in the order's own files. */
function factsOf(order: Row): readonly string[] {
  const [[, ...facts] = []] = buildSingleStockOrderSections(order).map(({ rows }) => rows);
  return facts.flatMap(([name, value]) => (value ? `${reportCellText(name)}: ${reportCellText(value)}` : []));
}

function columnsIn(currency: string): readonly TableColumn<PurchaseOrderLineRow>[] {
  return [
    { label: 'Description', width: 104, textOf: ({ description }) => description },
    { label: 'Qty', width: 40, isAmount: true, textOf: ({ qty }) => qty },
    { label: `Unit price (${currency})`, width: 82, isAmount: true, textOf: ({ unitPrice }) => unitPrice },
    { label: `Total (${currency})`, width: 84, isAmount: true, textOf: ({ lineTotal }) => lineTotal },
  ];
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    details: { gap: PREMIUM_SPACE.sm, maxWidth: 720 },
    loading: { alignSelf: 'flex-start' },
    none: { fontSize: PREMIUM_TYPE.meta, color: palette.muted },
  });
