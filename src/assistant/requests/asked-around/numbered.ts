import { wrapped } from '@/core/text/wrapped';

/** "Naomba vitu viwili: …", "I need two things: …" */
const ANNOUNCED = new RegExp(
  wrapped`
    ^[^.?!:]{0,40}?(?:
      (?:vitu|mambo|maswali|taarifa)\s+(?:viwili|mawili|mbili|vitatu|matatu|tatu|haya|hivi|hizi)|
      (?:two|three|a couple of|these)\s+(?:things|questions)
    )\s*[:,.–-]\s*
  `,
  'iu',
);
/** "First the debts of …", but "the first three invoices" */
const FIRST = new RegExp(
  wrapped`
    ^\W*(?:(?:kwanza(?: kabisa)?|first(?:ly)?)\s*[,:]\s*|kwanza\s+|1\s*[.)]\s+|
    first(?:ly)?\s+(?=(?:the|how|who|whose|what|where|when|which|give|show|tell|send|i)\b))
  `,
  'iu',
);
const NEXT =
  /[\s,;.]*(?<=[\s,;.?])(?:(?:na |and )?(?:ya )?(?:pili|tatu|second(?:ly)?|third(?:ly)?)(?=[\s,:])|[2-5]\s*[.)](?=\s))[\s,:]*/giu;

/** "Vitu viwili: 1. deni la Kopa Ridge 2. T 742 DZG iko wapi" says no more than "deni la Kopa Ridge, na T 742 DZG iko wapi". */
export function withoutNumbers(words: string): string {
  const list = words.replace(ANNOUNCED, '');
  const first = list.replace(FIRST, '');
  return first === list ? list : first.replace(NEXT, ', na ');
}

const COMPARED = /^(\W*(?:compare|(?:ni|u)?linganish\p{L}+)\s[^.?!]*?)(?:\s+for me|\s+please)?\.\s+(?=[^.?!]+[.!]?$)/iu;

/** "Compare November and December for me. Income, costs": what is compared stands behind the stop. */
export const withComparedParts = (words: string) => words.replace(COMPARED, '$1: ');
