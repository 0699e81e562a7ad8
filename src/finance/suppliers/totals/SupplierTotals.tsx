import { StyleSheet, Text, View } from 'react-native';

import { memoizeByObject } from '@/core/json/memoizeByObject';
import { type FieldList, fieldList, firstFilledText } from '@/core/json/recordFields';
import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { parseMoneyDigitsOnly } from '@/records/rowAmounts';
import { readSupplierId } from '@/records/suppliers/supplierNames';
import type { Row } from '@/resource-list/contract/row';
import { loadStateSlice } from '@/resource-list/engine/loadStateSlice';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { FormHelp } from '@/resource-list/forms/FormBox';
import { FoldedHelp } from '@/resource-list/frame/FoldedHelp';
import { createExplainedSummary } from '@/resource-list/frame/ListSummary';
import { FigureCards } from '@/ui/figures/FigureCards';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';
import { ReadFailure } from '@/ui/pages/ReadFailure';
import { supplierRollupSlice } from '../list/supplierRollupSlice';
import { isSuppliersListExact, supplierSlice } from '../list/supplierSlice';
import { loadSupplierRollups } from '../list/watchSupplierRollups';
import { readSupplierName } from '../records/supplierForm';
import { buildMoneyFigure, ExpenseFigures } from './ExpenseFigures';
import { calculateDepositNeeds } from './supplierFunds';

const CURRENT = fieldList('used_amount', 'current_balance');
const AVAILABLE = fieldList('available_amount', 'available_balance');
const TOTAL = fieldList('total_amount', 'total_balance');
const HELP = [
  'Salio la suppliers wote wenye ruhusa kwenye moduli hii — si matokeo ya utafutaji / All authorised suppliers on this module, not the search result.',
  'Takwimu za gharama za suppliers wote wenye ruhusa — si supplier mmoja. / All authorised suppliers, not the selected card.',
  'Tap an amount or count to copy plain digits (currency prefix omitted).',
  'Rudisha salio kutoka rekodi / Sync totals from records. Ongeza salio kwa mkono / Add manual entry.',
  'Open a supplier card below to use Sync balance or Add balance for that supplier.',
].join(' ');

interface Balances {
  readonly current: number;
  readonly available: number;
  readonly total: number;
}

function sumBalances(suppliers: readonly Row[]): Balances {
  const sum = (fields: FieldList) =>
    suppliers.reduce((all, supplier) => all + parseMoneyDigitsOnly(firstFilledText(supplier, fields)), 0);
  return { current: sum(CURRENT), available: sum(AVAILABLE), total: sum(TOTAL) };
}

const balancesOfAll = memoizeByObject(sumBalances);

const FoundSuppliers = createExplainedSummary(
  'Deposited funds are not an expense overpayment. Outstanding is unpaid bills. Amount to deposit is unpaid minus available funds.',
);

export function SupplierSummary() {
  return (
    <>
      <SupplierTotals />
      <FoundSuppliers />
    </>
  );
}

/** Includes all suppliers, even during a search. Folded on phones. */
function SupplierTotals() {
  const { isCompact } = useLayoutBreakpoint();
  const flags = useListState((open) => open.getSetup().flags);
  if (!isSuppliersListExact(flags)) return null;
  return (
    <View style={layout.panel}>
      {isCompact ? (
        <ExpandableDetails label="Overall totals">
          <Totals />
        </ExpandableDetails>
      ) : (
        <Totals />
      )}
    </View>
  );
}

function Totals() {
  const styles = useStyles(buildStyles);
  const { isCompact } = useLayoutBreakpoint();
  const suppliers = useListState((open) => open.rows('loaded'));
  const { loading, loadError } = useListState((open) => open.read(loadStateSlice));
  // The sum of only some suppliers would look like the total.
  if (loading === 'rest' || (suppliers.length === 0 && loading)) return <FormHelp text="Loading totals…" />;
  if (suppliers.length === 0 && loadError) {
    return <FormHelp text="Totals unavailable until the list loads. They are not zero." />;
  }
  const balances = balancesOfAll(suppliers);
  return (
    <FoldedHelp text={HELP}>
      <View style={layout.halves}>
        <View style={layout.half}>
          {!isCompact && <Text style={styles.title}>Overall totals</Text>}
          <BalanceCards {...balances} />
          <SelectedSupplier />
        </View>
        <View style={[layout.half, layout.ofFour]}>
          <Text style={styles.title}>Overall expense summary</Text>
          <ExpenseSummary suppliers={suppliers} />
        </View>
      </View>
    </FoldedHelp>
  );
}

function BalanceCards({ current, available, total }: Balances) {
  return (
    <FigureCards
      figures={[
        buildMoneyFigure('Current', current),
        buildMoneyFigure('Available', available),
        buildMoneyFigure('Total', total),
      ]}
    />
  );
}

function ExpenseSummary({ suppliers }: { readonly suppliers: readonly Row[] }) {
  const list = useOpenList();
  const rollups = useListState((open) => open.read(supplierRollupSlice));
  const { status, value, message } = rollups.supplierModuleRollup;
  const each = rollups.supplierExpenseRollups;
  const needs = each.value && calculateDepositNeeds(suppliers)(each.value);
  return (
    <>
      {status === 'loading' && <FormHelp text="Inapakia…" />}
      {value && <ExpenseFigures totals={value} gap={needs?.missing ?? null} tooMuch={needs?.tooMuch} />}
      <ReadFailure message={message || each.message} onRetry={() => loadSupplierRollups(list)} />
    </>
  );
}

function SelectedSupplier() {
  const styles = useStyles(buildStyles);
  const supplier = useListState((open) => {
    const { focusedSupplierId } = open.read(supplierSlice);
    return focusedSupplierId ? open.rows('loaded').find((row) => readSupplierId(row) === focusedSupplierId) : undefined;
  });
  if (!supplier) return null;
  return (
    <>
      <Text style={styles.title}>Selected supplier</Text>
      <FormHelp text={`${readSupplierName(supplier) || 'This supplier'} only. Overall totals above are unchanged.`} />
      <BalanceCards {...sumBalances([supplier])} />
    </>
  );
}

const layout = StyleSheet.create({
  panel: { width: '100%', paddingHorizontal: PREMIUM_SPACE.md, paddingBottom: PREMIUM_SPACE.xs },
  halves: { flex: 1, flexDirection: 'row', flexWrap: 'wrap', alignItems: 'flex-start', gap: PREMIUM_SPACE.md },
  half: { flexGrow: 1, flexShrink: 1, flexBasis: 300, gap: PREMIUM_SPACE.xs },
  ofFour: { flexBasis: 410 },
});

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    title: { fontSize: PREMIUM_TYPE.meta, fontWeight: '700', color: palette.ink },
  });
