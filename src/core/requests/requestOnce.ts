import { isKnownTo } from '@/core/http/openSubmission';
import { hearStored, type Lookup, lookForStored, type Stored, storeOnce } from '@/core/http/storeOnce';
import { readSubmissions, type Submission } from '@/core/http/submissionMemory';
import type { DriverText } from '@/core/language/driverTexts';

import { ownerOf } from './storedDraft';

/** Nobody knows whether the request has reached the office. Asked for again, it is looked up first. */
export class UnansweredRequest extends Error {}

/**
 * Asks the office for something, once: on a line that loses answers, what is there already tells whether a request
 * arrived. True when it is there as it was asked for now, false when an earlier try stands in its place.
 */
export async function requestOnce<Row>(
  token: string,
  submission: Submission & { readonly form: string },
  lookup: Lookup<Row>,
): Promise<boolean> {
  const stored = await findOrStore(token, submission, lookup);
  return stored.status === 'stored' || stored.isAsSent;
}

/** The same, with what is there now. */
export async function findOrStore<Row>(
  token: string,
  submission: Submission & { readonly form: string },
  lookup: Lookup<Row>,
): Promise<Stored<Row>> {
  const { path, form } = submission;
  // Drivers share phones: what one has asked for is no answer to the next.
  const user = ownerOf(token);
  try {
    return await storeOnce(token, { ...submission, user }, lookup);
  } catch (error) {
    throw (await isUnanswered(token, path, form)) ? new UnansweredRequest() : error;
  }
}

/** Whether this form was sent, and nobody knows its end: the next press looks for it first. */
export async function isUnanswered(token: string, path: string, form: string): Promise<boolean> {
  const open = await readSubmissions();
  return open.some((one) => one.path === path && one.form === form && isKnownTo(one, ownerOf(token)));
}

/**
 * With each reading of what was asked for at these addresses: what has arrived is over, and the next request is another
 * one. True when its driver may still think that it was lost.
 */
export function hearRequests<Row>(
  token: string,
  paths: readonly string[],
  lookup: Pick<Lookup<Row>, 'alike' | 'idOf'>,
): Promise<boolean> {
  return hearStored(paths, lookup, ownerOf(token));
}

/** With each reading of what only a press or its form finds again. */
export async function lookForRequests<Row>(
  token: string,
  path: string,
  lookup: Pick<Lookup<Row>, 'alike' | 'idOf'>,
): Promise<void> {
  await lookForStored([path], lookup, ownerOf(token));
}

/** For a request whose answer was lost; undefined for every other failure. */
export function unansweredWords(error: unknown, t: DriverText): string | undefined {
  if (!(error instanceof UnansweredRequest)) return undefined;
  return t(
    'Hatuna uhakika kama ofisi imepokea ulichotuma. Ukipata mtandao, bonyeza tena. Hakitatumwa mara mbili.',
    "We're not sure the office received what you sent. Press again when you have a connection. It won't be sent twice.",
  );
}

/** Once a list shows the request. */
export function arrivedWords(t: DriverText): string {
  return t(
    'Ofisi imepokea ombi lako. Liangalie hapa chini.',
    'The office has received your request. You can see it below.',
  );
}

/** After a lost answer, the office holds what was asked for before something was changed. */
export function earlierWords(t: DriverText): string {
  return t(
    'Ofisi imepokea ulichotuma kwanza, bila mabadiliko ya baadaye. Kiangalie hapa chini.',
    'The office has received what you sent first, without your later changes. You can see it below.',
  );
}
