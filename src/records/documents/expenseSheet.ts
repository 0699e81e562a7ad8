import { businessDay } from '@/core/time/businessTime';

import { formatSystemTruckPlate } from '../trucks/plates';
import { parseDieselTruckSheetRows } from './dieselSheet';
import { inferExpenseMonthFromFileName, readDay } from './expenseDates';
import {
  cellText,
  type ExpenseFileRow,
  findDateColumn,
  isInDollars,
  isPostedStatusInFile,
  normalizeHeader,
  parseMoney,
} from './expenseFileRow';
import type { SheetCell, SheetGrid, WorkbookSheet } from './workbookRows';

type Column =
  'date' | 'description' | 'type' | 'qty' | 'unitPrice' | 'total' | 'route' | 'truck' | 'status' | 'supplier';
type Columns = Readonly<Partial<Record<Column, number>>>;

const HEADER_ROWS = 20;
/** The first that fits a heading says what its column holds. */
const HEADINGS: readonly (readonly [Column, RegExp])[] = [
  ['date', /^(?:date|tarehe)$|expense date/],
  ['description', /^(?:maelezo|details|narration)$|description/],
  ['type', /^(?:type|type name|aina|category)$|expense type/],
  ['qty', /^(?:qty|quantity|item number|idadi|units|lit(?:ers?|res?|r))$/],
  ['unitPrice', /^(?:unit price|price|bei|item price|rate)$/],
  ['total', /^(?:total|amount|jumla|total amount)$/],
  ['route', /^route (?:no|number|id)$|route/],
  ['truck', /^(?:truck|truck no|registration|lori|plate)$/],
  ['status', /status/],
  ['supplier', /^(?:supplier|supplier name|msambazaji|wasambazaji|vendor)$/],
  ['description', /^memo$/],
  ['truck', /^(?:truck number|registration number|reg no)$|truck number/],
];
/** They hold the amount only where no column is headed so. */
const AMOUNT_AT_LAST = /^(?:expense amt|paid|unpaid|overpaid)$|expense amount/;

function detectColumns(row: readonly SheetCell[]): Columns {
  const columns: Partial<Record<Column, number>> = {};
  for (const [at, cell] of row.entries()) {
    const heading = normalizeHeader(cell);
    const column = HEADINGS.find(([, headings]) => headings.test(heading))?.[0];
    if (column) columns[column] = at;
    else if (AMOUNT_AT_LAST.test(heading)) columns.total ??= at;
  }
  return columns;
}

function isHeader({ date, total, type, qty }: Columns): boolean {
  return [date, total, type, qty].some((column) => column !== undefined);
}

function parseExpenseRowsFromSheet(grid: SheetGrid, fileName: string): readonly ExpenseFileRow[] {
  const hintMonth = inferExpenseMonthFromFileName(fileName);
  const top = grid.slice(0, HEADER_ROWS).map(detectColumns);
  // Above the table, "Date" may stand beside the day of the paper.
  const tableIdx = top.findIndex((each) => isHeader(each) && Object.keys(each).length > 2);
  const headerIdx = tableIdx < 0 ? top.findIndex(isHeader) : tableIdx;
  const columns = top[headerIdx];
  if (!columns) return [];
  const headings = grid[headerIdx] ?? [];
  const dateAt = columns.date ?? findDateColumn(headings);
  const unnamed = normalizeHeader(headings[columns.qty ?? -1]).startsWith('lit') ? 'Diesel' : 'Expense';
  // Written once, a day also stands for the lines below it.
  let day = businessDay();

  return grid.slice(headerIdx + 1).flatMap((row, below): readonly ExpenseFileRow[] => {
    const cell = (column: Column) => row[columns[column] ?? -1];
    day = readDay(row[dateAt ?? -1], { hintMonth }) ?? day;
    const counted = parseMoney(cell('qty')) || 1;
    const [price, amount] = [parseMoney(cell('unitPrice')), parseMoney(cell('total'))];
    const sum = amount || counted * price;
    const each = price || Math.round(sum / counted);
    const described = cellText(cell('description') ?? cell('type'));
    const type = cellText(cell('type') ?? described);
    if (sum < 0 || (!described && !type && sum === 0)) return [];
    const qty = Math.max(counted, 1);
    const unitPrice = Math.max(each > 0 ? each : sum, 0);
    const total = sum > 0 ? sum : unitPrice * qty;
    if (total <= 0 && unitPrice <= 0) return [];
    return [
      {
        rowIndex: headerIdx + 1 + below,
        expenseDate: day,
        description: described || type || `Expense row ${below + 1}`,
        expenseTypeName: type || described || unnamed,
        qty,
        unitPrice,
        total,
        ...(isInDollars(`${cell('unitPrice')} ${cell('total')}`) && { isInDollars: true }),
        routeHint: cellText(cell('route') ?? cell('description')),
        truckHint: formatSystemTruckPlate(cell('truck')),
        supplierName: cellText(cell('supplier')),
        ...(isPostedStatusInFile(cell('status')) && { fileMarkedPosted: true }),
      },
    ];
  });
}

/** All sheets, each as what it is. */
export function parseWorkbookExpenseRows(
  workbook: readonly WorkbookSheet[],
  fileName: string,
): readonly ExpenseFileRow[] {
  return workbook.flatMap(({ name, rows }) => {
    const diesel = parseDieselTruckSheetRows(rows, { fileName, sheetName: name });
    return diesel.length > 0 ? diesel : parseExpenseRowsFromSheet(rows, fileName);
  });
}
