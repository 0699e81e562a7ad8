import { fetchAuthedResource, fetchAuthedResourcePost } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { parseApiError } from '@/core/http/errorSentences';
import { isUnconfirmedWriteError } from '@/core/http/unconfirmedWrite';
import { joinFilled } from '@/core/json/recordFields';
import { settlementAccounts } from '@/records/funding/settlementAccounts';
import { isPayAttemptPending } from '@/records/payouts/payAttempt';
import { isPaymentRequestRow } from '../../queue/makePaymentTabs';
import { type PaymentQueueItem, paymentItemKey } from '../../queue/queueItem';
import { ALREADY_WORKING_MESSAGE } from '../../queue/queueTexts';
import { formatCurrencyTotals } from '../../queue/queueTotals';
import { loadTabLists, mergeLoadedLists } from '../lists/queueLists';
import {
  buildSettlementRequest,
  isQaItem,
  type PaymentState,
  paymentPreviewKey,
  selectedPayableItems,
} from '../paymentState';
import { type PaymentWorkspaceInternals, removePaidItemAmounts } from '../paymentWorkspaceInternals';
import { formatQueueChanges } from './formatQueueChanges';
import { buildPaymentReview } from './paymentReview';
import { readPayPreview } from './payPreview';
import { withOrderReferences } from './payResult';
import { checkSelcomPaymentStatus, saveSettlement, sendPaymentThroughSelcom } from './sendPayment';

