/*
 * Sorts customers into those with late cargo and those without, judged by the age of their open
 * routes. Routes are first summed up per customer, and both the chat answer and the general advice
 * build their lines from these sums. The day is passed in as an argument, so all ages within one
 * answer refer to the same day.
 */
import { businessDay } from '@/core/time/businessTime';

import { loadOpenRoutes } from '../reading/companyLists';
import { countTrips, DELAY_DAYS, type RouteFacts, routeAgeDays } from '../reading/routeFacts';

interface CustomerCargo {
  readonly customer: string;
  readonly open: number;
  readonly late: number;
  /** Days since the customer's oldest open route began. */
  readonly age: number;
  readonly oldest: string;
}

function cargoOfCustomers(routes: readonly RouteFacts[], today: string): readonly CustomerCargo[] {
  const customers = new Map<string, CustomerCargo>();
  for (const { customer } of routes) {
    // The first route of a customer already sums up all of that customer's routes, so later ones
    // are skipped. Routes without a customer share one entry, shown as "Customer".
    if (customers.has(customer)) continue;
    const own = routes.filter((route) => route.customer === customer);
    const ages = own.map((route) => routeAgeDays(route, today));
    const age = Math.max(...ages);
    // `ages` runs parallel to `own`, so an index into one is valid for the other, here and in the
    // count of late trips below. Ages of 9, 12 and 12 select the third route.
    const oldest = own[ages.lastIndexOf(age)];
    customers.set(customer, {
      customer: customer || 'Customer',
      open: countTrips(own),
      late: countTrips(own.filter((_, place) => (ages[place] ?? 0) >= DELAY_DAYS)),
      age,
      oldest: `${oldest?.truck || 'Truck'} → ${oldest?.to || 'destination'}, siku ${age}`,
    });
  }
  return [...customers.values()];
}

/** Customers with late cargo, the longest delay first. */
export function lateCargoLines(routes: readonly RouteFacts[], today: string): readonly string[] {
  // The list isn't shortened here; callers cut it to the length they show.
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
  // There are two reasons for an empty list: each customer has something late, or there are no
  // open routes. `anyLate` tells them apart.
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
