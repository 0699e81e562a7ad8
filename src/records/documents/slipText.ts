import { wrapped } from '@/core/text/wrapped';
import { SHORT_MONTHS } from '@/core/time/businessTime';

import { withReadPlates } from './fleetPlates';
import { withoutEuros } from './spoiledWords';
import { withOnlyTicked } from './tickedBoxes';
import { withTornWords } from './tornWords';

/** "2026-10-" and "19" on the next line, also where a photo has seen a blank in its place */
const WRAPPED_DAY = /(?<![\w/-])(20\d\d-\d\d)(?:-?\n|- )(?=\d\d\b(?!:))/g;
/** "Kumb. Na", "KSB26122" and "900781A": its beginning alone is the bank and the day, which other payments share. */
const WRAPPED_REFERENCE = new RegExp(
  wrapped`
    (?<=
      ^\W*(?:[Rr]ef(?:erence)?|[Rr]ejea|[Kk]umb(?:ukumbu)?|REF(?:ERENCE)?|REJEA|KUMB(?:UKUMBU)?)\b[^\d\n]{0,10}[\n ]
      (?=\S*\d)[A-Z][A-Z\d]{4,9}
    )\n(?=(?=\S*[A-Z])(?=\S*\d)[A-Z\d]{3,9}(?: \d+)?(?:\f|$))
  `,
  'gm',
);
/** "Txn ID 2612 8844" and "1093": a number in groups of four goes on. */
const WRAPPED_GROUPS = /(?<=\b(?:id|no|namba|ref|muamala)\W{1,3}\d{4}(?: \d{4})+)\n(?=\d{4}(?!\d|[,.:/-]\d))/gi;
/** "17 - 10 - 2026", "29/12 / 26", as people write it */
const SPACED_DAY = /\b(\d{1,2}) ?([/.-]) ?(\d{1,2}) ?\2 ?(?=20\d\d\b|(?<=\/ ?)2\d\b(?![,./]))/g;
/** "28/1 2/2026": between two strokes stands one number. */
const TORN_NUMBER = /(?<=(?<![\d./-])\d{1,2}([/.-])[01]) (?=\d\1 ?20\d\d\b)/g;
/** "06 10 2026", on forms and where a photo has lost the strokes */
const PARTED_DAY = /(?<![\d.,] ?)\b(0[1-9]|[12]\d|3[01]) (0[1-9]|1[0-2]) (?=20\d\d\b)/g;
/** "1910/2026": a photo has lost a stroke. */
const LOST_STROKE =
  /(?<![\d.,/-])(0[1-9]|[12]\d|3[01])(?:\/(0[1-9]|1[0-2])|(0[1-9]|1[0-2])\/)(?=20[2-4]\d\b(?![./-]))/g;
/** "15OCT2026", "14OCT26": a teller's machine leaves no room */
const JOINED_DAY = new RegExp(
  `(?<![a-z\\d])(\\d\\d)(${SHORT_MONTHS.join('|')}|0ct)(20\\d\\d|\\d\\d)(?![a-z\\d])`,
  'gi',
);
/** "AID TZ", "16 0 CT 2026": of a stamp, a photo sees pieces. */
const TORN_STAMP = /^AID(?=\W+(?:TZS?|TSHS?|\d))/gm;
const TORN_MONTH = /(?<=\b\d{1,2} )([A-Z0]{1,2})\s([A-Z]{1,2})(?= 20\d\d\b)/g;
/** "T 952 DzZX": a photo has seen one letter twice. */
const SEEN_TWICE = /(?<=\bT ?\d{3} ?[A-Z]{0,3})([a-z])(?=([A-Z]))/g;
/** "12 octobre 2026", in the Congo */
const FRENCH_MONTHS =
  /(?<=\b\d{1,2}(?:er)? )(?:(janv)|(f[ée]vr)|(mars)|(avr)|(mai)|(juin)|(juil)|(ao[uû]t)|(sept)|(oct)|(nov)|(d[ée]c))[a-z]*\.?(?= 20\d\d\b)/gi;

/** "Account name / Jina la akaunti": forms repeat their labels in a second language. */
const TRANSLATIONS = new RegExp(
  wrapped`
    (?<=[a-z.]) ?\/ ?(?:
      tawi|tarehe|kiasi|jumla|sarafu|simu|mwekaji|mlipw?aji|mnufaika|mtumaji|mpokeaji|kwa maneno|maelezo|kumbukumbu|
      (?:jina|namba) la akaunti|namba ya akaunti|kuweka fedha|kutoa fedha|received by|payer|payee|sender|receiver|
      recipient|beneficiary
    )\b
  `,
  'gi',
);

/** "(D2629300418" and "1T2628911860": banks begin with two letters, the year and its day, and photos misread the first. */
const CODE_OF_BANK = /(?<![\w.,/-])[(1](?=[A-Z]2\d[0-3]\d{6,}(?![\w)]))/g;

/** "Debit 06619" above "account 236980": a narrow screen has broken the label and what stands beside it. */
const TORN_FIELD = new RegExp(
  wrapped`
    ^\W*(
      Beneficiary|Debit|Credit|Source|Sender|Receiver|Recipient|Payer|Payee|Transaction|Value|Reference|Receipt|
      Confirmation
    ) (\S.*)\n(name|account|date|number|id) (\S.*)$
  `,
  'gm',
);
const withWholeFields = (text: string) =>
  text.replace(TORN_FIELD, (_, label: string, begun: string, rest: string, end: string) => {
    const isCode = /\d$/.test(begun) && /^[A-Z]*\d/.test(end);
    return `${label} ${rest}: ${begun}${isCode ? '' : ' '}${end}`;
  });

/** The text of a slip with its days as they are printed elsewhere, and with each label once. */
export function plainSlipText(text: string): string {
  return withReadPlates(withoutEuros(withTornWords(withWholeFields(withOnlyTicked(text.replaceAll('\r\n', '\n'))))))
    .replace(WRAPPED_DAY, '$1-')
    .replace(WRAPPED_REFERENCE, '')
    .replace(WRAPPED_GROUPS, ' ')
    .replace(TORN_NUMBER, '')
    .replace(SPACED_DAY, '$1$2$3$2')
    .replace(PARTED_DAY, '$1/$2/')
    .replace(LOST_STROKE, '$1/$2$3/')
    .replace(JOINED_DAY, (_, day: string, month: string, year: string) =>
      [day, month.replace('0', 'O'), year.length < 4 ? `20${year}` : year].join('-'),
    )
    .replace(CODE_OF_BANK, (sign) => (sign === '(' ? 'C' : 'I'))
    .replace(TORN_STAMP, 'PAID')
    .replace(TORN_MONTH, (torn, begun: string, end: string) => {
      const month = begun.replace('0', 'O') + end;
      return SHORT_MONTHS.some((name) => name.toUpperCase() === month) ? month : torn;
    })
    .replace(FRENCH_MONTHS, (_, ...months: unknown[]) => SHORT_MONTHS[months.findIndex(Boolean)] ?? '')
    .replace(SEEN_TWICE, (letter: string, _, next: string) => (letter.toUpperCase() === next ? '' : letter))
    .replace(TRANSLATIONS, '')
    .trim();
}
