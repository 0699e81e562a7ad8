import { ENTERED_BY, LITRES } from '@/assistant/answers/records/list-answers/tellOfEach';
import { ownRecords } from '@/assistant/answers/records/own/ownRecords';
import { EACH } from '@/assistant/answers/records/recordList';
import type { ShownRows, ToldOf } from '@/assistant/answers/records/recordsAnswer';
import { choicesIn, isOfMoney, isToldOfEach } from '@/assistant/answers/records/tellRecords';
import type { AssistantAction, RecordQuestion, RecordTopic } from '@/assistant/requests/assistantAction';
import { LABELS } from '@/assistant/requests/followUp';
import type { Meaning } from '@/assistant/requests/meanings';
import { findAnswer, listOf } from '@/assistant/requests/question-frame/findAnswer';
import { isPlace } from '@/assistant/requests/reader/placeRoles';
import { readPlainly } from '@/assistant/requests/readMessage';
import { type ReadRequest, readRequest } from '@/assistant/requests/readRequest';
import { asksOfAllSuch, THOSE_OF_MANY } from '@/assistant/requests/spoken-of/meantByKind';
import { withWhatWasSpokenOf } from '@/assistant/requests/spoken-of/spokenOfBefore';
import { asksWhetherSo } from '@/assistant/requests/spoken-of/whetherSo';
import { saidIn } from '@/assistant/requests/talkBefore';
import type { AskedBefore } from '@/assistant/turn/conversationMemory';
import { truckSpokenOf } from '@/assistant/turn/conversationMemory';
import type { Turn } from '@/assistant/turn/turn';
import { countWord } from '@/core/money/numberWords';
import { isOfOneAmongMany, withWhoseMeant } from './ofRowsShown';
import { LISTS_OF_PEOPLE, ON_ROAD, partiesNamed, speaksOfRows } from './rowsFollowed';

/** Whoever asks for all of ours asks for no rows: "madereva wetu ni wangapi?" */
const OF_EVERYBODY = /\b(?:w?etu|[yz]etu|tuna|tunao|tunayo|tunazo|our|we have|kampuni)\b/i;
/** "Safari ya wapi?" */
const TO_WHERE = /(?<!\p{L})[yz]a\s+(?:ku\p{L}+\s+)?wapi(?!\p{L})/iu;
/** "Kwa kila gari" wants sums, where several rows belong to one. */
const PARTS_LIST = /(?<!\p{L})(?:kwa kila|by|per) (?!m?mo)\p{L}+(?:\s+(?:pls|please|tafadhali))?\W*$/iu;
/** They choose, add or take together: the list above is made into another one. */
const CHANGES_LIST =
  /(?<!\p{L})(?:tu|pekee|sio|si|not|only|pia|too|also|bila|without|jumla|total|pamoja|together)(?!\p{L})/iu;
/** "Magari yote yametumia ngapi?" asks for all there are, but "zote zimepakia?" for these. */
const OF_ALL =
  /(?<!\p{L})(?!(?:ha)?(?:zi|ya|wa|i|li|a)(?:me|na|li|ja|ko|po))\p{L}+\s+(?:wote|zote|yote)(?!\p{L})|(?<!\p{L})all\s+(?!of\b|they\b)/iu;
/** "Wamelalamika wangapi?": whoever counts says what the others don't. */
const HAS_VERB = /(?<!\p{L})(?:wa|zi|ya|i|li|a)(?:me|li|na|ta)\p{L}{3,}/iu;
const MONEY = /(?<!\p{L})(?:shilingi|tzs|tsh|shillings?|dola|dollars?|usd)(?!\p{L})/iu;
const MOST_WORDS = 7;
const RANKS: readonly Meaning[] = ['most', 'least', 'longest', 'last', 'loss'];

/** "Aliyeingiza ni nani?", "nani kareport?", "who recorded these?" */
const ENTERS =
  /(?<!\p{L})(?:(?:a|wa|zi|i|li|ya|u)(?:li|me|mesha)(?:ye|o|zo|yo)?|ka)(?:zi|ya|i|li|wa)?(?:ingiz|andik|rekod|record|post|sajil|ripot|report|agiz)\p{L}*|\bwho\s+(?:entered|ordered|recorded|added|posted|reported|wrote)\b/iu;

