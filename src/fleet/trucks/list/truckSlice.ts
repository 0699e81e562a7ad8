import type { ListSlice } from '@/resource-list/contract/openList';

export interface TruckListState {
  readonly truckIncludeQa: boolean;
}

const FIRST: TruckListState = { truckIncludeQa: false };

export const truckSlice: ListSlice<TruckListState> = {
  id: 'trucks',
  first: () => FIRST,
  follow: (_state, now, before) => (now.flags === before.flags ? {} : FIRST),
};
