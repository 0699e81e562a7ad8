import { COST_TYPES, tripOf } from '@/assistant/answers/records/costs-invoices/expenses';
import { PAPER_TYPES } from '@/assistant/answers/records/trucks-trips/papers';
import { ALL_OF_THEIRS, asksSeveralOfTheirs } from '@/assistant/requests/follow-ups/beyondThose';
import { IS_ITS, LABELS } from '@/assistant/requests/followUp';
import type { Meaning } from '@/assistant/requests/meanings';
import { daysAsked } from '@/assistant/requests/reader/askedDays';
import { isPlace } from '@/assistant/requests/reader/placeRoles';
import { isOfUnnamedThing } from '@/assistant/requests/reader/unnamedSubject';
import type { ReadRequest } from '@/assistant/requests/readRequest';
import { isMeasure, SENDS } from '@/assistant/requests/talkBefore';
import type { AskedBefore } from '@/assistant/turn/conversationMemory';
import type { NameKind } from '@/records/matching/mentions';

/** What a message may ask of whoever or whatever the answer before it came down to. */
interface OfLastTold {
  /** The likeliest first. */
  readonly wholes: readonly ReadRequest[];
  /** It can hardly speak of anything else that was asked before. */
  readonly isMeant: boolean;
}

/** What one trip cost and brought in is found by its number. */
const OF_TRIP: readonly Meaning[] = ['expenses', 'income', 'profit', 'loss', 'invoices'];
const GAINS: readonly Meaning[] = ['income', 'profit', 'loss'];
const OF_ITSELF: readonly Meaning[] = ['paid', 'unpaid', 'balance', 'trucks', 'when', 'late'];
const RANKS = ['last', 'most', 'least', 'longest'];
const ASKS: readonly Meaning[] = ['which', 'who', 'count', 'amount', 'that'];
const OF_ALL = /\b(?:wote|zote|yote|all|total|tuna\w*|tume\w*|we|\w*ngapi)\b/i;
const FEW_WORDS = 3;

const DONE_ON_ROAD: readonly Meaning[] = ['loaded', 'offloaded', 'arrived', 'wentOut', 'crossed'];

const isOfTrip = (number = '') => /^\d/.test(number);

/** "Na ya Jumatatu ilikuwa ngapi?" */
const OF_DAY = /^\W*(?:na\s+)?[ywzl]a\s/i;

/** "Gharama mpaka leo" below one trip, "imelipwa?" below the last invoice: the one that was told is meant. */
function isOfToldNumber(read: ReadRequest, { told, plates, says: was }: AskedBefore): boolean {
  const { words, says, periods, pointsBack } = read;
  const subject = [...says].filter((said) => !ASKS.includes(said));
  if (told?.numbers.length !== 1 || subject.length === 0 || periods.length > 0) return false;
  // "Invoice yao ya mwisho" below their largest is another one.
  const isOfAnother = says.has('invoices') && RANKS.some((rank) => subject.some((said) => said === rank));
  if (ALL_OF_THEIRS.test(words) || asksSeveralOfTheirs(read) || isOfAnother) return false;
  // "Gharama zake?" below what a truck has earned is about the truck, and not the one invoice.
  if (plates.length > 0 && says.has('expenses') && !isOfTrip(told.numbers[0])) return false;
  // "Na hasara?" after the largest profit is about another one.
  if (says.has('loss') && was.includes('profit')) return false;
  const isBare = words.trim().split(/\s+/).length <= FEW_WORDS && !OF_ALL.test(words) && subject.length === 1;
  // An invoice earns nothing by itself.
  const isOfInvoice = !isOfTrip(told.numbers[0]) && GAINS.some((said) => says.has(said));
  const asksTrip =
    !isOfInvoice && subject.some((said) => OF_TRIP.includes(said)) && was.some((said) => !RANKS.includes(said));
  const asksItself = was.some((said) => RANKS.includes(said)) && subject.every((said) => OF_ITSELF.includes(said));
  return (asksTrip && (isBare || pointsBack)) || (asksItself && (pointsBack || IS_ITS.test(words.trim())));
}

const OF_THING = /^\W*(?:na\s+)?(?:i|li|ki)(?:ko|po|na|me|li)/i;
/** "Orodha ya malipo hayo" */
const THINGS = /\b(?:hizo|hizi|hayo|haya|those|these)\b/i;
/** "Jumla yake" is that of all. */
const OF_SUM = /\b(?:jumla|total)\b/i;
/** "Who owes us the most?", and then "their oldest invoice": of several, "which customers" would have asked. */
const OF_THEM = /\b(?:their|theirs|them|they|[ywzl]ao|tu(?:li|me|mesha|na)wa[a-z]{3,})\b/i;
/** "Tulimlipa lini?" */
const OF_ONE =
  /\b(?:[ywzl]ake|kwake|his|her|its?|tu(?:li|me|mesha|na)m[a-z]{3,})\b|\b(?:i|li|u|yu)[kp]o wapi\b|^\W*(?:na\s+)?a(?:li|me|na)[a-z]{3,}/i;