const namesNothing = (read: ReadRequest) =>
  [read.names, read.plates, read.numbers, read.periods, read.amounts, read.leftOut, read.except].every(
    ({ length }) => length === 0,
  ) &&
  [read.currency, read.limit, read.format, read.first, read.nth].every((each) => each === undefined) &&
  !read.isByMail;

const NOTHING = readRequest('');
/** "Zilinunuliwa lini?" is said of both. */
const BOUGHT: readonly string[] = ['orders', 'expenses'];
const OF_LITRES = /(?<!\p{L})(?:lita|lit(?:er|re)s?)(?!\p{L})/iu;
const HAS_DONE = /^\W*(?:na\s+)?(?:zi|ya|wa)(?:me|mesha)\p{L}{3,}(?!.*(?:gani|nani|ipi|zipi|\p{L}*ngapi)(?!\p{L}))/iu;
const WHAT = /(?<!\p{L})(?:nini|what)(?!\p{L})/iu;
/** "Bado hatujalipa?" */
const NOT_YET = /^\W*(?:na\s+)?(?:bado\s+)?ha(?:tu|zi|wa|ya)ja\p{L}+\W*$/iu;
const isWhether = (words: string) => asksWhetherSo(words) || NOT_YET.test(words);

/** "Ni za safari zipi?", "when did each leave?" */
const OF_THESE = /^\W*(?:(?:na|ni|je|sasa)\s+)*za\s|\b(?:each|kila m(?:oja|mmoja))\b/i;
const PEOPLE: readonly (string | undefined)[] = ['customer', 'supplier', 'owner', 'driver'];
const areOfPeople = (about: RecordTopic, { each }: ShownRows) =>
  PEOPLE.includes(each) && !LISTS_OF_PEOPLE.includes(about);

const isSeveral = ({ names, plates, numbers }: ToldOf) =>
  plates.length + numbers.length === 0 && names.length > 1 && names.every(({ kind }) => kind === names[0]?.kind);

/** "Ziliingia akaunti gani?" below payments: the verb only says again what they are. */
function withoutRepeated(says: readonly Meaning[], before: AskedBefore, about: RecordTopic): readonly Meaning[] {
  const isBought = BOUGHT.includes(about);
  // "Nani walipewa?" below allowances: whoever they belong to got them.
  const asksWho = says.includes('who');
  const isRepeated = (said: Meaning) =>
    before.says.includes(said) ||
    (asksWho && about === 'expenses' && GOT.includes(said)) ||
    (isBought && BOUGHT.includes(said)) ||
    listOf(findAnswer({ ...NOTHING, says: new Set([said]) }, 'loosely')) === about;
  return says.filter((said) => !isRepeated(said));
}

/** Where each truck is and goes, and how far it has come, only its trip tells. */
const OF_ROAD: readonly Meaning[] = ['where', 'goingTo', 'comingFrom', 'arrived', 'loaded', 'offloaded', 'wentOut'];

const OF_ROUTE = /\broutes?\b|\bnjia\b/i;

