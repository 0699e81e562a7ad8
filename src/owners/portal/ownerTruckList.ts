import { joinFilled } from '@/core/json/recordFields';

import { isOwnerTruckOffline } from './ownerHome';
import {
  activeTrucks,
  type CostEntity,
  formatTimestampOrText,
  type OwnerCommandCenter,
  type OwnerTruck,
  type OwnerTruckDocumentLine,
} from './ownerPortalRecords';

export type OwnerTruckListFilter = 'all' | 'trip' | 'offline' | 'docs';

export const OWNER_TRUCK_LIST_FILTERS: readonly { readonly value: OwnerTruckListFilter; readonly label: string }[] = [
  { value: 'all', label: 'All' },
  { value: 'trip', label: 'On trip' },
  { value: 'offline', label: 'GPS offline' },
  { value: 'docs', label: 'Documents' },
];

export interface OwnerTruckLists {
  readonly trucks: readonly OwnerTruck[];
  readonly costEntities: readonly CostEntity[];
}

/** Null if the answer is empty. The screen then keeps its last lists. */
export function buildOwnerTruckLists(center: OwnerCommandCenter | null): OwnerTruckLists | null {
  if (!center) return null;
  const { operationalTrucks, trucks, costAllocation } = center;
  const lists = {
    trucks: operationalTrucks?.length ? operationalTrucks : activeTrucks(trucks),
    costEntities: costAllocation ?? trucks.filter(({ isCostEntity }) => isCostEntity),
  };
  return lists.trucks.length + lists.costEntities.length + trucks.length > 0 ? lists : null;
}

export function filterOwnerTrucks(
  trucks: readonly OwnerTruck[],
  search: string,
  filter: OwnerTruckListFilter,
): readonly OwnerTruck[] {
  const wanted = search.trim().toLowerCase();
  return trucks.filter(
    (truck) =>
      fitsFilter(truck, filter) &&
      [truck.registration, truck.driver].some((text) => text.toLowerCase().includes(wanted)),
  );
}

function fitsFilter(truck: OwnerTruck, filter: OwnerTruckListFilter): boolean {
  switch (filter) {
    case 'all':
      return true;
    case 'trip':
      return truck.route !== '';
    case 'offline':
      return isOwnerTruckOffline(truck);
    case 'docs':
      return ['expired', 'missing', 'expiring'].includes(truck.papers.kind);
  }
}

/** The truck's driver, route and position. */
export function formatOwnerTruckFacts({ driver, route, gps }: OwnerTruck): readonly string[] {
  const place = [gps.location || 'Offline', gps.speed, formatTimestampOrText(gps.updatedAt)];
  return [
    `Driver: ${driver || 'No current driver'}`,
    `Route: ${route || 'No open route'}`,
    `GPS: ${joinFilled(place, ' · ')}`,
  ];
}

export function formatOwnerTruckTrailer({ trailer }: OwnerTruck): string {
  return `Trailer: ${trailer === null ? 'No current trailer assigned' : trailer || 'Assigned'}`;
}

const DOCUMENT_STATES: Readonly<Record<string, string>> = {
  missing: 'Missing',
  expired: 'Expired',
  expiring: 'Expiring 30d',
  valid: 'Valid',
  no_trailer: 'No current trailer assigned',
};

export function formatOwnerTruckDocument({ trailerLabel, label, state }: OwnerTruckDocumentLine): string {
  const name = trailerLabel ? `Trailer ${trailerLabel} — ${label}` : label;
  return `${name}: ${DOCUMENT_STATES[state] ?? 'Unavailable'}`;
}
