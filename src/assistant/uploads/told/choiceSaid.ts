import type { Known, Place } from './fact';

type Found = Extract<Known, { is: 'out' | 'back' }> & Place;

/** "Itoe", "uondoe", "zifutwe": a line is an "it" of whichever class. */
const IT = '(?:[uiy]a?|zi|li|[kv]i)';
/** Verbs that leave something out, whatever stands behind them. */
const OUT = [
  `${IT}?(?:ondo(?:a|e|lewe|sha|she|shwe)|fut(?:a|e|we)|ruk(?:a|e|we)|puuz(?:a|e|we))`,
  `${IT}si(?:wekwe|ingi(?:e|zwe)|postiwe|rekodiwe|andikwe|chapishwe|hesabiwe|jumuishwe)`,
  String.raw`(?:u|tu|m)si${IT}?(?:weke|ingize|posti?|rekodi|andike|chapishe|hesabu|jumuishe|guse)(?!\s+(?:kama|kwenye|katika|chini)(?!\p{L}))`,
  // A driver: "mtoe", "usimuweke"
  '(?:m[uw]?|wa)(?:toe|ondoe|fute|ruke|puuze)|usi(?:m|mu|wa)(?:weke|ingize|lipe|hesabu)',
  // "Muache nje", "mwache alipe mwenyewe"
  String.raw`(?:m[uw]|wa)ache|let(?=\s+(?:him|her|them)\s+pay(?!\p{L}))`,
  'skip|remove|delete|exclude|ignore|drop',
  // "Ya Rashid acha", but "hapana acha"
  String.raw`(?<=\S\s+)(?<!(?:hapana|basi|no|sawa)[\s,]+)acha(?=\s*(?:[,;.!]|$))`,
  // "Leave the 400", "leave it first", but "leave it as it is", "leave the 150 open"
  String.raw`leave(?=\s+(?:the|that|this|those|these|it|them|him|her)(?!\p{L})(?![^,;.]*\s(?:as|at|open|unpaid|on|in|to)(?!\p{L})))`,
  String.raw`(?:take|leave|cross|strike)(?=[^,;.]*\s(?:off|out)(?!\p{L}))`,
  String.raw`(?<=(?<!\p{L})(?:take|leave|cross|strike)\s[^,;.]*)(?:off|out)(?: (?:of )?(?:the|this) (?:list|file))?`,
  // "Iache tutawauliza", but "iache 20,000", "iache kama ilivyo"
  String.raw`${IT}(?:ache|achwe)(?!\s+(?:\d|(?:laki|kama|vile|hivyo|hapo|wazi|(?:i|zi|ya)livyo)(?!\p{L})))`,
].join('|');
/** "Toa petty cash" takes the money from there, and so does "toa kwenye …", whatever that is, unless it is the list. */
const MAY_PAY = String.raw`${IT}?to(?:a|e|lewe)(?!\s+(?:kwenye|katika|kutoka|toka)\s+(?!(?:list|orodha|fail|file|hesabu|gharama|hizi|hapo)))`;

/** Whoever was wrong to leave it out wants it in. */
const WRONGLY_OUT = [
  String.raw`(?:ni|tu)(?:li|me)kose\p{L}*(?:\s+kusema)?\s+(?:ku)?\p{L}*(?:ach|to|ondo|ruk|fut|puuz)(?:a|e)`,
  String.raw`(?:wrong|mistake|mistaken) (?:to|in) (?:leav|skip|tak|remov|drop)\p{L}*(?: (?:it|that|this|them))?(?: (?:out|off))?`,
].join('|');
const BACK = [
  WRONGLY_OUT,
  // "Rudi kwenye spea za Fundi" goes on with the file.
  String.raw`${IT}?(?:rudi(?:sh\p{L}+|(?!\s+(?:kwenye|katika|kwa)(?!\p{L})))|rudsh\p{L}+|rejesh\p{L}+)`,
  `${IT}we(?:po|mo)|${IT}sibaki nje|${IT}ingi(?:e|zwe)|after all`,
  String.raw`back in|back(?= (?:pls|please|now))|(?:put|take|bring|add)(?: \p{L}+)* back|include|keep|(?:go(?:es)?|stays?) in`,
  String.raw`(?:tu|u)?${IT}(?:weke|ingize|wekwe|ingizwe)(?:\s+(?:tena|pamoja))?|(?:weka|ingiza)\s+tena`,
].join('|');

const placesOf = (words: string, said: string) =>
  [...words.matchAll(new RegExp(String.raw`(?<![\p{L}\d])(?:${said})(?!\p{L})`, 'giu'))].map(
    ({ 0: text, index: from }) => ({ from, to: from + text.length }),
  );

/** Whether lines shall be booked at all. */
export function choicePlacesIn(words: string): readonly Found[] {
  const back = placesOf(words, BACK).map((place) => ({ is: 'back' as const, ...place }));
  const isFree = ({ from, to }: Place) => back.every((other) => to <= other.from || from >= other.to);
  const out = [
    ...placesOf(words, OUT).map((place) => ({ is: 'out' as const, ...place })),
    ...placesOf(words, MAY_PAY).map((place) => ({ is: 'out' as const, mayPay: true as const, ...place })),
  ];
  return [...back, ...out.filter(isFree)];
}
