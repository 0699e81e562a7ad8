import { groupThousands } from '@/core/money/moneyText';
import { HARDLY_SEEN } from '@/platform/bothReadings';
import { inDigits } from '@/records/documents/photo-text/ocrGlyphs';

const GROUPS_OF_PHOTO = /(?<![\d.,])\d{1,6}(?:,[\dO]{3,6})+(?:\.[\dO]{2})?(?![\w,])/gi;
/** Blanks between them may be the end of a line. "Tsh 47 500/=" is one amount, written by hand between its signs. */
const GROUPS_BEHIND_CURRENCY =
  /(?<=\b(?:tzs|t?shs?)\W{0,2})\d{1,3}(?:(?:\s\d{3}){2,}|\s000|(?: \d{3})+(?=\/[=-]))(?![\w,])/gi;
/** "CDF 213 750,00", "TOTAL 1 250,00": as the French write it, beside a currency or alone behind its label */
const SPACED_WITH_CENTS =
  /(?<=(?:usd|cdf|fc|\$)\W{0,2})\d{1,3}(?: \d{3})+,\d\d(?!\d)|(?<![\w.,]|\d )\d{1,3}(?: \d{3})+,\d\d(?=\s*(?:usd|cdf|fc|\$|\n|$))/gi;
/** "97 250 FC", "1097 250 FC" */
const SPACED_FRANCS = /(?<![\w.,/-]|\d )\d{1,4}(?: \d{3})+(?=\s?(?:fc|cdf)\b)/gi;
/** "*165*S*42,000 RWF": the code of a wallet's menu stands before what it did. */
const CODE_OF_MENU = /\*\d+\*[a-z]\*(?=\d)/gi;
/** "187,600 00", where all amounts are so */
const CENTS_APART = /(?<=\d,\d{3}) (?=\d\d$)/gm;
const GROUPS_APART =
  /(?<![\d.,])\d{1,3}(?:, ?\d{3})*, ?0\d\d(?![\w,])|(?<=[a-z$€£]\.? ?)\d{1,3}(?:, ?\d{3})+(?![\w,])/gi;

/** "USD 4,900700": a stamp lies on the point before the cents. Nobody pays a trip with millions. */
const CENTS_UNDER_STAMP = /(?<=(?:\busd|\$)\W{0,3}\d{1,3},\d{3})\d00(?![\d,.])/gi;

/** "Rate 2,595.0000": shillings for a dollar */
const REST_OF_RATE = /(?<=(?<![\d,.])[1-4],\d{3}\.\d\d)\d{1,4}(?![\d,.])/g;

/** "2 850 FC/USD", "2,600 per dollar" */
const OF_RATE = String.raw`(?=\s*[a-z]{0,4}\s*(?:\/|\bper\b|\bpar\b|\bpour\b)\s*(?:1\s*)?(?:usd|us\$|\$|dollar)(?!\s*\d))`;
export const RATE = new RegExp(String.raw`(?<![\w.,])\d[\d,.]*${OF_RATE}`, 'gi');
/** Also "1 USD = 2 850 FC" */
const RATE_APART = new RegExp(
  String.raw`(?<![\d,.])(?:(\d{1,2}) (\d{3})${OF_RATE}|(?<=\b1\s*(?:usd|us\$|\$)\s*[=:]\s*)(\d{1,2}) (\d{3})(?!\d))`,
  'gi',
);

/** "USD 18. 5, 00": written by hand in boxes, as photos see it. In "USD 4, 00.00", a digit is hidden. */
const FIGURE_IN_BOXES = /(?<![\w,.])(\d{1,3})\. (\d{1,2}), ?(\d\d)(?!\d)/g;

/** "Z,700,000", "l16,000": written by hand, the first digit may look like a letter. */
const FIRST_AS_LETTER = /(?<![\w,.])(?:[ZOQILSB](?=(?:,\d{3})+(?![\w,]))|[IL](?=\d{1,2}(?:,\d{3})+(?![\w,])))/gi;
const asDigit = (letter: string) => (/z/i.test(letter) ? '2' : inDigits(letter));

/** Photos lose commas, and win blanks and letters: "1000,000", "1,250000", "1, 250, 000" and "35O,OOO". */
export function withWholeGroups(text: string): string {
  const hasCentsApart = (text.match(CENTS_APART) ?? []).length > 2;
  return (hasCentsApart ? text.replace(CENTS_APART, '.') : text)
    .replace(FIRST_AS_LETTER, asDigit)
    .replace(CODE_OF_MENU, ' ')
    .replace(REST_OF_RATE, '')
    .replace(RATE_APART, (rate) => rate.replace(' ', ','))
    .replace(SPACED_WITH_CENTS, (spaced) => spaced.replace(',', '.').replaceAll(' ', ','))
    .replace(SPACED_FRANCS, (spaced) => spaced.replaceAll(' ', ','))
    .replace(FIGURE_IN_BOXES, `$1$2.$3${HARDLY_SEEN}`)
    .replace(CENTS_UNDER_STAMP, `.00${HARDLY_SEEN}`)
    .replace(/(?<=\d,\d{3}) (?=000(?![\w,]))/g, ',')
    .replace(GROUPS_BEHIND_CURRENCY, (groups) => groupThousands(groups.replace(/\s/g, '')))
    .replace(GROUPS_APART, (groups) => groups.replaceAll(' ', ''))
    .replace(GROUPS_OF_PHOTO, (groups) => {
      const [whole = '', cents] = groups.replace(/o/gi, '0').split('.');
      const [first = '', ...others] = whole.split(',');
      const isWhole = others.every((group) => group.length % 3 === 0);
      return isWhole ? [groupThousands(first + others.join('')), cents].filter(Boolean).join('.') : groups;
    });
}
