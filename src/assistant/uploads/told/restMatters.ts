import { DOUBTS } from '@/assistant/uploads/line-orders/sortedLines';
import type { Fact, Told } from './fact';
import { LEAVES, WAITS } from './putOff';

/** What is left out, or holds only for some: nobody knows what this changes. */
const LIMITS = /(?<!\p{L})(?:isipokuwa|kasoro|except|excluding|bila|without|ikiwa|if)(?!\p{L})/iu;
const DENIES =
  /(?<!\p{L})(?:si|sio|siyo|not|never|badala|instead|usi(?!ku\b)\p{L}{3,}|(?:do|is|was|are|did)n['’]t)(?!\p{L})/iu;
/** "Zote …, ila …" holds for some; "it says 16/12 but …" only tells what was wrong. */
const SOME =
  /(?<!\p{L})(?:zote|yote|wote|hizi|hizo|all|every|each|these|those)(?!\p{L}).*(?<!\p{L})(?:ila|lakini|but)(?!\p{L})/iu;
/** What the owner has bought for himself is no cost of the company. */
const PRIVATE = /(?<!\p{L})(?:binafsi|personal|private)(?!\p{L})/iu;
/** "Brake service was free", "it was done twice", "ilikuwa ya gari lingine": perhaps nothing is owed for it, or not for that truck. */
const MAY_BE_NONE =
  /(?<!\p{L})(?:bure|free|war+ant[yi]|waranti|(?:wa|tu|a)\p{L}{0,4}sameh?e\p{L}*|forg[ia]v\p{L}*|waived?|(?:i|zi)(?:me|li)rudishwa|returned|(?:went|sent|gave|took) back|twice|mara mbili|(?:gari|lori) lingine|(?:an)?other truck)(?!\p{L})/iu;
/** "The garage does not take transfers": what others do or don't changes nothing of what the company has paid. */
const OF_OTHERS =
  /(?<!\p{L})(?:do|does|did)(?: not|n['’]t) (?:take|accept|have|want|give|write|issue|allow|sell)(?!\p{L})/iu;
/** "Ondoa soda, siyo gharama ya gari": that is why. */
const IS_NOT = /(?<!\p{L})(?:si|sio|siyo|not)(?!\p{L})/giu;
/** "Date si sahihi", beside the right one */
export const NOT_RIGHT = /(?<!\p{L})(?:si|sio|siyo|not|isn['’]t)\s+(?:sahihi|yenyewe|right|correct)(?!\p{L})/iu;
/** "Waliandika baadaye", "was only written a week later": it has been done, and nothing waits. */
const DONE_LATER = /(?<!\p{L})(?:\p{L}{1,3}(?:li|me)\p{L}{3,}|was|were)\s[^,;.]*(?:baadaye|later)(?!\p{L})/iu;
const NOT_YET_DONE = /(?<!\p{L})ha\p{L}*ja\p{L}+\s+bado(?!\p{L})|(?<!\p{L})bado\s+ha\p{L}*ja\p{L}+/giu;
const CLAUSES = /[,;.!]\s+|\s+(?:maana|kwa sababu|sababu|kwani|because|since|as|so)\s+/i;

const OF_PAYER = /(?<!\p{L})(?:cash|keshi|taslimu|benki?|bank|simu|akaunti|account|hela|pesa|mfuko\p{L}*)(?!\p{L})/iu;
/** "Sio cash", beside the account that has paid, and "badala ya tarehe iliyo kwenye risiti", beside the right one, deny no more. */
const OF_SORT: Partial<Record<Fact['is'], RegExp>> = {
  party: OF_PAYER,
  wallet: OF_PAYER,
  day: /(?<!\p{L})(?:tarehe|siku|date|day|leo)(?!\p{L})/iu,
  truck: /(?<!\p{L})(?:gari|lori|truck)(?!\p{L})/iu,
  figure: /(?<!\p{L})(?:benki?|bank|lita|bei|price|jumla|total)(?!\p{L})/iu,
};

/** "Toa petty cash" takes it from there, and "the line I told you to skip" comes back: neither leaves anything out. */
const TAKES: readonly Fact['is'][] = ['party', 'funds', 'wallet', 'back'];

/** Is something left of a sentence that could change what its facts say? Why or how it came about doesn't. */
export function restMatters({ rest, facts }: Told, isList: boolean): boolean {
  const said = facts.filter(({ isDenied }) => !isDenied);
  const isOut = said.some(({ is }) => is === 'out');
  const isOwed = said.some(({ is }) => is === 'owed');
  const isOfSort = (clause: string) => said.some(({ is }) => OF_SORT[is]?.test(clause));
  const isOfSome = isList && SOME.test(rest);
  // "Sikumbuki namba ya gari, ila dereva wake ni …"
  const isSettled = (at: number) =>
    /^\W*(?:ila|lakini|but)\s/iu.test(rest.slice(at)) && facts.some(({ from }) => from > at);
  let to = 0;
  const matters = rest.split(CLAUSES).map((clause) => {
    const from = rest.indexOf(clause, to);
    to = from + clause.length;
    const own = facts.filter((fact) => fact.from >= from && fact.to <= to);
    const told = [OF_OTHERS, NOT_RIGHT, ...(isOut ? [IS_NOT] : [])].reduce(
      (left, known) => left.replace(known, ''),
      clause,
    );
    const isDenied = DENIES.test(told) && !isOfSort(clause);
    const isLimited = LIMITS.test(clause) || isOfSome;
    const isLeft = LEAVES.test(clause) && !own.some(({ is }) => TAKES.includes(is));
    return (
      isDenied ||
      isLimited ||
      (DOUBTS.test(clause) && !isSettled(to)) ||
      isLeft ||
      // "Hajasafiri bado, mtoe": that is why he goes out.
      (!isOwed && WAITS.test(clause.replace(DONE_LATER, '').replace(isOut ? NOT_YET_DONE : '', '')))
    );
  });
  return /\d/.test(rest) || PRIVATE.test(rest) || MAY_BE_NONE.test(rest) || matters.includes(true);
}
