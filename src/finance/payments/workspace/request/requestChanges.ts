import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { isUnclearWriteError } from '@/core/http/unclearWrite';
import { isSameAccount, withChannel, withFavourite, withFields, withFoundHolder } from '@/records/payouts/accountEntry';
import type { PayableInstitutionDraft } from '@/records/payouts/destinationDraft';
import { normalizeDestinationAccount, validateDestinationDraft } from '@/records/payouts/destinationRules';
import { findInstitution, type PayoutChannel } from '@/records/payouts/institutions';
import type { PayoutDestination } from '@/records/payouts/payoutDestination';

import { readSavedAccount } from '@/records/payouts/savedAccount';
import { hasVerifiedSelcomDestination, itemKey, type PaymentQueueItem } from '../../queue/queueItem';
import { ALREADY_WORKING } from '../../queue/queueTexts';
import { payNowAmount } from '../../queue/queueTotals';
import type { DeskCore, MoneyCall } from '../deskCore';
import { payableItems, visibleItems } from '../paymentState';
import { type DestinationEntry, newDestinationEntry, readHolderLookup, savedDestinationNote } from './destinationEntry';

/** The user's own favourites. */
export const FAVOURITES = '/payments/selcom/destinations';

const LOOKUP_FAILED = 'Lookup failed. Destination was not copied from another request.';

