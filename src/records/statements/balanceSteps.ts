import { type Explained, explainLines } from './explainChange';
import { columnFigures, type FigureLine, hasBothSides, movedByColumns } from './figureLine';
import { orderDay } from './orderDay';

export interface Balances {
  /** Without signs an overdraft looks like money in the account. */
  readonly areSigned: boolean;
  readonly isOverdrawn: boolean;
  readonly opening: number | null;
  readonly tolerance: number;
}

/** How the account stood, with its sign. */
export interface Standing {
  readonly balance: number;
  readonly sign: number;
}

/** What the lines from `from` up to `next` moved, and how the account stood then. */
export interface Step extends Explained {
  readonly from: number;
  readonly next: number;
  readonly standing: Standing;
  /** Lines whose own balance was passed over. */
  readonly passed?: ReadonlySet<number>;
}

const OTHER_SIGN = 1;
/** Sums and page ends that stand between a line and the next one with its balance. */
const MOST_PASSED = 6;
/** Past a line with a day, nothing else may be far-fetched, too. */
const MOST_FOR_DATED = 2;

/** An amount with its own day, for which the balance should have changed. */
export function shouldMove(line: FigureLine | undefined): boolean {
  return (
    line?.hasOwnDay === true && columnFigures(line).length > 0 && !hasBothSides(line) && movedByColumns(line) !== 0
  );
}

/** The ways from one balance to a later one. */
export function stepsAlong(lines: readonly FigureLine[], { areSigned, isOverdrawn, tolerance }: Balances) {
  const firstSign = isOverdrawn ? -1 : 1;
  const signed = (balance: number, sign: number) => (areSigned ? balance : sign * balance);
  const standingAt = (at: number, sign = firstSign): Standing => ({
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

  /** The account may be on the other side of zero then. */
  function close(part: readonly FigureLine[], before: Standing, printed: number) {
    let best: (Explained & { readonly standing: Standing }) | null = null;
    for (const sign of areSigned ? [before.sign] : [before.sign, -before.sign]) {
      const balance = signed(printed, sign);
      const found = explainLines(part, balance - before.balance, tolerance);
      const cost = (found?.cost ?? 0) + (sign === before.sign ? 0 : OTHER_SIGN);
      if (found && (!best || cost < best.cost)) best = { moved: found.moved, cost, standing: { balance, sign } };
      if (best?.cost === 0) break;
    }
    return best;
  }

  /** Up to the next balance. */
  function walk(from: number, to: number, before: Standing): Step | null {
    const found = close(lines.slice(from, to + 1), before, lines[to]?.balance ?? 0);
    return found && { ...found, from, next: to + 1 };
  }

  /** Past a few sums without a day, and past one line with a day that is misprinted or doesn't belong there. */
  function pass(from: number, to: number, before: Standing, mayOwnDay: boolean): Step | null {
    const passed = new Set([to]);
    for (let next = nextBalance(to + 1); next >= 0; next = nextBalance(next + 1)) {
      const dated = [...passed].filter((at) => lines[at]?.hasOwnDay);
      // The same balance on several lines is that of their day.
      const isOfDay = dated.some((at) => lines[at]?.balance === lines[next]?.balance);
      if (dated.length > (mayOwnDay ? 1 : 0) || isOfDay || passed.size > MOST_PASSED) return null;
      const part = lines
        .slice(from, next + 1)
        .map((line, place) => (passed.has(from + place) && !line.hasOwnDay ? { ...line, figures: [] } : line));
      const found = close(part, before, lines[next]?.balance ?? 0);
      if (found && (dated.length === 0 || found.cost <= MOST_FOR_DATED))
        return { ...found, from, next: next + 1, passed };
      passed.add(next);
    }
    return null;
  }

  /** Over a whole day, of which a bank may print one balance, or the lines out of order. */
  function overDay(from: number, before: Standing | null): Step | null {
    let end = endOfDay(from);
    // Sums may stand below it.
    while (end > from && !lines[end]?.hasOwnDay && lines[end]?.balance === null) end -= 1;
    const day = lines.slice(from, end + 1);
    if (day.length < 2) return null;
    const shown = day.flatMap(({ balance }) => balance ?? []);
    if (before && shown.length > 0 && shown.every((balance) => balance === shown[0])) {
      const closed = close(day, before, shown[0] ?? 0);
      if (closed) return { ...closed, from, next: end + 1 };
    }
    const sign = before?.sign ?? firstSign;
    const inSign = day.map((line) => ({
      ...line,
      balance: line.balance === null ? null : signed(line.balance, sign),
      // An opening balance may stand among the amounts, too.
      figures: before ? line.figures : line.figures.filter(({ size }) => size !== Math.abs(line.balance ?? 0)),
    }));
    const goesOn = (balance: number) => {
      const next = nextBalance(end + 1);
      return next < 0 || walk(end + 1, next, { balance, sign }) !== null;
    };
    const order = (isEnd: (balance: number) => boolean) => orderDay(inSign, before?.balance ?? null, tolerance, isEnd);
    // The next day may be out of order, too.
    const ordered = order(goesOn) ?? order(() => true);
    if (!ordered) return null;
    return { moved: ordered.moved, cost: 1, from, next: end + 1, standing: { balance: ordered.after, sign } };
  }

  /** Does each line follow from the one before, up to the first of the next day? */
  function isInOrder(from: number): boolean {
    const end = Math.min(endOfDay(from) + 1, lines.length - 1);
    let standing = standingAt(nextBalance(from));
    for (let at = nextBalance(from) + 1; at <= end; ) {
      const next = nextBalance(at);
      if (next < 0 || next > end) return true;
      const step = walk(at, next, standing);
      if (!step) return false;
      standing = step.standing;
      at = step.next;
    }
    return true;
  }

  /** Into the account: nothing stands before the first balance. What isn't proven is told by columns. */
  function begin(from: number): Step {
    const end = endOfDay(from);
    const day = lines.slice(from, end + 1);
    const isOfDay = day.every(({ balance }) => balance !== null && balance === day[0]?.balance);
    const first = isOfDay && day.filter(shouldMove).length > 1 ? end : nextBalance(from);
    const ordered = first === end || isInOrder(from) ? null : overDay(from, null);
    return ordered ?? { moved: [], cost: 0, from, next: first + 1, standing: standingAt(first) };
  }

  return { nextBalance, standingAt, walk, pass, overDay, begin };
}
