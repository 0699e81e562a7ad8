/*
 * Generates the trips of the trucks in two passes. The first walks each truck's time from the
 * start of the history towards today and notes bare legs; the second turns each leg into a full
 * route, deriving stage, position and dates from how much of its time has passed. Finally the
 * trucks are marked with their open trips and the routes are sorted. Both passes share one dice
 * stream, so an added roll changes everything after it.
 */
import { CORRIDORS, type Corridor } from './corridors';
import type { Customer } from './customers';
import type { Dice, Seed } from './seed';
import type { Truck } from './trucks';

type Stage = 'Loading' | 'Departure' | 'Border' | 'Arrive' | 'Offloading';

/** One leg of a trip, there or back. */
export interface Route {
  readonly id: string;
  readonly route_number: string;
  readonly route_name: string;
  readonly route_type: 'going' | 'return' | 'service';
  readonly initial_location: string;
  readonly final_location: string;
  readonly status: 'not_started' | 'open' | 'closed' | 'failed';
  readonly current_stage: string;
  readonly border_name: string | null;
  readonly current_position: string | null;
  /** The day of the last reported position. */
  readonly tracking_date: string | null;
  readonly start_date: string;
  readonly end_date: string | null;
  readonly trip_id: string;
  readonly trip_number: string;
  readonly truck_id: string;
  readonly truck_registration_number: string;
  readonly registration_name: string;
  readonly trailer_registration_number: string | null;
  readonly driver_name: string | null;
  readonly driver_phone_number: string | null;
  readonly customer_id: string;
  readonly customer_name: string;
  readonly tracking_summary: TrackingSummary;
  /**
   * The only field that can be written after seeding; it starts as null.
   */
  invoice_number: string | null;
}

/** The tracking dates of a route. The misspelt keys are the company's server's own. */
interface TrackingSummary {
  readonly route: string;
  readonly driver_name: string | null;
  readonly driver_phone: string | null;
  readonly current_location: string | null;
  readonly loading_date: string | null;
  readonly depature_date: string | null;
  readonly arrive_date: string | null;
  readonly offloading_date: string | null;
  readonly border_dates: string | null;
  readonly iddle_time_depart: number;
  readonly iddle_time_offloading: number;
}

/** For routes that haven't started. */
export const NOTHING_TRACKED: Pick<Route, 'current_position' | 'tracking_date' | 'tracking_summary'> = {
  current_position: null,
  tracking_date: null,
  tracking_summary: {
    route: '',
    driver_name: null,
    driver_phone: null,
    current_location: null,
    loading_date: null,
    depature_date: null,
    arrive_date: null,
    offloading_date: null,
    border_dates: null,
    iddle_time_depart: 0,
    iddle_time_offloading: 0,
  },
};

/** How many days of trips to generate. */
const HISTORY_DAYS = 80;
const STOPS = ['Chalinze', 'Morogoro', 'Dodoma', 'Iringa', 'Makambako', 'Mbeya'] as const;

/**
 * The little that the first pass decides about a leg. Everything else in a route is worked out
 * from it by describeLeg.
 */
interface Leg {
  readonly truck: Truck;
  readonly corridor: Corridor;
  readonly customer: Customer;
  readonly tripNumber: number;
  readonly type: Route['route_type'];
  /** How many days ago the leg began. */
  readonly begun: number;
}

/** Generates trips for every truck that has a driver. Each truck's last leg is still open. */
export function seedRoutes(seed: Seed, trucks: readonly Truck[], customers: readonly Customer[]): Route[] {
  const dice = seed.dice('route');
  const active = customers.filter(({ status }) => status === 'active');
  const legs: Leg[] = [];
  let tripNumber = 1_040;
  for (const truck of trucks) {
    // Skipped trucks get no legs, but markTrucksOnTrip still resets their open trip fields.
    if (!truck.is_active || !truck.driver_id) continue;
    let begun = HISTORY_DAYS - dice.whole(0, 14);
    while (begun > 0) {
      // Runs on across trucks, so the first trip is 1041. Both legs of a trip share the number and
      // become 1041-1 and 1041-2.
      tripNumber += 1;
      const corridor = dice.pick(CORRIDORS);
      const shared = { truck, corridor, tripNumber };
      legs.push({ ...shared, type: 'going', begun, customer: dice.pick(active) });
      // Moves to the day on which the outward leg ends, which is also when a return leg begins. At
      // zero or below that day isn't past yet, so there is no return.
      begun -= corridor.days;
      if (begun > 0 && dice.happens(corridor.wayBack.share)) {
        legs.push({ ...shared, type: 'return', begun, customer: dice.pick(active) });
      }
      // Subtracts the way back even if the truck had no cargo for it. With a 10-day corridor, a
      // trip begun 70 days ago gets there at 60, is back at 50, and the next one begins 49 to 45
      // days ago.
      begun -= corridor.days + dice.whole(1, 5);
    }
  }
  // Every ninth leg belongs to the customer with a test account, so that some cargo is always on the road.
  const [first] = active;
  // The index is taken before sorting and becomes part of the route's id. Legs 0, 9, 18 and so on
  // get the first active customer through a copy, after the dice have already picked one, so the
  // swap doesn't disturb later rolls.
  const routes = legs.map((leg, index) =>
    describeLeg(seed, dice, first && index % 9 === 0 ? { ...leg, customer: first } : leg, index),
  );
  markTrucksOnTrip(trucks, routes);
  return routes.sort((a, b) => b.start_date.localeCompare(a.start_date));
}

