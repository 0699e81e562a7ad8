import { isPutIn } from '@/assistant/imports/importWords';
import { isPolite, readAnswer, withoutPraise } from '@/assistant/reading/yes-no/readAnswer';
import { asksOfLines } from '@/assistant/uploads/which-line/eachClause';
import { wrapped } from '@/core/text/wrapped';
import { ordersFile, PUTS_IN, saysPutIn } from './bookingOrders';

/** An order to book the lines that wait, among other things. */
export interface GoAhead {
  /** What else may change something; empty where nothing does. */
  readonly rest: string;
  /** "… go ahead": it belongs to no line. */
  readonly isApart: boolean;
}

const ENDS =
  /(?:[,;.!]+|\s[–—-])\s+|\s+(?=(?:but|lakini|ila|maana|kwani|kwa sababu|because|since|kisha|halafu|then)\s)/i;

const BOOKED = wrapped`
  (?:zili|ili|yali)(?:zo|yo)?(?:kwisha|sha)?\s*(?:ku)?(?:ingi\w*|wek\w+|rekod\w+|post\w*|andik\w+|mo|po)|
  (?:z|y)a zamani|(?:the )?old (?:ones|lines|entries)|
  (?:(?:the )?(?:ones?|lines?|those|what(?:ever)?|anything) )?(?:that )?(?:(?:are|is|were|was|we) )?already (?:have|in|there|booked|posted|entered|recorded)
`;
/** "Zilizokwisha ingia ziache", "za zamani usiguse", "the old ones are fine": they are on no list of what waits. */
const OF_BOOKED = new RegExp(String.raw`(?<!\p{L})(?:${BOOKED})(?!\p{L})`, 'iu');
/** "Usije ukaweka mara mbili", "be careful not to duplicate": nothing is booked twice anyway. */
const NOT_TWICE =
  /(?<!\p{L})(?:mara mbili|twice|duplicat\p{L}*|double|(?:u|i|zi)?(?:si)?(?:ji)?rudi(?:e|we|a rudia))(?!\p{L})/iu;
