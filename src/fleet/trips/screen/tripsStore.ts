import { createViewModel, type ViewModel, type ViewModelState } from '@/core/view-models/viewModel';

import { INITIAL_TRIPS_STATE, INITIAL_VISIBLE_TRIP_COUNT, type TripsScreenState } from './tripsScreenState';

type Changes = Partial<TripsScreenState>;

/** The state of one open trips screen. After the screen is closed, late answers change nothing. */
export interface TripsStore extends Pick<ViewModel<TripsScreenState>, 'runAction'> {
  read(): ViewModelState<TripsScreenState>;
  write(change: Changes | ((state: TripsScreenState) => Changes)): void;
  subscribe(listener: () => void): () => void;
  isOpen(): boolean;
  open(): void;
  close(): void;
}

export function createTripsStore(): TripsStore {
  const { store, runAction: press } = createViewModel(INITIAL_TRIPS_STATE);
  let isOpen = false;
  return {
    read: store.getState,
    write(change) {
      if (!isOpen) return;
      store.setState((before) => {
        const changes = typeof change === 'function' ? change(before) : change;
        return bringsOtherTrips(before, changes)
          ? { visibleTripCount: INITIAL_VISIBLE_TRIP_COUNT, ...changes }
          : changes;
      });
    },
    subscribe: (listener) => store.subscribe(listener),
    runAction: press,
    isOpen: () => isOpen,
    open() {
      isOpen = true;
    },
    close() {
      isOpen = false;
    },
  };
}

/** A new list starts with its first trips again. Typing a custom date doesn't count as a new list. */
function bringsOtherTrips(before: TripsScreenState, { filters, lists, truckSearchTrips }: Changes): boolean {
  const isFilteredAnew =
    filters !== undefined &&
    (['searchText', 'statusFilter', 'sortOrder', 'dateRange'] as const).some(
      (name) => filters[name] !== before.filters[name],
    );
  return (
    isFilteredAnew ||
    (lists !== undefined && lists.trips !== before.lists.trips) ||
    (truckSearchTrips !== undefined && truckSearchTrips !== before.truckSearchTrips)
  );
}
