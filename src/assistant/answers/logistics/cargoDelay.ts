import { businessDay } from '@/core/time/businessTime';

import { loadOpenRoutes } from '../reading/companyLists';
import { DELAY_DAYS, type RouteFacts, routeAgeDays } from '../reading/routeFacts';

interface CustomerCargo {
  readonly customer: string;
  readonly open: number;
  readonly late: number;
  /** Of the route that has been open longest. */
  readonly age: number;
  readonly oldest: string;
}

function cargoOfCustomers(routes: readonly RouteFacts[], today: string): readonly CustomerCargo[] {
  const customers = new Map<string, CustomerCargo>();
  for (const route of routes) {
    const customer = route.customer || 'Customer';
    const age = routeAgeDays(route, today);
    const before = customers.get(customer) ?? { customer, open: 0, late: 0, age: 0, oldest: '' };
    const sample = { age, oldest: `${route.truck || 'Truck'} → ${route.to || 'destination'}, siku ${age}` };
    customers.set(customer, {
      ...before,
      ...(age >= before.age && sample),
      open: before.open + 1,
      late: before.late + (age >= DELAY_DAYS ? 1 : 0),
    });
  }
  return [...customers.values()];
}

/** Whose cargo has been on the road for long, the longest first. */
export function lateCargoLines(routes: readonly RouteFacts[], today: string): readonly string[] {
  return cargoOfCustomers(routes, today)
    .filter(({ late }) => late > 0)
    .sort((a, b) => b.age - a.age)
    .map(
      ({ customer, late, oldest }) =>
        `• ${customer} amechelewa: safari ${late} zimekaa siku ${DELAY_DAYS}+. Ndefu zaidi ${oldest}.`,
    );
}

export async function answerCustomerCargoDelay(token: string): Promise<string> {
  const [today, routes] = [businessDay(), await loadOpenRoutes(token)];
  const late = lateCargoLines(routes, today);
  const onTime = cargoOfCustomers(routes, today)
    .filter((cargo) => cargo.late === 0)
    .sort((a, b) => b.open - a.open);
  return [
    'Mizigo ya wateja (safari zilizo wazi):',
    '',
    ...(late.length > 0
      ? ['Wamechelewa:', ...late.slice(0, 5), 'Ushauri: wasiliana na mteja na dereva, kisha panga lori ijayo mapema.']
      : [`Hakuna mteja mwenye mizigo iliyokaa zaidi ya siku ${DELAY_DAYS}.`]),
    '',
    ...bestLines(onTime, late.length > 0),
  ].join('\n');
}

function bestLines(onTime: readonly CustomerCargo[], anyLate: boolean): readonly string[] {
  if (onTime.length > 0) {
    return [
      'Bora — hakuna delay:',
      ...onTime.slice(0, 4).map(({ customer, open }) => `• ${customer} ndiye bora: safari ${open}, hakuna delay.`),
      'Hawa wanaenda vizuri. Waweke kwanza ukiwa na lori tayari.',
    ];
  }
  return [
    anyLate
      ? 'Kila mteja mwenye safari wazi ana angalau safari moja iliyokaa. Hakuna mteja bila delay kwa sasa.'
      : 'Hakuna safari wazi ya kupima delay.',
  ];
}
