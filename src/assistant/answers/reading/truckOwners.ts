import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { readTruckList } from '@/records/trucks/truckList';

import type { AskedRecords } from '../../requests/assistantAction';
import { normPlate } from './plates';

/** Whose truck it is, by name and id. The trucks are read only for a question about owners. */
export async function readOwnerOf(
  token: string,
  { names, says }: AskedRecords,
): Promise<(plate: string) => readonly string[]> {
  const isAsked = says.includes('owners') || names.some(({ kind }) => kind === 'owner');
  if (!isAsked) return () => [];
  const trucks = await readTruckList(token);
  const owners = new Map(
    trucks.map((truck) => [
      normPlate(truck.registration_number),
      [truck.owner_display_name, truck.owner_id].map(fieldText),
    ]),
  );
  return (plate) => owners.get(normPlate(plate)) ?? [];
}

/** A record of a truck, with whose it is. */
export function withOwner(row: JsonRecord, [owner_display_name, owner_id]: readonly string[]): JsonRecord {
  return owner_id ? { ...row, owner_display_name, owner_id } : row;
}

export const ownerIn = (row: JsonRecord) => [fieldText(row.owner_display_name), fieldText(row.owner_id)];
