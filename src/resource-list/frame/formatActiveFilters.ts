import { joinFilled } from '@/core/json/recordFields';
import type { OpenList } from '@/resource-list/contract/openList';
import { isReversedRange } from '@/resource-list/engine/dateFilter';
import { viewStateSlice } from '@/resource-list/engine/viewStateSlice';

/** Names the active filters that phones fold away, such as "This Month · Karanga Oils". */
export function formatActiveFilters(list: OpenList): string {
  return joinFilled([chosenDates(list), ...list.kinds().map((kind) => kind.activeFilters?.(list))], ' · ');
}

function chosenDates(list: OpenList): string {
  const { listDateFilter: filter } = list.read(viewStateSlice);
  if (!list.getSetup().flags.usesListDateFilter || isReversedRange(filter)) return '';
  switch (filter.mode) {
    case 'all':
      return '';
    case 'today':
      return 'Today';
    case 'month':
      return 'This Month';
    case 'range':
      return joinFilled([filter.from && `from ${filter.from}`, filter.to && `to ${filter.to}`], ' ');
  }
}
