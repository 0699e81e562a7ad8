import { findBareColumns } from '@/records/documents/columns/bareColumns';
import { cellText } from '@/records/documents/sheets/sheetCells';
import type { SheetGrid } from '@/records/documents/sheets/workbookRows';
import type { IsOwnNumber } from '@/records/invoices/numbers/ownNumber';
import { findHeadings } from './customerStatementHeadings';

/** A customer may have no invoice yet: then the number of its own order stands there. */
const NUMBERS = 'Invoice no / order';

/** A customer's list without headings gets those that its cells tell: days, trucks, amounts and our numbers. */
export function withHeadingsOfCells(rows: SheetGrid, isOwnNumber: IsOwnNumber): SheetGrid {
  const bare = findHeadings(rows).firstRow > 0 ? null : findBareColumns(rows);
  const { date, truck, total } = bare?.columns ?? {};
  // In a ledger, our numbers stand alone.
  const isNamed =
    truck !== undefined || rows.filter((row) => row.some((cell) => isOwnNumber(cellText(cell)))).length > 1;
  if (!bare || date === undefined || !isNamed || total === undefined) return rows;
  const headings: readonly string[] = Array.from({ length: Math.max(...rows.map(({ length }) => length)) }, (_, at) =>
    rows.some((row) => isOwnNumber(cellText(row[at]))) ? NUMBERS : 'Details',
  );
  const dated = headings.with(date, 'Date').with(total, 'Amount');
  const named = truck === undefined ? dated : dated.with(truck, 'Truck');
  return rows.toSpliced(bare.at + 1, 0, named);
}
