import {
  type ExpenseImportRow,
  type ExpenseImportSession,
  isRowAlreadyPosted,
  lineAt,
  rowOf,
} from '@/assistant/imports/importTypes';
import { withLineNumbers } from '@/assistant/uploads/which-line/lineOrdinals';
import { withMeantLine } from './meantLine';

/** A document has a longer one. */
const HIGHEST = 999;

/** A file that numbers its lines has one for each payment, too, which the list leaves out: the others keep their numbers. */
export function withFileNumbers(rows: readonly ExpenseImportRow[]): readonly ExpenseImportRow[] {
  const own = rows.flatMap(({ file }) => file.ownNumber ?? []);
  const areInOrder = own.every((number, at) => number > (own[at - 1] ?? 0) && number <= HIGHEST);
  return own.length === rows.length && areInOrder ? rows.map((row) => ({ ...row, line: row.file.ownNumber })) : rows;
}

const LINE = /(?<=\bmstari )\d{1,3}\b/gi;

interface ListNumbers {
  readonly words: string;
  /** It may be any of these. */
  readonly unclear: readonly number[];
}

/**
 * "Ya pili" is the line with that number, or in a file with its own numbers the second of the list. Below the review, whose
 * lines may begin at 8, it is the second of those that are still to be booked.
 */
function linesOfOrdinal(place: number, { rows, awaitingBulkConfirm }: ExpenseImportSession): readonly number[] {
  const waiting = rows.filter((row) => !isRowAlreadyPosted(row) && !row.isSkipped);
  const linesOf = (...found: readonly (ExpenseImportRow | undefined)[]) =>
    [...new Set(found)].flatMap((row) => (row && waiting.includes(row) ? lineAt(rows, rows.indexOf(row)) : []));
  const named = rowOf(rows, place);
  if (!awaitingBulkConfirm) return linesOf(named, rows[0]?.line === undefined ? undefined : rows[place - 1]);
  const ready = waiting.filter(({ status }) => status === 'not_posted');
  const ofNumber = linesOf(named);
  return ofNumber.length > 0 ? ofNumber : linesOf(ready[place - 1], waiting[place - 1]);
}

export function withListNumbers(typed: string, open: ExpenseImportSession): ListNumbers {
  const meant = open.heldLines ? null : withMeantLine(typed, open);
  if (meant) return meant;
  const typedNumbers: readonly string[] = typed.match(/\d+/g) ?? [];
  let unclear: readonly number[] = [];
  let isNamed = false;
  const words = withLineNumbers(typed).replace(LINE, (number) => {
    const [line, ...others] = typedNumbers.includes(number) ? [] : linesOfOrdinal(Number(number), open);
    if (!line) return number;
    isNamed = true;
    if (others.length > 0) unclear = [line, ...others];
    return String(line);
  });
  return open.heldLines || !isNamed ? { words: typed, unclear: [] } : { words, unclear };
}
