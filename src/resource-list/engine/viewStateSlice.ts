import type { ListDateFilter } from '@/reports/writers/exportDates';
import type { ListSlice, OpenList } from '@/resource-list/contract/openList';
import { isListReopened } from './isListReopened';
import { isNewVisit } from './isNewVisit';

/** How the user views the list. All of it survives a change of endpoint. */
export interface ListViewState {
  readonly query: string;
  /** The custom range is kept while another mode is selected. */
  readonly listDateFilter: ListDateFilter;
  readonly viewMode: 'compact' | 'expanded';
  /** Whether a row's details are open, by row id. */
  readonly expandedRows: Readonly<Record<string, boolean>>;
}

export const viewStateSlice: ListSlice<ListViewState> = {
  id: 'view',
  createInitialState: ({ props, flags, kinds }) => ({
    query: props.initialQuery?.trim() ?? '',
    listDateFilter: { mode: props.initialDates ?? 'all', from: '', to: '' },
    viewMode: kinds.some((kind) => kind.opensCompact?.(flags)) ? 'compact' : 'expanded',
    expandedRows: {},
  }),
  follow({ listDateFilter }, now, before) {
    const query = now.props.initialQuery?.trim() ?? '';
    if (isNewVisit(now, before)) {
      return { query, listDateFilter: { ...listDateFilter, mode: now.props.initialDates ?? 'all' } };
    }
    if (query && isListReopened(now, before, 'initialQuery')) return { query };
    // A record that is opened from elsewhere must not get lost among the hits of an older search or date filter.
    return now.props.focusId?.trim() && isListReopened(now, before, 'focusId')
      ? { query: '', listDateFilter: { ...listDateFilter, mode: 'all' } }
      : {};
  },
};

/** True if the cards have no compact view. */
export function hasSingleCardSize(list: OpenList): boolean {
  return list.kinds().some((kind) => kind.hasOneSize?.(list.getSetup().flags));
}