/** "Ilienda wapi?" */
const ITS_DEED = /^\W*(?:na\s+)?(?:h[iy]+o|hilo|ile|lile)?\s*(?:i|li)(?:li|me|mesha|na)[a-z]{3,}/i;
/** "Wamelipa lini?", "anadaiwa ngapi?": no invoice does it, and no trip. */
const PEOPLE_DO =
  /^\W*(?:(?:na|je)\s+)*(?:ha)?(?:a|wa)(?:(?:li|me|mesha|na|ja)[a-z]{3,}|na\s+(?:ma)?deni)|\b(?:do|did|have) they\b/i;

/** "Tunadaiwa nao ngapi?" below one order asks about whoever sold it. */
export const WITH_THEM = /\b(?:nao|naye|kwao|kwake|with (?:them|him|her))\b/i;

/** "Ana gari nyingine?" below the owner of one asks for all that he has. */
const HAVE_OTHERS = /\b(?:w?ana(?:miliki)?|[ywzl]ake|[ywzl]ao|has|have|his|her|their)\b/i;

/** "Wana magari mengine njiani?" speaks of a firm, and of no driver. */
export const THEY_HAVE = /^\W*(?:(?:na|je|kwani)\s+)*wana\s|\b(?:do|have) they\b/i;

const asksWhose = (says: Iterable<string>) => [...says].some((said) => LABELS.some((label) => label === said));

/** Where nothing else says of what, "ana zingine?" below the owner of a truck asks for trucks. */
function withAllTheirs(says: ReadonlySet<Meaning>, before: AskedBefore): ReadonlySet<Meaning> {
  const things = [...says].filter((said) => said !== 'others');
  const wasOfTruck = before.plates.length === 1 && (asksWhose(before.says) || before.says.includes('who'));
  if (things.length === says.size) return says;
  return things.length > 0 ? new Set(things) : wasOfTruck ? new Set(['trucks']) : says;
}

const OF_PERSON = /\b(?:[yzlw]ao|his|her|their|he|she|they|naye|nao|kwake|kwao)\b/i;
/** Its driver and its owner have other things. */
const TRUCKS_HAVE: readonly string[] = [
  ...COST_TYPES.filter((type) => type !== 'allowance'),
  ...PAPER_TYPES,
  ...OF_TRIP,
  'papers',
  'trips',
];

/** "Who drives T 103 DQC?", and then "bima yake": the truck was named, and has it itself. */
const isOfNamedTruck = ({ words, says }: ReadRequest, { plates }: AskedBefore) =>
  plates.length === 1 &&
  !OF_PERSON.test(words) &&
  !PEOPLE_DO.test(words) &&
  [...says].some((said) => TRUCKS_HAVE.includes(said));

/** "Mteja wake nani?", and then "anadaiwa kiasi gani?" is about that customer, and not about the truck. */
function isOfPerson(read: ReadRequest, before: AskedBefore): boolean {
  const isWithThem = WITH_THEM.test(read.words);
  return (
    (isWithThem || asksWhose(before.says)) &&
    !asksWhose(read.says) &&
    // "Supplier wa mafuta Tunduma ni nani?" names no one.
    before.names.every(({ kind }) => isPlace(kind)) &&
    !isOfNamedTruck(read, before) &&
    (isWithThem || before.numbers.length === 0 || PEOPLE_DO.test(read.words)) &&
    !read.says.has('where') &&
    // "How long has it been there?"
    (!read.says.has('howLong') || PEOPLE_DO.test(read.words)) &&
    !THINGS.test(read.words) &&
    !isOfUnnamedThing(read)
  );
}

/** "Ipi imekaa zaidi?", and then "dereva wake nani?": the first one is meant, and not all of them. */
function isOfFirst({ words, pointsBack }: ReadRequest, { told, says, names }: AskedBefore): boolean {
  // So is "ya tatu".
  const wasOfOne = told?.isOfPlace || says.some((said) => RANKS.includes(said));
  if (!told || !pointsBack || OF_SUM.test(words) || !wasOfOne) return false;
  const [number = '', other] = told.numbers;
  // A truck has made the trip that was told, and does other things, too.
  const isOfRecord = number !== '' && !other && !isOfTrip(number);
  const isOfTruck = told.plates.length === 1 && (told.names.length === 0 || says.includes('trucks'));
  const isOfThem =
    (says.includes('who') && OF_THEM.test(words)) ||
    (told.numbers.length === 1 && names.length === 0 && PEOPLE_DO.test(words));
  return OF_ONE.test(words) || ((isOfRecord || isOfTruck) && ITS_DEED.test(words)) || (isOfThem && !asksWhose(says));
}

