/**
 * Appends the lines that follow to a name while they seem to belong to it. Each step takes one
 * line and calls itself with the longer name, so a name may run over several lines. Blank lines,
 * company endings, digits and words of other fields stop it first.
 */
const WORDS_ALONE = /^[a-z&(][a-z&().,'/ -]*$/i;
const HAS_ENDED = /\b(?:ltd|limited|plc|inc|llc|sarl)\b\W*$/i;
const CANT_END = /(?:\band|\bof|\bwa|\bla|\bya|\bza|&|-)$/i;
const GOES_ON = /^(?:and\b|&|of\b|(?:co(?:mpany)?\b\.?\W*)?(?:\(?t\)?\W*)?(?:ltd|limited|plc)\b)/i;
const NO_NAME =
  /\b(?:amount|kiasi|total|jumla|fees?|charges?|date|tarehe|time|ref\w*|rejea|status|bank|benki?|branch|tawi|account|a\/c|akaunti|currency|currencies|receipt|risiti|slip|copy|cash|deposit\w*|withdraw\w*|transfer\w*|transaction|payment|malipo|success\w*|approved|completed|thank|asante|sign\w*|from|to|sender|receiver|recipient|payer|paid|narration|description|details|maelezo|purpose|remarks|phone|simu|tel|box|street|vehicle|truck|lori|gari|item\w*|qty|invoice|ankara)\b/i;

function isUpper(text: string): boolean {
  return text === text.toUpperCase();
}

/** A name continues on the next line if the next word didn't fit, or if one part can't stand alone. */
export function joinWrappedName(lines: readonly string[], at: number, begun: string): string {
  const next = lines[at + 1]?.trim() ?? '';
  if (!next || HAS_ENDED.test(begun) || !WORDS_ALONE.test(next) || NO_NAME.test(next)) return begun;
  const width = Math.max(...lines.map((line) => line.trim().length));
  const [word = ''] = next.split(' ');
  // Full means that the next word would pass the widest line: with a width of 20, 16 letters and
  // "TRADERS" need 16 + 1 + 7 = 24. A change between capitals and small letters speaks against it.
  const isFull = (lines[at]?.trim() ?? '').length + 1 + word.length > width && isUpper(begun) === isUpper(next);
  const goesOn = CANT_END.test(begun) || GOES_ON.test(next) || isFull;
  return goesOn ? joinWrappedName(lines, at + 1, `${begun} ${next}`) : begun;
}
