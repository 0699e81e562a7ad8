import { sumOf, tzs } from '@/assistant/answers/reading/answerTexts';
import { inShillings, type Money, type Said } from '@/assistant/answers/records/recordList';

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

/** All that was paid, with what is said of the rest. What went above the price is named, or nobody would see it. */
function paidOf(bills: readonly Bill[], rest = ''): string {
  const over = sumOf(bills, ({ amount, paid }) => Math.max(0, paid - amount));
  return `${tzs(sumOf(bills, ({ paid }) => paid))}${rest}${over > 0 ? ` · zaidi ya bei: ${tzs(over)}` : ''}`;
}

/** How a single one stands. */
export function howPaid(bill: Bill): string {
  const price = tzs(bill.amount);
  if (!isPaid(bill)) return `bado ${tzs(openOf(bill))} kati ya ${price}`;
  return bill.paid > bill.amount ? `imelipwa ${paidOf([bill])}` : `imelipwa yote, ${price}`;
}

/** Whoever asks for it is told it first. */
export function paidPartOf(bills: readonly Bill[], says: Said): string | undefined {
  const [all, open] = [sumOf(bills, ({ amount }) => amount), sumOf(bills, openOf)].map(tzs);
  return says.includes(PAID_PART) ? `imelipwa ${paidOf(bills, ` kati ya ${all}, bado ${open}`)}` : undefined;
}

/** Where only what is paid, or what isn't, was asked for, the sum has told it. */
export function howAllPaid(bills: readonly Bill[], says: Said): readonly string[] {
  if (says.includes('overpaid')) return [`• Imelipwa: ${paidOf(bills)}`];
  const isTold = isAboutDebt(says) || says.includes('paid') || says.includes(PAID_PART);
  return isTold ? [] : [`• Imelipwa: ${paidOf(bills, ` · bado: ${tzs(sumOf(bills, openOf))}`)}`];
}
