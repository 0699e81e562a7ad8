import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { isNotFoundError } from '@/core/http/errorTests';
import { buildSubmissionError } from '@/core/http/requireBooked';
import { newRequestKey } from '@/core/http/submissionKey';
import { closeSubmission, loadUnconfirmedSubmissions, submitOnce } from '@/core/http/submissionMemory';
import {
  hasLatestContent,
  mayStillBeAnswered,
  toStoredContent,
  type UnconfirmedSubmission,
} from '@/core/http/unconfirmedSubmission';
import { isSameData } from '@/core/json/isSameData';
import { fieldText, isJsonRecord, isYesValue, type JsonRecord } from '@/core/json/jsonRecord';

export const OWNER_PAYOUT_REQUESTS_PATH = '/truck-owner/payout-requests';

export function payoutRequestPath(id: string): string {
  return OWNER_PAYOUT_REQUESTS_PATH + apiPath`/${id}`;
}

export type OwnerRequestOutcome =
  /** The server has saved the request as it was sent. */
  | { readonly status: 'saved'; readonly id: string; readonly isRepeat: boolean }
  /** The server has saved an earlier version of the request, without the latest changes. */
  | { readonly status: 'saved before'; readonly id: string }
  | { readonly status: 'refused'; readonly error: unknown }
  /** The answer was lost, and the server doesn't have the request. Sent again, the same values get the same key. */
  | { readonly status: 'not found' }
  /** Nobody knows whether the request was saved. */
  | { readonly status: 'unknown' };

/**
 * Sends a request for money exactly once. An unconfirmed earlier one is looked up first: the server would take changed
 * values for a duplicate, and never save them.
 */
export async function sendOwnerRequest(
  token: string,
  owner: string,
  details: JsonRecord,
): Promise<OwnerRequestOutcome> {
  const earlier = await checkUnconfirmedOwnerRequest(token, owner, details);
  if (earlier && earlier.status !== 'not found') return earlier;
  // Contains the owner, because two owners on one device may request the same.
  const content = { ...details, owner };
  const outcome = await submitOnce(token, {
    path: OWNER_PAYOUT_REQUESTS_PATH,
    content,
    title: 'Money request',
    form: formOf(owner),
    newKey: `owner-payout-${newRequestKey()}`,
    send: (once) =>
      mutateAuthedResource(
        'POST',
        OWNER_PAYOUT_REQUESTS_PATH,
        token,
        { ...details, client_request_id: once.idempotencyKey },
        { ...once, max429Retries: 0 },
      ),
    // If several versions were sent, the server's "duplicate" doesn't say which one it has. Its list does.
    judge: (answer, contents) => (isDuplicate(answer) && contents.length > 1 ? 'pending' : 'booked'),
  });
  switch (outcome.status) {
    case 'booked':
      return { status: 'saved', id: idIn(outcome.answer), isRepeat: isDuplicate(outcome.answer) };
    case 'booked before':
      return { status: 'saved before', id: idIn(outcome.answer) };
    case 'unknown': {
      const { unconfirmed, answer } = outcome;
      const end = await lookUp(token, unconfirmed, content);
      if (end.status !== 'not found' || !isDuplicate(answer)) return end;
      await closeSubmission(unconfirmed.key);
      return { status: 'saved before', id: idIn(answer) };
    }
    case 'refused':
      return { status: 'refused', error: outcome.error };
    case 'held':
      return { status: 'refused', error: buildSubmissionError(outcome) };
  }
}

/** What became of the owner's unconfirmed request. Null if there is none. */
export async function checkUnconfirmedOwnerRequest(
  token: string,
  owner: string,
  details: JsonRecord,
): Promise<OwnerRequestOutcome | null> {
  const isOwn = ({ path, form }: UnconfirmedSubmission) =>
    path === OWNER_PAYOUT_REQUESTS_PATH && form === formOf(owner);
  const earlier = (await loadUnconfirmedSubmissions()).find(isOwn);
  return earlier ? lookUp(token, earlier, { ...details, owner }) : null;
}

function formOf(owner: string): string {
  return `owner request ${owner}`;
}

async function lookUp(token: string, open: UnconfirmedSubmission, content: JsonRecord): Promise<OwnerRequestOutcome> {
  const { key, contents } = open;
  const latest = toStoredContent(content);
  const others = contents.filter((sent) => !isSameData(sent, latest));
  // Another browser tab is still sending different values. Under the same key, only one of the two requests would be
  // saved.
  const isAnother = others.length === contents.length && mayStillBeAnswered(open);
  try {
    const path = `${OWNER_PAYOUT_REQUESTS_PATH}?client_request_id=${encodeURIComponent(key)}`;
    const reply = await fetchAuthedResource(path, token, { priority: true });
    const { found, item } = isJsonRecord(reply) ? reply : {};
    if (!isYesValue(found) || !isJsonRecord(item)) return { status: isAnother ? 'unknown' : 'not found' };
    await closeSubmission(key);
    const held = { ...item, amount: item.requested_amount };
    const isAsSent = hasLatestContent(held, [...others, latest]);
    return isAsSent ? { status: 'saved', id: idIn(item), isRepeat: false } : { status: 'saved before', id: idIn(item) };
  } catch (error) {
    return { status: isNotFoundError(error) && !isAnother ? 'not found' : 'unknown' };
  }
}

function isDuplicate(answer: unknown): boolean {
  return isJsonRecord(answer) && isYesValue(answer.duplicate);
}

function idIn(answer: unknown): string {
  return isJsonRecord(answer) ? fieldText(answer.id) : '';
}
