/** A driver's request for money for waiting: longer than the free days at a place, or for cargo. */
export interface WaitRequest {
  readonly id: string;
  readonly kind: 'overstay' | 'loading-wait';
  readonly driverId: string;
  readonly locationId: string;
  readonly from: string;
  readonly to: string;
  readonly days: number;
  readonly amount: number;
  readonly destination: { readonly code: string; readonly account: string };
  status: 'requested' | 'approved' | 'rejected' | 'paid';
}

/** Places where drivers get an allowance for waiting, with the amount per day. */
export const WAIT_PLACES = [
  { id: 'tunduma-border', name: 'Tunduma border', freeDays: 2, dailyRate: 30_000 },
  { id: 'dar-es-salaam-port', name: 'Dar es Salaam port', freeDays: 3, dailyRate: 25_000 },
] as const;
