import { groupBy } from '@/assistant/reconciliation/matching/pairEntries';
import { partsOf } from '@/assistant/reconciliation/matching/sumsInBooks';

/** What is owed to a supplier. */
interface OwedBill {
  readonly id: string;
  readonly day: string;
  readonly unpaid: number;
  /** Of the store, and no truck's. */
  readonly isOrder?: true;
}

/** Among more bills than these, some come to any sum by chance. */
const FEW = 5;

const comesTo = (bills: readonly OwedBill[], amount: number) =>
  bills.reduce((sum, { unpaid }) => sum + unpaid, 0) === amount;

/**
 * The bills that a payment pays where nobody names them: the only one of that amount, all of a day, all orders, all costs of trucks or
 * simply all that come to it, or the only ones of a few.
 */
export function billsPaidBy<Bill extends OwedBill>(
  amount: number,
  day: string,
  bills: readonly Bill[],
): readonly Bill[] {
  const open = bills.filter((bill) => bill.unpaid > 0 && bill.day <= day);
  const same = open.filter(({ unpaid }) => unpaid === amount);
  if (same.length > 0) return same.length === 1 ? same : [];
  const sorts = [({ day: ofDay }: Bill) => ofDay, ({ isOrder }: Bill) => String(isOrder), () => ''];
  const together = sorts.flatMap((sort) => [...groupBy(open, sort).values()]).filter((each) => comesTo(each, amount));
  const [found, another] = new Map(together.map((each) => [each.map(({ id }) => id).join(), each])).values();
  if (found) return another ? [] : found;
  const few = open.length > FEW ? [] : open.map((bill) => ({ bill, amount: bill.unpaid }));
  return partsOf(amount, few).map(({ bill }) => bill);
}
