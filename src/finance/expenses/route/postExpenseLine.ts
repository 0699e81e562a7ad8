import { mutateAuthedResource } from '@/core/http/authedCalls';
import { isRefusedSubmission } from '@/core/http/submissionKey';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { showAlert } from '@/platform/dialogs';
import { normalizeSingleEntityRecord } from '@/records/replyRows';

import type { BookedLine, RouteExpenseLine } from './routeExpenseBody';

const OPTIONS = { timeoutMs: 60_000, max429Retries: 1 };

/**
 * Books one cost on one route. `note` gets the route that its key names as long as nobody knows whether it is in the
 * books, then an empty text: the next try goes out under the same key, also for another route.
 */
export async function postExpenseLine(
  token: string,
  { keyedRouteId, body }: RouteExpenseLine,
  note: (unconfirmedRouteId: string) => void,
): Promise<JsonRecord | null> {
  note(keyedRouteId);
  try {
    const reply = await mutateAuthedResource('POST', '/expenses', token, body, OPTIONS);
    note('');
    return normalizeSingleEntityRecord(reply);
  } catch (error) {
    if (isRefusedSubmission(error)) note('');
    throw error;
  }
}

/** After a lost answer the books may hold what the form said then, not what it says now. */
export function tellEarlierTries(lines: readonly BookedLine[]): void {
  const earlier = lines.filter(({ isAnother }) => isAnother);
  if (earlier.length === 0) return;
  const amounts = earlier.map(({ amount, currency }) => formatMoneyWhole(amount, currency)).join(', ');
  void showAlert(
    'Recorded once',
    lines.length > 1
      ? `Some lines had been saved by an earlier try, and stay as they are in the books: ${amounts}. Correct them in the list.`
      : `An earlier try had been saved, and only that one is in the books: ${amounts}. What the form said now was not posted. Correct the record in the list, or add another one.`,
  );
}
