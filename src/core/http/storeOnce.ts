import { isSameData } from '@/core/json/isSameData';
import type { JsonRecord } from '@/core/json/jsonRecord';

import { isAwaited, isKnownTo, type OpenSubmission, storedForm } from './openSubmission';
import { submissionFailure } from './requireBooked';
import { closeSubmission, readSubmissions, type Submission, submitOnce } from './submissionMemory';

/** How a new record is found among the others. */
export interface Lookup<Row> {
  /** Those that look like this content, as far as they are known now. */
  alike(content: JsonRecord): readonly Row[];
  idOf(row: Row): string;
  /** Fails when it can't be told what is there. */
  readAgain(): Promise<unknown>;
}

export type Stored<Row> =
  | { readonly status: 'stored'; readonly answer: unknown }
  /** An earlier try is there, with what was sent now or before that. */
  | { readonly status: 'found'; readonly row: Row | undefined; readonly isAsSent: boolean };

function findStored<Row>(
  { contents, known }: OpenSubmission,
  { alike, idOf }: Pick<Lookup<Row>, 'alike' | 'idOf'>,
): Row | undefined {
  return contents.flatMap(alike).find((row) => !known.includes(idOf(row)));
}

/**
 * For each reading of a list, where the same may be asked for again later: what stands in it by now has its answer, and
 * the next one is another. True when something had waited for that.
 */
export async function hearStored<Row>(
  paths: readonly string[],
  lookup: Pick<Lookup<Row>, 'alike' | 'idOf'>,
  user?: string,
): Promise<boolean> {
  const open = (await readSubmissions()).filter((note) => paths.includes(note.path) && isKnownTo(note, user));
  const stored = open.filter((note) => findStored(note, lookup) !== undefined);
  for (const { key } of stored) await closeSubmission(key);
  return stored.length > 0;
}

/**
 * Stores a new record that pays nothing, where the server may heed no key: after a lost answer, the records themselves
 * tell whether it is there. They are asked before anything is sent again. Fails as the write does.
 */
export async function storeOnce<Row>(
  token: string,
  submission: Submission & { readonly form: string },
  { alike, idOf, readAgain }: Lookup<Row>,
): Promise<Stored<Row>> {
  const { path, form, content, user } = submission;
  const find = (open: OpenSubmission) => findStored(open, { alike, idOf });
  const found = async (open: OpenSubmission, row: Row): Promise<Stored<Row>> => {
    await closeSubmission(open.key);
    return { status: 'found', row, isAsSent: isSameData(open.contents, [storedForm(content)]) };
  };

  const earlier = (await readSubmissions()).find(
    (open) => open.path === path && open.form === form && isKnownTo(open, user),
  );
  if (earlier) {
    await readAgain();
    const row = find(earlier);
    if (row !== undefined) return found(earlier, row);
    if (earlier.mayComeLate && isAwaited(earlier)) throw submissionFailure({ status: 'unknown', open: earlier });
  }
  // Only a repeat may be answered with another record.
  const judge = earlier && submission.judge;
  const outcome = await submitOnce(token, { ...submission, judge, known: alike(content).map(idOf) });
  switch (outcome.status) {
    case 'booked':
      return { status: 'stored', answer: outcome.answer };
    case 'booked before':
      return { status: 'found', row: undefined, isAsSent: false };
    case 'unknown': {
      const isRead = await readAgain().then(
        () => true,
        () => false,
      );
      const row = isRead ? find(outcome.open) : undefined;
      if (row !== undefined) return found(outcome.open, row);
    }
  }
  throw submissionFailure(outcome);
}
