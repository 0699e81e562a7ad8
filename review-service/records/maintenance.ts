/*
 * Creates the starting data for the workshop: tyres on vehicles and in stock, plus breakdowns and
 * shared locations taken from open routes. Ids and plates are copied from the trucks and routes
 * passed in, so those have to exist first. Services and service requests start out empty. The
 * lists can be extended in place although their properties are `readonly`, and the fields without
 * `readonly` are the ones that can be reassigned on a record.
 */
import type { Account } from './accounts';
import type { Route } from './routes';
import type { Seed } from './seed';
import type { Truck } from './trucks';

/**
 * A fitted tyre from the seeding has either a truck or a trailer, never both, and `vehicleNumber`
 * is the plate of that vehicle. For a tyre in stock, the position, both ids and the plate are
 * null.
 */
export interface Tyre {
  readonly id: string;
  readonly identifier: string;
  readonly brand: string;
  readonly size: string;
  condition: string;
  status: 'stock' | 'fitted' | 'disposed';
  position: string | null;
  truck_id: string | null;
  trailer_id: string | null;
  vehicleNumber: string | null;
}

export interface ServiceRecord {
  readonly id: string;
  status: 'draft' | 'submitted' | 'approved' | 'rejected' | 'posted';
  rejectReason: string | null;
  /** The fields of the service as they were sent. */
  body: Readonly<Record<string, unknown>>;
}

export interface BreakdownMessage {
  readonly id: string;
  readonly kind: string;
  readonly body: string;
  readonly senderName: string;
  readonly senderRole: string;
  readonly createdAt: string;
  readonly durationS: number | null;
  readonly sizeBytes: number | null;
}

/**
 * What was reported is `readonly`, while the status, the assignee, `doNotDrive` and the resolution
 * can change as the breakdown is handled. Photos and messages can still be added, because only the
 * reference to each list is fixed.
 */
export interface Breakdown {
  readonly id: string;
  readonly reference: string;
  readonly truck_id: string | null;
  readonly truckPlate: string;
  status: 'open' | 'assigned' | 'acknowledged' | 'awaiting_driver' | 'resolved';
  readonly driverName: string | null;
  readonly tripNumber: string | null;
  readonly categoryLabel: string;
  readonly description: string;
  readonly location: { readonly headline: string; readonly mapUrl: string } | null;
  readonly createdAt: string;
  readonly ageHours: number;
  assigneeName: string | null;
  doNotDrive: boolean;
  resolution: string | null;
  readonly voiceNoteName: string | null;
  readonly photos: { readonly name: string; readonly byteSize: number }[];
  readonly messages: BreakdownMessage[];
}

export interface ServiceJob {
  readonly id: string;
  readonly description: string;
  readonly urgency: string;
  step: 'requested' | 'assigned_in_progress' | 'work_completed' | 'driver_confirmed';
  readonly addedAfterSubmit: boolean;
}

/** Jobs that a driver wants done at the truck's next service. */
export interface ServiceRequest {
  readonly id: string;
  readonly reference: string;
  readonly driver_id: string;
  readonly driverName: string;
  readonly truck_id: string;
  readonly truckPlate: string;
  readonly createdAt: string;
  submittedAt: string | null;
  readonly jobs: ServiceJob[];
}

/** A location that a driver has shared once. */
export interface LocationShare {
  readonly id: string;
  readonly label: string;
  readonly driverName: string | null;
  readonly truck_id: string | null;
  readonly truckPlate: string;
  readonly trip_id: string | null;
  readonly tripNumber: string;
  readonly placeName: string;
  readonly landmark: string;
  readonly capturedAt: string;
  readonly mapUrl: string;
}

export interface Maintenance {
  readonly tyres: Tyre[];
  readonly services: ServiceRecord[];
  readonly breakdowns: Breakdown[];
  readonly serviceRequests: ServiceRequest[];
  readonly shares: LocationShare[];
}

/**
 * The order matters: the seeding fills the first nine places of a truck and the first five of a
 * trailer. That leaves "R2-RO" and "A3-R" without a tyre.
 */
const TRUCK_POSITIONS = ['FL', 'FR', 'R1-LO', 'R1-LI', 'R1-RI', 'R1-RO', 'R2-LO', 'R2-LI', 'R2-RI', 'R2-RO'];
const TRAILER_POSITIONS = ['A1-L', 'A1-R', 'A2-L', 'A2-R', 'A3-L', 'A3-R'];
const BRANDS = ['Simba', 'Kilima', 'Barabara'];

