import { groupedNumber } from '@/core/money/groupedMoney';
import { groupThousands } from '@/core/money/moneyText';

import { isStatement } from '@/records/documents/payment-proof/paperTitle';

/** What was owed before this bill. */
const OWED_BEFORE = new RegExp(
  [
    String.raw`\b(?:balance|bal|debt|arrears|salio|deni)\W*(?:brought |carried )?(?:b\W?f|forward|fwd)\b`,
    String.raw`\b(?:previous|old|past|earlier) (?:unpaid |outstanding )?(?:balance|bal|invoices?|bills?|debts?|arrears|dues?)\b`,
    String.raw`\b(?:arrears|unpaid (?:balance|invoices?|bills?|from|since))\b|\(unpaid\)`,
    // A photo may lose the last letter of "deni".
    String.raw`\b(?:deni?|salio|madeni)\W+(?:(?:la|ya) )?(?:nyuma|zamani|awali|mwezi uliopita)\b`,
  ].join('|'),
  'i',
);
const AMOUNT = /(?<![\w,.])\d{1,3}(?:,\d{3})+(?:\.\d\d)?(?![\w,])/g;

const amountsIn = (line: string) => (line.match(AMOUNT) ?? []).map(groupedNumber);
const isLabel = (line = '') => /\p{L}{3}/u.test(line) && amountsIn(line).length === 0;
const isFigure = (line = '') => !/\p{L}{4}/u.test(line) && amountsIn(line).length === 1;

/** Its own line has the figure, or, of labels and figures that were read as two columns, the one at the same place. */
function lineOfFigure(lines: readonly string[], at: number): number {
  if (!isLabel(lines[at])) return at;
  const first = lines.findLastIndex((line, place) => place < at && !isLabel(line)) + 1;
  const figures = lines.findIndex((line, place) => place > at && !isLabel(line));
  const count = figures - first;
  const areAll = lines.slice(figures, figures + count).every(isFigure) && !isFigure(lines[figures + count]);
  return figures > at && areAll ? figures + at - first : -1;
}

/** What the lines above a total come to, from the last one up. */
function isSumOfLast(sum: number, amounts: readonly number[]): boolean {
  const sums = amounts.map((_, place) => amounts.slice(place).reduce((all, amount) => all + amount, 0));
  return sums.some((each) => Math.abs(each - sum) < 1);
}

export interface OwnBill {
  readonly text: string;
  readonly oldBalance?: number;
}

export function namesOldBalance(words: string): boolean {
  return OWED_BEFORE.test(words);
}

/**
 * "This invoice 1,380,000, balance brought forward 450,000, total due 1,830,000": a bill costs what was bought now. The
 * other paper's number and amount go, and its total is that of this one.
 */
export function withoutOldBalance(text: string): OwnBill {
  const lines = text.split('\n');
  const label = lines.findIndex((line) => OWED_BEFORE.test(line));
  const at = label < 0 || isStatement(text) ? -1 : lineOfFigure(lines, label);
  const old = amountsIn(lines[at] ?? '').at(-1);
  if (!old) return { text };
  const others = lines.map((line, place) => (place === at ? [] : amountsIn(line).slice(-1)));
  const total = others.findIndex(([amount = 0], place) => {
    return amount > old && isSumOfLast(amount - old, others.slice(0, place).flat());
  });
  const [whole] = others[total] ?? [];
  // What a supplier holds for the company is no debt.
  if (!whole) return { text };
  const ownTotal = (figure: string) => (groupedNumber(figure) === whole ? groupThousands(`${whole - old}`) : figure);
  const own = lines.map((line, place) => (place === at || place === label ? '' : line.replace(AMOUNT, ownTotal)));
  return { text: own.join('\n'), oldBalance: old };
}
