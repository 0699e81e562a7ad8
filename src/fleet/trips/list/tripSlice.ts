import type { ListSlice } from '@/resource-list/contract/openList';
import { isListReopened } from '@/resource-list/engine/isListReopened';
import { isNewVisit } from '@/resource-list/engine/isNewVisit';

export interface TripListState {
  /** The chosen status chip. Only the screen that opens the list can set it to "closed". */
  readonly statusFilter: string;
}

export const tripSlice: ListSlice<TripListState> = {
  id: 'trips',
  createInitialState: ({ props }) => ({ statusFilter: props.initialStatusFilter ?? 'all' }),
  follow(_state, now, before) {
    const { initialStatusFilter, focusId } = now.props;
    if (!isListReopened(now, before, 'initialStatusFilter', 'focusId')) return {};
    const statusFilter = initialStatusFilter ?? (focusId?.trim() || isNewVisit(now, before) ? 'all' : undefined);
    return statusFilter === undefined ? {} : { statusFilter };
  },
};
