import { factsOf } from '@/assistant/imports/books/expenseComparison';
import type { BookedExpense, ExpenseImportSession } from '@/assistant/imports/importTypes';
import { isSameTruck, plateOfLine } from '@/assistant/imports/trucks/routeResolution';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { isWordOf } from '@/assistant/uploads/line-orders/bookingOrders';
import { asksIfAgreed } from '@/assistant/uploads/questions/agreementAsked';
import { type OpenFile, tellOfFile } from '@/assistant/uploads/questions/fileQuestions';
import { asksWhatTheyLack } from '@/assistant/uploads/questions/leftOffTheirList';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { normalizeAssistantText } from '@/records/matching/assistantText';

/** "Kuna gari letu limekosekana?": each line of such a list is a truck's. */
const OUR_TRUCK = /(?<!\p{L})(?:(?:ma)?gari|(?:ma)?lori|trucks?)(?:\s+(?:letu|yetu|gani|ipi|lipi|of ours))?(?!\p{L})/iu;

const leftOutText = (leftOut: readonly string[]) =>
  ['Iko kwenye vitabu, haipo kwenye karatasi yao:', ...leftOut.map((cost) => `• ${cost}`)].join('\n');

/** "What did they leave out?", of a supplier's statement; null where that isn't asked, or was never looked for. */
export function tellLeftOut(words: string, { notOnPaper: leftOut, rows }: ExpenseImportSession): string | null {
  const areAllInBooks = rows.every(({ status }) => status !== 'not_posted');
  const isAsked =
    leftOut !== undefined && asksWhatTheyLack(words.replace(OUR_TRUCK, ' '), areAllInBooks || OUR_TRUCK.test(words));
  if (!isAsked) return null;
  return leftOut.length > 0 ? leftOutText(leftOut) : 'Hakuna: karatasi yao ina yote ambayo vitabu vinayo ya siku hizo.';
}

/** They may have said a round sum. */
const ROUNDED = 0.005;

/** "Wanasema 12.7m, kweli?": what the books owe them in all, of a supplier who lists orders */
function debtText(words: string, { owedOnOrders: owed, supplierLabel }: ExpenseImportSession): string | false {
  if (owed === undefined) return false;
  const ours = `Kwenye vitabu tunadaiwa na ${supplierLabel} ${formatMoneyWhole(owed)}`;
  const theirs = Math.max(0, ...readNamedAmounts(words).map(({ value }) => value ?? 0));
  const apart = Math.abs(owed - theirs);
  if (theirs < 1000) return `${ours}.`;
  if (apart <= owed * ROUNDED) return `Ndio. ${ours}.`;
  return `Hapana. ${ours}, wao ${formatMoneyWhole(theirs)}: tofauti ${formatMoneyWhole(apart)}.`;
}

/** "Je tunalingana nao?": both ways, what their statement and our books have otherwise */
export function tellAgreement(words: string, open: ExpenseImportSession, file: OpenFile): string | null {
  const { isStatement, supplierLabel, notOnPaper: leftOut = [] } = open;
  if (!isStatement || !asksIfAgreed(words, isWordOf(supplierLabel))) return null;
  const differences = tellOfFile('onyesha tofauti kwenye faili hii', file);
  return [debtText(words, open), differences, leftOut.length > 0 && leftOutText(leftOut)].filter(Boolean).join('\n');
}

/** What the books have of a supplier in the days of a statement, and it leaves out; a line that isn't read may be any of it. */
export function notOnPaper(
  { rows, supplierLabel = '', booksAreWhole }: ExpenseImportSession,
  expenses: readonly BookedExpense[],
): readonly string[] {
  const days = rows.map(({ file }) => file.expenseDate).toSorted();
  const [first = '', last = ''] = [days[0], days.at(-1)];
  const known = new Set(rows.map(({ matchedExpenseId }) => matchedExpenseId));
  const own = normalizeAssistantText(supplierLabel);
  // Some write one for each truck.
  const [plate, another] = new Set(rows.flatMap(({ file }) => plateOfLine(file) || []));
  // Its line may have another amount, unless that is a cost of its own.
  const isNamed = ({ day, truck }: BookedExpense) =>
    rows.some(
      ({ file, matchedExpenseId, status }) =>
        !matchedExpenseId &&
        status !== 'not_posted' &&
        file.expenseDate === day &&
        isSameTruck(plateOfLine(file), truck),
    );
  const missing = expenses.filter(
    (expense) =>
      !expense.isMonthly &&
      normalizeAssistantText(expense.supplierName) === own &&
      expense.day >= first &&
      expense.day <= last &&
      (!plate || another !== undefined || isSameTruck(plate, expense.truck)) &&
      !known.has(expense.id) &&
      !rows.some(({ maybeBooked }) => maybeBooked?.endsWith(factsOf(expense))) &&
      !isNamed(expense),
  );
  const isRead = rows.every(({ file }) => file.doubt !== 'no day' && !file.unread);
  return booksAreWhole && isRead
    ? missing.map(({ day, truck, typeName, total }) => [day, truck, typeName, formatMoneyWhole(total)].join(' · '))
    : [];
}
