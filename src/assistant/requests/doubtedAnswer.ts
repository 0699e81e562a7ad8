const POLITE = String.raw`(?:(?:je|hivi|sasa|mbona|lakini|ila|but|sio|hapana)[\s,]+)*`;
const DOUBTS = new RegExp(
  String.raw`^\W*${POLITE}(?:una(?:o)? (?:uhakika|hakika)|(?:hiyo )?ni kweli|are you sure|is that right)(?:\s+(?:na\s+)?(?:hilo|hiyo|hizo|kweli|about that))?(?:[\s,]+boss)?\s*(?:[?.!,]+\s*|$)`,
  'i',
);
/** "Wao wanasema ni 30,100 tu", "mbona yeye anadai kapewa laki tatu": somebody else counts otherwise. */
const OTHERS_SAY = new RegExp(
  String.raw`^\W*${POLITE}(?:(?:wao|yeye|mteja|dereva|they|he|she|the customer)\s+)?(?:(?:wa|a)na(?:sema|dai|niambia)|says?|claims?)\s+(?:\p{L}+\s+){0,3}(?:(?:dola|usd|tsh|tzs|sh|\$)\s*)?(?:\d[\d.,]*\s*[km]?|(?:laki|elfu|milioni|mia)\s+\p{L}+)(?:\s+(?:tu|pekee|only))?\W*$`,
  'iu',
);
const IN_WHICH_MONEY =
  /^\W*(?:(?:hiyo|hizo|hilo|is|it|that|ni|kwa|in|za|ya)\s+)*(?:shilingi|tzs|tsh|shillings?|dola|usd|dollars?)\s+(?:au|or)\s+(?:(?:ni|kwa|in|za|ya)\s+)?(?:shilingi|tzs|tsh|shillings?|dola|usd|dollars?)\W*$/i;

/** "Una uhakika? Wao wanasema ni 30,100 tu", "kwa shilingi au dola?": whoever says so wants to hear the same once more. */
export function doubtsAnswer(words: string): boolean {
  const claim = words.replace(DOUBTS, '');
  return IN_WHICH_MONEY.test(words) || (claim !== words && claim.trim() === '') || OTHERS_SAY.test(claim);
}