const FORBIDS = /(?<!\p{L})(?:usi\p{L}+|(?:i|zi)si\p{L}+|not|don['’]?t|never|avoid|bila)(?!\p{L})/iu;
export const forbidsTwice = (clause: string) => NOT_TWICE.test(clause) && FORBIDS.test(clause);

/** "… isipokuwa zilizopo tayari", "… except what is already there": these are on no list of what waits, either. */
const EXCEPT_BOOKED = new RegExp(
  wrapped`
    [\s,]+(?:isipokuwa|kasoro|ila|bila|but|except(?:ing)?(?: for)?|apart from|other than|without|minus)
    (?=(?:\s+\S+)*?\s+(?:tayari|zili(?:po|mo)\p{L}*|already|duplicates?|(?:in|kwenye) (?:the |our )?(?:books?|system|vitabu|mfumo))(?!\p{L}))
    (?:\s+(?:
      zile|hizo|hizi|zote|ambazo|za|ni|zi[pkm]o|zili(?:po|mo|zo)\p{L}*|zimesha\p{L}+|tayari|kwenye|ndani|humo|vitabu(?:ni)?|mfumo(?:ni)?|
      those|these|what(?:ever)?|that|which|the|our|ones?|lines?|mistari|any|is|are|was|were|we|you|have|has|been|already|there|in|
      books?|system|booked|posted|recorded|entered|duplicates?
    )(?!\p{L}))+\s*(?=$|[,;.!])
  `,
  'iu',
);
/** "… kama inahitajika": whether it is, the list itself tells. */
const IF_NEEDED = new RegExp(
  wrapped`
    [\s,]+(?:
      (?:kama|ikiwa|pale|where|if|when) (?:(?:it|they|you|is|are|ni|ina|kuna)\s+)*(?:need(?:ed)?|necessary|required|\p{L}*hitaji\p{L}*|lazima|haja|muhimu)(?: (?:it|to))?|
      iki(?:bidi|hitajika|lazimu)
    )(?!\p{L})
  `,
  'giu',
);
/** "…, kama bado weka", "if they aren't there, add them": only what is lacking is booked anyway. */
const IF_LACKING = new RegExp(
  wrapped`
    (?<!\p{L})(?:kama|ikiwa|if)\s+(?:(?:it|they|that|those)(?:['’]s| is| are)?\s+|ni\s+)?
    (?:bado|ha(?:i|zi|ya|u)(?:po|mo|ko|ja\p{L}+)|(?:not|isn['’]?t|aren['’]?t)(?:\s+(?:yet|there|in|booked|entered|already))*)
    (?:\s+(?:tayari|humo|kwenye\s+\p{L}+|(?:in\s+)?the\s+(?:books|system)))?,?\s+(?=${PUTS_IN.source})
  `,
  'giu',
);

/** "…, angalia usiingize mara mbili", "make sure you don't book it twice": who asks for care leaves nothing out. */
const ASKS_FOR_CARE = new RegExp(
  wrapped`
    (?:^|[\s,.;]+)(?:(?:na|and|so|ila|but|tafadhali|please|tu|just|only)\s+)*
    (?:(?:angalia|uangalie|hakikisha|uhakikishe|kuwa makini|chunga|be careful|careful|make sure|see|check)[\s,]+(?:(?:kuwa|kwamba|that|you|we)\s+)*)?
    (?:
      usi(?:je\s+(?:u?ka)?|ji)?(?:i|zi|li|ya)?(?:wek|ingiz|post|andik|rekod|hesab)\p{L}*|hu(?:i|zi)?(?:wek|ingiz|post|andik|rekod|hesab)\p{L}*|
      (?:i|zi|ya)si(?:ingi|wekwe|postiwe|andikwe|rekodiwe|hesabiwe)\p{L}*|
      (?:don['’]?t|do not|not to|never|avoid|without)\s+(?:book|post|enter|add|put|record|count)(?:ing)?
    )
    (?:\s+(?:it|them|that|this|hiyo|hizo|in|kwenye vitabu))*\s+(?:mara\s*mbili|twice|double)(?:\s+(?:tafadhali|please|tu))*\W*$
  `,
  'iu',
);

/** "Tumeshaiweka, usiingize mara mbili", "it's the same bill": there, it does. */
const IS_BOOKED = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      tayari|already|(?:i|zi|ya|wa|u)(?:po|mo|ko)|(?:ile|hiyo|hii) ?(?:ile|hiyo|hii)|same|(?:ni|is|are) (?:\p{L}+ )?(?:moja|one)|duplicat\p{L}*|
      \p{L}{1,3}mesha\p{L}*|\p{L}{1,2}(?:li|me)(?:i|zi)?(?:wek|ingiz|lip|post|andik|rekod)\p{L}*|
      (?:i|we|is|was|were|has been|have|had) (?:paid|booked|entered|posted|recorded|put|did)
    )(?!\p{L})
  `,
  'iu',
);

function withoutCare(words: string): string {
  const rest = words.replace(ASKS_FOR_CARE, '');
  return IS_BOOKED.test(rest) ? words : rest;
}

/** What is said without that which no list needs to be told. */
export const withoutIfNeeded = (words: string) => withoutCare(words.replace(IF_NEEDED, '').replace(IF_LACKING, ''));

const ALL = '(?:zote|yote|vyote|all(?: of (?:them|it))?|them all|everything)(?: tu)?';
/** "Weka zote bosi anasubiri", "post all and tell me …", "post all at 2,600": where something else is told, the order has ended. */
const ORDER_OF_ALL = new RegExp(
  wrapped`
    (${PUTS_IN.source} (?:(?:tu|sasa|basi|just) )*${ALL}),?\s+(?=
      (?:na|and|at|if|kama|ikiwa|so|ili|kwa (?:rate|kursi?|\d)|rate)\s|
      (?:\p{L}+\s)?(?:ni|n|tu|a|wa|u)(?:na|ta|me|li)(?!zo|yo|cho|po|o|ye)\p{L}{3,}
    )
  `,
  'giu',
);

/** "Nitawapigia kesho", "boss ameona", "natoka sasa hivi" */
const TELLS_OF_PEOPLE = new RegExp(
  wrapped`
    ^\W*(?:(?:maana|kwani|kwa sababu|because|since|na|and)\s+)*(?:
      (?:(?:ni|n|tu|a|wa)(?:ta|na)|na)\p{L}{3,}|(?:i|we)(?:['’](?:ll|m|re)| will| am| are| need| have to)|
      (?:boss?i?|mkuu|meneja|manager|mkurugenzi|director)\s
    )
  `,
  'iu',
);

/** "Nitawapigia Safina kesho", "I'll ask them why": whom somebody will speak to says nothing of their lines. */
const WILL_SPEAK = new RegExp(
  wrapped`
    ^\W*(?:(?:na|and|kisha|then)\s+)?(?:
      (?:ni?|tu)ta(?:m[uw]?|wa|ku)?(?:pigi|uliz|ambi|julish|elez|onge)\p{L}*|
      (?:i|we)(?:['’]ll| will) (?:call|ask|tell|phone|ring|email|talk to|speak to|inform)
    )(?!\p{L})
  `,
  'iu',
);
/** "Kama kuna tatizo niambie", "and let me know if something is wrong": every summary does. */
const ASKS_TO_HEAR = new RegExp(
  wrapped`
    ^(?=.*(?<!\p{L})(?:kama|ikiwa|if|when|once|(?:u|i|zi)ki\p{L}+)(?!\p{L}))
    .*(?<!\p{L})(?:ni(?:ambi|julish|fahamish)\p{L}*|nipe taarifa|(?:tell|inform|notify|warn) me|let me know)(?!\p{L})
  `,
  'iu',
);
/** "Post the ones you can, leave the rest": what isn't ready waits anyway. */
const OF_READY =
  /(?<!\p{L})(?:can|could|clear|ready|wazi|safi|tayari|unazo\p{L}+|(?:zi|i|ya)nazo(?:wez|elew|julik)\p{L}+|zilizo\p{L}*)(?!\p{L})/iu;
const LEAVES_REST = new RegExp(
  wrapped`
    ^\W*(?:(?:na|and|then|halafu)\s+)?(?:(?:leave|skip|hold|acha|ruka|(?:i|zi)?(?:ache|subiri|ngoje|ruke))\s+)?(?:the\s+)?
    (?:rest|others?|(?:z|ny)ingine(?:zo)?|zilizobaki)(?:\s+(?:can|should|will|must))?
    (?:\s+(?:zi)?(?:subiri|ngoje|ache|ruke|baki|acha|wait|stay|out|for now|kwanza|baadaye|later))*\W*$
  `,
  'iu',
);

/** "Nitaangalia kwanza" waits for something. */
const WAITS =
  /(?<!\p{L})(?:kwanza|first|kabla|before|until|till|mpaka|hadi|\p{L}*subiri\p{L}*|wait|\p{L}*ngoj\p{L}+|hold|acha|usi\p{L}+)(?!\p{L})/iu;

/** "Hapo sawa", "everything looks good" */
const OF_ALL = /^\W*(?:hapo|zote|yote|all|everything|it all)\s+/i;

/** Says a clause something that can't change what is booked? */
function changesNothing(clause: string, namesLine: (clause: string) => boolean): boolean {
  if (isPolite(clause) || readAnswer(clause.replace(OF_ALL, '')) === 'yes' || withoutPraise(`${clause}, x`) === 'x')
    return true;
  if (/\d/.test(clause)) return false;
  if (ASKS_TO_HEAR.test(clause)) return !namesLine(clause);
  if (WILL_SPEAK.test(clause)) return !WAITS.test(clause);
  if (OF_BOOKED.test(clause) || forbidsTwice(clause)) return !namesLine(clause);
  return TELLS_OF_PEOPLE.test(clause) && !WAITS.test(clause) && !namesLine(clause);
}

const GOES_ON = /\b(?:go ahead|proceed|(?:tu)?endele[ae]+|do it)\b/i;
/** "Post tu" */
const ONLY_PUTS = new RegExp(
  String.raw`^\W*(?:(?:basi|haya|sasa|ok)\s+)*${PUTS_IN.source}(?:\s+(?:tu|basi|sasa|now))*\W*$`,
  'i',
);
/** "Weka", "ok post", "go ahead": a yes that says what for. */
const isPlainOrder = (clause: string) =>
  isPutIn(clause) ||
  ONLY_PUTS.test(clause) ||
  (readAnswer(clause) === 'yes' && (ordersFile(clause) || GOES_ON.test(clause)));

/** "Leave the 500 open on the invoice", "120 ibaki deni", "ibaki kwenye HL-0359": what is still owed leaves out no line. */
const STAYS_OWED = new RegExp(
  wrapped`
    (?<!\p{L})(?:leave|keep|stays?|remains?|(?:tu)?(?:i|zi|li|ya)?(?:baki|ache|acha))(?!\p{L})[^,;.]*(?<!\p{L})
    (?:open|unpaid|outstanding|owing|wazi|deni|kwenye (?:invoice|ankara)|on (?:the|their) (?:invoice|account)|(?:kwenye|on) \p{L}{1,4}-?\d{3,})(?!\p{L})
  `,
  'iu',
);
export const staysOwed = (clause: string) => STAYS_OWED.test(clause);

const clausesOf = (words: string) =>
  words
    .replace(ORDER_OF_ALL, '$1, ')
    .split(ENDS)
    .filter((clause) => /\p{L}/u.test(clause));

/** "Ya QIM collections hiyo" */
const ONLY_POINTS =
  /^(?:y|z|w|l)a$|^h(?:ii|iyo|izi|izo)$|^(?:i|zi)le$|^(?:ni|is|are|the|this|these|from|of|account|akaunti)$/;

/** "Ya QIM collections hiyo. Zilizokwisha ingia ziache": nothing of it can change a line that waits. */
export function saysNoChange(
  words: string,
  isOfAll: (word: string) => boolean,
  namesLine: (clause: string) => boolean,
): boolean {
  // "Wk 4", of a file that is called "wk4"
  const onlyNamesFile = (clause: string) =>
    (clause.toLowerCase().match(/[\p{L}\d']+/gu) ?? []).every(
      (word, at, all) =>
        ONLY_POINTS.test(word) || [word, word + (all[at + 1] ?? ''), (all[at - 1] ?? '') + word].some(isOfAll),
    );
  return clausesOf(words).every((clause) => onlyNamesFile(clause) || changesNothing(clause, namesLine));
}

/**
 * "Sawa, post hizo mpya, nitawapigia kesho": the order to book what waits, whatever stands around it. Null where nothing is
 * ordered, or only some lines are.
 */
export function goAheadIn(
  said: string,
  isOfAll: (word: string) => boolean,
  namesLine: (clause: string) => boolean,
): GoAhead | null {
  const words = said.replace(EXCEPT_BOOKED, '');
  const clauses = clausesOf(words);
  const asked = clauses.filter((clause) => !ASKS_TO_HEAR.test(clause)).join(', ');
  if (asksOfLines(asked) || words.includes('?')) return null;
  const others = clauses.filter((clause) => !saysPutIn(clause, isOfAll) && !isPlainOrder(clause));
  const isPlain = isPutIn(said) || ONLY_PUTS.test(said) || readAnswer(said) !== null;
  if (others.length === clauses.length || isPlain) return null;
  const isApart = clauses.every((clause) => others.includes(clause) || GOES_ON.test(clause));
  const isOfReady = clauses.some((clause) => !others.includes(clause) && OF_READY.test(clause));
  const rest = others
    .filter((clause) => !changesNothing(clause, namesLine) && !(isOfReady && LEAVES_REST.test(clause)))
    .join(', ');
  return { rest, isApart };
}
