import { isSameData } from '@/core/json/isSameData';
import type { JsonRecord } from '@/core/json/jsonRecord';

import { isAwaited, isKnownTo, type OpenSubmission, storedForm } from './openSubmission';
import { submissionFailure } from './requireBooked';
import { closeSubmission, noteListed, readSubmissions, type Submission, submitOnce } from './submissionMemory';

/** How a new record is found among the others. */
export interface Lookup<Row> {
  /** Those that look like this content, as far as they are known now. */
  alike(content: JsonRecord): readonly Row[];
  idOf(row: Row): string;
  /** Fails when it can't be told what is there. */
  readAgain(): Promise<unknown>;
}

/** An earlier try is there, with what was sent now or before that. */
export interface Found<Row> {
  readonly status: 'found';
  readonly row: Row | undefined;
  readonly isAsSent: boolean;
}

export type Stored<Row> = { readonly status: 'stored'; readonly answer: unknown } | Found<Row>;

type OpenForm = Pick<Submission, 'path' | 'user'> & { readonly form: string };

function findStored<Row>(
  { contents, known }: OpenSubmission,
  { alike, idOf }: Pick<Lookup<Row>, 'alike' | 'idOf'>,
): Row | undefined {
  return contents.flatMap(alike).find((row) => !known.includes(idOf(row)));
}

/**
 * For each reading of a list, for whoever tells the user what has become of it, such as the driver's home. Gives what
 * stands in the list: its form still has to hear of it.
 */
export async function lookForStored<Row>(
  paths: readonly string[],
  lookup: Pick<Lookup<Row>, 'alike' | 'idOf'>,
  user?: string,
): Promise<readonly OpenSubmission[]> {
  const open = (await readSubmissions()).filter((note) => paths.includes(note.path) && isKnownTo(note, user));
  const stored = open.filter((note) => findStored(note, lookup) !== undefined);
  const over = open.filter((note) => !isAwaited(note));
  if (over.length > 0) await noteListed(new Map(over.map((note) => [note.key, stored.includes(note)])));
  return stored;
}

/**
 * The same where it may be asked for again later: what stands in the list by now has its answer, and the next one is
 * another. True when something had waited for that.
 */
export async function hearStored<Row>(
  paths: readonly string[],
  lookup: Pick<Lookup<Row>, 'alike' | 'idOf'>,
  user?: string,
): Promise<boolean> {
  const stored = await lookForStored(paths, lookup, user);
  for (const { key } of stored) await closeSubmission(key);
  return stored.length > 0;
}

async function earlierTry({ path, form, user }: OpenForm): Promise<OpenSubmission | undefined> {
  const open = await readSubmissions();
  return open.find((note) => note.path === path && note.form === form && isKnownTo(note, user));
}

/** Once the records show what was sent; `content` is what it should be. */
async function foundAs<Row>(
  open: OpenSubmission,
  content: JsonRecord | undefined,
  lookup: Pick<Lookup<Row>, 'alike' | 'idOf'>,
): Promise<Found<Row> | undefined> {
  const { alike, idOf } = lookup;
  const row = findStored(open, lookup);
  if (row === undefined) return undefined;
  await closeSubmission(open.key);
  // Several were sent where the form has changed: the record may tell which of them it is.
  const sent = open.contents.filter((each) => alike(each).some((other) => idOf(other) === idOf(row)));
  return { status: 'found', row, isAsSent: isSameData(sent, [content]) };
}

/** For each reading of a list, too: what has become of what an open form has sent, and what it sent last. */
export async function hearForm<Row>(
  form: OpenForm,
  lookup: Pick<Lookup<Row>, 'alike' | 'idOf'>,
): Promise<(Found<Row> & { readonly content: JsonRecord }) | undefined> {
  const open = await earlierTry(form);
  const content = open?.contents.at(-1);
  const found = open && content && (await foundAs(open, content, lookup));
  return found && { ...found, content };
}

/**
 * Stores a new record that pays nothing, where the server may heed no key: after a lost answer, the records themselves
 * tell whether it is there. They are asked before anything is sent again. Fails as the write does.
 *
 * `form` names what is asked for, never only where: a later stay, day or trip is another one. Each reading of the list
 * goes through `hearStored` where the same may be asked for twice, elsewhere through `lookForStored`.
 */
export async function storeOnce<Row>(
  token: string,
  submission: Submission & { readonly form: string },
  { alike, idOf, readAgain }: Lookup<Row>,
): Promise<Stored<Row>> {
  const { content } = submission;
  const find = (open: OpenSubmission) => foundAs(open, storedForm(content), { alike, idOf });

  const earlier = await earlierTry(submission);
  if (earlier) {
    await readAgain();
    const found = await find(earlier);
    if (found) return found;
    if (earlier.mayComeLate && isAwaited(earlier)) throw submissionFailure({ status: 'unknown', open: earlier });
  }
  // Only a repeat may be answered with another record.
  const judge = earlier && submission.judge;
  const outcome = await submitOnce(token, { ...submission, judge, known: alike(content).map(idOf) });
  switch (outcome.status) {
    case 'booked':
      return { status: 'stored', answer: outcome.answer };
    case 'booked before': {
      const found =
        earlier &&
        (await readAgain().then(
          () => find(earlier),
          () => undefined,
        ));
      return { status: 'found', row: found?.row, isAsSent: false };
    }
    case 'unknown': {
      const isRead = await readAgain().then(
        () => true,
        () => false,
      );
      const found = isRead && (await find(outcome.open));
      if (found) return found;
    }
  }
  throw submissionFailure(outcome);
}
