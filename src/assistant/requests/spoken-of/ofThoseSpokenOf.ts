import { SUPPLIER_TYPES } from '@/assistant/answers/records/accounts-debts/balances';
import { tripOf } from '@/assistant/answers/records/costs-invoices/expenses';
import { EACH, RANKS } from '@/assistant/answers/records/recordList';
import { choicesIn, isOfMoney } from '@/assistant/answers/records/tellRecords';
import type { RecordTopic } from '@/assistant/requests/assistantAction';
import { pointsAmong } from '@/assistant/requests/follow-ups/ofRecords';
import { ranksTwoPlaces } from '@/assistant/requests/follow-ups/whichOfThose';
import { goodsIn, NAMES_KIND } from '@/assistant/requests/followUp';
import type { Meaning } from '@/assistant/requests/meanings';
import { speaksOfItsCustomer } from '@/assistant/requests/name-lookup/customerOfTruck';
import { findAnswer, listOf, type Weighed } from '@/assistant/requests/question-frame/findAnswer';
import { isOfNow } from '@/assistant/requests/reader/askedDays';
import { FROM_THERE } from '@/assistant/requests/reader/besideNames';
import type { ReadRequest } from '@/assistant/requests/readRequest';
import {
  alternativesTo,
  askedAgain,
  countNamed,
  DEBTS,
  KIND_OF_NAME,
  mentionsOf,
  NARROWS,
  NO_SUBJECT,
  ONE_RECORD,
  ONLY,
  PLACES_AND_JOBS,
  SENDS,
} from '@/assistant/requests/talkBefore';
import type { Understood } from '@/assistant/requests/understand';
import type { AskedBefore } from '@/assistant/turn/conversationMemory';
import type { Mention } from '@/records/matching/mentions';

type Named = Pick<ReadRequest, 'names' | 'plates' | 'numbers'>;

/** A town only chooses. */
const partiesIn = ({ names }: Pick<ReadRequest, 'names'>) =>
  names.filter(({ meant }) => !meant.every(({ kind }) => PLACES_AND_JOBS.includes(kind)));

const namesNobody = (read: Named) => partiesIn(read).length + read.plates.length + read.numbers.length === 0;

/** "Na safari yake iliyopita", "gharama kubwa hapo ilikuwa nini": it says itself that somebody or something was spoken of. */
const POINTS =
  /(?<!\p{L})(?:[ywlz]a(?:ke|o)|(?:wa|a)(?:li|na)[yzl]o\p{L}{3,}|hapo|pale|huo|hilo|its|his|her|their|they|(?<!(?:is|are|was|were)\s)there)(?!\p{L})(?!\s+(?:is|are|was|were)(?!\p{L}))/iu;

/** "How much of that", "ngapi ya hiyo" */
const OF_THAT = /(?<!\p{L})(?:of|among|[ywz]a) (?:that|those|these|them|hiyo|hizo|hayo|hao|hawa)(?!\p{L})/iu;

/** "Wote", "every customer": whoever was spoken of is one of many. "Zote mbili" are those two. */
const OF_ANYBODY =
  /(?<!\p{L})(?:wote|zote|yote|kila|y[eo]yote|wowote|zozote|lolote|any(?:body|one)?|all|every\p{L}*)(?!\p{L})(?!\s+(?:wawili|mbili|mawili|two|hao|hizo|hayo|of them)(?!\p{L}))/iu;

/** "Send the drivers' numbers too", "zote mbili zina dereva?" below some trucks */
const OF_SHOWN =
  /(?<!\p{L})(?:[wzy]ote (?:wawili|mbili|mawili)|both|(?:the|their) drivers?|(?:ma)?dereva (?:wao|hao))(?!\p{L})|(?<!\p{L})(?:too|pia|as well)\W*$/iu;
const MANY = 20;
const isFew = (plates: readonly string[] = []) => plates.length > 0 && plates.length <= MANY;

/** "Na za Novemba pia" below the trips of December without an invoice: all of that month, whichever trucks made them. */
const onlyNamesDays = ({ says, periods }: ReadRequest, before: AskedBefore) =>
  periods.length > 0 && [...says].every((said) => before.says.includes(said) || NO_SUBJECT.includes(said));

