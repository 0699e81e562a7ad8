import { hasOnlyBalanceWords } from './balanceLabel';
import {
  type BalanceRules,
  type BalanceStep,
  createBalanceStepFinder,
  type SignedBalance,
  shouldChangeBalance,
} from './balanceSteps';
import { isWithinTolerance } from './explainBalanceChange';
import { columnFigures, type FigureLine } from './figureLine';

/**
 * What the balances say about a line: it `moved` an amount, the balance is `still` the same, the balance `breaks` here,
 * nothing is known (`untold`) because there is no balance before or after it, it's a total to be `ignored`, or it was
 * `passed` over because the balance goes on without it.
 */
export type LineBalanceFinding =
  /** `isPast`: the line's own balance was ignored, and the next one proves the amount. */
  | { readonly is: 'moved'; readonly amount: number; readonly isPast?: true }
  | { readonly is: 'breaks'; readonly change: number }
  | { readonly is: 'still' | 'untold' | 'ignored' | 'passed' };

export interface RunningBalanceResult {
  /** In the order of the lines. */
  readonly findings: readonly LineBalanceFinding[];
  /** How often we had to start anew or ignore a line, because it's misprinted or from another account. */
  readonly doubts: number;
  /** How unlikely the whole explanation is. */
  readonly cost: number;
  /** Balance after the last line, or null if there are no balances. */
  readonly closing: number | null;
}

const CENT = 0.011;
const START_ANEW = 20;
const PASS_OVER = 10;
/** Cost of an unlikely step, such as a withdrawal among the deposits. */
const FAR_FETCHED = 3;

/**
 * Goes from balance to balance, the oldest first, and works out what each line moved. Stops above `mostCost`, because
 * another way to read the file is better then.
 */
export function checkRunningBalance(
  lines: readonly FigureLine[],
  balances: BalanceRules,
  mostCost = Number.POSITIVE_INFINITY,
): RunningBalanceResult {
  const steps = createBalanceStepFinder(lines, balances);
  const told: LineBalanceFinding[] = lines.map(() => ({ is: 'untold' }));
  let standing: SignedBalance | null =
    balances.openingBalance === null ? null : { balance: balances.openingBalance, sign: balances.isOverdrawn ? -1 : 1 };
  let [cost, doubts, isProven] = [0, 0, standing !== null];
  let day = { from: 0, before: standing, isTried: false };

  /** True if the line is the total of its day, which rightly doesn't change the balance. */
  function sumsUpDay(at: number): boolean {
    const moved = told.slice(day.from, at).flatMap((each) => (each.is === 'moved' ? each.amount : []));
    const sumOf = (side: number) => Math.abs(moved.reduce((sum, each) => (each * side > 0 ? sum + each : sum), 0));
    const line = lines[at];
    return (
      moved.length > 1 &&
      line !== undefined &&
      columnFigures(line).some(({ size }) => [1, -1].some((side) => isWithinTolerance(sumOf(side), size, CENT)))
    );
  }

  /** The most likely step to a later balance. */
  function stepFrom(from: number, to: number, before: SignedBalance): BalanceStep | null {
    const walked = steps.walk(from, to, before);
    const isOdd = from === to && walked?.moved[0] === 0 && shouldChangeBalance(lines[to]) && !sumsUpDay(to);
    if (walked && !isOdd && walked.cost < FAR_FETCHED) return walked;
    // The balance may be one line late. Then this line and the next one explain its change.
    const passed = walked && !isOdd ? null : steps.pass(from, to, before, isOdd);
    if (passed && (!isOdd || (passed.cost === 0 && passed.moved[0] !== 0))) return passed;
    const isOfDay = lines[day.from]?.day === lines[from]?.day;
    const whole = isOfDay && !day.isTried ? steps.overDay(day.from, day.before) : null;
    day.isTried = true;
    // Leaving out another line of the day is no better than leaving out this one.
    const leavesOut = whole?.moved.some(
      (amount, at) => amount === 0 && shouldChangeBalance(lines[whole.fromLine + at]),
    );
    const isBetter = !walked || (isOdd ? !leavesOut : (whole?.cost ?? walked.cost) < walked.cost);
    if (isBetter && whole?.moved.some((amount) => amount !== 0)) return whole;
    return walked ?? steps.pass(from, to, before, true);
  }

  function take(step: BalanceStep): void {
    for (const [index, amount] of step.moved.entries()) {
      const at = step.fromLine + index;
      const unmoved = step.passed?.has(at) ? (lines[at]?.hasOwnDay ? 'passed' : 'ignored') : 'still';
      const isPast = step.passed?.has(at) && lines[at]?.hasOwnDay;
      told[at] = amount === 0 ? { is: unmoved } : { is: 'moved', amount, ...(isPast && { isPast }) };
    }
    const passed = [...(step.passed ?? [])].filter((at) => lines[at]?.hasOwnDay).length;
    doubts += passed;
    cost += step.cost + passed * PASS_OVER;
    standing = step.signedBalance;
    isProven ||= step.moved.length > 0;
  }

  /** Starts anew from a balance that doesn't fit. A total without a date is only ignored. */
  function startAnew(from: number, to: number, before: SignedBalance): void {
    doubts += 1;
    if (isProven && !lines[to]?.hasOwnDay) {
      told[to] = { is: 'ignored' };
      return;
    }
    standing = steps.standingAt(to, before.sign);
    const change = standing.balance - before.balance;
    for (let at = from; at <= to; at += 1) told[at] = isProven ? { is: 'breaks', change } : { is: 'untold' };
    cost += START_ANEW;
    isProven = false;
  }

  for (let from = 0; from < lines.length && cost <= mostCost; ) {
    if (lines[from]?.day !== lines[from - 1]?.day) day = { from, before: standing, isTried: false };
    const to = steps.nextBalance(from);
    if (to < 0) break;
    const before: SignedBalance | null = standing;
    const step: BalanceStep | null = before ? stepFrom(from, to, before) : steps.begin(from);
    if (step) take(step);
    else if (before) startAnew(from, to, before);
    from = step?.nextLine ?? to + 1;
    if (before) continue;
    // Lines after an opening balance count as a new day.
    day = { from, before: standing, isTried: false };
    isProven ||= hasOnlyBalanceWords(lines[from - 1]?.narration ?? '');
  }
  return { findings: told, doubts, cost, closing: lastBalance(standing) };
}

function lastBalance(standing: SignedBalance | null): number | null {
  return standing?.balance ?? null;
}
