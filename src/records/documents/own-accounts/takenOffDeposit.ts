import { groupedNumber } from '@/core/money/groupedMoney';

import { FUNDS, paidOnPaper } from './paidOnPaper';

const AMOUNT = /(?<![\w,.])(?:\d{1,3}(?:,\d{3})+|[1-9]\d{3,})(?:\.\d+)?(?![\w,])/g;
const NAMES_FUNDS = new RegExp(String.raw`\b${FUNDS}\b`, 'i');
const IS_DEBT = /\b(?:due|owe[ds]?|owing|outstanding|payable|arrears|unpaid|deni|madeni|limit)\b/i;
const NOTHING_LEFT = /\b(?:payable|due|pay|lipwa|lipa|deni|balance|baki|salio)\b.*(?<![\d,.])(?:0(?:[.,]0+)?|nil)\W*$/i;

/**
 * What lay with their seller, or in a till, if the lines around its costs take all of them off that; else 0. "Deposit b/f
 * 14,260,000, balance 11,460,000", around costs of 2,800,000, or "less prepaid balance 2,800,000, payable 0"
 */
export function takenOffBalance(around: readonly string[], sum: number): number {
  const figures = around.flatMap((line, at) => {
    const amount = groupedNumber(line.match(AMOUNT)?.at(-1) ?? '');
    return !IS_DEBT.test(line) && amount > 0 ? { line, amount, at } : [];
  });
  const end = around.findLastIndex((line) => NOTHING_LEFT.test(line));
  /** "Deposit 6,200,000, jobs to 23/12 2,835,000, jobs to 29/12 1,385,000, balance 1,980,000" */
  const isCountedOff = (before: number, at: number) => {
    const after = figures.filter((each) => each.at > at).map(({ amount }) => amount);
    const left = after.map((_, end) => after.slice(0, end).reduce((rest, amount) => rest - amount, before));
    return after.some((amount, end) => Math.abs((left[end] ?? 0) - amount) < 1 && after.slice(0, end).includes(sum));
  };
  const balance = figures.find(
    ({ line, amount: before, at }) =>
      NAMES_FUNDS.test(line) &&
      (isCountedOff(before, at) ||
        figures.some((after) => after.at > at && Math.abs(before - after.amount - sum) < 1) ||
        (Math.abs(before - sum) < 1 && (end > at || paidOnPaper(line, sum).isFromDeposit === true))),
  );
  return balance?.amount ?? 0;
}
