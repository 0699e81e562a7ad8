import type { ListSlice, OpenListSetup } from '@/resource-list/contract/openList';
import { isNewVisit } from '@/resource-list/engine/isNewVisit';

export const PROFIT_TIERS = [
  { value: 'all', label: 'Zote' },
  { value: 'top', label: 'Zenye faida' },
  { value: 'mid', label: 'Wastani' },
  { value: 'loss', label: 'Zenye hasara' },
] as const;

export const TRUCK_SORT_MODES = [
  { value: 'default', label: 'Default' },
  { value: 'registration_name', label: 'Registration name' },
  { value: 'truck_owner', label: 'Truck owner' },
] as const;

export interface TruckListState {
  readonly truckIncludeQa: boolean;
  readonly truckActiveOnly: boolean;
  readonly truckProfitTierFilter: (typeof PROFIT_TIERS)[number]['value'];
  /** Only used while all profit tiers are shown. The trucks of a single tier are sorted by profit. */
  readonly truckSortMode: (typeof TRUCK_SORT_MODES)[number]['value'];
  readonly truckOwnerFilterId: string;
  readonly truckOwnerFilterText: string;
}

const first = ({ props }: OpenListSetup): TruckListState => ({
  truckIncludeQa: false,
  truckActiveOnly: props.initialStatusFilter === 'active',
  truckProfitTierFilter: 'all',
  truckSortMode: 'default',
  truckOwnerFilterId: '',
  truckOwnerFilterText: '',
});

export const truckSlice: ListSlice<TruckListState> = {
  id: 'trucks',
  createInitialState: first,
  follow: (_state, now, before) => (now.flags === before.flags && !isNewVisit(now, before) ? {} : first(now)),
};
