import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { isUnclearWriteError } from '@/core/http/unclearWrite';
import type { PayoutDestination } from '@/records/payouts/payoutDestination';

import { hasVerifiedSelcomDestination, type PaymentQueueItem } from '../../queue/queueItem';
import type { DeskCore } from '../deskCore';
import { payableItems, visibleItems } from '../paymentState';
import { createChangeRunner } from './changeRunner';
import { savedDestinationNote } from './destinationEntry';
import { createDestinationSteps } from './destinationSteps';
import { saveDestination } from './saveDestination';

/** What changes a request in place of paying it: the account that it is paid at, and its end. None of it sends money. */
export function createRequestChanges(
  core: DeskCore,
  /** Reads the queue again, or goes on with what a change has interrupted. */
  { load, advance }: { load(): Promise<void>; advance(): void },
) {
  const { store, set } = core;
  const get = store.getState;
  const runner = createChangeRunner(core, load);
  const { run, loadAgain } = runner;

  /** Pays a supplier's requests at one of its saved accounts: the selected ones, else those without an account. */
  async function attachSupplierDestination(supplierId: string, { id }: PayoutDestination): Promise<void> {
    const state = get();
    const selected = payableItems(state);
    const offered = selected.length > 0 ? selected : visibleItems(state).filter(hasNoDestination);
    const requests = offered.filter((item) => item.supplierId === supplierId && item.kind === 'payment_request');
    if (requests.length === 0) {
      set({ message: 'No request was changed. Select this supplier’s requests that should be paid there.' });
      return;
    }
    const hasRun = await run('destination', async (token) => {
      const body = { saved_destination_id: id, reason: 'Attach saved supplier payment details' };
      const notes: string[] = [];
      const problems: string[] = [];
      for (const request of requests) {
        try {
          notes.push(savedDestinationNote(await saveDestination(token, request, body)));
        } catch (failure) {
          problems.push(`${request.reference}: ${parseApiError(failure, 'Payment details were not attached.')}`);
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
        hasEnded = isUnclearWriteError(failure);
        set({ message: parseApiError(failure, 'Request was not cancelled. Expense stays unpaid.') });
      }
    });
    if (hasEnded) await loadAgain();
    else advance();
  }

  return {
    ...createDestinationSteps(core, runner, advance),
    attachSupplierDestination,
    giveReason: (reason: string) => set({ reason }),
    cancelRequest,
  };
}

function hasNoDestination(item: PaymentQueueItem): boolean {
  return !hasVerifiedSelcomDestination(item);
}
