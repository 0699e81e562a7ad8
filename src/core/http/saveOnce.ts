import { isSameData } from '@/core/json/isSameData';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { buildSubmissionError } from './requireBooked';
import {
  closeSubmission,
  loadUnconfirmedSubmissions,
  type Submission,
  saveListedStates,
  submitOnce,
} from './submissionMemory';
import {
  belongsToUser,
  mayStillBeAnswered,
  toStoredContent,
  type UnconfirmedSubmission,
} from './unconfirmedSubmission';

/** How to find a new record among the loaded ones. */
export interface RecordLookup<Row> {
  /** The loaded records that look like this content. */
  findSimilar(content: JsonRecord): readonly Row[];
  readId(row: Row): string;
  /** Reloads the records. Throws if they can't be loaded. */
  reload(): Promise<unknown>;
}

/** The record already exists, with the values of this try or of an earlier one. */
export interface FoundRecord<Row> {
  readonly status: 'found';
  readonly row: Row | undefined;
  readonly isAsSent: boolean;
}

export type SaveOnceResult<Row> = { readonly status: 'stored'; readonly answer: unknown } | FoundRecord<Row>;

type OpenForm = Pick<Submission, 'path' | 'user'> & { readonly form: string };

function findStored<Row>(
  { contents, known }: UnconfirmedSubmission,
  { findSimilar, readId }: Pick<RecordLookup<Row>, 'findSimilar' | 'readId'>,
): Row | undefined {
  return contents.flatMap(findSimilar).find((row) => !known.includes(readId(row)));
}

/**
 * Call this each time a list is loaded. Returns the unconfirmed submissions that have arrived. They stay open until
 * their form has handled them.
 */
export async function findArrivedSubmissions<Row>(
  paths: readonly string[],
  lookup: Pick<RecordLookup<Row>, 'findSimilar' | 'readId'>,
  user?: string,
): Promise<readonly UnconfirmedSubmission[]> {
  const open = (await loadUnconfirmedSubmissions()).filter(
    (note) => paths.includes(note.path) && belongsToUser(note, user),
  );
  const stored = open.filter((note) => findStored(note, lookup) !== undefined);
  const over = open.filter((note) => !mayStillBeAnswered(note));
  if (over.length > 0) await saveListedStates(new Map(over.map((note) => [note.key, stored.includes(note)])));
  return stored;
}

/**
 * Like `findArrivedSubmissions`, but closes the submissions that have arrived, so that an equal request counts as a new
 * one. Returns true if there were any.
 */
export async function closeArrivedSubmissions<Row>(
  paths: readonly string[],
  lookup: Pick<RecordLookup<Row>, 'findSimilar' | 'readId'>,
  user?: string,
): Promise<boolean> {
  const stored = await findArrivedSubmissions(paths, lookup, user);
  for (const { key } of stored) await closeSubmission(key);
  return stored.length > 0;
}

async function earlierTry({ path, form, user }: OpenForm): Promise<UnconfirmedSubmission | undefined> {
  const open = await loadUnconfirmedSubmissions();
  return open.find((note) => note.path === path && note.form === form && belongsToUser(note, user));
}

/** Closes a submission if its record exists. `content` is what the record should contain. */
async function foundAs<Row>(
  open: UnconfirmedSubmission,
  content: JsonRecord | undefined,
  lookup: Pick<RecordLookup<Row>, 'findSimilar' | 'readId'>,
): Promise<FoundRecord<Row> | undefined> {
  const { findSimilar, readId } = lookup;
  const row = findStored(open, lookup);
  if (row === undefined) return undefined;
  await closeSubmission(open.key);
  // If the form was changed between tries, the record may show which content was saved.
  const sent = open.contents.filter((each) => findSimilar(each).some((other) => readId(other) === readId(row)));
  return { status: 'found', row, isAsSent: isSameData(sent, [content]) };
}

/**
 * Call this each time a list is loaded while the form is open. Returns the record from its unconfirmed try, and what
 * was sent last.
 */
export async function findUnconfirmedRecord<Row>(
  form: OpenForm,
  lookup: Pick<RecordLookup<Row>, 'findSimilar' | 'readId'>,
): Promise<(FoundRecord<Row> & { readonly content: JsonRecord }) | undefined> {
  const open = await earlierTry(form);
  const content = open?.contents.at(-1);
  const found = open && content && (await foundAs(open, content, lookup));
  return found && { ...found, content };
}

/**
 * Saves a new record once, even if the server ignores keys: after a lost answer, the reloaded records show whether it
 * exists. Throws what the write throws. `form` names what is requested, with its day or trip, because another day is a
 * new request. After each load of the list, call `closeArrivedSubmissions` if the same can be requested twice,
 * otherwise `findArrivedSubmissions`.
 */
export async function saveOnce<Row>(
  token: string,
  submission: Submission & { readonly form: string },
  { findSimilar, readId, reload }: RecordLookup<Row>,
): Promise<SaveOnceResult<Row>> {
  const { content } = submission;
  const find = (open: UnconfirmedSubmission) => foundAs(open, toStoredContent(content), { findSimilar, readId });

  const earlier = await earlierTry(submission);
  if (earlier) {
    await reload();
    const found = await find(earlier);
    if (found) return found;
    if (earlier.mayComeLate && mayStillBeAnswered(earlier))
      throw buildSubmissionError({ status: 'unknown', unconfirmed: earlier });
  }
  // Only a repeat can be answered with another record.
  const judge = earlier && submission.judge;
  const outcome = await submitOnce(token, { ...submission, judge, known: findSimilar(content).map(readId) });
  switch (outcome.status) {
    case 'booked':
      return { status: 'stored', answer: outcome.answer };
    case 'booked before': {
      const found =
        earlier &&
        (await reload().then(
          () => find(earlier),
          () => undefined,
        ));
      return { status: 'found', row: found?.row, isAsSent: false };
    }
    case 'unknown': {
      const isRead = await reload().then(
        () => true,
        () => false,
      );
      const found = isRead && (await find(outcome.unconfirmed));
      if (found) return found;
    }
  }
  throw buildSubmissionError(outcome);
}
