import type { Upload } from './upload';

/** Verbs such as "ziweke" (put them in), but not "usiweke" (don't put in). */
const VERB =
  /^(?:(?:tu|u|ni)?(?:i|zi|ya|ku|u)?(?:wek|ingiz|rekod|andik|chapish|fany|und|tengenez|post)(?:i(?=w))?(?:a|e|i|ie|eni|aneni|w[ae])?|(?:zi|ya)ingi[ae]|put|post|book|enter|create|record|save|add|include)$/;
/** "Zirekodi" (record them) needs no other word for the lines. */
const OF_SEVERAL = /^(?:tu|u|ni)?(?:zi|ya)/;
const FORBIDS =
  /\b(?:don'?t|not|never)\s+(?:(?:want|to|you)\s+)*(?:put|post|book|enter|create|record|save|add|include)\b/i;
/** Which lines to book: all of them, or those that the books lack. */
const OBJECT =
  /^(?:all|what|whatever|them|these|those|everything|both|missing|rest|remaining|others|zote|yote|vyote|hizi|hizo|hiyo|hayo|haya|zile|yale|ile|ambazo|ambayo|zingine|nyingine|zili\w+|yali\w+|kilicho\w+|(?:zi|i|ya)na(?:zo|yo)\w+|ili(?:yo|yobaki)\w*|(?:zi|i|ya)livyo\w+|(?:wa|a|tu)(?:li|me|na)(?:cho|zo|yo)\w+|zisi(?:zo)?\w+|ha(?:zi|ya|i|tu|wa)\w+)$/;
/** The number in "post hizo 3" (post those 3). */
const COUNTED = /(?<=\b(?:hizo|hizi|zote|yote|all|those|these))\s+\d\W*$/;
const BESIDE =
  /^(?:yes|ndio|ndiyo|ok|okay|sawa|basi|haya|sasa|now|then|kisha|pia|also|please|pls|tafadhali|na|and|just|tu|the|which|that|ones?|two|mbili|is|are|isn'?t|aren'?t|we|i|you|can|could|want|don'?t|have|lack|not|thanks?|kindly|ahsante|asante|kama|naomba|nataka|unaweza|kila|kitu|tatu|nne|three|four|there|here|in|into|to|of|up|it|our|kwetu|kwenye|ndani|mfumo|mfumoni|vitabu|vitabuni|books?|system|invoices?|ankara|malipo|payments?|expenses?|gharama|matumizi|costs?|mistari|lines?|miamala|transactions?|entries|ya|za|wa|kwa|moja|mara)$/;

/**
 * True if the message only asks to book a file, or what the books lack: "weka ambazo hatuna" (add what we don't have).
 * `isHeld` accepts other words that describe the file.
 */
export function isOnlyBookingRequest(text: string, isHeld: (word: string) => boolean = () => false): boolean {
  const words =
    text
      .toLowerCase()
      .replace(COUNTED, '')
      .match(/[\p{L}\d']+/gu) ?? [];
  const isKnown = (word: string) => VERB.test(word) || OBJECT.test(word) || BESIDE.test(word) || isHeld(word);
  const verbs = words.filter((word) => VERB.test(word));
  const isOrder =
    verbs.some((verb) => OF_SEVERAL.test(verb)) ||
    (verbs.length > 0 && words.some((word) => OBJECT.test(word) || isHeld(word)));
  return isOrder && words.every(isKnown) && !text.includes('?') && !FORBIDS.test(text);
}

/** Words for a whole file, as in "weka hizi za leo" (book these of today). */
const OF_FILE =
  /^(?:this|that|hii|it|leo|jana|juzi|asubuhi|mchana|jioni|today|yesterday|statements?|taarifa|files?|faili|sheets?|karatasi|accounts?|akaunti|haraka|quickly)$/;
/** "Usiweke" (don't book) and "kabla ya kuweka" (before booking) order nothing. */
const NOT_NOW =
  /\b(?:(?:u|m|tu|ni|wa|a)?si\w*(?:wek|ingiz|rekod|post)\w*|don'?t|not|never|kabla|before|baada|after|bado|kesho|tomorrow|baadaye|later|if|ikiwa|kama ni|u(?:ki|li)\w+)\b/i;
const CLAUSES = /[,.;:!]+\s+|\s+(?:na|and|kisha|then|halafu)\s+(?=\S*(?:wek|ingiz|rekod|post|book|put|enter))/i;

/** True for "fuel float card pls post", which ends with the order to book the file. */
function endsInOrder(clause: string): boolean {
  if (clause.includes('?') || NOT_NOW.test(clause)) return false;
  const words = clause.toLowerCase().match(/[\p{L}\d']+/gu) ?? [];
  const isKnown = (word: string) => [VERB, OBJECT, BESIDE, OF_FILE].some((known) => known.test(word));
  const start = words.findLastIndex((word) => !isKnown(word)) + 1;
  return words.slice(start).some((word) => VERB.test(word));
}

/** A user who asks to book a file wants to see at once what a yes will book. */
export function hasFileBookingCommand(words: string): boolean {
  return words.split(CLAUSES).some(endsInOrder);
}

export function isFileBookingRequested({
  words,
  name = '',
  isOrdered = false,
}: Pick<Upload, 'words' | 'name' | 'isOrdered'>): boolean {
  return isOrdered || [words, name].some(hasFileBookingCommand);
}
