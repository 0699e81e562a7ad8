import {
  type ExpenseImportRow,
  type ExpenseImportSession,
  isOfAccount,
  type RowStatus,
} from '@/assistant/imports/importTypes';
import type { AddedCost } from '@/assistant/imports/split-join/addedCosts';
import { plateOfLine } from '@/assistant/imports/trucks/routeResolution';
import { duePaid, duesPaid, mayPayDue } from '@/assistant/money/booking/dues';
import { bookedText, heldAgainstBooks, OFFICE, type Payment } from '@/assistant/money/booking/paymentsInBooks';
import type { Booked, SendOnce } from '@/assistant/money/booking/postOnce';
import { leavesFee, type PaymentFee, saysWithoutFee, wantsFee } from '@/assistant/money/slips/said-beside/feeOfPayment';
import { ordersFile } from '@/assistant/uploads/line-orders/bookingOrders';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { wrapped } from '@/core/text/wrapped';
import type { ExpenseFileRow } from '@/records/documents/expenseFileRow';
import { billSubmission } from '@/records/payroll/billSubmission';
import { saveWithdrawal } from '@/records/treasury/saveWithdrawal';
import { isOfficeCost } from './officeCosts';
import { postOwnersCost } from './ownersCosts';
import { isStoreOrder } from './storeGoods';

const CHARGE = new RegExp(
  wrapped`
    ^\W*(?:(?:service|transaction|bank|business|transfer|withdrawal|sending|agent) )?(?:fees?|charges?)\b|
    \b(?:makato|tozo|ada ya (?:huduma|muamala|kutuma|kutoa)|government levy)\b
  `,
  'i',
);

/** Whatever truck stands above it or beside it */
const OF_PAYMENT = new RegExp(
  wrapped`
    ^\W*(?:
      (?:(?:transaction|txn|trx|transfer|sending|withdrawal|bank|cards?|pos|atm|fx|foreign|international)\x20){1,3}
      (?:fees?|charges?|commission)|
      frais de (?:service|transfert|transaction|retrait)
    )\b
  `,
  'i',
);

const saysCharge = (file: ExpenseFileRow) =>
  OF_PAYMENT.test(file.description) || (!plateOfLine(file) && CHARGE.test(file.description));

/** What a till's provider keeps for a payment is no cost of a truck: it leaves the till by itself. */
export function isTillCharge({ file, paidBy, dollars }: ExpenseImportRow): boolean {
  return (
    isOfAccount(paidBy) &&
    (!paidBy.isInDollars || dollars !== undefined) &&
    file.currency === undefined &&
    saysCharge(file)
  );
}

/** In the money of the account that it leaves. */
const takenOut = ({ file, paidBy, dollars }: ExpenseImportRow) =>
  paidBy?.isInDollars && dollars ? dollars.total : file.total;

/** It is booked as taken out of the account that has paid it, and has no truck. */
export const leavesTill = (row: ExpenseImportRow) => isTillCharge(row) || isOfficeCost(row);

/** As a payment out of the account that has paid it. */
function paymentOf(row: ExpenseImportRow): Payment {
  const { file, paidBy } = row;
  const owner = plateOfLine(file) || row.ofOwner?.label || (leavesTill(row) ? OFFICE : undefined);
  return {
    accountId: isOfAccount(paidBy) ? paidBy.id : '',
    ...{
      day: file.expenseDate,
      amount: takenOut(row),
      words: `${file.description} ${file.expenseTypeName} ${file.supplierName} ${row.ofOwner?.label ?? ''}`,
    },
    ...(owner && { owner }),
  };
}

const MAY_BE_PAID: readonly RowStatus[] = ['not_posted', 'missing_route', 'pick_route', 'missing_type'];

/** A line may stand in the books as a withdrawal, a top-up, a transfer, or the payment of a bill: each stands for one line. */
export function withPaymentsCompared(
  rows: readonly ExpenseImportRow[],
  { payments = [], bills = [] }: Pick<ExpenseImportSession, 'payments' | 'bills'>,
): readonly ExpenseImportRow[] {
  const paid = duesPaid(
    rows.map((row) => (row.isBooked || row.isNew ? null : paymentOf(row))),
    bills,
  );
  const open = bills.filter((bill) => !paid.includes(bill));
  const billed = rows.map(({ bill: _, staysOpen: __, mayPay: ___, ...row }, at): ExpenseImportRow => {
    const bill = paid[at];
    if (!bill)
      return leavesTill(row) && !row.isNew && !row.ofOwner ? { ...row, mayPay: mayPayDue(paymentOf(row), open) } : row;
    if (bill.list)
      return { ...row, staysOpen: bill.list, isOfOffice: row.isOfOffice ?? (!plateOfLine(row.file) || undefined) };
    const ofOffice: ExpenseImportRow = { ...row, isOfOffice: true };
    // What was spent for an owner is in the books, whether it is paid yet or not.
    if (bill.paidOn || (bill.payee && !row.paidBy)) return { ...ofOffice, status: 'posted_ok' };
    return leavesTill(ofOffice) && !row.paidBy?.isInDollars ? { ...ofOffice, bill } : ofOffice;
  });
  const told = billed.map((row) => (row.status === 'posted_ok' && !row.isBooked ? null : paymentOf(row)));
  const found = heldAgainstBooks(told, payments);
  return billed.map((row, at) => {
    const { likeness, booked } = found[at] ?? {};
    if (row.isBooked || row.isNew || row.status === 'posted_ok') return row;
    if (likeness === 'same') return { ...row, status: 'posted_ok' };
    const left: ExpenseImportRow = leavesTill(row) || isStoreOrder(row) ? { ...row, status: 'not_posted' } : row;
    const isAsked = booked && MAY_BE_PAID.includes(left.status);
    return isAsked ? { ...left, status: 'maybe_posted', maybeBooked: bookedText(booked) } : left;
  });
}

