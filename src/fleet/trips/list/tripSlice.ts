import type { ListOpening, ListSlice } from '@/resource-list/contract/openList';

export interface TripListState {
  /** Of the status chips; "closed" only comes from the embedding screen. */
  readonly statusFilter: string;
}

export const tripSlice: ListSlice<TripListState> = {
  id: 'trips',
  first: ({ props }) => ({ statusFilter: props.initialStatusFilter ?? 'all' }),
  follow: (_state, now, before) =>
    now.props.initialStatusFilter !== undefined && startsAnew(now, before)
      ? { statusFilter: now.props.initialStatusFilter }
      : {},
};

function startsAnew(now: ListOpening, before: ListOpening): boolean {
  return now.flags !== before.flags || now.props.initialStatusFilter !== before.props.initialStatusFilter;
}
