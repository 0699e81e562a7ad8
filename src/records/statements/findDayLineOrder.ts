import { isWithinTolerance } from './explainBalanceChange';
import { columnFigures, type FigureLine } from './figureLine';

const MOST_STEPS = 2000;

interface Step {
  readonly at: number;
  readonly amount: number;
  readonly before: number;
}

export interface DayLineOrder {
  readonly moved: readonly number[];
  readonly after: number;
}

/** The balances that the account may have had before this line. */
function stepsOf(line: FigureLine, at: number): readonly Step[] {
  const { balance } = line;
  if (balance === null) return [];
  const own = columnFigures(line);
  if (own.length === 0) return [{ at, amount: 0, before: balance }];
  return own.flatMap(({ side, size }) =>
    (side === 0 ? [1, -1] : [side]).map((each) => ({ at, amount: each * size, before: balance - each * size })),
  );
}

/**
 * Finds the order of a day's lines, because a bank may print them out of order. Each balance must follow from another
 * one, and the next day from the last. If `before` is null, any line may be the first. Null if no order fits, or
 * several do.
 */
export function findDayLineOrder(
  lines: readonly FigureLine[],
  before: number | null,
  tolerance: number,
  goesOn: (balance: number) => boolean,
): DayLineOrder | null {
  const steps = lines.map(stepsOf);
  if (steps.length < 2 || steps.some((ways) => ways.length === 0)) return null;
  const isSided = steps.every((ways) => ways.length === 1);
  const byBefore = new Map<number, Step[]>();
  for (const step of steps.flat()) {
    const near = byBefore.get(Math.round(step.before));
    if (near) near.push(step);
    else byBefore.set(Math.round(step.before), [step]);
  }
  const moved = lines.map(() => 0);
  const used = new Set<number>();
  const found: DayLineOrder[] = [];
  let tries = 0;
  // If all directions are known, any order will do, because the amounts stay the same.
  const isEnough = () => tries > MOST_STEPS || found.length > (isSided ? 0 : 1);

  function goOn(balance: number): void {
    tries += 1;
    if (used.size === lines.length) {
      const isNew = !found.some((other) => other.moved.every((amount, at) => amount === moved[at]));
      if (isNew && goesOn(balance)) found.push({ moved: [...moved], after: balance });
      return;
    }
    const key = Math.round(balance);
    for (const near of [key, key - 1, key + 1]) {
      for (const step of byBefore.get(near) ?? []) {
        if (isEnough()) return;
        if (used.has(step.at) || !isWithinTolerance(step.before, balance, tolerance)) continue;
        used.add(step.at);
        moved[step.at] = step.amount;
        goOn(lines[step.at]?.balance ?? balance);
        used.delete(step.at);
      }
    }
  }

  for (const start of before === null ? new Set(steps.flat().map((step) => step.before)) : [before]) goOn(start);
  const [only, another] = found;
  return only && !another && (isSided || tries <= MOST_STEPS) ? only : null;
}
