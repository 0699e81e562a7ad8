import type { ExpenseImportSession } from './importTypes';

/** A receipt may prove that a cost of the month was paid which the books have as owed. */
export function payOrders({ rows }: Pick<ExpenseImportSession, 'rows'>): readonly string[] {
  return rows.flatMap(({ monthly, isBooked, systemUnpaid = 0, truckLabel }) =>
    monthly && !isBooked && systemUnpaid > 0 && truckLabel ? `lipa ${monthly.name} ya ${truckLabel}` : [],
  );
}

const PAYS = /^\W*(?:lipa|pay)\b/i;

/** "Lipa bima ya T 748 DUG", below a file that has it as owed, is an order of its own. */
export function paysOwed(words: string, open: ExpenseImportSession): boolean {
  return PAYS.test(words) && payOrders(open).length > 0;
}
