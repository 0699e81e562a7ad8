import { costKindIn } from '@/records/expenses/costKind';
import { truckPlatesMatch } from '@/records/trucks/plates';

import { readReplyDate } from '../reading/readReplyDate';
import { truckCostIn } from '../reading/truckCost';
import type { ExpenseImportSession } from './importTypes';
import { hasPaid, payerPlacesIn } from './linePayer';

/** A receipt may prove that a cost of the month was paid which the books have as owed. */
export function payOrders({ rows }: Pick<ExpenseImportSession, 'rows'>): readonly string[] {
  return rows.flatMap(({ monthly, isBooked, systemUnpaid = 0, truckLabel }) =>
    monthly && !isBooked && systemUnpaid > 0 && truckLabel ? `lipa ${monthly.name} ya ${truckLabel}` : [],
  );
}

/**
 * "Bima ya T 504 DWS tumeshalipa, toka operations", beside the receipt of costs that are all owed: the order that pays them.
 * They have one name, and one account or supplier has paid them.
 */
export function paymentSaid(open: ExpenseImportSession): string | undefined {
  const { rows } = open;
  const [row] = rows;
  const payer = row?.paidBy;
  const areAlike = rows.every(
    ({ monthly, paidBy, supplierId, file }) =>
      monthly?.name === row?.monthly?.name &&
      paidBy?.id === payer?.id &&
      supplierId === row?.supplierId &&
      file.expenseDate === row?.file.expenseDate,
  );
  if (!row || !areAlike || payOrders(open).length < rows.length || !hasPaid(payer, row.supplierId)) return undefined;
  const trucks = rows.map(({ truckLabel }) => truckLabel).join(' na ');
  const source = payer.isFunds ? `salio la ${row.supplierLabel}` : payer.label;
  return `lipa ${row.monthly?.name} ya ${trucks} kutoka ${source} tarehe ${row.file.expenseDate}`;
}

const PAYS = /^\W*(?:lipa|pay)\b/i;

/** "Lipa bima ya T 748 DUG", below a file that has it as owed, is an order of its own. */
export function paysOwed(words: string, open: ExpenseImportSession): boolean {
  return PAYS.test(words) && payOrders(open).length > 0;
}

const TAKES_FROM = /(?<!\p{L})(?:ku)?toka\s+\p{L}|\bfrom\s+\p{L}/iu;

/**
 * "Posho 50,000 T 742 DZG, petty cash Dar", below the spare parts of that truck: it has no line of this kind or with this
 * amount that could be meant.
 */
export function ordersOtherCost(words: string, { rows, payers }: ExpenseImportSession): boolean {
  const cost = truckCostIn(words);
  const hasAccount = TAKES_FROM.test(words) || payerPlacesIn(words, payers ?? []).some(({ payer }) => payer.id);
  if (!cost || !hasAccount) return false;
  const day = readReplyDate(words);
  return !rows.some(
    ({ file, expenseTypeLabel }) =>
      truckPlatesMatch(file.truckHint, cost.plate) &&
      (file.total === cost.amount ||
        (file.expenseDate === (day ?? file.expenseDate) &&
          [expenseTypeLabel, file.description].some((text) => costKindIn(text) === cost.kind))),
  );
}
