import { RANKS } from '@/assistant/answers/records/recordList';
import { speaksOfItsCustomer } from '@/assistant/requests/name-lookup/customerOfTruck';
import { findAnswer } from '@/assistant/requests/question-frame/findAnswer';
import { isOfNow } from '@/assistant/requests/reader/askedDays';
import type { ReadRequest } from '@/assistant/requests/readRequest';
import { KIND_OF_NAME, mentionsOf, NO_SUBJECT, PLACES_AND_JOBS } from '@/assistant/requests/talkBefore';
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

/** "Wote", "every customer": whoever was spoken of is one of many. "Zote mbili" are those two. */
const OF_ANYBODY =
  /(?<!\p{L})(?:wote|zote|yote|kila|y[eo]yote|wowote|zozote|lolote|any(?:body|one)?|all|every\p{L}*)(?!\p{L})(?!\s+(?:wawili|mbili|mawili|two|hao|hizo|hayo|of them)(?!\p{L}))/iu;

/** "Send the drivers' numbers too", "zote mbili zina dereva?" below some trucks */
const OF_SHOWN =
  /(?<!\p{L})(?:[wzy]ote (?:wawili|mbili|mawili)|both|(?:the|their) drivers?|(?:ma)?dereva (?:wao|hao))(?!\p{L})|(?<!\p{L})(?:too|pia|as well)\W*$/iu;
const MANY = 20;

/** "Na za Novemba pia" below the trips of December without an invoice: all of that month, whichever trucks made them. */
const onlyNamesDays = ({ says, periods }: ReadRequest, before: AskedBefore) =>
  periods.length > 0 && [...says].every((said) => before.says.includes(said) || NO_SUBJECT.includes(said));

const NAMES_RECORDS =
  /(?<!\p{L})(?:invoices?|ankara|oda|orders?|safari|trips?|(?:ma)?gari|(?:ma)?lori|trucks?|wateja|customers|malipo|payments?|others?|\p{L}*ngine|ngapi|how many)(?!\p{L})/iu;

/** "Nani aliagiza, kampuni gani yetu" below one order: no word says of what, and only that one was spoken of. */
const isOfThatRecord = (whole: ReadRequest, read: ReadRequest, { numbers }: AskedBefore) =>
  numbers.length === 1 &&
  whole.periods.length === 0 &&
  !NAMES_RECORDS.test(read.words) &&
  !RANKS.some((rank) => whole.says.has(rank));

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
  const saysSo =
    corrects ||
    isOfItsTrip ||
    speaksOfItsCustomer(words) ||
    [SAYS_AGAIN, POINTS, OF_SHOWN].some((form) => form.test(words));
  if (!before || !(saysSo || isOfThatRecord(whole.read, read, before) || isOfThatParty(read, before))) return whole;
  if (OF_ANYBODY.test(words) || !namesNobody(read) || !namesNobody(whole.read)) return whole;
  const own = { names: partiesIn({ names: mentionsOf(before) }), plates: before.plates, numbers: before.numbers };
  // "How old is their oldest invoice?" below who owes the most
  const named = namesNobody(own) ? { ...own, names: onlyOneTold(before) } : own;
  const shown = before.shown?.plates ?? [];
  const areShown =
    namesNobody(named) &&
    !onlyNamesDays(read, before) &&
    (shown.length === 1 || (shown.length <= MANY && OF_SHOWN.test(words)));
  const were = areShown ? { ...named, plates: shown } : named;
  // "Hapana, nilitaka madeni ya wateja" below one of them asks of all.
  const isOfKind = before.names.some(({ kind }) => [...read.says].some((said) => said === KIND_OF_NAME[kind]));
  if (namesNobody(were)) return saysSo ? inDaysBefore(whole, before) : whole;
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
  const periods = whole.read.periods.length > 0 ? whole.read.periods : before.periods;
  // What an account has spent is what went out of it.
  const isOfAccount = those.names.some(({ meant }) => meant.some(({ kind }) => kind === 'bank'));
  const says = new Set(
    [...whole.read.says].flatMap((said) =>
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
  const found = findAnswer(theirs, 'loosely');
  return found ? { found, read: theirs, isCompleted: true } : saysSo ? null : whole;
}
