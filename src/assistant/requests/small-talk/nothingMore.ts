/*
 * Decides whether a message merely says that nothing more is wanted. The words are cut into
 * clauses, filler is blanked out of each, and what remains has to fit a whole-clause pattern. A
 * single clause that fits none makes the answer false.
 */
import { tidy } from '@/assistant/language/phrases';
import { wrapped } from '@/core/text/wrapped';

const CLAUSES = /[,.;!]+\s*|\s+(?:na|and|but|lakini|kwa hiyo|so|maana|because)\s+/i;
/** What goes along with it, and says nothing by itself. */
const BESIDE = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      ok(?:ay)?|hapana|sawa|poa|haya|basi|safi|vizuri|great|perfect|good|cool|fine|all right|alright|boss|bosi|
      bwana|mkuu|kaka|dada|ndugu|sana|kabisa|tu|tayari|hivi|kwa (?:sasa|leo)|for (?:now|today)|now|today|leo|sasa|
      very much|exactly|just
    )(?!\p{L})
  `,
  'giu',
);
/**
 * Up to two words may stand before the noun and four behind it: "sina swali lingine" is "sina",
 * "swali" and a tail of one word.
 */
const NO_MORE = new RegExp(
  wrapped`
    ^(?:
      hakuna|hamna|sina|si(?:hitaji|taki)|no|nothing|there(?:['’]s| is) nothing|
      i (?:don['’]?t|do not) (?:need|have|want)
    )\s+(?:\p{L}+\s+){0,2}?(?:shida|[lk]ingine|swali|zaidi|more|else|other|questions?|anything)
    (?:\s+(?:\p{L}+\s*){1,4})?$
  `,
  'iu',
);
/**
 * Each pattern is anchored at both ends, so a clause that goes on to ask for something else does
 * not pass.
 */
const WHOLE_CLAUSES: readonly RegExp[] = [
  NO_MORE,
  /^haina shida$/i,
  // "Nimekuelewa", "nimeiona hiyo"
  /^(?:hiyo\s+)?nime(?:sha)?(?:ku|i|li|ya|zi)?(?:elew|pat|on|som|ju)\p{L}*(?:\s+(?:hiyo|hizo|nilicho(?:taka|hitaji)))?$/iu,
  /^(?:(?:that|it)(?:['’]s| is| was)\s+)?(?:i\s+)?(?:understand|understood|got it|noted|clear)(?:\s+to me)?$/i,
  /^(?:that(?:['’]s| is| will be)\s+)?all$/i,
  /^(?:(?:hiyo|hii)\s+)?i(?:na|me)tosha$/i,
  /^(?:(?:that|it)(?:['’]s| is| was)\s+)?what i (?:needed|wanted|thought|expected|hoped|feared)(?:\s+to \p{L}+(?:\s+\p{L}+){0,3})?$/iu,
  // "Nimeshamwambia boss", "tutaongea baadaye"
  /^nime(?:sha)?mw?(?:ambia|jibu|julisha)(?:\s+\p{L}+)?$/iu,
  /^tuta(?:onge|wasilian|onan)a(?:\s+\p{L}+)?$/iu,
  // "Acha kwanza, nitampigia"
  /^(?:w?acha|ngoja|leave it|never mind|forget it)(?:\s+kwanza)?$/i,
  /^(?:nita(?:m|wa)?(?:pigi|tafut|ambi)a(?:\s+simu)?|i['’]?ll (?:call|tell) (?:him|her|them))(?:\s+mwenyewe|\s+myself)?$/i,
  // "Juma naye anasema asante"
  /^(?:(?:\p{L}+\s+){1,5}(?:anasema|says)\s+)?(?:asante|ahsante|shukrani|na(?:ku)?shukuru|thanks|thank you|many thanks)(?:\s+(?:kwa|for)\s+[^?\d]+)?$/iu,
];

/** "Nimeelewa vizuri, sina swali lingine", "great, that's what I needed": each clause says that nothing more is wanted. */
export function wantsNothingMore(words: string): boolean {
  // Tested on the whole message, since a question mark does not split clauses.
  if (/[?\d]/.test(words)) return false;
  const clauses = words.split(CLAUSES).map((clause) => tidy(clause.replace(BESIDE, ' ')));
  const told = clauses.filter((clause) => clause !== '');
  // "Sawa, poa" is all filler and leaves no clause; without the length test, every() on an empty
  // list would return true.
  return told.length > 0 && told.every((clause) => WHOLE_CLAUSES.some((form) => form.test(clause)));
}
