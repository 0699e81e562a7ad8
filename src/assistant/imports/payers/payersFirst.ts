import { type ExpenseImportRow, type ExpenseImportSession, isSettled, lineAt } from '@/assistant/imports/importTypes';
import { someNamed } from '@/assistant/imports/line-orders/lineCommand';
import { PUTS_IN, saysPutIn } from '@/assistant/uploads/line-orders/bookingOrders';
import { puts } from '@/assistant/uploads/line-orders/sortedLines';

const wordsOf = (text = ''): readonly string[] => text.toLowerCase().match(/\p{L}{3,}/gu) ?? [];
const isOpen = (row: ExpenseImportRow) => !isSettled(row) && !row.isSkipped;

/** The lines of one of several tills: "weka za Dar kwanza" */
function rowsOfPayer(words: string, open: ExpenseImportSession): readonly ExpenseImportRow[] {
  const labels = [...new Set(open.rows.flatMap(({ paidBy }) => paidBy?.label ?? []))];
  const said = wordsOf(words);
  const ownWords = (label: string) =>
    wordsOf(label).filter((word) => labels.every((other) => other === label || !wordsOf(other).includes(word)));
  const [named, another] = labels.filter((label) => ownWords(label).some((word) => said.includes(word)));
  const isOfPayer = (word: string) => wordsOf(named).includes(word);
  if (labels.length < 2 || !named || another || !saysPutIn(words, isOfPayer)) return [];
  return open.rows.filter((row) => row.paidBy?.label === named && isOpen(row));
}

const FIRST = /(?<!(?:[ywlz]a|ile|hiyo|the|that)\s+)(?:kwanza|first)\W*$/iu;

/** "Ingiza za Kabanga kwanza": the lines that have this word */
function rowsNamedFirst(words: string, open: ExpenseImportSession): readonly ExpenseImportRow[] {
  if (!FIRST.test(words) || !puts(words)) return [];
  const name = words.replace(FIRST, ' ').replace(new RegExp(PUTS_IN.source, 'gi'), ' ');
  const lines = someNamed(name, open);
  return open.rows.filter((row, at) => lines.includes(lineAt(open.rows, at)) && isOpen(row));
}

/**
 * Which lines of a list an order wants first: the others are put off until these are booked. Null where a message orders anything
 * else.
 */
export function withOthersLater(words: string, open: ExpenseImportSession): ExpenseImportSession | null {
  const meant = [rowsOfPayer(words, open), rowsNamedFirst(words, open)].find(({ length }) => length > 0);
  if (!meant) return null;
  const rows = open.rows.map((row) =>
    isOpen(row) && !meant.includes(row) ? { ...row, isSkipped: true as const, isLater: true as const } : row,
  );
  return { ...open, rows };
}

/** Once the first ones are booked, those that were put off wait for their own order. */
export const withLaterBack = (open: ExpenseImportSession): ExpenseImportSession => ({
  ...open,
  rows: open.rows.map(({ isLater, ...row }) => (isLater ? { ...row, isSkipped: undefined } : row)),
});
