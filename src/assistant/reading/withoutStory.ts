import { movesMoney } from './moneyVerbs';
import { readNamedAmounts } from './namedAmounts';

const PARTS = /([.!;]\s+|,\s+)/;
const SHORTEST = 5;
/** What stands before the order is no purpose of it. */
const SHORTEST_BEFORE = 3;
/** "Gari ya Hamisi imelala pale tangu juzi", but no "iliyolala", no "walinzi", and no "ameuza mahindi". */
const TELLS_DEED =
  /(?<!\p{L})(?:ni|a|tu|wa|i|zi|li|ya)(?:me|li|na)(?!y[oe]|cho|po|zo|ko|mo|\p{L}{0,3}(?:uz|nunu))(?:\p{L}{2,}a|fariki|rudi|haribu)(?!\p{L})/iu;
/** "Hassan called", "the queue is long", "foleni ni ndefu", but no "ada ni ya mtoto" */
const TELLS_STATE =
  /^(?:\p{L}+\s+){1,6}(?:is|are|was|were|has|have|had|called|says?|said|told|wants?|needs?|asked|\p{L}{2,}ed|(?:ni|iko|yuko|wako)(?!\s+(?:[yzwlvk]a|cha)\b))(?!\p{L})(?!.*\b(?:paid|sold|sent|bought)\b)/iu;
/** "Ile ya jana haijaingia": neither its day nor its words are those of the order. */
const OF_ANOTHER =
  /^(?:ile|zile|hiyo|hizo|that|the one|yesterday)\b.*(?<!\p{L})(?:ha(?:i|zi|li|ya|wa)?ja\p{L}+|not|hasn't|bado)(?!\p{L})/iu;
/** "Queue is long", "yuko hapa": no money was ever spent on that. */
export function tellsState(words: string): boolean {
  return TELLS_STATE.test(words.trim()) || /^(?:yuko|wako|iko|is|are|has|was)(?!\p{L})/iu.test(words.trim());
}

/** What may still belong to the order. */
const OF_ORDER =
  /\d|(?<!\p{L})(?:elfu|laki|milioni|million|nusu|kutoka|toka|from|kwenda|akaunti|account|benki?|bank|petty|cash|supplier|tumia|use|bila|isipokuwa|except|sio|siyo|usi(?!ku)\p{L}+|maelezo|note|kwa ajili|andika|rekodi|iandike)(?!\p{L})/iu;
/** "Baraka ataipeleka kesho", "nitamwambia alete risiti" */
const TO_COME = /^(?:\p{L}+\s+){0,2}(?:ni|a|tu|wa)ta(?!fadhali|yari)\p{L}{3,}/iu;
const HAS_PURPOSE = /\d\S*\s.*(?<!\p{L})(?:[yzw]a|kwa ajili|for|maelezo|ku\p{L}{4,})(?!\p{L})/iu;

/** "… because the trucks leave on Monday": neither its day nor its names are those of the order. */
const REASON =
  /\s+((?:because|kwa sababu|maana|kwani|kwa kuwa)\s+[^,.;]*?)(?=[,.;]|\s+(?:kutoka|from|itoke|toka)\b|$)/i;

const isOfOthers = (part: string) =>
  !OF_ORDER.test(part) && (TO_COME.test(part.trim()) || OF_ANOTHER.test(part.trim()));

function isStory(part: string, shortest: number): boolean {
  const isLong = part.trim().split(/\s+/).length >= shortest;
  const tells = (isLong && TELLS_DEED.test(part)) || (shortest === SHORTEST_BEFORE && tellsState(part));
  return !OF_ORDER.test(part) && tells && !movesMoney(part);
}

/**
 * An order without what somebody tells around it. Only clauses without figures, accounts or money on its way are told:
 * what led to the order is left out, and what follows it is its note, unless it has one.
 */
export function withoutStory(words: string): string {
  const [reason = '', why = ''] = /\bmaelezo\b/i.test(words) ? [] : (REASON.exec(words) ?? []);
  return reason && !OF_ORDER.test(why)
    ? `${withoutClauses(words.replace(reason, ' '))} maelezo ${why}`
    : withoutClauses(words);
}

function withoutClauses(words: string): string {
  const pieces = words.split(PARTS);
  const parts = pieces.filter((_, at) => at % 2 === 0);
  const order = parts.findIndex((part) => readNamedAmounts(part).some(({ isDoubtful }) => !isDoubtful));
  if (parts.length === 1 || order < 0) return words;
  const told = parts.map((part, at) => isOfOthers(part) || isStory(part, at < order ? SHORTEST_BEFORE : SHORTEST));
  if (!told.includes(true)) return words;
  const left = parts.flatMap((part, at) => (told[at] ? [] : part + (pieces[2 * at + 1] ?? ''))).join('');
  const reasons = parts.filter((part, at) => told[at] && at > order && !isOfOthers(part)).join(', ');
  const isNoted = reasons !== '' && !HAS_PURPOSE.test(left);
  return left.replace(/[\s,;.]+$/, '') + (isNoted ? ` maelezo ${reasons}` : '');
}
