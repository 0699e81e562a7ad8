import { isJsonRecord } from '@/core/json/jsonRecord';
import type { ShareTitleOptions } from '@/reports/sharing/shareTarget';

/** An amount as formatted text, with its number for workbooks: a German phone writes 1250 as "1.250,00". */
export interface ReportAmount {
  readonly text: string;
  readonly amount: number;
}

export type ReportCell = string | number | boolean | null | undefined | ReportAmount;
export type ReportRow = readonly ReportCell[];

/**
 * One table of a printed or pictured report. Row 0 is the header. Below "Field", "Value", each row is a fact with its
 * name.
 */
export interface ReportSection {
  readonly heading: string;
  readonly rows: readonly ReportRow[];
  /** A sentence below the table. Only printed reports show it. */
  readonly note?: string;
}

/** One sheet of a workbook. Sheets without rows are left out. */
export interface ReportSheet {
  readonly name: string;
  readonly rows: readonly ReportRow[];
  /** Writes every cell as text, exactly as shown. */
  readonly preserveAmountDisplayStrings?: boolean;
  /** Number of top rows that stay visible when scrolling. By default, all rows down to the header of the main table. */
  readonly freezeRows?: number;
  readonly autoFilter?: boolean;
  readonly hyperlinks?: readonly ReportSheetLink[];
}

/** A link from a cell to the top of another sheet. Row `r` and column `c` start at 0. */
export interface ReportSheetLink {
  readonly r: number;
  readonly c: number;
  readonly targetSheet: string;
  readonly tooltip?: string;
}

/** One workbook in a ZIP file. A "/" in the name separates folders. */
export interface ReportWorkbookFile {
  readonly name: string;
  readonly sheets: readonly ReportSheet[];
}

export interface ShareExportOptions extends ShareTitleOptions {
  readonly landscape?: boolean;
  /** Larger text on A4 pages, and each section on its own page. */
  readonly readablePrint?: boolean;
  /** Shortens UUIDs. */
  readonly compactUuids?: boolean;
  readonly compactUuidSkipColumnIndexes?: readonly number[];
}

/** A cell that shows `text` and holds `amount` for workbooks. Without a valid number, just the text. */
export function amountCell(text: string, amount: number): ReportCell {
  return text && Number.isFinite(amount) ? { text, amount } : text;
}

export function isReportAmount(value: unknown): value is ReportAmount {
  return isJsonRecord(value) && typeof value.text === 'string' && typeof value.amount === 'number';
}

/** The text that a cell shows. Empty if the value is missing. */
export function reportCellText(value: unknown): string {
  if (isReportAmount(value)) return value.text;
  return value === null || value === undefined ? '' : String(value);
}
