/*
 * Describes trucks, drivers and the value of vehicles as lists of records to be asked about.
 * Trucks are joined by plate with their trips, and the list of drivers builds on that of trucks:
 * it reads through it, keeps those with a driver, and adds staff who have no truck, in the same
 * shape. The values are read apart, from trucks and trailers together. Throughout, a trip that is
 * undefined means that there is none, while null means that nobody knows, and the two must not be
 * mixed up.
 */
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { amountOrZero } from '@/core/money/amounts';
import { loadTruckList } from '@/records/trucks/truckList';

import type { RecordQuestionDetails } from '../../requests/assistantAction';
import { tzs } from '../reading/answerTexts';
import { loadAllRoutes, loadApiRows, loadOpenRoutes } from '../reading/companyLists';
import { normPlate } from '../reading/plates';
import { isOpenRoute, type RouteFacts } from '../reading/routeFacts';
import { buildShillingAmount, type QuestionMeanings, type RecordList } from './recordList';

/**
 * Drivers without a truck are put into this shape, too, with nothing but the driver's fields in
 * the row. Code that takes a Truck must therefore bear one that has no plate.
 */
interface Truck {
  readonly row: JsonRecord;
  /** Undefined if the truck has no open trip, and null if the trips couldn't be loaded. */
  readonly trip: RouteFacts | null | undefined;
  /** The truck's last closed trip. It is loaded only if the question names a truck or driver. */
  readonly last?: RouteFacts;
}

/**
 * Takes the column first and the truck later, so that the result can serve directly as the reader
 * of a field.
 */
const textOf = (field: string) => (truck: Truck) => fieldText(truck.row[field]);
const plateOf = textOf('registration_number');
const driverOf = textOf('driver_name');
const trailerOf = textOf('trailer_registration_number');
/**
 * The shown name of an owner has a column of its own, but the phone number hasn't: owner_display
 * reads owner_display_name together with owner_phone_number, which is why _display is cut out for
 * the second.
 */
const personIn = (truck: Truck, who: 'driver' | 'owner_display' | 'owner') =>
  joinFilled([textOf(`${who}_name`)(truck), textOf(`${who.replace('_display', '')}_phone_number`)(truck)], ' ');

const makeOf = (truck: Truck) => joinFilled([textOf('brand_name')(truck), textOf('truck_model')(truck)], ' ');

/** Phone number of the driver or the owner, or both if the question asks for both. */
function phoneAsked(truck: Truck, says: QuestionMeanings): string {
  // The numbers come out in the order of the list, driver first. Without owners in the question
  // the driver's is given; with owners alone, the owner's; with both words, both are told, each
  // marked with whose it is, and "hakuna" for one that is missing.
  const [driver, owner] = (['driver', 'owner'] as const).map((who) => textOf(`${who}_phone_number`)(truck));
  if (!says.includes('owners')) return driver ?? '';
  return says.includes('drivers') ? `${driver || 'hakuna'} (dereva), ${owner || 'hakuna'} (mmiliki)` : (owner ?? '');
}

/** Says that the driver has no phone number, because users often look for it. */
const driverIn = (truck: Truck) =>
  driverOf(truck) ? `${driverOf(truck)} ${textOf('driver_phone_number')(truck) || '(hakuna simu)'}` : 'hakuna';

/**
 * Only a plain false counts. A row that doesn't have the field, such as that of a driver without a
 * truck, is taken as in use.
 */
const isInactive = ({ row }: Truck) => row.is_active === false;
/**
 * Compares with undefined and not for any empty value: when the trips couldn't be loaded, trip is
 * null, and no truck may then be said to have none.
 */
const FREE = ['bila safari', ({ trip }: Truck) => trip === undefined] as const;

/** "Simba na Tembo, zipi nyingi?" (Simba or Tembo, which are more?) compares how many trucks there are of each make. */
function ofMakes(asked: RecordQuestionDetails): RecordQuestionDetails {
  // With two makes named, a question with the words trucks and most goes on as trucks, most, kinds
  // and each. With fewer than two there is nothing to compare, and it stays as it was.
  const { says, names } = asked;
  if (names.filter(({ kind }) => kind === 'make').length < 2) return asked;
  // Beside most or least, companies is dropped, so that the trucks are compared by make and not by
  // company.
  const others = says.includes('most') || says.includes('least') ? says.filter((said) => said !== 'companies') : says;
  return { ...asked, says: others.includes('kinds') ? others : [...others, 'kinds', 'each'] };
}

