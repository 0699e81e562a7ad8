/*
 * Builds the starting data of the allocation board and one cargo job from the seeded trucks and
 * routes. Each of the first 60 trucks gets a card, whose lane depends on whether the truck has an
 * open route and on its position in the list. The cards go into a map by truck id, and the job
 * takes its customer from the first route.
 */
import type { Route } from './routes';
import type { Seed } from './seed';
import type { Truck } from './trucks';

/** A truck's card on the allocation board, with the field names that the app receives. */
export interface TruckAllocation {
  lane: 'waiting_allocation' | 'waiting_loading' | 'loaded' | 'in_service';
  customerId: string;
  customerName: string;
  pickup: string;
  destination: string;
  tripId: string;
  routeId: string;
  tripNumber: string;
  routeNumber: string;
  /**
   * The list can't be replaced, but entries can be added to it.
   */
  readonly allocationHistory: object[];
  pdf: { readonly name: string; readonly version: string; readonly bytes: Uint8Array } | null;
}

/** A customer's cargo job with its prices and subcontracts, with the field names that the app receives. */
export interface CargoJobRecord {
  readonly id: string;
  readonly jobNumber: string;
  readonly customerName: string;
  readonly contractingRegistrationName: string;
  readonly cargo: string;
  readonly pickup: string;
  readonly destination: string;
  readonly unit: string;
  readonly currency: string;
  readonly quantity: number;
  readonly charges: { readonly amount: number }[];
  readonly subcontracts: (Readonly<Record<string, unknown>> & { readonly id: string; readonly amount: number })[];
  readonly links: object[];
  readonly events: { readonly action: string; readonly notes: string }[];
}

export interface Boards {
  /** Keyed by truck id. */
  readonly allocations: Map<string, TruckAllocation>;
  readonly cargoJobs: CargoJobRecord[];
}

export function seedBoards(seed: Seed, trucks: readonly Truck[], routes: readonly Route[]): Boards {
  const allocations = trucks.slice(0, 60).map((truck, index): [string, TruckAllocation] => {
    // An open route has to belong to this truck, and it takes priority over a route held by
    // position.
    const open = routes.find(({ truck_id, status }) => truck_id === truck.id && status === 'open');
    // A held route supplies only the customer and the places. The trip and route ids on the card
    // stay empty.
    const held = index % 3 === 0 ? routes[index] : undefined;
    const route = open ?? held;
    // Counting from 0, truck 3 is "loaded" with an open route and truck 4 is "in_service". Without
    // one, truck 3 is "waiting_loading" if there is a route at position 3, and truck 4 is
    // "waiting_allocation".
    return [
      truck.id,
      {
        lane: open ? (index % 2 === 0 ? 'in_service' : 'loaded') : held ? 'waiting_loading' : 'waiting_allocation',
        customerId: route?.customer_id ?? '',
        customerName: route?.customer_name ?? '',
        pickup: route?.initial_location ?? '',
        destination: route?.final_location ?? '',
        tripId: open?.trip_id ?? '',
        routeId: open?.id ?? '',
        tripNumber: open?.trip_number ?? '',
        routeNumber: open?.route_number ?? '',
        allocationHistory: [],
        pdf: null,
      },
    ];
  });
  // If there are no routes, the job's customer and registration names are empty.
  const [first] = routes;
  const job: CargoJobRecord = {
    id: seed.id('cargo job', 0),
    jobNumber: 'CJ-0001',
    customerName: first?.customer_name ?? '',
    contractingRegistrationName: first?.registration_name ?? '',
    cargo: 'Copper cathodes',
    pickup: 'Kolwezi',
    destination: 'Dar es Salaam',
    unit: 't',
    currency: 'TZS',
    quantity: 300,
    charges: [{ amount: 90_000_000 }],
    subcontracts: [],
    links: [],
    events: [{ action: 'created', notes: 'Agreed by phone' }],
  };
  return { allocations: new Map(allocations), cargoJobs: [job] };
}