const NAMES_RECORDS =
  /(?<!\p{L})(?:invoices?|ankara|oda|orders?|safari|trips?|(?:ma)?gari|(?:ma)?lori|trucks?|wateja|customers|malipo|payments?|[wzyl]?etu|our)(?!\p{L})/iu;
const SEEKS: readonly Meaning[] = [...RANKS, 'longest', 'other', 'others', 'nothing'];
const CHOOSES: readonly Meaning[] = ['which', 'who', 'companies', 'staff', ...NAMES_KIND];

/**
 * "So faida ni sh ngapi?" below the costs of one trip, "tuliagiza lini mara ya mwisho?" below one thing in the store: what
 * neither limits anything itself nor seeks among many keeps the limits of the talk.
 */
function limitsNothing(read: ReadRequest, before: AskedBefore): boolean {
  const { numbers, plates } = before;
  const saysAny = (words: readonly Meaning[]) => words.some((said) => read.says.has(said));
  const isLimited =
    countNamed(read) + read.periods.length > 0 ||
    [read.first, read.limit, read.currency, read.search].some((each) => each !== undefined);
  const isOfDebt = saysAny(DEBTS) && [...read.says].every((said) => DEBTS.includes(said) || NO_SUBJECT.includes(said));
  // A truck owes nothing.
  const isOfNobody =
    plates.length > 0 || partiesIn({ names: mentionsOf(before) }).concat(onlyOneTold(before)).length === 0;
  // "Tunadaiwa ngapi?" counts no debts, and "last payment when?" is about one.
  const seeks = saysAny(SEEKS) || (isOfDebt ? isOfNobody && numbers.length === 0 : read.says.has('count'));
  const isOfOne = read.says.has('when') && read.says.has('last');
  // "Nani aliagiza, kampuni gani yetu" below one order, "lini mara ya mwisho, na kwa nani?"
  const chooses = numbers.length !== 1 && !read.says.has('when') && saysAny(CHOOSES);
  // "Oda ya zamani kabisa ni ipi?" below what one supplier claims is his.
  const [party, another] = partiesIn({ names: mentionsOf(before) });
  const picksOne = party !== undefined && !another && saysAny(ONE_RECORD) && !saysAny(['who', 'trucks', ...NAMES_KIND]);
  return !isLimited && (picksOne || (!seeks && !chooses && (isOfOne || !NAMES_RECORDS.test(read.words))));
}

/** What the records before these were limited by, as far as another list knows it: an invoice has no costs, but its trip. */
function limitsOf(before: AskedBefore, list: RecordTopic | undefined) {
  const { told, plates, numbers, says, answered } = before;
  const trip = list === 'expenses' ? told?.trip : undefined;
  const isChosenBy = (said: Meaning) => choicesIn(list).some((words) => words.includes(said));
  return {
    named: { names: mentionsOf(before), plates, numbers: trip ? [tripOf(trip)] : numbers },
    // "Tuliagiza lini?" below the tyres in the store
    goods: list === answered?.about ? [] : goodsIn(says).filter(isChosenBy),
  };
}

const wasOfNobody = (before: AskedBefore | undefined) =>
  !before ||
  (before.shown === undefined &&
    before.answered === undefined &&
    namesNobody({ ...before, names: mentionsOf(before) }));
const OF_ONE =
  /^\W*(?:na\s+)?(?:d[ae]?reva|mmiliki|mteja|namba|simu|jina)\s+(?:[wyl]ake)(?!\p{L})|^\W*(?:his|her|its)\s/iu;

/** "Yaani deni la diesel, sio balance", "hapana, matumizi ya jana" say in other words what was asked. */
const SAYS_AGAIN = /^\W*(?:yaani|i mean|namaanisha|nina maana|(?:hapana|no|nope)(?=,?\s+\p{L}{3,}\s))(?!\p{L})/iu;

/** "Oda ya zamani ni ipi?" behind what nobody could tell of one supplier's orders */
const isOfThatParty = (read: ReadRequest, { says, answered, shown }: AskedBefore) =>
  answered === undefined &&
  shown === undefined &&
  !read.says.has('others') &&
  [...read.says].some((said) => says.includes(said) && !NO_SUBJECT.includes(said));

