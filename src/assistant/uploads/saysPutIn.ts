/** "Ziweke", "tengeneza", "post": what is done with the lines of a file. "Usiweke" isn't it. */
const VERB =
  /^(?:(?:i|zi|ya|tu|u|ku)?(?:wek|ingiz|rekod|chapish|fany|und|tengenez|post)(?:a|e|i|ie|eni|aneni)?|put|post|book|enter|create|record|save|add|include)$/;
/** Which of them: all, or those that the books lack. */
const OBJECT =
  /^(?:all|what|whatever|them|these|those|everything|both|missing|rest|remaining|others|zote|yote|vyote|hizi|hizo|hiyo|hayo|haya|zile|yale|ile|ambazo|ambayo|zingine|nyingine|zili\w+|yali\w+|ili(?:yo|yobaki)\w*|zisi(?:zo)?\w+|ha(?:zi|ya|i|tu|wa)\w+)$/;
const BESIDE =
  /^(?:yes|ndio|ndiyo|ok|okay|sawa|basi|haya|sasa|now|then|kisha|pia|also|please|pls|tafadhali|na|and|just|tu|the|which|that|ones?|is|are|we|i|don'?t|have|lack|not|there|here|in|into|up|it|our|kwetu|kwenye|ndani|mfumo|mfumoni|vitabu|vitabuni|books?|system|invoices?|ankara|malipo|payments?|expenses?|gharama|matumizi|costs?|mistari|lines?|ya|za|wa|kwa|moja|mara)$/;

/** Orders to book what a file has, or what of it isn't in the books, and says nothing else: "put the rest", "weka ambazo hatuna". */
export function saysPutIn(text: string): boolean {
  const words = text.toLowerCase().match(/[\p{L}\d']+/gu) ?? [];
  const isKnown = (word: string) => VERB.test(word) || OBJECT.test(word) || BESIDE.test(word);
  const isOrder = words.some((word) => VERB.test(word)) && words.some((word) => OBJECT.test(word));
  return isOrder && words.every(isKnown) && !text.includes('?');
}
