import { formatWhole } from '@/core/money/moneyText';
import { csvCell } from '@/reports/writers/csv';
import { formatExportGeneratedDate } from '@/reports/writers/exportDates';
import type { ReportRow } from '@/reports/writers/reportModel';
import type { ExportContent, ExportTable, ListExport, ListExportResult } from '@/resource-list/contract/listExport';
import type { OpenList } from '@/resource-list/contract/openList';
import { listDateFilterSummary } from '@/resource-list/engine/dateFilter';
import type { MatchingRows } from '@/resource-list/engine/matchingRows';
import { viewStateSlice } from '@/resource-list/engine/viewStateSlice';

/** The list's title as part of a file name. */
export function listTitleForFileName(list: OpenList): string {
  return list.getSetup().props.title.replace(/\s+/g, '_');
}

/** The first table of an export: when it was made, of which list, and further `facts` from its kind. */
export function buildExportInfoTable(list: OpenList, ...facts: readonly ReportRow[]): ExportTable {
  const rows = [
    ['Field', 'Value'],
    ['Generated', formatExportGeneratedDate()],
    ['List', list.getSetup().props.title],
    ...facts,
  ];
  return { heading: 'Report information', sheet: 'Info', rows };
}

/** Describes the list's date filter. Empty for lists without one. */
export function formatListDateFilter(list: OpenList): string {
  return listDateFilterSummary(list.getSetup(), list.read(viewStateSlice).listDateFilter);
}

/** Rows as CSV text. Cells that a spreadsheet would run as formulas are escaped. */
export function formatQuotedCsv(rows: readonly ReportRow[]): string {
  return rows.map((row) => row.map(csvCell).join(',')).join('\n');
}

interface ReportLabels {
  readonly pdf: string;
  readonly xlsx: string;
}

/** Offers the same content as a PDF and as a workbook. */
export function createReportExports(
  labels: ReportLabels,
  content: (list: OpenList) => ExportContent | Promise<ExportContent>,
): readonly ListExport[] {
  return [
    { format: 'pdf', label: labels.pdf, buildContent: content },
    { format: 'xlsx', label: labels.xlsx, buildContent: content },
  ];
}

/** Offers a table as CSV. */
export function createCsvExport(
  label: string,
  title: (list: OpenList) => string,
  table: (list: OpenList) => readonly ReportRow[] | Promise<readonly ReportRow[]>,
): ListExport {
  return {
    format: 'csv',
    label,
    buildContent: async (list) => ({ title: title(list), csv: formatQuotedCsv(await table(list)) }),
  };
}

/** Says whether a file has all matching records. */
export function formatExportScope({ truncated, receivedCount, matched }: MatchingRows): string {
  return truncated
    ? `matching filter (stopped at ${formatWhole(receivedCount)} of ${formatWhole(matched)})`
    : `all matching (${formatWhole(matched)})`;
}

/**
 * For exports of all matching records. If the server doesn't send them all, the user is told what is missing from the
 * file.
 */
export function createMatchingExportBuilder<Found extends MatchingRows>(resolve: (list: OpenList) => Promise<Found>) {
  return (
    file: string,
    wanted: Omit<ListExport, 'buildContent'>,
    contentOf: (list: OpenList, found: Found) => ListExportResult | Promise<ListExportResult>,
  ): ListExport => ({
    ...wanted,
    async buildContent(list) {
      const found = await resolve(list);
      const content = await contentOf(list, found);
      return found.truncated ? { ...content, lacks: lackInWords(file, found) } : content;
    },
  });
}

function lackInWords(file: string, { rows, receivedCount, matched }: MatchingRows): string {
  const count = `${formatWhole(receivedCount)} of ${formatWhole(matched)}`;
  const sentence =
    rows.length === receivedCount
      ? `This ${file} has ${count} matching records.`
      : `This ${file} covers only the first ${count} records, filtered like the list.`;
  return `${sentence} Totals in the file are not the full matching total.`;
}