/** A trip that was asked for is still spoken of, however many costs or invoices it has. */
function toldBy({ told, numbers }: AskedBefore): AskedBefore['told'] {
  return told ?? (numbers.length === 1 && isOfTrip(numbers[0]) ? { names: [], plates: [], numbers } : undefined);
}

const OF_MONEY: readonly Meaning[] = ['owed', 'owing', 'debt', 'unpaid', 'invoices', 'received'];
const OF_TRUCK: readonly Meaning[] = ['where', 'standing', 'drivers', 'owners', 'trailers'];
const THEIR_THINGS = /\b[yzwl]ao\b|\btheir\b/i;
const isParty = (kind: NameKind) => kind === 'customer' || kind === 'supplier' || kind === 'owner';
const named = (name: AskedBefore['names'][number]) => ({ from: 0, to: 0, meant: [name] });

/** "Anadaiwa ngapi?" below who owes most to one of our companies: to that one, where the answer can tell. */
function alsoOfCompany({ names }: AskedBefore, whole: ReadRequest): readonly ReadRequest[] {
  const companies = names.filter(({ kind }) => kind === 'company').map(named);
  const isOfCompany = whole.names.some(({ meant }) => meant.some(({ kind }) => kind === 'company'));
  const asksMoney = [...whole.says].some((said) => OF_MONEY.includes(said)) && !isOfCompany;
  return companies.length > 0 && asksMoney ? [{ ...whole, names: [...companies, ...whole.names] }, whole] : [whole];
}

/** "The three who owe most" are some of those told: their own list knows which. */
const asksFewer = ({ says, first }: ReadRequest, { told }: AskedBefore): boolean =>
  first !== undefined && says.has('most') && (told?.names.length ?? 0) > first;

