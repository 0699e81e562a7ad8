import { type BalanceChangeExplanation, explainBalanceChange } from './explainBalanceChange';
import { calculateMovementFromColumns, columnFigures, type FigureLine, hasBothDirections } from './figureLine';
import { findDayLineOrder } from './findDayLineOrder';

export interface BalanceRules {
  /** If balances have no signs, an overdraft looks like money in the account. */
  readonly areSigned: boolean;
  readonly isOverdrawn: boolean;
  readonly openingBalance: number | null;
  readonly tolerance: number;
}

/** The account's balance, with its sign. */
export interface SignedBalance {
  readonly balance: number;
  readonly sign: number;
}

/** What the lines from `from` to just before `next` moved, and the balance after them. */
export interface BalanceStep extends BalanceChangeExplanation {
  readonly fromLine: number;
  readonly nextLine: number;
  readonly signedBalance: SignedBalance;
  /** Indexes of lines whose own balance was ignored. */
  readonly passed?: ReadonlySet<number>;
}

const OTHER_SIGN = 1;
/** Largest number of totals and page ends between a line and the next valid balance. */
const MOST_PASSED = 6;
/** Highest cost of a step that ignores the balance of a dated line. */
const MOST_FOR_DATED = 2;

/** True for an amount with its own date, which should change the balance. */
export function shouldChangeBalance(line: FigureLine | undefined): boolean {
  return (
    line?.hasOwnDay === true &&
    columnFigures(line).length > 0 &&
    !hasBothDirections(line) &&
    calculateMovementFromColumns(line) !== 0
  );
}

/** Finds the possible steps from one balance to a later one. */
export function createBalanceStepFinder(
  lines: readonly FigureLine[],
  { areSigned, isOverdrawn, tolerance }: BalanceRules,
) {
  const firstSign = isOverdrawn ? -1 : 1;
  const signed = (balance: number, sign: number) => (areSigned ? balance : sign * balance);
  const standingAt = (at: number, sign = firstSign): SignedBalance => ({
    balance: signed(lines[at]?.balance ?? 0, sign),
    sign,
  });

  function nextBalance(from: number): number {
    for (let at = from; at < lines.length; at += 1) if (lines[at]?.balance != null) return at;
    return -1;
  }

  function endOfDay(from: number): number {
    let end = from;
    while (lines[end + 1] && lines[end + 1]?.day === lines[from]?.day) end += 1;
    return end;
  }

  /** Explains the change to a later balance. In between, the account may have become overdrawn, or been paid back. */
  function close(part: readonly FigureLine[], before: SignedBalance, printed: number) {
    let best: (BalanceChangeExplanation & { readonly signedBalance: SignedBalance }) | null = null;
    for (const sign of areSigned ? [before.sign] : [before.sign, -before.sign]) {
      const balance = signed(printed, sign);
      const found = explainBalanceChange(part, balance - before.balance, tolerance);
      const cost = (found?.cost ?? 0) + (sign === before.sign ? 0 : OTHER_SIGN);
      if (found && (!best || cost < best.cost)) best = { moved: found.moved, cost, signedBalance: { balance, sign } };
      if (best?.cost === 0) break;
    }
    return best;
  }

  /** Step to the next balance. */
  function walk(from: number, to: number, before: SignedBalance): BalanceStep | null {
    const found = close(lines.slice(from, to + 1), before, lines[to]?.balance ?? 0);
    return found && { ...found, fromLine: from, nextLine: to + 1 };
  }

  /** Ignores a few totals without a date, and at most one dated line that is misprinted or doesn't belong here. */
  function pass(from: number, to: number, before: SignedBalance, mayOwnDay: boolean): BalanceStep | null {
    const passed = new Set([to]);
    for (let next = nextBalance(to + 1); next >= 0; next = nextBalance(next + 1)) {
      const dated = [...passed].filter((at) => lines[at]?.hasOwnDay);
      // If several lines have the same balance, it's the balance of their day.
      const isOfDay = dated.some((at) => lines[at]?.balance === lines[next]?.balance);
      if (dated.length > (mayOwnDay ? 1 : 0) || isOfDay || passed.size > MOST_PASSED) return null;
      const part = lines
        .slice(from, next + 1)
        .map((line, place) => (passed.has(from + place) && !line.hasOwnDay ? { ...line, figures: [] } : line));
      const found = close(part, before, lines[next]?.balance ?? 0);
      if (found && (dated.length === 0 || found.cost <= MOST_FOR_DATED))
        return { ...found, fromLine: from, nextLine: next + 1, passed };
      passed.add(next);
    }
    return null;
  }

  /** Step over a whole day, because banks may print one balance per day, or its lines out of order. */
  function overDay(from: number, before: SignedBalance | null): BalanceStep | null {
    let end = endOfDay(from);
    // Leaves out totals below the day's lines.
    while (end > from && !lines[end]?.hasOwnDay && lines[end]?.balance === null) end -= 1;
    const day = lines.slice(from, end + 1);
    if (day.length < 2) return null;
    const shown = day.flatMap(({ balance }) => balance ?? []);
    if (before && shown.length > 0 && shown.every((balance) => balance === shown[0])) {
      const closed = close(day, before, shown[0] ?? 0);
      if (closed) return { ...closed, fromLine: from, nextLine: end + 1 };
    }
    const sign = before?.sign ?? firstSign;
    const inSign = day.map((line) => ({
      ...line,
      balance: line.balance === null ? null : signed(line.balance, sign),
      // The opening balance may also be in an amount column.
      figures: before ? line.figures : line.figures.filter(({ size }) => size !== Math.abs(line.balance ?? 0)),
    }));
    const goesOn = (balance: number) => {
      const next = nextBalance(end + 1);
      return next < 0 || walk(end + 1, next, { balance, sign }) !== null;
    };
    const order = (isEnd: (balance: number) => boolean) =>
      findDayLineOrder(inSign, before?.balance ?? null, tolerance, isEnd);
    // The next day may be out of order, too.
    const ordered = order(goesOn) ?? order(() => true);
    if (!ordered) return null;
    return {
      moved: ordered.moved,
      cost: 1,
      fromLine: from,
      nextLine: end + 1,
      signedBalance: { balance: ordered.after, sign },
    };
  }

  /** True if each balance follows from the one before, up to the first line of the next day. */
  function isInOrder(from: number): boolean {
    const end = Math.min(endOfDay(from) + 1, lines.length - 1);
    let standing = standingAt(nextBalance(from));
    for (let at = nextBalance(from) + 1; at <= end; ) {
      const next = nextBalance(at);
      if (next < 0 || next > end) return true;
      const step = walk(at, next, standing);
      if (!step) return false;
      standing = step.signedBalance;
      at = step.nextLine;
    }
    return true;
  }

  /** First step, to a balance with nothing before it. If it proves nothing, the columns decide later. */
  function begin(from: number): BalanceStep {
    const end = endOfDay(from);
    const day = lines.slice(from, end + 1);
    const isOfDay = day.every(({ balance }) => balance !== null && balance === day[0]?.balance);
    const first = isOfDay && day.filter(shouldChangeBalance).length > 1 ? end : nextBalance(from);
    const ordered = first === end || isInOrder(from) ? null : overDay(from, null);
    return ordered ?? { moved: [], cost: 0, fromLine: from, nextLine: first + 1, signedBalance: standingAt(first) };
  }

  return { nextBalance, standingAt, walk, pass, overDay, begin };
}
