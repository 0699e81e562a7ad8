import { fieldText } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { businessDay } from '@/core/time/businessTime';
import { readTruckList } from '@/records/trucks/truckList';

import type { AskedRecords } from '../../requests/assistantAction';
import { isBorderText } from '../logistics/places';
import { firstLines } from '../reading/answerTexts';
import { loadAllRoutes, loadOpenRoutes } from '../reading/companyLists';
import { normPlate, plateMatches } from '../reading/plates';
import { DELAY_DAYS, isCompletedRoute, type RouteFacts, routeAgeDays } from '../reading/routeFacts';
import { isNamed, isWithin, rowsBehind, scopeOf, type TellRecords } from './recordsAnswer';

const MOST = 10;

/** What a state is called in the reply, and which open trips are in it. */
const STATES: Readonly<Record<string, readonly [name: string, isIn: (route: RouteFacts, today: string) => boolean]>> = {
  late: ['zilizochelewa', (route, today) => routeAgeDays(route, today) >= DELAY_DAYS],
  loading: ['zinazopakia', ({ stage }) => /^loading/i.test(stage)],
  offloading: ['zinazoshusha', ({ stage }) => /^off-?loading/i.test(stage)],
  atBorder: ['mpakani', ({ stage, position }) => /^border/i.test(stage) || isBorderText(position) !== undefined],
};

function isAbout(route: RouteFacts, asked: AskedRecords, ownPlates: ReadonlySet<string> | null): boolean {
  const places = asked.names.filter(({ kind }) => kind === 'place').map(({ name }) => name.toLowerCase());
  // Trucks are where they are; trips go to places, too.
  const { says } = asked;
  const at = says.includes('goingTo')
    ? [route.to]
    : says.includes('comingFrom')
      ? [route.from]
      : says.includes('trucks')
        ? [route.position]
        : [route.position, route.from, route.to];
  return (
    isNamed(asked, 'customer', route.customer, route.customerId) &&
    isNamed(asked, 'driver', route.driver) &&
    (!asked.plate || plateMatches(normPlate(asked.plate), route.plate)) &&
    (!ownPlates || ownPlates.has(route.plate)) &&
    places.every((place) => at.some((each) => each.toLowerCase().includes(place)))
  );
}

async function platesOfOwner(token: string, asked: AskedRecords): Promise<ReadonlySet<string> | null> {
  if (!asked.names.some(({ kind }) => kind === 'owner')) return null;
  const trucks = (await readTruckList(token)).filter((truck) =>
    isNamed(asked, 'owner', fieldText(truck.owner_display_name), fieldText(truck.owner_id)),
  );
  return new Set(trucks.map(({ registration_number }) => normPlate(registration_number)));
}

/** The trips that are open, or that were driven in some days, with where each truck is. */
export const tellTrips: TellRecords = async (token, asked) => {
  const today = businessDay();
  const ownPlates = await platesOfOwner(token, asked);
  const states = Object.keys(STATES).filter((state) => asked.says.includes(state));
  const isClosed = asked.says.includes('closed') || asked.says.includes('expired');
  // "Safari za leo" are those on the road.
  const isOfDays = asked.period !== undefined && (asked.period.from !== today || asked.says.includes('began'));
  const [isLast, isLate] = [asked.says.includes('last'), asked.says.includes('late')];
  const routes = isClosed || isOfDays || isLast ? await loadAllRoutes(token) : await loadOpenRoutes(token);
  const found = routes
    .filter((route) => isAbout(route, asked, ownPlates))
    .filter((route) => !isClosed || isCompletedRoute(route))
    .filter((route) => !isOfDays || isWithin(isClosed ? route.ended : route.began, asked))
    .filter((route) => states.every((state) => STATES[state]?.[1](route, today)))
    // Who is late the longest stands first.
    .sort((a, b) => (isLast ? b.began.localeCompare(a.began) : isLate ? a.began.localeCompare(b.began) : 0))
    .slice(0, isLast ? 1 : undefined);
  const trucks = new Set(found.map(({ plate }) => plate).filter(Boolean)).size;
  const state = isLast ? 'ya mwisho' : isClosed ? 'zilizofungwa' : isOfDays ? 'zilizoanza' : 'zilizo wazi';
  const scope = scopeOf(isOfDays ? asked : { ...asked, period: undefined });
  const named = [state, ...states.map((each) => STATES[each]?.[0])].join(', ');
  const title = `Safari ${named}${scope && ` — ${scope}`}`;
  if (found.length === 0) return { message: `${title}: hakuna.` };
  const lines = found.map(
    ({ truck, customer, from, to, position, began }) =>
      `• ${truck || 'Lori'} · ${customer || '—'} · ${from || '—'} → ${to || '—'} · ${isClosed ? began : position || '—'}`,
  );
  const rows = found.map(({ number, truck, driver, customer, from, to, position, began, status }) => ({
    route_number: number,
    truck,
    driver_name: driver,
    customer_name: customer,
    initial_location: from,
    final_location: to,
    current_position: position,
    start_date: began,
    status,
  }));
  return {
    message: [`${title}: ${found.length} · lori ${trucks}`, '', ...firstLines(lines, MOST)].join('\n'),
    ...rowsBehind('trips', title, rows),
  };
};

