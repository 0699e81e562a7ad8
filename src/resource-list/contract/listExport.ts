import type { ReportSection, ReportSheet, ReportWorkbookFile, ShareExportOptions } from '@/reports/writers/reportModel';

import type { OpenList } from './openList';

export type ListExportFormat = 'csv' | 'pdf' | 'xlsx' | 'picture' | 'zip';

/** A table of an export: a section of its PDF, a sheet of its workbook. */
export interface ExportTable extends ReportSection {
  /** On the sheet's tab, where it isn't the heading; null keeps the table out of the workbook. */
  readonly sheet?: string | null;
}

/** What an export holds. The list writes it in the format that was asked for, and shares it. */
export interface ExportContent {
  /** Of the PDF and the picture. */
  readonly title: string;
  readonly fileBase: string;
  readonly tables: readonly ExportTable[];
  readonly options?: ShareExportOptions;
}

/** Nothing is written, and the user reads why. */
export interface ExportRefusal {
  readonly title: string;
  readonly refusal: string;
}

/** For files that are no table: the text of a CSV, the workbooks of a ZIP, or a document with a writer of its own. */
export type OtherContent =
  | { readonly title: string; readonly csv: string }
  | { readonly fileBase: string; readonly workbooks: readonly ReportWorkbookFile[] }
  | { readonly fileBase: string; readonly sheets: readonly ReportSheet[] }
  | { share(): Promise<void> };

/** One way in which a list leaves as a file: a button above the rows, and a choice of the "WhatsApp" menu. */
export interface ListExport {
  readonly format: ListExportFormat;
  /** Of the button; without one the export is only in the menu. CSV is only a button. */
  readonly label?: string;
  /** What the button says while the file is made, where that isn't its label. */
  readonly busyLabel?: string;
  /**
   * Makes the content out of what the list shows just now. It may ask the server; long work yields
   * (`runInSlices`), so that taps are answered meanwhile.
   */
  content(list: OpenList): ExportAnswer | Promise<ExportAnswer>;
  /** What the user reads when it fails and the server gives no sentence; by its format when absent. */
  readonly failure?: string;
}

/** `lacks`: what the user reads once it is shared, when the file doesn't hold all that it should. */
export type ExportAnswer = ((ExportContent | OtherContent) & { readonly lacks?: string }) | ExportRefusal;
