import { ONLY_BOOKS } from '@/assistant/answers/records/whoMayHear';
import { periodPlacesIn } from '@/assistant/language/periods/askedPeriod';
import { isUntilToday, type Period, type PeriodPlace } from '@/assistant/language/periods/calendarPeriods';
import { OR_ELSE } from '@/assistant/language/questionTests';
import { companyNames } from '@/assistant/lists/companyNames';
import { namedBack } from '@/assistant/reading/words-left/namedBack';
import { leftOutIn } from '@/assistant/requests/left-out/leftOut';
import { onlyTells } from '@/assistant/requests/question-frame/askedApart';
import { asks, clausesIn } from '@/assistant/requests/question-frame/clauses';
import { isFirm } from '@/assistant/requests/question-frame/namedInTale';
import { readMessage } from '@/assistant/requests/readMessage';
import { type ReadRequest, readRequest } from '@/assistant/requests/readRequest';
import { meaningAt } from '@/assistant/requests/said-with/askedWords';
import { KIND_OF_NAME } from '@/assistant/requests/talkBefore';
import type { AskedBefore } from '@/assistant/turn/conversationMemory';
import type { AssistantTurnResult, Turn } from '@/assistant/turn/turn';
import { businessDay } from '@/core/time/businessTime';
import { type KnownName, type Mention, type NameKind, textWords } from '@/records/matching/mentions';
import { withEachTold } from './eachTold';
import { withoutGuessedLimits } from './guessedNone';
import { isLikelyAstray } from './likelyAstray';
import { withReasonMissing } from './reasonTold';
import { saysWhatLacks, wasNotHeard } from './toldAgain';
import { NONE } from './unknownTrucks';
import { missesWhatIsWanted } from './wantedTold';

const PARTIES: readonly NameKind[] = ['customer', 'supplier', 'owner', 'driver', 'employee', 'bank'];

const TO_THAT_ONE = /(?<!\p{L})tu(?:li|me(?:sha)?|na)m(?:w|(?=[b-df-hj-np-tv-z]))\p{L}{3,}(?!\p{L})/iu;

/** "Yupi amekaa muda mrefu?" asks for no figures, whatever it was taken for. */
const OF_MONEY =
  /hela|pesa|shilingi|dola|\btsh\b|\bsh\b|\busd\b|\btzs\b|den[ia]|\p{L}*lip\p{L}*|invo|ankara|gharama|tumi|\bbei\b|salio|mshahara|mishahara|posho|faida|mapato|hasara|cost|\bpa(?:y|id)|\bow(?:e|ing)|debt|\bbill|money|price|balance|spen[dt]|profit|salar/iu;

const NONE_MOVED = /^Miamala[^\n]*: hakuna\b/;
const WHETHER_PAID = /lipwa|\bpaid\b/i;

/** "Nitafutie risiti ya dizeli ya T 928 DVC": accounts know little of trucks, and that they have no such line is no answer. */
const missesAmongMoves = ({ message, session }: AssistantTurnResult, { words }: Turn) =>
  NONE_MOVED.test(message) &&
  !WHETHER_PAID.test(words) &&
  (session.conversationMemory.lastAsked?.plates ?? []).length > 0;

/** "Jana" may be only when somebody called. */
const isDated = ({ period, from, to }: PeriodPlace, words: string) =>
  period.from !== period.to || /\d/.test(words.slice(from, to));

function clauseAt({ from }: PeriodPlace, words: string): ReadRequest | undefined {
  const clause = clausesIn(words, false).findLast((each) => each.from <= from);
  return clause && readRequest(words.slice(clause.from, clause.to));
}

/** "Watatulipa wiki ijayo, ni dola ngapi?": when somebody will pay is no day of the records. */
function isPromised(place: PeriodPlace, words: string): boolean {
  const said = clauseAt(place, words);
  return place.period.from > businessDay() && said?.says.has('willPay') === true && !asks(said);
}

/** "Mwaka unaisha, sitaki kuanza Januari na viporo" only tells of a time. */
function isAskedOf(place: PeriodPlace, words: string): boolean {
  const said = clauseAt(place, words);
  return said !== undefined && !onlyTells(said);
}

/** Two months in one list are called after both, and what was told since a day begins with it. */
const isSame =
  ({ from, to, name }: Period) =>
  (other: Period) =>
    (other.from === from && (other.to === to || other.name.startsWith('tangu '))) ||
    other.name.split(' – ').includes(name);

/** "Overstay za madereva ambazo hazijalipwa" are told by no invoices: neither what was answered nor its rows know of drivers. */
function tellsOfOtherPeople(
  { words, says: asked }: ReadRequest,
  message: string,
  answered: readonly AskedBefore[],
  names: readonly KnownName[],
): boolean {
  const said = textWords(words).map(({ word }) => word);
  // "…, mteja anauliza" only tells of one.
  const whose = said.flatMap((word, at) =>
    /^(?:[ywzl]a|cha|of)$/.test(said[at - 1] ?? '') ? meaningAt([word])?.says : [],
  );
  const kinds = PARTIES.filter((kind) => {
    const called = KIND_OF_NAME[kind];
    return (
      called !== undefined &&
      asked.has(called) &&
      whose.includes(called) &&
      !answered.some(({ says }) => says.includes(called))
    );
  });
  const isTold = (kind: NameKind) => names.some((name) => name.kind === kind && message.includes(name.name));
  return /^\s*•/m.test(message) && kinds.some((kind) => !isTold(kind));
}

