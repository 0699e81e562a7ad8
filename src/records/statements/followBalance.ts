import { hasOnlyBalanceWords } from './balanceLabel';
import { type Balances, type Standing, type Step, shouldMove, stepsAlong } from './balanceSteps';
import { isSame } from './explainChange';
import { columnFigures, type FigureLine } from './figureLine';

/**
 * What the balance says of a line: what it `moved`, that it is `still` (the balance stays as it was), that the balance
 * `breaks` there, that it is `untold`, since none stands before or after it, that it is a sum to be `ignored`, or that it
 * was `passed` over: the balance goes on without it.
 */
export type Told =
  /** `isPast`: its own balance was passed over, and the next one proves it. */
  | { readonly is: 'moved'; readonly amount: number; readonly isPast?: true }
  | { readonly is: 'breaks'; readonly change: number }
  | { readonly is: 'still' | 'untold' | 'ignored' | 'passed' };

export interface Followed {
  /** In the order of the lines. */
  readonly told: readonly Told[];
  /** How often it starts anew, or passes over a line: a misprint, or one of another account. */
  readonly doubts: number;
  /** How far-fetched all of it is. */
  readonly cost: number;
  /** After the last line; null without any balance. */
  readonly closing: number | null;
}

const CENT = 0.011;
const START_ANEW = 20;
const PASS_OVER = 10;
/** Such as a withdrawal that stands among the deposits. */
const FAR_FETCHED = 3;

/**
 * Goes from balance to balance, the oldest first, and looks what each line must have moved. It gives up when this is more
 * far-fetched than another way to read the file.
 */
export function followBalance(
  lines: readonly FigureLine[],
  balances: Balances,
  mostCost = Number.POSITIVE_INFINITY,
): Followed {
  const steps = stepsAlong(lines, balances);
  const told: Told[] = lines.map(() => ({ is: 'untold' }));
  let standing: Standing | null =
    balances.opening === null ? null : { balance: balances.opening, sign: balances.isOverdrawn ? -1 : 1 };
  let [cost, doubts, isProven] = [0, 0, standing !== null];
  let day = { from: 0, before: standing, isTried: false };

  /** Several lines of the day come to the amount: the balance that doesn't change is right. */
  function sumsUpDay(at: number): boolean {
    const moved = told.slice(day.from, at).flatMap((each) => (each.is === 'moved' ? each.amount : []));
    const sumOf = (side: number) => Math.abs(moved.reduce((sum, each) => (each * side > 0 ? sum + each : sum), 0));
    const line = lines[at];
    return (
      moved.length > 1 &&
      line !== undefined &&
      columnFigures(line).some(({ size }) => [1, -1].some((side) => isSame(sumOf(side), size, CENT)))
    );
  }

  /** The likeliest step from here to a later balance. */
  function stepFrom(from: number, to: number, before: Standing): Step | null {
    const walked = steps.walk(from, to, before);
    const isOdd = from === to && walked?.moved[0] === 0 && shouldMove(lines[to]) && !sumsUpDay(to);
    if (walked && !isOdd && walked.cost < FAR_FETCHED) return walked;
    // The balance may come a line late: then this line and the next one make up its change.
    const passed = walked && !isOdd ? null : steps.pass(from, to, before, isOdd);
    if (passed && (!isOdd || (passed.cost === 0 && passed.moved[0] !== 0))) return passed;
    const isOfDay = lines[day.from]?.day === lines[from]?.day;
    const whole = isOfDay && !day.isTried ? steps.overDay(day.from, day.before) : null;
    day.isTried = true;
    // A day that leaves out another of its lines explains no more than this one does alone.
    const leavesOut = whole?.moved.some((amount, at) => amount === 0 && shouldMove(lines[whole.from + at]));
    const isBetter = !walked || (isOdd ? !leavesOut : (whole?.cost ?? walked.cost) < walked.cost);
    if (isBetter && whole?.moved.some((amount) => amount !== 0)) return whole;
    return walked ?? steps.pass(from, to, before, true);
  }

  function take(step: Step): void {
    for (const [index, amount] of step.moved.entries()) {
      const at = step.from + index;
      const unmoved = step.passed?.has(at) ? (lines[at]?.hasOwnDay ? 'passed' : 'ignored') : 'still';
      const isPast = step.passed?.has(at) && lines[at]?.hasOwnDay;
      told[at] = amount === 0 ? { is: unmoved } : { is: 'moved', amount, ...(isPast && { isPast }) };
    }
    const passed = [...(step.passed ?? [])].filter((at) => lines[at]?.hasOwnDay).length;
    doubts += passed;
    cost += step.cost + passed * PASS_OVER;
    standing = step.standing;
    isProven ||= step.moved.length > 0;
  }

  /** A sum without a day breaks nothing, and neither does a first balance that nothing proves. */
  function startAnew(from: number, to: number, before: Standing): void {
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
    const before: Standing | null = standing;
    const step: Step | null = before ? stepFrom(from, to, before) : steps.begin(from);
    if (step) take(step);
    else if (before) startAnew(from, to, before);
    from = step?.next ?? to + 1;
    if (before) continue;
    // What follows an opening balance is a day of its own.
    day = { from, before: standing, isTried: false };
    isProven ||= hasOnlyBalanceWords(lines[from - 1]?.narration ?? '');
  }
  return { told, doubts, cost, closing: lastBalance(standing) };
}

function lastBalance(standing: Standing | null): number | null {
  return standing?.balance ?? null;
}
