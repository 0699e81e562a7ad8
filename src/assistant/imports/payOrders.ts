import { costKindIn } from '@/records/expenses/costKind';
import { truckPlatesMatch } from '@/records/trucks/plates';

import { readNamedAmounts } from '../reading/namedAmounts';
import { platesIn } from '../reading/readReplyPlate';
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

const TAKES_FROM = /(?<!\p{L})(?:ku)?toka\s+\p{L}|\bfrom\s+\p{L}/iu;
const CORRECTS = /\b(?:ni|sio|siyo|si|iwe|ilikuwa|is|was|not|badala)\b/i;

/**
 * "Posho 50,000 T 742 DZG toka petty cash Dar", below the spare parts of that truck: it has no line of this kind or with this
 * amount that could be meant.
 */
export function ordersOtherCost(words: string, { rows }: ExpenseImportSession): boolean {
  const kind = costKindIn(words);
  const [plate, another] = platesIn(words);
  const [amount] = readNamedAmounts(words).flatMap(({ value }) => value ?? []);
  if (!kind || !plate || another || !amount || !TAKES_FROM.test(words) || CORRECTS.test(words)) return false;
  return !rows.some(
    ({ file, expenseTypeLabel }) =>
      truckPlatesMatch(file.truckHint, plate) &&
      (file.total === amount || [expenseTypeLabel, file.description].some((text) => costKindIn(text) === kind)),
  );
}
