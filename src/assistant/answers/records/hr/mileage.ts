/*
 * Lists the mileage money that drivers request for the stages of their trips, and how far each
 * request has come. All requests are read at once and turned into flat rows, and the filters then
 * work on the server's status code and stage name. `STATES` holds the wording of a status and also
 * sets the order of the breakdown by state.
 */
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { joinFilled, nestedRecord } from '@/core/json/recordFields';
import { readableAmount } from '@/core/money/amounts';

import { sumOf, tzs } from '../../reading/answerTexts';
import { readList } from '../../reading/companyLists';
import { inShillings, type RecordList } from '../recordList';

/** What a driver has asked for one stage of his trip. */
interface Mileage {
  readonly driver: string;
  readonly truck: string;
  readonly trip: string;
  readonly stage: string;
  readonly place: string;
  readonly amount: number;
  readonly status: string;
}

function readMileage(row: JsonRecord): Mileage {
  // Driver and place come from the nested `evidence` record alone. Truck and trip fall back to
  // fields of the row itself when the evidence has none, so a request without evidence still shows
  // which trip it is for.
  const { driver, truck, trip, location } = nestedRecord(row, 'evidence') ?? {};
  return {
    driver: fieldText(driver),
    truck: fieldText(truck) || fieldText(row.registration_number),
    trip: fieldText(trip) || fieldText(row.trip_id),
    stage: fieldText(row.stage_name),
    place: fieldText(location),
    amount: readableAmount(row.amount),
    status: fieldText(row.status),
  };
}

/**
 * The keys are the server's codes, in the order a request goes through them, apart from a
 * rejection.
 */
const STATES: Readonly<Record<string, string>> = {
  requested: 'inasubiri idhini',
  approved: 'imeidhinishwa, haijalipwa',
  rejected: 'imekataliwa',
  paid: 'imelipwa',
};
/**
 * A code not in the table is shown as it came.
 */
const stateOf = ({ status }: Mileage) => STATES[status] ?? status;

/**
 * Matches any of several codes, because a word in a question can cover more than one step:
 * "approved" also takes in what has since been paid.
 */
const isOne =
  (...wanted: readonly string[]) =>
  ({ status }: Mileage) =>
    wanted.includes(status);
/**
 * Stage names are searched for a part of a word, whatever its case, so "Departure" and "departed"
 * both match `depart`.
 */
const ofStage =
  (called: RegExp) =>
  ({ stage }: Mileage) =>
    called.test(stage);

const UNDECIDED = ['ambazo hazijaidhinishwa', isOne('requested')] as const;
/**
 * Money not yet paid includes requests still waiting for approval, and leaves out rejected ones.
 */
const UNPAID = ['ambazo hazijalipwa', isOne('requested', 'approved')] as const;

/** What drivers get for the stages of their trips: they ask for it, one approves it, and another pays it. */
export const mileage: RecordList<Mileage> = {
  title: 'Mileage za madereva',
  none: 'hakuna iliyoombwa',
  moduleId: 'hr',
  fields: {
    drivers: { called: 'dereva', by: ['who'], of: ({ driver }) => driver },
    report: { called: '', by: ['approved', 'unapproved', 'rejected', 'waiting', 'paid'], of: stateOf },
  },
  read: async (token) => (await readList('/mileage/requests', token)).map(readMileage),
  only: [
    { waiting: UNDECIDED, unapproved: UNDECIDED, approved: ['zilizoidhinishwa', isOne('approved', 'paid')] },
    { rejected: ['zilizokataliwa', isOne('rejected')] },
    { unpaid: UNPAID, owing: UNPAID, owed: UNPAID, debt: UNPAID, paid: ['zilizolipwa', isOne('paid')] },
    {
      wentOut: ['za kuondoka', ofStage(/depart/i)],
      atBorder: ['za mpakani', ofStage(/border/i)],
      returning: ['za kurudi', ofStage(/return/i)],
    },
  ],
  of: {
    driver: ({ driver }) => [driver],
    // Drivers are employees as well, so a name given as either kind is matched with the same
    // field.
    employee: ({ driver }) => [driver],
    truck: ({ truck }) => [truck],
    number: ({ trip }) => [trip],
    // Matched by the wording shown to people and not by the server's code.
    state: (row) => [stateOf(row)],
  },
  moneyOf: ({ amount }) => inShillings(amount),
  // Adds a count and a sum for each state, but only when at least two known states occur; with
  // one, the breakdown would repeat the total. Rows with a status outside `STATES` have no line
  // here.
  more(rows) {
    const parts = Object.entries(STATES).flatMap(([status, called]) => {
      const own = rows.filter(isOne(status));
      return own.length > 0 ? `${called}: ${own.length} · ${tzs(sumOf(own, ({ amount }) => amount))}` : [];
    });
    return parts.length > 1 ? parts.map((part) => `• ${part}`) : [];
  },
  lineOf: (row) =>
    joinFilled(
      [row.driver, row.truck, row.trip && `safari ${row.trip}`, row.stage, row.place, tzs(row.amount), stateOf(row)],
      ' · ',
    ),
  cellsOf: (row) => ({
    driver_name: row.driver,
    truck: row.truck,
    route_number: row.trip,
    stage: row.stage,
    location: row.place,
    amount: row.amount,
    status: stateOf(row),
  }),
};
