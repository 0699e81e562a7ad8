import type { ListDateFilter } from '@/reports/writers/exportDates';
import type { ListSlice, OpenList } from '@/resource-list/contract/openList';

import { startsWithAnother } from './startsWithAnother';

/** How the user looks at the list. All of it outlasts a change of the endpoint. */
export interface ViewState {
  readonly query: string;
  /** The typed range stays while another mode is chosen. */
  readonly listDateFilter: ListDateFilter;
  readonly viewMode: 'compact' | 'expanded';
  /** Row id to whether its details are open. */
  readonly expandedRows: Readonly<Record<string, boolean>>;
}

export const viewSlice: ListSlice<ViewState> = {
  id: 'view',
  first: ({ props, flags, kinds }) => ({
    query: props.initialQuery?.trim() ?? '',
    listDateFilter: { mode: 'all', from: '', to: '' },
    viewMode: kinds.some((kind) => kind.opensCompact?.(flags)) ? 'compact' : 'expanded',
    expandedRows: {},
  }),
  follow({ listDateFilter }, now, before) {
    const query = now.props.initialQuery?.trim();
    if (query && startsWithAnother(now, before, 'initialQuery')) return { query };
    // A record that is opened from elsewhere must not get lost among the hits of an older search or date filter.
    return now.props.focusId?.trim() && startsWithAnother(now, before, 'focusId')
      ? { query: '', listDateFilter: { ...listDateFilter, mode: 'all' } }
      : {};
  },
};

/** There is nothing to choose where the cards have one size. */
export function hasOneSize(list: OpenList): boolean {
  return list.kinds().some((kind) => kind.hasOneSize?.(list.opening().flags));
}
