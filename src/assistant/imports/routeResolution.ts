import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { memoizeByObject } from '@/core/json/memoizeByObject';
import { fieldList, firstPresentText, joinFilled } from '@/core/json/recordFields';
import { memoizeByText } from '@/core/text/memoizeByText';
import { parseTime } from '@/core/time/parseTime';
import { readIsoDay } from '@/core/time/readIsoDay';
import type { ExpenseFileRow } from '@/records/documents/expenseFileRow';
import { dateInRouteRange } from '@/records/invoices/route-invoices/invoiceRouteMatch';
import { normalizeGoReturnRouteType } from '@/records/invoices/route-invoices/routeInvoiceIndex';
import { normalizeAssistantText } from '@/records/matching/assistantText';
import { readRouteStatus } from '@/records/routes/routeRows';
import { formatSystemTruckPlate, normTruckPlate, readCellPlate, truckPlatesMatch } from '@/records/trucks/plates';

import type { ExpenseImportRow, ImportRowStatus } from './importTypes';

type Route = JsonRecord;

/** The import only stores these fields of a trip. */
const ROUTE_FIELDS = (
  'id,truck_registration_number,truck_registration_name,start_date,end_date,tracking_date,created_at,initial_location,' +
  'final_location,current_position,route_description,route_number,trip_number,trip_id,customer_name,status,route_status,' +
  'trip_status,route_type,trip_type,type'
).split(',');

const TRUCK = fieldList('truck_registration_number', 'truck_registration_name');
const GOAL = fieldList('final_location', 'to_location');
const TRIP = fieldList('trip_id', 'trip_number', 'id');
const START = fieldList('start_date', 'tracking_date');
const END = fieldList('end_date', 'start_date', 'tracking_date');
const REFERENCE = fieldList('tracking_date', 'start_date', 'end_date');
const PLACES = ['initial_location', 'final_location', 'current_position', 'route_description'];
const OPEN = ['open', 'not_complete', 'not_started'];

const MOST_CANDIDATES = 8;
/** The best trip is chosen at once if its score leads by `CLEAR_LEAD`. `LEAD` is enough if nothing else decides. */
const CLEAR_LEAD = 80;
const LEAD = 20;
const DAY_MS = 24 * 60 * 60 * 1000;

/** The plate that a line names, or "". */
export const readLinePlate = memoizeByObject(({ truckHint, routeHint }: ExpenseFileRow): string =>
  readCellPlate(truckHint, routeHint),
);

const removeLeadingT = memoizeByText((plate) => normTruckPlate(plate).replace(/^T(?=\d)/, ''));

/** "T 123 AB" lacks a letter, so it may be T 123 ABC or T 123 ABD. It counts as neither. */
export function isSameTruck(one: string, other: string): boolean {
  const [a, b] = [removeLeadingT(one), removeLeadingT(other)];
  return a === b || (truckPlatesMatch(a, b) && Math.abs(a.length - b.length) > 1);
}

export const routePlate = memoizeByObject((route: Route): string => normTruckPlate(firstPresentText(route, TRUCK)));

/**
 * Returns a function that finds the trips whose truck fits a plate. It searches all trips only once for each plate,
 * because a long file names the same trucks again and again.
 */
export function createTripFinder(fits: (plate: string, truck: string) => boolean) {
  const findersByList = memoizeByObject((routes: readonly Route[]) =>
    memoizeByText((plate): readonly Route[] => routes.filter((route) => fits(plate, routePlate(route)))),
  );
  return (routes: readonly Route[], plate: string) => findersByList(routes)(plate);
}

export const findTripsOfTruck = createTripFinder(truckPlatesMatch);

export function storedRouteFields(route: Route): Route {
  return Object.fromEntries(ROUTE_FIELDS.filter((name) => route[name] != null).map((name) => [name, route[name]]));
}

export function routeById(routes: readonly Route[], id: string | undefined): Route | undefined {
  const wanted = id?.trim();
  return wanted ? routes.find((route) => fieldText(route.id) === wanted) : undefined;
}

export function readRouteDetailLabel(route: Route): string {
  const named = (label: string, value: string) => value && `${label} ${value}`;
  return joinFilled(
    [
      named('Lori', firstPresentText(route, TRUCK)),
      named('Route', fieldText(route.route_number)),
      named('Trip', fieldText(route.trip_number)),
      joinFilled([fieldText(route.initial_location), fieldText(route.final_location)], ' → '),
      named('Mteja:', fieldText(route.customer_name)),
      named('kuanzia', readIsoDay(route.start_date)),
      named('hadi', readIsoDay(route.end_date)),
    ],
    ' · ',
  );
}

