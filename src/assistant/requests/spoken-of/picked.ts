import { EACH, RANKS } from '@/assistant/answers/records/recordList';
import type { Meaning } from '@/assistant/requests/meanings';
import type { ReadRequest } from '@/assistant/requests/readRequest';
import { countNamed, NO_SUBJECT } from '@/assistant/requests/talkBefore';
import type { AskedBefore } from '@/assistant/turn/conversationMemory';
import { wrapped } from '@/core/text/wrapped';

const POINTS =
  /(?<!\p{L})(?:h(?:ao|awa|uyo|uyu|izo|izi|iyo|ayo|aya|ilo|apo)|[ywzlk]a(?:ke|o)|na(?:o|ye|zo|lo|yo)|kati|same|its?|th(?:at|ose|ese|em|ey|eir|ere)|h(?:e|is|im|er)|she|each|kila)(?!\p{L})/iu;
/** "Walilipa ngapi?", "tumemlipa ngapi?" */
const OF_PEOPLE = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:ha)?(?:a|wa)(?:na|me|li|ta|ja)\p{L}{3,}|
      (?:ni|tu)(?:na|me(?:sha)?|li|ta)(?:wa|m(?!e))\p{L}{3,}
    )
  `,
  'iu',
);
/** "Ilitumia ngapi?", but "Oktoba ilikuwa ngapi?" */
const OF_TRUCKS =
  /^\W*(?:(?:na|je|sasa|jana|leo|(?:mwezi|wiki) \p{L}+)\s+)*(?:i|li|zi|ya)(?:na|me(?:sha)?|li|ta)(?!ku(?:w|l?)a)\p{L}{3,}/iu;

/** "Wateja wote wanadaiwa jumla ngapi?" */
const OF_EVERYBODY = /(?<!\p{L})(?:[wzy]ote|all|every\p{L}*)(?!\p{L})/iu;

/** The one that came first, or as many trucks as were asked for. */
function pickedBy({ first = 1, shown, told }: AskedBefore): Pick<AskedBefore, 'names' | 'plates'> | undefined {
  if (shown?.each === 'truck')
    return { names: [], plates: shown.lines.filter((line) => shown.plates.includes(line)).slice(0, first) };
  const [one] = first === 1 ? (told?.names.filter(({ kind }) => kind === shown?.each) ?? []) : [];
  return one && { names: [one], plates: [] };
}

/**
 * Who came first, or the five largest, is spoken of by whoever points at them. "Tairi zimetugharimu ngapi?" below the garage
 * that got most, and "Novemba ilikuwa ngapi?" below five trucks, ask for all of it.
 */
export function withoutPick(read: ReadRequest, asked: AskedBefore): AskedBefore {
  const { words, says, periods } = read;
  const isPicked = RANKS.some((rank) => asked.says.includes(rank));
  const asksSum = says.has('count') || says.has('amount');
  const isNew = (said: Meaning) => !NO_SUBJECT.includes(said) && !asked.says.includes(said);
  const asksAnew = periods.length > 0 || [...says].some(isNew);
  const choosesAnew =
    RANKS.some((rank) => says.has(rank)) || (EACH.some(([word]) => says.has(word)) && !OF_EVERYBODY.test(words));
  if (!isPicked || !asksAnew || choosesAnew || countNamed(read) > 0) return asked;
  const doesIt = asked.shown?.each === 'truck' ? OF_TRUCKS : OF_PEOPLE;
  const isOfThem = POINTS.test(words) || (read.pointsBack && doesIt.test(words));
  // "Alipewa ngapi Novemba?", "their costs?" below three trucks
  const picked = isOfThem && (asksSum ? periods.length > 0 : (asked.first ?? 1) > 1) ? pickedBy(asked) : undefined;
  if (isOfThem ? !picked : !asksSum) return asked;
  const picking: readonly string[] = [...RANKS, ...EACH.map(([word]) => word), 'who', 'which'];
  const kept = asked.says.filter((said) => !picking.includes(said));
  // "Top 5 customers" were those who were billed most.
  const noun = kept.length === 0 && asked.answered ? [asked.answered.about] : kept;
  const named = picked && { names: [...asked.names, ...picked.names], plates: picked.plates };
  return { ...asked, ...named, says: noun, first: undefined, shown: undefined, told: undefined };
}