const ONE_PARTY = /(?<!\p{L})(?:supplier|mteja|customer|client|dereva|driver|mmiliki|owner)(?!\p{L})/iu;

/** "Supplier ana namba gani?" below one order: the one who stands there. */
function partyThere({ words, says }: ReadRequest, { told, shown, numbers }: AskedBefore): Mention | undefined {
  if (numbers.length !== 1 || !ONE_PARTY.test(words)) return undefined;
  const there = [...(told?.names ?? []), ...(shown?.names ?? [])];
  const [party, another] = there.filter(({ kind }) => [...says].some((said) => said === KIND_OF_NAME[kind]));
  return party && (!another || another.name === party.name) ? { from: 0, to: 0, meant: [party] } : undefined;
}

/** Whom the answer came down to, where that is one. */
function onlyOneTold({ told }: AskedBefore): readonly Mention[] {
  const parties = (told?.names ?? []).filter(({ kind }) => !PLACES_AND_JOBS.includes(kind));
  const [first] = parties;
  return first && parties.every(({ name }) => name === first.name) ? [{ from: 0, to: 0, meant: [first] }] : [];
}

/** "Gharama kubwa hapo ilikuwa nini?" below the profit of November */
function inDaysBefore(whole: Understood, { periods }: AskedBefore): Understood {
  if (whole.read.periods.length > 0 || periods.length === 0 || isOfNow(whole.read)) return whole;
  const read = { ...whole.read, periods };
  const found = findAnswer(read, 'loosely');
  return found ? { found, read, isCompleted: true } : whole;
}

const ONLY_ASKS_SUM: readonly Meaning[] = ['amount', 'count', 'that'];
const isGroup = (said: Meaning) => said !== 'trips' && EACH.some(([word]) => word === said);

/** "By garage", "garage gani?" below the repairs of two months: by whom the same rows shall be told. */
function asksForParts({ says, periods, ...read }: ReadRequest, before: AskedBefore): boolean {
  const isAsked = (said: Meaning) => isGroup(said) || before.says.includes(said) || NO_SUBJECT.includes(said);
  return countNamed(read) + periods.length === 0 && [...says].some(isGroup) && [...says].every(isAsked);
}

/** "Nani kaomba kubwa zaidi?" below the requests that wait: the largest of these. */
const ranksRequests = ({ says, periods, ...read }: ReadRequest) =>
  countNamed(read) + periods.length === 0 &&
  RANKS.some((said) => says.has(said)) &&
  [...says].every((said) => said === 'requests' || RANKS.includes(said) || NO_SUBJECT.includes(said));

/** "Za tairi tu" below whom we owe are those who sell them, whatever else they are owed for. */
function ofThoseWhoSell(read: ReadRequest): Weighed | null {
  const sold = [...read.says].filter((said) => said in SUPPLIER_TYPES);
  const says = new Set([...read.says].filter((said) => !sold.includes(said)));
  const found = findAnswer({ ...read, says }, 'loosely', 'creditors');
  if (!found || !('action' in found) || found.action.kind !== 'tell_records') return found;
  return { ...found, action: { ...found.action, says: [...found.action.says, ...sold] } };
}

/**
 * "Office staff only" below the salaries, "jumla yao" below whom we owe: what only narrows, parts or adds up is told by the
 * list above, or by none. Undefined where it asks more.
 */
