import { useEffect, useMemo, useState } from 'react';
import { Text, View } from 'react-native';
import { useStore } from 'zustand';
import { useUnconfirmedSubmissions } from '@/core/http/useUnconfirmedSubmissions';
import { useOnView } from '@/core/navigation/useOnView';
import { useStyles } from '@/core/theme/useStyles';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import type { PayrollPaymentPanelProps } from '@/hr/shell/hrPanelProps';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { confirmDiscard } from '@/ui/dialogs/confirmAction';
import { useBeforeClose } from '@/ui/dialogs/useBeforeClose';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import { PaymentAccount } from './PaymentAccount';
import { PaymentConfirm } from './PaymentConfirm';
import { PaymentEmployees } from './PaymentEmployees';
import { PaymentHead } from './PaymentHead';
import { PaymentHistory } from './PaymentHistory';
import { PaymentMessage } from './PaymentMessage';
import { PaymentReceipts } from './PaymentReceipts';
import { PaymentReview } from './PaymentReview';
import type { PaymentTarget } from './payrollPaymentForm';
import { calculatePaymentState, getPanelBatchEmployeeIds, getPanelEmployees } from './payrollPaymentInternals';
import type { PayrollPaymentView } from './payrollPaymentView';
import { createPayrollPaymentViewModel } from './payrollPaymentViewModel';
import { isBatchRecorded, salaryRecordingMessage, salaryRecordingStore, salaryRecordNames } from './recordSalaries';
import { EMPTY_SALARY_AMOUNTS } from './salaryAmountsDraft';
import { UnclearSalaries } from './UnclearSalaries';

/** Records paid salaries for the selected employees and one installment. It sends no money. */
export function PayrollPaymentPanel(props: PayrollPaymentPanelProps) {
  const { token, query, onMessage, onRecorded, onCancel } = props;
  const { month, payrollMonth, installment, installmentDueOn, periodStart, periodEnd, rows, chosen } = props;
  const styles = useStyles(buildCardPageStyles);
  const target: PaymentTarget = useMemo(
    () => ({ month, payrollMonth, installment, installmentDueOn, periodStart, periodEnd, rows, chosen }),
    [month, payrollMonth, installment, installmentDueOn, periodStart, periodEnd, rows, chosen],
  );
  const [viewModel] = useState(() => createPayrollPaymentViewModel(token, target, { onMessage, onRecorded }));
  useAutoReload(viewModel);
  const isOnView = useOnView();
  useEffect(() => viewModel.followBatches(isOnView), [viewModel, isOnView]);
  useEffect(() => viewModel.follow(target, { onMessage, onRecorded }), [viewModel, target, onMessage, onRecorded]);

  const state = useStore(viewModel.store);
  const { latest } = useStore(salaryRecordingStore);
  const isRecording = latest !== null && latest.end === null;
  const busy = isRecording || state.busy.has('reversal');
  const people = getPanelEmployees(target);
  const ids = getPanelBatchEmployeeIds(latest, target);
  const ofInstallment = ids.length > 0 ? latest : null;
  const recorded = ofInstallment?.end && isBatchRecorded(ofInstallment.end) ? ofInstallment.said : '';
  const payouts = rows.map(({ employeeId }) => ({ employee_id: employeeId }));
  const unclear = useUnconfirmedSubmissions(salaryRecordNames({ period_start: periodStart, installment, payouts }));
  // Salaries are recorded in the background, also if the window closes. Unconfirmed ones may be recorded already.
  useBeforeClose(() => isRecording || unclear.length > 0 || !state.isTyped || discard());
  async function discard(): Promise<boolean> {
    const isDiscarded = await confirmDiscard('payment');
    if (isDiscarded) {
      // The panel may stay open for another month or installment.
      viewModel.change(EMPTY_SALARY_AMOUNTS);
      viewModel.store.setState({ isTyped: false });
    }
    return isDiscarded;
  }
  const mayBeRecorded = state.hasRecorded || recorded !== '' || unclear.length > 0;
  const payment = calculatePaymentState(state, { busy, mayBeRecorded });
  const view: PayrollPaymentView = {
    viewModel,
    state,
    payment,
    busy,
    isRecording,
    isUnclear: unclear.length > 0,
    recorded,
    recordedIds: recorded ? ids : [],
    said: isRecording
      ? { text: salaryRecordingMessage(latest), isGood: true }
      : state.said.text
        ? // A review clears this message, so it is newer than the review on screen.
          state.said
        : payment.isReviewed && state.preview?.words
          ? { text: state.preview.words, isGood: payment.gate.reason === '' }
          : { text: ofInstallment?.said ?? '', isGood: recorded !== '' },
  };

  const person = people.length === 1 && people[0];
  const history = person && (
    <PaymentHistory key={person.employeeId} view={view} token={token} person={person} onRecorded={onRecorded} />
  );
  const receipts = <PaymentReceipts view={view} people={people} token={token} query={query} />;
  // Everybody is paid, so only the result, the history and the receipts are shown.
  if (rows.length === 0 && !isRecording && (recorded || history)) {
    return (
      <View role="group" aria-label="Salary payment panel" style={styles.section}>
        {recorded !== '' && <PaymentHead view={view} />}
        {recorded !== '' && <PaymentReview view={view} />}
        <PaymentMessage said={view.said} recorded={recorded} />
        {history}
        {receipts}
        {onCancel && (
          <View style={styles.row}>
            <ActionButton label="Done" tone="plain" onPress={onCancel} />
          </View>
        )}
      </View>
    );
  }
  return (
    <View role="group" aria-label="Salary payment panel" style={styles.section}>
      <PaymentHead view={view} />
      <UnclearSalaries batch={payment.batch} isRecording={isRecording} onSettle={viewModel.settle} />
      <View style={styles.halves}>
        <View style={styles.half}>
          <PaymentAccount view={view} token={token} onMessage={onMessage} />
          <PaymentReview view={view} />
          <PaymentConfirm view={view} onCancel={onCancel} />
        </View>
        {rows.length > 0 && (
          <View style={styles.half}>
            <PaymentEmployees view={view} />
          </View>
        )}
      </View>
      <Text style={styles.hint}>
        Personal expenses and rent are paid on their own screen. This confirmation records salary only.
      </Text>
      {receipts}
      {history}
    </View>
  );
}
