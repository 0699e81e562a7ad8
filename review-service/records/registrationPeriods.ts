/*
 * Gives each truck its current registration period and, for some, an earlier one under another
 * name. Both are built from one base object, so the truck and its registration number stay the
 * same while name and dates differ.
 */
import type { Seed } from './seed';
import { REGISTRATION_NAMES, type Truck } from './trucks';

/** The period in which a truck had a registration name. `effective_to` is null for the current one. */
export interface RegistrationPeriod {
  readonly id: string;
  readonly truck_id: string;
  readonly registration_number: string;
  readonly registration_name: string;
  readonly registration_name_id: string;
  readonly effective_from: string;
  readonly effective_to: string | null;
}

/** Every eighth truck got its current name three weeks ago. */
export function seedRegistrationPeriods(seed: Seed, trucks: readonly Truck[]): RegistrationPeriod[] {
  return trucks.flatMap((truck, index) => {
    const { id, registration_number, registration_name, registration_name_id } = truck;
    const current = {
      id: seed.id('registration period', index),
      truck_id: id,
      registration_number,
      registration_name,
      registration_name_id,
      effective_from: seed.daysAgo(700),
      effective_to: null,
    };
    // Picks the trucks at positions 3, 11, 19 and so on.
    if (index % 8 !== 3) return [current];
    // This is position 0, or 1 if the truck already has the first name. The position also rebuilds
    // the id that the pick lists give that name, so both must use the same kind and index.
    const earlier = REGISTRATION_NAMES.findIndex((name) => name !== registration_name);
    // The earlier period ends 22 days ago and the current one starts 21 days ago, so they neither
    // overlap nor leave a gap.
    return [
      { ...current, effective_from: seed.daysAgo(21) },
      {
        ...current,
        id: seed.id('earlier registration period', index),
        registration_name: REGISTRATION_NAMES[earlier] ?? registration_name,
        registration_name_id: seed.id('registration name', earlier),
        effective_to: seed.daysAgo(22),
      },
    ];
  });
}
