import {
  EACH,
  isNameKind,
  markOf,
  type RecordList,
  type Said,
  type Subject,
  subjectsIn,
} from '@/assistant/answers/records/recordList';
import type { ShownRecord, ShownRows, ToldOf } from '@/assistant/answers/records/recordsAnswer';
import type { AskedRecords } from '@/assistant/requests/assistantAction';
import type { CompanyName } from '@/records/matching/mentions';
import { linesFor } from './linesTold';
import { groupsOf } from './recordGroups';

const LABELS: { readonly [Of in Subject]?: string } = { owner: 'mmiliki ', driver: 'dereva ' };

const FIRST: Said = ['most', 'least', 'longest', 'last'];

/** "1108-2" is a trip on its way back. */
const ONE_WAY = /^\d+-\d$/;

/** What each line is called, and the trucks of all rows: of two kinds of sums, nobody knows which line is the last. */
export function onScreen<Row>(
  list: RecordList<Row>,
  rows: readonly Row[],
  asked: AskedRecords,
  [subject, another]: readonly Subject[],
): ShownRows {
  const { says, first } = asked;
  const { of = {}, oneFor, isOfTrip } = list;
  const named = (row: Row | undefined, kind: Subject | undefined) => {
    const name = (row && kind && of[kind]?.(row, says)[0]) ?? '';
    return name && `${(kind && LABELS[kind]) ?? ''}${name}`;
  };
  const rowName = (row: Row | undefined) => {
    const number = isOfTrip ? '' : named(row, 'number');
    return (/^\d/.test(number) ? `safari ${number}` : number) || named(row, oneFor ?? 'item');
  };
  // What belongs to nobody is in no ranking.
  const isRanked = says.includes('most') || says.includes('least');
  const parts = subject
    ? groupsOf(list, rows, subject, says).flatMap((group) => (group.name || !isRanked ? [group.rows] : []))
    : rows.map((row) => [row]);
  const lines = parts.slice(0, linesFor(parts, asked, subject !== undefined));
  const told = first ? lines.flat() : rows;
  const areFew = first !== undefined || asked.rows !== undefined || (asked.periods ?? []).length > 1;
  return {
    lines:
      another || (subject && subject !== 'truck' && !isNameKind(subject))
        ? []
        : lines.map(([row]) => (subject ? named(row, subject) : rowName(row))),
    day:
      rows[0] && !subject && (rows.length === 1 || FIRST.some((rank) => says.includes(rank)))
        ? list.dayOf?.(rows[0], says)
        : undefined,
    each: another ? undefined : (subject ?? oneFor),
    plates: [...new Set(told.flatMap((row) => of.truck?.(row, says)[0] || []))].filter(isPlate),
    trips: isOfTrip ? [] : rows.flatMap((row) => of.number?.(row, says).find((number) => ONE_WAY.test(number)) ?? []),
    tripOf: isOfTrip && rows.length <= MOST_COSTS ? tripsOfTrucks(list, rows, says) : undefined,
    names: partiesOf(list, told, says),
    records: subject ? [] : [...recordsIn(list, told, says), ...trucksIn(list, told, says)],
    few: areFew && !subject ? told.flatMap((row) => (!isOfTrip && of.number?.(row, says)[0]) || markOf(list, row)) : [],
  };
}

/** "HL-0347": only a number with letters is known wherever it is said. */
const OWN_NUMBER = /^[A-Z]{2}-\d/;
const MOST_RECORDS = 40;

function recordsIn<Row>(list: RecordList<Row>, rows: readonly Row[], says: Said): readonly ShownRecord[] {
  const { of = {}, moneyOf, dayOf } = list;
  // Of some that are left out, one may be the one that is meant.
  return (rows.length > MOST_RECORDS ? [] : rows).flatMap((row) => {
    const number = of.number?.(row, says).find((each) => OWN_NUMBER.test(each));
    if (!number || !moneyOf) return [];
    const names = [...PARTIES, 'item' as const].flatMap((kind) => of[kind]?.(row, says)[0] || []);
    return { number, names, day: dayOf?.(row, says) ?? '', sums: [moneyOf(row, []), moneyOf(row, says)] };
  });
}