/** What is asked of each row, where the list can tell it. */
function askedOf(
  read: ReadRequest,
  before: AskedBefore,
  answered: RecordQuestion,
  isLast: boolean,
): AssistantAction<'tell_records'> | null {
  const { words } = read;
  const { about } = answered;
  // "Ni za route gani?" asks from where to where, and not for a number.
  const says = [...read.says].map((said) => (said === 'trips' && OF_ROUTE.test(words) ? 'ways' : said));
  const saysAny = (...asked: readonly Meaning[]) => asked.some((said) => read.says.has(said));
  const isBare = says.every((said) => ['count', 'that', 'each'].includes(said));
  if (isBare && !saysAny('each') && HAS_VERB.test(words)) return null;
  // "Zilizolipwa ni ngapi?" chooses some of them.
  const chosen = says.filter((said) => !before.says.includes(said));
  const chooses = chosen.some((said) => choicesIn(about).some((own) => own.includes(said)));
  if (chooses && !isLast && !isWhether(words) && !saysAny('when')) return null;
  // "Zipi hazijalipwa hapo?", also behind a question that nobody could answer: just these
  if (chooses && saysAny('which') && !isWhether(words))
    return { kind: 'tell_records', ...answered, says: [...answered.says, ...chosen] };
  // "Zimetumwa kwa mteja?" asks what was done, and not who he is.
  const asksDeed = HAS_DONE.test(words) && says.every((said) => said === 'that' || LABELS.includes(said));
  if (asksDeed)
    return about === 'invoices' ? { kind: 'tell_records', ...answered, ofEach: { says: ['arrived'] } } : null;
  // "Which border?" below the trucks there, but "mpaka upi?" below what was paid at them
  const isOfBorder = saysAny('atBorder') && saysAny('which');
  if (isOfBorder && about !== 'trips') return null;
  // "Kila mmoja kapata ngapi?"
  const sums: readonly (readonly string[])[] = isBare && saysAny('each') && isOfMoney(about) ? [['amount']] : [];
  const others = withoutRepeated(says, before, about);
  // "Nani alizirekodi, na kwa supplier gani?" asks for both.
  const besideEntry = others.filter((said) => said !== 'who' && EACH.some(([word]) => word === said));
  const entry = saysAny('who') && ENTERS.test(words) ? [[ENTERED_BY, ...besideEntry]] : undefined;
  const whats = WHAT.test(words) && others.every((said) => said === 'which') ? [['details']] : [];
  // "Lita ngapi hizo?" asks for their sum.
  if (OF_LITRES.test(words) && !saysAny('each')) return null;
  const litres = OF_LITRES.test(words) ? [[LITRES]] : undefined;
  const questions = entry ?? litres ?? (isOfBorder ? [['where']] : [...sums, ...whats, says, others]);
  // "Hizo gari ziko wapi?" below invoices: where they are now.
  const isOfTrucks = saysAny('where') && saysAny('trucks', 'trips') && !TO_WHERE.test(words);
  const isOfPeople = saysAny('contact') && saysAny('drivers', 'owners');
  const isOfOthers = (isOfTrucks || isOfPeople) && !ON_ROAD.includes(about);
  const ofEach = isOfOthers ? undefined : questions.find((asked) => asked.length > 0 && isToldOfEach(about, asked));
  // "How much of it have we paid?" below several costs asks for one sum, and not how each of them stands.
  const isPaidPart = BOUGHT.includes(about) && saysAny('amount', 'count') && saysAny('paid', 'paidOut');
  if (ofEach && isPaidPart && !saysAny('each'))
    return { kind: 'tell_records', ...answered, says: [...answered.says, 'paid', 'amount'] };
  // "Imebaki ngapi?" below everybody's salaries: so does that.
  if (about === 'salaries' && saysAny('amount', 'count') && saysAny('balance') && !saysAny('each')) return null;
  if (ofEach) return { kind: 'tell_records', ...answered, ofEach: { says: ofEach } };
  const plates = before.shown?.plates ?? [];
  // "Na iliyotoka?" below what came in asks for money, and no truck has left.
  const isMoney = saysAny('wentOut') && before.says.includes('received') && !saysAny('trucks', 'trips');
  const isOfRoad = plates.length > 1 && about !== 'trips' && saysAny(...OF_ROAD) && !partiesNamed(before) && !isMoney;
  const onRoad = says.filter((said) => said !== 'trucks');
  return isOfRoad && isToldOfEach('trips', onRoad)
    ? { kind: 'tell_records', about: 'trips', says: ['trips', 'underWay'], names: [], plates, ofEach: { says: onRoad } }
    : null;
}

const REQUESTS: readonly RecordTopic[] = ['dieselRequests', 'payRequests', 'mileage', 'loans'];
const REASON: readonly Meaning[] = ['details', 'why'];
const GOT: readonly Meaning[] = ['took'];
const GIVEN: readonly Meaning[] = ['took', 'received', 'paid', 'paidOut', 'approved'];
/** "Has that one been invoiced?", "ina invoice?", "imeshatolewa invoice?" */
const IS_BILLED =
  /\b(?:been|is (?:it|that(?: one)?)|was (?:it|that(?: one)?))\s+(?:\w+\s+)?(?:invoi?c|bill)ed\b|(?<!\p{L})(?:i|li)(?:na|me(?:sha)?(?:tolewa|pata|fanyiwa))\s+invoice\W*$/iu;

