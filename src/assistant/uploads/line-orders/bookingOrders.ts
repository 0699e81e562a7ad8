import { hasQuestionWord } from '@/assistant/language/questionTests';
import { isPolite } from '@/assistant/reading/yes-no/readAnswer';
import { tellsKind } from '@/assistant/uploads/told/costPlaces';
import type { Upload } from '@/assistant/uploads/upload';
import { wrapped } from '@/core/text/wrapped';

export const POST_ALL = 'Post zote';

/** "Ziweke", "tengeneza", "post": what is done with the lines of a file. "Usiweke" isn't it. */
const PUTS =
  '(?:(?:tu|u?ni|u)?(?:i|zi|ya|ku|u)?(?:wek|ingiz|rekod|andik|chapish|fany|und|tengenez|anda|andal|ongez|post|hifadh)(?:i(?=w))?(?:a|e|ee|i|ie|ia|eni|aneni|w[ae])?|wa(?:tengenez|wek|andal|und)(?:ee|ie)|(?:zi|ya)ingi[ae]|put|post|book|enter|create|record|save|add|include)';
const VERB = new RegExp(`^${PUTS}$`);
export const PUTS_IN = new RegExp(String.raw`\b${PUTS}\b`, 'gi');
/** "Zirekodi": the verb itself says which. */
const OF_SEVERAL = /^(?:tu|u|ni)?(?:zi|ya)/;
const FORBIDS =
  /\b(?:don'?t|not|never)\s+(?:(?:want|to|you)\s+)*(?:put|post|book|enter|create|record|save|add|include)\b/i;
/** "Kwenye gari lake", but not "kwenye gari hiyo": each on its own */
const ON_ITS_TRUCK = /\b(?:gari|lori)\s+(?:[yzl]ake|[yz]ao)\b|\b(?:its|their) truck\b/g;
/** "Post za magari kwanza", but not "weka ya kwanza" */
const BEFORE_OTHERS = /(?<!\b(?:[ywlz]a|hiyo|ile|the|that))\s+(?:kwanza|first)\W*$/;
/** "Go ahead and book it" */
const GOES_AHEAD = /^\W*(?:(?:yes|ok|okay|please)\W+)*go ahead(?: and)?\b/;
const IT = /(?<=^\W*(?:(?:yes|ok|okay|please|now|then)\W+)*(?:put|post|book|enter|record|save|add)) it\b/;
/** Which of them: all, or those that the books lack. */
const OBJECT = new RegExp(wrapped`
  ^(?:
    all|this|what(?:'?s)?|whatever|them|these|those|everything|both|missing|rest|remaining|left|others?|lot|zote|yote|vyote|hizi|
    hizo|hiyo|hayo|haya|zile|yale|ile|ambazo|ambayo|zingine|nyingine|zili\w+|yali\w+|kilicho\w+|
    (?:zi|i|ya)na(?:zo|yo)\w+|ili(?:yo|yobaki)\w*|(?:zi|i|ya)livyo\w+|(?:wa|a|tu|u)(?:li|me|na)(?:cho|zo|yo)\w+|ones|
    (?:zi|ya)si(?:[zy]o)?\w+|ha(?:zi|ya|i|tu|wa)\w+|mpya|new|wazi|clear
  )$
`);
/** "Post hizo 3" */
const COUNTED = /(?<=\b(?:hizo|hizi|zote|yote|all|those|these))\s+\d\W*$/;
const BESIDE = new RegExp(wrapped`
  ^(?:
    yes|ndio|ndiyo|ok|okay|sawa|poa|basi|haya|sasa|now|then|kisha|pia|also|please|pls|tafadhali|na|and|just|tu|
    the|which|ones?|two|mbili|(?:is|are|was|were|do|does|has|have)(?:n'?t)?|(?:that|it|they|we|i|you)(?:'?(?:s|re|ve))?|
    can|could|want|lack|not|thanks?|
    kindly|else|ahsante|asante|kama|naomba|nataka|unaweza|kila|kitu|tatu|nne|three|four|there|here|in|into|to|of|up|
    ours?|kwetu|zetu|kwenye|ndani|mfumo|mfumoni|vitabu|vitabuni|books?|system|invoices?|ankara|malipo|payments?|
    expenses?|gharama|matumizi|costs?|mistari|lines?|miamala|transactions?|entries|items?|ya|za|wa|kwa|ni|moja|mara|
    as|yet|safi|on|their|[yzl]ake|[yz]ao
  )$
`);

/** "Zile ambazo bado", "those not yet in" are what waits, and put nothing off. */
const STILL_OUT =
  /\b(?:zile|hizo|ambazo|ambayo|those|ones)\s+(?:(?:ambazo|ambayo|that|which|are)\s+)*(?:bado|not yet)\b/g;

/**
 * Orders to book what a file has, or what of it isn't in the books, and says nothing else: "put the rest", "weka ambazo
 * hatuna". `isHeld` knows what else the file is about.
 */
export function saysPutIn(text: string, isHeld: (word: string) => boolean = () => false): boolean {
  const words =
    text
      .toLowerCase()
      .replace(GOES_AHEAD, '')
      .replace(COUNTED, '')
      .replace(BEFORE_OTHERS, '')
      .replace(ON_ITS_TRUCK, 'magari')
      .replace(STILL_OUT, 'zilizobaki')
      .replace(IT, ' this')
      .match(/[\p{L}\d']+/gu) ?? [];
  const isKnown = (word: string) =>
    [VERB, OBJECT, BESIDE].some((known) => known.test(word)) || isPolite(word) || isHeld(word);
  const verbs = words.filter((word) => VERB.test(word));
  const isOrder =
    verbs.some((verb) => OF_SEVERAL.test(verb)) ||
    (verbs.length > 0 && words.some((word) => OBJECT.test(word) || isHeld(word)));
  return isOrder && words.every(isKnown) && !text.includes('?') && !FORBIDS.test(text) && !tellsKind(text);
}

/** "Post zote za Umoja", of a list that is theirs */
export function isWordOf(name = ''): (word: string) => boolean {
  const own: readonly string[] = name.toLowerCase().match(/[\p{L}\d']+/gu) ?? [];
  return (word) => own.includes(word);
}

/** What else is said of all that a file holds, while it is handed over: "post this", "weka hizi za leo", "both sheets". */
const OF_FILE =
  /^(?:this|that|hii|it|leo|jana|juzi|asubuhi|mchana|jioni|today|yesterday|statements?|taarifa|files?|faili|sheets?|karatasi|accounts?|akaunti|haraka|quickly)$/;
/** "Usiweke", "kabla ya kuweka", "ukiweka": nothing is ordered. */
const NOT_NOW = new RegExp(
  wrapped`
    \b(?:
      (?:u|m|tu|ni|wa|a)?si\w*(?:wek|ingiz|rekod|post)\w*|don'?t|not|never|kabla|before|baada|after|bado|kesho|
      tomorrow|baadaye|later|if|ikiwa|kama ni|u(?:ki|li)\w+
    )\b
  `,
  'i',
);
const CLAUSES = /[,.;:!]+\s+|\s+(?:na|and|kisha|then|halafu)\s+(?=\S*(?:wek|ingiz|rekod|post|book|put|enter))/i;

/** "Kilimo statement ya jana, weka ambazo hazipo", "fuel float card pls post": does it end in an order to book it? */
function endsInOrder(clause: string): boolean {
  if (clause.includes('?') || NOT_NOW.test(clause)) return false;
  const words = clause.toLowerCase().match(/[\p{L}\d']+/gu) ?? [];
  const isKnown = (word: string) => [VERB, OBJECT, BESIDE, OF_FILE].some((known) => known.test(word));
  const start = words.findLastIndex((word) => !isKnown(word)) + 1;
  return words.slice(start).some((word) => VERB.test(word));
}

/** Whoever hands a file over with the word to book it wants to read what that will be. */
export function ordersFile(words: string): boolean {
  return words.split(CLAUSES).some((clause) => endsInOrder(clause) || saysPutIn(clause));
}

export function isFileOrdered({
  words,
  name = '',
  isOrdered = false,
}: Pick<Upload, 'words' | 'name' | 'isOrdered'>): boolean {
  return isOrdered || [words, name].some(ordersFile);
}

/** "Iweke", "naomba uiandike", "weka hii", "put this one on the truck": what was just handed over, wherever it shall go */
const PUTS_THIS = new RegExp(
  wrapped`
    ^\W*(?:(?:basi|sasa|tafadhali|please|pls|naomba|nataka|then|na|and|so|can you|could you|just)\W+)*(?:
      (?:u|tu|m)?i(?:wek|ingiz|rekod|andik|post|hifadh|chapish)\p{L}*|
      (?:u|m)?(?:wek|ingiz|rekod|andik|post|hifadh|chapish)(?:a|e|i|eni|ie)\s+(?:hii|hiyo|hizi|hapo|hapa)|
      (?:put|post|book|enter|record|save|add|file)\s+(?:this|it|these)
    )(?!\p{L})
  `,
  'iu',
);

/** The clauses of a message behind a picture without what they ask, where one of them orders to book it; else null. */
export function ordersThis(words: string): string | null {
  const clauses = words.split(/(?<=[?.!;])\s+|,\s+/).filter(Boolean);
  const told = clauses.filter((clause) => !hasQuestionWord(clause) && !clause.includes('?'));
  return told.some((clause) => PUTS_THIS.test(clause)) ? told.join(', ') : null;
}
