import type { ShownRows } from '@/assistant/answers/records/recordsAnswer';
import { pointsAmong } from '@/assistant/requests/follow-ups/ofRecords';
import { LABELS } from '@/assistant/requests/followUp';
import type { Meaning } from '@/assistant/requests/meanings';
import { findAnswer, type Weighed } from '@/assistant/requests/question-frame/findAnswer';
import type { ReadRequest } from '@/assistant/requests/readRequest';
import {
  alternativesTo,
  askedAgain,
  KIND_OF_NAME,
  NO_SUBJECT,
  ONE_RECORD,
  topicOf,
} from '@/assistant/requests/talkBefore';
import type { AskedBefore } from '@/assistant/turn/conversationMemory';
import type { CompanyName, NameKind } from '@/records/matching/mentions';
import { rowsFollowed } from './rowsFollowed';

interface Answered {
  readonly found: Weighed;
  readonly read: ReadRequest;
}

const OTHERS: readonly Meaning[] = ['other', 'others', 'mail', 'whatsapp', 'file'];

/** A row without a number of its own goes by its mark. */
export const onlyThese = (few: readonly string[]): Partial<ReadRequest> =>
  few.length === 0 ? {} : few[0]?.startsWith('#') ? { rows: few } : { numbers: few };

/** The same list, with what is asked of its rows besides. */
function fromSameList(read: ReadRequest, before: AskedBefore, few: readonly string[]): Answered | null {
  const again = askedAgain(read, before);
  const list = topicOf(again);
  const asked: readonly Meaning[] = [...read.says].filter((said) => said !== 'that');
  // "Za magari ya nani?" is told by the trucks.
  if (asked.every((said) => said === 'trucks' || NO_SUBJECT.includes(said)) && few.length === 0) return null;
  // Who drives for an invoice, its truck tells.
  const names = before.shown?.names ?? [];
  const isUntold = LABELS.some(
    (label) => asked.includes(label) && !names.some(({ kind }) => KIND_OF_NAME[kind] === label),
  );
  if (isUntold) return null;
  const replaced = [...alternativesTo(asked, { read, before }), ...(few.length > 0 ? ONE_RECORD : [])];
  const kept = [...again.says].filter((said) => !replaced.includes(said));
  const whole = {
    ...again,
    ...onlyThese(few),
    // Those of two days are no longer held against each other.
    ...(few.length > 0 && again.periods.length > 1 && { periods: [], comparesTimes: false }),
    pointsBack: false,
    says: new Set([...kept, ...asked]),
  };
  const found = list ? findAnswer(whole, 'loosely', list) : null;
  return found && { found, read: whole };
}

/** "Namba zao?" means those whom a word names, else the first kind that the rows have. */
function peopleMeant(says: ReadonlySet<Meaning>, names: readonly CompanyName[]): readonly CompanyName[] {
  const isCalled = (kind: NameKind) => {
    const word = KIND_OF_NAME[kind];
    return word !== undefined && says.has(word);
  };
  const [first] = names.filter(({ kind }) => isCalled(kind)).concat(names);
  return names.filter(({ kind }) => kind === first?.kind);
}

/** What is known of several people by themselves: what was spent at a supplier's says nothing of the rows. */
const OF_PEOPLE: readonly Meaning[] = [
  'contact',
  'call',
  'where',
  'owed',
  'owing',
  'debt',
  'unpaid',
  'who',
  'count',
  'amount',
];

const isLabelOrAsking = (said: string) => PEOPLE.includes(said) || NO_SUBJECT.some((each) => each === said);

function ofPeople(read: ReadRequest, names: readonly CompanyName[], heeded = OF_PEOPLE): Answered | null {
  const meant = peopleMeant(read.says, names);
  const labels = meant.map(({ kind }) => KIND_OF_NAME[kind]);
  const says = new Set([...read.says].filter((said) => said !== 'that' && !labels.includes(said)));
  if (meant.length === 0 || says.size === 0 || ![...says].every((said) => heeded.includes(said))) return null;
  const whole = { ...read, says, pointsBack: false, names: meant.map((name) => ({ from: 0, to: 0, meant: [name] })) };
  const found = findAnswer(whole, 'loosely');
  return found && { found, read: whole };
}

function ofTrucks(read: ReadRequest, plates: readonly string[]): Answered | null {
  if (plates.length === 0) return null;
  const says = new Set<Meaning>([...[...read.says].filter((said) => said !== 'that'), 'trucks', 'which']);
  const whole = { ...read, says, pointsBack: false, plates };
  const found = findAnswer(whole, 'loosely', 'trucks');
  return found && { found, read: whole };
}

const WHOSE =
  /^\W*(?:(?:na|ni|hizo|hizi|hayo|[wyz]ote)\s+)*[yzwl]a\s+(?:a?kina\s+)?nani(?:\s+(?:hizo|hizi|hayo))?\W*$|^\W*(?:and\s+)?whose(?:\s+are\s+(?:they|these|those))?\W*$/i;
/** To whom a record belongs, the likeliest first. */
const BELONGS_TO: readonly NameKind[] = ['customer', 'owner', 'supplier', 'driver'];

const OF_LOADS: readonly Meaning[] = ['trips', 'who', 'which', 'that', 'customers', 'loaded', 'trucks'];

