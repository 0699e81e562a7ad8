import { isJsonRecord } from '@/core/json/jsonRecord';
import type { ShareTitleOptions } from '@/reports/sharing/shareTarget';

/** An amount as the device writes it, with the number for workbooks: on a German phone "1.250,00" reads as 1.25. */
export interface ReportAmount {
  readonly text: string;
  readonly amount: number;
}

export type ReportCell = string | number | boolean | null | undefined | ReportAmount;
export type ReportRow = readonly ReportCell[];

/** One block of a printed or pictured report. Row 0 is the header; "Field", "Value" there makes pairs. */
export interface ReportSection {
  readonly heading: string;
  readonly rows: readonly ReportRow[];
  /** A sentence below the table; only documents have it. */
  readonly note?: string;
}

/** One worksheet. A sheet without rows is left out of its workbook. */
export interface ReportSheet {
  readonly name: string;
  readonly rows: readonly ReportRow[];
  /** Every cell stays a text exactly as shown: no numbers, no number format. */
  readonly preserveAmountDisplayStrings?: boolean;
  /** So many top rows stay in view when scrolling; without it, those down to the heading of the table. */
  readonly freezeRows?: number;
  readonly autoFilter?: boolean;
  readonly hyperlinks?: readonly ReportSheetLink[];
}

/** A link from the cell at row `r` and column `c`, both from 0, to the top of another sheet. */
export interface ReportSheetLink {
  readonly r: number;
  readonly c: number;
  readonly targetSheet: string;
  readonly tooltip?: string;
}

/** One workbook of a ZIP; a name with "/" is a folder path inside it. */
export interface ReportWorkbookFile {
  readonly name: string;
  readonly sheets: readonly ReportSheet[];
}

export interface ShareExportOptions extends ShareTitleOptions {
  readonly landscape?: boolean;
  /** Larger type, A4 pages, one section on each page. */
  readonly readablePrint?: boolean;
  /** Shortens UUIDs. */
  readonly compactUuids?: boolean;
  readonly compactUuidSkipColumnIndexes?: readonly number[];
}

/** The cell of an amount that stands in `text`; what is no number stays a text. */
export function amountCell(text: string, amount: number): ReportCell {
  return text && Number.isFinite(amount) ? { text, amount } : text;
}

export function isReportAmount(value: unknown): value is ReportAmount {
  return isJsonRecord(value) && typeof value.text === 'string' && typeof value.amount === 'number';
}

/** What a cell shows; a missing value shows nothing. */
export function reportCellText(value: unknown): string {
  if (isReportAmount(value)) return value.text;
  return value === null || value === undefined ? '' : String(value);
}
