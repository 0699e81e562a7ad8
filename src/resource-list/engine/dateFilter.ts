import { financeListRowYmd, itemTimestamp } from '@/records/rowDates';
import {
  type ExportDateRange,
  type ListDateFilter,
  listExportDateFilterSummary,
  listExportDateRangeFromFilter,
} from '@/reports/writers/exportDates';
import type { Row } from '@/resource-list/contract/row';

import type { EndpointFlags } from './endpointFlags';

/** What the bar says under such a range, and exports when they refuse it. */
export const REVERSED_RANGE = 'Start date must be on or before end date (date filter ignored until fixed).';

/** A range that ends before it starts filters nothing, here and on the server, until it is mended. */
export function isReversedRange({ mode, from, to }: ListDateFilter): boolean {
  return mode === 'range' && from.trim() !== '' && to.trim() !== '' && from.trim() > to.trim();
}

/** The days that exports, statements and the server follow; null for a reversed range, which exports refuse. */
export function listExportRange(filter: ListDateFilter): ExportDateRange | null {
  return isReversedRange(filter) ? null : listExportDateRangeFromFilter(filter.mode, filter);
}

/**
 * The test of the list's date filter, or null when it leaves every row. Suppliers and customers only give it
 * to their exports, and the server of personal records filters by it itself.
 */
export function dateTest(
  { isMoneyListEndpoint, isSuppliersEndpoint, isPersonalListExact, lower }: EndpointFlags,
  filter: ListDateFilter,
  today: string,
): ((row: Row) => boolean) | null {
  if (isSuppliersEndpoint || isPersonalListExact || !isMoneyListEndpoint) return null;
  if (filter.mode === 'all' || isReversedRange(filter)) return null;
  if (filter.mode === 'range') return rangeTest(filter.from.trim(), filter.to.trim(), lower);
  const start = new Date(`${filter.mode === 'today' ? today : `${today.slice(0, 7)}-01`}T00:00:00`).getTime();
  return (row) => itemTimestamp(row) >= start;
}

/** Both days count; an empty one leaves its end open. */
export function rangeTest(from: string, to: string, lowerEndpoint: string): ((row: Row) => boolean) | null {
  if (!from && !to) return null;
  return (row) => {
    const day = financeListRowYmd(row, lowerEndpoint);
    return day !== null && day >= from && (!to || day <= to);
  };
}

/** What exports say about the filter. */
export function listDateFilterSummary(flags: EndpointFlags, filter: ListDateFilter): string {
  const { mode, from, to } = filter;
  if (flags.isSuppliersEndpoint) return listExportDateFilterSummary(mode, filter, { expenseRowsOnly: true });
  if (!flags.isMoneyListEndpoint) return '';
  switch (mode) {
    case 'all':
      return 'All dates (no list date filter)';
    case 'today':
      return 'Today (device local calendar)';
    case 'month':
      return 'This calendar month (device local calendar)';
    case 'range':
      return rangeSummary(from.trim(), to.trim());
  }
}

function rangeSummary(from: string, to: string): string {
  if (from && to) return `Custom calendar range ${from} → ${to} (row business date)`;
  if (to) return `Up to ${to} inclusive (row business date)`;
  return from ? `From ${from} onward (row business date)` : 'Custom range (dates not set — same as All)';
}
