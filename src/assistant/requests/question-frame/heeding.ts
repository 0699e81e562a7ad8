import { COST_TYPES, isPriceThere } from '@/assistant/answers/records/costs-invoices/expenses';
import { choosesToday } from '@/assistant/requests/reader/askedDays';
import { isPlace } from '@/assistant/requests/reader/placeRoles';
import { businessDay } from '@/core/time/businessTime';
import type { CompanyName, Mention, NameKind } from '@/records/matching/mentions';
import type { AssistantAction, PartOfList } from '../assistantAction';
import type { Meaning } from '../meanings';
import type { ReadRequest } from '../readRequest';
import type { AnswerFrame, AskedFor } from './answerFrame';
import { asksForAll, asksForRows, asksLitres } from './rowsAsked';

/** Any answer takes them. */
export const ASKING: readonly Meaning[] = ['count', 'amount', 'which', 'who'];
/** They only say what kind of name stands beside them. */
const LABELS: readonly (readonly [Meaning, NameKind])[] = [
  ['customers', 'customer'],
  ['suppliers', 'supplier'],
  ['banks', 'bank'],
  ['owners', 'owner'],
  ['drivers', 'driver'],
  ['staff', 'employee'],
  ['stock', 'item'],
];

/** "Both Mkuki stations", "supplier Gurudumu": the word says what the name beside it is, and asks nothing. */
export const labelsOf = (kinds: readonly (NameKind | undefined)[]): readonly Meaning[] =>
  LABELS.flatMap(([label, kind]) => (kinds.includes(kind) ? label : []));

export type Found =
  | { readonly action: AssistantAction; readonly asked: AskedFor }
  /** Several go by this name. */
  | { readonly unsure: Mention };

const TELLS_OF_MANY: readonly AssistantAction['kind'][] = ['tell_records', 'export_records', 'email_file'];

const split = (list = '') => list.split(' ').filter(Boolean);

