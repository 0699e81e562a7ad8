import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';

import { destinationTitle, type PayoutDestination, readOnePayoutDestination } from './payoutDestination';

type SavedAccount = { readonly destination: PayoutDestination } | { readonly problem: string };

/** A saved account with its whole number. Where the list has only the masked one, its record is read. */
export async function readSavedAccount(
  token: string,
  collection: string,
  destination: PayoutDestination,
): Promise<SavedAccount> {
  if (destination.account) return { destination };
  const refused = `${destinationTitle(destination)} was not chosen:`;
  try {
    const path = collection + apiPath`/${destination.id}`;
    const whole = readOnePayoutDestination(await fetchAuthedResource(path, token, { priority: true }));
    return whole?.account
      ? { destination: { ...destination, account: whole.account, holder: whole.holder || destination.holder } }
      : { problem: `${refused} its whole account number is not known.` };
  } catch (failure) {
    return { problem: `${refused} ${parseApiError(failure, 'its account number could not be read.')}` };
  }
}
