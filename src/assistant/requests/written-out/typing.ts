import type { OtherWords } from './otherWords';

/** Words, numbers and titles as hurried people type them. */
export const HASTILY_TYPED: readonly OtherWords[] = [
  // "Kwahiyo wastani ni ngapi?": it only joins on.
  [/^\W*(?:kwahiyo|kwa hiyo,?)\s+(?=\S+\s+\S)/iu, ''],
  // "But don't we have a deposit with them?"
  [/^\W*(?:but\s+)?don['’]?t (?=we\s+have\b)/i, 'do '],
  // "SO ngapi hazijalipwa?": as the numbers of stock orders begin
  [
    /(?<!\p{L})SO(?:s|(?=\s+(?:mpya|ngapi|zipi|gani|ipi|zote|z?[zy]a|amba[zy]o|ha[zi]i?ja\p{L}+|zili\p{L}+)(?!\p{L})))(?!\p{L})/gu,
    'orders',
  ],
  [/(?<=\p{Ll}[^.?!]*\s)SO(?=\s+\p{Ll}|\W*$)/gu, 'orders'],
  // "Ma supplier"
  [/\bma\s?(?=(?:suppliers?|customers?|drivers?|owners?|agents?|invoices?|orders?|trucks?)\b)/gi, ''],
  [/\bposis?heni\b/gi, 'position'],
  [/\b(?:shill?ing[ei]?|sill?ingi|madafu)\b(?<!shilling)/gi, 'shilingi'],
  // "Bw. Abdallah Athumani": the stop ends no sentence.
  [/\b(?:bw|bi|mr|mrs|ms|dr|ndg|mh|eng)\.\s*(?=\p{L})/giu, ''],
  [/\bcm\b(?=\W*$)/gi, 'simu'],
  [/\bw\/o(?:ut)?\b/gi, 'without'],
  [/\b(?:p\.?\s?o\.?\s?box|s\.?l\.?p\b\.?|sanduku la (?:posta|barua))/gi, 'anwani'],
  [/\bsasahi([vz])i\b/gi, 'sasa hi$1i'],
  // "Zlizopo"
  [/\bzl(?=i\p{L}{3})/giu, 'zil'],
  // "How many n total"
  [/(?<=^|\S )n(?= \p{L})/giu, 'na'],
  [/\b(?:wki|wk)\b(?=\s+(?:hii|ili|iyo|ija|ya))/gi, 'wiki'],
  // "Jumla ya zote 2"
  [/(?<=\b(?:[wyz]ote|hizo|hizi|hao|hawa|hayo)\s)2(?=\W*$|\s+\p{L})/giu, 'mbili'],
  [/\bP\s?&\s?L\b/gi, 'faida'],
  // "Nipe no yake"
  [/\bno\.?\s+(?=(?:yake|yao|zake|zao|ya|ngapi|gani|ipi)\b)/gi, 'namba '],
  // "This months invoices"
  [/(?<!\bthe )\b(this|last) (week|month|year)s\b/gi, '$1 $2'],
  // "Ilikua ya invoice gani?"
  [/(?<!\p{L})((?:ni|u|a|tu|m|wa|i|zi|li|ya|ki|vi)(?:li|me|ta))kua(?!\p{L})/giu, '$1kuwa'],
  // "Kopa's invoices"
  [/\b(?!(?:what|who|where|how|that|it|let|there|here)['’])([a-z]{3,})['’]s\b/gi, '$1'],
  // "2nadaiwa"
  [/\b2(?=(?:na|me|li)[a-z]{3})/gi, 'tu'],
  // "HC0350", "QT 0369"
  [/\b(?!(?:of|(?!so)[^aeiou\W\d][aeiou])\b)([a-z]{2})\s?(?=0\d{3}\b(?!\s?\d))/gi, '$1-'],
  // "Invoice HL 0337"
  [/(?<=\b(?:invoice|inv|ankara|order|oda)\s+)(?!(?:ya|za|wa|la|na|no|of)\b)([a-z]{2,3})\s+(?=\d{4}\b)/gi, '$1-'],
  // "Which is the oldest 1 still open?"
  [/(?<=\b(?:\p{L}{2,}est|last|first|which|that)\s)1(?=\s+\p{L}|\W*$)(?!\s+(?:week|month|day|year)s?\b)/giu, 'one'],
];

const SHORT_WORDS: Readonly<Record<string, string>> = {
  abt: 'about',
  'a/c': 'account',
  // The records have it in English.
  breki: 'brake',
  cku: 'siku',
  dolari: 'dola',
  gai: 'gari',
  gn: 'gani',
  gni: 'gani',
  hv: 'hivi',
  ip: 'ipi',
  j3: 'jumatatu',
  j4: 'jumanne',
  j5: 'jumatano',
  jna: 'jana',
  juz: 'juzi',
  kwend: 'kwenda',
  mpk: 'mpaka',
  nae: 'naye',
  nambari: 'namba',
  nn: 'nini',
  nw: 'now',
  ofisini: 'ofisi',
  ths: 'this',
  yadi: 'yard',
  ziok: 'ziko',
  zip: 'zipi',
  zko: 'ziko',
  zp: 'zipi',
};
const EACH_SHORT = new RegExp(`\\b(?:${Object.keys(SHORT_WORDS).join('|')})\\b`, 'gi');

export const withWholeWords = (words: string) =>
  words.replace(EACH_SHORT, (word) => SHORT_WORDS[word.toLowerCase()] ?? word);
