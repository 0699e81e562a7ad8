import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { isUnconfirmedWriteError } from '@/core/http/unconfirmedWrite';
import type { PayoutDestination } from '@/records/payouts/payoutDestination';

import { hasVerifiedSelcomDestination, type PaymentQueueItem } from '../../queue/queueItem';
import { selectedPayableItems, visiblePaymentItems } from '../paymentState';
import type { PaymentWorkspaceInternals } from '../paymentWorkspaceInternals';
import { createChangeRunner } from './changeRunner';
import { createRequestAccountActions } from './requestAccountActions';
import { destinationSavedMessage } from './requestAccountDraft';
import { saveRequestDestination } from './saveRequestDestination';

/** Changes the account of a request, or cancels the request. None of this sends money. */
export function createPaymentRequestActions(
  internals: PaymentWorkspaceInternals,
  /** `load` reloads the queue. `advance` restarts the preview that a change has interrupted. */
  { load, advance }: { load(): Promise<void>; advance(): void },
) {
  const { store, set } = internals;
  const get = store.getState;
  const runner = createChangeRunner(internals, load);
  const { run, loadAgain } = runner;

  /**
   * Uses a saved account for a supplier's requests: for the selected ones, or else for all that have no account yet.
   */
  async function attachSupplierDestination(supplierId: string, { id }: PayoutDestination): Promise<void> {
    const state = get();
    const selected = selectedPayableItems(state);
    const offered = selected.length > 0 ? selected : visiblePaymentItems(state).filter(hasNoDestination);
    const requests = offered.filter((item) => item.supplierId === supplierId && item.kind === 'payment_request');
    if (requests.length === 0) {
      set({ message: 'No request was changed. First select the requests that should be paid to this account.' });
      return;
    }
    const hasRun = await run('destination', async (token) => {
      const body = { saved_destination_id: id, reason: 'Attach saved supplier payment details' };
      const notes: string[] = [];
      const problems: string[] = [];
      for (const request of requests) {
        try {
          notes.push(destinationSavedMessage(await saveRequestDestination(token, request, body)));
        } catch (failure) {
          problems.push(`${request.reference}: ${parseApiError(failure, 'The payment details were not saved.')}`);
        }
      }
      const goodNews = notes[0] ?? '';
      set({ markedSupplierId: '', preview: null, failedQuestion: '', message: problems[0] ?? goodNews, goodNews });
    });
    if (hasRun) await loadAgain();
  }

  async function cancelRequest({ kind, id }: PaymentQueueItem): Promise<void> {
    const reason = get().reason.trim();
    if (!reason) return;
    let hasEnded = false;
    await run('cancel', async (token) => {
      set({ message: '' });
      const path =
        kind === 'owner_payout'
          ? apiPath`/truck-owner/payout-requests/${id}/cancel-authorised`
          : apiPath`/staff-expenses/payment-requests/${id}/cancel`;
      try {
        await mutateAuthedResource('POST', path, token, { reason });
        hasEnded = true;
        const goodNews = 'The request was cancelled. Nothing was paid.';
        set({ reason: '', selected: new Set(), view: { at: 'queue' }, message: goodNews, goodNews });
      } catch (failure) {
        hasEnded = isUnconfirmedWriteError(failure);
        set({ message: parseApiError(failure, 'Request was not cancelled. Expense stays unpaid.') });
      }
    });
    if (hasEnded) await loadAgain();
    else advance();
  }

  return {
    ...createRequestAccountActions(internals, runner, advance),
    attachSupplierDestination,
    giveReason: (reason: string) => set({ reason }),
    cancelRequest,
  };
}

function hasNoDestination(item: PaymentQueueItem): boolean {
  return !hasVerifiedSelcomDestination(item);
}