function describeLeg(seed: Seed, dice: Dice, leg: Leg, index: number): Route {
  const { truck, corridor, customer, begun } = leg;
  const [from, to] = leg.type === 'going' ? [corridor.from, corridor.to] : [corridor.to, corridor.from];
  // Negative while the leg still has days to go. Exactly 0 means that it is due today, and it
  // still counts as open.
  const ended = begun - corridor.days;
  const isOpen = ended <= 0;
  // Null for days in the future.
  const dayOf = (progress: number) => {
    // The sign is checked before rounding. For a 10-day leg begun 4 days ago, progress 0.15 gives
    // 2.5 and so 3 days ago, while 0.5 gives -1 and therefore null.
    const daysAgo = begun - corridor.days * progress;
    return daysAgo >= 0 ? seed.daysAgo(Math.round(daysAgo)) : null;
  };
  // Passes 1 for closed legs, which therefore end up as Offloading.
  const stage = stageAt(begun / corridor.days, corridor.border);
  // The whole table is built before the lookup, so a stop is rolled for every leg, whatever its
  // stage. A null border is never looked up, since stageAt returns Border only if there is one.
  const place = { Loading: from, Departure: dice.pick(STOPS), Border: corridor.border, Arrive: to, Offloading: to }[
    stage
  ];
  return {
    id: seed.id('route', index),
    route_number: `${leg.tripNumber}-${leg.type === 'going' ? 1 : 2}`,
    route_name: `${from} - ${to}`,
    route_type: leg.type,
    initial_location: from,
    final_location: to,
    status: isOpen ? 'open' : 'closed',
    current_stage: stage,
    border_name: corridor.border,
    current_position: dice.happens(0.06) ? null : place,
    tracking_date: isOpen ? seed.daysAgo(dice.pick([0, 0, 0, 1, 2])) : seed.daysAgo(ended),
    start_date: seed.daysAgo(begun),
    end_date: isOpen ? null : seed.daysAgo(ended),
    trip_id: seed.id('trip', leg.tripNumber),
    trip_number: String(leg.tripNumber),
    truck_id: truck.id,
    truck_registration_number: truck.registration_number,
    registration_name: truck.registration_name,
    trailer_registration_number: truck.trailer_registration_number,
    driver_name: truck.driver_name,
    driver_phone_number: truck.driver_phone_number,
    customer_id: customer.id,
    customer_name: customer.customer_name,
    tracking_summary: {
      route: [from, corridor.border, to].filter(Boolean).join('-'),
      driver_name: truck.driver_name,
      driver_phone: truck.driver_phone_number,
      current_location: place,
      loading_date: dayOf(0),
      depature_date: dayOf(0.15),
      arrive_date: dayOf(0.85),
      offloading_date: dayOf(0.95),
      border_dates: borderDates(corridor.border, dayOf(0.5), dayOf(0.7)),
      iddle_time_depart: dice.pick([0, 0, 0, 1, 4]),
      iddle_time_offloading: dice.pick([0, 0, 1, 3]),
    },
    invoice_number: null,
  };
}

/**
 * Returns null until the border is reached. A 10-day leg begun 6 days ago has arrived there but
 * not left, so only the arrival is written.
 */
function borderDates(border: string | null, arrived: string | null, departed: string | null): string | null {
  if (!border || !arrived) return null;
  return `${border} arrive ${arrived}${departed ? ` depart ${departed}` : ''}`;
}

/**
 * The limits match the fractions that describeLeg passes to dayOf, so a stage and its dates agree;
 * change them together. Without a border, Departure lasts until 0.85.
 */
function stageAt(progress: number, border: string | null): Stage {
  if (progress < 0.15) return 'Loading';
  if (progress < 0.5) return 'Departure';
  if (progress < 0.85) return border ? 'Border' : 'Departure';
  return progress < 0.95 ? 'Arrive' : 'Offloading';
}

/**
 * Writes to the trucks it is given. A truck has at most one open leg, because generation stops
 * once a leg reaches today, so the first match is enough.
 */
function markTrucksOnTrip(trucks: readonly Truck[], routes: readonly Route[]): void {
  for (const truck of trucks) {
    const open = routes.find((route) => route.truck_id === truck.id && route.status === 'open');
    truck.open_trip_count = open ? 1 : 0;
    truck.open_trip_number = open?.trip_number ?? null;
  }
}
