import { type ComponentType, use, useDeferredValue, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';
import { countWithNoun } from '@/core/text/countWithNoun';

import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import type { PayrollPaymentPanelProps, PayrollPaymentResult } from '@/hr/shell/hrPanelProps';
import type { ShowHrMessage } from '@/hr/shell/hrShell';
import { INSTALLMENT_CHOICES, INSTALLMENT_NAMES, type InstallmentChoice } from '@/records/payroll/installmentNames';
import { buildSelectedPaymentRows, type PayrollPaymentRow, selectedPayRows } from '@/records/payroll/payEligibility';
import { formatPayrollAmount, sumWholeShillings } from '@/records/payroll/payrollAmounts';
import { payrollHeadcount } from '@/records/payroll/payrollHeadcount';
import { type PayrollPlanRow, payrollPlanQuery } from '@/records/payroll/planRow';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { FilterChips } from '@/ui/buttons/FilterChips';
import { ClosingChecksContext, closeIfAllowed, useCloseIfAllowed } from '@/ui/dialogs/useBeforeClose';
import { useScrollIntoView } from '@/ui/keyboard/useScrollIntoView';
import { ShownInParts } from '@/ui/lists/ShownInParts';
import { ListWithBar } from '@/ui/lists/StaysInSight';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import { InstallmentStatusCard } from './InstallmentStatusCard';
import { PayrollEmployeeCard } from './PayrollEmployeeCard';
import { PayrollListTools } from './PayrollListTools';
import { PayrollTools } from './PayrollTools';
import type { PayrollPlan } from './payrollPlan';
import {
  changeInstallment,
  clearPayrollSelection,
  closePayrollPayment,
  openCorrection,
  openEmployeePayment,
  openPayrollPayment,
  selectEligibleEmployees,
  tick,
} from './payrollSelection';
import { getSecondInstallmentDate, getSelectedPayrollPlan } from './payrollState';
import type { PayrollViewModel } from './payrollViewModel';

interface PayrollRecordingProps {
  readonly viewModel: PayrollViewModel;
  readonly plan: PayrollPlan;
  readonly visible: readonly PayrollPlanRow[];
  readonly token: string;
  readonly onMessage: ShowHrMessage;
  readonly PaymentPanel: ComponentType<PayrollPaymentPanelProps>;
}

const INSTALLMENT_CHIPS = INSTALLMENT_CHOICES.map((value) => ({ value, label: INSTALLMENT_NAMES[value].title }));

/** Lists the employees on an installment and records their payment. */
export function PayrollRecording({ viewModel, plan, visible, token, onMessage, PaymentPanel }: PayrollRecordingProps) {
  const styles = useStyles(buildCardPageStyles);
  const { isCompact } = useLayoutBreakpoint();
  const state = useStore(viewModel.store);
  const { installment, selected, isPaying, toShow, said } = state;
  // The payment panel has already announced this message to screen readers.
  const [saidOfPayment, setSaidOfPayment] = useState('');
  const isOld = !getSelectedPayrollPlan(state);
  const secondOn = getSecondInstallmentDate(state);
  const paymentChecks = use(ClosingChecksContext);
  const shown = () => viewModel.change(() => ({ toShow: null }));
  const paymentPanel = useScrollIntoView(toShow === 'payment', shown);
  // Employees of another month can't be paid, so none count as selected.
  const payRows = isOld ? [] : selectedPayRows(plan.rows, selected, installment);
  const chosen = isOld ? [] : buildSelectedPaymentRows(plan.rows, selected, installment);

  function chooseInstallment(next: InstallmentChoice) {
    if (next === installment) return;
    void closeIfAllowed(paymentChecks, () => viewModel.change((now) => changeInstallment(now, next, plan.rows)));
  }

  async function showRecorded(result?: PayrollPaymentResult) {
    // A payment was reversed, so the message about it is no longer true.
    if (!result) viewModel.change(() => ({ said: '' }));
    await viewModel.load();
    const now = viewModel.store.getState();
    // The user has gone on to another month or installment, and the message would seem to be about that one.
    if (!result || now.installment !== installment || now.month !== plan.month) return;
    const people = `${countWithNoun(result.count, 'employee')}, ${formatPayrollAmount(result.amount)}`;
    const paid =
      result.remainingAfter === 0
        ? 'All selected installments are paid. The funding source and receipts were refreshed from saved payments.'
        : `Payment recorded. ${people}. Funding available and receipts now follow the saved batch.`;
    setSaidOfPayment(paid);
    viewModel.change(() => ({ said: paid }));
  }

  return (
    <>
      <FilterChips
        withoutMargin
        label="Installment"
        wraps={!isCompact}
        choices={INSTALLMENT_CHIPS}
        chosen={installment}
        onChoose={chooseInstallment}
      />
      <View style={isCompact ? styles.folds : styles.section}>
        <InstallmentStatusCard token={token} plan={plan} installment={installment} secondOn={secondOn} />
        <PayrollTools viewModel={viewModel} plan={plan} visible={visible} />
      </View>
      {isPaying && (
        <View ref={paymentPanel} style={layout.payment}>
          <PaymentPanel
            token={token}
            onMessage={onMessage}
            month={plan.month}
            payrollMonth={plan.periodLabel || plan.month}
            installment={installment}
            installmentDueOn={installment === '15th' ? plan.fifteenthOn : plan.secondInstallmentOn}
            periodStart={plan.periodStart}
            periodEnd={plan.periodEnd}
            query={payrollPlanQuery(plan.month, isOld ? plan.secondInstallmentOn : secondOn)}
            rows={payRows}
            chosen={chosen}
            onRecorded={showRecorded}
            onCancel={() => viewModel.change(closePayrollPayment)}
          />
        </View>
      )}
      <PayrollListTools viewModel={viewModel} />
      {said !== '' && (
        <Text role="status" accessibilityLiveRegion={said === saidOfPayment ? 'none' : 'polite'} style={styles.text}>
          {said}
        </Text>
      )}
      <View style={styles.section}>
        <ListWithBar
          bar={
            <SelectedForPayment
              payRows={payRows}
              chosen={chosen}
              onSelectAll={() => viewModel.change(() => selectEligibleEmployees(visible, installment))}
              onClear={() => viewModel.change(clearPayrollSelection)}
              onContinue={() => viewModel.change(openPayrollPayment)}
            />
          }
        >
          <EmployeeCards viewModel={viewModel} visible={visible} secondOn={secondOn} isOld={isOld} />
        </ListWithBar>
      </View>
    </>
  );
}

interface SelectedForPaymentProps {
  readonly payRows: readonly PayrollPaymentRow[];
  readonly chosen: readonly PayrollPaymentRow[];
  onSelectAll(): void;
  onClear(): void;
  onContinue(): void;
}

function SelectedForPayment({ payRows, chosen, onSelectAll, onClear, onContinue }: SelectedForPaymentProps) {
  const styles = useStyles(buildCardPageStyles);
  const { isCompact } = useLayoutBreakpoint();
  const clear = useCloseIfAllowed(onClear);
  const { employees } = payrollHeadcount(payRows);
  const isAnybody = payRows.length > 0;
  const [onlyOne, ...others] = chosen;
  // On a phone, this bar covers part of the list, so it shows only what is needed.
  const hasWords = !isCompact || chosen.length > 0;
  const offersAll = !isCompact || !isAnybody;
  return (
    <View role="group" aria-label="Selected for payment" style={[styles.card, styles.row, layout.selected]}>
      {hasWords && (
        <View style={layout.words}>
          <Text style={styles.strong}>Selected for payment</Text>
          <Text style={styles.text}>
            {`${countWithNoun(employees, 'eligible employee')}. ${formatPayrollAmount(sumWholeShillings(payRows, ({ remaining }) => remaining))}.`}
          </Text>
        </View>
      )}
      {!isAnybody && others.length === 0 && onlyOne && onlyOne.paid > 0 && (
        <ActionButton tone="plain" label="Payment history" onPress={onContinue} />
      )}
      {chosen.length > 0 && (
        <ActionButton tone="quiet" label="Clear" accessibilityLabel="Clear selection" onPress={clear} />
      )}
      {offersAll && (
        <ActionButton
          tone={isAnybody ? 'quiet' : 'primary'}
          label="Select All Eligible Employees"
          onPress={onSelectAll}
        />
      )}
      {isAnybody && (
        <ActionButton label="Continue" accessibilityLabel="Continue to salary payment" onPress={onContinue} />
      )}
    </View>
  );
}

interface EmployeeCardsProps {
  readonly viewModel: PayrollViewModel;
  readonly visible: readonly PayrollPlanRow[];
  readonly secondOn: string;
  readonly isOld: boolean;
}

function EmployeeCards({ viewModel, visible: found, secondOn, isOld }: EmployeeCardsProps) {
  // Deferred, so that typing in the search stays fast while the cards render.
  const visible = useDeferredValue(found);
  const styles = useStyles(buildCardPageStyles);
  const { selected, installment, notes, toShow, employeeId } = useStore(viewModel.store);
  const returnedTo = toShow === 'employee' ? employeeId : '';
  const chosen = new Set(selected);
  const onCheck = (row: PayrollPlanRow) => viewModel.change((now) => tick(now, row));
  const paymentChecks = use(ClosingChecksContext);
  const onPay = (row: PayrollPlanRow) =>
    void closeIfAllowed(paymentChecks, () => viewModel.change((now) => openEmployeePayment(now, row)));
  const onFix = (row: PayrollPlanRow) => viewModel.change((now) => openCorrection(now, row));
  const onReturned = () => viewModel.change(() => ({ toShow: null }));
  if (visible.length === 0) return <Text style={styles.text}>No employees match the search and filters.</Text>;
  return (
    <View role="group" aria-label="Employees" style={layout.cards}>
      <ShownInParts
        items={visible}
        renderItem={(row) => (
          <PayrollEmployeeCard
            key={row.employeeId}
            row={row}
            checked={chosen.has(row.employeeId)}
            {...notes.value?.get(row.employeeId)}
            secondOn={secondOn}
            installment={installment}
            isOld={isOld}
            isReturnedTo={row.employeeId === returnedTo}
            onReturned={onReturned}
            onCheck={onCheck}
            onPay={onPay}
            onFix={onFix}
            onSlip={viewModel.openSlip}
          />
        )}
      />
    </View>
  );
}

const layout = StyleSheet.create({
  groups: { flexDirection: 'row', flexWrap: 'wrap' },
  buttons: { maxWidth: '100%' },
  cards: { gap: PREMIUM_SPACE.sm },
  // Has a height from the start, so that the page can scroll here before the payment panel's code has loaded.
  payment: { minHeight: 200 },
  selected: { justifyContent: 'space-between' },
  words: { flexGrow: 1, flexBasis: 140, maxWidth: '100%' },
});
