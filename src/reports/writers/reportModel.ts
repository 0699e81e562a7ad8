import type { ShareTitleOptions } from '@/reports/sharing/shareTarget';

export type ReportCell = string | number | boolean | null | undefined;
export type ReportRow = readonly ReportCell[];

/** One block of a printed or pictured report. Row 0 is the header; "Field", "Value" there makes pairs. */
export interface ReportSection {
  readonly heading: string;
  readonly rows: readonly ReportRow[];
}

/** One worksheet. A sheet without rows is left out of its workbook. */
export interface ReportSheet {
  readonly name: string;
  readonly rows: readonly ReportRow[];
  /** Every cell stays a text exactly as shown: no numbers, no number format. */
  readonly preserveAmountDisplayStrings?: boolean;
  /** So many top rows stay in view when scrolling. */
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
  /** Shortens cells that are a whole UUID. */
  readonly compactUuids?: boolean;
  readonly compactUuidSkipColumnIndexes?: readonly number[];
}

/** What a cell shows; a missing value shows nothing. */
export function reportCellText(value: unknown): string {
  return value === null || value === undefined ? '' : String(value);
}
