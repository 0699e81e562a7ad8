import { analyseRows } from '@/assistant/imports/books/expenseComparison';
import { withOfficeSaid } from '@/assistant/imports/cost-kinds/officeCosts';
import {
  type ExpenseImportRow,
  type ExpenseImportSession,
  isRowAlreadyPosted,
  isSettled,
} from '@/assistant/imports/importTypes';
import { areOfOneBill, paidSomehow } from '@/assistant/imports/whole-file/saidOfBill';
import { OWED, payerSaid, saysAllOfIt, saysStillOwed, withPayerSaid } from './linePayer';
import { paidAsColumnSays } from './payersInColumn';
import { hasPaid, paymentKnown } from './paymentKnown';

type Open = ExpenseImportSession;
type Rows = Open['rows'];

const isToBePaid = (row: ExpenseImportRow) => !isSettled(row) && !row.isSkipped;

/** A part payment of a bill pays one line after the other: how much of each, as far as it goes. */
function sharesOf(part: number, rows: Rows): readonly number[] {
  let left = part;
  return rows.map((row) => {
    const share = isToBePaid(row) ? Math.min(left, row.file.total) : 0;
    left -= share;
    return share;
  });
}

/** "Tumelipa 200,000 petty cash Dar, iliyobaki ni deni", of a bill with several lines; null where nothing says so. */
function paidInPart({ rows, payers = [] }: Open, said: string): Rows | null {
  const unpaid = rows.filter(isToBePaid);
  const isInShillings = unpaid.every(({ dollars, file }) => !dollars && !file.currency);
  if (unpaid.length < 2 || !areOfOneBill(unpaid) || !isInShillings) return null;
  const total = unpaid.reduce((sum, { file }) => sum + file.total, 0);
  const payer = payerSaid(said, { total }, payers);
  const shares = payer?.part ? sharesOf(payer.part, rows) : [];
  if (!payer || shares.length === 0) return null;
  return rows.map((row, at) => {
    const part = shares[at] === row.file.total ? undefined : shares[at];
    return isToBePaid(row) ? { ...row, paidBy: part === 0 ? OWED : { ...payer, part } } : row;
  });
}

const OF_OTHERS = /(?<!\p{L})(?:(?:[zw]|ny|m)ingine|mengine|others?|rest|zilizobaki|yaliyobaki)(?!\p{L})/iu;

/** "Zimelipwa na petty cash Tunduma": all that is still to be booked, or "zingine zote …", all of which nobody knows it. */
export function paidBy(open: Open, said: string): Open {
  const isKnown = (row: ExpenseImportRow) =>
    open.asksPayer && !saysAllOfIt(said)
      ? paymentKnown(row) !== null
      : OF_OTHERS.test(said) && row.paidBy !== undefined;
  // What is said of a whole list holds for every line that says nothing else.
  const isPaidSo = paidAsColumnSays(
    said,
    open.rows.map(({ file }) => file),
    open.payers ?? [],
  );
  const isOwed = (row: ExpenseImportRow) => open.rows.length > 1 && !saysAllOfIt(said) && saysStillOwed(row);
  const rows =
    paidInPart(open, said) ??
    open.rows.map((row) => {
      if (isKnown(row) || !isPaidSo(row.file)) return row;
      return isOwed(row) ? { ...row, paidBy: OWED } : withPayerSaid(row, said, open.payers);
    });
  // A charge is compared with what has left that account.
  return analyseRows({ ...open, rows: withOfficeSaid(rows, said, open.payers) });
}

/** "Tumelipa cash": from where is asked, unless that was told before, and nothing of it ends as a debt. */
export function paidSomewhere(open: Open, said: string): Open {
  const paidFrom = paidSomehow(said)?.isInCash ? 'petty cash' : undefined;
  const paid = Number(/\d+/.exec(said)?.[0] ?? 0);
  const shares = sharesOf(paid, open.rows);
  const rows = open.rows.map((row, at): ExpenseImportRow => {
    // Of a list, some lines may say themselves what has paid them.
    const isSaidAnew = areOfOneBill(open.rows) && (paid > 0 || row.paidBy?.part || (paidFrom && !row.paidBy?.isCash));
    const isKnown = !isSaidAnew && hasPaid(row.paidBy, row.supplierId);
    if (isRowAlreadyPosted(row) || isKnown) return row;
    if (paid > 0 && shares[at] === 0) return { ...row, paidBy: OWED };
    const partPaid = shares[at] === row.file.total ? undefined : shares[at] || undefined;
    return {
      ...row,
      paidBy: undefined,
      file: {
        ...row.file,
        isPaid: true,
        ...(paidFrom && { paidFrom }),
        ...((paid > 0 || saysAllOfIt(said)) && { partPaid }),
      },
    };
  });
  return analyseRows({ ...open, rows });
}
