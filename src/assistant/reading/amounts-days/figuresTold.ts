import { movesMoney } from '@/assistant/reading/moneyVerbs';
import { invoiceRefsIn } from '@/assistant/reading/names/readInvoiceReference';
import { wrapped } from '@/core/text/wrapped';
import { readNamedAmounts } from './namedAmounts';

const ABOUT = String.raw`(?:\s+(?:na|kama|karibu|hadi|mpaka|kwenye|ni|to|at|about|around|with|only|just|tu|tzs|tsh|sh)\.?)*\s*$`;
/** "Imebaki laki nane", "kuna laki tatu", "has only 800k", "salio limefika laki tisa", "is down to 2 million" */
const STANDS_AT = new RegExp(
  wrapped`
    \s*(?<!\p{L})(?:
      (?:a|wa|i|zi|li|ya|ki|u|ku|tu)(?:me|li)(?:sha)?(?:baki|salia)\p{L}*|
      (?:i|zi|li|ya|a|wa|tu|ni|ku|pa)na|(?:i|zi|li|ya)po|(?:has|have|had|holds?|there (?:is|are)|(?:is |are )?(?:down to|left with))|
      (?<=(?:salio|balance|bei|price|deni)(?!\p{L})[^,.;!?]*\s)
      (?:(?:li|i|zi|ya)(?:me|li)(?:fik|pand|shuk|pungu|ongezek)\p{L}+|(?:has )?(?:rose|risen|gone|dropped|fell|fallen)(?: up| down)?)
    )${ABOUT}
  `,
  'iu',
);
/** "800k left", "3m imeisha", "4.5m iliyobaki haitoshi" */
const IS_GONE = new RegExp(
  wrapped`
    ^(?:\s+(?:tu|only|just|zote|yote|nzima|already))*(?:\s+(?:na|and|but|lakini|ila))?(?:\s+(?:it|they))?(?:['’](?:s|re))?\s+(?:
      (?:i|zi|li|ya)(?:me|li|na)(?:sha|yo|zo)?(?:ish|malizik|tumik|katik|baki|potea|tosh)\p{L}*|ha(?:i|zi|ya)toshi|
      (?:(?:is|are|was|has|have) )?(?:already )?(?:left|remaining|gone|finished|used up|not enough|enough)
    )(?!\p{L})
  `,
  'iu',
);
const CONSUMES =
  /(?<!\p{L})(?:(?:a|wa|tu|i|zi|li)(?:me|li|na)(?:sha)?(?:kula|maliz|tumi|chom)\p{L}*|spent|used|burned|burnt|ate|eaten)(?!\p{L})/iu;
const IN_TIME = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:ndani ya|kwa|in|within)\s+(?:(?:a|one|two|three|moja|mbili)\s+)?(?:siku|wiki|mwezi|miezi|days?|weeks?|months?)|
      (?:wiki|mwezi|mwaka)\s+(?:hii|huu|moja|mzima|nzima|uliopita|iliyopita)|(?:this|last) (?:week|month|year)
    )(?!\p{L})
  `,
  'iu',
);
/** "Kuna 50,000 ya chai" has bought something. */
const IS_FOR = /^\s+(?:[yz]a|za|for|of|kwa ajili ya)\s+/i;
/** But "wamebakiwa na 4.5m" is one. */
const CLAUSE_ENDS =
  /[,;!?\n]|\.(?=\s|$)|\s(?=(?:na|and|lakini|but|ila|so|kwa hiyo|kwahiyo)\s+(?!\S*\d|laki|elfu|milioni))/gi;
const PAYS_FROM = /(?<!\p{L})(?:petty|kutoka|toka|from)(?!\p{L})/iu;

/** "Zinajaza", "amelipa": it tells what others do. */
const IS_DONE = /^(?:ni|tu|a|wa|i|zi|li|ya)(?:me|li|na|ta)\p{L}{2}/iu;
const ordersMoney = (words: string) =>
  words.split(/[^\p{L}]+/u).some((word) => !IS_DONE.test(word) && movesMoney(word));

interface Place {
  readonly from: number;
  readonly to: number;
}

/** Figures that tell how something stands, or what has become of it, with the words that say so. */
function figuresToldIn(words: string): readonly Place[] {
  // "QT-0378 wamelipa, wamebakiza laki 3" tells what was paid.
  if (invoiceRefsIn(words).length > 0) return [];
  const ends = [...words.matchAll(CLAUSE_ENDS)].map(({ index }) => index);
  return readNamedAmounts(words).flatMap(({ from, to, isDoubtful }) => {
    const begin = ends.findLast((end) => end < from) ?? 0;
    const end = ends.find((each) => each >= to) ?? words.length;
    const [before, behind] = [words.slice(begin, from), words.slice(to, end)];
    if (isDoubtful || ordersMoney(before.replace(STANDS_AT, ''))) return [];
    const stands = IS_FOR.test(behind) ? -1 : before.search(STANDS_AT);
    const [gone] = IS_GONE.exec(words.slice(to)) ?? [];
    const isSpent = CONSUMES.test(before) && IN_TIME.test(words.slice(begin)) && !PAYS_FROM.test(words);
    if (stands < 0 && !gone && !isSpent) return [];
    return { from: stands < 0 ? from : begin + stands, to: to + (gone?.length ?? 0) };
  });
}

/**
 * "Fuel float imebaki milioni mbili tu, ongeza 5m": only the amount of the clause that orders is to be booked. "Petty cash
 * ina laki tatu, toa yote" orders what there is.
 */
export function withoutFiguresTold(words: string): string {
  const told = figuresToldIn(words);
  if (told.length === 0) return words;
  const rest = told.reduceRight((left, { from, to }) => `${left.slice(0, from)} ${left.slice(to)}`, words);
  const hasOther = readNamedAmounts(rest).some(({ isDoubtful }) => !isDoubtful);
  return hasOther || !ordersMoney(rest) ? rest : words;
}