/**
 * Whoever, whichever truck and day a question names must be in what was answered, or the reply says that it isn't: a figure
 * is never taken for one of somebody else, or of another day. Null for what answers nothing of it.
 */
export async function withRestNamed(result: AssistantTurnResult, turn: Turn): Promise<AssistantTurnResult | null> {
  if (result.message === ONLY_BOOKS && !OF_MONEY.test(turn.words)) return null;
  if (missesAmongMoves(result, turn)) return null;
  const before = turn.session.conversationMemory.lastAsked;
  const now = result.session.conversationMemory.lastAsked;
  // Who chooses among several is heard by his choice, and what no record tells limits none.
  if (!now || now === before || before?.choices || saysWhatLacks(result.message)) return result;
  // Thanks and greetings ask for nothing, and wait for no records.
  if ([now.says, now.names, now.plates, now.numbers].every(({ length }) => length === 0)) return result;
  if (isLikelyAstray(turn.words, result, before, now)) return null;
  // That nothing was bought tells no price.
  if (NONE.test(result.message) && /(?<!\p{L})(?:bei|prices?)(?!\p{L})/iu.test(turn.words)) return null;
  const sure = await withoutGuessedLimits(result, turn, now);
  if (sure !== result) return sure;
  if (!NONE.test(result.message) && missesWhatIsWanted(turn.words, result.message)) return null;
  const read = await readMessage(turn);
  if (wasNotHeard(result, turn, read)) return null;
  const answered: readonly AskedBefore[] = [now, ...(now.beside ?? [])];
  if (tellsOfOtherPeople(read, result.message, answered, await companyNames(turn))) return null;
  const isAnswered = (of: (asked: AskedBefore) => boolean) => answered.some(of);
  // "Kopa nimeshaongea nao, nipe wengine": whoever is left out has been heard, too.
  const toldOrLeftOut = ({ names, leftOut = [] }: AskedBefore) => [...names, ...leftOut.flatMap(({ meant }) => meant)];
  const isHeeded = ({ meant, also = [] }: Mention) =>
    isAnswered((asked) =>
      toldOrLeftOut(asked).some(({ name }) => [...meant, ...also].some((one) => one.name === name)),
    );
  // "…, mteja Jengo amenipigia": whose load the truck carries, its row tells.
  const isOfTruck = ({ meant: [one] }: Mention) =>
    one?.kind === 'customer' && now.plates.length === 1 && result.message.includes(one.name);
  const people = read.names.filter(({ meant: [one, another] }) => one && !another && PARTIES.includes(one.kind));
  // "Exclude the ones that paid something this month": who that is, these days have told.
  const outOf = (asked: AskedBefore | undefined) => asked?.leftOut?.length ?? 0;
  const areFoundByDays = outOf(now) > outOf(before) && read.names.length + read.leftOut.length === 0;
  // "Sio za Desemba, Novemba"
  // "… au tuongeze kabla ya kesho"
  const notAsked = (leftOutIn(read.words)?.out ?? '') + (OR_ELSE.exec(read.words)?.[0] ?? '');
  const days = periodPlacesIn(read.words).filter(
    (place) =>
      !areFoundByDays &&
      !notAsked.includes(read.words.slice(place.from, place.to)) &&
      isDated(place, read.words) &&
      !isPromised(place, read.words) &&
      read.periods.some(isSame(place.period)) &&
      !isUntilToday(place.period) &&
      !isAnswered(({ periods }) => periods.some(isSame(place.period))) &&
      // "Toa waliolipa mwezi huu"
      !now.takenOut?.some(({ called }) => called.includes(read.words.slice(place.from, place.to))),
  );
  const [title = ''] = result.message.split('\n', 1);
  const others = [
    ...people.filter((name) => !isHeeded(name) && !isOfTruck(name)).map(({ from, to }) => read.words.slice(from, to)),
    // "Ongeza na T 125 DEF" puts its rows to those above, and "ya T 125 DEF nani kaingiza?" chooses one of them.
    ...read.plates.filter(
      (plate) =>
        !title.includes(plate) &&
        !isAnswered(
          ({ plates, broughtIn = [], leftOut = [] }) =>
            plates.includes(plate) ||
            broughtIn.some((part) => part.plate === plate) ||
            leftOut.some(({ meant }) => meant.some(({ name }) => name === plate)),
        ),
    ),
  ];
  // What holds for all times is no answer for the one that was asked.
  if (days.some((place) => isAskedOf(place, read.words))) return null;
  // That there is none of somebody else's says nothing of whoever was left out.
  if (others.length > 0 && NONE.test(result.message)) return null;
  // "Juma wa Twiga Tiles amepiga simu, nataka kujua wanadaiwa ngapi": what everybody owes is no answer.
  const isOfNobody = ({ names, plates, numbers }: AskedBefore) => names.length + plates.length + numbers.length === 0;
  if (answered.every(isOfNobody) && people.some((name) => isFirm(name) && !isHeeded(name))) return null;
  // "Mariam amepiga simu. Tumemlipa ngapi, na magari yake yako wapi?": nor is what everybody got.
  if (answered.some(isOfNobody) && people.length === 1 && TO_THAT_ONE.test(turn.words)) return null;
  const rest = [
    ...others,
    ...read.numbers.filter((number) => !isAnswered(({ numbers }) => numbers.includes(number))),
    ...days.map(({ from, to }) => read.words.slice(from, to)),
  ];
  const told = await withEachTold(result, turn, read);
  const reply = withReasonMissing(turn.words, told.message, answered);
  const message = [reply, ...namedBack('Sijazingatia', rest)].join('\n\n');
  return { ...told, message };
}
