import { wrapped } from '@/core/text/wrapped';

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

export const looksFirst = (words: string) => LOOKS_FIRST.test(words);
