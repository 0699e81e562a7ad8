import { formatLocalYmd } from '@/core/time/deviceDay';
import { readBusinessDate } from '@/records/rowDates';
import {
  type ExportDateRange,
  type ListDateFilter,
  listExportDateRangeFromFilter,
} from '@/reports/writers/exportDates';
import type { OpenList, OpenListSetup } from '@/resource-list/contract/openList';
import type { DateFilterRules } from '@/resource-list/contract/recordKind';
import type { Row } from '@/resource-list/contract/row';

import type { EndpointFlags } from './endpointFlags';
import { viewStateSlice } from './viewStateSlice';

/** Shown below a reversed date range, and by exports that refuse it. */
export const REVERSED_RANGE_MESSAGE = 'Start date must be on or before end date. Until then, all days are shown.';

/** True if the range ends before it starts. Such a range filters nothing, neither here nor on the server. */
export function isReversedRange({ mode, from, to }: ListDateFilter): boolean {
  return mode === 'range' && from.trim() !== '' && to.trim() !== '' && from.trim() > to.trim();
}

/** The dates for exports, statements and the server. Null for a reversed range. */
export function listExportRange(filter: ListDateFilter): ExportDateRange | null {
  return isReversedRange(filter) ? null : listExportDateRangeFromFilter(filter.mode, filter);
}

export function findDateFilterRules({ kinds, flags }: Pick<OpenListSetup, 'kinds' | 'flags'>): DateFilterRules {
  return kinds.find((kind) => kind.dates)?.dates?.(flags) ?? ANY_RECORD;
}

const ANY_RECORD: DateFilterRules = {};

/** Explains a custom range. `rule` completes the sentence "Rows match when their …". */
export function dateRangeHelpText(rule: string): string {
  return `Rows match when their ${rule} Leave From or To blank for an open-ended range. Chips like Unpaid reuse the filtered rows.`;
}

/** Tests a row against the list's date filter. Null if the filter hides no rows on this device. */
export function createDateFilterTest(
  { isMoneyListEndpoint }: EndpointFlags,
  { hidesNoRows, dayOf }: DateFilterRules,
  filter: ListDateFilter,
  today: string,
): ((row: Row) => boolean) | null {
  if (!isMoneyListEndpoint || hidesNoRows || filter.mode === 'all' || isReversedRange(filter)) return null;
  if (filter.mode === 'range') return createDateRangeTest(filter.from.trim(), filter.to.trim(), dayOf);
  return createDateRangeTest(filter.mode === 'today' ? today : `${today.slice(0, 7)}-01`, '', dayOf);
}

/** True if the date filter currently applies on this device, so that rows may be hidden. */
export function isDateFilterActive(list: OpenList): boolean {
  const opening = list.getSetup();
  const today = formatLocalYmd(new Date());
  return (
    createDateFilterTest(
      opening.flags,
      findDateFilterRules(opening),
      list.read(viewStateSlice).listDateFilter,
      today,
    ) !== null
  );
}

/** Both dates are included. An empty date leaves that end open. */
export function createDateRangeTest(
  from: string,
  to: string,
  dayOf = readBusinessDate,
): ((row: Row) => boolean) | null {
  if (!from && !to) return null;
  return (row) => {
    const day = dayOf(row);
    return day !== null && day >= from && (!to || day <= to);
  };
}

/** Describes the date filter in exported files. Empty for lists without one. */
export function listDateFilterSummary(opening: OpenListSetup, filter: ListDateFilter): string {
  const { inWords } = findDateFilterRules(opening);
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
