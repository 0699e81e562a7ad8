import type { ReportSection, ReportSheet, ReportWorkbookFile, ShareExportOptions } from '@/reports/writers/reportModel';

import type { OpenList } from './openList';

export type ListExportFormat = 'csv' | 'pdf' | 'xlsx' | 'picture' | 'zip';

/** A table in an export: a section of the PDF, or a sheet of the workbook. */
export interface ExportTable extends ReportSection {
  /** Name of the workbook sheet, by default the heading. Null leaves the table out of the workbook. */
  readonly sheet?: string | null;
}

/** What an export contains. The list writes it in the requested format and shares the file. */
export interface ExportContent {
  /** Heading of the PDF or picture. */
  readonly title: string;
  readonly fileBase: string;
  readonly tables: readonly ExportTable[];
  readonly options?: ShareExportOptions;
}

/** Why no file is made. The user sees it as a message. */
export interface ExportRefusal {
  readonly title: string;
  readonly refusal: string;
}

/** For files that aren't one report: CSV text, workbooks for a ZIP, ready sheets, or a document that shares itself. */
export type CustomExportContent =
  | { readonly title: string; readonly csv: string }
  | { readonly fileBase: string; readonly workbooks: readonly ReportWorkbookFile[] }
  | { readonly fileBase: string; readonly sheets: readonly ReportSheet[] }
  | { share(): Promise<void> };

/** One way to export a list: a button above the rows, and an entry in the "WhatsApp" menu. */
export interface ListExport {
  readonly format: ListExportFormat;
  /** Text of the button. Without it, the export is only in the menu. CSV exports are never in the menu. */
  readonly label?: string;
  /** Text of the button while the file is being made, if it differs. */
  readonly busyLabel?: string;
  /**
   * Builds the content from what the list shows now, and may load more from the server. Run long work in `runInSlices`,
   * so that the app keeps responding.
   */
  buildContent(list: OpenList): ListExportResult | Promise<ListExportResult>;
  /** Message if the export fails and the server doesn't say why. The default depends on the format. */
  readonly failure?: string;
}

/** `lacks`: tells the user, after sharing, what is missing from the file. */
export type ListExportResult = ((ExportContent | CustomExportContent) & { readonly lacks?: string }) | ExportRefusal;