/** Below trucks and their trips, each is told apart by whose it is and where it goes: "ile ya Mlima imetoka lini?" */
function trucksIn<Row>(
  { of = {}, moneyOf }: RecordList<Row>,
  rows: readonly Row[],
  says: Said,
): readonly ShownRecord[] {
  const plates = rows.map((row) => of.truck?.(row, says)[0] ?? '');
  const areOfTrucks = of.owner !== undefined && of.place !== undefined && !moneyOf;
  if (!areOfTrucks || rows.length > MOST_RECORDS || new Set(plates).size < rows.length) return [];
  return rows.flatMap((row, at) => {
    const names = [...PARTIES.flatMap((kind) => of[kind]?.(row, says)[0] || []), ...(of.place?.(row, says) ?? [])];
    return plates[at] ? { number: plates[at], names, day: '', sums: [] } : [];
  });
}

const MOST_COSTS = 12;

function tripsOfTrucks<Row>({ of = {} }: RecordList<Row>, rows: readonly Row[], says: Said): ShownRows['tripOf'] {
  const trips = new Map<string, ReadonlySet<string>>();
  for (const row of rows) {
    const [truck = ''] = of.truck?.(row, says) ?? [];
    const [trip = ''] = of.trip?.(row, says) ?? [];
    trips.set(truck, new Set([...(trips.get(truck) ?? []), trip]));
  }
  return Object.fromEntries(
    [...trips].flatMap(([truck, [trip, another]]) => (truck && trip && another === undefined ? [[truck, trip]] : [])),
  );
}

/** A bank's charge stands below the bank where other costs have their truck. */
const isPlate = (text: string) => /\d/.test(text);

const PARTIES = ['customer', 'supplier', 'owner', 'driver'] as const;

/** Everybody with whom the company deals in these rows, each of them once. */
function partiesOf<Row>({ of = {} }: RecordList<Row>, rows: readonly Row[], says: Said): readonly CompanyName[] {
  const all = PARTIES.flatMap((kind) =>
    rows.flatMap((row) => {
      const [name = '', id = ''] = of[kind]?.(row, says) ?? [];
      return name ? { kind, name, id } : [];
    }),
  );
  return [...new Map(all.map((each) => [`${each.kind} ${each.name} ${each.id}`, each])).values()];
}

/** "Funds zetu kwao?" below what is owed to several, where nobody asked who comes first: they are all meant. */
export function allTold<Row>(list: RecordList<Row>, rows: readonly Row[], says: Said, subject: Subject): ToldOf {
  const each = groupsOf(list, rows, subject, says).flatMap((group) => toldOf(list, group.rows, says, subject) ?? []);
  return {
    names: each.flatMap(({ names }) => names),
    plates: each.flatMap(({ plates }) => plates),
    numbers: each.flatMap(({ numbers }) => numbers),
  };
}

/** Of a single row, everybody whom it names; of sums, whose is the first, or the one in another place. */
export function toldOf<Row>(
  list: RecordList<Row>,
  rows: readonly Row[],
  says: Said,
  first?: Subject,
  place = 0,
): ToldOf | undefined {
  const { of = {} } = list;
  const row = first ? groupsOf(list, rows, first, says)[place]?.rows[0] : rows[0];
  if (row === undefined) return undefined;
  const asked = EACH.flatMap(([word, subject]) => (says.includes(word) && subject !== 'truck' ? subject : []));
  const subjects = subjectsIn(of).filter(
    (subject) => asked.length === 0 || !isNameKind(subject) || asked.includes(subject),
  );
  const named = (first ? [first] : subjects).map((subject) => ({ subject, texts: of[subject]?.(row, says) ?? [] }));
  const textOf = (wanted: Subject) => named.flatMap(({ subject, texts }) => (subject === wanted && texts[0]) || []);
  return {
    names: named.flatMap(({ subject, texts: [name = '', id = ''] }) =>
      subject === 'way' && first ? endsOf(name) : name && isNameKind(subject) ? { kind: subject, name, id } : [],
    ),
    plates: textOf('truck').filter(isPlate),
    numbers: textOf(first === 'trip' ? first : 'number'),
  };
}

/** "Dar es Salaam → Lubumbashi" */
function endsOf(way: string): readonly CompanyName[] {
  const [from, to] = way.split(' → ');
  return from && to
    ? [
        { kind: 'origin', name: from, id: '' },
        { kind: 'destination', name: to, id: '' },
      ]
    : [];
}