/** "Namba yake?" asks about those to whom the answer before it came down, each in turn. */
export function ofLastTold(read: ReadRequest, asked: AskedBefore | undefined): OfLastTold {
  const told = asked && toldBy(asked);
  const before = asked && { ...asked, told };
  const isOfNumber = before !== undefined && isOfToldNumber(read, before);
  const isNamed = read.names.length + read.plates.length + read.numbers.length > 0;
  // "What's the customer paying for that trip?"
  const isOfThatTrip = read.says.has('thisTrip') && told?.plates.length === 1;
  const pointsBack = read.pointsBack || isOfNumber || isOfThatTrip || WITH_THEM.test(read.words);
  // "Hii ya leo je?" means another record, and asks nothing of the one that was told.
  const asksOnly = [...read.says].every((said) => said === 'that' || (OF_DAY.test(read.words) && ASKS.includes(said)));
  const isOfAnother = read.periods.length > 0 && asksOnly;
  // "Na mapato yao?" below two of our companies that were held against each other is that of both.
  const areSeveral =
    before !== undefined && before.names.length > 1 && before.names.every(({ kind }) => kind === 'company');
  const isOfBoth = areSeveral && THEIR_THINGS.test(read.words);
  if (
    !before ||
    !told ||
    isNamed ||
    isOfAnother ||
    isOfBoth ||
    asksFewer(read, before) ||
    !pointsBack ||
    read.left.length > 0
  )
    return { wholes: [], isMeant: false };
  const says: ReadonlySet<Meaning> = new Set([...read.says].filter((said) => said !== 'that'));
  // "Alitumia kwa nini?" below an owner's own money
  const isPersonal = before.says.includes('personal') && says.has('expenses');
  // "Na gharama zake?" below what a truck earned last month
  const isOfDays = (said: string) => isMeasure(said) || OF_TRIP.some((each) => each === said);
  const isOfSameDays = isPersonal || [says, before.says].every((said) => [...said].some(isOfDays));
  // "Send her the pdf", "send it as a pdf": people have files of their own.
  const isOnlySent = says.size > 0 && [...says].every((said) => SENDS.includes(said));
  const own = {
    ...read,
    says: isPersonal ? new Set<Meaning>([...says, 'personal']) : says,
    periods: isOfSameDays && read.periods.length === 0 ? before.periods : daysAsked(read, before),
    pointsBack: false,
  };
  if (isOfNumber) return { wholes: ofNumber(own, before, told.numbers), isMeant: true };
  // Our company stands in nearly every record: "dereva wake" is none of its drivers.
  const wasOfCompany = before.says.includes('companies') || before.names.some(({ kind }) => kind === 'company');
  // "Alipewa mafuta lita ngapi?" below whose load a truck carries: who drives it, for that trip, and no customer.
  const isGiven = says.has('took') && [...says].some(isMeasure);
  // "Ilifika lini?" below an invoice: on the trip that was billed, and on no later one of its truck.
  // So is "imepakia lini?" below the one load of a customer: his town only says which one that is.
  const isOfRow = before.shown?.lines.length === 1 && before.plates.length === 0;
  const trip = told.trip ?? (isOfRow ? told.numbers.find(isOfTrip) : undefined);
  if (trip && (isGiven || DONE_ON_ROAD.some((said) => says.has(said))))
    return { wholes: [{ ...own, periods: [], numbers: [trip] }], isMeant: true };
  // "Zote ni za nani?" asks whose they are, and nothing of him who was told.
  const asksOnlyWhose = [...says].every((said) => said === 'who' || said === 'which');
  // What somebody works as is many others' job, too.
  const people = asksOnlyWhose
    ? []
    : told.names.filter(
        ({ kind }) =>
          kind !== 'job' &&
          !(isGiven && kind === 'customer') &&
          (wasOfCompany || kind !== 'company') &&
          !((isOnlySent || says.has('contact')) && isPlace(kind)),
      );
  const ownFiles = isOnlySent ? { plates: [], numbers: [] } : told;
  const ofNames = [...new Set(people.map(({ kind }) => kind))].flatMap((each) =>
    alsoOfCompany(before, {
      ...own,
      says: HAVE_OTHERS.test(read.words) ? withAllTheirs(own.says, before) : own.says,
      names: people.filter(({ kind }) => kind === each).map(named),
    }),
  );
  const ofPlates = ownFiles.plates.slice(0, 1).map((plate) => ({ ...own, plates: [plate] }));
  // "Imetumia diesel ngapi mwezi huu?" below a truck's last trip is about the truck.
  const isOfOtherDays = read.periods.length > 0 && told.plates.length > 0 && isOfTrip(ownFiles.numbers[0]);
  const ofNumbers = (isOfOtherDays ? [] : ownFiles.numbers.slice(0, 1)).map((number) => ({
    ...own,
    // A number tells by itself which one it is, whenever that was.
    periods: read.periods,
    numbers: [number],
    says: asksItsOwn(says, number),
  }));
  // "Iko kwenye dola ngapi?" asks about the invoice, and not about its customer, as does "mteja wake nani?"
  const isOfThing = (OF_THING.test(read.words) && !says.has('where')) || says.has('customers') || isGiven;
  // Where "he" is going is where his truck goes, and "dereva wake" is the truck's.
  // "Mizigo yao ipo wapi?" below a customer's oldest invoice is the customer's, and not that of one truck.
  const areTheirs = THEIR_THINGS.test(read.words) && before.names.some(({ kind }) => isParty(kind));
  const isOfTruck =
    isOfThing || isOfNamedTruck(read, before) || (!areTheirs && OF_TRUCK.some((said) => says.has(said)));
  const others = isOfTruck ? [...ofPlates, ...ofNames] : [...ofNames, ...ofPlates];
  return {
    wholes: isOfThing ? [...ofNumbers, ...others] : [...others, ...ofNumbers],
    isMeant: isOfPerson(read, before) || isOfFirst(read, before),
  };
}

function asksItsOwn(says: ReadonlySet<Meaning>, number: string): ReadonlySet<Meaning> {
  // Whose a trip is stands in its line.
  if (isOfTrip(number)) return says.has('customers') ? new Set([...says, 'trips']) : says;
  // What an order cost is its amount.
  return new Set([...says].map((said) => (said === 'expenses' ? 'amount' : said)));
}

/** Its costs and its invoice may stand at the other way of a trip, and the way back may be billed to somebody else. */
function ofNumber(own: ReadRequest, before: AskedBefore, told: readonly string[]): readonly ReadRequest[] {
  // "Na gharama?" below the invoice of a trip is about the trip.
  // "Gharama za safari hiyo" below an invoice is about the trip that was billed.
  const billed = own.says.has('trips') && own.says.has('expenses') ? (before.told?.trip ?? []) : [];
  const [trip] = OF_TRIP.some((said) => own.says.has(said)) ? before.numbers.filter(isOfTrip).concat(billed) : [];
  const customers = own.says.has('invoices') ? before.names.filter(({ kind }) => kind === 'customer') : [];
  return (trip ? [trip] : told.slice(0, 1)).map((number) => ({
    ...own,
    periods: [],
    says: asksItsOwn(own.says, number),
    names: customers.map(named),
    numbers: [isOfTrip(number) ? tripOf(number) : number],
  }));
}