/** One trip by its number. */
export const tellTrip: TellRecords = async (token, { number = '' }) => {
  const all = await loadAllRoutes(token);
  const found = all.filter((route) => route.number === number || route.number.startsWith(`${number}-`));
  if (found.length === 0) return { message: `Sijapata safari ${number} kwenye mfumo.` };
  const lines = found.map(
    ({ number: own, truck, driver, customer, from, to, position, status }) =>
      `• ${own} · ${truck} · ${driver || 'bila dereva'} · ${customer} · ${from} → ${to} · ${status}${position && ` · ${position}`}`,
  );
  return { message: [`Safari ${number}:`, ...lines].join('\n') };
};

/** How many trucks there are, or which belong to somebody. */
export const tellTrucks: TellRecords = async (token, asked) => {
  const isWithout = asked.says.includes('without');
  const trucks = (await readTruckList(token)).filter(
    (truck) =>
      (!isWithout || !fieldText(truck.driver_name)) &&
      isNamed(asked, 'owner', fieldText(truck.owner_display_name), fieldText(truck.owner_id)) &&
      isNamed(asked, 'driver', fieldText(truck.driver_name)) &&
      isNamed(asked, 'company', fieldText(truck.registration_name)) &&
      (!asked.plate || plateMatches(normPlate(asked.plate), normPlate(truck.registration_number))),
  );
  if (trucks.length === 0) return { message: `Sijapata lori ${scopeOf(asked)} kwenye mfumo.` };
  const scope = scopeOf(asked);
  const open = await loadOpenRoutes(token).catch(() => null);
  const tripOf = (plate: unknown) => open?.find((route) => route.plate === normPlate(plate));
  const under = open && trucks.filter(({ registration_number }) => tripOf(registration_number)).length;
  const head = `Lori${isWithout ? ' bila dereva' : ''}${scope && ` — ${scope}`}: ${trucks.length}${under === null ? '' : ` · safarini ${under}`}`;
  if (!scope && !asked.says.includes('drivers')) return { message: head };
  const lines = trucks.map(
    ({ registration_number, driver_name, driver_phone_number: phone, owner_display_name: owner }) => {
      const trip = tripOf(registration_number);
      const where = trip ? `${trip.from} → ${trip.to}${trip.position && ` · ${trip.position}`}` : 'hakuna safari wazi';
      return `• ${fieldText(registration_number)} · ${joinFilled([fieldText(driver_name), fieldText(phone)], ' ') || 'bila dereva'} · ${where}${asked.plate && fieldText(owner) ? ` · mmiliki ${fieldText(owner)}` : ''}`;
    },
  );
  return { message: [head, ...firstLines(lines, MOST)].join('\n'), ...rowsBehind('trucks', head, trucks, '/trucks') };
};
