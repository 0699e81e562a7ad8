import type { Words } from '@/core/desks/desk';
import { type Lookup, type Stored, storeOnce } from '@/core/http/storeOnce';
import { readSubmissions, type Submission } from '@/core/http/submissionMemory';

import type { DriverText } from './trips/tripWords';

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
  try {
    return await storeOnce(token, submission, lookup);
  } catch (error) {
    const open = await readSubmissions();
    const isOpen = open.some(({ path, form }) => path === submission.path && form === submission.form);
    throw isOpen ? new UnansweredRequest() : error;
  }
}

/** For a request whose answer was lost; undefined for every other failure. */
export function unansweredWords(error: unknown, t: DriverText): Words | undefined {
  if (!(error instanceof UnansweredRequest)) return undefined;
  return t(
    'Haijulikani kama ombi limefika. Ukipata mtandao bonyeza tena: halitaombwa mara mbili.',
    'It is not known whether the request has arrived. Press again when you have a connection: it is not made twice.',
  );
}

/** After a lost answer, the office holds what was asked for before something was changed. */
export function earlierWords(t: DriverText): string {
  return t(
    'Ombi la kwanza lilikuwa limefika, kama lilivyoandikwa wakati huo. Liangalie hapa chini.',
    'Your first request had arrived, as it was written then. Look at it below.',
  );
}
