import type { HrEmployee } from './hrStaff';
import type { Route } from './routes';
import type { Seed } from './seed';
import type { Supplier } from './suppliers';
import type { Truck } from './trucks';

export interface MileagePayment {
  readonly amount: number;
  readonly paidOn: string;
  readonly reference: string;
}

/** A rejected request. The driver can send a new one. */
interface Refusal {
  readonly id: string;
  readonly reason: string;
}

/** A stage of a trip for which the driver gets an allowance. It also holds the driver's request for the money. */
export interface MileageStage {
  readonly id: string;
  readonly employeeId: string;
  readonly truck: Truck;
  readonly tripNumber: string;
  readonly routeName: string;
  readonly name: string;
  readonly location: string;
  readonly amount: number;
  /** "waiting" means that the truck hasn't reached this stage yet. */
  status: 'waiting' | 'eligible' | 'requested' | 'approved' | 'rejected' | 'paid';
  supplierId: string;
  readonly payments: MileagePayment[];
  readonly refusals: Refusal[];
}

const STAGES = [
  ['Departure mileage', 'Dar es Salaam', 0.5],
  ['Border mileage', 'Tunduma', 0.3],
  ['Return mileage', 'Chalinze', 0.2],
] as const;

interface Roads {
  readonly employees: readonly HrEmployee[];
  readonly trucks: readonly Truck[];
  readonly routes: readonly Route[];
  readonly suppliers: readonly Supplier[];
}

/**
 * For drivers with a test account, the first stage is paid, the second can be requested, and the third isn't reached
 * yet.
 */
export function seedMileage(seed: Seed, { employees, trucks, routes, suppliers }: Roads): MileageStage[] {
  const dice = seed.dice('mileage');
  const payer = suppliers[0]?.id ?? '';
  // The test user who is both a driver and office staff drives the second truck.
  const standIn = employees.find(({ user_id, job_title, truckId }) => user_id && job_title === 'Driver' && !truckId);
  return trucks.flatMap((truck, at) => {
    const employee = (at === 1 && standIn) || employees.find(({ truckId }) => truckId === truck.id);
    const route = routes.find(({ truck_id }) => truck_id === truck.id);
    if (!employee || !route) return [];
    const total = dice.whole(6, 14) * 50_000;
    const signsIn = employee.user_id !== null;
    const reached = signsIn ? 1 : dice.whole(0, 2);
    return STAGES.map(([name, location, share], index): MileageStage => {
      const amount = total * share;
      const isPaid = index < reached;
      const now = signsIn ? 'eligible' : dice.pick(['requested', 'approved', 'approved'] as const);
      return {
        id: seed.id('mileage stage', at * STAGES.length + index),
        employeeId: employee.id,
        truck,
        tripNumber: route.trip_number,
        routeName: route.route_name,
        name,
        location,
        amount,
        status: isPaid ? 'paid' : index === reached ? now : 'waiting',
        supplierId: payer,
        refusals: [],
        payments: isPaid ? [{ amount, paidOn: seed.daysAgo(4), reference: `MIL-${1000 + at * 3 + index}` }] : [],
      };
    });
  });
}

export function outstandingOf({ amount, payments }: MileageStage): number {
  return amount - payments.reduce((sum, payment) => sum + payment.amount, 0);
}
