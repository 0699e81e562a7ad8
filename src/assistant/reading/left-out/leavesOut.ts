import { invoiceRefsIn } from '@/assistant/reading/names/readInvoiceReference';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { wrapped } from '@/core/text/wrapped';

/** "Isipokuwa …", "toa …", "skip …": whatever follows takes no part. These are the sources of expressions. */
export const LEAVES_OUT = wrapped`
  (?:
    isipokuwa|ispokuwa|except(?:\s+for)?|excluding|bila|without|kasoro|minus|(?:t|m)?usi\w+|
    (?!kondoa\b)\w{0,5}ondo(?:a|e|lewe)|ukiacha|ukitoa|badala ya|instead of|u?toe|toa|itoe|(?:i|zi|ya)toke|
    (?:i|zi)?ach[ae]|achana na|ruka|punguza|drop|remove|exclude|leave(?: out)?|(?:take|cut|keep)\s+(?:out|off)|skip|
    hold|sio|not
  )
`;

/** "… iache", "… haimo", "… can wait": what stands before it takes none. */
export const IS_LEFT_OUT = wrapped`
  (?:
    [iz]+si\w+|(?:li|ya|w?a)si\w{3,}|(?:t|m)?usi\w+|ha(?:i|zi)\w+|ha(?:li|ya|wa)(?:mo|po|lip\w+|hus\w+)|
    (?:[ai]|zi|li|ya|wa)(?:ondok|tok|ondolew|tolew)e|(?:u?(?:i|li|zi|ya))?(?:ondo|to)(?:e|a)|
    (?:i|li|zi|ya)?(?:ach(?:a|e|we)|subiri|ngoj[ae])|achana na(?:yo|lo|zo)|out|(?:is|does|did|has)(?:n['’]t| not)|
    no longer|(?:hapana|siy?o)(?=\s*(?:$|[,.;]))|bado|skip|hold|not yet|can wait|later
  )(?!\s+(?:kama|hivyo|vile|as)\b)
`;

const LEAVES = new RegExp(`(?<!\\p{L})(?:${LEAVES_OUT}|${IS_LEFT_OUT})(?!\\p{L})`, 'giu');

/** What a text says besides leaving something out: the same text where it leaves out nothing. */
export function withoutLeaving(words: string): string {
  return words.replace(LEAVES, ' ');
}

const UNTIL =
  /\s+(?:(?:mpaka|hadi|until|till)\s|(?:(?:for|to|kwa|ya)\s+)?(?:next\s|tomorrow|kesho|(?:wiki|mwezi)\s+(?:ijayo|ujao)))[^\d,.;]*(?=[,.;]|$)/giu;

/** "T 790 DAW iache mpaka wiki ijayo": what is left out now is, whenever its time comes. */
export const withoutTerm = (words: string) =>
  platesIn(words).length + invoiceRefsIn(words).length > 0 && withoutLeaving(words) !== words
    ? words.replace(UNTIL, '')
    : words;

const LEAVES_ONE = new RegExp(
  wrapped`
    ^(?:(?:na|ila|lakini|but|and)\s+)?(?:ile|hizo|zile|[yz]a|the|that)\s[^\d]*\p{L}\s+${IS_LEFT_OUT}\W*$|
    ^(?:leave|drop|skip|remove|exclude|acha|toa|ondoa|ruka)\s+(?:out\s+)?(?:ile|zile|[yz]a|the|that)\s[^\d]*$
  `,
  'iu',
);

/** "Ile ya Mbeya iache", of several: which one that is, only the records tell. */
export const leavesOneOut = (words: string) => LEAVES_ONE.test(words.trim());

/** "Liondoe", "isubiri", "achana nayo", "skip it": of what was named before. */
const TAKES_IT_OUT = wrapped`
  (?:
    u?(?:i|li|zi|ya)(?:(?:ondo|to|ruk|fut|ach)e|ondolewe|tolewe|achwe)|(?:i|li|zi|ya)?(?:subiri|ngoj[ae])|
    (?:usi|(?:i|li|zi|ya)si)(?:i|li|zi|ya)?(?:wek|lip|ingi|andik|hesab|husish|jumuish)\w+|achana na(?:yo|lo|zo)|
    (?:take|leave|keep) (?:it|them|that one) out|(?:skip|drop|remove|exclude) (?:it|them|that one)|
    (?:can|must|should|has to) wait
  )
`;
/** "Halina dereva, limepaki tu": why. It orders nothing, and is about nothing else. */
const REASON = wrapped`
  (?!tu\b)(?:
    (?!
      \p{L}{0,3}(?:wek|ongez|lipe|lipa|ingiz|jumuish|badil)|\p{L}{1,3}ngine|\p{L}+baki|others?\b|rest\b|pekee|peke|
      only|mwisho|pili|tatu|last|first|second|third|sawa|sahihi|fine|right|maelezo|tarehe|kiasi|jina|supplier|
      akaunti|note|date|amount|account|name|add|put|pay|include
    )[^\s\d]+\s+
  ){0,12}
`;
const BEHIND = String.raw`(?=(?:\s+(?:tu|kwanza|basi|bado|leo|hapo|please|tafadhali|for now|today))*\s*(?:$|[,.;!]|\s(?:mpaka|hadi|until|till)\s))`;

/** "Lipa 793 na 506, 402 isubiri", "45,000 kila gari 793, 506, 402 isubiri": those before it take part. */
const ORDERS = /\d|(?<!\p{L})\p{L}{0,3}(?:lip|wek|ongez|ingiz|andik|pay|add|put|record)\p{L}*(?!\p{L})[^.;]*$/iu;
const OF_SEVERAL = /^(?:u?(?:usi)?(?:zi|ya)|achana nazo|.*\bthem\b)/i;

/**
 * Puts what takes no part behind one word for it: "402 halina dereva, liondoe" is "isipokuwa 402". `thing` is the source
 * of an expression for what may be named.
 */
export function exceptionsFirst(thing: string, as = 'isipokuwa'): (words: string) => string {
  const things = String.raw`${thing}(?:(?:\s*,\s*|\s+(?:na|and|&)\s+)${thing})*`;
  const phrase = String.raw`(?<![\p{L}\d])(${things})[\s,.]+${REASON}(${TAKES_IT_OUT})${BEHIND}`;
  const said = new RegExp(phrase, 'giu');
  return (words) =>
    words.replace(said, (_, named: string, verb: string, at: number) => {
      const joint = OF_SEVERAL.test(verb) ? /,\s*/ : /,\s*|\s+(?:na|and|&)\s+/i;
      const out = ORDERS.test(words.slice(0, at)) ? (named.split(joint).at(-1) ?? named) : named;
      return `${named.slice(0, named.length - out.length)}${as} ${out}`;
    });
}
