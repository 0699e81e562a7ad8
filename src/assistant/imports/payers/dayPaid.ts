import { type ExpenseImportRow, type ExpenseImportSession, isSettled, lineAt } from '@/assistant/imports/importTypes';
import { someNamed } from '@/assistant/imports/line-orders/lineCommand';
import { areOfOneBill } from '@/assistant/imports/whole-file/saidOfBill';
import { PAID_BY } from '@/assistant/imports/whole-file/saidOfFile';
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { dayPlacesIn } from '@/assistant/reading/amounts-days/readReplyDate';
import { businessDay } from '@/core/time/businessTime';

/** "Nimewalipa leo", "analipwa cash leo", "ilitoka petty cash jana", "tumrudishie leo" */
const PAYS =
  /(?<!\p{L})(?:(?!malip)\p{L}*(?:lip|rudish)\p{L}*|\p{L}*(?:me|li)\p{L}*to[ak]\p{L}*|paid|pay(?:ing)?|(?:came|taken)\s+(?:out\s+of|from)|refund(?:ed)?|reimburs\p{L}+)(?!\p{L})/iu;
/** "Nitawalipa Ijumaa", "haijalipwa" */
const NOT_YET = /(?<!\p{L})(?:\p{L}{1,3}ta\p{L}*lip\p{L}*|h[au]\p{L}*lip\p{L}*|will|not|bado|unpaid)(?!\p{L})/iu;
const CLAUSES = /(?:[;!?]|,(?!\d)|\.(?=\s|$))\s*(?:(?:ila|lakini|but)\s+)?|\s+(?:ila|lakini|but)\s+/i;

const tellsPayment = (clause: string) => PAYS.test(clause) && !NOT_YET.test(clause);

/** The only day on which somebody says to have paid */
export function dayPaidIn(words: string): string | undefined {
  if (words.includes('?') || hasQuestionWord(words)) return undefined;
  const told = words.split(CLAUSES).filter(tellsPayment);
  const [day, another] = new Set(told.flatMap(dayPlacesIn).map((each) => each.day));
  return day && !another && day <= businessDay() ? day : undefined;
}

const PAYS_LINE = /^mstari (\d+) malipo\b/;

/** "Puncture tulilipa jana", beside others: the only lines that were paid on the day told. */
function linesPaidThen(words: string, open: ExpenseImportSession): readonly number[] {
  const [clause, another] = words.split(CLAUSES).filter((each) => dayPlacesIn(each).length > 0);
  const verb = clause?.search(PAYS) ?? -1;
  return clause && another === undefined && verb > 0 ? someNamed(clause.slice(0, verb), open) : [];
}

/**
 * The lines of a bill with the day on which it was paid, or those of a list that `orders` say to be paid, be it some or all. A
 * receipt knows that itself: what was said otherwise is told.
 */
export function withDayPaid(
  open: ExpenseImportSession,
  words: string,
  orders: readonly string[] = [],
): ExpenseImportSession {
  const some = orders.length > 0 ? linesPaidThen(words, open) : [];
  const isBill = some.length === 0 && areOfOneBill(open.rows);
  const paid = some.length > 0 ? some : orders.flatMap((order) => Number(PAYS_LINE.exec(order)?.[1] ?? []));
  const areAll = some.length === 0 && orders.some((order) => order.startsWith(PAID_BY));
  const day = isBill || areAll || paid.length > 0 ? dayPaidIn(words) : undefined;
  if (!day) return open;
  const rows = open.rows.map((row, at): ExpenseImportRow => {
    const { expenseDate, isPaid, isUndated } = row.file;
    const isMeant = isBill || ((areAll || paid.includes(lineAt(open.rows, at))) && day >= expenseDate);
    if (isSettled(row) || row.isSkipped || !isMeant) return row;
    return { ...row, paidDay: { day, isDoubted: isBill && isPaid === true && !isUndated && day !== expenseDate } };
  });
  return { ...open, rows };
}

/** "Tuliwalipa tarehe 29", below a bill with a day of its own, moves no cost to that day: it is kept with the payment, and gone. */
export function withDayPaidApart(open: ExpenseImportSession, words: string) {
  const isDated = areOfOneBill(open.rows) && open.rows.every(({ file }) => !file.isUndated);
  const dated = isDated ? withDayPaid(open, words) : open;
  if (dated === open) return { open, rest: words };
  const withoutDay = (clause: string) =>
    dayPlacesIn(clause).reduceRight((left, { from, to }) => left.slice(0, from).trimEnd() + left.slice(to), clause);
  const rest = words
    .split(/([,;.!]\s+)/)
    .map((clause) => (tellsPayment(clause) ? withoutDay(clause) : clause))
    .join('');
  return { open: dated, rest };
}

/**
 * The day that the books get for the payment of a line. Its own may only be that of the debt which it pays: a bill that nobody
 * had paid then is paid today.
 */
export function dayPaidOf({ file, paidBy, paidDay, paysOwed, owed }: ExpenseImportRow): string {
  if (paidDay && !paidDay.isDoubted) return paidDay.day;
  if (file.datedPart && file.datedPart.part === (paidBy?.part ?? file.total)) return file.datedPart.day;
  const isOfDebt = paysOwed && (file.isUndated || !file.isPaid) && file.expenseDate === owed?.day;
  return isOfDebt ? businessDay() : file.expenseDate;
}
