import { use, useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';
import { PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import type { PayrollSummaryPanelProps } from '@/hr/shell/hrPanelProps';
import type { SalariesToPay } from '@/hr/shell/hrShell';
import { DAILY_MONEY_LABELS } from '@/navigation/modules/dailyMoneyActions';
import { getDefaultPayrollMonth } from '@/records/payroll/defaultPayrollMonth';
import { formatPayrollAmount } from '@/records/payroll/payrollAmounts';
import { payrollMonthPeriod } from '@/records/payroll/payrollMonth';
import { payrollStatusLabel } from '@/records/payroll/payrollStatus';
import { getRecordedSalaryBatch } from '@/records/payroll/recordedSalaryBatch';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ClosingChecksContext, closeIfAllowed } from '@/ui/dialogs/useBeforeClose';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { PageHead } from '@/ui/pages/PageHead';
import { ReadFailure } from '@/ui/pages/ReadFailure';

import { PayrollRecording } from './PayrollRecording';
import { PayslipWindow } from './PayslipWindow';
import { shiftMonth } from './payrollMonths';
import { getSecondInstallmentDate, getSelectedPayrollPlan, type PayrollState } from './payrollState';
import { createPayrollViewModel, type PayrollViewModel } from './payrollViewModel';
import { visibleRows } from './visibleRows';

const HELP =
  'Choose month and installment, then pay eligible unpaid employees. This records the salaries in the books. No money is sent.';

/** Prepares, approves, corrects and exports a payroll month, and selects the employees to pay. */
export function PayrollSummaryPanel(props: PayrollSummaryPanelProps) {
  const { token, month, wanted, onMessage, PaymentPanel } = props;
  const styles = useStyles(buildCardPageStyles);
  const [viewModel] = useState(() =>
    createPayrollViewModel(token, month, (text, isError) => onMessage(text, isError ? 'err' : 'ok')),
  );
  const state = useStore(viewModel.store);
  useAutoReload(viewModel);
  const chooseMonth = useSharedMonth(props, viewModel);
  const openPayment = useEffectEvent((people: SalariesToPay) => {
    viewModel.openPayment(people);
    props.onWantedOpened();
  });
  useEffect(() => {
    if (wanted) openPayment(wanted);
  }, [wanted]);
  const paymentChecks = use(ClosingChecksContext);
  const { isCompact } = useLayoutBreakpoint();
  const { payslip } = state;
  const plan = state.plan.value;
  const visible = visibleRows(plan?.rows ?? [], state);
  return (
    <View style={styles.section}>
      {!isCompact && <PageHead title={DAILY_MONEY_LABELS.payroll_payment} help={HELP} />}
      <MonthChoice state={state} onMonth={(next) => void closeIfAllowed(paymentChecks, () => chooseMonth(next))} />
      <ReadFailure message={state.plan.message} busy={state.reading > 0} onRetry={viewModel.refresh} />
      <RecordedBatch state={state} />
      {plan && (
        <PayrollRecording
          viewModel={viewModel}
          plan={plan}
          visible={visible}
          token={token}
          onMessage={onMessage}
          PaymentPanel={PaymentPanel}
        />
      )}
      {payslip && <PayslipWindow payslip={payslip} onClose={() => viewModel.store.setState({ payslip: null })} />}
    </View>
  );
}

/** Keeps the month of this panel and the month in the tab's header the same. */
function useSharedMonth(
  { month, onMonth, onSecondInstallment }: PayrollSummaryPanelProps,
  viewModel: PayrollViewModel,
) {
  const secondOn = useStore(viewModel.store, getSecondInstallmentDate);
  useEffect(() => viewModel.chooseMonth(month), [viewModel, month]);
  const tell = useEffectEvent(onSecondInstallment);
  useEffect(() => tell(secondOn), [secondOn]);
  return (next: string) => {
    viewModel.chooseMonth(next);
    if (payrollMonthPeriod(`${next}-01`)) onMonth(next);
  };
}

interface MonthChoiceProps {
  readonly state: PayrollState;
  onMonth(month: string): void;
}

function MonthChoice({ state, onMonth }: MonthChoiceProps) {
  const styles = useStyles(buildCardPageStyles);
  const own = useStyles(buildStyles);
  const { month, plan, reading } = state;
  const label = payrollMonthPeriod(`${month}-01`)?.label;
  const current = getSelectedPayrollPlan(state);
  const { isCompact } = useLayoutBreakpoint();
  return (
    <>
      <View style={[styles.row, own.line]}>
        <View style={own.month}>
          <Text role="heading" style={isCompact ? styles.heading : own.name}>
            {label ?? 'Enter YYYY-MM'}
          </Text>
          {current && !isCompact && <Text style={styles.hint}>{payrollStatusLabel(current.periodStatus)}</Text>}
        </View>
        <Step label="Previous" sign="‹" onPress={() => onMonth(shiftMonth(month, -1))} />
        <FormTextField
          accessibilityLabel="Payroll month"
          placeholder="YYYY-MM"
          autoCapitalize="none"
          value={month}
          onChangeText={onMonth}
          containerStyle={own.typed}
        />
        <Step label="Next" sign="›" onPress={() => onMonth(shiftMonth(month, 1))} />
      </View>
      {!current && (
        <Text role="status" style={plan.value ? styles.message : styles.hint}>
          {plan.value
            ? `Still showing ${plan.value.periodLabel || plan.value.month}. You can view it, but not change or pay it.`
            : reading > 0 && 'Loading the payroll…'}
        </Text>
      )}
    </>
  );
}

interface StepProps {
  readonly label: string;
  /** Replaces the label on a phone, where there is no room for it. */
  readonly sign: string;
  onPress(): void;
}

function Step({ label, sign, onPress }: StepProps) {
  const { isCompact } = useLayoutBreakpoint();
  return <ActionButton tone="plain" label={isCompact ? sign : label} accessibilityLabel={label} onPress={onPress} />;
}

/** The salaries that were paid before the app recorded payments. */
function RecordedBatch({ state: { month, batch } }: { readonly state: PayrollState }) {
  const styles = useStyles(buildCardPageStyles);
  const known = getRecordedSalaryBatch();
  const control = getDefaultPayrollMonth().start;
  const stored = batch.value;
  if (!known || (!stored && month !== control.slice(0, 7))) return null;
  const [name = ''] = payrollMonthPeriod(control)?.label.split(' ') ?? [];
  return (
    <ExpandableDetails label={`History / Details — ${name} 15th paid`}>
      <Text style={styles.text}>
        {`${stored?.count ?? known.count} paid · ${formatPayrollAmount(stored?.amount ?? known.amountTzs)} from ${known.source}. ${stored?.zeroCount ?? known.zeroCount} original zero rows are listed separately.`}
      </Text>
    </ExpandableDetails>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    line: { flexWrap: 'nowrap' },
    month: { flex: 1 },
    name: { fontSize: PREMIUM_TYPE.title, fontWeight: '800', color: palette.ink },
    typed: { width: 110 },
  });
