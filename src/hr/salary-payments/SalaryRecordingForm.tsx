import { useEffect, useState } from 'react';
import { Text, View } from 'react-native';
import { useStore } from 'zustand';
import { useStyles } from '@/core/theme/useStyles';
import { LONG_MONTHS } from '@/core/time/businessTime';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import type { SalaryRecordingFormProps } from '@/hr/shell/hrPanelProps';
import { fundingSourceCurrency } from '@/records/funding/fundingSources';
import { INSTALLMENT_NAMES } from '@/records/payroll/installmentNames';
import { formatPayrollAmount } from '@/records/payroll/payrollAmounts';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { confirmDiscard } from '@/ui/dialogs/confirmAction';
import { useBeforeClose } from '@/ui/dialogs/useBeforeClose';
import { Spinner } from '@/ui/icons/Spinner';
import { CompactChoiceRow } from '@/ui/inputs/CompactChoiceRow';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { ReadFailure } from '@/ui/pages/ReadFailure';

import { FundingAccountPicker } from '../funding/FundingAccountPicker';
import { ClerkEmployees } from './ClerkEmployees';
import { ClerkLinkedExpense } from './ClerkLinkedExpense';
import { ClerkPreview } from './ClerkPreview';
import { CLERK_PAYMENT_METHODS, ClerkRows } from './ClerkRows';
import { type ClerkHost, calculateClerkState } from './clerkInternals';
import { batchPreviewProblemMessage } from './clerkMessages';
import type { ClerkView } from './clerkView';
import { createClerkViewModel } from './clerkViewModel';
import { DollarFields } from './DollarFields';
import { MonthSummary } from './MonthSummary';
import { PeopleNotice } from './PeopleNotice';
import {
  getRecordedEmployeeIds,
  isRecordingSalaries,
  salaryRecordingMessage,
  salaryRecordingStore,
} from './recordSalaries';
import { formatColleaguePayments, PAID_BY_COLLEAGUE_MESSAGE } from './salaryAmountsDraft';
import { UnclearSalaries } from './UnclearSalaries';

const DOLLARS =
  'This salary is TZS. A USD account needs a reviewed conversion. Recording still does not send a transfer.';

/** Form in which a clerk records salaries that were already paid. It doesn't show anybody's base salary. */
export function SalaryRecordingForm(props: SalaryRecordingFormProps) {
  const { token, period, secondInstallmentOn, summary, readSummary, employeeId, onMessage } = props;
  const styles = useStyles(buildCardPageStyles);
  const host: ClerkHost = { period, summary, readSummary, employeeId, onMessage };
  const [viewModel] = useState(() => createClerkViewModel(token, host));
  useAutoReload(viewModel);
  useEffect(() => viewModel.followBatches(), [viewModel]);
  useEffect(() => viewModel.follow({ period, summary, readSummary, employeeId, onMessage }));
  const state = useStore(viewModel.store);
  const isRecording = useStore(salaryRecordingStore, isRecordingSalaries);
  useBeforeClose(() => isRecording || Object.keys(state.form.amounts).length === 0 || confirmDiscard('payment'));
  const clerk = calculateClerkState(state, host);
  const view = { viewModel, state, clerk };

  return (
    <View role="group" aria-label="Record salary payment" style={styles.section}>
      <Introduction period={period} secondInstallmentOn={secondInstallmentOn} />
      <ReadFailure message={summary.message} onRetry={readSummary} />
      <UnclearSalaries batch={clerk.batch} isRecording={isRecording} onSettle={viewModel.settle} />
      <View style={styles.halves}>
        <View style={styles.half}>
          <PaidSalariesCard {...props} view={view} />
          {summary.value && <ClerkRows view={view} />}
          {summary.status === 'loading' && <Spinner />}
        </View>
        <View style={styles.half}>
          <FundingCard token={token} onMessage={onMessage} view={view} />
          <RecordingCard view={view} />
        </View>
      </View>
      <MonthSummary summary={summary} readSummary={readSummary} />
    </View>
  );
}

interface ViewProps {
  readonly view: ClerkView;
}

function Introduction({
  period,
  secondInstallmentOn,
}: Pick<SalaryRecordingFormProps, 'period' | 'secondInstallmentOn'>) {
  const styles = useStyles(buildCardPageStyles);
  return (
    <View>
      <Text role="heading" style={styles.heading}>
        Record salary payment
      </Text>
      <Text style={styles.hint}>
        This is internal bookkeeping. It does not send Selcom money. Selcom payout is a separate preview below and stays
        blocked.
      </Text>
      <Text style={styles.hint}>
        This records a payment already made. It does not send money or start a bank transfer.
      </Text>
      <Text style={styles.hint}>Approved installment due, paid, and outstanding only.</Text>
      <Text style={styles.text}>
        {`Payroll month: ${period.label}. Period ${period.periodStart} to ${period.periodEnd}. Stored pay dates ${dayInWords(period.fifteenth)} and ${secondInstallmentOn}.`}
      </Text>
    </View>
  );
}