/** The calls of a payment review to the server. Only one runs at a time, so a second press sends nothing. */
export function createPaymentReviewActions(
  { store, guard, set, list, hear, takeOpen }: PaymentWorkspaceInternals,
  load: () => Promise<void>,
) {
  const get = store.getState;
  const review = () => buildPaymentReview(get());
  let isReadingAccounts = false;

  /** Loads what the review needs next: the accounts that can pay, or a preview. */
  function advance(): void {
    const state = get();
    if (state.view.at !== 'review' || state.result || !state.token) return;
    if (state.funding === 'cash_bank' && state.accounts.length === 0) void readAccounts(state.token);
    const question = paymentPreviewKey(state);
    if (state.preview?.question === question || state.failedQuestion === question) return;
    if (guard.running === null && review().canPreview) void runPreview();
  }

  async function readAccounts(token: string): Promise<void> {
    if (isReadingAccounts) return;
    isReadingAccounts = true;
    try {
      const rows = normalizeApiListResponse(await fetchAuthedResource('/bank-accounts', token));
      set({ accounts: settlementAccounts(rows) });
    } catch (failure) {
      set({ message: parseApiError(failure, "Couldn't load the Cash/Bank accounts.") });
    } finally {
      isReadingAccounts = false;
    }
  }

  async function runPreview(): Promise<void> {
    const { canPreview, disabledReason, requestIds, items } = review();
    const { token } = get();
    const request = buildSettlementRequest(get());
    if (!token || !request) return;
    const pass = canPreview ? guard.enter('preview') : null;
    if (!pass) {
      set({ message: canPreview ? ALREADY_WORKING_MESSAGE : disabledReason });
      return;
    }
    const question = paymentPreviewKey(get());
    const isSelcom = request.funding === 'selcom_disbursement';
    const path = isSelcom ? '/requests-approvals/awaiting-payment/preview' : '/payments/selcom/settlement/preview';
    const body = isSelcom ? verificationBody(requestIds, items, false) : request;
    let answer: Partial<PaymentState>;
    try {
      // Selcom limits its look-ups. A preview that may start one isn't repeated after a lost connection.
      const options = { timeoutMs: 25_000, priority: true, onlyReads: !isSelcom, signal: pass.signal };
      const value = readPayPreview(await fetchAuthedResourcePost(path, token, body, options));
      answer = { preview: { question, value }, failedQuestion: '' };
    } catch (failure) {
      const message = isUnconfirmedWriteError(failure)
        ? "Couldn't load the preview. Nothing was sent."
        : parseApiError(failure);
      answer = { failedQuestion: question, message };
    }
    if (!pass.current) return;
    if (question === paymentPreviewKey(get())) set(answer);
    pass.leave();
    advance();
  }

  /** With `asksProvider`, the server also looks up the recipient with Selcom. */
  function verificationBody(ids: readonly string[], items: readonly PaymentQueueItem[], asksProvider: boolean) {
    const include_qa = get().includeQa || items.some(isQaItem);
    return { ids, refresh: asksProvider, retry_verification: asksProvider, include_qa };
  }

  /**
   * Reloads the queue, and returns why the payment must not be sent. Empty if nothing has changed. Without this check,
   * a colleague may have paid an equal part of the same item. Both payments would get the same
   * `settlementIdempotencyKey`, so the server would treat the second as a duplicate.
   */
  async function whyNotSent(token: string, items: readonly PaymentQueueItem[]): Promise<string> {
    const tab = items.some(({ kind }) => kind === 'stock_order') ? 'orders' : 'requests';
    const reading = await loadTabLists(token, tab, get().includeQa);
    list(mergeLoadedLists(get().lists, reading, tab), reading.named);
    if (reading.errors.length > 0 && !items.every((item) => reading.named.includes(paymentItemKey(item)))) {
      return "Nothing was sent, because we couldn't check what is already paid. Try again.";
    }
    const payable = selectedPayableItems(get());
    const changes = formatQueueChanges(items, payable);
    if (changes.length === 0) return '';
    const next = payable.length > 0 && 'Check the amount, then confirm again.';
    return joinFilled(['Nothing was sent, because the queue has changed.', ...changes, next], ' ');
  }

  async function confirm(): Promise<void> {
    const { canConfirm, disabledReason, items, figures } = review();
    const { token } = get();
    const request = buildSettlementRequest(get());
    const pass = token && request && canConfirm && guard.leavePreview() ? guard.enter('send') : null;
    if (!token || !request || !pass) {
      set({ message: disabledReason });
      return;
    }
    set({ message: '' });
    const [first] = items;
    const subject = `${first?.payee} ${items.length > 1 ? `and ${items.length - 1} more` : first?.reference}`;
    const title = joinFilled([subject, figures.principal && formatCurrencyTotals(figures.principal)], ' · ');
    const isSelcom = request.funding === 'selcom_disbursement';
    const reason = isSelcom ? '' : await whyNotSent(token, items);
    if (reason) {
      set({ message: reason, ...(selectedPayableItems(get()).length === 0 && { view: { at: 'queue' } }) });
      pass.leave();
      advance();
      return;
    }
    const { result, message, isRefused } = isSelcom
      ? await sendPaymentThroughSelcom(token, items, title)
      : await saveSettlement(token, items, request, title);
    if (result) {
      set({
        result: { value: withOrderReferences(result, items), isRestored: false, request },
        message,
        preview: null,
      });
    } else set({ view: { at: 'queue' }, selected: new Set(), message, preview: null });
    if (!isRefused) {
      const sent = result?.rows.filter((row) => row.result === 'completed' || isPayAttemptPending(row));
      const paid = items.filter(({ id }) => !sent || sent.some((row) => row.id === id));
      set({ typed: removePaidItemAmounts(get().typed, paid) });
      if (result) hear(result, items);
    }
    pass.leave();
    takeOpen();
    if (!isRefused) await load();
  }

  async function checkStatus(ids: readonly string[] = review().requestIds): Promise<void> {
    const { token } = get();
    const pass = token && ids.length > 0 ? guard.enter('status') : null;
    if (!token || !pass) return;
    set({ message: '' });
    try {
      const value = await checkSelcomPaymentStatus(token, ids);
      set({ result: { value, isRestored: false, request: null } });
      hear(
        value,
        get().queue.filter((item) => isPaymentRequestRow(item) && ids.includes(item.id)),
      );
    } catch (failure) {
      set({ message: parseApiError(failure, 'Status check failed. Nothing was resent.') });
      return;
    } finally {
      pass.leave();
    }
    await load();
  }

  return { advance, runPreview, confirm, checkStatus, verificationBody };
}
