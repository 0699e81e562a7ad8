import { countsLitres } from './expenseColumns';
import type { ExpenseTable } from './expenseTables';
import { cellText, normalizeHeader } from './sheetCells';
import type { SheetCell, SheetGrid } from './workbookRows';

type Row = readonly SheetCell[];

/** A fuel supplier's table has a truck, litres and a price or an amount in each line. */
export function isDieselTable({ columns, headings }: ExpenseTable): boolean {
  const { truck, unitPrice, total, foreign, type, description, qty } = columns;
  const hasFuel = truck !== undefined && (unitPrice ?? total ?? foreign) !== undefined;
  if (!hasFuel || !countsLitres(columns, headings)) return false;
  // "Litres" heads general sheets, too, which say of each line what it is.
  const isFuelOnly = /^(?:liters?|litre|litr)$/.test(normalizeHeader(headings[qty ?? -1]));
  return isFuelOnly || (type === undefined && description === undefined);
}

const LABEL =
  /supplier\s*name\s*:?\s*|^\W*(?:supplier|transporter|vendor|msambazaji|(?:filling )?station|kituo)\s*:\s*/i;
/** "DIESEL 20/10/2026", "Mafuta ya wiki" */
const TITLE = /^(?:diesel|mafuta)\b/i;

function isSupplierFieldLabel(text: string): boolean {
  const label = normalizeHeader(text);
  return ['', 'supplier name', 'transporter', 'supplier'].includes(label);
}

/** The name that stands beside "SUPPLIER NAME", or in the same cell. */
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

/** "Supplier: Grundavo Co Ltd", in one cell or in two, above the table. */
export function readLabelledSupplier(top: SheetGrid): string {
  for (const row of top.slice(0, 12)) {
    const name = readSupplierAdjacentToLabel(row);
    if (name) return name;
  }
  return '';
}

/** The supplier named above the table; `top` are the rows there: headings are nobody's name. */
export function readTransporterFromDieselSheet(top: SheetGrid, sheetName: string): string {
  const labelled = readLabelledSupplier(top);
  if (labelled) return labelled;
  const isName = (text: string) =>
    !isSupplierFieldLabel(text) && !TITLE.test(text) && normalizeHeader(text) !== normalizeHeader(sheetName);
  return top.slice(0, 8).flat().map(cellText).find(isName) ?? '';
}
