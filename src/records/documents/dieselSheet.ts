import { formatSystemTruckPlate } from '../trucks/plates';
import { inferExpenseMonthDateFromFileName, inferExpenseMonthFromFileName, readDay } from './expenseDates';
import {
  cellText,
  type ExpenseFileRow,
  findDateColumn,
  isInDollars,
  isPostedStatusInFile,
  normalizeHeader,
  parseMoney,
} from './expenseFileRow';
import type { SheetCell, SheetGrid } from './workbookRows';

type Row = readonly SheetCell[];
type Column = 'truck' | 'qty' | 'unitPrice' | 'total' | 'date' | 'description' | 'status' | 'supplier';

interface DieselHeader {
  readonly headerIdx: number;
  readonly cols: Readonly<Partial<Record<Column, number>>>;
}

const HEADER_ROWS = 25;
const HEADINGS: Readonly<Record<Column, RegExp>> = {
  truck: /^(?:truck|lori)$|truck reg/,
  // "Litres" heads general sheets.
  qty: /^(?:liters?|litre|litr)$/,
  unitPrice: /^(?:rate|unit price|price)$/,
  total: /^(?:amount|total|jumla)$/,
  date: /^(?:date|tarehe)$|expense date/,
  description: /^(?:dest|destination|route)$|description/,
  status: /status/,
  supplier: /^(?:supplier|supplier name|transporter|vendor|msambazaji|wasambazaji)$/,
};

/** A fuel supplier's sheet has a truck, litres and a price or an amount in each line; null for all others. */
function detectDieselTruckHeaderRow(grid: SheetGrid): DieselHeader | null {
  for (const [headerIdx, row] of grid.slice(0, HEADER_ROWS).entries()) {
    const headings = row.map(normalizeHeader);
    const cols: Partial<Record<string, number>> = {};
    for (const [column, heading] of Object.entries(HEADINGS)) {
      const at = headings.findIndex((each) => heading.test(each));
      if (at >= 0) cols[column] = at;
    }
    const isHeader = cols.truck !== undefined && cols.qty !== undefined && (cols.unitPrice ?? cols.total) !== undefined;
    if (isHeader) return { headerIdx, cols: { ...cols, date: cols.date ?? findDateColumn(row) } };
  }
  return null;
}

const LABEL = /supplier\s*name\s*:?\s*/i;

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

/** The supplier named above the table; `top` are the rows there: headings are nobody's name. */
function readTransporterFromDieselSheet(top: SheetGrid, sheetName: string): string {
  for (const row of top.slice(0, 12)) {
    const name = readSupplierAdjacentToLabel(row);
    if (name) return name;
  }
  const isName = (text: string) => !isSupplierFieldLabel(text) && normalizeHeader(text) !== normalizeHeader(sheetName);
  return top.slice(0, 8).flat().map(cellText).find(isName) ?? '';
}

export function parseDieselTruckSheetRows(
  grid: SheetGrid,
  { fileName, sheetName }: { readonly fileName: string; readonly sheetName: string },
): readonly ExpenseFileRow[] {
  const header = detectDieselTruckHeaderRow(grid);
  if (!header) return [];
  const { headerIdx, cols } = header;
  const hintMonth = inferExpenseMonthFromFileName(fileName);
  // Written once, a day also stands for the lines below it.
  let day = inferExpenseMonthDateFromFileName(fileName);
  const transporter = readTransporterFromDieselSheet(grid.slice(0, headerIdx), sheetName);

  return grid.slice(headerIdx + 1).flatMap((row, below): readonly ExpenseFileRow[] => {
    const cell = (column: Column) => row[cols[column] ?? -1] ?? '';
    day = readDay(cell('date'), { hintMonth }) ?? day;
    const truckHint = formatSystemTruckPlate(cell('truck'));
    const [litres, rate, amount] = [parseMoney(cell('qty')), parseMoney(cell('unitPrice')), parseMoney(cell('total'))];
    const sum = amount || litres * rate;
    // A price alone is a truck without fuel, and less than nothing a credit.
    if (!truckHint || sum <= 0) return [];
    const price = rate || (litres && Math.round(sum / litres));
    const place = cellText(cell('description'));
    return [
      {
        rowIndex: headerIdx + 1 + below,
        expenseDate: day,
        description: place ? `Diesel ${place}` : 'Diesel',
        expenseTypeName: 'Diesel',
        qty: litres > 0 ? litres : 1,
        unitPrice: price > 0 ? price : sum,
        total: sum,
        ...(isInDollars(`${cell('unitPrice')} ${cell('total')}`) && { isInDollars: true }),
        routeHint: place,
        truckHint,
        supplierName: cellText(cell('supplier')) || transporter,
        ...(isPostedStatusInFile(cell('status')) && { fileMarkedPosted: true }),
      },
    ];
  });
}
