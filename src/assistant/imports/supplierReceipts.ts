import type { JsonRecord } from '@/core/json/jsonRecord';
import { amountValue } from '@/core/money/amounts';
import { addCalendarDays } from '@/core/time/calendarDays';
import { readIsoDay } from '@/core/time/readIsoDay';
import { fetchSupplierFunds } from '@/records/suppliers/supplierFunds';

import { readMentionedAmounts } from '../reading/mentionedAmounts';
import { readReplyDate, removeDates } from '../reading/readReplyDate';
import type { ExpenseImportSession } from './importTypes';

/** A payment in a supplier's statement: "2026-10-12 payment received TZS 1,500,000". */
const RECEIPT = /^(20\d\d-\d\d-\d\d)\b.*\bTZS ([\d,]+)$/;
const CAME_FROM =
  /\b(?:(?:i|zi|ya|tu)li(?:zi|i)?(?:toka|lipa|tuma)(?:\s+(?:kwenye|na|kwa|kutoka))?|kutoka|toka|(?:came |was (?:sent |paid )?)?from)\s+(\D+)$/i;
/** A payment may be booked this many days earlier or later. */
const MOST_DAYS = 3;

interface Receipt {
  readonly text: string;
  readonly day: string;
  readonly amount: number;
}

export function readSupplierReceipts(credits: readonly string[]): readonly Receipt[] {
  return credits.flatMap((text) => {
    const [, day, total = ''] = RECEIPT.exec(text) ?? [];
    return day ? { text, day, amount: Number(total.replaceAll(',', '')) } : [];
  });
}

/**
 * Payments that the supplier has received, but the books lack. If most are missing, the supplier is paid in another
 * way, and none is returned.
 */
export async function findUnbookedReceipts(
  token: string,
  supplierId: string | undefined,
  credits: readonly string[],
): Promise<readonly string[]> {
  const receipts = readSupplierReceipts(credits);
  const funds =
    supplierId && receipts.length > 0 ? await fetchSupplierFunds(token, supplierId).catch(() => null) : null;
  if (!funds) return [];
  const left: JsonRecord[] = [...funds.bank_topups, ...funds.in_transfered_balance, ...funds.balance_history];
  const missing = receipts.filter(({ day, amount }) => {
    const [from, to] = [-MOST_DAYS, MOST_DAYS].map((days) => addCalendarDays(day, days));
    const at = left.findIndex((entry) => {
      const booked = readIsoDay(entry.date);
      return Math.abs(amountValue(entry.amount) - amount) < 1 && booked >= (from ?? day) && booked <= (to ?? day);
    });
    if (at >= 0) left.splice(at, 1);
    return at < 0;
  });
  return missing.length * 2 < receipts.length ? missing.map(({ text }) => text) : [];
}

/** "Ile 1.5m ilitoka fuel float" (that 1.5m came from the fuel float) becomes the command for the missing top-up. */
export function readTopupCommand(
  words: string,
  { credits = [], missingCredits = [], supplierLabel, isStatement }: ExpenseImportSession,
): string | null {
  const said = removeDates(words).trim();
  const [amount, another] = readMentionedAmounts(said).flatMap(({ value }) => value ?? []);
  const account = CAME_FROM.exec(said.replace(/\s+(?:tarehe|date|on)\W*$/i, ''))?.[1]?.trim();
  if (!isStatement || !supplierLabel || !amount || another || !account) return null;
  const receipts = readSupplierReceipts(missingCredits.length > 0 ? missingCredits : credits);
  const [only, other] = receipts.filter((receipt) => receipt.amount === amount);
  const day = readReplyDate(words) ?? (other ? undefined : only?.day);
  return only && day ? `topup ${supplierLabel} ${amount} kutoka ${account} tarehe ${day}` : null;
}
