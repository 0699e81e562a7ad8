import { PAPER_TYPES } from '@/assistant/answers/records/trucks-trips/papers';
import { NAMES_KIND } from '@/assistant/requests/followUp';
import type { Meaning } from '@/assistant/requests/meanings';
import { isPlace } from '@/assistant/requests/reader/placeRoles';
import type { ReadRequest } from '@/assistant/requests/readRequest';
import { GOT_MONEY, NO_SUBJECT } from '@/assistant/requests/talkBefore';
import type { AskedBefore } from '@/assistant/turn/conversationMemory';
import type { CompanyName, NameKind } from '@/records/matching/mentions';
import { firmsIn, firmsNamedLast, firmsSpokenOf, truckSpokenOfLast } from './namedLast';
import { HAVE_PAID } from './whetherSo';

/**
 * A message speaks of one kind of thing: "wanadaiwa" of firms, "zisizo na trela" of trucks. Where the request before it was
 * of another kind, the last one of the fitting kind is meant.
 */
type ByKind = (read: ReadRequest, before: AskedBefore) => AskedBefore;

const isNamed = ({ names, plates, numbers }: ReadRequest) => names.length + plates.length + numbers.length > 0;

const only = (says: Meaning, names: readonly CompanyName[] = []): AskedBefore => ({
  says: [says],
  names,
  plates: [],
  numbers: [],
  periods: [],
});

const THEY =
  /(?<!\p{L})(?:(?:ha)?wa(?:na|me|li|mesha|ta|ja|ka)\p{L}{3,}|tu(?:na|li|me|mesha|ta)wa\p{L}{3,}|[ywzl]ao|kwao|nao|hao|wao|they|them|theirs?)(?!\p{L})/iu;
/** A truck owes nothing, and nobody owes it anything. */
const BETWEEN_FIRMS: readonly Meaning[] = ['owed', 'owing', 'debt', 'received'];
const SAID_BESIDE: readonly Meaning[] = [...BETWEEN_FIRMS, ...NO_SUBJECT, 'invoices', 'unpaid', 'balance', 'money'];

/** "Wanatudai au tunawadai?" below where a truck is: the firm whose load it carries, and not that truck's costs. */
const firmMeant: ByKind = (read, before) => {
  const { words, says } = read;
  const asksDebt =
    (BETWEEN_FIRMS.some((said) => says.has(said)) || (says.has('invoices') && says.has('unpaid'))) &&
    [...says].every((said) => SAID_BESIDE.includes(said));
  const wasOfThing = before.plates.length + before.numbers.length > 0 && firmsIn(before.names).length === 0;
  // "Wamelipa?" below one invoice
  const [number = ''] = before.told?.numbers ?? [];
  const isOfBill = HAVE_PAID.test(words) && (/^[a-z]/i.test(number) || says.has('invoices'));
  if (!asksDebt || !wasOfThing || isNamed(read) || !THEY.test(words) || isOfBill) return before;
  const meant = firmsSpokenOf(before);
  const [firm] = meant;
  return firm ? only(firm.kind === 'customer' ? 'customers' : 'suppliers', meant) : before;
};

const ITS = /(?<!\p{L})(?:[ylw]ake|its|dereva|the driver)(?!\p{L})/iu;
const TRUCKS_HAVE: readonly string[] = [...PAPER_TYPES, 'papers', 'trailers', 'drivers', 'diesel', 'tyres'];

/** "Na bima yake?" below what the firm owes whose load a truck carries: firms have none here. */
const truckMeant: ByKind = (read, before) => {
  const subject = [...read.says].filter((said) => !NO_SUBJECT.includes(said));
  const isOfTruck = subject.some((said) => TRUCKS_HAVE.includes(said)) && ITS.test(read.words) && !isNamed(read);
  const wasOfFirm = before.names.length > 0 && before.names.every(({ kind }) => kind === 'customer');
  const plate = isOfTruck && wasOfFirm && before.plates.length === 0 ? truckSpokenOfLast(before) : undefined;
  return plate ? { ...only('trucks'), plates: [plate] } : before;
};

/** "Safari iliyopita ilitumia ngapi?" below where a truck was filled: only a truck has a trip before its last one. */
const truckOfTripBefore: ByKind = (read, before) => {
  const isOfNobody = before.names.length + before.plates.length + before.numbers.length === 0;
  if (!read.says.has('tripBefore') || !isOfNobody || isNamed(read)) return before;
  const [plate] = before.beside?.find(({ plates }) => plates.length === 1)?.plates ?? [truckSpokenOfLast(before)];
  return plate ? { ...before, plates: [plate], shown: undefined, told: undefined } : before;
};

const HAVE_OR_LACK: readonly Meaning[] = ['noTrailer', 'hasTrailer', 'noDriver', 'hasDriver', 'noTruck', 'without'];

/** "Na zisizo na trela ni zipi?" below one truck chooses among all of them. */
const amongAllTrucks: ByKind = (read, before) =>
  before.plates.length === 1 &&
  read.says.has('which') &&
  !read.says.has('others') &&
  HAVE_OR_LACK.some((said) => read.says.has(said)) &&
  !isNamed(read)
    ? only('trucks')
    : before;

