import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { looksLikeUuid } from '@/core/json/looksLikeUuid';
import { fieldList, firstFilledText, firstPresent, joinFilled } from '@/core/json/recordFields';
import {
  CHASSIS_FIELDS,
  type DocumentTruck,
  TRUCK_RECORD_NOT_FOUND,
  truckIsOperationallyActive,
} from '@/records/trucks/truckDocument';
import { readTruckOwnerDisplay } from '@/records/trucks/truckOwner';
import { readTruckRegistrationName } from '@/records/trucks/truckRows';
import type { TypeaheadOption } from '@/ui/typeahead/types';

export interface DocumentTruckEntry extends DocumentTruck {
  readonly id: string;
  readonly active: boolean;
  /** The trailer that the truck pulls now. Empty if there is none. */
  readonly trailerId: string;
  readonly trailerLabel: string;
}

/** A trailer that documents can be recorded for, and the truck that pulls it. */
export interface DocumentTrailerEntry {
  readonly id: string;
  readonly label: string;
  readonly truckId: string;
  readonly truckLabel: string;
}

const PLATE = fieldList('registration_number', 'registrationNumber');
const OWNER_NAME = fieldList('owner_display_name', 'owner_name');
const ACTIVE = fieldList('is_active', 'isActive', 'truck_is_active');
const TRAILER_PLATE = fieldList('trailer_registration_number', 'trailer_number');
const TRAILER_LABEL = fieldList('registration_number', 'registration_name');
const TRAILER_ACTIVE = fieldList('isActive', 'is_active', 'status');
const ASSIGNED_TRUCK = fieldList('assigned_truck', 'truck_registration_number');

export function readDocumentTruck(row: JsonRecord): DocumentTruckEntry {
  const registrationName = readTruckRegistrationName(row);
  return {
    id: fieldText(row.id),
    plate: firstFilledText(row, PLATE),
    chassis: firstFilledText(row, CHASSIS_FIELDS),
    registrationName: looksLikeUuid(registrationName) ? '' : registrationName,
    ownerName: firstFilledText(row, OWNER_NAME) || readTruckOwnerDisplay(row),
    active: truckIsOperationallyActive(firstPresent(row, ACTIVE)),
    trailerId: fieldText(row.trailer_id),
    trailerLabel: firstFilledText(row, TRAILER_PLATE),
  };
}

/** Null for a trailer that is no longer in use. */
export function readDocumentTrailer(row: JsonRecord): DocumentTrailerEntry | null {
  const active = firstPresent(row, TRAILER_ACTIVE);
  if (active !== undefined && ![true, 1, 'active'].some((yes) => yes === active)) return null;
  const id = fieldText(row.id);
  return {
    id,
    label: firstFilledText(row, TRAILER_LABEL) || (looksLikeUuid(id) ? 'Trailer record not found' : id),
    truckId: fieldText(row.assigned_truck_id),
    truckLabel: firstFilledText(row, ASSIGNED_TRUCK),
  };
}

export function truckDisplayLabel({ plate, registrationName, ownerName }: DocumentTruckEntry): string {
  const isSame = registrationName.toLowerCase() === plate.toLowerCase();
  return joinFilled([plate, isSame ? '' : registrationName, ownerName], ' · ') || TRUCK_RECORD_NOT_FOUND;
}

export function buildTruckTypeaheadOptions(trucks: readonly DocumentTruckEntry[]): readonly TypeaheadOption[] {
  return trucks.map(({ id, plate, registrationName, ownerName }) => ({
    id,
    label: !plate || looksLikeUuid(plate) ? TRUCK_RECORD_NOT_FOUND : plate,
    subtitle: joinFilled([registrationName, ownerName], ' · '),
  }));
}

/** Trailers can be found by their own plate or by that of the truck that pulls them. */
export function trailerOptions(trailers: readonly DocumentTrailerEntry[]): readonly TypeaheadOption[] {
  return trailers.flatMap(({ id, label, truckId, truckLabel }) => [
    {
      id,
      label,
      subtitle: truckLabel ? `Truck ${truckLabel}` : 'Not assigned to any truck',
      selectable: truckId !== '',
    },
    ...(truckId && truckLabel ? [{ id, label: truckLabel, subtitle: `Trailer ${label}` }] : []),
  ]);
}
