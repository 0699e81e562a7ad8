/*
 * Describes requests for diesel on a route and seeds a few of them for open routes. A request
 * keeps its route, the approved and issued litres, and the orders placed for it. Seeding creates
 * only requests from drivers, and none of them has an order or an expense yet.
 */
import type { Route } from './routes';
import type { Seed } from './seed';

export interface DieselOrder {
  readonly id: string;
  readonly orderNumber: string;
  readonly date: string;
  readonly supplier_id: string;
  readonly supplierName: string;
  readonly fuelType: string;
  readonly litres: number;
  readonly unitPrice: number;
  readonly currency: 'TZS';
  readonly total: number;
  readonly fuelingLocation: string | null;
  readonly instructions: string | null;
  readonly stockOrderId: string;
}

export interface DieselRequest {
  readonly id: string;
  readonly origin: 'driver' | 'office';
  readonly route: Route;
  readonly requester: string;
  readonly reason: string;
  readonly suggestedLitres: number;
  readonly created_at: string;
  /**
   * The fields from here on can be changed, while those above are fixed. The array of orders can't
   * be replaced, but it can grow.
   */
  status: 'requested' | 'approved' | 'partially_issued' | 'issued' | 'rejected';
  approvedLitres: number | null;
  issuedLitres: number;
  readonly orders: DieselOrder[];
  /** The expense for the litres issued so far. */
  expense_id: string | null;
}

export const FUEL_TYPES = [
  { id: 'diesel', name: 'Diesel' },
  { id: 'diesel-50ppm', name: 'Diesel 50 ppm' },
] as const;

/** Requests from five drivers who are on the road. */
export function seedDieselRequests(seed: Seed, routes: readonly Route[]): DieselRequest[] {
  // A route without a driver's name is left out, because that name becomes the requester.
  const open = routes.filter(({ status, driver_name }) => status === 'open' && driver_name);
  // Indexes 0 to 2 still wait for approval. Index 3 suggests 120 + 3 * 40 = 240 litres and has all
  // 240 approved.
  return open.slice(0, 5).map((route, index) => ({
    id: seed.id('diesel request', index),
    origin: 'driver',
    route,
    requester: route.driver_name ?? '',
    reason: index % 2 ? 'Queue at the border' : 'Detour around the closed bridge',
    suggestedLitres: 120 + index * 40,
    created_at: seed.moment(seed.daysAgo(index), '06:40'),
    status: index < 3 ? 'requested' : 'approved',
    approvedLitres: index < 3 ? null : 120 + index * 40,
    issuedLitres: 0,
    orders: [],
    expense_id: null,
  }));
}
