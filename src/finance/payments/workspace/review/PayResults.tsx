import { Text, View } from 'react-native';

import { useActionGuard } from '@/core/actions/useActionGuard';
import { fetchAuthedResourcePost } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { joinFilled } from '@/core/json/recordFields';
import { useStyles } from '@/core/theme/useStyles';
import { isPayAttemptPending, type PayAttempt, payResultCounts, payResultLabel } from '@/records/payouts/payAttempt';
import { readServerFile } from '@/reports/sharing/serverFile';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { FieldError } from '@/ui/inputs/FieldError';
import { lazyCode } from '@/ui/lazy/lazyCode';
import { SelcomPaymentProofActions } from '@/ui/payouts/SelcomPaymentProofActions';

import { buildPaymentStyles } from '../../paymentStyles';
import type { SettlementRequest } from '../../settlement/settlementRequest';
import type { DisplayedPaymentResult } from '../paymentState';
import { usePaymentViewModel } from '../paymentViewModel';

const shareFile = lazyCode(async () => (await import('@/reports/writers/fileHandoff')).shareAttachmentFromBase64);

/** Results of a payment. If it may still be under way, the user can only check its status. */
export function PayResults({ result: { value, request } }: { readonly result: DisplayedPaymentResult }) {
  const styles = useStyles(buildPaymentStyles);
  const { viewModel, state } = usePaymentViewModel();
  const { rows } = value;
  const counts = payResultCounts(rows);
  const isOpen = rows.some(isPayAttemptPending);
  const ids = rows.map(({ id }) => id).filter(Boolean);
  return (
    <View role="group" aria-label="Payment results" style={styles.box}>
      <Text role="heading" accessibilityLiveRegion="polite" style={styles.title}>
        Payment results
      </Text>
      {rows.map((row, index) => (
        <ResultRow key={row.id || index} row={row} />
      ))}
      <Text style={styles.text}>
        {`Paid ${counts.paid} · pending ${counts.pending} · not sent ${counts.notSent} · failed ${counts.failed} · skipped ${counts.skipped}`}
        {counts.reconciling > 0 && ` · reconciliation pending ${counts.reconciling}`}
      </Text>
      {isOpen && <FieldError message="Check status. Do not send again or use another channel." />}
      <View style={styles.row}>
        {isOpen && (
          <ActionButton
            label="Check status"
            busy={state.running === 'status'}
            onPress={() => viewModel.checkStatus(ids.length > 0 ? ids : undefined)}
          />
        )}
        {counts.notSent > 0 && <ActionButton label="Not sent — Review and confirm" onPress={viewModel.reviewUnsent} />}
        <ActionButton tone="plain" label="New payment" onPress={viewModel.newPayment} />
        {request && <Schedules request={request} />}
      </View>
    </View>
  );
}

function ResultRow({ row }: { readonly row: PayAttempt }) {
  const styles = useStyles(buildPaymentStyles);
  const { state } = usePaymentViewModel();
  const { id, payee, result, message, transactionId, receipt } = row;
  const isPaid = result === 'completed' || result === 'sent_reconciling';
  return (
    <>
      <Text style={styles.strong}>
        {joinFilled(
          [
            payee || id || 'Item',
            payResultLabel(result),
            message,
            transactionId && `trans ${transactionId}`,
            receipt && `receipt ${receipt}`,
          ],
          ' · ',
        )}
      </Text>
      {isPaid && receipt !== '' && state.token && (
        <SelcomPaymentProofActions token={state.token} receipt={receipt} requestId={id} />
      )}
    </>
  );
}

function Schedules({ request }: { readonly request: SettlementRequest }) {
  const { viewModel, state } = usePaymentViewModel();
  const [guard, busy] = useActionGuard();
  const save = (format: 'pdf' | 'xlsx') =>
    guard(async () => {
      if (!state.token) return;
      viewModel.say('');
      try {
        const path = '/payments/selcom/settlement/export';
        const reply = await fetchAuthedResourcePost(path, state.token, { ...request, format }, { onlyReads: true });
        const file = readServerFile(reply, `schedule.${format}`);
        if (!file) throw new Error("Couldn't create the file. Try again.");
        const share = await shareFile.load();
        await share(file.content, file.name, file.mime);
      } catch (failure) {
        viewModel.say(parseApiError(failure));
      }
    });
  return (
    <>
      <ActionButton tone="plain" label="Batch PDF" busy={busy} onPress={() => save('pdf')} />
      <ActionButton tone="plain" label="Batch Excel" busy={busy} onPress={() => save('xlsx')} />
    </>
  );
}
