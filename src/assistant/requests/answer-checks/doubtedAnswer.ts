import { periodPlacesIn } from '@/assistant/language/periods/askedPeriod';
import type { Meaning } from '@/assistant/requests/meanings';
import { currencyIn } from '@/assistant/requests/reader/currency';
import { kindsOfWords } from '@/assistant/requests/said-with/wordKinds';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { wrapped } from '@/core/text/wrapped';

const POLITE = String.raw`(?:(?:je|hivi|sasa|mbona|lakini|ila|but|sio|hapana)[\s,]+)*`;
const DOUBTS = new RegExp(
  wrapped`
    ^\W*${POLITE}(?:
      una(?:o)? (?:uhakika|hakika)|(?:hiyo )?ni kweli|are you sure|is that right|
      ume(?:i|zi|li|ya)?(?:pata|toa)(?:je| wapi| vipi)|(?:how|where) did you get
    )(?:\s+(?:na\s+)?(?:hilo|hiyo|hizo|kweli|about that|that|this|it))?(?:[\s,]+boss)?\s*(?:[?.!,]+\s*|$)
  `,
  'i',
);

/** What people say of an answer that they don't believe. */
const OF_TRUTH = {
  sure: { words: 'uhakika, hakika, sure, certain, positive' },
  wrong: {
    words: 'wrong, mistake, mistaken, incorrect, makosa, kosa, haiwezekani, haiwezi, impossible',
    forms: /^ume(?:kose|kosa|changanya)\p{L}*$|^(?:ha|si)i?amini$/u,
  },
  right: { words: 'kweli, sahihi, right, correct, true, accurate' },
  not: { words: "sio, siyo, si, not, don't, doesn't, dont, doesnt, isn't, isnt" },
  // "Mteja anakataa", "boss haamini"
  disbelieves: {
    words: 'think, believe, doubt, disputes, disagrees, denies',
    forms: /^(?:ha|si)\p{L}*(?:amini|dhani)$|^nilidhani$|^\p{L}+na(?:kata|bish|kanush)\p{L}*$/u,
  },
  wonders: { words: 'mbona, kama, je, if, whether' },
  check: {
    words: 'check, recheck, verify, confirm',
    forms: /(?:angali|hakiki|chek|kagu|thibitish|rudi|hesab)\p{L}*$/u,
  },
  again: { words: 'tena, again, upya, vizuri, double, twice, once' },
} as const;

/** They may be said of what is doubted, and ask for nothing else. */
const OF_FIGURE: readonly Meaning[] = ['amount', 'count', 'most', 'customers', 'suppliers', 'banks', 'compare'];

/** "Sidhani kama ni sahihi, angalia tena", "is that figure right?"; "ni sahihi" alone agrees. */
function wantsItChecked(words: string, saidBefore: readonly string[]): boolean {
  const said = kindsOfWords(words, OF_TRUTH, [...OF_FIGURE, ...saidBefore]);
  // "Angalia tena za dola" wants these.
  if (!said || periodPlacesIn(words).length > 0 || currencyIn(words, new Set())) return false;
  const isAsked =
    /\?|^\W*(?:is|are|was)\b/i.test(words) ||
    said.has('not') ||
    said.has('disbelieves') ||
    said.has('wonders') ||
    said.has('check');
  const isOnceMore = said.has('check') && (said.has('again') || said.has('disbelieves'));
  return said.has('sure') || said.has('wrong') || (said.has('right') && isAsked) || isOnceMore;
}

/** "Wao wanasema ni 30,100 tu", "mbona yeye anadai kapewa laki tatu": somebody else counts otherwise. */
const OTHERS_SAY = new RegExp(
  wrapped`
    ^\W*${POLITE}(?:(?:wao|yeye|mteja|dereva|they|he|she|the customer)\s+)?
    (?:(?:wa|a)na(?:sema|dai|niambia)|says?|claims?)\s+(?:\p{L}+\s+){0,3}(?:(?:dola|usd|tsh|tzs|sh|\$)\s*)?
    (?:\d[\d.,]*\s*[km]?|(?:laki|elfu|milioni|mia)\s+\p{L}+)(?:\s+(?:tu|pekee|only))?\W*$
  `,
  'iu',
);
const IN_WHICH_MONEY = new RegExp(
  wrapped`
    ^\W*(?:(?:hiyo|hizo|hilo|is|it|that|ni|kwa|in|za|ya)\s+)*(?:shilingi|tzs|tsh|shillings?|dola|usd|dollars?)\s+
    (?:au|or)\s+(?:(?:ni|kwa|in|za|ya)\s+)?(?:shilingi|tzs|tsh|shillings?|dola|usd|dollars?)
    (?:\s+(?:(?:is|are|was|were)\s+(?:that|it|those|these|they)|hiyo|hizo|hilo|hapo))?\W*$
  `,
  'i',
);