/** What a frame answers to the request; null where it leaves out a word of it. */
export function answerIn(frame: AnswerFrame, read: ReadRequest): Found | null {
  // To compare two is to tell what each comes to.
  const comparing = read.names.length > 1 && frame.tellsAll ? (['compare'] as const) : [];
  const heeded = [...split(frame.heeds), ...(frame.asks ?? ASKING), ...comparing];
  const names = read.names.map((mention) => ({ mention, meant: whoIsMeant(mention, frame.names ?? [], read) }));
  const labels = labelsOf(names.map(({ meant }) => meant[0]?.kind));
  const [plate, otherPlate] = read.plates;
  const [number, otherNumber] = read.numbers;
  const [period, otherPeriod] = read.periods;
  const today = businessDay();
  const has = { name: names.length > 0, plate: plate !== undefined, number: number !== undefined };
  const mayLeaveOut = [
    ...(frame.names ?? []),
    ...(frame.ofTruck ? (['truck'] as const) : []),
    ...(frame.ofNumber ? (['number'] as const) : []),
  ];
  const leftOut = read.leftOut.map((mention) =>
    whoIsMeant(mention, frame.excepts === undefined ? [] : mayLeaveOut, read),
  );
  const fits =
    [...read.says].every((said) => heeded.includes(said) || labels.includes(said)) &&
    names.every(({ meant }) => meant.length > 0) &&
    leftOut.every((meant) => meant.length > 0) &&
    (!frame.about || has[frame.about]) &&
    (frame.about === 'number' || frame.ofNumber || !has.number) &&
    // "HL-0347 nani aliitengeneza?" asks for no repair.
    !(frame.ofTrip && /^[a-z]/i.test(number ?? '')) &&
    (frame.about === 'plate' || frame.ofTruck || !has.plate) &&
    // "Mafuta wapi rahisi? Wastani, sio lita moja moja": what is asked for isn't left out.
    read.except.every((meaning) => split(frame.excepts).includes(meaning) && !read.says.has(meaning)) &&
    (frame.limited || !read.limit || (frame.isList && read.limit.isCount)) &&
    // A list that has each of them once counts nothing of theirs.
    !(read.limit?.isCount && frame.countsBy?.length === 0) &&
    (frame.limited || frame.isList || !read.first) &&
    // One average tells nothing of each, and what was spent on the road to two towns stands below both.
    !(comparing.length > 0 && read.says.has('compare') && isTogether(read)) &&
    // Who has paid nothing hasn't paid so much, either.
    !(read.says.has('nothing') && read.limit) &&
    (frame.inDollars || read.currency !== 'USD') &&
    // What one truck's trips cost is compared elsewhere.
    !(read.says.has('compare') && plate && !otherPlate && !period) &&
    (!frame.isList || !read.says.has('compare') || holdsTwo(frame, read)) &&
    (frame.isList || !(otherPlate || otherNumber || read.search || read.nth)) &&
    (!otherPeriod || (frame.isList === true && read.comparesTimes && tellsOfBothTimes(read))) &&
    (frame.ofDays || !period || (period.from === today && period.to === today)) &&
    (read.format === undefined || heeded.includes('file') || frame.about === 'number');
  if (!fits) return null;
  const isOneKind = (meant: readonly CompanyName[]) => meant.every(({ kind }) => kind === meant[0]?.kind);
  const isOneName = (meant: readonly CompanyName[]) =>
    isOneKind(meant) && meant.every(({ name }) => name === meant[0]?.name);
  const maySumUp = (meant: readonly CompanyName[]) =>
    (isOneName(meant) || (frame.tellsAll && isOneKind(meant))) && !meant.some(hasNamesake(meant));
  const unsure = names.find(({ meant }) => !(maySumUp(meant) || frame.tellsAll === 'anybody'));
  if (unsure) return { unsure: { ...unsure.mention, meant: unsure.meant } };
  const asked: AskedFor = {
    says: [...read.says],
    except: read.except,
    leftOut: leftOut.flat(),
    names: names.flatMap(({ meant }) => meant),
    plate,
    number,
    period,
    ...(otherPlate && { plates: read.plates }),
    ...(otherNumber && { numbers: read.numbers }),
    ...(otherPeriod && { periods: read.periods }),
    ...(read.search && { search: read.search }),
    ...(read.rows && { rows: read.rows }),
    ...(read.takenOut && { takenOut: read.takenOut }),
    ...(read.broughtIn && { broughtIn: read.broughtIn }),
    ...(read.columns && { columns: read.columns }),
    ...(read.orderedBy && { orderedBy: read.orderedBy }),
    ...(read.nth && { nth: read.nth }),
    ...(read.daysBy && { daysBy: read.daysBy }),
    ...(choosesToday(read) && { isOfThatDay: true }),
    ...(asksLitres(read) && { isByLitre: true }),
    ...(asksForRows(read) && { areListed: true }),
    ...(asksForAll(read) && { areAllTold: true }),
    currency: read.currency,
    limit: read.limit,
    first: read.first,
    format: read.format,
    isByMail: read.isByMail,
  };
  const action = frame.answer(asked);
  // What was taken out of one list, or put to it, says nothing of another.
  const isOfList = ({ about }: PartOfList) => action !== null && 'about' in action && action.about === about;
  if (![...(read.takenOut ?? []), ...(read.broughtIn ?? [])].every(isOfList)) return null;
  // Only who tells of the records takes several names.
  return action && (read.names.length < 2 || TELLS_OF_MANY.includes(action.kind)) ? { action, asked } : null;
}

/** Two times are told by their sums alone, and by their parts only where these have risen or fallen. */
const tellsOfBothTimes = ({ says }: ReadRequest) =>
  !(says.has('each') || says.has('kinds')) || says.has('changed') || says.has('compare');

/** Two owners of one name, or two drivers, are two. */
const hasNamesake =
  (meant: readonly CompanyName[]) =>
  ({ kind, name, id }: CompanyName) =>
    (kind === 'owner' || kind === 'driver') &&
    meant.some((other) => other.kind === kind && other.name === name && other.id !== id);

