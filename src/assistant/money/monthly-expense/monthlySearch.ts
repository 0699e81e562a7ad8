import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { readExpenseDay, readMonthlyExpenseTotal } from '@/records/expenses/expense';
import { routeExpenseUnpaidBalanceTzs } from '@/records/expenses/expenseBalance';
import { readExpenseId } from '@/records/expenses/expenseId';
import { readExpenseSupplierId } from '@/records/expenses/expensePayment';
import { readMonthlyExpensePaid } from '@/records/expenses/monthly/monthlyExpenses';
import { normalizeAssistantText } from '@/records/matching/assistantText';
import { findBestMatch } from '@/records/matching/bestMatch';
import { normTruckPlate } from '@/records/trucks/plates';

import { collapseWhitespace, createPhraseRegex } from '../../language/phrases';
import { canMeanCost } from '../../reading/fixedCosts';
import { readReplyAmount } from '../../reading/readReplyAmount';
import { type MonthlyMode, SEARCH_OPENINGS } from './monthlyStart';
import { readMonthNumber } from './months';

/** The cost to correct or pay, as it is in the books. */
export type FoundExpense = {
  readonly id: string;
  readonly name: string;
  readonly truckId: string;
  readonly plate: string;
  readonly amount: number;
  readonly month: number;
  readonly date: string;
  readonly description: string;
  readonly supplierId: string;
  /** The supplier who gets the payment. */
  readonly supplier: string;
  readonly unpaid: number;
  /** Amount paid before this payment. */
  readonly paid: number;
};

const NAME = fieldList('expense_name', 'expenseName');
const PLATE = fieldList(
  'registration_number',
  'truck_registration_number',
  'truck_no',
  'truck.registration_number',
  'truck.truck_registration_number',
);

export function readMonthlyExpenseName(row: JsonRecord): string {
  return firstFilledText(row, NAME);
}

export function hydrateMonthlyExpenseFromRow(row: JsonRecord): FoundExpense {
  return {
    id: readExpenseId(row),
    name: readMonthlyExpenseName(row),
    truckId: fieldText(row.truck_id),
    plate: firstFilledText(row, PLATE),
    amount: Math.round(readMonthlyExpenseTotal(row) ?? 0),
    month: Number(row.month) || 0,
    date: readExpenseDay(row),
    description: fieldText(row.description),
    supplierId: readExpenseSupplierId(row),
    supplier: fieldText(row.supplier_name),
    unpaid: routeExpenseUnpaidBalanceTzs(row),
    paid: readMonthlyExpensePaid(row),
  };
}

export function readFoundExpense(stored: JsonRecord): FoundExpense {
  const text = (field: keyof FoundExpense) => fieldText(stored[field]);
  const number = (field: keyof FoundExpense) => Number(stored[field]) || 0;
  return {
    id: text('id'),
    name: text('name'),
    truckId: text('truckId'),
    plate: text('plate'),
    amount: number('amount'),
    month: number('month'),
    date: text('date'),
    description: text('description'),
    supplierId: text('supplierId'),
    supplier: text('supplier'),
    unpaid: number('unpaid'),
    paid: number('paid'),
  };
}

const OPENINGS = createPhraseRegex(SEARCH_OPENINGS, 'gi');
const AMOUNT = /\b(?:kiasi|amount|malipo)\s*[:-]?\s*\d[\d,\s]*(?:milioni|million|m)?\b/gi;

/** The words that describe a cost, without the command. For a payment, its amount is removed, too. */
export function parseExpenseSearchQuery(text: string, mode: MonthlyMode): string {
  const rest = text.replace(OPENINGS, ' ');
  return collapseWhitespace(mode === 'pay' ? rest.replace(AMOUNT, ' ') : rest);
}

const LEAST = 15;

/** The cost that fits a text best, by name, plate, amount and month. */
export function pickMonthlyExpenseRow<Row extends JsonRecord>(rows: readonly Row[], text: string): Row | null {
  const asked = normalizeAssistantText(text);
  if (!asked) return rows[0] ?? null;
  const words = asked.split(' ').filter((word) => word.length >= 3);
  const amount = readReplyAmount(text);
  const month = readMonthNumber(text);
  const match = findBestMatch(rows, (row) => {
    const name = normalizeAssistantText(readMonthlyExpenseName(row));
    // "Latra ya T 504 DWS" (LATRA fees of T 504 DWS) doesn't mean another cost of the same truck.
    if (!canMeanCost(name, text)) return 0;
    const plate = normTruckPlate(firstFilledText(row, PLATE));
    const inName = words.filter((word) => name.includes(word)).length;
    const inPlate = words.filter((word) => plate.includes(normTruckPlate(word))).length;
    const isSameAmount = amount !== null && Math.round(readMonthlyExpenseTotal(row) ?? 0) === amount;
    return (
      (name && asked.includes(name) ? 40 : 0) +
      (name?.includes(asked) ? 30 : 0) +
      8 * inName +
      15 * inPlate +
      (isSameAmount ? 25 : 0) +
      (month !== null && Number(row.month) === month ? 5 : 0)
    );
  });
  if (match && match.score >= LEAST) return match.row;
  return rows.length === 1 ? (rows[0] ?? null) : null;
}
