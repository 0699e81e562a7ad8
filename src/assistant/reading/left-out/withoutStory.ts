import { hasQuestionWord } from '@/assistant/language/questionTests';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { movesMoney } from '@/assistant/reading/moneyVerbs';
import { wrapped } from '@/core/text/wrapped';

const PARTS = /([.!;]\s+|,\s+)/;
const SHORTEST = 5;
/** What stands before the order is no purpose of it. */
const SHORTEST_BEFORE = 3;
/** "Gari ya Hamisi imelala pale tangu juzi", but no "iliyolala", no "walinzi", and no "ameuza mahindi". */
const TELLS_DEED =
  /(?<!\p{L})(?:ni|a|tu|wa|i|zi|li|ya)(?:me|li|na)(?!y[oe]|cho|po|zo|ko|mo|\p{L}{0,3}(?:uz|nunu))(?:\p{L}{2,}a|fariki|rudi|haribu)(?!\p{L})/iu;
/** "Hassan called", "the queue is long", "foleni ni ndefu", but no "ada ni ya mtoto" and no "refund of cancelled policy" */
const TELLS_STATE = new RegExp(
  wrapped`
    ^(?:\p{L}+\s+){1,6}(?:
      is|are|was|were|has|have|had|called|says?|said|told|wants?|needs?|asked|(?<!\b(?:of|for|an?)\s)\p{L}{2,}ed|
      (?:ni|iko|yuko|wako)(?!\s+(?:[yzwlvk]a|cha)\b)
    )(?!\p{L})(?!.*\b(?:paid|sold|sent|bought)\b)
  `,
  'iu',
);
/** "Ile ya jana haijaingia": neither its day nor its words are those of the order. */
const OF_ANOTHER =
  /^(?:ile|zile|hiyo|hizo|that|the one|yesterday)\b.*(?<!\p{L})(?:ha(?:i|zi|li|ya|wa)?ja\p{L}+|not|hasn't|bado)(?!\p{L})/iu;
/** "Queue is long", "yuko hapa", "bima za mwezi ujao bado": no money was ever spent on that. */
export function tellsState(words: string): boolean {
  return TELLS_STATE.test(words.trim()) || /^(?:yuko|wako|iko|is|are|has|was)(?!\p{L})|\sbado$/iu.test(words.trim());
}

/** What may still belong to the order. */
const OF_ORDER = new RegExp(
  wrapped`
    \d|
    (?<!\p{L})(?:
      elfu|laki|milioni|million|nusu|kutoka|toka|from|kwenda|akaunti|account|benki?|bank|petty|cash|supplier|tumia|
      use|bila|isipokuwa|except|sio|siyo|usi(?!ku)\p{L}+|(?:a|wa)na(?:ye|o)(?:to[al]|poke|pew|lip|chuku)\p{L}*|
      maelezo|note|kwa ajili|andika|rekodi|iandike
    )(?!\p{L})
  `,
  'iu',
);
/** "Baraka ataipeleka kesho", "nitamwambia alete risiti" */
const TO_COME = /^(?:\p{L}+\s+){0,2}(?:ni|a|tu|wa)ta(?!fadhali|yari)\p{L}{3,}/iu;

const isOfOthers = (part: string) =>
  !OF_ORDER.test(part) && (TO_COME.test(part.trim()) || OF_ANOTHER.test(part.trim()));

function isStory(part: string, shortest: number): boolean {
  const isLong = part.trim().split(/\s+/).length >= shortest;
  const tells = (isLong && TELLS_DEED.test(part)) || (shortest === SHORTEST_BEFORE && tellsState(part));
  return !OF_ORDER.test(part) && tells && !movesMoney(part);
}

/**
 * An order without what somebody tells around it: only clauses without figures, accounts or money on its way. Whether one
 * of them is what the money is for is decided by the pieces of the order.
 */
export function withoutStory(words: string): string {
  const pieces = words.split(PARTS);
  const parts = pieces.filter((_, at) => at % 2 === 0);
  const order = parts.findIndex((part) => readNamedAmounts(part).some(({ isDoubtful }) => !isDoubtful));
  if (parts.length === 1 || order < 0) return words;
  // "Dola 26,000 zilitoka, zilienda wapi?": what is asked behind the money is all that is wanted.
  const isAsked = (part: string, at: number) => at > order && hasQuestionWord(part);
  const told = parts.map(
    (part, at) => !isAsked(part, at) && (isOfOthers(part) || isStory(part, at < order ? SHORTEST_BEFORE : SHORTEST)),
  );
  if (!told.includes(true)) return words;
  const left = parts.flatMap((part, at) => (told[at] ? [] : part + (pieces[2 * at + 1] ?? ''))).join('');
  return left.replace(/[\s,;.]+$/, '');
}
