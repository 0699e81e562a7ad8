import { withLineNumbers } from '../uploads/lineOrdinals';
import { type ExpenseImportSession, isRowAlreadyPosted } from './importTypes';

const NUMBERED =
  /(?<=\b(?:mstari|mistari|lines?|rows?)\s+(?:\d{1,3}\s*(?:,|&|na|and)\s*)*)\d{1,3}(?![\d,.]*\d)(?!\s*(?:l|k|elfu)\b)/gi;

/** "7", "mstari 7": answers which line is meant. */
const ONLY_NUMBER = /^\W*(?:(?:ni|ya)\s+)?(?:(?:mstari|line|row)\s+)?\d{1,5}\W*$/i;

interface ListNumbers {
  readonly words: string;
  /** Both may be meant: one has the number in the list, the other in the file. */
  readonly unclear: readonly number[];
}

/**
 * A file that numbers its lines has one for each payment, too, which the list leaves out: "mstari 8" may be the 7th here. It
 * is the one that is still to be booked.
 */
export function withListNumbers(typed: string, open: ExpenseImportSession): ListNumbers {
  const { rows, heldEdit, heldWords, awaitingBulkConfirm } = open;
  const own = rows.flatMap(({ file }) => file.ownNumber ?? []);
  // Each table may begin at 1, and below "which line?" it is one of those that were shown.
  const isAnswer = (heldEdit ?? heldWords) !== undefined && ONLY_NUMBER.test(typed);
  if (new Set(own).size < own.length || isAnswer) return { words: typed, unclear: [] };
  const unclear: number[] = [];
  const words = withLineNumbers(typed).replace(NUMBERED, (number) => {
    const inFile = rows.findIndex(({ file }) => file.ownNumber === Number(number)) + 1;
    const waiting = [...new Set([Number(number), inFile])].filter((line) => {
      const row = rows[line - 1];
      return row && !isRowAlreadyPosted(row);
    });
    // Right below the review, its own numbers are meant.
    if (waiting.length > 1 && !awaitingBulkConfirm) unclear.push(...waiting.toSorted((a, b) => a - b));
    return String(waiting[0] ?? number);
  });
  return { words: words === withLineNumbers(typed) ? typed : words, unclear };
}
