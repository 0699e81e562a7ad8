import { formatLocalYmd } from '@/core/time/deviceDay';
import { businessYmd } from '@/records/rowDates';
import {
  type ExportDateRange,
  type ListDateFilter,
  listExportDateRangeFromFilter,
} from '@/reports/writers/exportDates';
import type { ListOpening, OpenList } from '@/resource-list/contract/openList';
import type { ListDates } from '@/resource-list/contract/recordKind';
import type { Row } from '@/resource-list/contract/row';

import type { EndpointFlags } from './endpointFlags';
import { viewSlice } from './viewSlice';

/** What the bar says under such a range, and exports when they refuse it. */
export const REVERSED_RANGE = 'Start date must be on or before end date (until then, all days are shown).';

/** A range that ends before it starts filters nothing, here and on the server, until it is mended. */
export function isReversedRange({ mode, from, to }: ListDateFilter): boolean {
  return mode === 'range' && from.trim() !== '' && to.trim() !== '' && from.trim() > to.trim();
}

/** The days that exports, statements and the server follow; null for a reversed range, which exports refuse. */
export function listExportRange(filter: ListDateFilter): ExportDateRange | null {
  return isReversedRange(filter) ? null : listExportDateRangeFromFilter(filter.mode, filter);
}

/** What the date filter means for the records of this list. */
export function listDates({ kinds, flags }: Pick<ListOpening, 'kinds' | 'flags'>): ListDates {
  return kinds.find((kind) => kind.dates)?.dates?.(flags) ?? ANY_RECORD;
}

const ANY_RECORD: ListDates = {};

/** The sentence about a typed range; `rule` says by which date the rows are found. */
export function rangeHelp(rule: string): string {
  return `Rows match when their ${rule} Leave From or To blank for an open-ended range. Chips like Unpaid reuse the filtered rows.`;
}

/** The test of the list's date filter, or null when it leaves every row. */
export function dateTest(
  { isMoneyListEndpoint }: EndpointFlags,
  { keepsRows, dayOf }: ListDates,
  filter: ListDateFilter,
  today: string,
): ((row: Row) => boolean) | null {
  if (!isMoneyListEndpoint || keepsRows || filter.mode === 'all' || isReversedRange(filter)) return null;
  if (filter.mode === 'range') return rangeTest(filter.from.trim(), filter.to.trim(), dayOf);
  return rangeTest(filter.mode === 'today' ? today : `${today.slice(0, 7)}-01`, '', dayOf);
}

/** The date filter leaves rows out just now, and does so on the device. */
export function isNarrowedByDate(list: OpenList): boolean {
  const opening = list.opening();
  const today = formatLocalYmd(new Date());
  return dateTest(opening.flags, listDates(opening), list.read(viewSlice).listDateFilter, today) !== null;
}

/** Both days count; an empty one leaves its end open. */
export function rangeTest(from: string, to: string, dayOf = businessYmd): ((row: Row) => boolean) | null {
  if (!from && !to) return null;
  return (row) => {
    const day = dayOf(row);
    return day !== null && day >= from && (!to || day <= to);
  };
}

/** What exports say about the filter; empty where the list has none. */
export function listDateFilterSummary(opening: ListOpening, filter: ListDateFilter): string {
  const { inWords } = listDates(opening);
  if (inWords) return inWords(filter);
  if (!opening.flags.isMoneyListEndpoint) return '';
  switch (filter.mode) {
    case 'all':
      return 'All dates (no list date filter)';
    case 'today':
      return 'Today (device local calendar)';
    case 'month':
      return 'This calendar month (device local calendar)';
    case 'range':
      return rangeSummary(filter.from.trim(), filter.to.trim());
  }
}

function rangeSummary(from: string, to: string): string {
  if (from && to) return `Custom calendar range ${from} → ${to} (row business date)`;
  if (to) return `Up to ${to} inclusive (row business date)`;
  return from ? `From ${from} onward (row business date)` : 'Custom range (dates not set — same as All)';
}
