import { wrapped } from '@/core/text/wrapped';
import { SHORT_MONTHS } from '@/core/time/businessTime';

import { levenshtein } from '@/records/matching/editDistance';

/** "2026-10-" and "19" on the next line, also where a photo has seen a blank in its place */
const WRAPPED_DAY = /(?<![\w/-])(20\d\d-\d\d)(?:-?\n|- )(?=\d\d\b(?!:))/g;
/** "28-12-" and "2026" on the next line, also behind the end of a sentence */
const WRAPPED_YEAR = /(?<![\w/-])(\d{1,2}([/.-])\d{1,2}\2)\n(?=20[2-4]\d\b(?![.,/-]\d))/g;
/** The edges of boxes, and strokes */
const BETWEEN = String.raw`[\s|/\\.,!_[\]-]{0,3}`;
/** "Date of deposit", "Tarehe (DDMMYYYY)"; what else has a number stands under a label of its own. */
const OF_LABEL = String.raw`(?:(?!\b(?:ref|no|na|namba|receipt|risiti|amount|kiasi|tzs|time|saa|account|birth)\b)[^\d\n])`;
/**
 * "Date | 2 | 9 | 1 | 2 | 2026", "29/12" above "2026", "Tarehe ya malipo [2][9][1][2][2][6]": behind its label, six or eight
 * digits are a day, whatever stands between them.
 */
const DIGITS_OF_DAY = new RegExp(
  wrapped`
    (?<!\d[^\d\n]?)(?=[0-3](?:${BETWEEN}\d){5})
    (?<=\b(?:date|tarehe)\b(?:${OF_LABEL}{0,24}\n)?${OF_LABEL}{0,24})
    \d(?:${BETWEEN}\d){5}(?:(?:${BETWEEN}\d){2})?(?!\d|[,.:/-]\d)
  `,
  'giu',
);
/** "17 - 10 - 2026", "17 — 10 — 2026", and "29/12 | 2026" or "29 I 12 I 2026", as photos see their strokes */
const SPACED_DAY =
  /(?<![\w.,/-]|[.,/] )(\d{1,2}) ?([/|\\!Il.,–—-]) ?(\d{1,2}) ?([/|\\!Il.,–—-]) ?(?=20[2-4]\d\b(?![.,/-]\d))/g;
/** "29/12 / 26", "28/12 \ 26" */
const SHORT_YEAR = /(?<![\w.,/-])(\d{1,2}) ?([/|\\.]) ?(\d{1,2}) ?[/|\\] ?(?=2\d\b(?![,./]))/g;
/** "28/1 2/2026": between two strokes stands one number. */
const TORN_NUMBER = /(?<=(?<![\d./-])\d{1,2}([/.-])[01]) (?=\d\1 ?20\d\d\b)/g;
/** "06 10 2026", on forms and where a photo has lost the strokes, or one of them */
const PARTED_DAY = /(?<![\d.,] ?)\b(0[1-9]|[12]\d|3[01])(?: ?[/|] ?| )(0[1-9]|1[0-2])(?: ?[/|] ?| )(?=20\d\d\b)/g;
/** "1910/2026": a photo has lost a stroke. */
const LOST_STROKE =
  /(?<![\d.,/-])(0[1-9]|[12]\d|3[01])(?:\/(0[1-9]|1[0-2])|(0[1-9]|1[0-2])\/)(?=20[2-4]\d\b(?![./-]))/g;
/** "15OCT2026", "14OCT26": a teller's machine leaves no room */
const JOINED_DAY = new RegExp(
  `(?<![a-z\\d])(\\d\\d)(${SHORT_MONTHS.join('|')}|0ct)(20\\d\\d|\\d\\d)(?![a-z\\d])`,
  'gi',
);
/** "16 0 CT 2026", "28 EC 2026", "28 DFC 2026": of a stamp, a photo sees pieces, and not each letter. */
const SPOILED_MONTH = /(?<=(?<![\w.,/-])\d{1,2}([ .-]))[A-Z\d]{1,3}(?:\s[A-Z]{1,2})?(?=\1 ?20[2-4]\d\b)/g;
/** "PAID 2" above "7 DEC 2026" */
const TORN_DAY =
  /(?<=(?:\b(?:[Dd]ate|DATE|[Tt]arehe|TAREHE|PAID|PAYE|IMELIPWA|RECEIVED|IMEPOKELEWA)|PAYÉ)\W{1,4}[0-3])\s(?=\d[ -][A-Za-z]{3,9}[ -]20\d\d\b)/g;
/** "12 octobre 2026", in the Congo */
const FRENCH_MONTHS =
  /(?<=\b\d{1,2}(?:er)? )(?:(janv)|(f[ée]vr)|(mars)|(avr)|(mai)|(juin)|(juil)|(ao[uû]t)|(sept)|(oct)|(nov)|(d[ée]c))[a-z]*\.?(?= 20\d\d\b)/gi;

/** "16/10/20" has lost the end of its year. */
const IN_DIGITS = /^(0[1-9]|[12]\d|3[01])(0[1-9]|1[0-2])(?:20(?=[2-4]\d)|(?=2[4-9]$))(\d\d)$/;
const asDay = (written: string) => {
  const [, day, month, year] = IN_DIGITS.exec(written.replace(/\D/g, '')) ?? [];
  return day ? `${day}/${month}/20${year}` : written;
};

/** The only month that is a letter away */
function monthMeant(word: string): string {
  const seen = word.replace(/\s/g, '').replace('0', 'O');
  const months = SHORT_MONTHS.map((name) => name.toUpperCase());
  const [month = word, another] = months.filter((name) => levenshtein(name, seen, 1) <= 1);
  return months.includes(seen) ? seen : another ? word : month;
}

/** The text with its days as they are printed elsewhere, whatever a form or a photo has put between their parts. */
export function withWholeDays(text: string): string {
  return text
    .replace(WRAPPED_DAY, '$1-')
    .replace(WRAPPED_YEAR, '$1')
    .replace(DIGITS_OF_DAY, asDay)
    .replace(TORN_NUMBER, '')
    .replace(SPACED_DAY, (_, day: string, stroke: string, month: string, second: string) => {
      const between = stroke === second && '/.-'.includes(stroke) ? stroke : '/';
      return day + between + month + between;
    })
    .replace(SHORT_YEAR, '$1/$3/')
    .replace(PARTED_DAY, '$1/$2/')
    .replace(LOST_STROKE, '$1/$2$3/')
    .replace(JOINED_DAY, (_, day: string, month: string, year: string) =>
      [day, month.replace('0', 'O'), year.length < 4 ? `20${year}` : year].join('-'),
    )
    .replace(SPOILED_MONTH, (word) => (/[A-Z]{2}/.test(word) ? monthMeant(word) : word))
    .replace(TORN_DAY, '')
    .replace(FRENCH_MONTHS, (_, ...months: unknown[]) => SHORT_MONTHS[months.findIndex(Boolean)] ?? '');
}
