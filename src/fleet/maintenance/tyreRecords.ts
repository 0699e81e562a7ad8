import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresentText, joinFilled } from '@/core/json/recordFields';

import { canonicalTyrePosition, positionDisplayLabel, positionsMatch } from '../tyres/tyreLayout';

export interface FleetTyre {
  readonly id: string;
  readonly serial: string;
  readonly brand: string;
  readonly size: string;
  readonly status: string;
  readonly isFitted: boolean;
  readonly position: string;
  readonly truckId: string;
  readonly trailerId: string;
  readonly vehicleNumber: string;
}

/** A truck or trailer that tyres can be fitted to. */
export interface TyreVehicle {
  readonly kind: 'truck' | 'trailer';
  readonly id: string;
  readonly label: string;
}

const ID = fieldList('id', 'tyreId');
const SERIAL = fieldList('identifier', 'serial');
const SIZE = fieldList('size', 'size_label');
const TRUCK = fieldList('truck_id', 'truckId');
const TRAILER = fieldList('trailer_id', 'trailerId');
const NUMBER = fieldList('truckNumber', 'truck_registration_number', 'trailerNumber');

export function readFleetTyre(row: JsonRecord): FleetTyre {
  const status = fieldText(row.status);
  return {
    id: firstPresentText(row, ID),
    serial: firstPresentText(row, SERIAL),
    brand: fieldText(row.brand),
    size: firstPresentText(row, SIZE),
    status,
    isFitted: status.toLowerCase() === 'fitted',
    position: fieldText(row.position),
    truckId: firstPresentText(row, TRUCK),
    trailerId: firstPresentText(row, TRAILER),
    vehicleNumber: firstPresentText(row, NUMBER),
  };
}

export type TyreEventType = 'fit' | 'rotate' | 'transfer' | 'swap' | 'remove' | 'repair' | 'retread' | 'retire';

interface TyreMovement {
  readonly type: TyreEventType;
  readonly label: string;
  readonly needsReason: boolean;
}

export const FIT_TYRE_MOVEMENT: TyreMovement = { type: 'fit', label: 'Fit', needsReason: false };

/** What can be done with a tyre that is fitted to a vehicle. */
export const FITTED_TYRE_MOVEMENTS: readonly TyreMovement[] = [
  { type: 'rotate', label: 'Rotate', needsReason: false },
  { type: 'transfer', label: 'Transfer', needsReason: false },
  { type: 'swap', label: 'Swap', needsReason: false },
  { type: 'remove', label: 'Remove to stock', needsReason: true },
  { type: 'repair', label: 'Repair', needsReason: true },
  { type: 'retread', label: 'Retread', needsReason: true },
  { type: 'retire', label: 'Dispose', needsReason: true },
];

/** These movements need no chosen position, because they happen where the tyre is. */
export function isInPlaceMovement(type: TyreEventType): boolean {
  return ['remove', 'repair', 'retread', 'retire'].includes(type);
}

export function tyreEventSavedMessage({ type, label }: TyreMovement): string {
  if (type === 'retire') return 'Tyre disposed. It cannot be fitted again.';
  return `${label} stored. No purchase or payment was created.`;
}

export type { TyreMovement };

export function isTyreOnVehicle(tyre: FleetTyre, carrier: TyreVehicle): boolean {
  return (carrier.kind === 'truck' ? tyre.truckId : tyre.trailerId) === carrier.id;
}

/** The ids of the tyres on a vehicle, by position. */
export function getTyreIdsByPosition(
  tyres: readonly FleetTyre[],
  carrier: TyreVehicle | null,
): ReadonlyMap<string, string> {
  const fitted = tyres.filter((tyre) => carrier && tyre.position !== '' && isTyreOnVehicle(tyre, carrier));
  return new Map(fitted.map(({ position, id }) => [canonicalTyrePosition(position), id]));
}

export function findTyreAtPosition(
  tyres: readonly FleetTyre[],
  carrier: TyreVehicle,
  position: string,
): FleetTyre | undefined {
  return tyres.find(
    (tyre) => tyre.position !== '' && isTyreOnVehicle(tyre, carrier) && positionsMatch(tyre.position, position),
  );
}

/** The tyres in stock and on the chosen vehicle. Listing other vehicles' tyres would cause mix-ups. */
export function filterTyresForVehicle(
  tyres: readonly FleetTyre[],
  vehicle: TyreVehicle | null,
  search: string,
): readonly FleetTyre[] {
  const wanted = search.trim().toLowerCase();
  return tyres.filter((tyre) => {
    const isElsewhere =
      tyre.isFitted && (tyre.truckId || tyre.trailerId) && !(vehicle && isTyreOnVehicle(tyre, vehicle));
    const words = [tyre.serial, tyre.brand, tyre.size, tyre.status, tyre.position].join(' ').toLowerCase();
    return !isElsewhere && words.includes(wanted);
  });
}

export function formatTyre({ serial, brand, size, status, position, vehicleNumber }: FleetTyre): string {
  const place = position ? positionDisplayLabel(position) : 'stock';
  return joinFilled([serial, joinFilled([brand, size], ' '), status, place, vehicleNumber], ' · ');
}
