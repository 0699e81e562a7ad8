import { sumOf, tzs } from '../reading/answerTexts';
import { inShillings, type Money, type Said } from './recordList';

/** What something cost, and how much of that is paid. */
export interface Bill {
  readonly amount: number;
  readonly paid: number;
}

/** What lies open of it; one that was paid twice owes nothing. */
export const openOf = ({ amount, paid }: Bill) => Math.max(0, amount - paid);
export const isPaid = (bill: Bill) => openOf(bill) === 0;
export const isPaidInPart = (bill: Bill) => openOf(bill) > 0 && bill.paid > 0;

const DEBT: Said = ['unpaid', 'owing', 'owed', 'debt'];
export const isAboutDebt = (says: Said) => DEBT.some((word) => says.includes(word));

/** All of it, or only what is open. */
export const moneyOfBill = (bill: Bill, says: Said): Money =>
  inShillings(isAboutDebt(says) ? openOf(bill) : bill.amount);

const PAID_PART = 'paidPart';

/** "How much of it is paid?" chooses none of them: a part may be paid of each. */
export function withPaidPart(says: Said): Said {
  const isOfPart =
    says.includes('amount') && !['count', 'share', 'balance', ...DEBT].some((word) => says.includes(word));
  return isOfPart ? says.map((said) => (said === 'paid' ? PAID_PART : said)) : says;
}

const paidOf = (bills: readonly Bill[]) => tzs(sumOf(bills, (bill) => bill.amount - openOf(bill)));

/** Whoever asks for it is told it first. */
export function paidPartOf(bills: readonly Bill[], says: Said): string | undefined {
  const [all, open] = [sumOf(bills, ({ amount }) => amount), sumOf(bills, openOf)].map(tzs);
  return says.includes(PAID_PART) ? `imelipwa ${paidOf(bills)} kati ya ${all}, bado ${open}` : undefined;
}

const overpaidLine = (bills: readonly Bill[]) =>
  `• Imelipwa: ${tzs(sumOf(bills, ({ paid }) => paid))} · zaidi ya bei: ${tzs(sumOf(bills, ({ amount, paid }) => paid - amount))}`;

/** Where only what is paid, or what isn't, was asked for, the sum has told it. */
export function howAllPaid(bills: readonly Bill[], says: Said): readonly string[] {
  if (says.includes('overpaid')) return [overpaidLine(bills)];
  const isTold = isAboutDebt(says) || says.includes('paid') || says.includes(PAID_PART);
  return isTold ? [] : [`• Imelipwa: ${paidOf(bills)} · bado: ${tzs(sumOf(bills, openOf))}`];
}
