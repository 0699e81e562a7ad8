import type { ExpenseImportRow } from './importTypes';

const LONGEST_KEY = 120;

/** The server recognises duplicates by this key, even weeks later or from another file. */
export function requestKey({ file, routeId, expenseTypeId, monthly }: ExpenseImportRow): string | null {
  if (monthly) {
    const { truckId, month, name } = monthly;
    const [year, ofDay] = file.expenseDate.split('-').map(Number);
    // December's insurance may be entered in January.
    const ofYear = Number(year) - (month > Number(ofDay) ? 1 : 0);
    return ['impm', truckId, ofYear, month, file.total, name].join('-').slice(0, LONGEST_KEY);
  }
  if (!routeId || !expenseTypeId) return null;
  const { expenseDate, qty, unitPrice, description, documentNumber, twin } = file;
  const facts = ['imp', routeId, expenseDate, expenseTypeId, qty, unitPrice];
  // Equal costs with different receipt numbers aren't duplicates.
  if (documentNumber) facts.push(documentNumber.slice(0, 24));
  if (twin) facts.push(`x${twin}`);
  facts.push(description.slice(0, 24));
  return facts.join('-').slice(0, LONGEST_KEY);
}