export function routeDateRangeLabel(route: Route): string {
  const [start, end] = [readIsoDay(firstPresentText(route, START)), readIsoDay(route.end_date)];
  if (start && end) return `${start} → ${end}`;
  if (start) return `kuanzia ${start}`;
  return end ? `hadi ${end}` : '—';
}

export function readRouteLabel(route: Route): string {
  const names = ['route_number', 'trip_number', 'truck_registration_number', 'truck_registration_name'];
  return joinFilled(
    [...names, 'initial_location', 'final_location'].map((name) => fieldText(route[name])),
    ' · ',
  );
}

function describeRoute(route: Route): string {
  return `${readRouteDetailLabel(route)} · ${routeDateRangeLabel(route)}`;
}

const placesOf = memoizeByObject((route: Route): string =>
  normalizeAssistantText(
    joinFilled(
      PLACES.map((name) => fieldText(route[name])),
      ' ',
    ),
  ),
);

function corridorMatchesRoute({ routeHint, description }: ExpenseFileRow, route: Route): boolean {
  const hint = normalizeAssistantText(`${routeHint} ${description}`.replace(/\bdiesel\b/gi, ''));
  const places = placesOf(route);
  if (hint.length < 3) return false;
  return places.includes(hint) || hint.split(' ').some((word) => word.length >= 4 && places.includes(word));
}

function timeOf(value: string): number {
  return parseTime(readIsoDay(value) || '-');
}

/** A trip's number such as "1122", or "1122-1" for one of its routes, behind a word such as "trip". */
const NUMBERED_TRIP = /\b(?:trip|safari|route|leg)\W{0,3}(?:(?:no|number|namba)\W{0,3})?(\d{2,6}(?:-\d)?)\b/gi;
const TRIP_ALONE = /^\W*(\d{2,6}(?:-\d)?)\W*$/;

function tripsOfLine({ truckHint, routeHint, description, driverHint = '' }: ExpenseFileRow): readonly string[] {
  const alone = [truckHint, routeHint].flatMap((text) => TRIP_ALONE.exec(text)?.[1] ?? []);
  const texts = [truckHint, routeHint, description, driverHint].join(' · ');
  return [...alone, ...[...texts.matchAll(NUMBERED_TRIP)].flatMap(([, number]) => number ?? [])];
}

function isNamedTrip(trips: readonly string[], route: Route): boolean {
  return trips.some((trip) => trip === fieldText(route.route_number) || trip === fieldText(route.trip_number));
}

/** How well a trip of the line's truck and day matches the line. */
function scoreRouteForExpense(file: ExpenseFileRow, route: Route): number {
  const length = (timeOf(firstPresentText(route, END)) - timeOf(firstPresentText(route, START))) / DAY_MS;
  // A short trip is a better match than one of several weeks.
  const bonus = length >= 0 && readIsoDay(file.expenseDate) ? Math.max(0, 40 - Math.max(1, Math.round(length))) : 0;
  if (isNamedTrip(tripsOfLine(file), route)) return 300 + bonus;
  const goal = normalizeAssistantText(firstPresentText(route, GOAL));
  const isGoal = goal !== '' && normalizeAssistantText(file.routeHint) === goal;
  if (isGoal) return 270 + bonus;
  return (corridorMatchesRoute(file, route) ? 180 : 100) + bonus;
}

interface Ranked {
  readonly route: Route;
  readonly score: number;
}

/** The truck's trips on the line's day, the best match first. */
function findRoutesForTruckOnDate(file: ExpenseFileRow, routes: readonly Route[]): readonly Ranked[] {
  const plate = readLinePlate(file);
  if (!plate || !file.expenseDate) return [];
  return findTripsOfTruck(routes, plate)
    .filter((route) => dateInRouteRange(file.expenseDate, route))
    .map((route) => ({ route, score: scoreRouteForExpense(file, route) }))
    .sort((a, b) => b.score - a.score);
}

/** If a trip has a route there and back, diesel is booked on the route there. */
function legForDiesel(pool: readonly Route[]): Route | undefined {
  if (new Set(pool.map((route) => firstPresentText(route, TRIP))).size !== 1) return undefined;
  const legs = (type: string) => pool.filter((route) => normalizeGoReturnRouteType(route) === type);
  const [going, returning] = [legs('going'), legs('return')];
  if (going.length === 1) return going[0];
  return going.length === 0 && returning.length === 1 ? returning[0] : undefined;
}

function nearestTo(day: string, pool: readonly Route[]): Route | undefined {
  const dated = pool.flatMap((route) => {
    const distance = Math.abs(timeOf(firstPresentText(route, REFERENCE)) - timeOf(day));
    return Number.isNaN(distance) ? [] : { route, distance };
  });
  return dated.sort((a, b) => a.distance - b.distance)[0]?.route;
}

