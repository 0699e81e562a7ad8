import { wrapped } from '@/core/text/wrapped';

/** A name of people or companies, and nothing else. */
const WORDS_ALONE = /^[a-z&(][a-z&().,'/ -]*$/i;
const HAS_ENDED = /\b(?:ltd|limited|plc|inc|llc|sarl)\b\W*$/i;
const CANT_END = /(?:\band|\bof|\bwa|\bla|\bya|\bza|&|-)$/i;
const GOES_ON = /^(?:and\b|&|of\b|(?:co(?:mpany)?\b\.?\W*)?(?:\(?t\)?\W*)?(?:ltd|limited|plc)\b)/i;
/** What else stands below a name. */
const NO_NAME = new RegExp(
  wrapped`
    \b(?:
      amount|kiasi|total|jumla|fees?|charges?|date|tarehe|time|ref\w*|rejea|status|bank|benki?|branch|tawi|account|
      a\/c|akaunti|currency|currencies|receipt|risiti|slip|copy|cash|deposit\w*|withdraw\w*|transfer\w*|transaction|
      payment|malipo|success\w*|approved|completed|thank|asante|sign\w*|from|to|sender|receiver|recipient|payer|
      mwekaji|mlipaji|mtumaji|mpokeaji|mnufaika|mteja|wakala|muamala|kumb\w*|paid|narration|description|details|maelezo|purpose|remarks|phone|simu|tel|box|street|vehicle|truck|lori|gari|
      item\w*|qty|invoice|ankara
    )\b
  `,
  'i',
);

function isUpper(text: string): boolean {
  return text === text.toUpperCase();
}

/** Does a line go on below? Paper breaks it only where the next word doesn't fit any more, and some words never stand last. */
export function isBroken(begun: string, next: string, width: number, length = begun.length): boolean {
  const [word = ''] = next.split(' ');
  const isFull = length + 1 + word.length > width && isUpper(begun) === isUpper(next);
  return CANT_END.test(begun) || GOES_ON.test(next) || isFull;
}

/** A name that begins on a line, with what wrapped onto those below it. */
export function wrappedName(lines: readonly string[], at: number, begun: string): string {
  const [next = '', behind] = (lines[at + 1]?.trim() ?? '').split(/(?<=[a-z]{3})\.\s/i);
  if (!next || HAS_ENDED.test(begun) || !WORDS_ALONE.test(next) || NO_NAME.test(next)) return begun;
  const width = Math.max(...lines.map((line) => line.trim().length));
  const length = (lines[at]?.trim() ?? '').length;
  // "994180276315. Mlipaji: HARBO", "CARRIERS. Huduma: …": a message goes on to the end of its sentence.
  const isInSentence = behind !== undefined && /\.\s/.test(lines[at] ?? '');
  if (!isInSentence && !isBroken(begun, next, width, length)) return begun;
  const name = `${begun} ${next}`;
  return behind === undefined ? wrappedName(lines, at + 1, name) : name;
}