export const IN_DOLLARS = /\b(?:dollars|usd)\b/i;
const AT_SOMEBODY = /\b(?:kwa|with)\s*$/i;

/** "Tuna dola ngapi QIM?" means the account "QIM TRANSPORT dollars", and "kwa QIM" the supplier. */
function dollarAccounts({ from, meant, also = [] }: Mention, { words, currency }: ReadRequest): readonly CompanyName[] {
  if (currency !== 'USD' || AT_SOMEBODY.test(words.slice(0, from))) return [];
  // "Account ya dola ya Harbo": of all its accounts, that one.
  return [...(meant.length > 1 ? meant : []), ...also].filter(
    ({ kind, name }) => kind === 'bank' && IN_DOLLARS.test(name),
  );
}

const isTogether = ({ says, names }: ReadRequest) =>
  says.has('average') || names.every(({ meant }) => meant.every(({ kind }) => isPlace(kind)));

/** Two times, trucks, names or states, such as "matairi na vipuri, tofauti ngapi?", or all of a kind: "compare diesel per supplier" */
function holdsTwo({ excepts, countsBy = [] }: AnswerFrame, { says, periods, plates, names }: ReadRequest): boolean {
  const states = split(excepts).filter((state) => [...says].some((said) => said === state));
  const isOfEach = names.length + plates.length === 0 && countsBy.some((kind) => says.has(kind));
  return isOfEach || [periods, plates, names, states].some(({ length }) => length > 1);
}

/** Every driver works for the company: they are one person. */
function asOnePerson(meant: readonly CompanyName[]): readonly CompanyName[] {
  const isDriver = (name: string) => meant.some((other) => other.kind === 'driver' && other.name === name);
  return meant.filter(({ kind, name }) => kind !== 'employee' || !isDriver(name));
}

const ON_ROAD: readonly Meaning[] = ['trucks', 'trips', 'ways', 'drivers'];
const SEVERAL_TRUCKS = /\b(?:magari|malori|vyuma|trucks|lorries)\s+(?:ya|of)\b/i;
const SPENT: readonly Meaning[] = ['expenses', 'orders', ...COST_TYPES];
const PAID_TO: readonly Meaning[] = ['paidOut', 'payments', 'owing', 'suppliers', 'perUnit'];
const TRUCKS_OF = /\b(?:ma)?(?:gari|lori)\s+[ywzl]a\s*$|\b(?:trucks|lorries)\s+of\s*$/i;
/** "Aliondoka lini?" */
const GOES =
  /(?<!\p{L})(?:yu[kp]o|a(?:li|me|mesha|na|ta)(?:ondok|tok|fik|wasil|end|elek|rud|anz|paki|shush|vuk|chelew)\p{L}*)(?!\p{L})/iu;
const THEIR_OWN: readonly Meaning[] = ['trucks', 'owners', 'trailers', 'money'];

