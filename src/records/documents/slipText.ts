import { SHORT_MONTHS } from '@/core/time/businessTime';

/** A date with a line break, as in "2026-10-" and "19". */
const WRAPPED_DAY = /\b(20\d\d-\d\d)-?\n(?=\d\d\b)/g;
/** A date with spaces around the dashes, as in "17 - 10 - 2026". */
const SPACED_DAY = /\b(\d{1,2}) ?([/.-]) ?(\d{1,2}) ?\2 ?(?=20\d\d\b)/g;
/** A date with spaces only, as in "06 10 2026". Forms have such dates, or OCR has lost the dashes. */
const PARTED_DAY = /(?<![\d.,] ?)\b(0[1-9]|[12]\d|3[01]) (0[1-9]|1[0-2]) (?=20\d\d\b)/g;
/** A date without spaces, as in "15OCT2026". Receipts from bank counters have such dates. */
const JOINED_DAY = new RegExp(
  `(?<![a-z\\d])(\\d\\d)(${SHORT_MONTHS.join('|')}|0ct)(20\\d\\d|\\d\\d)(?![a-z\\d])`,
  'gi',
);
/** A letter of a plate that OCR has read twice, as in "T 952 DzZX". */
const SEEN_TWICE = /(?<=\bT ?\d{3} ?[A-Z]{0,3})([a-z])(?=([A-Z]))/g;
/** French months, as in "12 octobre 2026" on receipts from the Congo. */
const FRENCH_MONTHS =
  /(?<=\b\d{1,2}(?:er)? )(?:(janv)|(f[ée]vr)|(mars)|(avr)|(mai)|(juin)|(juil)|(ao[uû]t)|(sept)|(oct)|(nov)|(d[ée]c))[a-z]*\.?(?= 20\d\d\b)/gi;

/** Forms may repeat their labels in Swahili, as in "Account name / Jina la akaunti". */
const TRANSLATIONS =
  /(?<=[a-z.]) ?\/ ?(?:tawi|tarehe|kiasi|jumla|sarafu|simu|mwekaji|mlipaji|mtumaji|mpokeaji|kwa maneno|maelezo|kumbukumbu|(?:jina|namba) la akaunti|namba ya akaunti|kuweka fedha|kutoa fedha)\b/gi;

export function normalizeSlipText(text: string): string {
  return text
    .replaceAll('\r\n', '\n')
    .replace(WRAPPED_DAY, '$1-')
    .replace(SPACED_DAY, '$1$2$3$2')
    .replace(PARTED_DAY, '$1/$2/')
    .replace(JOINED_DAY, (_, day: string, month: string, year: string) =>
      [day, month.replace('0', 'O'), year.length < 4 ? `20${year}` : year].join('-'),
    )
    .replace(FRENCH_MONTHS, (_, ...months: unknown[]) => SHORT_MONTHS[months.findIndex(Boolean)] ?? '')
    .replace(SEEN_TWICE, (letter: string, _, next: string) => (letter.toUpperCase() === next ? '' : letter))
    .replace(TRANSLATIONS, '')
    .trim();
}
