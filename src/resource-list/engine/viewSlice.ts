import type { ListDateFilter } from '@/reports/writers/exportDates';
import type { ListSlice } from '@/resource-list/contract/openList';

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
  first: ({ props, flags }) => ({
    query: props.initialQuery?.trim() ?? '',
    listDateFilter: { mode: 'all', from: '', to: '' },
    viewMode: flags.opensCompact ? 'compact' : 'expanded',
    expandedRows: {},
  }),
  follow(_state, now, before) {
    const query = now.props.initialQuery?.trim();
    return query && query !== before.props.initialQuery?.trim() ? { query } : {};
  },
};
