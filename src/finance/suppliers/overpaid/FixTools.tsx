/*
 * Offers the tools for picking a supplier's overpaid expenses by filter or by day range and then
 * correcting them together. The days live in the supplier's panel state, while the selection and
 * the progress live in overpaymentFixSlice, which the bottom bar reads too. Both select buttons
 * first load the complete ledger and then add to the selection. Users who may not change data see
 * only the first help text.
 */
import { StyleSheet, View } from 'react-native';

import { PREMIUM_SPACE } from '@/core/theme/palette';
import type { ReloadHandler } from '@/resource-list/contract/cardHeader';
import type { Row } from '@/resource-list/contract/row';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { FormHelp } from '@/resource-list/forms/FormBox';
import { isSending } from '@/resource-list/forms/sendForm';
import { SmallButton } from '@/resource-list/frame/CardButton';
import { ActionButton } from '@/ui/buttons/ActionButton';

import { filterSupplierLedgerRows } from '../ledger/ledgerRows';
import { getSupplierLedger } from '../ledger/supplierLedger';
import { changeSupplierPanel, getSupplierPanel } from '../ledger/supplierPanelSlice';
import { DayRange } from '../payments/DayRange';
import { loadCompleteLedger } from '../payments/PayTools';
import {
  clearOverpaidSelection,
  fixSelectedOverpayments,
  overpaymentFixSlice,
  selectedOverpaidExpenses,
  selectOverpaidExpenses,
  selectOverpaidExpensesInRange,
} from './fixOverpaid';

interface FixToolsProps {
  readonly supplierId: string;
  readonly reload: ReloadHandler;
}

/** Selects overpaid expenses, to correct them together. */
export function FixTools({ supplierId, reload }: FixToolsProps) {
  const list = useOpenList();
  const canFix = useListState((open) => open.getSetup().rights.canMutate);
  const panel = useListState((open) => getSupplierPanel(open, supplierId));
  const { isLoading } = useListState((open) => getSupplierLedger(open, supplierId));
  const { fixed } = useListState((open) => open.read(overpaymentFixSlice));
  // Counts this supplier's loaded rows that are both selected and still overpaid, so it can be
  // lower than the size of the whole selection.
  const count = useListState((open) => selectedOverpaidExpenses(open, supplierId).length);
  // A single correction also goes through sendForm but never writes `fixed`, so the progress label
  // needs both values, not isBusy alone.
  const isBusy = useListState(isSending);
  // Waits for the complete ledger, so that expenses not yet loaded can be selected too. Without a
  // result the selection stays as it was. The callers read the panel inside `choose`, after the
  // wait, so the days that apply are those set by then.
  const select = async (choose: (expenses: readonly Row[]) => void) => {
    const expenses = await loadCompleteLedger(list, supplierId);
    if (expenses) choose(expenses);
  };
  // The first select button passes the rows through filterSupplierLedgerRows with the panel's
  // state, while the second applies the days alone to the full ledger. "Clear selection" empties
  // the selection of all suppliers, not just this one. "Clear dates" leaves the selection as it
  // is.
  return (
    <View style={layout.tools}>
      <FormHelp text="Expenses where paid exceeds total — review payment lines below, then fix one or many at once." />
      {canFix && (
        <>
          <DayRange range={panel} onChange={(range) => changeSupplierPanel(list, supplierId, range)} />
          <FormHelp text="Chagua gharama zilizolipwa zaidi, kisha rekebisha zote kwa pamoja. / Select overpaid expenses, then fix all selected to exact totals." />
          <View style={layout.buttons}>
            <SmallButton
              label={isLoading ? 'Loading…' : 'Select all extra'}
              disabled={isLoading || isBusy}
              onPress={() =>
                void select((expenses) =>
                  selectOverpaidExpenses(list, filterSupplierLedgerRows(expenses, getSupplierPanel(list, supplierId))),
                )
              }
            />
            <SmallButton
              label={isLoading ? 'Loading…' : 'Select extra in range'}
              disabled={isLoading || isBusy}
              onPress={() =>
                void select((expenses) =>
                  selectOverpaidExpensesInRange(list, expenses, getSupplierPanel(list, supplierId)),
                )
              }
            />
            <SmallButton label="Clear selection" disabled={isBusy} onPress={() => clearOverpaidSelection(list)} />
            <SmallButton
              label="Clear dates"
              onPress={() => changeSupplierPanel(list, supplierId, { from: '', to: '' })}
            />
            <ActionButton
              label={isBusy && fixed ? `Fixing… (${fixed.done}/${fixed.total})` : `Fix selected (${count})`}
              tone="danger"
              disabled={count === 0 || isBusy}
              onPress={() => void fixSelectedOverpayments(list, supplierId, reload)}
            />
          </View>
        </>
      )}
    </View>
  );
}

const layout = StyleSheet.create({
  tools: { gap: PREMIUM_SPACE.sm },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: PREMIUM_SPACE.sm },
});
