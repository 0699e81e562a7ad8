import { monthsIn } from '@/assistant/reading/amounts-days/months';
import { readRequest } from '@/assistant/requests/readRequest';
import { costKindIn } from '@/records/expenses/costKind';
import type { BillsPaid } from '@/records/payroll/billSubmission';
import { type HrMonthlyExpenseRow, monthlyBillsToPay } from '@/records/payroll/monthlyBills';
import { OFFICE, type Payment } from './paymentsInBooks';

/** What an office costs each month, such as its rent. */
export type OfficeBill = HrMonthlyExpenseRow;

export const isBillPaid = ({ paid, amount }: OfficeBill) => paid >= amount;

const wordsOf = (text: string): readonly string[] => text.toLowerCase().match(/\p{L}{4,}/gu) ?? [];

/** "Kodi ya yadi" is the "RENT YARD" of the books, and "walinzi" are guards. */
function saysTheSame(one: string, other: string): boolean {
  const [kind, said] = [costKindIn(one), wordsOf(one)];
  if (wordsOf(other).some((word) => said.includes(word)) || (kind && kind === costKindIn(other))) return true;
  const { says } = readRequest(one);
  return [...readRequest(other).says].some((each) => says.has(each));
}

/** Of the same month and amount, and for the same: the payment is this bill's, and with a plain withdrawal, somebody would pay it again. */
export function paysBill({ owner = OFFICE, day, amount, words = '' }: Payment, bill: OfficeBill): boolean {
  const billed = isBillPaid(bill) ? bill.amount : bill.outstanding;
  if (owner !== OFFICE || amount !== billed) return false;
  const named = monthsIn(words);
  const isOfMonth = named.length > 0 ? named.includes(Number(bill.month.slice(5))) : day.startsWith(bill.month);
  return isOfMonth && saysTheSame(bill.name, words);
}

export function billPaid(bill: OfficeBill, { day, accountId, words }: Payment): BillsPaid {
  const parts = monthlyBillsToPay([bill], new Set([bill.id]));
  return {
    payment: {
      paid_on: day,
      batch_reference: words ?? bill.name,
      funding_kind: 'bank',
      funding_id: accountId,
      extras: parts.map(({ part }) => part),
    },
    rows: parts.map((each) => each.row),
    month: bill.month,
  };
}