export function seedMaintenance(
  seed: Seed,
  trucks: readonly Truck[],
  routes: readonly Route[],
  drivers: readonly Account[],
): Maintenance {
  const dice = seed.dice('tyre');
  // `place` is spread last, so it overrides the defaults, as the stock tyres do with their status
  // and condition. The size depends on `trailer_id` alone, so tyres in stock get the truck size.
  const tyre = (number: number, place: Partial<Tyre>): Tyre => ({
    id: seed.id('tyre', number),
    identifier: `TY-${10_000 + number}`,
    brand: dice.pick(BRANDS),
    size: place.trailer_id ? '385/65R22.5' : '315/80R22.5',
    condition: 'used',
    status: 'fitted',
    position: null,
    truck_id: null,
    trailer_id: null,
    vehicleNumber: null,
    ...place,
  });
  // Each truck has a block of 20 numbers: the truck's tyres start at 0 and the trailer's at 10.
  // The third trailer tyre of the fourth truck is 3 * 20 + 10 + 2 = 72, so its identifier is
  // "TY-10072". More than 10 tyres on either vehicle would make ids collide. A truck without a
  // trailer only gets its own tyres.
  const fitted = trucks.slice(0, 20).flatMap((truck, index) => [
    ...TRUCK_POSITIONS.slice(0, 9).map((position, place) =>
      tyre(index * 20 + place, { position, truck_id: truck.id, vehicleNumber: truck.registration_number }),
    ),
    ...(truck.trailer_id ? TRAILER_POSITIONS.slice(0, 5) : []).map((position, place) =>
      tyre(index * 20 + 10 + place, {
        position,
        trailer_id: truck.trailer_id,
        vehicleNumber: truck.trailer_registration_number,
      }),
    ),
  ]);
  // The fitted tyres of 20 trucks end at 19 * 20 + 10 + 4 = 394, so numbers from 900 can't clash
  // with them.
  const inStock = Array.from({ length: 12 }, (_, place) => tyre(900 + place, { status: 'stock', condition: 'new' }));
  // The first three open routes get a breakdown and the next two a shared location, so no route
  // has both. With fewer open routes, the lists are simply shorter.
  const onTheRoad = routes.filter(({ status }) => status === 'open');
  // The lists of labels and descriptions have three entries, as many as there are breakdowns at
  // most, so their fallbacks aren't reached. A route with an empty driver name takes the first
  // driver's first name, or null if there are no drivers.
  return {
    tyres: [...fitted, ...inStock],
    services: [],
    breakdowns: onTheRoad.slice(0, 3).map((route, index) => ({
      id: seed.id('breakdown', index),
      reference: `BRK-${101 + index}`,
      truck_id: route.truck_id,
      truckPlate: route.truck_registration_number,
      status: 'open',
      driverName: route.driver_name || drivers[0]?.first_name || null,
      tripNumber: String(route.trip_number),
      categoryLabel: ['Tyre', 'Engine', 'Brakes'][index] ?? 'Other',
      description: ['A rear tyre has burst.', 'The engine runs hot uphill.', 'The trailer brakes drag.'][index] ?? '',
      location: { headline: `Near ${route.final_location}`, mapUrl: 'https://maps.example/?q=-6.8,39.2' },
      createdAt: `${seed.daysAgo(1)}T09:15:00+03:00`,
      ageHours: 2 + index * 5,
      assigneeName: null,
      doNotDrive: false,
      resolution: null,
      voiceNoteName: null,
      photos: [],
      messages: [],
    })),
    serviceRequests: [],
    shares: onTheRoad.slice(3, 5).map((route, index) => ({
      id: seed.id('location share', index),
      label: 'Location shared',
      driverName: route.driver_name,
      truck_id: route.truck_id,
      truckPlate: route.truck_registration_number,
      trip_id: route.trip_id,
      tripNumber: String(route.trip_number),
      landmark: '',
      placeName: `Weighbridge before ${route.final_location}`,
      capturedAt: `${seed.daysAgo(1)}T09:15:00+03:00`,
      mapUrl: 'https://maps.example/?q=-7.1,36.9',
    })),
  };
}
