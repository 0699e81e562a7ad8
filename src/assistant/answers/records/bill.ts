import { inShillings, type Money, type Said } from './recordList';

/** What something cost, and how much of that is paid. */
export interface Bill {
  readonly amount: number;
  readonly paid: number;
}

/** What lies open of it; one that was paid twice owes nothing. */
export const openOf = ({ amount, paid }: Bill) => Math.max(0, amount - paid);

const DEBT: Said = ['unpaid', 'owing', 'owed', 'debt'];
export const isAboutDebt = (says: Said) => DEBT.some((word) => says.includes(word));

/** "How much of it is paid?" also counts what was paid in part; "ngapi zimelipwa?" only those that owe nothing. */
const asksForPaidPart = (says: Said) => says.includes('paid') && says.includes('amount') && !says.includes('count');

export const isPaid = (bill: Bill, says: Said) => (asksForPaidPart(says) ? bill.paid > 0 : openOf(bill) === 0);

/** What is asked of it: all, or only what is open or paid. */
export function moneyOfBill(bill: Bill, says: Said): Money {
  if (isAboutDebt(says)) return inShillings(openOf(bill));
  return inShillings(asksForPaidPart(says) ? bill.amount - openOf(bill) : bill.amount);
}