/** "Na wiki iliyopita?" below what an amount was for: other days have another amount, paid to the same one. */
const samePayee: ByKind = (read, before) => {
  const isOfOtherDays = read.periods.some(({ from }) => before.periods.every((each) => each.from !== from));
  // "Ile 18m ya truck owners" says itself who got it.
  const wereSaid = before.says.some((said) => GOT_MONEY.includes(said));
  const payees = wereSaid ? before.names : firmsIn(before.told?.names).slice(0, 1);
  const isOfAmount = before.limit?.exactly !== undefined && !read.limit;
  if (!isOfAmount || !isOfOtherDays || !(wereSaid || payees.length > 0) || isNamed(read)) return before;
  return { ...before, limit: undefined, names: payees, shown: undefined, told: undefined };
};

/** "Zote zimeshapakia?", and then "za Kigali ni za nani?": of the list, and not only of those that have loaded. */
const allOfList: ByKind = (read, before) => {
  const asksMore = [...read.says].some((said) => said !== 'that') || read.first !== undefined;
  return (before.isWhetherSo && read.names.length > 0 && asksMore && before.after) || before;
};

const IS_PAID: readonly Meaning[] = ['unpaid', 'paid'];

/** "Ambao hawajalipwa" below whether an account suffices for the salaries: an account is never paid. */
const billsMeant: ByKind = (read, before) =>
  IS_PAID.some((said) => read.says.has(said)) && !isNamed(read) && before.names.some(({ kind }) => kind === 'bank')
    ? (before.after ?? before)
    : before;

const OF_MANY: readonly (readonly [NameKind, Meaning, RegExp])[] = [
  ['driver', 'drivers', /(?<!\p{L})(?:madereva|drivers)(?!\p{L})/iu],
  ['customer', 'customers', /(?<!\p{L})(?:wateja|customers|clients)(?!\p{L})/iu],
  ['owner', 'owners', /(?<!\p{L})(?:wamiliki|owners)(?!\p{L})/iu],
];
const OF_THOSE = /(?<!\p{L})(?:hao|hawa|wa(?:ke|o)|those|these|their|his|her|them|they)(?!\p{L})/iu;

/** "Madereva wamelipwa posho ngapi?" below what one of them got: he isn't several. */
export function asksOfAllSuch(read: ReadRequest, { names: [name, another] }: AskedBefore): boolean {
  const asksMore = (label: Meaning) => [...read.says].some((said) => said !== label && !NO_SUBJECT.includes(said));
  const kind = OF_MANY.find(([, label, many]) => many.test(read.words) && asksMore(label))?.[0];
  return kind !== undefined && name?.kind === kind && !another && !OF_THOSE.test(read.words) && !isNamed(read);
}
const allSuch: ByKind = (read, before) =>
  asksOfAllSuch(read, before) ? { ...before, names: [], shown: undefined, told: undefined } : before;

export const THOSE_OF_MANY =
  /^\W*(?:(?:na|and)\s+)?(?:(?:zile|yale|wale)\s+)?[zyw]a\s+(?:wenye\s+(?:ma)?gari|wamiliki|madereva|wateja|suppliers)\W*$/i;

/** "Na zile za wenye magari?" below what one driver has asked for: he is none of them. */
const ofOthersKind: ByKind = (read, before) =>
  THOSE_OF_MANY.test(read.words) && !isNamed(read) && before.names.length === 1 && before.plates.length === 0
    ? { ...before, names: [], shown: undefined, told: undefined }
    : before;

const BY_KIND: readonly ByKind[] = [
  allSuch,
  ofOthersKind,
  billsMeant,
  samePayee,
  allOfList,
  firmMeant,
  truckMeant,
  truckOfTripBefore,
  amongAllTrucks,
];

export const meantByKind = (read: ReadRequest, before: AskedBefore | undefined): AskedBefore | undefined =>
  before && BY_KIND.reduce((meant, byKind) => byKind(read, meant), before);

const THEIRS = /(?<!\p{L})(?:[yzwl]ao|their)(?!\p{L})/iu;

/** "Mzigo wao wa Arusha uko wapi?" below what a customer owes: his load for that town, and nobody else's. */
export function withWhoseThere(read: ReadRequest, before: AskedBefore | undefined): ReadRequest {
  const { words, says, names, plates, numbers } = read;
  // "Zile za wenye magari" says itself whose they are.
  if (THOSE_OF_MANY.test(words))
    return { ...read, pointsBack: false, says: new Set([...says].filter((said) => said !== 'that')) };
  const isOfTown = names.length > 0 && names.every(({ meant }) => meant.every(({ kind }) => isPlace(kind)));
  const namesPeople = NAMES_KIND.some((kind) => says.has(kind));
  const isTheirs = isOfTown && THEIRS.test(words) && !namesPeople && plates.length + numbers.length === 0;
  const firms = isTheirs ? firmsNamedLast(before) : [];
  const theirs = firms.map((firm) => ({ from: 0, to: 0, meant: [firm] }));
  return theirs.length > 0 ? { ...read, names: [...theirs, ...names], pointsBack: false } : read;
}
