import type { ExpenseImportRow, TillWithdrawal } from '@/assistant/imports/importTypes';
import { plateOfLine } from '@/assistant/imports/trucks/routeResolution';
import { unlessRefused } from '@/assistant/imports/unlessRefused';
import { readRequest } from '@/assistant/requests/readRequest';
import { costKindIn } from '@/records/expenses/costKind';
import type { BillsPaid } from '@/records/payroll/billSubmission';
import { fetchMonthlyBills } from '@/records/payroll/monthlyBillList';
import { type HrMonthlyExpenseRow, monthlyBillsToPay } from '@/records/payroll/monthlyBills';

/** What an office costs each month, such as its rent. */
export type OfficeBill = HrMonthlyExpenseRow;

export const isBillPaid = ({ paid, amount }: OfficeBill) => paid >= amount;

/** Those of some months that were paid, or can be. Whoever may not see them books without. */
export async function billsOfMonths(token: string, days: ReadonlySet<string>): Promise<readonly TillWithdrawal[]> {
  const months = [...new Set([...days].map((day) => day.slice(0, 7)).filter(Boolean))];
  const lists = months.map(async (month) => {
    const read = fetchMonthlyBills(token, month).then(({ rows }) => rows);
    return (await unlessRefused(read, [])).flatMap((bill) => {
      const isPaid = isBillPaid(bill);
      const amount = isPaid ? bill.amount : bill.outstanding;
      return isPaid || bill.isPayable ? { accountId: '', day: `${month}-01`, amount, bill } : [];
    });
  });
  return (await Promise.all(lists)).flat();
}

const wordsOf = (text: string): readonly string[] => text.toLowerCase().match(/\p{L}{4,}/gu) ?? [];

/** "Cash to petty cash Tunduma" names the account of that name. */
export const sharesWord = (one: string, other: string) => wordsOf(one).some((word) => wordsOf(other).includes(word));

/** "Kodi ya yadi" is the "RENT YARD" of the books, and "walinzi" are guards. */
function saysTheSame(one: string, other: string): boolean {
  const kind = costKindIn(one);
  if (kind && kind === costKindIn(other)) return true;
  const { says } = readRequest(one);
  return sharesWord(one, other) || [...readRequest(other).says].some((each) => says.has(each));
}

/** Of the same month and amount, and for the same: the line is its payment. */
export function isPaymentOf({ bill, day, amount }: TillWithdrawal, { file, isNew }: ExpenseImportRow): boolean {
  const isOfMonth = day.slice(0, 7) === file.expenseDate.slice(0, 7);
  const isOfTruck = isNew || plateOfLine(file) !== '';
  return (
    bill !== undefined && !isOfTruck && isOfMonth && amount === file.total && saysTheSame(bill.name, file.description)
  );
}

/** What pays a bill with its line: with a plain withdrawal, somebody would pay it again. */
export function billPaid(bill: OfficeBill, { file, paidBy }: ExpenseImportRow): BillsPaid {
  const parts = monthlyBillsToPay([bill], new Set([bill.id]));
  return {
    payment: {
      paid_on: file.expenseDate,
      batch_reference: file.documentNumber ?? file.description,
      funding_kind: 'bank',
      funding_id: paidBy?.id ?? '',
      extras: parts.map(({ part }) => part),
    },
    rows: parts.map((each) => each.row),
    month: bill.month,
  };
}
