import { saysNothing } from '@/assistant/reading/words-left/wordAccount';
import { wrapped } from '@/core/text/wrapped';
import type { Fact, Place } from './fact';

/** "Mafuta ya Tunduma, prepaid": how much a town alone names its till. */
const OF_TOWN = 1;

const OF_ALL = /^(?:zote|yote|hizo|hizi|zile|all|those|these|hapana|no)$/iu;

/** A till that nothing but its town names */
export const isTownAlone = (fact: Fact) => fact.is === 'party' && fact.named.account?.doubt === OF_TOWN;

const OF_MONEY = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      cash|keshi|taslimu|petty|float|till|kasha|akaunti|account|a\/c|benki?|bank|hela|pesa|fedha|money|
      \p{L}*lip[aiw]\p{L}*|\p{L}*(?:li|me|i|zi)tok[ae]|toa|itolewe|kat[aw]\p{L}*|paid|pay|pays|taken|took
    )(?!\p{L})
  `,
  'iu',
);
/** "Yule aliyeko Tunduma", "gari limetoka Tunduma", "the one stuck at Tunduma" */
const OF_WAY = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:yu|i|li|zi|u|a?liye|iliyo|lililo|ilipo|ali|aki)(?:ko|po|mo|wa)|
      (?:gari|lori|truck|dereva|driver|trip|safari)\s+\p{L}+|\p{L}*(?:fika|kwama|elekea|enda|rudi)|
      (?:who|that)(?: is|['’]s)|stuck|parked|waiting|now|still
    )
    (?:\s+(?:sasa|bado|hapo|pale|huko|kule|border|mpakani|mpaka|kwenye|kutoka|toka|ya|at|in|on|near|the|from|to))*\s+$
  `,
  'iu',
);

/** The clause of a place, and where nothing else stands in it, the whole sentence: "cash, Tunduma" */
function besides({ from, to }: Place, words: string): string {
  const before = words.slice(0, from).split(/[,;.!]\s/);
  const behind = words.slice(to).split(/[,;.!](?:\s|$)/);
  const clause = `${before.at(-1)} ${behind[0]}`;
  return /\p{L}{3,}/u.test(clause) ? clause : `${words.slice(0, from)} ${words.slice(to)}`;
}

/**
 * "Ya Jackson, yule aliyeko Tunduma": a town tells where somebody or something is. It is a till only where money is spoken of, where
 * the account was asked for, or where nothing was and nothing else is said: "hapana, ya Tunduma".
 */
export function tellsWhereabouts(fact: Fact, words: string, asked: 'account' | 'other' | null): boolean {
  if (!isTownAlone(fact)) return false;
  if (OF_WAY.test(words.slice(0, fact.from))) return true;
  const said = besides(fact, words);
  const isCorrection = asked === null && !/\p{L}{3,}/u.test(said);
  // "Haikupita Tunduma" and "clearance ya Tunduma" tell something else, and "zote ya Tunduma" answers.
  const isAnswer =
    asked === 'account' && (said.match(/\p{L}{3,}/gu) ?? []).every((word) => saysNothing(word) || OF_ALL.test(word));
  return !isAnswer && !isCorrection && !OF_MONEY.test(said);
}
