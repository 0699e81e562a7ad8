import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { amountValue } from '@/core/money/amounts';
import { readIsoDay } from '@/core/time/readIsoDay';
import type { ExpenseFileRow } from '@/records/documents/expenseFileRow';
import { saveWithdrawal } from '@/records/treasury/saveCashEntry';

import type { BookedRecord, SendOnce } from '../money/confirmAndPost';
import type { BookedWithdrawal, ExpenseImportRow } from './importTypes';
import { readLinePlate } from './routeResolution';

const CHARGE =
  /^\W*(?:(?:service|transaction|bank|business|transfer|withdrawal|sending|agent) )?(?:fees?|charges?)\b|\b(?:makato|tozo|ada ya (?:huduma|muamala|kutuma|kutoa)|government levy)\b/i;

const saysCharge = (file: ExpenseFileRow) => !readLinePlate(file) && CHARGE.test(file.description);

/** Charges for a payment aren't a truck's cost. They are booked as a withdrawal. */
export function isBankChargeRow({ file, paidBy }: ExpenseImportRow): boolean {
  return paidBy !== undefined && file.currency === undefined && saysCharge(file);
}

/** Withdrawals on days with bank charges. Undefined if there are no charges, or if loading failed. */
export async function loadChargeDayWithdrawals(
  lines: readonly ExpenseFileRow[],
  read: () => Promise<readonly JsonRecord[]>,
): Promise<readonly BookedWithdrawal[] | undefined> {
  const days = new Set(lines.filter(saysCharge).map(({ expenseDate }) => expenseDate));
  const rows: readonly JsonRecord[] | null = days.size > 0 ? await read().catch(() => null) : null;
  return rows?.flatMap(({ account, account_id, amount, total_amount, date }) => {
    const accountId = fieldText(account_id ?? (isJsonRecord(account) ? account.id : undefined));
    const day = readIsoDay(date);
    return days.has(day) ? { accountId, day, amount: amountValue(amount ?? total_amount) } : [];
  });
}

/** Each withdrawal in the books matches only one charge. */
export function markBookedBankCharges(
  rows: readonly ExpenseImportRow[],
  withdrawals: readonly BookedWithdrawal[] | undefined,
): readonly ExpenseImportRow[] {
  if (!withdrawals) return rows;
  const left = [...withdrawals];
  return rows.map((row) => {
    if (row.isBooked || !isBankChargeRow(row)) return row;
    const { expenseDate, total } = row.file;
    const at = left.findIndex(
      ({ accountId, day, amount }) =>
        accountId === row.paidBy?.id && day === expenseDate && Math.abs(amount - total) < 1,
    );
    if (at >= 0) left.splice(at, 1);
    return { ...row, status: at >= 0 ? 'posted_ok' : 'not_posted' };
  });
}

export function postChargeAsWithdrawal(
  sendOnce: SendOnce,
  { file, paidBy }: ExpenseImportRow,
  { token, title, item }: { readonly token: string; readonly title: string; readonly item: string },
): Promise<BookedRecord> {
  const withdrawal = {
    account_id: paidBy?.id ?? '',
    amount: file.total,
    date: file.expenseDate,
    method: paidBy?.isCash ? 'cash' : 'bank',
    notes: `BANK CHARGES — ${file.description}`,
  };
  return sendOnce.book(title, (form) => saveWithdrawal(token, form, withdrawal), item);
}
