import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { looksLikeUuid } from '@/core/json/looksLikeUuid';
import { memoizeByObject } from '@/core/json/memoizeByObject';
import { fieldList, fieldTexts, firstFilledText, firstPresentText } from '@/core/json/recordFields';

import { readActiveFlag } from '../activeFlag';

const IDS = ['id', 'uuid', 'truck_id', 'truckId'];
const ID = fieldList(
  ...IDS,
  ...IDS.map((name) => `data.${name}`),
  ...IDS.map((name) => `attributes.${name}`),
  'truck.id',
  'truck.uuid',
  'truck.truck_id',
  'code',
);
const REGISTRATION_NAME = fieldList('registration_name', 'registrationName');
const REGISTRATION_NAME_ID = fieldList('registration_name_id', 'registrationNameId');
const PLATE = fieldList('registration_number', 'registrationNumber');

/** Active, unless the record says otherwise. */
export function readTruckIsActive(truck: JsonRecord): boolean {
  return readActiveFlag(truck) ?? true;
}

export function readTruckFleetStatusLabel(truck: JsonRecord): string {
  return readTruckIsActive(truck) ? 'Active' : 'Inactive';
}

export function readTruckRegistrationName(truck: JsonRecord): string {
  return firstFilledText(truck, REGISTRATION_NAME);
}

export function readTruckRegistrationNameId(truck: JsonRecord): string {
  return firstFilledText(truck, REGISTRATION_NAME_ID);
}

/** Truck ids are compared in this form. */
export function normTruckId(value: unknown): string {
  return fieldText(value).toLowerCase();
}

/** All ids that other records may have for this truck, the server's own first. */
export function collectTruckRowIdCandidates(truck: JsonRecord): readonly string[] {
  const ids = [...new Set(fieldTexts(truck, ID).map(normTruckId))].filter(Boolean);
  return [...ids.filter(looksLikeUuid), ...ids.filter((id) => !looksLikeUuid(id))];
}

/** The id that lists, figures and forms use for a truck. */
export const truckListRowId = memoizeByObject((truck: JsonRecord) => collectTruckRowIdCandidates(truck)[0] ?? '');

/** Spaces matter here: "T123ABC" and "T 123 ABC" are different plates. */
export function normalizeTruckPlateForCompare(plate: string): string {
  return plate.trim().toUpperCase().replace(/\s+/g, ' ');
}

export function findExistingTruckRowByPlate<Truck extends JsonRecord>(
  trucks: readonly Truck[],
  plate: string,
): Truck | null {
  const wanted = normalizeTruckPlateForCompare(plate);
  if (!wanted) return null;
  return trucks.find((truck) => normalizeTruckPlateForCompare(firstPresentText(truck, PLATE)) === wanted) ?? null;
}
