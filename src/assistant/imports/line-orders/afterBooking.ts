import { importOf } from '@/assistant/imports/importState';
import {
  type ExpenseImportRow,
  type ExpenseImportSession,
  lineAt,
  writtenFigures,
} from '@/assistant/imports/importTypes';
import { withOwnFunds } from '@/assistant/imports/payers/fundsSaid';
import { withPayerSaid } from '@/assistant/imports/payers/linePayer';
import { hasPaid } from '@/assistant/imports/payers/paymentKnown';
import { buildBulkReviewPlan, rowsAt } from '@/assistant/imports/review/bulkPlan';
import { PAID_BY, saidOfFile } from '@/assistant/imports/whole-file/saidOfFile';
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import type { AssistantSession } from '@/assistant/turn/session';
import type { Turn } from '@/assistant/turn/turn';
import { choicePlacesIn } from '@/assistant/uploads/told/choiceSaid';
import { costKindIn } from '@/records/expenses/costKind';

/** The list that was booked last. */
const bookedLast = ({ lastOrder }: AssistantSession): ExpenseImportSession | null =>
  lastOrder?.slot === 'expenseImport' && lastOrder.isBooked ? importOf(lastOrder.draft) : null;

const openAnew = (before: ExpenseImportSession, rows: ExpenseImportSession['rows']): ExpenseImportSession => ({
  ...before,
  rows,
  index: 0,
  posted: 0,
  skipped: 0,
  booksReadAt: 0,
});

/**
 * "Zinakatwa kwenye balance yetu kwao", right behind costs that were booked as owed: the same lines once more, each as the
 * payment of its cost.
 */
export function paidLater({ words, session }: Turn): ExpenseImportSession | null {
  const before = session.lastOrder?.isNew ? bookedLast(session) : null;
  if (!before || hasQuestionWord(words)) return null;
  const owed = rowsAt(before, buildBulkReviewPlan(before).ready).filter(
    ({ paidBy, supplierId }) => supplierId && !hasPaid(paidBy, supplierId),
  );
  const open = { ...before, rows: owed };
  const orders = owed.length > 0 ? saidOfFile(words, open) : null;
  if (!orders?.length || !orders.every((order) => order.startsWith(PAID_BY))) return null;
  const said = withOwnFunds(words, open);
  const rows = owed.map((row): ExpenseImportRow => {
    const { file, paidBy } = withPayerSaid({ ...row, paidBy: undefined }, said, before.payers);
    const day = file.expenseDate;
    const paid = { ...row, paidBy, isPayment: true, paidDay: { day, isDoubted: false } } as const;
    return { ...paid, file: { ...file, paidFor: { days: [day], isSent: false } } };
  });
  const areFromFunds = rows.every(({ paidBy, supplierId }) => paidBy?.isFunds && hasPaid(paidBy, supplierId));
  return areFromFunds ? openAnew(open, rows) : null;
}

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
  const before = bookedLast(session);
  const isOrdered = PUTS_IN.test(words) || choicePlacesIn(words).some(({ is }) => is === 'back');
  if (!before || !isOrdered || hasQuestionWord(words)) return null;
  const said = words.toLowerCase().match(/\p{L}+|\d+/gu) ?? [];
  const left = before.rows.flatMap((row, at) => (row.isSkipped ? { ...row, line: lineAt(before.rows, at) } : []));
  const [row, another] = left.filter((each) => isNamed(each, said));
  const kind = costKindIn(words);
  const isOther = kind !== null && kind !== costKindIn(row?.expenseTypeLabel ?? '');
  if (!row || another || isOther || !isAsListed(row, words)) return null;
  const rows = left.map(({ isSkipped, ...each }) => (each.line === row.line ? each : { ...each, isSkipped }));
  return openAnew(before, rows);
}