/** "Tumeshalipa Rusumo?": towns get no money, but whoever is called after one does. */
const WE_PAID =
  /\b(?:(?:tu|ni)(?:li|me(?:sha)?)(?:wa|m)?lipa|(?:we|i)(?:['’]ve| have)?(?: already)? paid)\s+(?:[^,.;?]+(?:,|\s(?:na|and|au|or))\s+)?$/i;
/** "Nani tunamlipa zaidi kwa clearance, Rusumo au Kasumbalesa?" */
const WHOM_WE_PAY =
  /\b(?:nani|who)\b.*\b(?:(?:tu|ni)(?:na|li|me(?:sha)?)(?:wa|m)lipa|(?:do|did|have) we pa(?:y|id))\b/i;

const sellersIn = ({ meant, also = [] }: Mention) =>
  meant.every(({ kind }) => isPlace(kind)) ? also.filter(({ kind }) => kind === 'supplier') : [];

function whoIsMeant(mention: Mention, kinds: readonly NameKind[], read: ReadRequest): readonly CompanyName[] {
  const { says } = read;
  // "Mafuta wapi rahisi, Makambako au Isaka?": whoever sells it there.
  const isSeller =
    isPriceThere({ says: [...says] }) ||
    WE_PAID.test(read.words.slice(0, mention.from)) ||
    WHOM_WE_PAY.test(read.words);
  const sellers = isSeller && kinds.includes('supplier') ? sellersIn(mention) : [];
  if (sellers.length > 0) return sellers;
  const accounts = kinds.includes('bank') ? dollarAccounts(mention, read) : [];
  if (accounts.length > 0) return accounts;
  // "Magari yametoka Dar" speaks of no till there.
  const places = mention.meant.filter(({ kind }) => isPlace(kind));
  if (places.length > 0 && ON_ROAD.some((said) => says.has(said)))
    return places.filter(({ kind }) => kinds.includes(kind));
  // Of an owner and a driver of one name, the driver is on the road.
  const drivers = mention.meant.filter(({ kind }) => kind === 'driver');
  const isOwnerToo = drivers.length > 0 && mention.meant.some(({ kind }) => kind === 'owner');
  const isOnRoad = says.has('where') || GOES.test(read.words);
  if (isOwnerToo && isOnRoad && kinds.includes('driver') && !THEIR_OWN.some((said) => says.has(said))) return drivers;
  // "Magari ya Kassim Kessy": a driver has one.
  if (isOwnerToo && SEVERAL_TRUCKS.test(read.words) && !says.has('drivers'))
    return mention.meant.filter(({ kind }) => kind === 'owner' && kinds.includes(kind));
  // "Gharama za QIM" are those of our company, and not of the supplier who is called so.
  const companies = (mention.also ?? []).filter(({ kind }) => kind === 'company' && kinds.includes(kind));
  const before = read.words.slice(0, mention.from);
  const isSpent = SPENT.some((said) => says.has(said)) && !PAID_TO.some((said) => says.has(said));
  if (companies.length > 0 && (TRUCKS_OF.test(before) || (isSpent && !AT_SOMEBODY.test(before)))) return companies;
  const labelled = LABELS.flatMap(([label, kind]) => (says.has(label) ? kind : []));
  // "Salio la dola Pwani": of a bank and a customer, the bank keeps dollars for us.
  const isOfAccount = read.currency === 'USD' && says.has('balance') && labelled.length === 0;
  const banks = isOfAccount && !AT_SOMEBODY.test(before) ? mention.meant.filter(({ kind }) => kind === 'bank') : [];
  if (banks.length > 0 && kinds.includes('bank')) return banks;
  // "Mshahara wa dereva Kassim Kessy": drivers work here, too.
  const isCalled = ({ kind }: CompanyName) =>
    labelled.includes(kind) || (kind === 'employee' && labelled.includes('driver') && kinds.includes(kind));
  const whole = mention.meant.filter(isCalled);
  // "Accounts of QIM" are those of that company, and not the supplier's.
  // "Agents of Tunduma" are those who are there, whoever is called after the town.
  const isOfTown = places.length > 0 && kinds.every((kind) => isPlace(kind) || labelled.includes(kind));
  const called = whole.length > 0 || isOfTown ? whole : (mention.also ?? []).filter(isCalled);
  const fitting = (called.length > 0 ? called : mention.meant).filter(({ kind }) => kinds.includes(kind));
  // "Trucks of QIM" are those of the company QIM TRANSPORT, whoever else is called so, and "orders of Kibaha" those of
  // the supplier there.
  const isOnlyPlace = mention.meant.every(({ kind }) => kind === 'place');
  const others = (mention.also ?? []).filter(({ kind }) => (isOnlyPlace || kind === 'company') && kinds.includes(kind));
  // "Dereva wa T 476 DMU, ana leseni?": whoever drives works here, too.
  const staff = kinds.includes('employee')
    ? drivers.map((name) => ({ ...name, kind: 'employee' as const, id: '' }))
    : [];
  return fitting.length > 0 ? asOnePerson(fitting) : staff.length > 0 ? staff : called.length > 0 ? [] : others;
}
