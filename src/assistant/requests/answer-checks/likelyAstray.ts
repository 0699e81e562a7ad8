import { AT_THE_END } from '@/assistant/requests/spoken-of/spokenOfBefore';
import type { AskedBefore } from '@/assistant/turn/conversationMemory';
import type { AssistantTurnResult } from '@/assistant/turn/turn';
import { countWord } from '@/core/money/numberWords';
import { NONE } from './unknownTrucks';

/** "Safari zilizo wazi, zinazoshusha, zilizoanza — …: hakuna": each limit stands behind a comma of the title. */
const limitsIn = (message: string) => (message.split(/ — |:/, 1)[0]?.split(', ').length ?? 1) - 1;

/** Below an answer, one limit is soon the talk's and another the question's: that nothing has both is no news. */
const isOfMixedLimits = ({ message }: AssistantTurnResult) => NONE.test(message) && limitsIn(message) > 1;

const isSame = (one: readonly string[], other: readonly string[]) =>
  one.length === other.length && one.every((each) => other.includes(each));

/** "Ndola or Lusaka, which has more trips?", and then "going only": of one of both, it is half an answer. */
function tellsOfOneHalf(before: AskedBefore, now: AskedBefore): boolean {
  const [other] = before.beside ?? [];
  const wereHeldTogether = other !== undefined && isSame(other.says, before.says);
  const isOfLast =
    isSame(
      now.names.map(({ name }) => name),
      before.names.map(({ name }) => name),
    ) && !now.beside;
  return wereHeldTogether && before.names.length > 0 && isOfLast;
}

const SEVERAL =
  /(?<!\p{L})(?:(?:hao|wote|hawa) (?:wawili|watatu|wote)|(?:hizo|zote|hizi|hayo|yote) (?:mbili|mawili|tatu|matatu|hizo|hizi|zote)|jumla [yz]ao|both|all (?:of )?(?:these|those|them|three))(?!\p{L})/iu;
/** A firm has many records, and one truck, invoice or thing in the store is one. */
const isOne = ({ names, plates, numbers }: AskedBefore) =>
  names.every(({ kind }) => kind === 'item') && names.length + plates.length + numbers.length === 1;
const rowsOf = ({ shown }: AskedBefore) => shown?.lines.length ?? 0;

/** "Hao wawili wanaenda wapi?", "zote hizo ni shilingi ngapi?": of the last one alone, that is no answer. */
const tellsOfOnlyOne = (words: string, before: AskedBefore, now: AskedBefore) =>
  SEVERAL.test(words) && isOne(now) && rowsOf(before) < 2;

/** "Hizo siku mbili" are no records. */
const SO_MANY =
  /(?<!\p{L}|(?:siku|wiki) )(?:(?:hao|wote|hawa) (?:\p{L}+ )?(wawili|watatu)|(?:hizo|zote|hizi) (?!siku|wiki)(?:\p{L}+ )?(mbili|tatu)|(?:hayo|yote|haya) (?:\p{L}+ )?(mawili|matatu)|both|(?:those|these|the|all) (two|three))(?!\p{L}| (?:days|weeks|months))/iu;

/** "Zote mbili zina dereva?", "zote tatu pamoja?": what tells of one, or of everybody, isn't about these. */
function tellsOfOthersThanThose(words: string, now: AskedBefore): boolean {
  const said = SO_MANY.exec(words);
  const { names, plates, numbers, periods, beside, shown, first } = now;
  const count = countWord(said?.slice(1).find(Boolean) ?? '') ?? 2;
  const isOfFewer = names.length + plates.length + numbers.length + periods.length < count;
  return said !== null && isOfFewer && beside === undefined && shown?.lines.length !== count && first !== count;
}

/** "Tumetoa ngapi hivyo mwezi huu?", "wana nyingine kama hiyo?": in which way it shall be alike, only the talk tells. */
const LIKE_THAT =
  /(?<!\p{L})(?:hivyo\s?hivyo|ngapi hivyo|kama (?:hiyo|hizo|hilo|hayo|huyo|hao)(?!\s(?:ni|si|sio|[iz]i?[kp]o)\b)|like (?:that|those|this|these))(?!\p{L})/iu;

/** "Sio hela, safari" names what a question is about: only who asks for a page, or for a paper that lies there, is taken to it. */
const opensUnasked = ({ navigated }: AssistantTurnResult, before: AskedBefore, now: AskedBefore) =>
  navigated === true &&
  now.numbers.length === 0 &&
  [now, before].every(({ says, format }) => !says.includes('open') && !format);

/** "Toa wale ambao sio active" leaves some out: where the list can't, it hands out none of them. */
const LEAVES_OUT = /(?<!\p{L})(?:toa|ondoa)\s+(?:wale|zile|yale)\s+(?:amba\p{L}+|[wyz]enye|wasio|[yz]isizo)(?!\p{L})/iu;
const handsOutInstead = (words: string, { message }: AssistantTurnResult, { except, leftOut, takenOut }: AskedBefore) =>
  LEAVES_OUT.test(words) &&
  /^(?:✓|Nita-export)/.test(message) &&
  [except, leftOut, takenOut].every((out) => !out?.length);

/** "Yeye ndo anaongoza?", "is she the best one?": among his own records, nobody comes first. */
const IS_FIRST =
  /(?<!\p{L})(?:yeye|huyu|huyo|wao|hao|hiyo|hilo)\s+(?:ndiyo|ndiye|ndio|ndo)(?!\p{L})|\b(?:is|are) (?:he|she|it|they) (?:the|our)\b/iu;
const ranksAlone = (words: string, { says, names, plates }: AskedBefore) =>
  IS_FIRST.test(words) && (says.includes('most') || says.includes('least')) && names.length + plates.length > 0;

/** "Na ya mwisho?" below the largest invoices: the smallest of them, or the latest? */
const asksForOtherEnd = (words: string, before: AskedBefore, now: AskedBefore) =>
  AT_THE_END.test(words) && before.says.includes('most') && now.says.includes('most') && !now.told?.isOfPlace;

/**
 * What goes on with the talk can be understood to its last word, and still mean something else. Where that is more likely than
 * not, the company's server gets the question.
 */
export function isLikelyAstray(
  words: string,
  result: AssistantTurnResult,
  before: AskedBefore | undefined,
  now: AskedBefore,
): boolean {
  return (
    before !== undefined &&
    (isOfMixedLimits(result) ||
      tellsOfOneHalf(before, now) ||
      tellsOfOnlyOne(words, before, now) ||
      tellsOfOthersThanThose(words, now) ||
      opensUnasked(result, before, now) ||
      asksForOtherEnd(words, before, now) ||
      ranksAlone(words, now) ||
      handsOutInstead(words, result, now) ||
      // "Na Novemba ilikuwa hivyo hivyo?" asks the same of another month.
      (LIKE_THAT.test(words) && now.periods[0]?.from === before.periods[0]?.from))
  );
}
