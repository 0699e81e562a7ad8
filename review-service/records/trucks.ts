/*
 * Builds 64 truck records from the given owners and drivers, with fixed gaps so that missing
 * drivers, missing trailers and inactive trucks all occur. The gaps follow from the index, while
 * plates, models, values and descriptions come from dice. Trailer ids and plates are made here
 * already, and the trailer records are later derived from them.
 */
import type { Person } from './people';
import type { Seed } from './seed';

export interface Truck {
  readonly id: string;
  readonly registration_number: string;
  readonly registration_name: string;
  readonly registration_name_id: string;
  readonly brand_id: string;
  readonly brand_name: string;
  readonly truck_model: string;
  readonly truck_value: number | null;
  readonly truck_description: string | null;
  readonly owner_id: string;
  readonly owner_display_name: string;
  readonly owner_phone_number: string | null;
  readonly driver_id: string | null;
  readonly driver_name: string | null;
  readonly driver_phone_number: string | null;
  readonly trailer_id: string | null;
  readonly trailer_registration_number: string | null;
  readonly is_active: boolean;
  readonly status: 'active' | 'inactive';
  /**
   * The open trip fields are the only writable ones. They start at 0 and null, and a truck counts
   * as free in the fleet overview while it is active and this count is 0.
   */
  open_trip_count: number;
  open_trip_number: string | null;
}

/** The companies that the trucks are registered to. */
export const REGISTRATION_NAMES = ['HARBO LOGISTICS', 'QIM TRANSPORT', 'HARBO CARRIERS'] as const;

export const MODELS = [
  ['Simba', 'S460 6x4'],
  ['Simba', 'S420 6x4'],
  ['Tembo', 'TX 440'],
  ['Nyati', 'N8 400'],
] as const;

export function seedTrucks(seed: Seed, owners: readonly Person[], drivers: readonly Person[]): Truck[] {
  const dice = seed.dice('truck');
  const plate = (letters: string) =>
    `T ${dice.whole(101, 989)} ${letters}${dice.pick([...'ABCDEFGHJKLMNPQRSTUVWXYZ'])}${dice.pick([...'ABCDEFGHJKLMNPQRSTUVWXYZ'])}`;
  return Array.from({ length: 64 }, (_, index) => {
    // The first truck belongs to the owner and the driver with a test account.
    const owner = owners[index % 5 === 0 ? 0 : index % owners.length] ?? dice.pick(owners);
    // Trucks 15, 31, 47 and 63 have no driver, nor does a truck whose index lies past the end of
    // the drivers. The three driver fields are then null.
    const driver = index % 16 === 15 ? undefined : drivers[index];
    const registration = dice.whole(0, REGISTRATION_NAMES.length - 1);
    const [brand, model] = dice.pick(MODELS);
    const hasTrailer = index % 11 !== 10;
    // Trucks 12, 25, 38 and 51 are inactive.
    const isActive = index % 13 !== 12;
    return {
      id: seed.id('truck', index),
      registration_number: plate('D'),
      registration_name: REGISTRATION_NAMES[registration] ?? REGISTRATION_NAMES[0],
      registration_name_id: seed.id('registration name', registration),
      brand_id: seed.id(`brand ${brand}`, 0),
      brand_name: brand,
      truck_model: model,
      truck_value: dice.happens(0.1) ? null : dice.whole(90, 260) * 1_000_000,
      truck_description: dice.happens(0.2) ? 'Used for fuel-sensitive cargo only' : null,
      owner_id: owner.id,
      owner_display_name: owner.full_name,
      owner_phone_number: owner.phone_number,
      driver_id: driver?.id ?? null,
      driver_name: driver?.full_name ?? null,
      driver_phone_number: driver?.phone_number ?? null,
      trailer_id: hasTrailer ? seed.id('trailer', index) : null,
      trailer_registration_number: hasTrailer ? plate('E') : null,
      is_active: isActive,
      status: isActive ? 'active' : 'inactive',
      open_trip_count: 0,
      open_trip_number: null,
    };
  });
}
