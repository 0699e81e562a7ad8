import { roundedToCents } from '@/core/money/amounts';
import { printedFigure } from '@/records/statements/printedFigure';
import { type Period, readStatementDays } from '@/records/statements/tables/lineDays';
import { AMOUNT } from './printedAmounts';
import { BEGINS, DAY } from './printedDays';

/** "Oct 13  30,451.00   Oct 14  33,851.00" */
const BARE = new RegExp(String.raw`^\s*(?:(?:${DAY})\s+${AMOUNT}\s*)+$`, 'i');
const DAY_AND_BALANCE = new RegExp(String.raw`(${DAY})\s+(${AMOUNT})`, 'gi');
const AMOUNTS = new RegExp(AMOUNT, 'gi');
/** More could come to anything. */
const MOST_A_DAY = 10;

const sizeOf = (text: string | undefined) => printedFigure(text)?.size ?? 0;

/** Do these amounts, each in or out, come to the change? */
function comeTo(change: number, amounts: readonly number[]): boolean {
  if (amounts.length > MOST_A_DAY) return false;
  const sums = amounts.reduce<readonly number[]>((all, size) => all.flatMap((sum) => [sum + size, sum - size]), [0]);
  return sums.some((sum) => roundedToCents(sum - change) === 0);
}

/** Below its lines, a statement may list what the account held after each day: no money moved there. The lines prove it. */
export function withoutDailyBalances(lines: readonly string[], period: Period | null): readonly string[] {
  const bare = lines.filter((line) => BARE.test(line));
  if (bare.length === 0) return lines;
  const pairs = bare.flatMap((line) => [...line.matchAll(DAY_AND_BALANCE)]);
  const moved = lines.flatMap((line) => {
    const [day, size] = [BEGINS.exec(line.trim())?.[1], sizeOf(line.match(AMOUNTS)?.at(-1))];
    return day && size > 0 && !bare.includes(line) ? { day, size } : [];
  });
  const days = readStatementDays([...moved.map(({ day }) => day), ...pairs.map(([, day]) => day)], period);
  const balances = pairs
    .map(([, , balance], at) => ({ day: days[moved.length + at] ?? '', balance: sizeOf(balance) }))
    .toSorted((a, b) => a.day.localeCompare(b.day));
  const areProven = balances.slice(1).every(({ day, balance }, at) => {
    const before = balances[at] ?? { day: '', balance: 0 };
    const isBetween = (own = '') => own > before.day && own <= day;
    const between = moved.flatMap(({ size }, place) => (isBetween(days[place]) ? size : []));
    // A line may have its balance behind its amount.
    return between.includes(balance) || comeTo(balance - before.balance, between);
  });
  return balances.length > 1 && areProven ? lines.filter((line) => !bare.includes(line)) : lines;
}