/** Whose salaries were paid, on which day, and by which method. */
function PaidSalariesCard({ view, ...props }: ViewProps & SalaryRecordingFormProps) {
  const styles = useStyles(buildCardPageStyles);
  const { period, secondInstallmentOn, summary, employeeId } = props;
  const { viewModel, state } = view;
  const { form } = state;
  return (
    <View style={styles.card}>
      <View style={styles.fields}>
        <View style={styles.small}>
          <DatePickField label="Month" value={props.periodDay} onChange={props.onPeriodDay} />
        </View>
        <View style={styles.small}>
          <DatePickField
            label="Payment date"
            value={form.paidOn}
            onChange={(paidOn) => viewModel.change({ paidOn })}
            proposesToday
          />
        </View>
      </View>
      <Text style={styles.hint}>
        Payment date is the day the money was paid. It is separate from the payroll month and the installment due date.
      </Text>
      <CompactChoiceRow
        label="Installment"
        value={form.installment}
        options={[
          { id: '15th', label: `${INSTALLMENT_NAMES['15th'].title} ${period.fifteenth}` },
          { id: 'Month end', label: `${INSTALLMENT_NAMES['Month end'].title} ${secondInstallmentOn}` },
          { id: 'Monthly', label: INSTALLMENT_NAMES.Monthly.title },
        ]}
        onChange={(installment) => viewModel.change({ installment })}
      />
      <ClerkEmployees view={view} summary={summary} employeeId={employeeId} onEmployeeId={props.onEmployeeId} />
      <CompactChoiceRow
        label="Default actual method"
        value={form.method}
        options={CLERK_PAYMENT_METHODS}
        onChange={(method) => viewModel.change({ method })}
      />
      <Text style={styles.hint}>
        Default actual method when an employee has no saved payout method. Funding source stays separate: a supplier can
        fund a salary that the employee receives by mobile money. This records money already paid. It does not send a
        bank or mobile-money transfer.
      </Text>
    </View>
  );
}

/** The account that the salaries were paid from. */
function FundingCard({ view, token, onMessage }: ViewProps & Pick<SalaryRecordingFormProps, 'token' | 'onMessage'>) {
  const styles = useStyles(buildCardPageStyles);
  const { viewModel, state, clerk } = view;
  const { form } = state;
  const { source, totals } = clerk;
  return (
    <View style={styles.card}>
      <Text style={styles.hint}>
        Funding source. One source for this batch. Use another batch for a different source.
      </Text>
      <FundingAccountPicker
        token={token}
        amount={totals.recording}
        includeCash
        selected={source}
        onSelect={viewModel.chooseSource}
        onMessage={onMessage}
      />
      {fundingSourceCurrency(source?.currency) === 'USD' && (
        <View style={styles.section}>
          <DollarFields hint={DOLLARS} dollars={form.dollars} onChange={(dollars) => viewModel.change({ dollars })} />
          <Text style={styles.text}>{`TZS salary ${formatPayrollAmount(totals.recording)}`}</Text>
        </View>
      )}
      <View style={styles.fields}>
        <FormTextField
          label="Batch reference"
          value={form.reference}
          onChangeText={(reference) => viewModel.change({ reference })}
          containerStyle={styles.small}
        />
        <FormTextField
          label="Receipt (optional)"
          value={form.receipt}
          onChangeText={(receipt) => viewModel.change({ receipt })}
          containerStyle={styles.small}
        />
      </View>
      <ClerkLinkedExpense view={view} />
    </View>
  );
}

function RecordingCard({ view }: ViewProps) {
  const styles = useStyles(buildCardPageStyles);
  const { latest } = useStore(salaryRecordingStore);
  const { viewModel, state, clerk } = view;
  const { form, preview } = state;
  const { rows, totals, batch } = clerk;
  const isRecording = latest !== null && latest.end === null;
  const isReviewed = preview?.reviewed === JSON.stringify(batch);
  const isNext = isRecording || (isReviewed && !batchPreviewProblemMessage(preview.answer));
  const issues = [clerk.usdIssue, clerk.balanceIssue, totals.overpayments[0]?.reason].filter(Boolean);
  return (
    <View style={styles.card}>
      <Text style={styles.strong}>{`Selected ${rows.length} · total ${formatPayrollAmount(totals.recording)}`}</Text>
      {issues.map((issue) => (
        <Text key={issue} style={styles.message}>
          {issue}
        </Text>
      ))}
      <ClerkPreview view={view} isReviewed={isReviewed} />
      {!isRecording && (
        <PeopleNotice words={PAID_BY_COLLEAGUE_MESSAGE} people={formatColleaguePayments(clerk.chosen, form)} />
      )}
      {latest && (isRecording || getRecordedEmployeeIds(latest, batch, rows).length > 0) && (
        // The message at the top of the page already reads out the result.
        <Text role="status" accessibilityLiveRegion={isRecording ? 'polite' : 'none'} style={styles.strong}>
          {isRecording ? salaryRecordingMessage(latest) : latest.said}
        </Text>
      )}
      <View style={styles.row}>
        <ActionButton
          label="Preview salary payment"
          tone={isRecording || isReviewed ? 'plain' : 'primary'}
          busy={state.busy.has('review') || state.isReloading}
          disabled={isRecording}
          onPress={() => void viewModel.review()}
        />
        <ActionButton
          label="Record these payments"
          tone={isNext ? 'primary' : 'plain'}
          busy={isRecording}
          disabled={totals.recording <= 0 || rows.length === 0}
          onPress={() => void viewModel.record()}
        />
      </View>
    </View>
  );
}

/** Writes 2027-10-15 as "15 October". */
function dayInWords(day: string): string {
  const [, month = 0, date = 0] = day.split('-').map(Number);
  return `${date} ${LONG_MONTHS[month - 1] ?? ''}`;
}