/** The company's trucks with their driver, owner and position. */
export const trucks: RecordList<Truck> = {
  title: 'Lori',
  fields: {
    drivers: { called: 'dereva', of: (truck) => driverOf(truck) || 'hakuna' },
    owners: { called: 'mmiliki', of: textOf('owner_display_name') },
    contact: { called: 'simu', of: phoneAsked },
    trucks: { called: 'lori', of: plateOf },
    trailers: { called: 'trailer', of: (truck) => trailerOf(truck) || 'hakuna' },
    companies: { called: 'kampuni', of: textOf('registration_name') },
    kinds: { called: 'aina', of: makeOf },
    where: { called: '', of: ({ trip }) => (trip ? `ipo ${trip.position}` : 'hakuna safari wazi') },
  },
  oneFor: 'truck',
  isUnused: isInactive,
  moduleId: 'trucks',
  meant: ofMakes,
  // With a period, a route counts if it overlaps it, and not only if it began within it. For
  // 2026-10-01 to 2026-10-31, one that ran from 2026-09-28 to 2026-10-03 counts, and one that
  // ended on 2026-09-30 doesn't. So trip may hold a closed route here.
  async read(token, { period, plate, names }) {
    // "Haijafanya safari mwezi huu" (has made no trip this month) needs all trips of that month, not only open ones.
    const loadRoutes = async () =>
      period
        ? (await loadAllRoutes(token)).filter(
            (route) => route.began <= period.to && (isOpenRoute(route) || route.ended >= period.from),
          )
        : loadOpenRoutes(token);
    // The trucks are still told if the routes fail, which leaves null for them. If the list of
    // trucks itself fails, so does the read.
    const [rows, open] = await Promise.all([loadTruckList(token), loadRoutes().catch(() => null)]);
    // A later entry of a Map replaces an earlier one with the same key. Sorted by the day they
    // began, the route that began last is thus the one kept for each plate; without the sort, it
    // would hang on the order of loading.
    const trips = new Map(
      open?.toSorted((a, b) => a.began.localeCompare(b.began)).map((route) => [route.plate, route]),
    );
    const isOfFew = plate !== undefined || names.some(({ kind }) => kind === 'driver');
    // A failure here costs only the mention of the last trip, so it counts as no closed routes.
    const closed = isOfFew ? (await loadAllRoutes(token).catch(() => [])).filter((route) => !isOpenRoute(route)) : [];
    // The same way of keeping the latest, but by the day of ending.
    const lastOnes = new Map(
      closed.toSorted((a, b) => a.ended.localeCompare(b.ended)).map((route) => [route.plate, route]),
    );
    return rows.map((row) => {
      const own = normPlate(row.registration_number);
      // Null is passed on to each truck if the routes failed. An empty list of routes isn't null,
      // so the lookup still runs and gives undefined. The plate is normalised for the lookup, and
      // the plates of the routes must have that same form.
      return { row, trip: open && trips.get(own), last: lastOnes.get(own) };
    });
  },
  only: [
    { noDriver: ['bila dereva', (truck) => !driverOf(truck)] },
    { noTrailer: ['bila trailer', (truck) => !trailerOf(truck)] },
    {
      noTrip: FREE,
      free: ['bila safari', (truck) => truck.trip === undefined && !isInactive(truck)],
      underWay: ['safarini', ({ trip }) => trip !== undefined],
    },
    { inactive: ['ambayo hayatumiki', isInactive] },
  ],
  of: {
    // The trailer's plate finds the truck that pulls it, too.
    truck: (truck) => [plateOf(truck), trailerOf(truck)],
    owner: (truck) => [textOf('owner_display_name')(truck), textOf('owner_id')(truck)],
    driver: (truck) => [driverOf(truck), textOf('driver_id')(truck)],
    company: (truck) => [textOf('registration_name')(truck)],
    make: (truck) => [textOf('brand_name')(truck)],
    kind: (truck) => [textOf('brand_name')(truck)],
  },
  // Twelve trucks, five of them with a trip and two out of use, give "12 · safarini 5 · hayatumiki
  // 2". If all of them are out of use, that part is left out, as it would only repeat the total.
  count(all) {
    const busy = all.filter(({ trip }) => trip).length;
    const unused = all.filter(isInactive).length;
    const isOfSome = unused < all.length;
    return joinFilled(
      [`${all.length}`, busy > 0 && `safarini ${busy}`, isOfSome && unused > 0 && `hayatumiki ${unused}`],
      ' · ',
    );
  },
  // Unknown trips leave their part empty, so that the line doesn't claim that there is none. The
  // filter at the end drops it, along with the parts that are false because they weren't asked for
  // or don't apply.
  lineOf(truck, says) {
    const { trip, last } = truck;
    return [
      plateOf(truck),
      says.includes('companies') && textOf('registration_name')(truck),
      says.includes('kinds') && makeOf(truck),
      `dereva ${driverIn(truck)}`,
      (trailerOf(truck) || says.includes('trailers')) && `trailer ${trailerOf(truck) || 'hakuna'}`,
      `mmiliki ${personIn(truck, 'owner_display')}`,
      trip === null
        ? ''
        : trip
          ? joinFilled([`${trip.from} → ${trip.to}`, trip.position], ' · ')
          : joinFilled(
              ['hakuna safari wazi', last && `ya mwisho ${last.from} → ${last.to} iliisha ${last.ended}`],
              ', ',
            ),
      isInactive(truck) && 'haitumiki',
    ]
      .filter(Boolean)
      .join(' · ');
  },
  cellsOf: ({ row, trip }) => ({
    registration_number: row.registration_number,
    driver_name: row.driver_name,
    driver_phone_number: row.driver_phone_number,
    trailer_registration_number: row.trailer_registration_number,
    owner_display_name: row.owner_display_name,
    owner_phone_number: row.owner_phone_number,
    registration_name: row.registration_name,
    make: joinFilled([fieldText(row.brand_name), fieldText(row.truck_model)], ' '),
    current_position: trip?.position,
  }),
};

