import { useState } from 'react';

import { useActionGuard } from '@/core/actions/useActionGuard';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { parseAmountInput, UNREADABLE_AMOUNT } from '@/core/money/amountTyping';
import { normalizeDestinationAccount } from '@/records/payouts/destinationRules';
import { findInstitution, type PayoutChannel } from '@/records/payouts/institutions';
import type { PayoutDestination } from '@/records/payouts/payoutDestination';

import { useSavedDestinations } from '../destinations/useSavedDestinations';
import {
  type LookupInstitution,
  readDestinationInstitution,
  readSelcomRecipientLookup,
  type SelcomRecipientLookup,
} from './payoutLookup';

export type PayoutPanelChannel = PayoutChannel | 'favourite';

interface LookupEntry {
  readonly tab: PayoutPanelChannel;
  readonly search: string;
  readonly institution: LookupInstitution | null;
  readonly account: string;
  readonly amount: string;
  readonly recipient: string;
  readonly nickname: string;
}

/** Selcom's answer, with the account that it belongs to. */
interface AskedLookup extends SelcomRecipientLookup {
  readonly code: string;
  readonly account: string;
  /** True if the user has confirmed that this is the right recipient. */
  readonly isConfirmed: boolean;
}

const DESTINATIONS = '/payments/selcom/destinations';
const NO_INSTITUTION = 'Select a supported institution first.';
const FIRST_ENTRY: LookupEntry = {
  tab: 'bank',
  search: '',
  institution: null,
  account: '',
  amount: '1,000',
  recipient: '',
  nickname: '',
};

export function useSelcomPayoutPanel(token: string | null) {
  const saved = useSavedDestinations(token, DESTINATIONS);
  const [entry, setEntry] = useState(FIRST_ENTRY);
  const [lookup, setLookup] = useState<AskedLookup | null>(null);
  const [error, setError] = useState('');
  const [guard, isLookingUp] = useActionGuard();
  const { institution, account, amount, recipient, nickname } = entry;
  const answer = institution && lookup?.code === institution.code && lookup.account === account ? lookup : null;

  const change = (part: Partial<LookupEntry>) => {
    setEntry((before) => ({ ...before, ...part }));
    setError('');
  };
  const setConfirmed = (isConfirmed: boolean) => setLookup((before) => before && { ...before, isConfirmed });

  return {
    entry,
    /** Selcom's answer about the account in the form. */
    answer,
    saved,
    error: error || saved.error,
    isLookingUp,
    change,
    confirm: () => setConfirmed(true),

    openTab(tab: PayoutPanelChannel) {
      change({ tab, search: '', institution: null });
      setLookup(null);
    },

    chooseInstitution(search: string, next: LookupInstitution | null) {
      change({ search, institution: next });
      setConfirmed(false);
    },

    chooseFavourite(destination: PayoutDestination) {
      const found = readDestinationInstitution(destination);
      change({ tab: found.channel, search: found.name, institution: found, recipient: destination.holder });
      setLookup(null);
    },

    lookUp: () =>
      guard(async () => {
        const principal = parseAmountInput(amount);
        if (!token || !institution) return setError(NO_INSTITUTION);
        if (Number.isNaN(principal)) return setError(UNREADABLE_AMOUNT);
        setError('');
        setConfirmed(false);
        const { code } = institution;
        try {
          // Sent without an idempotency key, so that a lost connection doesn't use up a second look-up.
          const reply = await mutateAuthedResource('POST', '/payments/selcom/preview', token, {
            recipient_fi_code: code,
            recipient_account: account,
            recipient_name: recipient || 'LOOKUP',
            amount: principal,
            purpose: 'OFFICEEXPENSE',
            remarks: 'QA preview. Do not send.',
            confirm_recipient: false,
          });
          setLookup({ ...readSelcomRecipientLookup(reply), code, account, isConfirmed: false });
        } catch (failure) {
          setError(parseApiError(failure));
        }
      }),

    async save() {
      const known = findInstitution(institution?.code);
      if (!known) return setError(NO_INSTITUTION);
      const checked = normalizeDestinationAccount(known, account);
      setError(checked.error ?? '');
      if (checked.error) return;
      const body = {
        nickname: nickname.trim() || known.name,
        institution_code: known.code,
        account_or_msisdn: checked.value,
        account_holder_name: answer?.name || null,
        lookup_verified: Boolean(answer?.verified && answer.isConfirmed),
        is_favourite: true,
      };
      await saved.write({ method: 'POST', path: DESTINATIONS, body, failure: 'Favourite was not saved.' });
    },
  };
}