/** "Una uhakika? Wao wanasema ni 30,100 tu", "kwa shilingi au dola?": whoever says so wants to hear the same once more. */
export function doubtsAnswer(words: string, saidBefore: readonly string[] = []): boolean {
  const claim = words.replace(DOUBTS, '');
  return (
    IN_WHICH_MONEY.test(words) ||
    wantsItChecked(words, saidBefore) ||
    (claim !== words && claim.trim() === '') ||
    OTHERS_SAY.test(claim)
  );
}

const WHY = String.raw`^\W*(?:(?:na|sasa|lakini|hivi|ila)\s+)*(?:mbona|kwa\s?nini|why|how come)\b`;
const SO_OFTEN = String.raw`\b(?:mara\s+(?:mbili|tatu|nne|tano|\d+)|twice|(?:two|three|four|five|\d+)\s+times)\b`;
/** That a cost is there, or has come up, says nothing else of it. */
const THERE_IS = String.raw`(?:\b(?:ya|i|zi|li)(?:me|na|li)(?:toke|jirudi)\p{L}*\s+|\b(?:appears?|comes? up|shows? up)\s+)?`;
const ON_ONE_DAY = /\b(?:kwa\s+)?siku\s+(?:moja|hiyo\s?hiyo)\b|\b(?:on|in) (?:one|the same|a single) day\b/gi;

/**
 * "Mbona mara tatu siku moja?", "mbona mafuta yapo mara tatu?": of what it asks why there are so many; empty for what was
 * told last, and null where nobody wonders. What was paid twice has an answer of its own.
 */
export function wondersHowOften(words: string): string | null {
  if (!new RegExp(`${WHY}.*${SO_OFTEN}`, 'i').test(words) || /lip|paid|pay/i.test(words)) return null;
  const rest = words
    .replace(new RegExp(WHY, 'i'), '')
    .replace(new RegExp(THERE_IS + SO_OFTEN, 'iu'), '')
    .replace(ON_ONE_DAY, '');
  return /\p{L}{3}/u.test(rest) ? rest.trim() : '';
}

const IN_SUCH_MONEY = new RegExp(
  `${WHY}[\\s,]+(?:(?:kuna|ipo|zipo|iko|ziko|is|are|it|there|some|any|in|kwa|[yz]a|the)\\s+)*(shilingi|tzs|tsh|shillings?|dola|usd|dollars?)(?:\\s+(?:hapa|hapo|there|here|tena))?\\s*(?:[?.!,]|$)`,
  'i',
);

/** "Mbona shilingi? Wao tunawainvoice kwa dola": the money at which it wonders; undefined where nobody does. */
export const moneyWonderedAt = (words: string): string | undefined => IN_SUCH_MONEY.exec(words)?.[1];

const IS_DAY = /^20\d\d-\d\d-\d\d$/;

/** "Mbona mara tatu siku moja?": of the records that were told, the day with the most; undefined where each has one. */
export function dayMeant(words: string, rows: readonly JsonRecord[]): string | undefined {
  const days = rows.flatMap(
    (row) =>
      Object.values(row)
        .map(fieldText)
        .find((text) => IS_DAY.test(text)) ?? [],
  );
  const countOf = (day: string) => days.filter((each) => each === day).length;
  const [most] = [...new Set(days)].sort((a, b) => countOf(b) - countOf(a) || b.localeCompare(a));
  return words.search(ON_ONE_DAY) >= 0 && most !== undefined && countOf(most) > 1 ? most : undefined;
}