/** Drivers who have no truck at the moment. */
async function withoutTruck(token: string, all: readonly Truck[]): Promise<readonly Truck[]> {
  // The ids are compared as they are, without conversion: a number here and the same digits as
  // text among the staff would make two people of one driver.
  const known = new Set(all.map(({ row }) => row.driver_id));
  // Users who may not see the staff list get only drivers who have a truck.
  const people = await loadApiRows('/employees', token).catch(() => []);
  // Trip is undefined and not null, since somebody without a truck surely has no trip; so the
  // filters for noTrip and free keep him.
  return people
    .filter(({ id, designation_name }) => /driver|dereva/i.test(fieldText(designation_name)) && !known.has(id))
    .map((person) => ({
      row: { driver_id: person.id, driver_name: person.name, driver_phone_number: person.phone_number },
      trip: undefined,
    }));
}

/** All drivers, with or without a truck. */
export const drivers: RecordList<Truck> = {
  ...trucks,
  title: 'Madereva',
  only: [...(trucks.only ?? []), { noPhone: ['bila simu', (truck) => !textOf('driver_phone_number')(truck)] }],
  cellsOf: (truck) => ({
    driver_name: driverOf(truck),
    driver_phone_number: textOf('driver_phone_number')(truck),
    truck: plateOf(truck),
  }),
  lineOf: (truck, says) => (plateOf(truck) ? trucks.lineOf(truck, says) : `${driverIn(truck)} · bila lori`),
  // Trucks without a driver are left out before the staff are added. A driver with two trucks has
  // a row for each.
  async read(token, asked) {
    const driven = (await trucks.read(token, asked)).filter((truck) => driverOf(truck) !== '');
    return [...driven, ...(await withoutTruck(token, driven))];
  },
};

export const vehicleValues: RecordList<JsonRecord> = {
  title: 'Thamani ya',
  moduleId: 'trucks',
  async read(token) {
    // Both lists are needed: if either fails, the read fails, rather than give a total that lacks
    // the trucks or the trailers.
    const [own, pulled] = await Promise.all([loadTruckList(token), loadApiRows('/trailers', token)]);
    // Trucks and trailers keep their worth in different columns. Both are copied to value, which
    // the sums, lines and cells read.
    return [...own.map((row) => ({ ...row, value: row.truck_value })), ...pulled.map(valueOfTrailer)];
  },
  only: [
    {
      trucks: ['lori', ({ isTrailer }) => isTrailer !== true],
      trailers: ['trailer', ({ isTrailer }) => isTrailer === true],
    },
  ],
  of: {
    truck: (row) => [fieldText(row.registration_number)],
    owner: (row) => [fieldText(row.owner_display_name) || fieldText(row.owner_name), fieldText(row.owner_id)],
    company: (row) => [fieldText(row.registration_name)],
    kind: (row) => [fieldText(row.brand_name)],
  },
  moneyOf: ({ value }) => buildShillingAmount(amountOrZero(value)),
  // Once somebody or something is named, the values are no longer split by company.
  sums: ({ names }) => (names.length > 0 ? [] : ['company']),
  lineOf: (row) =>
    joinFilled([fieldText(row.registration_number), fieldText(row.brand_name), tzs(amountOrZero(row.value))], ' · '),
  cellsOf: ({ registration_number, brand_name, owner_display_name, owner_name, value }) => ({
    registration_number,
    make: brand_name,
    owner: owner_display_name ?? owner_name,
    value,
  }),
};

/**
 * Stands below its use, which works because read is called only after the module has loaded. The
 * mark isTrailer is what tells the two kinds apart; rows of trucks don't get it.
 */
const valueOfTrailer = (row: JsonRecord) => ({ ...row, value: row.trailer_value, isTrailer: true });
