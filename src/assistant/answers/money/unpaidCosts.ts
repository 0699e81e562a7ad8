import { openOf } from '@/assistant/answers/records/costs-invoices/bill';
import { expenses, monthlyExpenses, monthlyOf } from '@/assistant/answers/records/costs-invoices/expenses';
import { joinFilled } from '@/core/json/recordFields';
import { readExpenseOrderNumber } from '@/records/expenses/lists/expenseLabels';
import type { AskedRecords } from '../../requests/assistantAction';
import { rowsOf } from '../records/recordList';

/** What the company still has to pay of something that it got from a supplier. */
export interface UnpaidCost {
  readonly supplier: string;
  readonly day: string;
  readonly open: number;
  /** Its truck, and what it was. */
  readonly of: string;
  /** The order of which it is a cost. */
  readonly order: string;
}

/**
 * On the road, and each month. The server's own sums per supplier take off what was paid twice for something else, which
 * pays none of these.
 */
export async function readUnpaidCosts(token: string, names: AskedRecords['names'] = []) {
  const unpaid = { names, says: ['unpaid'] } as const;
  const [ofTrips, monthly] = await Promise.all([
    rowsOf(expenses, token, unpaid),
    rowsOf(monthlyExpenses, token, unpaid),
  ]);
  const hasSupplier = ({ supplier }: UnpaidCost) => supplier !== '';
  return {
    ofTrips: ofTrips
      .map(
        ({ supplier, day, order, truck, type, ...bill }): UnpaidCost => ({
          supplier,
          day,
          order,
          open: openOf(bill),
          of: joinFilled([truck, type], ' · '),
        }),
      )
      .filter(hasSupplier),
    monthly: monthly
      .map(
        (row): UnpaidCost => ({
          supplier: monthlyExpenses.of?.supplier?.(row, [])[0] ?? '',
          day: monthlyExpenses.dayOf?.(row, []) ?? '',
          open: openOf(monthlyOf(row)),
          of: joinFilled([monthlyExpenses.of?.truck?.(row, [])[0], monthlyExpenses.of?.kind?.(row, [])[0]], ' · '),
          order: readExpenseOrderNumber(row),
        }),
      )
      .filter(hasSupplier),
  };
}

/** An order may be booked as an expense, too: then it stands in both sums, and is owed once. */
export function bookedTwice(orders: readonly string[], costs: readonly UnpaidCost[]): readonly string[] {
  const both = [...new Set(costs.map(({ order }) => order))].filter((order) => order !== '' && orders.includes(order));
  return both.length > 0
    ? ['', `Ziko kwenye order na kwenye expenses, usizihesabu mara mbili: ${both.join(', ')}.`]
    : [];
}