/** "Zinabeba mizigo ya kina nani?" below some trucks */
const asksWhoseLoads = ({ says, names, plates, numbers, periods, left }: ReadRequest) =>
  says.has('trips') &&
  says.has('who') &&
  [...says].every((said) => OF_LOADS.includes(said)) &&
  names.length + plates.length + numbers.length + periods.length + left.length === 0;

/** "Za nani?" below a list: each of its rows tells whose it is. */
export function withWhoseMeant(read: ReadRequest, before: AskedBefore | undefined): ReadRequest {
  const { told, shown } = before ?? {};
  // "Ya nani?" below the last invoice asks for its customer, and not who owns the truck.
  const isOfRecord = shown?.records?.length === 1 && /^[A-Z]{2}-/.test(told?.numbers[0] ?? '');
  const isOfOne =
    !isOfRecord && told !== undefined && [told.names, told.plates, told.numbers].some(({ length }) => length === 1);
  const kind = BELONGS_TO.find((each) => shown?.names?.some((name) => name.kind === each));
  const label = kind && KIND_OF_NAME[kind];
  // Trips to a town belong to whoever has his load there, and not to the customers who live in it.
  const asksOfTrips = (shown?.trips?.length ?? 0) > 0 && kind === 'customer' && WHOSE.test(read.words);
  if (label && (asksOfTrips || (!isOfOne && asksWhoseLoads(read))))
    return { ...read, pointsBack: true, says: new Set(['trips', 'customers', 'that']) };
  return label && !isOfOne && WHOSE.test(read.words) ? { ...read, says: new Set([label, 'which']) } : read;
}

const OF_ONE = /\b(?!(?:madereva|wamiliki|wateja)\b)\p{L}+\s+[ywzl]ake\b|\b(?:his|her|its)\b/iu;

/** "Dereva wake?" is that of one of them, and nobody knows which. */
export const isOfOneAmongMany = ({ words }: ReadRequest, { lines, plates }: ShownRows) =>
  OF_ONE.test(words) && Math.max(lines.length, plates.length) > 1;

/**
 * "Namba zao?", "wamiliki wao?", "bado wanadaiwa?" below a list: what its rows tell themselves, else what is known of the
 * people and the trucks in them.
 */
export function ofRowsShown(read: ReadRequest, before: AskedBefore): Answered | null {
  const { shown } = before;
  const isNamed = read.names.length + read.plates.length + read.numbers.length + read.left.length > 0;
  if (!shown || isNamed || !read.pointsBack || read.says.size === 0) return null;
  if (isOfOneAmongMany(read, shown)) return null;
  return (
    fromSameList(read, before, shown.few ?? []) ?? ofPeople(read, shown.names ?? []) ?? ofTrucks(read, shown.plates)
  );
}

const RANKS: readonly Meaning[] = ['most', 'least', 'which'];
const PEOPLE: readonly string[] = ['customers', 'suppliers', 'owners'];

/** "Which of them owes us more?" below the customers of one country: only these are held against each other. */
export function rankedAmongPeople(read: ReadRequest, before: AskedBefore): Answered | null {
  const names = before.shown?.names ?? [];
  const wasOfPeople = before.says.some((said) => PEOPLE.includes(said)) && before.says.every(isLabelOrAsking);
  const isRanked = read.says.has('most') || read.says.has('least');
  const asksNew = read.names.length + read.plates.length + read.numbers.length + read.left.length > 0;
  if (!wasOfPeople || !isRanked || asksNew || names.length < 2 || !pointsAmong(read)) return null;
  return ofPeople(read, names, [...OF_PEOPLE, ...RANKS]);
}

/** "Jumla yake?", "za wateja gani?", "ya kwanza ni ya gari gani?" below the three largest: of these, and no others. */
export function ofFewShown(read: ReadRequest, before: AskedBefore): Answered | null {
  const few = before.shown?.few ?? [];
  const asksNew =
    read.names.length + read.plates.length + read.numbers.length + read.periods.length + read.left.length > 0;
  const isOther = read.first !== undefined || [...ONE_RECORD, ...OTHERS].some((said) => read.says.has(said));
  if (few.length === 0 || asksNew || isOther || read.says.size === 0 || !pointsAmong(read)) return null;
  const one = read.nth ? few[read.nth - 1] : undefined;
  return fromSameList(read, before, one ? [one] : few) ?? (one ? null : rowsFollowed(read, before));
}

const THAT_PERSON =
  /\b(?:mmiliki|dereva|mteja|supplier)\s+(?:huyo|huyu)\b|\b(?:that|this) (?:owner|driver|customer|supplier)\b/i;

/** "Mmiliki huyo ana gari zingine?" below one truck is about its owner, whoever else was spoken of. */
export function ofThatPerson(read: ReadRequest, { shown }: AskedBefore): Answered | null {
  const label = LABELS.find((each) => read.says.has(each));
  const [person, another] = (shown?.names ?? []).filter(({ kind }) => KIND_OF_NAME[kind] === label);
  const isNamed = read.names.length + read.plates.length + read.numbers.length + read.left.length > 0;
  if (!THAT_PERSON.test(read.words) || !label || !person || another || isNamed) return null;
  const says = new Set([...read.says].filter((said) => ![label, 'that', 'others'].includes(said)));
  const whole = { ...read, says, pointsBack: false, names: [{ from: 0, to: 0, meant: [person] }] };
  const found = findAnswer(whole, 'loosely');
  return found && { found, read: whole };
}
