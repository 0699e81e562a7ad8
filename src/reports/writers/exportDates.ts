import { formatLocalYmd } from '@/core/time/deviceDay';
import { normalizeStatementYmd, rowMatchesStatementRange } from '@/records/statementDays';
import { reportCellText } from './reportModel';

/** The date filter of a list export. `from` and `to` are typed by the user. */
export interface ListDateFilter {
  readonly mode: 'all' | 'today' | 'month' | 'range';
  readonly from: string;
  readonly to: string;
}

type TypedRange = Pick<ListDateFilter, 'from' | 'to'>;

/** YYYY-MM-DD, both included. Null means no limit. */
export interface ExportDateRange {
  readonly fromYmd: string | null;
  readonly toYmd: string | null;
}

/** The date as YYYY-MM-DD, in the device's time zone. */
export function formatExportGeneratedDate(date: Date = new Date()): string {
  return formatLocalYmd(date);
}

/** The date in a cell as YYYY-MM-DD. Text that isn't a date stays unchanged. */
export function formatExportDateCell(value: unknown): string {
  return normalizeStatementYmd(value) ?? reportCellText(value).trim();
}

export function isStatementRangeValid(from: string | null | undefined, to: string | null | undefined): boolean {
  return !from || !to || from <= to;
}

export function filterRecordsByStatementRange<Key extends string, Row extends Readonly<Partial<Record<Key, unknown>>>>(
  rows: readonly Row[],
  dateKeys: readonly Key[],
  from: string | null | undefined,
  to: string | null | undefined,
): readonly Row[] {
  const fromYmd = normalizeStatementYmd(from);
  const toYmd = normalizeStatementYmd(to);
  if (!fromYmd && !toYmd) return rows;
  return rows.filter((row) => rowMatchesStatementRange(row, dateKeys, fromYmd, toYmd));
}

export function listExportDateRangeFromFilter(mode: ListDateFilter['mode'], { from, to }: TypedRange): ExportDateRange {
  const today = formatExportGeneratedDate();
  switch (mode) {
    case 'all':
      return { fromYmd: null, toYmd: null };
    case 'today':
      return { fromYmd: today, toYmd: today };
    case 'month':
      return { fromYmd: `${today.slice(0, 8)}01`, toYmd: today };
    default:
      return { fromYmd: normalizeStatementYmd(from), toYmd: normalizeStatementYmd(to) };
  }
}

export function listExportDateFilterSummary(
  mode: ListDateFilter['mode'],
  range: TypedRange,
  { expenseRowsOnly = false }: { readonly expenseRowsOnly?: boolean } = {},
): string {
  const suffix = expenseRowsOnly ? ' (expense rows in export by expense date)' : '';
  return filterSentence(mode, range.from.trim(), range.to.trim()) + suffix;
}

function filterSentence(mode: ListDateFilter['mode'], from: string, to: string): string {
  if (mode === 'all') return 'All dates (no export date filter)';
  if (mode === 'today') return 'Today (device local calendar)';
  if (mode === 'month') return 'This calendar month (device local calendar)';
  if (from && to) return `Custom calendar range ${from} → ${to} (inclusive)`;
  if (to) return `Up to ${to} inclusive`;
  if (from) return `From ${from} onward`;
  return 'Custom range (dates not set — same as All)';
}
