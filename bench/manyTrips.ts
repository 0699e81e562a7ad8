import type { Records } from '../review-service/records/records';

const LEGS = ['going', 'return', 'going'] as const;

/** Replaces all routes, expenses and invoices. Each of the `trips` trips has three routes, each with an invoice. */
export function addTrips({ routes, expenses, invoices }: Records, trips: number, expensesPerTrip: number): void {
  const known = { routes: [...routes], expenses: [...expenses], invoices: [...invoices] };
  routes.length = 0;
  expenses.length = 0;
  invoices.length = 0;
  for (let trip = 0; trip < trips; trip += 1) {
    const [first] = known.routes.slice(trip % known.routes.length);
    if (!first) return;
    const ofTrip = { trip_id: idOf('aaaa', trip), trip_number: String(10_000 + trip), truck_id: first.truck_id };
    const legs = LEGS.map((route_type, leg) => ({ ...first, ...ofTrip, route_type, id: idOf('bbbb', trip * 3 + leg) }));
    routes.push(...legs);
    for (let number = 0; number < expensesPerTrip; number += 1) {
      const [expense] = known.expenses.slice((trip + number) % known.expenses.length);
      const route_id = legs[number % legs.length]?.id ?? null;
      if (expense)
        expenses.push({ ...expense, ...ofTrip, route_id, id: idOf('cccc', trip * expensesPerTrip + number) });
    }
    for (const [leg, { id }] of legs.entries()) {
      const [invoice] = known.invoices.slice((trip + leg) % known.invoices.length);
      if (invoice) invoices.push({ ...invoice, route_id: id, id: idOf('dddd', trip * 3 + leg) });
    }
  }
}

function idOf(kind: string, number: number): string {
  return `0b6f2d9c-${kind}-4c3e-9d5e-${String(number).padStart(12, '0')}`;
}
