/*
 * Lays out one supplier's workspace: the ledger's loading state, bill posting, the tabs and the
 * content of the chosen tab. The chosen tab, the ledger and the orders are read from list state by
 * supplier id, so the parts stay in step without passing rows to each other. Opening the panel
 * starts loading the expenses, and parts that change data receive one shared reload. The ledger
 * list serves both expense tabs, while orders and plans bring their own views.
 */
import { type ReactNode, useEffect, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { formatMoneyWhole, formatWhole } from '@/core/money/moneyText';
import { useAutoLoad } from '@/core/server-calls/useAutoLoad';
import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { isExpenseOverpaid, sumExpenseOverpaymentTzs } from '@/records/expenses/expenseAmounts';
import { pickAuthorisedSupplierName, readSupplierId } from '@/records/suppliers/supplierNames';
import type { ReloadHandler } from '@/resource-list/contract/cardHeader';
import type { Row } from '@/resource-list/contract/row';
import { loadReferenceLists } from '@/resource-list/engine/referenceLists';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { exportStateSlice } from '@/resource-list/exports/runExport';
import { SmallButton } from '@/resource-list/frame/CardButton';
import { FilterChip, FilterChipRow } from '@/ui/buttons/FilterChips';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';

import { exportSupplierExpenses, type SupplierFileFormat } from '../details/supplierFiles';
import { LedgerList } from '../ledger/LedgerList';
import { getSupplierLedger, loadAllSupplierExpenses } from '../ledger/supplierLedger';
import { getSupplierPanel, type SupplierTab } from '../ledger/supplierPanelSlice';
import { changeSupplierOrders, countPayableOrders, getSupplierOrders } from '../orders/supplierOrders';
import { ExtraPayment } from '../overpaid/ExtraPayment';
import { FixTools } from '../overpaid/FixTools';
import { PayTools } from '../payments/PayTools';
import { BillPosting } from './BillPosting';
import { openSupplierTab } from './openSupplierTab';

/**
 * These two tabs are imported on demand, because many visits to a supplier need only the expenses.
 */
const SupplierOrdersTab = createLazyComponent(
  async () => (await import('../orders/SupplierOrdersTab')).SupplierOrdersTab,
);
const PaymentPlans = createLazyComponent(
  async () => (await import('@/finance/orders/plans/OrderPaymentPlansPanel')).OrderPaymentPlansPanel,
);

interface SupplierPanelProps {
  readonly supplier: Row;
  /** Reloads the supplier's funds and totals. The panel reloads everything else itself. */
  readonly reload: ReloadHandler;
}

export function SupplierPanel({ supplier, reload }: SupplierPanelProps) {
  const list = useOpenList();
  const supplierId = readSupplierId(supplier);
  const { tab } = useListState((open) => getSupplierPanel(open, supplierId));
  const canMutate = useListState((open) => open.getSetup().rights.canMutate);

  useAutoLoad(['/expenses/suppliers'], () => void loadAllSupplierExpenses(list, supplierId), supplierId);
  // `void` makes the effect return undefined. React would otherwise receive the promise where it
  // expects a cleanup function.
  useEffect(() => void loadReferenceLists(list, ['expenseTypes']), [list]);

  // The reload given to the children. It forces a new load of the ledger, since a change may have
  // altered rows that are already loaded, and runs the caller's reload beside it. It resolves once
  // both are done.
  const readAll = async () => {
    await Promise.all([loadAllSupplierExpenses(list, supplierId, { forced: true }), reload()]);
  };
  // The payment tools belong to the "all" tab and need the right to change data. FixTools does
  // that check itself, so the "extra" tab can still show its help text to other users. PlansTab is
  // always rendered and decides from isOpen what to show.
  return (
    <View style={layout.panel}>
      <LedgerHead supplierId={supplierId} />
      <BillPosting supplier={supplier} reload={readAll} />
      <Tabs supplier={supplier} canMutate={canMutate} />
      {tab === 'all' && canMutate && <PayTools supplierId={supplierId} />}
      {tab === 'extra' && <FixTools supplierId={supplierId} reload={readAll} />}
      {tab === 'orders' && <SupplierOrdersTab supplier={supplier} reload={readAll} />}
      <PlansTab supplier={supplier} isOpen={tab === 'plans'} reload={readAll} />
      {(tab === 'all' || tab === 'extra') && (
        <LedgerList
          supplierId={supplierId}
          reload={readAll}
          exportButtons={<ExportButtons supplier={supplier} />}
          renderExtra={(expense): ReactNode => <ExtraPayment expense={expense} reload={readAll} />}
        />
      )}
    </View>
  );
}

function LedgerHead({ supplierId }: { readonly supplierId: string }) {
  const list = useOpenList();
  const styles = useStyles(buildStyles);
  const { rows, total, isLoading, isComplete } = useListState((open) => getSupplierLedger(open, supplierId));
  // n is the number of loaded rows and m the total, where 0 also stands for a total that isn't
  // known yet.
  const [n, m] = [rows.length, total ?? 0];
  const more = () => void loadAllSupplierExpenses(list, supplierId);
  // With 50 rows loaded, a total of 120 gives "showing 50 of 120". With all 120 loaded it gives
  // "120 (120 total)", and with no known total just the 50.
  const all = m > n ? ` of ${formatWhole(m)}` : m > 0 ? ` (${formatWhole(m)} total)` : '';
  // The load buttons need 0 < n < m, so they stay hidden before the first rows arrive and while
  // the total is unknown. During a load the progress note takes their place.
  return (
    <View style={layout.row}>
      <Text style={styles.head}>{`Gharama zote / All expenses: showing ${formatWhole(n)}${all}`}</Text>
      {isLoading && (
        <Text accessibilityLiveRegion="polite" style={styles.note}>
          {`Loading ${formatWhole(n)} / ${m > 0 ? formatWhole(m) : '…'}…`}
        </Text>
      )}
      {!isLoading && !isComplete && n > 0 && n < m && (
        <>
          <SmallButton label={`Load more (${formatWhole(n)} / ${formatWhole(m)})`} onPress={more} />
          <SmallButton label={`Load all (${formatWhole(m)})`} onPress={more} />
        </>
      )}
    </View>
  );
}

interface TabsProps {
  readonly supplier: Row;
  readonly canMutate: boolean;
}

function Tabs({ supplier, canMutate }: TabsProps) {
  const list = useOpenList();
  const supplierId = readSupplierId(supplier);
  const { tab } = useListState((open) => getSupplierPanel(open, supplierId));
  const { rows } = useListState((open) => getSupplierLedger(open, supplierId));
  // Null means that there is no count to show, so the label has no number. A count of zero is
  // shown as 0.
  const payable = useListState((open) => countPayableOrders(getSupplierOrders(open, supplierId)));
  // Worked out from the loaded rows, so the count and the sum can still grow while the ledger
  // loads. Two expenses overpaid by 30 and 20 give a count of 2 and a sum of 50.
  const overpaid = rows.filter(isExpenseOverpaid);
  const extra = overpaid.length > 0 ? ` · ${formatMoneyWhole(sumExpenseOverpaymentTzs(overpaid))}` : '';
  // The orders tab is offered only to users who may change data. Its `as const` keeps the id a
  // literal, so that the spread still fits SupplierTab.
  const tabs: readonly { readonly id: SupplierTab; readonly label: string }[] = [
    { id: 'all', label: `All expenses (${formatWhole(rows.length)})` },
    { id: 'extra', label: `Extra payments (${formatWhole(overpaid.length)}${extra})` },
    ...(canMutate
      ? [{ id: 'orders', label: payable === null ? 'Pay orders' : `Pay orders (${formatWhole(payable)})` } as const]
      : []),
    { id: 'plans', label: 'Payment plans' },
  ];
  // Goes through openSupplierTab rather than just storing the tab, because some tabs also need a
  // reload or a focused supplier.
  return (
    <FilterChipRow label="Supplier" wraps>
      {tabs.map(({ id, label }) => (
        <FilterChip key={id} label={label} selected={id === tab} onPress={() => openSupplierTab(list, supplier, id)} />
      ))}
    </FilterChipRow>
  );
}

interface PlansTabProps {
  readonly supplier: Row;
  readonly isOpen: boolean;
  readonly reload: ReloadHandler;
}

/** Stays mounted behind other tabs, so that the user's choices aren't lost. */
function PlansTab({ supplier, isOpen, reload }: PlansTabProps) {
  const list = useOpenList();
  const supplierId = readSupplierId(supplier);
  const name = pickAuthorisedSupplierName(supplier);
  const token = useListState((open) => open.getSetup().session.token);
  const canMutate = useListState((open) => open.getSetup().rights.canMutate);
  const { registration, planStatus } = useListState((open) => getSupplierOrders(open, supplierId));
  // Remembers that the tab has been open once. It starts as true if the panel opens directly on
  // the plans.
  const [wasOpen, setWasOpen] = useState(isOpen);
  // Setting state while rendering makes React render again at once. The `!wasOpen` test ends this
  // after one extra pass; without it the renders would repeat without end.
  if (isOpen && !wasOpen) setWasOpen(true);
  // Until the first visit nothing is mounted. After that the plans stay mounted, and `visible`
  // tells them whether their tab is the open one.
  if (!wasOpen) return null;
  // The search starts from the registration query stored with the supplier's orders, and a changed
  // status filter is written back there. The supplier filter is fixed to this supplier, whose id
  // serves as the label if no name is found.
  return (
    <PaymentPlans
      token={token}
      canMutate={canMutate}
      visible={isOpen}
      moduleMode
      lockSupplierFilter
      filterSupplierId={supplierId}
      filterSupplierQuery={name}
      supplierOptions={[{ id: supplierId, label: name || supplierId }]}
      initialRegistrationQuery={registration.query}
      statusFilter={planStatus}
      onStatusFilterChange={(status) => changeSupplierOrders(list, supplierId, { planStatus: status })}
      onPosted={() => void reload()}
    />
  );
}

function ExportButtons({ supplier }: Pick<SupplierPanelProps, 'supplier'>) {
  const list = useOpenList();
  const { payStatus } = useListState((open) => getSupplierPanel(open, readSupplierId(supplier)));
  // True while the list has any export running, so both buttons wait and not just the pressed one.
  const isExporting = useListState((open) => open.read(exportStateSlice).running !== null);
  // Puts the payment status before the format in the label, so that the user sees that the export
  // is filtered. For "all" nothing is added and the label reads "Export PDF".
  const which = payStatus === 'all' ? '' : `${payStatus} `;
  const share = (format: SupplierFileFormat) => void exportSupplierExpenses(list, supplier, format);
  return (
    <View style={layout.row}>
      <SmallButton
        label={isExporting ? 'Exporting…' : `Export ${which}PDF`}
        disabled={isExporting}
        onPress={() => share('pdf')}
      />
      <SmallButton
        label={isExporting ? 'Exporting…' : `Export ${which}Excel`}
        disabled={isExporting}
        onPress={() => share('xlsx')}
      />
    </View>
  );
}

const layout = StyleSheet.create({
  panel: { gap: PREMIUM_SPACE.sm, paddingHorizontal: PREMIUM_SPACE.md, paddingVertical: PREMIUM_SPACE.md },
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: PREMIUM_SPACE.md },
});

/**
 * Kept apart from `layout`, because these colours depend on the palette that useStyles supplies.
 */
const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    head: { fontSize: PREMIUM_TYPE.body, fontWeight: '700', color: palette.ink },
    note: { fontSize: PREMIUM_TYPE.meta, color: palette.muted },
  });
