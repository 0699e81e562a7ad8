import type { JsonRecord } from '@/core/json/jsonRecord';
import { memoizeByObject } from '@/core/json/memoizeByObject';
import { joinFilled } from '@/core/json/recordFields';
import { formatDeviceNumber, formatMoney } from '@/core/money/moneyText';
import { shortenUuids } from '@/reports/writers/compactUuids';
import {
  amountCell,
  type ReportCell,
  type ReportRow,
  type ReportSection,
  reportCellText,
} from '@/reports/writers/reportModel';

/** Data that a report needs besides its records. */
export interface TruckExportContext {
  /** User names by id, for records without the name. */
  readonly userNameById?: ReadonlyMap<string, string>;
}

/** The columns of a table in their order: each title, and a function that returns the cell below it. */
export type ReportTableColumns = Readonly<Record<string, (row: JsonRecord, context: TruckExportContext) => ReportCell>>;

export const NOT_RECORDED = 'Not recorded';
export const NOT_APPLICABLE = 'Not applicable';
export const UNKNOWN_VALUE = '—';
export const BLANK_REPORT_ROW: ReportRow = [''];

/**
 * A table of records. Each row is built only once per context and then reused, because a trip's records appear in
 * several tables.
 */
export function createReportTable(columns: ReportTableColumns) {
  const cells = Object.values(columns);
  const readerFor = memoizeByObject((context: TruckExportContext) =>
    memoizeByObject((row: JsonRecord): ReportRow => cells.map((cell) => cell(row, context))),
  );
  return {
    header: Object.keys(columns) as ReportRow,
    rowsOf: (rows: readonly JsonRecord[], context: TruckExportContext) => rows.map(readerFor(context)),
  };
}

/** An empty row, a heading, and the given rows. */
export function section(title: string, rows: readonly ReportRow[]): readonly ReportRow[] {
  return [BLANK_REPORT_ROW, [`=== ${title} ===`], ...rows];
}

const HEADING = /^(?:===|---)\s*(.*?)\s*(?:===|---)?$/;

/** For workbooks: removes "===" and "---" around headings, and shortens long ids. */
export function cleanWorkbookRows(rows: readonly ReportRow[]): readonly ReportRow[] {
  const plain = rows.map((row) => {
    const heading = HEADING.exec(reportCellText(row[0]))?.[1];
    return heading ? [heading, ...row.slice(1)] : row;
  });
  return shortenUuids(plain);
}

/** For printing: starts a new section at each heading, so that every table has column widths of its own. */
export function tripReportMasterRowsToPdfSections(rows: readonly ReportRow[]): readonly ReportSection[] {
  const startSection = (heading: string): { heading: string; rows: ReportRow[] } => ({ heading, rows: [] });
  let table = startSection('Ripoti ya lori');
  let facts = table;
  const sections = [table];
  for (const row of rows) {
    const [first = '', second] = row.map((cell) => reportCellText(cell).trim());
    const heading = HEADING.exec(first)?.[1];
    if (heading !== undefined) {
      table = startSection(joinFilled([heading || 'Sehemu', second], ' · '));
      sections.push(table);
      if (first.startsWith('===')) facts = table;
    } else if (row.some((cell) => reportCellText(cell).trim() !== '')) {
      // A route's totals come after its tables, but don't belong to the last one.
      const isLine = row.length >= (table.rows[0]?.length ?? 0);
      (isLine ? table : facts).rows.push(row);
    }
  }
  return sections.filter((part) => part.rows.length > 0);
}

export function currencyCell(amount: number, currency?: string): ReportCell {
  return amountCell(formatMoney(amount, currency), amount);
}

/** Such as "1,250,000". */
export function formatTzsDigits(amount: number): string {
  return formatDeviceNumber(Math.round(amount));
}
