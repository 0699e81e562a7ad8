import type { Records } from '../review-service/records/records';

/** Replaces all trucks and routes. Each truck has its own plate and an open route for the customer who can sign in. */
export function fillFleet({ trucks, routes, customers: [customer] }: Records, count: number): void {
  const [known, open] = [[...trucks], routes.filter(({ status }) => status === 'open')];
  trucks.length = 0;
  routes.length = 0;
  for (let number = 0; number < count; number += 1) {
    const truck = known[number % known.length];
    const route = open[number % open.length];
    if (!truck || !route || !customer) return;
    const plate = `T ${100 + (number % 900)} D${String.fromCharCode(65 + Math.floor(number / 900))}X`;
    const id = idOf('aaaa', number);
    trucks.push({ ...truck, id, registration_number: plate });
    routes.push({
      ...route,
      id,
      truck_id: id,
      truck_registration_number: plate,
      trip_number: String(10_000 + number),
      customer_id: customer.id,
    });
  }
}

/** Replaces all trucks and routes. Each truck has one open route and several closed ones. */
export function fillRoads({ trucks, routes }: Records, truckCount: number, routeCount: number): void {
  const [known, open] = [[...trucks], routes.filter(({ status }) => status === 'open')];
  trucks.length = 0;
  for (let number = 0; number < truckCount; number += 1) {
    const truck = known[number % known.length];
    if (truck) trucks.push({ ...truck, id: idOf('aaaa', number), registration_number: `T ${100 + number} DXZ` });
  }
  routes.length = 0;
  for (let number = 0; number < routeCount; number += 1) {
    const route = open[number % open.length];
    const truck = trucks[number % truckCount];
    if (!route || !truck) return;
    const status = number < truckCount ? 'open' : 'closed';
    const { id: truck_id, registration_number: truck_registration_number } = truck;
    routes.push({ ...route, id: idOf('bbbb', number), truck_id, truck_registration_number, status });
  }
}

export function idOf(kind: string, number: number): string {
  return `0b6f2d9c-${kind}-4c3e-9d5e-${String(number).padStart(12, '0')}`;
}