/** What changes a request in place of paying it: the account that it is paid at, and its end. None of it sends money. */
export function createRequestChanges(
  { store, guard, set }: DeskCore,
  /** Reads the queue again, or goes on with what a change has interrupted. */
  { load, advance }: { load(): Promise<void>; advance(): void },
) {
  const get = store.getState;
  const change = (next: DestinationEntry) => set({ destination: next });
  /** The entry, unless it was left or begun anew for another request since. */
  const still = (entry: DestinationEntry) => {
    const { destination } = get();
    return destination && itemKey(destination.target) === itemKey(entry.target) ? destination : null;
  };

  /** Runs one change at a time, and never beside a payment. */
  async function run(call: MoneyCall, work: (token: string) => Promise<void>): Promise<boolean> {
    const { token } = get();
    const pass = token && guard.leavePreview() ? guard.enter(call) : null;
    if (!token || !pass) {
      set({ message: ALREADY_WORKING });
      return false;
    }
    try {
      await work(token);
    } finally {
      pass.leave();
    }
    return true;
  }

  /** Reads the queue after a change. What was just said about the change stands, also when the reading fails. */
  async function loadAgain(): Promise<void> {
    const said = get().message;
    await load();
    const { message } = get();
    if (said && message && message !== said) set({ message: `${said} ${message}` });
  }

  async function chooseFavourite(favourite: PayoutDestination): Promise<void> {
    const { token, destination } = get();
    if (!token || !destination) return;
    const reading = withFavourite(destination, favourite);
    change(reading);
    const saved = await readSavedAccount(token, FAVOURITES, favourite);
    // Whoever typed meanwhile wants something else.
    if (get().destination !== reading) return;
    if ('problem' in saved) change({ ...reading, readingId: '', error: saved.problem });
    else change(withFoundHolder(reading, saved.destination.account, saved.destination.holder));
  }

  async function lookupPayoutDestination(): Promise<void> {
    const asked = get().destination;
    const institution = findInstitution(asked?.draft.institutionCode);
    if (!asked || !institution) return;
    // Look-ups are rationed: none goes out for a number that can't be one.
    const { value: account, error } = normalizeDestinationAccount(institution, asked.draft.account);
    if (error) {
      change({ ...asked, error });
      return;
    }
    const item = get().queue.find((one) => itemKey(one) === itemKey(asked.target));
    const amount = Math.max(1, Math.round(item ? payNowAmount(item, get().typed) : 1) || 1);
    await run('lookup', async (token) => {
      change(withoutFoundHolder(asked));
      try {
        const body = { institution_code: institution.code, account, amount };
        const reply = await mutateAuthedResource('POST', '/truck-owner/payout-lookup', token, body);
        const { name, isThrottled, message } = readHolderLookup(reply);
        if (isThrottled) set({ verification: { ...get().verification, lookupPaused: true } });
        const entry = still(asked);
        if (!entry || !isSameAccount(entry.draft, asked.draft)) return;
        change(name ? withFoundHolder(entry, entry.draft.account, name) : { ...entry, error: message });
      } catch (failure) {
        const sentence = isUnclearWriteError(failure) ? LOOKUP_FAILED : parseApiError(failure, LOOKUP_FAILED);
        const entry = still(asked);
        if (entry && isSameAccount(entry.draft, asked.draft)) change({ ...entry, error: sentence });
      }
    });
    advance();
  }

  async function savePayoutDestination(): Promise<void> {
    const entry = get().destination;
    if (!entry || !(entry.isConfirmed || get().verification.lookupPaused)) return;
    const { target, channel, draft } = entry;
    const check = validateDestinationDraft(channel, draft.institutionCode, draft.account, draft.holder);
    if (!check.ok) {
      change({ ...entry, error: check.message });
      return;
    }
    const reason = get().reason.trim();
    const hasRun = await run('destination', async (token) => {
      change({ ...entry, error: '' });
      try {
        const body = { ...destinationBody(entry, check.account), ...(reason && { reason }) };
        const goodNews = savedDestinationNote(await saveDestination(token, target, body));
        // What was quoted for the account before says nothing about this one.
        set({ reason: '', message: goodNews, goodNews, preview: null, failedQuestion: '' });
        // What was entered meanwhile isn't saved yet, so its form stays.
        if (get().destination?.draft === draft) set({ destination: null });
      } catch (failure) {
        const fallback = 'Destination was not saved. Another request’s destination was not copied.';
        const error = parseApiError(failure, fallback);
        const kept = still(entry);
        if (kept) change({ ...kept, error });
        if (!isUnclearWriteError(failure)) return;
        set({ preview: null, failedQuestion: '' });
      }
    });
    if (hasRun) await loadAgain();
  }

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
    /** Opens the form for one request; what was entered for another goes. */
    openDestination(item: PaymentQueueItem): void {
      const { destination } = get();
      if (destination && itemKey(destination.target) === itemKey(item)) return;
      change(newDestinationEntry(item));
    },
    closeDestination: () => set({ destination: null }),
    enterDestination(draft: PayableInstitutionDraft): void {
      const { destination } = get();
      if (destination) change(withFields(destination, draft));
    },
    chooseDestinationChannel(channel: PayoutChannel): void {
      const { destination } = get();
      if (destination) change(withChannel(destination, channel));
    },
    confirmRecipient(): void {
      const { destination } = get();
      if (destination) change({ ...destination, isConfirmed: true });
    },
    chooseFavourite,
    lookupPayoutDestination,
    savePayoutDestination,
    attachSupplierDestination,
    giveReason: (reason: string) => set({ reason }),
    cancelRequest,
  };
}

function hasNoDestination(item: PaymentQueueItem): boolean {
  return !hasVerifiedSelcomDestination(item);
}

function withoutFoundHolder(entry: DestinationEntry): DestinationEntry {
  const holder = entry.isFound ? '' : entry.draft.holder;
  return { ...entry, draft: { ...entry.draft, holder }, isFound: false, isConfirmed: false, error: '' };
}

function destinationBody({ channel, draft, isFound, isConfirmed }: DestinationEntry, account: string) {
  return {
    payout_channel: channel,
    destination: {
      institution_code: draft.institutionCode,
      account,
      lookup_name: draft.holder.trim(),
      lookup_state: isFound ? 'found' : 'idle',
      confirm_recipient: isConfirmed,
    },
  };
}

/** Each kind of request has a path of its own. Without a key, no lost connection repeats it. */
function saveDestination(token: string, { kind, id }: DestinationEntry['target'], body: object): Promise<unknown> {
  return kind === 'payment_request'
    ? mutateAuthedResource('PATCH', apiPath`/staff-expenses/payment-requests/${id}/destination`, token, body)
    : mutateAuthedResource('POST', apiPath`/truck-owner/payout-requests/${id}/destination`, token, body);
}