function autoPickRoute({ file }: ExpenseImportRow, ranked: readonly Ranked[]): Route | undefined {
  const [top, second] = ranked;
  if (!top) return undefined;
  if (!second || top.score - second.score >= CLEAR_LEAD) return top.route;
  const near = ranked.filter(({ score }) => top.score - score < CLEAR_LEAD).map(({ route }) => route);
  const open = near.filter((route) => OPEN.includes(readRouteStatus(route).toLowerCase()));
  if (open.length === 1) return open[0];
  const pool = open.length > 0 ? open : near;
  const isDiesel = pool.length > 1 && normalizeAssistantText(file.expenseTypeName).includes('diesel');
  const chosen = (isDiesel && legForDiesel(pool)) || (pool.length > 1 && nearestTo(file.expenseDate, pool));
  return chosen || (top.score - second.score >= LEAD ? top.route : undefined);
}

/** The status of a line that has correct figures and isn't in the books. */
export function unbookedRowStatus({
  routeId,
  routeCandidates,
  expenseTypeId,
  monthly,
}: ExpenseImportRow): ImportRowStatus {
  if (monthly) return 'not_posted';
  if (!routeId) return routeCandidates ? 'pick_route' : 'missing_route';
  return expenseTypeId ? 'not_posted' : 'missing_type';
}

export function applyRoutePick(row: ExpenseImportRow, route: Route): ExpenseImportRow {
  const picked = {
    ...row,
    routeId: fieldText(route.id),
    routeLabel: readRouteLabel(route),
    routeDetail: describeRoute(route),
    truckLabel: firstPresentText(route, TRUCK) || row.file.truckHint || row.truckLabel,
    routeCandidates: undefined,
  };
  return { ...picked, status: unbookedRowStatus(picked) };
}

const namesOf = (text: string) => normalizeAssistantText(text).split(/[^\p{L}]+/u);

function trucksOf(routes: readonly Route[]): ReadonlySet<string> {
  return new Set(routes.map((route) => firstPresentText(route, TRUCK)));
}

/**
 * Finds the truck by the trip's number or the driver: "posho ya Zainabu Luhende" (Zainabu Luhende's allowance) is for
 * the truck that she drove that day.
 */
export function withTripTruck(row: ExpenseImportRow, routes: readonly Route[]): ExpenseImportRow {
  if (readLinePlate(row.file)) return row;
  const { driverHint = '', ...file } = row.file;
  const trips = tripsOfLine(row.file);
  const said = new Set(namesOf(driverHint));
  const byTrip = trucksOf(routes.filter((route) => isNamedTrip(trips, route)));
  const byDriver = trucksOf(
    routes.filter((route) => {
      const driver = namesOf(fieldText(route.driver_name));
      const isNamed = driver.length > 1 && driver.every((name) => said.has(name));
      return isNamed && dateInRouteRange(file.expenseDate, route);
    }),
  );
  const [only, another] = byTrip.size > 0 ? byTrip : byDriver;
  return only && !another ? { ...row, file: { ...file, truckHint: formatSystemTruckPlate(only) } } : row;
}

/** Finds the trip that the line's truck was on that day. */
export function resolveRouteByTruckAndDate(row: ExpenseImportRow, routes: readonly Route[]): ExpenseImportRow {
  if (row.monthly) return row;
  const { file } = row;
  const bare = {
    ...row,
    routeId: undefined,
    routeLabel: undefined,
    routeDetail: undefined,
    routeCandidates: undefined,
    routeConfirmed: false,
  };
  const plateText = file.truckHint || readLinePlate(file);
  if (!plateText) return { ...bare, status: 'missing_route' };
  const truckLabel = formatSystemTruckPlate(plateText) || plateText.trim();
  const found = findRoutesForTruckOnDate(file, routes);
  const own = found.filter(({ route }) => isSameTruck(readLinePlate(file), routePlate(route)));
  const ranked = own.length > 0 ? own : found;
  const chosen = autoPickRoute(row, own);
  if (chosen) return applyRoutePick({ ...bare, truckLabel }, chosen);
  if (ranked.length === 0) {
    const routeDetail =
      `Hakuna route kwa lori ${truckLabel} tarehe ${file.expenseDate}. Tarehe ya expense lazima iwe kati ya ` +
      'siku route ilipoanza na siku ilipoisha (si route nyingine).';
    return { ...bare, truckLabel, routeDetail, status: 'missing_route' };
  }
  const routeCandidates = ranked.slice(0, MOST_CANDIDATES).map(({ route }, at) => {
    const detail = describeRoute(route);
    return { routeId: fieldText(route.id), label: `(${at + 1}) ${detail}`, detail };
  });
  return { ...bare, truckLabel, routeCandidates, status: 'pick_route' };
}
