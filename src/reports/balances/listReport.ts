import { formatExportGeneratedDate } from '@/reports/writers/exportDates';
import type { ReportRow } from '@/reports/writers/reportModel';
import { type AskedFormat, type SharedFormat, shareTables } from '@/reports/writers/tablesShare';

/** What the user reads of a balance report, made or not. */
export interface ReportReply {
  readonly message: string;
}

/** A list of balances as a file. The facts say what it is a list of. */
export function shareListReport(
  title: string,
  facts: readonly ReportRow[],
  rows: readonly ReportRow[],
  fileBase: string,
  format: AskedFormat,
): Promise<SharedFormat> {
  const information = [['Field', 'Value'], ['Generated', formatExportGeneratedDate()], ...facts];
  const tables = [
    { heading: 'Report information', sheet: 'Report info', rows: information },
    { heading: 'Data', rows },
  ];
  return shareTables(title, tables, fileBase, format, { landscape: true });
}

/** With those that would have matched. */
export function notMatched(what: string, query: string, hints: string): ReportReply {
  return { message: `No ${what} matched "${query}".${hints && ` Try: ${hints}`}` };
}
