import { wrapped } from '@/core/text/wrapped';
import { PUTS_IN } from './bookingOrders';

/** "Naomba uiangalie kwanza, usipost bado", "don't book anything yet": it leaves out no line, and nothing is booked without a word. */
const LOOKS_FIRST = new RegExp(
  wrapped`
    ^\W*(?:(?:naomba|tafadhali|please|pls|hebu|ebu|sawa|ok|okay|just)\s+)*
    (?:(?:u|tu)?(?:i|zi)?(?:angalie|angalia|kague|soma|cheki|tuone)(?:\s+(?:hii|hizi|tu|kwanza))*[\s,.]+|
      (?:look at|check|review|read)\s+(?:it|this|them|these)(?:\s+first)?[\s,.]+)?
    (?:(?:lakini|but|na|and)\s+)?
    (?:usi(?:i|zi)?(?:post|posti|weke|ingize|rekodi|chapishe)|(?:don['’]?t|do not)\s+(?:post|book|enter|record|save))
    (?:\s+(?:kitu|chochote|bado|kwanza|sasa|it|them|anything|yet|now|for now))*\W*$
  `,
  'iu',
);

/** "Nitakuambia ni nini", "i need to explain some lines" */
const WILL_EXPLAIN = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:ni|n|tu)?ta(?:ku)?(?:ambi|elez|fafanu)\p{L}*|(?:ngoja |acha )?niku(?:ambie|eleze)|
      (?:i|we)(?:['’]ll| will| need to| have to| want to| must| should)(?: first)? (?:explain|tell you|clarify)|let me explain
    )(?!\p{L})
  `,
  'iu',
);
const CLAUSES = /(?<=\p{L})[.;!]\s+|,\s+|\s+(?:na|and|but|lakini)\s+/iu;
/** "2.2m ni ya Ziwa": something is told already. */
const TELLS = /(?<!\p{L})(?:ni|ilikuwa|zilikuwa|is|are|was|were)(?!\p{L})/iu;

/** "Betri tumerudisha, usiziweke": with nothing said of a time, it is about what stands before it. */
const REFERS_BACK = /^\W*(?:usi\p{L}+|(?:don['’]?t|do not) \p{L}+(?: (?:it|them|that|this|those))?)\W*$/iu;
const LOOKS = /(?<!\p{L})(?:\p{L}{0,3}(?:angali|kagu|chek|som)\p{L}{1,2}|look|check|review|read)(?!\p{L})/iu;

/** Whoever wants to look first, or will tell what the lines are, leaves out none of them. */
export function looksFirst(words: string): boolean {
  if (LOOKS_FIRST.test(words)) return true;
  const clauses = words.split(CLAUSES);
  if (clauses.some((clause, at) => at > 0 && REFERS_BACK.test(clause) && !LOOKS.test(clauses[at - 1] ?? '')))
    return false;
  const others = clauses.filter((clause) => !LOOKS_FIRST.test(clause) && !WILL_EXPLAIN.test(clause));
  return others.length < clauses.length && others.every((clause) => !TELLS.test(clause) && clause.search(PUTS_IN) < 0);
}
