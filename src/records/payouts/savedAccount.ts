import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';

import { destinationTitle, type PayoutDestination, readSinglePayoutDestination } from './payoutDestination';

type SavedAccount = { readonly destination: PayoutDestination } | { readonly problem: string };

/** A saved account with its full number. If the list only has the masked one, the record is loaded. */
export async function loadFullSavedAccount(
  token: string,
  collection: string,
  destination: PayoutDestination,
): Promise<SavedAccount> {
  if (destination.account) return { destination };
  const refused = `Couldn't choose ${destinationTitle(destination)}:`;
  try {
    const path = collection + apiPath`/${destination.id}`;
    const whole = readSinglePayoutDestination(await fetchAuthedResource(path, token, { priority: true }));
    return whole?.account
      ? { destination: { ...destination, account: whole.account, holder: whole.holder || destination.holder } }
      : { problem: `${refused} we don't have its full account number.` };
  } catch (failure) {
    return { problem: `${refused} ${parseApiError(failure, "we couldn't load its account number. Try again.")}` };
  }
}
