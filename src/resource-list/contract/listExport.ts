import type { ReportSection, ReportSheet, ReportWorkbookFile, ShareExportOptions } from '@/reports/writers/reportModel';

import type { OpenList } from './openList';

export type ListExportFormat = 'csv' | 'pdf' | 'xlsx' | 'picture' | 'zip';

/** What an export holds. The list writes and shares it; only a content with a writer of its own brings that. */
export type ExportContent =
  | { readonly as: 'text'; readonly title: string; readonly csv: string }
  | {
      readonly as: 'report';
      readonly title: string;
      readonly fileBase: string;
      readonly sections: readonly ReportSection[];
      readonly options?: ShareExportOptions;
    }
  | { readonly as: 'workbook'; readonly fileBase: string; readonly sheets: readonly ReportSheet[] }
  | { readonly as: 'workbooks'; readonly fileBase: string; readonly files: readonly ReportWorkbookFile[] }
  | { readonly as: 'own'; share(): Promise<void> }
  /** Nothing is written, and the user reads why. */
  | { readonly as: 'refusal'; readonly title: string; readonly message: string };

/** One way in which a list leaves as a file: a button of the list, and a choice of its "WhatsApp" menu. */
export interface ListExport {
  readonly format: ListExportFormat;
  readonly label: string;
  /** What the button says while the file is made, where that isn't its label. */
  readonly busyLabel?: string;
  /** The menu leaves it out, or shows it alone. Both have it when absent. */
  readonly only?: 'button' | 'menu';
  /**
   * Makes the content out of what the list shows when it is asked. It may ask the server; long work yields
   * (`runInSlices`), so that taps are answered meanwhile.
   */
  content(list: OpenList): ExportContent | Promise<ExportContent>;
  /** What the user reads when it fails without a sentence of the server; by its format when absent. */
  readonly failure?: string;
  /** For after the file was shared, such as a word on what it lacks. */
  shared?(list: OpenList): void;
}
