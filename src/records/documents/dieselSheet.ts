import { isQuantityInLitres } from './expenseColumns';
import type { ExpenseTable } from './expenseTables';
import { cellText, normalizeHeader } from './sheetCells';
import type { SheetCell, SheetGrid } from './workbookRows';

type Row = readonly SheetCell[];

/** A fuel supplier's table has a truck, litres, and a price or an amount in each line. */
export function isDieselTable({ columns, headings }: ExpenseTable): boolean {
  const { truck, unitPrice, total, foreign, type, description, qty } = columns;
  const hasFuel = truck !== undefined && (unitPrice ?? total ?? foreign) !== undefined;
  if (!hasFuel || !isQuantityInLitres(columns, headings)) return false;
  // General cost tables also have a column "Litres", but they describe each line.
  const isFuelOnly = /^(?:liters?|litre|litr)$/.test(normalizeHeader(headings[qty ?? -1]));
  return isFuelOnly || (type === undefined && description === undefined);
}

const LABEL =
  /supplier\s*name\s*:?\s*|^\W*(?:supplier|transporter|vendor|msambazaji|(?:filling )?station|kituo)\s*:\s*/i;
/** Titles such as "DIESEL 20/10/2026" or "Mafuta ya wiki" (fuel of the week) aren't names of suppliers. */
const TITLE = /^(?:diesel|mafuta)\b/i;

function isSupplierFieldLabel(text: string): boolean {
  const label = normalizeHeader(text);
  return ['', 'supplier name', 'transporter', 'supplier'].includes(label);
}

function readSupplierAdjacentToLabel(row: Row): string {
  for (const [at, cell] of row.entries()) {
    const text = cellText(cell);
    if (!LABEL.test(text) && (!text || !isSupplierFieldLabel(text))) continue;
    const own = LABEL.test(text) ? text.slice(text.search(LABEL)).replace(LABEL, '') : '';
    if (!isSupplierFieldLabel(own)) return own.trim();
    const beside = row.slice(at + 1).map(cellText);
    const name = beside.find((each) => !isSupplierFieldLabel(each));
    if (name) return name.replace(new RegExp(`^${LABEL.source}`, 'i'), '').trim();
  }
  return '';
}

/** Finds a labelled supplier above the table, such as "Supplier: Grundavo Co Ltd". */
export function readLabelledSupplier(top: SheetGrid): string {
  for (const row of top.slice(0, 12)) {
    const name = readSupplierAdjacentToLabel(row);
    if (name) return name;
  }
  return '';
}

/** `top`: the rows above the table. */
export function readTransporterFromDieselSheet(top: SheetGrid, sheetName: string): string {
  const labelled = readLabelledSupplier(top);
  if (labelled) return labelled;
  const isName = (text: string) =>
    !isSupplierFieldLabel(text) && !TITLE.test(text) && normalizeHeader(text) !== normalizeHeader(sheetName);
  return top.slice(0, 8).flat().map(cellText).find(isName) ?? '';
}
