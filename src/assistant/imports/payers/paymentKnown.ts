import {
  type ExpenseImportRow,
  type ExpenseImportSession,
  isSettled,
  type LinePayer,
  type Payer,
  rowOf,
} from '@/assistant/imports/importTypes';
import { costKindIn } from '@/records/expenses/costKind';
import { isCashAlone, saysAllOfIt, TILL, withWord } from './linePayer';

const IS_CASH = /\b(?:cash|petty|till)\b/i;

/** Somebody's funds have paid, and nobody knows whose. */
const isUnknownFunds = ({ isFunds, isOfOther, isOwed }: LinePayer, supplierId?: string) =>
  isFunds === true && !isOwed && (isOfOther === true || !supplierId);

export const hasPaid = (payer: LinePayer | undefined, supplierId?: string): payer is LinePayer =>
  payer !== undefined && !payer.isOwed && !payer.lacking && !isUnknownFunds(payer, supplierId);

/** The books keep what trucks cost by the month in shillings, whatever its paper is in. */
export const isKeptInDollars = ({ dollars, monthly }: ExpenseImportRow) => dollars !== undefined && !monthly;

/** What costs shillings can't come out of an account in dollars. */
export const isPaidInOtherMoney = (row: ExpenseImportRow) => row.paidBy?.isInDollars === true && !isKeptInDollars(row);

/**
 * Whether a line was paid, and from where, or whom it is owed to: null where only its user can say it. What its paper has as paid
 * is no debt, and neither is what nobody is owed.
 */
export function paymentKnown(row: ExpenseImportRow): 'paid' | 'owed' | null {
  const { paidBy, supplierId, supplierLabel = '', file } = row;
  if (isPaidInOtherMoney(row) || (paidBy && isUnknownFunds(paidBy, supplierId))) return null;
  if (paidBy) return hasPaid(paidBy, supplierId) ? 'paid' : 'owed';
  const mayBePaid = file.isPaid || file.mayBePaid || file.partPaid !== undefined || IS_CASH.test(file.paidFrom ?? '');
  // What a truck costs by the month is paid by its name, whoever gets it.
  const isOwed = (row.monthly && !row.monthly.isOffTrip) || (supplierLabel && !isCashAlone(supplierLabel));
  return isOwed && !mayBePaid ? 'owed' : null;
}

/** All else is known of it. */
export const lacksPayer = (row: ExpenseImportRow) => row.status === 'not_posted' && paymentKnown(row) === null;

const PAYS_LINE = /^mstari (\d+) malipo\b/;

/** "Ni deni", where it was asked who has paid some lines: orders that would pay all are for these. */
export function ofLinesAsked(orders: readonly string[], words: string, open: ExpenseImportSession): readonly string[] {
  const isOpen = (row: ExpenseImportRow) => !isSettled(row) && !row.isSkipped;
  const areOfAll = orders.length === open.rows.filter(isOpen).length && orders.every((order) => PAYS_LINE.test(order));
  if (!open.asksPayer || !areOfAll || saysAllOfIt(words)) return orders;
  return orders.filter((order) => {
    const row = rowOf(open.rows, Number(PAYS_LINE.exec(order)?.[1]));
    return row && paymentKnown(row) === null;
  });
}

/** Those that may have paid a line of which nobody knows it, the likely ones first, or a till whose town nobody has named. */
export function possiblePayers(row: ExpenseImportRow, payers: readonly Payer[] = []): readonly Payer[] {
  const { paidFrom = '' } = row.file;
  if (!row.paidBy && TILL.test(paidFrom))
    return (paidFrom.toLowerCase().match(/[\p{L}\d]+/gu) ?? []).reduce(withWord, payers);
  const possible = lacksPayer(row) ? payers.filter(({ isInDollars }) => !isInDollars || isKeptInDollars(row)) : [];
  // "Fuel float" is there for diesel, and tills are for what costs little on the road.
  const kind = costKindIn(row.expenseTypeLabel ?? row.file.expenseTypeName);
  const isOfKind = ({ label }: Payer) => kind !== null && costKindIn(label) === kind;
  const isFromTill = isCashAlone(paidFrom) || (kind !== null && kind !== 'fuel');
  const inCash = possible.filter((payer) => isFromTill && payer.isCash);
  return [...new Set([...possible.filter(isOfKind), ...inCash, ...possible])];
}