function ofListAbove(whole: Understood, read: ReadRequest, before: AskedBefore): Understood | null | undefined {
  const list = before.answered?.about;
  const isOther = listOf(whole.found) !== list;
  const addsUp = isOther && read.says.has('amount') && [...read.says].every((said) => ONLY_ASKS_SUM.includes(said));
  const wasOfSuppliers = list === 'creditors' || before.says.includes('suppliers');
  const narrows =
    isOther && (wasOfSuppliers ? NARROWS : ONLY).test(read.words) && (wasOfSuppliers || !whole.isCompleted);
  const isRanked = list === 'payRequests' && ranksRequests(read);
  const isPart = narrows || (!whole.isCompleted && !isOther && (isRanked || asksForParts(read, before)));
  const isSum = whole.isCompleted && addsUp;
  if (!isOfMoney(list) || !(isSum || isPart) || read.left.length > 0) return undefined;
  const again = askedAgain(read, before);
  const replaced = isSum ? RANKS : alternativesTo([...read.says], { read, before });
  const kept = [...again.says].filter((said) => !replaced.includes(said));
  const theirs = {
    ...again,
    names: [...again.names, ...read.names],
    says: new Set([...kept, ...read.says].filter((said) => said !== 'that')),
    pointsBack: false,
  };
  // No list adds up its largest few.
  const found =
    isSum && before.first ? null : list === 'creditors' ? ofThoseWhoSell(theirs) : findAnswer(theirs, 'loosely', list);
  // Another list may tell them, too.
  if (!found && narrows && whole.isCompleted) return undefined;
  return found && { found, read: theirs, isCompleted: true };
}

/** "How much of that is older than 30 days?" below the five who owe most: of what these owe. */
function ofFewTold(whole: Understood, read: ReadRequest, { first, shown, answered }: AskedBefore): Understood | null {
  const names = (shown?.names ?? []).filter(({ kind }) => kind === shown?.each);
  const plates = shown?.each === 'truck' ? shown.plates : [];
  const list = listOf(whole.found);
  const areMeant = pointsAmong(read) || OF_THAT.test(read.words);
  const choosesAnew = read.first !== undefined || read.nth !== undefined || OF_ANYBODY.test(read.words);
  if (!first || names.length + plates.length !== first || !areMeant || choosesAnew) return null;
  if (countNamed(whole.read) > 0 || list !== answered?.about) return null;
  const mentions = names.map((name) => ({ from: 0, to: 0, meant: [name] }));
  const theirs = { ...whole.read, names: mentions, plates, pointsBack: false };
  const found = findAnswer(theirs, 'loosely', list);
  return found && { found, read: theirs, isCompleted: true };
}

/** "What did the customer pay?" below what a truck has cost this month: he pays for its trips, which their invoices tell. */
function paidByCustomer(whole: Understood, { says }: ReadRequest): Understood | null | undefined {
  const isOfCosts = whole.isCompleted && listOf(whole.found) === 'expenses';
  if (!isOfCosts || !says.has('customers') || !says.has('received')) return undefined;
  const read = { ...whole.read, says: new Set<Meaning>(['invoices', 'paid', 'unpaid']), except: [], pointsBack: false };
  const found = findAnswer(read, 'loosely', 'invoices');
  return found && { found, read, isCompleted: true };
}

const REACHES: readonly Meaning[] = ['contact', 'call'];
const SAID_OF_REACHING: readonly Meaning[] = [...REACHES, ...SENDS, ...NO_SUBJECT, 'trucks'];

/** "Nitumie na namba za madereva" below five trucks: of whoever drives these, and not of all who drive. */
function reachesThoseShown({ says }: ReadRequest, { shown }: AskedBefore): boolean {
  const people = [...says].filter((said) => !SAID_OF_REACHING.includes(said));
  return REACHES.some((said) => says.has(said)) && people.join() === 'drivers' && isFew(shown?.plates);
}

/** "Kuna malipo yoyote … yametoka benki?" below one account: out of any. */
const OF_ANY = /(?<!\p{L})(?:y[eo]yote|wowote|zozote|lolote|any)(?!\p{L})/iu;
function ofAnyAccount(whole: Understood, read: ReadRequest, { names }: AskedBefore): Understood | null {
  const isOfOne = whole.isCompleted && names.length > 0 && names.every(({ kind }) => kind === 'bank');
  if (!isOfOne || !read.says.has('banks') || read.says.has('that') || !namesNobody(read) || !OF_ANY.test(read.words))
    return null;
  const own = { ...whole.read, names: read.names };
  const found = findAnswer(own, 'loosely', listOf(whole.found));
  return found && { found, read: own, isCompleted: false };
}

/**
 * What corrects the question before it, or points at whoever that was about, is never asked of everybody: of these, or
 * null where no list tells it of them.
 */
