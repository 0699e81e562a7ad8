import {
  closeArrivedSubmissions,
  findArrivedSubmissions,
  type RecordLookup,
  type SaveOnceResult,
  saveOnce,
} from '@/core/http/saveOnce';
import { loadUnconfirmedSubmissions, type Submission } from '@/core/http/submissionMemory';
import { belongsToUser } from '@/core/http/unconfirmedSubmission';
import type { DriverText } from '@/core/language/driverTexts';

import { readTokenUserId } from './storedDraft';

/** Thrown if nobody knows whether the office has received the request. The next try first checks this. */
export class UnansweredRequestError extends Error {}

/**
 * Sends a request to the office only once: after a lost answer, the loaded requests show whether it has arrived.
 * Returns false if the office has an earlier version of it.
 */
export async function sendRequestOnce<Row>(
  token: string,
  submission: Submission & { readonly form: string },
  lookup: RecordLookup<Row>,
): Promise<boolean> {
  const stored = await findOrSendRequest(token, submission, lookup);
  return stored.status === 'stored' || stored.isAsSent;
}

/** Like `sendRequestOnce`, but returns the request that the office has. */
export async function findOrSendRequest<Row>(
  token: string,
  submission: Submission & { readonly form: string },
  lookup: RecordLookup<Row>,
): Promise<SaveOnceResult<Row>> {
  const { path, form } = submission;
  // Drivers share phones, so one driver's request must not count as another's.
  const user = readTokenUserId(token);
  try {
    return await saveOnce(token, { ...submission, user }, lookup);
  } catch (error) {
    throw (await hasUnansweredRequest(token, path, form)) ? new UnansweredRequestError() : error;
  }
}

/**
 * True if this form was sent and nobody knows whether it has arrived. The next press then looks for the request first.
 */
export async function hasUnansweredRequest(token: string, path: string, form: string): Promise<boolean> {
  const open = await loadUnconfirmedSubmissions();
  return open.some((one) => one.path === path && one.form === form && belongsToUser(one, readTokenUserId(token)));
}

/**
 * Call this each time these requests are loaded. Closes those that have arrived, so that an equal request counts as a
 * new one. Returns true if there were any, because the driver may think they were lost.
 */
export function closeArrivedRequests<Row>(
  token: string,
  paths: readonly string[],
  lookup: Pick<RecordLookup<Row>, 'findSimilar' | 'readId'>,
): Promise<boolean> {
  return closeArrivedSubmissions(paths, lookup, readTokenUserId(token));
}

/** Like `closeArrivedRequests`, but the requests stay open until their form has handled them. */
export async function checkArrivedRequests<Row>(
  token: string,
  path: string,
  lookup: Pick<RecordLookup<Row>, 'findSimilar' | 'readId'>,
): Promise<void> {
  await findArrivedSubmissions([path], lookup, readTokenUserId(token));
}

/** The text for a request whose answer was lost. Undefined for any other failure. */
export function unansweredRequestMessage(error: unknown, t: DriverText): string | undefined {
  if (!(error instanceof UnansweredRequestError)) return undefined;
  return t(
    'Hatuna uhakika kama ofisi imepokea ulichotuma. Ukipata mtandao, bonyeza tena. Hakitatumwa mara mbili.',
    "We're not sure the office received what you sent. Press again when you have a connection. It won't be sent twice.",
  );
}

/** For a request whose answer was lost, once a list contains it. */
export function requestArrivedMessage(t: DriverText): string {
  return t(
    'Ofisi imepokea ombi lako. Liangalie hapa chini.',
    'The office has received your request. You can see it below.',
  );
}

/** Shown if the office has received the request as it was before the user changed it. */
export function earlierVersionMessage(t: DriverText): string {
  return t(
    'Ofisi imepokea ulichotuma kwanza, bila mabadiliko ya baadaye. Kiangalie hapa chini.',
    'The office has received what you sent first, without your later changes. You can see it below.',
  );
}
