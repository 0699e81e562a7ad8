import { typeKey } from '@/assistant/imports/cost-kinds/expenseTypes';
import type { BookedExpense, ExpenseImportRow } from '@/assistant/imports/importTypes';
import { isSameTruck, plateOfLine } from '@/assistant/imports/trucks/routeResolution';
import { type CostKind, costKindIn } from '@/records/expenses/costKind';
import { normalizeAssistantText } from '@/records/matching/assistantText';
import { normTruckPlate } from '@/records/trucks/plates';

/** Prices are whole shillings, so that a line may be a little off. */
export function isNear(amount: number, expected: number): boolean {
  return Math.abs(amount - expected) <= Math.max(2, Math.round(expected * 0.01));
}

export function typesFit(one: string, other: string): boolean {
  const [a, b] = [typeKey(one), typeKey(other)];
  return a.includes(b) || b.includes(a);
}

export function isOnTruck(row: ExpenseImportRow, expense: BookedExpense): boolean {
  if (row.routeId && expense.routeId === row.routeId) return true;
  const plate = plateOfLine(row.file) || normTruckPlate(row.routeId && row.truckLabel);
  return plate !== '' && isSameTruck(plate, expense.truck);
}

export function hasSameQuantity({ file }: ExpenseImportRow, { qty }: BookedExpense): boolean {
  return qty > 1 && qty === file.qty;
}

export function hasSameTotal({ file, dollars: written }: ExpenseImportRow, { total, dollars }: BookedExpense): boolean {
  // At whichever rate each was booked.
  return written && dollars ? written.total === dollars : total > 0 && isNear(total, file.total);
}

/** The same amount is the same cost, whatever it is called; only another payee's toll may cost as much as the parking. */
export function isSameCost(
  { file, expenseTypeLabel, supplierId, supplierLabel = '' }: ExpenseImportRow,
  expense: BookedExpense,
) {
  const [own, booked] = [supplierLabel, expense.supplierName].map(normalizeAssistantText);
  const isOfSame = supplierId !== undefined && own !== '' && own === booked;
  const [kind, other] = [costKindIn(expenseTypeLabel) ?? costKindIn(file.description), costKindIn(expense.typeName)];
  return expense.total === file.total && (isOfSame || !kind || !other || kind === other);
}

const OF_GARAGES: ReadonlySet<CostKind | null> = new Set<CostKind>(['oil', 'tyres', 'spares', 'repair']);

/** "Injector" in one list is a repair in the other: of one day and truck, the same amount is the same work. */
export function isSameWork({ file, expenseTypeLabel }: ExpenseImportRow, { typeName, total }: BookedExpense): boolean {
  const kinds = [costKindIn(expenseTypeLabel) ?? costKindIn(file.description), costKindIn(typeName)];
  return total === file.total && kinds.every((kind) => OF_GARAGES.has(kind));
}

export function isOfType({ file, expenseTypeLabel }: ExpenseImportRow, { typeName }: BookedExpense): boolean {
  return typesFit(typeName, file.expenseTypeName) || typesFit(typeName, expenseTypeLabel);
}

/** "Star Oil" has sold it, and the books say that it was bought elsewhere. */
export function isOfOther(
  { supplierId, supplierLabel = '' }: ExpenseImportRow,
  { supplierName }: BookedExpense,
): boolean {
  const [own, booked] = [supplierLabel, supplierName].map(normalizeAssistantText);
  return supplierId !== undefined && Boolean(own && booked) && own !== booked;
}

export function isOfSameSupplier({ supplierLabel = '' }: ExpenseImportRow, { supplierName }: BookedExpense): boolean {
  return supplierLabel !== '' && normalizeAssistantText(supplierLabel) === normalizeAssistantText(supplierName);
}
