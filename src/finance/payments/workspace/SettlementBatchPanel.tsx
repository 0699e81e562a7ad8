import { useEffect, useEffectEvent, useState } from 'react';
import { Text, View } from 'react-native';

import type { UnconfirmedSubmission } from '@/core/http/unconfirmedSubmission';
import { useNewVisit } from '@/core/navigation/newVisit';
import { useAutoLoad } from '@/core/server-calls/useAutoLoad';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { DAILY_MONEY_LABELS } from '@/navigation/modules/dailyMoneyActions';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { FieldError } from '@/ui/inputs/FieldError';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';
import { StaysInSight } from '@/ui/lists/StaysInSight';
import { OpenSubmissions } from '@/ui/submissions/OpenSubmissions';

import { buildPaymentStyles } from '../paymentStyles';
import type { PaymentQueueItem } from '../queue/queueItem';
import { paySelectedLabel } from '../queue/queueTexts';
import { formatCurrencyTotals, selectedTotalsByCurrency } from '../queue/queueTotals';
import { FundingDashboardCard } from '../selcom-balance/FundingDashboardCard';
import { QueueHead, QueueRows } from './lists/QueueView';
import { selectedPayableItems } from './paymentState';
import { createPaymentViewModel, PaymentViewModelContext, usePaymentViewModel } from './paymentViewModel';
import { buildPaymentWorkspaceStyles } from './paymentWorkspaceStyles';
import { PaymentRequestDetails } from './request/PaymentRequestDetails';
import { ApprovalNote } from './review/ApprovalNote';
import { PaymentReviewView } from './review/PaymentReviewView';
import { PayResults } from './review/PayResults';
import { buildPaymentReview } from './review/paymentReview';

const OwnerNamedSelcomPanel = createLazyComponent(
  async () => (await import('../owner-payout/OwnerNamedSelcomPanel')).OwnerNamedSelcomPanel,
);

interface SettlementBatchPanelProps {
  readonly token: string | null;
  /** Id of the item that should open as soon as it is listed. */
  readonly focusId?: string;
  /** The server's note, if the user comes from "Approve & Pay". */
  readonly approvalNote?: string;
  /** Filter from the screen that opened the payments, such as "pay:ready". */
  readonly queueFilter?: string;
  /** Scrolls to the top of the panel, where new views and messages appear. */
  showTop(): void;
}

/** The workspace where the company pays approved requests and orders. */
export function SettlementBatchPanel(props: SettlementBatchPanelProps) {
  const { token, focusId = '', approvalNote, queueFilter = '', showTop } = props;
  const [viewModel] = useState(createPaymentViewModel);
  useEffect(() => void viewModel.follow(queueFilter), [viewModel, queueFilter]);
  useNewVisit(() => void viewModel.follow(queueFilter));
  // The queue also reloads when the user comes back, to show what colleagues have paid. An open review doesn't change.
  const read = (isAgain: boolean) => {
    if (!isAgain) void viewModel.start(token);
    else if (viewModel.store.getState().view.at === 'queue') void viewModel.load();
  };
  useAutoLoad([], read, token ?? '');
  useEffect(() => viewModel.followOthers(), [viewModel]);
  useEffect(() => viewModel.focus(focusId, approvalNote), [viewModel, focusId, approvalNote]);
  return (
    <PaymentViewModelContext value={viewModel}>
      <Workspace focusId={focusId} showTop={showTop} />
    </PaymentViewModelContext>
  );
}

function Workspace({ focusId, showTop }: Required<Pick<SettlementBatchPanelProps, 'focusId' | 'showTop'>>) {
  const text = useStyles(buildPaymentStyles);
  const styles = useStyles(buildPaymentWorkspaceStyles);
  const { isWide } = useLayoutBreakpoint();
  const { viewModel, state } = usePaymentViewModel();
  const { message, goodNews, loadFailed, loading, result, view, queue } = state;
  const opened = 'id' in view ? queue.find(({ id }) => id === view.id) : null;
  const isQueue = view.at === 'queue' || opened === undefined;
  const shownResult = result && (isQueue || !result.isRestored) ? result : null;
  const place = [view.at, opened?.id, shownResult !== null].join();
  const show = useEffectEvent((_what: string) => showTop());
  useEffect(() => show(place), [place]);
  useEffect(() => {
    if (message) show(message);
  }, [message]);
  return (
    <View role="region" aria-label={DAILY_MONEY_LABELS.make_payment} style={styles.page}>
      {!isWide && <Balance />}
      <View style={isWide ? styles.columns : styles.column}>
        <View style={isWide ? styles.main : styles.column}>
          {message !== '' && message === goodNews ? (
            <Text accessibilityLiveRegion="polite" style={text.success}>
              {message}
            </Text>
          ) : (
            <FieldError message={message} />
          )}
          {loadFailed && (
            <View style={styles.controls}>
              <ActionButton label="Retry loading the payment queue" busy={loading} onPress={viewModel.refresh} />
            </View>
          )}
          {state.running !== 'send' && (
            <OpenSubmissions token={state.token} open={state.open.filter(isSettlement)} onSettled={viewModel.load} />
          )}
          {shownResult && <PayResults result={shownResult} />}
          {isQueue && <QueueHead focusId={focusId} />}
          {view.at === 'review' && !result && <PaymentReviewView />}
          {opened && <Opened item={opened} />}
        </View>
        {isWide && <Balance />}
      </View>
      {isQueue && <QueueRows focusId={focusId} />}
      {isQueue && <PaySelected />}
    </View>
  );
}

/** Leaves out payments through Selcom. Their status is checked with the request. */
function isSettlement({ resend, records }: UnconfirmedSubmission): boolean {
  return resend !== 'never' && records.some((name) => /^(stock-order|request):/.test(name));
}

/** A single request, shown instead of the queue. */
function Opened({ item }: { readonly item: PaymentQueueItem }) {
  const { viewModel, state } = usePaymentViewModel();
  const { view, token } = state;
  if (!token) return null;
  if (view.at === 'named') {
    const leave = () => {
      if (viewModel.back()) void viewModel.load();
    };
    return (
      <OwnerNamedSelcomPanel
        token={token}
        requestId={item.id}
        reference={item.reference}
        opening={<ApprovalNote />}
        onBack={leave}
      />
    );
  }
  return (
    <PaymentRequestDetails token={token} row={item} onBack={viewModel.back} onPay={() => viewModel.openPay(item)} />
  );
}

function Balance() {
  const styles = useStyles(buildPaymentWorkspaceStyles);
  const { isWide } = useLayoutBreakpoint();
  const { viewModel, state } = usePaymentViewModel();
  const { figures } = buildPaymentReview(state);
  if (!state.token) return null;
  return (
    <View style={[styles.balance, isWide && styles.side]}>
      <FundingDashboardCard
        view="compact"
        token={state.token}
        selectedPrincipal={figures.shillings ?? 0}
        selectedFeesKnown={figures.fees !== null}
        selectedFees={figures.fees ?? 0}
        onKnownAvailable={({ amount }) => viewModel.knowSelcomBalance(amount)}
      />
    </View>
  );
}

function PaySelected() {
  const styles = useStyles(buildPaymentWorkspaceStyles);
  const { viewModel, state } = usePaymentViewModel();
  const items = selectedPayableItems(state);
  if (items.length === 0) return null;
  const totals = formatCurrencyTotals(selectedTotalsByCurrency(items, state.typed));
  return (
    <StaysInSight>
      <View style={styles.payBar}>
        <ActionButton label={paySelectedLabel(items.length, totals)} onPress={viewModel.paySelected} />
      </View>
    </StaysInSight>
  );
}
