import { Text, View } from 'react-native';

import { formatUnconfirmedStep, sendStepOnce } from '@/core/http/sendStepOnce';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { useStyles } from '@/core/theme/useStyles';
import type { CostMonthProps } from '@/hr/shell/hrPanelProps';
import { isCompleteMonth } from '@/records/payroll/payrollMonth';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { FactLines } from '@/ui/figures/FactLines';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { Notice } from '@/ui/pages/Notice';
import { PageHead } from '@/ui/pages/PageHead';
import { type CostBatchSummary, type MonthlyCostBatch, readCostBatch } from './costBatch';
import { MonthChoice } from './MonthChoice';
import {
  createMonthFiguresSource,
  isTypedMonthLoaded,
  type MonthFiguresViewModel,
  PAYROLL_MONTH_FORMAT_MESSAGE,
} from './monthFiguresViewModel';
import { useMonthFigures } from './useMonthFigures';

const BATCHES = '/hr/monthly-cost-batch';
const SOURCE = createMonthFiguresSource(BATCHES, 'payroll_month', 'Could not load the monthly cost batch.');
const TITLE = 'Monthly cost batch';
const HELP =
  'Monthly salary-cost batch. Prepare → Submit → Approve (different person) → system posts. Future months: daily auto-prepare; after required approvals the system posts automatically. Statuses: Prepared / Awaiting approval / Posted / Blocked. Exceptions (test records unresolved / orphans) stay off this ledger write set — they are not posted as destinations.';

const DONE = {
  prepare: 'Prepared. Review, then submit.',
  submit: 'Submitted. A different authorized person must approve.',
  approve: 'Approved. System posted the ledger when the revision matched.',
} as const;
type BatchStep = keyof typeof DONE;

/** Records a month's salary costs for the trucks. One person submits them, and another approves. */
export function MonthlyCostBatchPanel({ token, month }: CostMonthProps) {
  const styles = useStyles(buildCardPageStyles);
  const { viewModel, ...state } = useMonthFigures(token, month.slice(0, 7), SOURCE);
  const shown = state.read.value;
  const batch = readCostBatch(shown?.reply);
  // Prevents approving a month while the figures of another one are shown.
  const isCurrent = isTypedMonthLoaded(state);
  const working = state.busy.get(STEP);
  const { status, preparedBy } = batch;
  const next: BatchStep = status === 'Awaiting approval' ? 'approve' : preparedBy ? 'submit' : 'prepare';
  const button = (step: BatchStep, label: string, isOffered: boolean) => (
    <ActionButton
      label={label}
      tone={step === next && status !== 'Posted' ? 'primary' : 'plain'}
      disabled={!isOffered || working !== undefined}
      busy={working === step}
      onPress={() => void takeBatchStep(viewModel, token, step)}
    />
  );
  return (
    <View role="group" aria-label={TITLE} style={styles.card}>
      <PageHead title={shown ? `${TITLE} · ${shown.month}` : TITLE} help={`${HELP} Roles: ${batch.roles}.`} />
      <MonthChoice viewModel={viewModel} state={state} of="the cost batch" button="Refresh batch" />
      {shown && <BatchFacts batch={batch} />}
      <View style={styles.row}>
        {button('prepare', '1. Prepare', isCompleteMonth(state.typed))}
        {button('submit', '2. Submit (preparer)', isCurrent && status !== 'Posted')}
        {button('approve', '3. Approve & post (other person)', isCurrent && status === 'Awaiting approval')}
      </View>
    </View>
  );
}

const STEP = 'step';

async function takeBatchStep(viewModel: MonthFiguresViewModel, token: string, step: BatchStep): Promise<void> {
  await viewModel.runAction(
    STEP,
    async () => {
      const { typed: month } = viewModel.store.getState();
      if (!isCompleteMonth(month)) throw new Error(PAYROLL_MONTH_FORMAT_MESSAGE);
      const end = await sendStepOnce(
        token,
        {
          record: `cost-month:${month}`,
          path: `${BATCHES}/${step}`,
          body: { payroll_month: month },
          title: `"${step}" for ${month}`,
        },
        viewModel.reload,
        step === 'approve' ? ({ reply }) => readCostBatch(reply).status === 'Posted' : undefined,
      );
      if (end.status === 'unclear') {
        const { status } = readCostBatch(end.currentState.reply);
        throw new Error(formatUnconfirmedStep(end, `The batch of ${end.currentState.month} is now: ${status}.`));
      }
      return DONE[step];
    },
    `Could not ${step} the batch.`,
    step,
  );
}

function BatchFacts({ batch }: { readonly batch: MonthlyCostBatch }) {
  const styles = useStyles(buildCardPageStyles);
  const { status, blockedReason, note, summary, revision, posted } = batch;
  return (
    <>
      {['Posted', 'Awaiting approval', 'Blocked'].includes(status) ? (
        <Notice message={{ text: status, isError: status === 'Blocked', isWarning: status === 'Awaiting approval' }} />
      ) : (
        <Text style={styles.strong}>{status}</Text>
      )}
      {blockedReason !== '' && <Text style={styles.message}>{blockedReason}</Text>}
      {note !== '' && <Text style={styles.hint}>{note}</Text>}
      {batch.isOutdated && <Text style={styles.message}>Source changed — prior approval void. Re-prepare.</Text>}
      {summary && <Summary summary={summary} />}
      <Text style={styles.text}>
        {`Preparer ${batch.preparedBy || '—'} · Submitter ${batch.submittedBy || '—'} · Approver ${batch.approvedBy || '—'}`}
      </Text>
      {revision !== '' && <Text style={styles.hint}>{`Revision ${revision.slice(0, 16)}…`}</Text>}
      {posted ? (
        <Text style={styles.strong}>
          {`Posted inserted ${posted.inserted} · skipped ${posted.skipped} · Batch ${posted.batchId}`}
        </Text>
      ) : (
        <Text style={styles.hint}>
          This month is posted once one authorized person has submitted it and another has approved it. Agent identities
          are not used.
        </Text>
      )}
    </>
  );
}

function Summary({ summary }: { readonly summary: CostBatchSummary }) {
  const styles = useStyles(buildCardPageStyles);
  const money = formatMoneyWhole;
  return (
    <View style={styles.halves}>
      <View style={styles.half}>
        <FactLines
          heading="Summary (new ledger writes)"
          lines={[
            { label: `New writes · ${summary.newTransactionCount} transactions`, text: money(summary.newLedgerWrites) },
            { label: 'Truck destinations', text: money(summary.truckAmount) },
            { label: 'Personal new destinations', text: money(summary.personalAmount) },
          ]}
        />
        <Text style={styles.hint}>
          {`Breakdown ${summary.groupTruckCount} group×truck + ${summary.directTruckCount} direct + ${summary.personalNewCount} new personal`}
        </Text>
      </View>
      <View style={styles.half}>
        <FactLines
          heading="Existing personal (not added again)"
          lines={[
            { label: "The owner's existing allocation", text: money(summary.ownerPersonal) },
            { label: 'Existing personal recognized', text: money(summary.existingPersonal) },
          ]}
        />
        <Text style={styles.hint}>{summary.note || 'Counted once, separate from new writes.'}</Text>
      </View>
    </View>
  );
}
