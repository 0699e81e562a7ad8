import { formatExportGeneratedDate } from '@/reports/writers/exportDates';
import type { ReportRow } from '@/reports/writers/reportModel';
import {
  type RequestedFileFormat,
  type SharedFileFormat,
  shareReportTables,
} from '@/reports/writers/shareReportTables';

/** The chat's answer, whether or not a file was made. */
export interface ReportReply {
  readonly message: string;
}

/** Shares a list of balances as a file. `facts` describe the list. */
export function shareListReport(
  title: string,
  facts: readonly ReportRow[],
  rows: readonly ReportRow[],
  fileBase: string,
  format: RequestedFileFormat,
): Promise<SharedFileFormat> {
  const information = [['Field', 'Value'], ['Generated', formatExportGeneratedDate()], ...facts];
  const tables = [
    { heading: 'Report information', sheet: 'Report info', rows: information },
    { heading: 'Data', rows },
  ];
  return shareReportTables(title, tables, fileBase, format, { landscape: true });
}

/** Says that nothing matched. `hints` names similar records, or is empty. */
export function noMatchReply(what: string, query: string, hints: string): ReportReply {
  return { message: `No ${what} matched "${query}".${hints && ` Try: ${hints}`}` };
}
