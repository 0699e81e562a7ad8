import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { useUnconfirmedSubmissions } from '@/core/http/useUnconfirmedSubmissions';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { readStockOrderId } from '@/records/orders/stockOrders';
import { FoldedHelp } from '@/resource-list/frame/FoldedHelp';
import { keepFactsTogether } from '@/resource-list/frame/keepFactsTogether';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ExportButton } from '@/ui/buttons/ExportButton';
import { FilterChips } from '@/ui/buttons/FilterChips';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { OpenSubmissions } from '@/ui/submissions/OpenSubmissions';
import { TypeaheadSelect } from '@/ui/typeahead/TypeaheadSelect';

import { exportDueOrders } from './exportDueOrders';
import { type DueFilters, ORDER_AGE_FILTERS, ORDER_TYPE_FILTERS, sumUnpaid, supplierOptions } from './longDueOrders';
import type { LongDueState, LongDueViewModel } from './longDueViewModel';

interface LongDueFiltersProps {
  readonly viewModel: LongDueViewModel;
  readonly state: LongDueState;
  readonly shown: readonly JsonRecord[];
  readonly sections: number;
  readonly filters: DueFilters;
  onFilter(change: Partial<DueFilters>): void;
}

const HELP =
  'Unpaid stock, direct, and indirect orders, grouped by registration name exactly as written. Longest due is first inside each name. Paying a direct or indirect order also pays the linked expense.';
const FORMATS = ['PDF', 'Excel'] as const;

export function LongDueFilters({ viewModel, state, shown, sections, filters, onFilter }: LongDueFiltersProps) {
  const styles = useStyles(buildStyles);
  const { orders, isLoading, isLoaded, isPaying, isOutdated, selection, error } = state;
  const [isExporting, setExporting] = useState(false);
  const options = supplierOptions(orders);
  const picked = options.find(({ id }) => id === filters.supplierId);
  const share = async (format: (typeof FORMATS)[number]) => {
    setExporting(true);
    await exportDueOrders(format, state, filters);
    setExporting(false);
  };
  const open = useUnconfirmedSubmissions(orders.map((order) => `stock-order:${readStockOrderId(order)}` as const));
  return (
    <View style={styles.header}>
      <OpenSubmissions token={viewModel.token} open={open} onSettled={viewModel.load} />
      <View style={styles.fields}>
        <TypeaheadSelect
          label="Supplier"
          placeholder="Supplier name — type to pull the name"
          value={filters.supplierText}
          options={options}
          onChangeText={(supplierText) => onFilter({ supplierText, supplierId: '' })}
          onSelect={({ id, label }) => onFilter({ supplierText: label, supplierId: String(id) })}
          showInitialOnFocus
          showLoadingWhenEmpty={false}
          maxVisible={40}
          hint={supplierHint(options.length, state, picked?.label)}
          containerStyle={styles.field}
        />
        <FormTextField
          label="Registration name"
          placeholder="Registration name — as written"
          value={filters.registration}
          autoCorrect={false}
          autoCapitalize="characters"
          onChangeText={(registration) => onFilter({ registration })}
          containerStyle={styles.field}
        />
      </View>
      <View style={styles.chips}>
        <FilterChips
          label="Type"
          choices={ORDER_TYPE_FILTERS}
          chosen={filters.type}
          onChoose={(type) => onFilter({ type })}
          wraps
        />
        <FilterChips
          label="Due"
          choices={ORDER_AGE_FILTERS}
          chosen={filters.age}
          onChoose={(age) => onFilter({ age })}
          wraps
        />
      </View>
      <View style={styles.buttons}>
        <ActionButton
          label="Select all shown"
          tone="plain"
          disabled={isLoading || isPaying}
          onPress={() =>
            viewModel.store.setState({
              selection: new Set([...selection, ...shown.map(readStockOrderId).filter(Boolean)]),
            })
          }
        />
        <ActionButton
          label="Clear selection"
          tone="quiet"
          disabled={isPaying}
          onPress={() => viewModel.store.setState({ selection: new Set() })}
        />
        <ActionButton
          label="Refresh"
          tone="quiet"
          disabled={isLoading || isPaying}
          onPress={() => void viewModel.load()}
        />
        <View style={styles.exports}>
          {FORMATS.map((format) => (
            <ExportButton
              key={format}
              label={isExporting ? 'Exporting…' : `Export ${format}`}
              busy={isExporting}
              disabled={isPaying}
              onPress={() => void share(format)}
            />
          ))}
        </View>
      </View>
      {isLoaded && (
        <FoldedHelp text={HELP}>
          <Text style={styles.sum}>
            {keepFactsTogether(
              `${shown.length} unpaid · ${sections} registration name(s) · ${formatMoneyWhole(sumUnpaid(shown))}`,
            )}
          </Text>
        </FoldedHelp>
      )}
      {error !== null && (
        <Text role="alert" style={styles.error}>
          {error}
        </Text>
      )}
      {isOutdated && !isPaying && !isLoading && (
        <Text style={styles.error}>
          Couldn’t reload the orders after the last payment. Press Refresh before you pay again.
        </Text>
      )}
    </View>
  );
}

function supplierHint(
  count: number,
  { isLoading, isLoaded }: LongDueState,
  picked: string | undefined,
): string | undefined {
  if (picked) return `Supplier: ${picked}`;
  if (count > 0) return undefined;
  if (isLoading) return 'Loading suppliers…';
  return isLoaded ? 'No supplier name matches unpaid orders.' : undefined;
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    header: { gap: PREMIUM_SPACE.sm, paddingHorizontal: PREMIUM_SPACE.md, paddingBottom: PREMIUM_SPACE.sm },
    fields: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'flex-start', gap: PREMIUM_SPACE.sm },
    field: { flexGrow: 1, flexShrink: 1, flexBasis: 280 },
    // Rows of chips have their own margin, which this cancels.
    chips: { flexDirection: 'row', flexWrap: 'wrap', marginHorizontal: -PREMIUM_SPACE.md },
    sum: { fontSize: PREMIUM_TYPE.body, fontWeight: '700', color: palette.ink },
    buttons: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: PREMIUM_SPACE.sm },
    exports: { flexDirection: 'row', gap: PREMIUM_SPACE.sm, marginLeft: 'auto' },
    error: { fontSize: PREMIUM_TYPE.meta, lineHeight: 19, fontWeight: '600', color: palette.danger },
  });
