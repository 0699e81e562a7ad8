import type { ExpenseImportRow } from '@/assistant/imports/importTypes';

const LONGEST_KEY = 120;

/** Names a line to the server, which books it once: also from another file, and weeks later. */
export function requestKey({ file, routeId, expenseTypeId, monthly, ...row }: ExpenseImportRow): string | null {
  if (row.paysOwed && row.owed) return ['impp', row.owed.id, file.total, file.expenseDate].join('-');
  if (monthly) {
    const { truckId, month, name } = monthly;
    return ['impm', truckId, file.expenseDate.slice(0, 4), month, file.total, name].join('-').slice(0, LONGEST_KEY);
  }
  if (!routeId || !expenseTypeId) return null;
  const { expenseDate, qty, unitPrice, description, documentNumber, twin } = file;
  const facts = ['imp', routeId, expenseDate, expenseTypeId, qty, unitPrice];
  // Two equal fills with a receipt each are two.
  if (documentNumber) facts.push(documentNumber.slice(0, 24));
  if (twin) facts.push(`x${twin}`);
  facts.push(description.slice(0, 24));
  return facts.join('-').slice(0, LONGEST_KEY);
}

/**
 * Where nearly every line has a number of its own, as a border agent's files have, one that comes again with the same cost
 * is charged twice, whichever day stands beside it. What is counted, such as litres, may be taken on several days.
 */
export function fileNumberKeys(rows: readonly ExpenseImportRow[]): (row: ExpenseImportRow) => string | null {
  const numbers = rows.flatMap(({ file }) => file.documentNumber ?? []);
  const areOwn = numbers.length > 2 && new Set(numbers).size * 2 > numbers.length;
  return ({ file, isNew, monthly }) => {
    const { documentNumber, truckHint, qty, total, description, twin } = file;
    if (!areOwn || !documentNumber || !truckHint || qty > 1 || isNew || monthly || twin) return null;
    return ['file', documentNumber, truckHint, total, description].join('|');
  };
}
