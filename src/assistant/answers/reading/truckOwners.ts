import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { loadTruckList } from '@/records/trucks/truckList';

import type { RecordQuestionDetails } from '../../requests/assistantAction';
import { normPlate } from './plates';

const PEOPLE = {
  owner: { word: 'owners', fields: ['owner_display_name', 'owner_id'] },
  driver: { word: 'drivers', fields: ['driver_name', 'driver_id'] },
  company: { word: 'companies', fields: ['registration_name'] },
} as const;

/**
 * Returns a function that finds the owner, driver or company of a truck by its plate. Loads the trucks only if needed.
 */
export async function createTruckPersonFinder(
  who: keyof typeof PEOPLE,
  token: string,
  { names, says }: RecordQuestionDetails,
): Promise<(plate: string) => readonly string[]> {
  const { word, fields } = PEOPLE[who];
  const isAsked = says.includes(word) || names.some(({ kind }) => kind === who);
  if (!isAsked) return () => [];
  const trucks = await loadTruckList(token);
  const people = new Map(
    trucks.map((truck) => [normPlate(truck.registration_number), fields.map((field) => fieldText(truck[field]))]),
  );
  return (plate) => people.get(normPlate(plate)) ?? [];
}

/** Adds the name and id of the truck's owner to a record. */
export function withOwner(row: JsonRecord, [owner_display_name, owner_id]: readonly string[]): JsonRecord {
  return owner_id ? { ...row, owner_display_name, owner_id } : row;
}

export const readOwnerNameAndId = (row: JsonRecord) => [fieldText(row.owner_display_name), fieldText(row.owner_id)];
