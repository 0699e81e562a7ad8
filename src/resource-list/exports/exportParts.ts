import { formatWhole } from '@/core/money/moneyText';
import { csvCell } from '@/reports/writers/csv';
import { formatExportGeneratedDate } from '@/reports/writers/exportDates';
import type { ReportRow } from '@/reports/writers/reportModel';
import type { ExportAnswer, ExportContent, ExportTable, ListExport } from '@/resource-list/contract/listExport';
import type { OpenList } from '@/resource-list/contract/openList';
import { listDateFilterSummary } from '@/resource-list/engine/dateFilter';
import type { MatchingRows } from '@/resource-list/engine/matchingRows';
import { viewSlice } from '@/resource-list/engine/viewSlice';

/** The title of the list as a part of a file's name. */
export function titleInFileName(list: OpenList): string {
  return list.opening().props.title.replace(/\s+/g, '_');
}

/** What stands first in an exported list: when it was made, of which list, and what else its kind says. */
export function exportHead(list: OpenList, ...facts: readonly ReportRow[]): ExportTable {
  const rows = [
    ['Field', 'Value'],
    ['Generated', formatExportGeneratedDate()],
    ['List', list.opening().props.title],
    ...facts,
  ];
  return { heading: 'Report information', sheet: 'Info', rows };
}

/** The list's date filter in words; empty where it has none. */
export function dateFilterInWords(list: OpenList): string {
  return listDateFilterSummary(list.opening(), list.read(viewSlice).listDateFilter);
}

/** Rows as the lines of a CSV text. What a spreadsheet would run stands in it as text. */
export function csvLines(rows: readonly ReportRow[]): string {
  return rows.map((row) => row.map(csvCell).join(',')).join('\n');
}

interface ReportLabels {
  readonly pdf: string;
  readonly xlsx: string;
}

/** The PDF and the workbook of one content. */
export function reportExports(
  labels: ReportLabels,
  content: (list: OpenList) => ExportContent | Promise<ExportContent>,
): readonly ListExport[] {
  return [
    { format: 'pdf', label: labels.pdf, content },
    { format: 'xlsx', label: labels.xlsx, content },
  ];
}

/** The CSV of a table, named as the list and its kind. */
export function csvExport(
  label: string,
  title: (list: OpenList) => string,
  table: (list: OpenList) => readonly ReportRow[] | Promise<readonly ReportRow[]>,
): ListExport {
  return {
    format: 'csv',
    label,
    content: async (list) => ({ title: title(list), csv: csvLines(await table(list)) }),
  };
}

/** How far the server gave what the list is narrowed to. */
export function scopeInWords({ truncated, read, matched }: MatchingRows): string {
  return truncated
    ? `matching filter (stopped at ${formatWhole(read)} of ${formatWhole(matched)})`
    : `all matching (${formatWhole(matched)})`;
}

/**
 * Exports of all records that match, which the server may stop giving before the last one: the user then reads
 * what the file lacks.
 */
export function matchingExports<Found extends MatchingRows>(resolve: (list: OpenList) => Promise<Found>) {
  return (
    file: string,
    wanted: Omit<ListExport, 'content'>,
    contentOf: (list: OpenList, found: Found) => ExportAnswer | Promise<ExportAnswer>,
  ): ListExport => ({
    ...wanted,
    async content(list) {
      const found = await resolve(list);
      const content = await contentOf(list, found);
      return found.truncated ? { ...content, lacks: lackInWords(file, found) } : content;
    },
  });
}

function lackInWords(file: string, { rows, read, matched }: MatchingRows): string {
  const count = `${formatWhole(read)} of ${formatWhole(matched)}`;
  const sentence =
    rows.length === read
      ? `This ${file} has ${count} matching records.`
      : `This ${file} has what the list shows of the first ${count} records.`;
  return `${sentence} Totals in the file are not the full matching total.`;
}