/** "Reason yake ni ipi?", "ameshapewa?" below one request: its own row tells it, and nothing else that he has. */
function ofThatRow(read: ReadRequest, about: RecordTopic): ReadRequest | null {
  const subject = [...read.says].filter((said) => !ONLY_ASKS.includes(said) || REASON.includes(said));
  const isOf = (words: readonly Meaning[]) => subject.length > 0 && subject.every((said) => words.includes(said));
  if (about === 'trips' && IS_BILLED.test(read.words)) return { ...read, says: new Set(['invoices']) };
  if (!REQUESTS.includes(about)) return null;
  return isOf(REASON)
    ? { ...read, says: new Set(['details']) }
    : isOf(GIVEN)
      ? { ...read, says: new Set(['report']) }
      : null;
}

const OF_DAY: readonly Meaning[] = ['that', 'received', 'took', 'arrived', 'began', 'when', 'made', 'wentOut'];
const asksDay = ({ words, says }: ReadRequest) =>
  [...says].every((said) => OF_DAY.includes(said)) && (isWhether(words) || /^\W*(?:ni\s+)?[wyz]ote\s/i.test(words));

/**
 * "Tangu lini?", "za nani?", "zote zimepakia?", "gari ngapi hizo?" below a list: told of just the rows that stand there, as
 * far as their list, or their trucks, can tell it. `isLast`: nobody has understood it otherwise, as what is asked of a
 * single row, or which of them are so.
 */
export async function askedOfEach(
  turn: Turn,
  before: AskedBefore,
  isLast = false,
): Promise<AssistantAction<'tell_records'> | null> {
  const { answered, shown, told } = before;
  const { words, options } = turn;
  if (!answered || !shown || ownRecords(options.role)[answered.about] || THOSE_OF_MANY.test(words)) return null;
  // Customers who were told by what they owe are no invoices.
  if (areOfPeople(answered.about, shown)) return null;
  if (shown.lines.length === 1 && !isLast) {
    const own = ofThatRow(await readPlainly(turn), answered.about);
    const isTold = own !== null && namesNothing(own) && isToldOfEach(answered.about, [...own.says]);
    return isTold ? { kind: 'tell_records', ...answered, ofEach: { says: [...own.says] } } : null;
  }
  const typed = words.trim().split(/\s+/);
  if (!isLast && PARTS_LIST.test(words)) return null;
  if (
    (OF_THESE.test(words) ? saidIn(words) : typed).length > MOST_WORDS ||
    [OF_EVERYBODY, CHANGES_LIST, OF_ALL].some((form) => form.test(words))
  )
    return null;
  const plainly = await readPlainly(turn);
  // "Nitumie na namba za madereva" asks to be told, and sends no mail.
  const said = plainly.isByMail ? plainly.says : new Set([...plainly.says].filter((each) => each !== 'mail'));
  const read = withWhatWasSpokenOf(withWhoseMeant({ ...plainly, says: said }, before), before);
  if (asksOfAllSuch(read, before)) return null;
  // "Hiyo ya T 575 DRU kaingiza nani?" says itself which row.
  const [plate, another] = read.plates;
  const isOfRow = plate !== undefined && !another && ENTERS.test(words) && shown.plates.includes(plate);
  if (isOfRow && read.says.has('who') && namesNothing({ ...read, plates: [] }))
    return { kind: 'tell_records', ...answered, plate, ofEach: { says: [ENTERED_BY] } };
  // "Na shilingi ngapi?" below what is owed in dollars
  if (answered.currency && MONEY.test(words)) return null;
  const counted = typed.flatMap((word) => countWord(word) ?? []).find((count) => count > 1);
  if (counted !== undefined && counted !== shown.lines.length) return null;
  // Whoever comes first is meant, unless several are spoken of.
  if (!isLast && told && !isSeveral(told) && !speaksOfRows(read) && !OF_THESE.test(words)) return null;
  // "Simu?" below the invoices of one customer
  if (read.says.has('contact') && partiesNamed(before)?.length === 1) return null;
  const isUnknown = read.left.length > 0 && !ENTERS.test(words);
  // "Wameingia leo?", "zote za juzi hizo?": the day of each tells it.
  if (isLast && read.periods.length === 1 && !isUnknown && namesNothing({ ...read, periods: [] }) && asksDay(read))
    return { kind: 'tell_records', ...answered, ofEach: { says: [answered.about === 'trips' ? 'howLong' : 'when'] } };
  if (isUnknown || !namesNothing(read) || read.says.size === 0 || isOfOneAmongMany(read, shown)) return null;
  return RANKS.some((rank) => read.says.has(rank)) ? null : askedOf(read, before, answered, isLast);
}

