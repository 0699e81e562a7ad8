import { importOf } from '@/assistant/imports/importState';
import {
  type ExpenseImportRow,
  type ExpenseImportSession,
  lineAt,
  writtenFigures,
} from '@/assistant/imports/importTypes';
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import type { Turn } from '@/assistant/turn/turn';
import { choicePlacesIn } from '@/assistant/uploads/told/choiceSaid';
import { costKindIn } from '@/records/expenses/costKind';

/** "Muingize", "weka na ya 742", "book it too" */
const PUTS_IN =
  /(?<!\p{L})(?:(?:m[uw]?|wa|zi|i|li)?(?:ingiz|wek|rekod|andik|post)(?:[aei]|ie)?|book|add|enter|put)(?!\p{L})/iu;
const LEAST_LETTERS = 4;
const THOUSAND = 1000;

/** "Omary", "742", "DZG": what a message has of a line's truck, driver or text */
function isNamed({ file }: ExpenseImportRow, said: readonly string[]): boolean {
  const truck: readonly string[] = file.truckHint.toLowerCase().match(/\d{3}|[a-z]{3}/g) ?? [];
  const text =
    `${file.driverHint ?? ''} ${file.beside ?? ''} ${file.description}`.toLowerCase().match(/\p{L}+/gu) ?? [];
  const own = new Set([...truck, ...text.filter((word) => word.length >= LEAST_LETTERS)]);
  return said.some((word) => own.has(word));
}

/** Other figures than those of the line want something else. */
function isAsListed(row: ExpenseImportRow, words: string): boolean {
  const { total } = writtenFigures(row);
  const known = [total, total / THOUSAND, ...(row.file.truckHint.match(/\d+/g) ?? []).map(Number)];
  return readNamedAmounts(words).every(({ value }) => value !== null && known.includes(value));
}

/**
 * "Omary amekuja kuchukua zake, ziweke pia", once the list without him is booked: his line, in a list of what was left out, so
 * that none of the others can be booked again.
 */
export function leftOutLater({ words, session }: Turn): ExpenseImportSession | null {
  const { lastOrder } = session;
  const before = lastOrder?.slot === 'expenseImport' && lastOrder.isBooked ? importOf(lastOrder.draft) : null;
  const isOrdered = PUTS_IN.test(words) || choicePlacesIn(words).some(({ is }) => is === 'back');
  if (!before || !isOrdered || hasQuestionWord(words)) return null;
  const said = words.toLowerCase().match(/\p{L}+|\d+/gu) ?? [];
  const left = before.rows.flatMap((row, at) => (row.isSkipped ? { ...row, line: lineAt(before.rows, at) } : []));
  const [row, another] = left.filter((each) => isNamed(each, said));
  const kind = costKindIn(words);
  const isOther = kind !== null && kind !== costKindIn(row?.expenseTypeLabel ?? '');
  if (!row || another || isOther || !isAsListed(row, words)) return null;
  const rows = left.map(({ isSkipped, ...each }) => (each.line === row.line ? each : { ...each, isSkipped }));
  return { ...before, rows, index: 0, posted: 0, skipped: 0, booksReadAt: 0 };
}
