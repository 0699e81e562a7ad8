import { wrapped } from '@/core/text/wrapped';

/** One of those whom a bank or a wallet was to pay with one order. */
export interface PayoutRow {
  /** With what a screen shows of it on the next lines */
  readonly line: string;
  /** Its line on the paper, from 0 */
  readonly at: number;
  readonly went: 'well' | 'badly';
}

const WENT_WELL =
  /\s(?:success(?:ful)?|completed?|paid|sent|processed|delivered|ime(?:fanikiwa|tumwa|lipwa)|amelipwa)\W*$/i;
const WENT_BADLY = new RegExp(
  wrapped`
    \s(?:
      failed|unsuccessful|not (?:paid|sent|delivered)|declined|rejected|reversed|returned|expired|pending|cancell?ed|
      (?:i|u)me(?:shindikana|kataliwa|rudishwa|rejeshwa)|ha(?:i|u|ja)\w*(?:fanikiwa|lipwa|tumwa)|inasubiri
    )\b[^\d]*$
  `,
  'i',
);
const AMOUNT = /(?<![\d,.])\d{1,3}(?:,\d{3})+(?:\.\d\d)?(?![\d,])/;
const OF_ALL = /^\W*(?:(?:grand )?total|jumla|amount|kiasi|fees?|ada|makato|\d+ (?:of|requested|paid|sent)\b)/i;
const MOST_LINES_BELOW = 2;

/** "OMARY KESSY TZS 200,000", and "T 742 DZG PAID" below it: each row has its own outcome, and that of one says nothing of the others. */
export function payoutRows(text: string): readonly PayoutRow[] {
  const lines = text.split(/[\n\f]/);
  return lines.flatMap((first, at) => {
    if (!AMOUNT.test(first) || OF_ALL.test(first)) return [];
    const below = lines.slice(at + 1, at + 1 + MOST_LINES_BELOW);
    const end = below.findIndex((line) => AMOUNT.test(line));
    const own = end < 0 ? below : below.slice(0, end);
    const wholes = [first, ...own.map((_, count) => [first, ...own.slice(0, count + 1)].join(' '))];
    const line = wholes.find((whole) => WENT_WELL.test(whole) || WENT_BADLY.test(whole));
    return line ? { line, at, went: WENT_WELL.test(line) ? ('well' as const) : ('badly' as const) } : [];
  });
}
