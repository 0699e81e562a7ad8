/*
 * Turns what speech recognition heard into the text that the assistant works with. The message
 * passes through fixed steps: tidying of blanks and apostrophes, the list of common corrections,
 * then plates, then customer names. The order matters for plates: spelt-out ones are first written
 * as "T 123 ABC", the form in which the next step finds them to compare with the known trucks.
 * Nothing is kept between calls.
 */
import { collapseWhitespace, escapeRegExp } from '../language/phrases';

interface KnownRecords {
  readonly knownPlates?: readonly string[];
  readonly knownNames?: readonly string[];
}

/** Corrections of what speech recognition often gets wrong, in this order. A blank matches any number of blanks. */
const HEARD: readonly (readonly [heard: RegExp, meant: string])[] = (
  [
    ['nipe usha(?:r|ri|ur|uri|wr|wri)', 'nipe ushauri'],
    ['gari gani (?:liko|lipo|lico|iko|ipo) (?:free|frii?|fee)', 'gari gani liko free'],
    ['magari (?:gani|yapi) (?:yako|yapo) (?:free|frii?)', 'magari gani yako free'],
    ['(?:cargo|car go|kargo|kago) (?:delay|dilei|dili)', 'cargo delay'],
    ['gawa (?:lorry|lorri|lori|lory)', 'gawa lori'],
    ['(?:gower|gowa) (?:lorry|lori)', 'gawa lori'],
    ['hati\\s*i?\\s*naisha', 'hati inaisha'],
    ['angalia safari?', 'angalia safari'],
    ['nani ana ?tudai', 'nani anatudai'],
    ['nani tuna ?mdai', 'nani tunamdai'],
    ['(?:summary yaa?|samari ya) leo', 'summary ya leo'],
    ['long (?:do|dew|juu) orders?', 'long due orders'],
    ['in\\s*stal+menti?|instolment', 'installment'],
    ['track owner', 'truck owner'],
    ['tracks?(?=\\s+(?:t\\s*\\d|number|namba|near|available|free|at|iko|ziko))', 'truck'],
    ['lorry|lorries', 'lori'],
    ['dizeli', 'diesel'],
    ['milage', 'millage'],
  ] as const
).map(([heard, meant]) => [
  new RegExp(`\\b(?:${heard.replaceAll(' ?', '\\s*').replaceAll(' ', '\\s+')})\\b`, 'gi'),
  meant,
]);

/**
 * A word's place in the list is its digit: "seven" and "saba" both give 7. The two entries added
 * last must stay at the end to become 8 and 9.
 */
const DIGITS: Readonly<Record<string, string>> = Object.fromEntries(
  ['zero oh sifuri', 'one moja', 'two mbili', 'three tatu', 'four nne', 'five tano', 'six sita', 'seven saba']
    .concat('eight nane', 'nine tisa')
    .flatMap((words, digit) => words.split(' ').map((word) => [word, String(digit)])),
);
const PLATE_STARTS = ['t', 'ti', 'tee', 'tea'];
/**
 * Short words that would otherwise pass for the letters of a plate. In "t 123 iko wapi" the plate
 * ends at 123, and "iko" stays a word.
 */
const NO_LETTERS =
  'na ya wa za la kwa ni si je iko ipo yuko ina una hii ile ipi is has at in on the and yes now ndio leo'.split(' ');

/** Corrects a spoken message: common requests, plates and customer names. */
export function normalizeVoiceTranscript(text: string, { knownPlates = [], knownNames = [] }: KnownRecords): string {
  const heard = collapseWhitespace(text.replace(/[’‘]/g, "'")).replace(/[.!]+$/, '');
  const meant = HEARD.reduce((said, [pattern, words]) => said.replace(pattern, words), heard.trim());
  return collapseWhitespace(withKnownNames(snapToKnownPlate(collapsePlateSpelling(meant), knownPlates), knownNames));
}

function bare(word = ''): string {
  return word.replace(/[.,]/g, '');
}

/** Turns "tee one two three a b c" into "T 123 ABC". */
export function collapsePlateSpelling(text: string): string {
  const words = text.split(/\s+/);
  const written: string[] = [];
  for (let at = 0; at < words.length; ) {
    // A start word counts only if a plate follows, so "tea" in other sentences stays as it was
    // said.
    const plate = PLATE_STARTS.includes(bare(words[at]).toLowerCase()) ? plateAfter(words, at + 1) : null;
    written.push(plate ? plate.text : (words[at] ?? ''));
    at = plate ? plate.end : at + 1;
  }
  return written.join(' ');
}

function plateAfter(words: readonly string[], start: number): { readonly text: string; readonly end: number } | null {
  let end = start;
  let digits = '';
  while (digits.length < 4) {
    const word = bare(words[end]).toLowerCase();
    const read = /^\d{1,4}$/.test(word) ? word : DIGITS[word];
    if (!read) break;
    digits += read;
    end += 1;
  }
  if (digits.length < 3) return null;
  let letters = '';
  while (letters.length < 3) {
    const word = bare(words[end]);
    const isLetter = /^[a-z]$/i.test(word);
    // Several letters in one word are taken only at the beginning: "abc" and "ab c" both give ABC.
    const isGroup = letters === '' && /^[a-z]{2,3}$/i.test(word) && !NO_LETTERS.includes(word.toLowerCase());
    if (!isLetter && !isGroup) break;
    letters += word.toUpperCase();
    end += 1;
  }
  return { text: ['T', digits, letters].filter(Boolean).join(' '), end };
}

/**
 * The letters must be capitals, as collapsePlateSpelling writes them. With small ones allowed, "T
 * 123 iko" would be taken as a whole plate.
 */
const PLATE = /\b[Tt]\s*\d{3,4}(?:\s*[A-Z]{2,3})?\b/g;

function normPlate(plate: string): string {
  return plate.toUpperCase().replace(/[^A-Z\d]/g, '');
}

/** Completes or corrects a plate, if only one truck fits. */
export function snapToKnownPlate(text: string, knownPlates: readonly string[]): string {
  if (knownPlates.length === 0) return text;
  const known = knownPlates.map((plate) => ({ plate, key: normPlate(plate) }));
  return text.replace(PLATE, (heard) => {
    const key = normPlate(heard);
    const same = known.find((each) => each.key === key);
    // What follows the heard part mustn't begin with a digit, or T 123 could become T 1234 ABC. If
    // both T 123 ABC and T 123 XYZ are known, "T 123" stays as heard.
    const longer = known.filter((each) => each.key.startsWith(key) && !/^\d/.test(each.key.slice(key.length)));
    return (same ?? (longer.length === 1 ? longer[0] : undefined))?.plate ?? heard;
  });
}

function withKnownNames(text: string, knownNames: readonly string[]): string {
  const before = text.toLowerCase();
  // Without blanks and signs, "asha-mushi" and "ashamushi" look the same. This is only a quick
  // first test, since it also finds letters across word borders; the pattern below decides.
  const letters = before.replace(/[^a-z\d]/g, '');
  return knownNames.reduce((said, listed) => {
    const name = listed.trim();
    const words = name.toLowerCase().match(/[a-z\d]+/g);
    // Skip names that don't appear in the text. There are thousands, and building a pattern for each would be slow.
    if (name.length < 4 || !words || before.includes(name.toLowerCase()) || !letters.includes(words.join(''))) {
      return said;
    }
    // A function as the replacement keeps a "$" in a name literal.
    return said.replace(new RegExp(`\\b${words.map(escapeRegExp).join('[\\s.-]*')}\\b`, 'i'), () => name);
  }, text);
}
