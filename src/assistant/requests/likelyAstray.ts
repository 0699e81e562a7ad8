import type { AskedBefore } from '../turn/conversationMemory';
import type { AssistantTurnResult } from '../turn/turn';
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
  /(?<!\p{L})(?:(?:hao|wote|hawa) (?:wawili|watatu|wote)|(?:hizo|zote|hizi|hayo|yote) (?:mbili|mawili|tatu|hizo|hizi|zote)|jumla [yz]ao|both|all (?:of )?(?:these|those|them|three))(?!\p{L})/iu;
/** A firm has many records, and one truck, invoice or thing in the store is one. */
const isOne = ({ names, plates, numbers }: AskedBefore) =>
  names.every(({ kind }) => kind === 'item') && names.length + plates.length + numbers.length === 1;
const rowsOf = ({ shown }: AskedBefore) => shown?.lines.length ?? 0;

/** "Hao wawili wanaenda wapi?", "zote hizo ni shilingi ngapi?": of the last one alone, that is no answer. */
const tellsOfOnlyOne = (words: string, before: AskedBefore, now: AskedBefore) =>
  SEVERAL.test(words) && isOne(now) && rowsOf(before) < 2;

const TWO =
  /(?<!\p{L})(?:(?:hao|wote|hawa) wawili|(?:hizo|zote|hizi) mbili|(?:hayo|yote|haya) mawili|both|(?:those|these|the) two)(?!\p{L})/iu;

/** "Zote mbili zina dereva?", "nipe hayo mawili kwa pdf": what tells of one, or of everybody, isn't about these two. */
const tellsOfOthersThanTwo = (words: string, { names, plates, numbers, periods, beside, shown }: AskedBefore) =>
  TWO.test(words) &&
  names.length + plates.length + numbers.length + periods.length < 2 &&
  beside === undefined &&
  shown?.lines.length !== 2;

/** "Tumetoa ngapi hivyo mwezi huu?", "wana nyingine kama hiyo?": in which way it shall be alike, only the talk tells. */
const LIKE_THAT =
  /(?<!\p{L})(?:hivyo\s?hivyo|ngapi hivyo|kama (?:hiyo|hizo|hilo|hayo|huyo|hao)(?!\s(?:ni|si|sio|[iz]i?[kp]o)\b)|like (?:that|those|this|these))(?!\p{L})/iu;

/** "Sio hela, safari" names what a question is about: only who asks for a page, or for a paper that lies there, is taken to it. */
const opensUnasked = ({ navigated }: AssistantTurnResult, before: AskedBefore, now: AskedBefore) =>
  navigated === true &&
  now.numbers.length === 0 &&
  [now, before].every(({ says, format }) => !says.includes('open') && !format);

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
      tellsOfOthersThanTwo(words, now) ||
      opensUnasked(result, before, now) ||
      LIKE_THAT.test(words))
  );
}