export function ofThoseSpokenOf(
  whole: Understood,
  read: ReadRequest,
  before: AskedBefore | undefined,
  corrects: boolean,
): Understood | null {
  const { words } = read;
  // "Dereva wake nani?", where nobody was spoken of
  if (wasOfNobody(before) && OF_ONE.test(words) && namesNobody(read) && namesNobody(whole.read)) return null;
  // Only a truck has a trip before its last one.
  const isOfItsTrip = whole.read.says.has('tripBefore') && before?.plates.length === 1;
  const reachesThose = before !== undefined && !whole.isCompleted && reachesThoseShown(read, before);
  const saysSo =
    corrects ||
    reachesThose ||
    isOfItsTrip ||
    speaksOfItsCustomer(words) ||
    [SAYS_AGAIN, POINTS, OF_SHOWN].some((form) => form.test(words));
  if (!before) return whole;
  if (whole.isCompleted && ranksTwoPlaces(read, before)) return null;
  const ofInvoices = paidByCustomer(whole, read);
  if (ofInvoices !== undefined) return ofInvoices;
  const others = ofFewTold(whole, read, before) ?? ofAnyAccount(whole, read, before);
  if (others) return others;
  const kept = ofListAbove(whole, read, before);
  if (kept !== undefined) return kept;
  const keepsLimits = !whole.isCompleted && limitsNothing(read, before);
  if (!saysSo && !keepsLimits && !isOfThatParty(read, before)) return whole;
  // "Coming back from there" has the town of the talk by now.
  if (OF_ANYBODY.test(words) || FROM_THERE.test(words) || !namesNobody(read) || !namesNobody(whole.read)) return whole;
  const { named: all, goods: allGoods } = limitsOf(before, listOf(whole.found));
  const goods = keepsLimits ? allGoods : [];
  const own = keepsLimits ? all : { ...all, names: partiesIn(all), numbers: before.numbers };
  // "How old is their oldest invoice?" below who owes the most
  const named = countNamed(own) === 0 ? { ...own, names: onlyOneTold(before) } : own;
  const shown = before.shown?.plates ?? [];
  const areShown =
    countNamed(named) === 0 &&
    !onlyNamesDays(read, before) &&
    (shown.length === 1 || (shown.length <= MANY && OF_SHOWN.test(words)));
  const were = reachesThose
    ? { names: [], plates: shown, numbers: [] }
    : areShown
      ? { ...named, plates: shown }
      : named;
  // "Hapana, nilitaka madeni ya wateja" below one of them asks of all.
  const isOfKind = before.names.some(({ kind }) => [...read.says].some((said) => said === KIND_OF_NAME[kind]));
  if (countNamed(were) + goods.length === 0) return saysSo ? inDaysBefore(whole, before) : whole;
  if (isOfKind && !POINTS.test(words)) return whole;
  const [plate, another] = shown;
  // A trip has none before it, but its truck has.
  const isOfTruck = whole.read.says.has('tripBefore') && before.plates.length === 0 && plate && !another;
  const party = partyThere(read, before);
  const those = party
    ? { names: [party], plates: [], numbers: [] }
    : isOfTruck
      ? { ...were, plates: [plate], numbers: [] }
      : were;
  const periods = whole.read.periods.length > 0 || reachesThose ? whole.read.periods : before.periods;
  // What an account has spent is what went out of it.
  const isOfAccount = those.names.some(({ meant }) => meant.some(({ kind }) => kind === 'bank'));
  const says = new Set<Meaning>(
    [...whole.read.says, ...goods].flatMap((said) =>
      said === 'that' ? [] : said === 'expenses' && isOfAccount ? ('wentOut' as const) : said,
    ),
  );
  const theirs = {
    ...whole.read,
    ...those,
    names: [...those.names, ...whole.read.names],
    says,
    periods,
    pointsBack: false,
  };
  // Another list may know them, and tells something else; but what is owed to one supplier has a list of its own.
  const list = listOf(whole.found);
  const found = findAnswer(theirs, 'loosely', saysSo || list === 'creditors' ? undefined : list);
  return found ? { found, read: theirs, isCompleted: true } : saysSo ? null : whole;
}
