import { mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { isUnconfirmedWriteError } from '@/core/http/unconfirmedWrite';
import type { PayableInstitutionDraft } from '@/records/payouts/destinationDraft';
import { normalizeDestinationAccount, validateDestinationDraft } from '@/records/payouts/destinationRules';
import { findInstitution, type PayoutChannel } from '@/records/payouts/institutions';
import {
  isSameAccount,
  withAccountHolder,
  withEditedAccount,
  withFavouriteAccount,
  withPayoutChannel,
} from '@/records/payouts/payoutAccountDraft';
import type { PayoutDestination } from '@/records/payouts/payoutDestination';
import { loadFullSavedAccount } from '@/records/payouts/savedAccount';

import { type PaymentQueueItem, paymentItemKey } from '../../queue/queueItem';
import { typedOrFullAmount } from '../../queue/queueTotals';
import type { PaymentWorkspaceInternals } from '../paymentWorkspaceInternals';
import type { ChangeRunner } from './changeRunner';
import {
  createRequestAccountDraft,
  destinationSavedMessage,
  type RequestAccountDraft,
  readHolderLookup,
} from './requestAccountDraft';
import { saveRequestDestination } from './saveRequestDestination';

/** Path of the user's own favourite accounts. */
export const FAVOURITE_ACCOUNTS_PATH = '/payments/selcom/destinations';

const LOOKUP_FAILED = 'Lookup failed. Destination was not copied from another request.';

/** Actions of the form for a request's account. `advance` restarts the preview that a look-up has interrupted. */
export function createRequestAccountActions(
  { store, set }: PaymentWorkspaceInternals,
  { run, loadAgain }: ChangeRunner,
  advance: () => void,
) {
  const get = store.getState;
  const change = (next: RequestAccountDraft) => set({ destination: next });
  /** Returns the current form. Null if it was closed or belongs to another request by now. */
  const still = (entry: RequestAccountDraft) => {
    const { destination } = get();
    return destination && paymentItemKey(destination.target) === paymentItemKey(entry.target) ? destination : null;
  };

  async function chooseFavourite(favourite: PayoutDestination): Promise<void> {
    const { token, destination } = get();
    if (!token || !destination) return;
    const reading = withFavouriteAccount(destination, favourite);
    change(reading);
    const saved = await loadFullSavedAccount(token, FAVOURITE_ACCOUNTS_PATH, favourite);
    // If the user has typed something meanwhile, the favourite is no longer wanted.
    if (get().destination !== reading) return;
    if ('problem' in saved) change({ ...reading, loadingFavouriteId: '', error: saved.problem });
    else change(withAccountHolder(reading, saved.destination.account, saved.destination.holder));
  }

  async function lookupPayoutDestination(): Promise<void> {
    const asked = get().destination;
    const institution = findInstitution(asked?.draft.institutionCode);
    if (!asked || !institution) return;
    // The number of look-ups is limited, so we don't waste one on an invalid account number.
    const { value: account, error } = normalizeDestinationAccount(institution, asked.draft.account);
    if (error) {
      change({ ...asked, error });
      return;
    }
    const item = get().queue.find((one) => paymentItemKey(one) === paymentItemKey(asked.target));
    const amount = Math.max(1, Math.round(item ? typedOrFullAmount(item, get().typed) : 1) || 1);
    await run('lookup', async (token) => {
      change(withoutFoundHolder(asked));
      try {
        const body = { institution_code: institution.code, account, amount };
        const reply = await mutateAuthedResource('POST', '/truck-owner/payout-lookup', token, body);
        const { name, isThrottled, message } = readHolderLookup(reply);
        if (isThrottled) set({ verification: { ...get().verification, lookupPaused: true } });
        const entry = still(asked);
        if (!entry || !isSameAccount(entry.draft, asked.draft)) return;
        change(name ? withAccountHolder(entry, entry.draft.account, name) : { ...entry, error: message });
      } catch (failure) {
        const sentence = isUnconfirmedWriteError(failure) ? LOOKUP_FAILED : parseApiError(failure, LOOKUP_FAILED);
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
        const goodNews = destinationSavedMessage(await saveRequestDestination(token, target, body));
        // The old preview was about the previous account.
        set({ reason: '', message: goodNews, goodNews, preview: null, failedQuestion: '' });
        // If the user has changed the form while it was being saved, it stays open.
        if (get().destination?.draft === draft) set({ destination: null });
      } catch (failure) {
        const fallback = 'Destination was not saved. Another request’s destination was not copied.';
        const error = parseApiError(failure, fallback);
        const kept = still(entry);
        if (kept) change({ ...kept, error });
        if (!isUnconfirmedWriteError(failure)) return;
        set({ preview: null, failedQuestion: '' });
      }
    });
    if (hasRun) await loadAgain();
  }

  return {
    /** Opens the form for a request. What was typed for another request is lost. */
    openDestination(item: PaymentQueueItem): void {
      const { destination } = get();
      if (destination && paymentItemKey(destination.target) === paymentItemKey(item)) return;
      change(createRequestAccountDraft(item));
    },
    closeDestination: () => set({ destination: null }),
    enterDestination(draft: PayableInstitutionDraft): void {
      const { destination } = get();
      if (destination) change(withEditedAccount(destination, draft));
    },
    chooseDestinationChannel(channel: PayoutChannel): void {
      const { destination } = get();
      if (destination) change(withPayoutChannel(destination, channel));
    },
    confirmRecipient(): void {
      const { destination } = get();
      if (destination) change({ ...destination, isConfirmed: true });
    },
    chooseFavourite,
    lookupPayoutDestination,
    savePayoutDestination,
  };
}

function withoutFoundHolder(entry: RequestAccountDraft): RequestAccountDraft {
  const holder = entry.isHolderFound ? '' : entry.draft.holder;
  return { ...entry, draft: { ...entry.draft, holder }, isHolderFound: false, isConfirmed: false, error: '' };
}

function destinationBody({ channel, draft, isHolderFound, isConfirmed }: RequestAccountDraft, account: string) {
  return {
    payout_channel: channel,
    destination: {
      institution_code: draft.institutionCode,
      account,
      lookup_name: draft.holder.trim(),
      lookup_state: isHolderFound ? 'found' : 'idle',
      confirm_recipient: isConfirmed,
    },
  };
}