export function postFromTill(
  sendOnce: SendOnce,
  row: ExpenseImportRow,
  { token, title, item }: { readonly token: string; readonly title: string; readonly item: string },
): Promise<Booked> {
  const { file, paidBy, bill } = row;
  if (row.ofOwner && !bill) return postOwnersCost(sendOnce, row, { token, title, item });
  if (bill)
    return sendOnce.submit(
      {
        ...billSubmission(token, duePaid(bill, { ...paymentOf(row), words: file.documentNumber ?? file.description })),
        title,
      },
      item,
    );
  const withdrawal = {
    account_id: paidBy?.id ?? '',
    amount: takenOut(row),
    date: file.expenseDate,
    method: paidBy?.isCash ? 'cash' : 'bank',
    notes: isTillCharge(row) ? `BANK CHARGES — ${file.description}` : file.description,
  };
  return sendOnce.book(title, (form) => saveWithdrawal(token, form, withdrawal), item);
}

/** Several lines may be of one slip, and its fee may have a line of its own. */
function withFeeLeft(rows: readonly ExpenseImportRow[]): readonly ExpenseImportRow[] {
  const ofSlips = new Map(rows.map((row) => [row.file.rowIndex, row]));
  const isLine = (fee: number) => rows.some(({ file }) => saysCharge(file) && file.total === fee);
  return [...ofSlips.values()].filter(({ file: { bankFee } }) => bankFee && !isLine(bankFee));
}

/** What their papers say that it took to pay booked lines: those of an account on one day are one sum. */
export function feesOfLines(rows: readonly ExpenseImportRow[]): readonly PaymentFee[] {
  const fees = new Map<string, PaymentFee>();
  for (const { file, paidBy } of withFeeLeft(rows)) {
    if (!file.bankFee || !isOfAccount(paidBy) || paidBy.isInDollars) continue;
    const [account, date] = [paidBy.label, file.expenseDate];
    const before = fees.get(`${account} ${date}`)?.amount ?? 0;
    fees.set(`${account} ${date}`, { amount: before + file.bankFee, account, date });
  }
  return [...fees.values()];
}

/** Above the yes to a list that has them beside its costs */
export function feesText(rows: readonly ExpenseImportRow[]): readonly string[] {
  const fees = withFeeLeft(rows).map(({ file }) => file.bankFee ?? 0);
  const sum = fees.reduce((total, fee) => total + fee, 0);
  return fees.length > 1 ? [`Makato ya ${formatMoneyWhole(sum)} hayamo. Kuyaweka: **post zote na makato**.`] : [];
}

/** "Weka na makato": the fees of slips that a message wants to be booked with their lines, as costs of nobody's truck. */
export function feesAdded(words: string, rows: readonly ExpenseImportRow[]): readonly AddedCost[] {
  return withFeeLeft(rows).flatMap(({ file: { bankFee = 0, total, expenseDate } }) =>
    wantsFee(words, { charges: bankFee, amount: total })
      ? { description: 'Makato ya benki', truck: '', day: expenseDate, qty: 1, total: bankFee }
      : [],
  );
}

/** "Ada hiyo iache", "ni hiyo 250 tu": where no line is a fee, the one on its slip isn't the company's, and the cost stays. */
export function withFeesLeft(open: ExpenseImportSession, words: string) {
  const clauses = words.split(/[,;.]\s+/);
  const others = clauses.filter((clause) => !leavesFee(clause));
  const isLeft = others.length < clauses.length;
  if (open.rows.some(({ file }) => saysCharge(file))) return { open, rest: words };
  const rows = open.rows.map((row) =>
    row.file.bankFee && (isLeft || saysWithoutFee(words, row.file.total))
      ? { ...row, file: { ...row.file, bankFee: undefined } }
      : row,
  );
  return { open: { ...open, rows }, rest: isLeft ? others.join(', ') : words };
}

const AND_FEES = new RegExp(
  wrapped`
    (?:\s+(?:na|pamoja na|with|and|plus|including))?(?:\s+(?:the|all))?\s+
    (?:ada|makato|tozo|fees?|charges)(?:\s+(?:yake|zake|yao|zao|yote|zote|pia|too|also|included|pamoja))*\W*$
  `,
  'iu',
);

/** "Post zote ada pia", where the costs have their fees already, or none were taken, orders no more than "post zote". */
export function withoutFeesWithin(words: string, { rows }: ExpenseImportSession): string {
  const order = words.replace(AND_FEES, '');
  const areApart = rows.some(({ file }) => file.bankFee || saysCharge(file));
  return order !== words && !areApart && ordersFile(order) ? order : words;
}
