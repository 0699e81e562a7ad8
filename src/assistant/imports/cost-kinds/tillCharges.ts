import {
  type ExpenseImportRow,
  type ExpenseImportSession,
  isOfAccount,
  type TillWithdrawal,
} from '@/assistant/imports/importTypes';
import type { AddedCost } from '@/assistant/imports/split-join/addedCosts';
import { plateOfLine } from '@/assistant/imports/trucks/routeResolution';
import { unlessRefused } from '@/assistant/imports/unlessRefused';
import type { Booked, SendOnce } from '@/assistant/money/booking/postOnce';
import { leavesFee, type PaymentFee, saysWithoutFee, wantsFee } from '@/assistant/money/slips/said-beside/feeOfPayment';
import { ordersFile } from '@/assistant/uploads/line-orders/bookingOrders';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { fieldText, isJsonRecord } from '@/core/json/jsonRecord';
import { amountValue } from '@/core/money/amounts';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { wrapped } from '@/core/text/wrapped';
import { leadingDay } from '@/core/time/leadingDay';
import type { ExpenseFileRow } from '@/records/documents/expenseFileRow';
import { billSubmission } from '@/records/payroll/billSubmission';
import { saveWithdrawal } from '@/records/treasury/saveWithdrawal';
import { billPaid, billsOfMonths, isBillPaid, isPaymentOf, sharesWord } from './officeBills';
import { isOfficeCost } from './officeCosts';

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

/** Taken out, moved to another account, or put with a supplier: where a list has it, the books have it already. */
const LEFT_ACCOUNT = ['/cash-withdraw', '/cash-transfer', '/supplier-topups'] as const;

async function leftAccounts(
  token: string,
  path: string,
  days: ReadonlySet<string>,
): Promise<readonly TillWithdrawal[]> {
  const rows = normalizeApiListResponse(await unlessRefused(fetchAuthedResource(path, token), []));
  return rows.flatMap(({ account, account_id, from_account_id, amount, total_amount, date, ...row }) => {
    const ofAccount = account_id ?? from_account_id ?? (isJsonRecord(account) ? account.id : undefined);
    const to = fieldText(row.to_account_name) || fieldText(row.supplier_name);
    const day = leadingDay(date);
    const taken = { accountId: fieldText(ofAccount), day, amount: amountValue(amount ?? total_amount) };
    return days.has(day) ? { ...taken, ...(to && { to }) } : [];
  });
}

/** Of the days on which a file has costs without a truck; undefined where the books can't be read, or needn't be. */
export async function withdrawalsOf(
  lines: readonly ExpenseFileRow[],
  token: string,
): Promise<readonly TillWithdrawal[] | undefined> {
  const mayLeaveTill = lines.filter((line) => !plateOfLine(line) || saysCharge(line));
  const days = new Set(mayLeaveTill.map(({ expenseDate }) => expenseDate));
  if (days.size === 0) return undefined;
  const lists = [...LEFT_ACCOUNT.map((path) => leftAccounts(token, path, days)), billsOfMonths(token, days)];
  return Promise.all(lists).then(
    (all) => all.flat(),
    () => undefined,
  );
}

/** The same of both: those of days that only one of them has read. */
export function withdrawalsOfBoth(
  before: readonly TillWithdrawal[] | undefined,
  read: readonly TillWithdrawal[] | undefined,
): readonly TillWithdrawal[] | undefined {
  return before && read
    ? [...before, ...read.filter(({ day }) => !before.some((own) => own.day === day))]
    : (read ?? before);
}

/** Each withdrawal of the books stands for one charge, and each bill for the line that has paid it, or does. */
export function withChargesCompared(
  rows: readonly ExpenseImportRow[],
  withdrawals: readonly TillWithdrawal[] | undefined,
): readonly ExpenseImportRow[] {
  if (!withdrawals) return rows;
  const left = [...withdrawals];
  const take = (fits: (each: TillWithdrawal) => boolean) => {
    const at = left.findIndex(fits);
    return at < 0 ? undefined : left.splice(at, 1)[0];
  };
  return rows.map(({ bill: _, ...compared }) => {
    if (compared.isBooked) return compared;
    const bill = take((each) => isPaymentOf(each, compared))?.bill;
    const row = bill ? { ...compared, isOfOffice: true } : compared;
    if (bill && isBillPaid(bill)) return { ...row, status: 'posted_ok' };
    const isOffice = leavesTill(row);
    if (!isOffice && (!isOfAccount(row.paidBy) || plateOfLine(row.file))) return row;
    const said = `${row.file.description} ${row.file.expenseTypeName}`;
    const isTaken = take(
      ({ accountId, day, amount, to }) =>
        (to ? sharesWord(to, said) : isOffice) &&
        accountId === row.paidBy?.id &&
        day === row.file.expenseDate &&
        Math.abs(amount - takenOut(row)) < (row.paidBy?.isInDollars ? 0.01 : 1),
    );
    if (isTaken) return { ...row, status: 'posted_ok' };
    if (!isOffice) return row;
    return { ...row, status: 'not_posted', ...(bill && !row.paidBy?.isInDollars && { bill }) };
  });
}

export function postFromTill(
  sendOnce: SendOnce,
  row: ExpenseImportRow,
  { token, title, item }: { readonly token: string; readonly title: string; readonly item: string },
): Promise<Booked> {
  const { file, paidBy, bill } = row;
  if (bill) return sendOnce.submit({ ...billSubmission(token, billPaid(bill, row)), title }, item);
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
