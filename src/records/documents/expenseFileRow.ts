import type { SheetCell } from './workbookRows';

/** One cost as a file names it: a line of a sheet, of a PDF or of a photographed statement. */
export type ExpenseFileRow = {
  /** From 0: the row of its sheet, or the line of its text. */
  readonly rowIndex: number;
  /** YYYY-MM-DD */
  readonly expenseDate: string;
  readonly description: string;
  readonly expenseTypeName: string;
  /** Litres for diesel; at least 1. */
  readonly qty: number;
  readonly unitPrice: number;
  readonly total: number;
  /** What may tell the trip: a route, a place, or the description. */
  readonly routeHint: string;
  /** The plate as the company writes it. */
  readonly truckHint: string;
  readonly supplierName: string;
  /** The clerk has marked the line as done. */
  readonly fileMarkedPosted?: true;
  /** Its amounts are no shillings. */
  readonly isInDollars?: true;
};

type Cell = SheetCell | undefined;

export function cellText(cell: Cell): string {
  return String(cell ?? '').trim();
}

/** A heading in the form in which headings are compared: "Truck Reg. No" is "truck reg no". */
export function normalizeHeader(cell: Cell): string {
  return cellText(cell)
    .toLowerCase()
    .replace(/[^a-z0-9]+/g, ' ')
    .trim();
}

/** Whole, whatever stands around the digits, as in "Tsh. 250,000/-"; 0 for what is no number. */
export function parseMoney(cell: Cell): number {
  const digits = cellText(cell).replace(/[^\d.-]/g, '');
  const amount = Number(digits.replace(/^\.|[.-]+$/g, ''));
  return Number.isFinite(amount) ? Math.round(amount) : 0;
}

export function isInDollars(text: string): boolean {
  return /\busd|\$|\bdollars?\b/i.test(text) && !/\b(?:tzs|tsh)/i.test(text);
}

/** "Invoice date" heads the days, too, where no column is headed "Date". */
export function findDateColumn(headings: readonly Cell[]): number | undefined {
  const at = headings.findIndex((heading) => /\b(?:date|tarehe)\b/.test(normalizeHeader(heading)));
  return at < 0 ? undefined : at;
}

const DONE = new Set('done,posted,ok,complete,completed,paid,yes,y,check,posted ok,already posted,imepost'.split(','));

export function isPostedStatusInFile(cell: Cell): boolean {
  const status = normalizeHeader(cell);
  return DONE.has(status) || (status.includes('done') && !/not done|undone/.test(status));
}
