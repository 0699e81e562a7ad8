/*
 * Derives trailer records from the trucks that carry a trailer id, so both lists share the same
 * trailer ids, plates and owners. Such a truck yields one trailer that copies its owner,
 * registration and status, while brand, model and value are drawn from dice. An inactive truck
 * still has its trailer in the result, only without an assignment.
 */
import { TRAILER_BRANDS } from './pickLists';
import type { Seed } from './seed';
import type { Truck } from './trucks';

export interface Trailer {
  readonly id: string;
  readonly registration_number: string | null;
  readonly brand_id: string;
  readonly brand_name: string;
  readonly trailer_model: string;
  readonly trailer_value: number;
  readonly owner_id: string;
  readonly owner_name: string;
  readonly registration_name: string;
  readonly registration_name_id: string;
  readonly assigned_truck_id: string | null;
  readonly assigned_truck: string | null;
  readonly is_assigned: boolean;
  readonly status: 'active' | 'inactive';
}

const MODELS = ['Flatbed 3 axles', 'Skeletal 40 ft', 'Side tipper', 'Tanker 38,000 l'];

/** The trucks' trailers. Trailers of trucks that are out of service aren't attached to any truck. */
export function seedTrailers(seed: Seed, trucks: readonly Truck[]): Trailer[] {
  const dice = seed.dice('trailer');
  return trucks.flatMap((truck) => {
    // The empty array makes flatMap drop the truck. With the 64 seeded trucks, five of which have
    // no trailer, 59 records remain.
    if (!truck.trailer_id) return [];
    const [brand] = dice.pick(TRAILER_BRANDS);
    return {
      id: truck.trailer_id,
      registration_number: truck.trailer_registration_number,
      brand_id: seed.id(`brand ${brand}`, 0),
      brand_name: brand,
      trailer_model: dice.pick(MODELS),
      trailer_value: dice.whole(25, 70) * 1_000_000,
      owner_id: truck.owner_id,
      owner_name: truck.owner_display_name,
      registration_name: truck.registration_name,
      registration_name_id: truck.registration_name_id,
      assigned_truck_id: truck.is_active ? truck.id : null,
      assigned_truck: truck.is_active ? truck.registration_number : null,
      is_assigned: truck.is_active,
      status: truck.status,
    };
  });
}