/** "Ilifika lini Tunduma?", "tarehe ya kufika mpakani?" below one truck: the day on which it was there. */
export async function askedOfRoad(turn: Turn): Promise<AssistantAction<'tell_records'> | null> {
  const plate = truckSpokenOf(turn.session.conversationMemory);
  const read = plate ? await readPlainly(turn) : null;
  if (!plate || !read?.says.has('when') || read.left.length > 0 || !namesNothing({ ...read, names: [] })) return null;
  const [place, another] = read.names.map(({ meant }) => meant.find(({ kind }) => isPlace(kind)));
  const isThere = read.names.length === 0 ? read.says.has('atBorder') : place !== undefined && !another;
  const says = [...read.says].filter((said) => said !== 'that' && said !== 'where');
  if (!isThere || read.names.length > 1 || !says.every((said) => WHEN_THERE.includes(said))) return null;
  const names = place ? [place] : [];
  return {
    kind: 'tell_records',
    about: 'trips',
    says: ['trips', 'underWay'],
    names: [],
    plate,
    ofEach: { says, names },
  };
}

const WHEN_THERE: readonly Meaning[] = ['when', 'arrived', 'passed', 'wentOut', 'crossed', 'atBorder', 'cameToBorder'];

const ONLY_ASKS: readonly Meaning[] = [
  ...(['who', 'which', 'when', 'where', 'howLong', 'lasts', 'count', 'amount', 'money', 'each', 'details'] as const),
  ...(['that', 'or', 'goingTo', 'comingFrom'] as const),
];

/** "Za kazi gani?", "kutoka sheli gani?", "for which trip?" */
const OF_ROWS =
  /^\W*(?:(?:na|ni|hizo|hizi|and)\s+)*(?:[yz]a|kwa|kwenye|kutoka|from|for|of)\s+(?:\p{L}+\s+)?(?:gani|[iu]pi|zipi|lipi|nani|which|what|whom?)(?!\p{L})/iu;

const PAYS: readonly Meaning[] = ['received', 'paidOut', 'paid'];
const PAYS_US = /(?<!\p{L})(?:us|\p{L}+tulip\p{L}+)(?!\p{L})/iu;

/** "Siku ngapi?" below who is on leave is asked of no trips: whatever names nothing is never asked of everybody. */
export function asksOthers(action: AssistantAction, read: ReadRequest, { answered }: AskedBefore): boolean {
  if (action.kind !== 'tell_records' || !answered || action.about === answered.about) return false;
  const { names, plate, plates, number, numbers, rows } = action;
  const isOfSome = names.length > 0 || [plate, plates, number, numbers, rows].some((each) => each !== undefined);
  // "Nani alilipa?" below some costs asks for no customer's payments, but "nani katulipa?" does.
  const ofPaying = read.says.has('who') && !PAYS_US.test(read.words) ? PAYS : [];
  const asksNoOther =
    [...read.says].every((said) => ONLY_ASKS.includes(said) || ofPaying.includes(said)) || OF_ROWS.test(read.words);
  // "How much of our money is with each?", "ambao bado ni nani?"
  const isOfOthers = OF_EVERYBODY.test(read.words) || /\b(?:bado|still|yet)\b/i.test(read.words);
  return !isOfSome && !isOfOthers && namesNothing(read) && asksNoOther;
}
