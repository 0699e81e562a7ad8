import { calculateMovementFromColumns, columnFigures, type FigureLine, type StatementFigure } from './figureLine';

/** What each line moved, and how unlikely this explanation is (`cost`). */
export interface BalanceChangeExplanation {
  readonly moved: readonly number[];
  readonly cost: number;
}

const COST = { withFee: 1, leftOut: 1, leftOutWithDay: 2, turned: 3, inText: 3 };
/** A line may have a fee and a levy beside its amount. */
const MOST_FIGURES = 6;
/** With more unsigned amounts than this, some combination fits any sum. */
const MOST_UNSIGNED = 7;
const MOST_FOR_PAIRS = 80;

export function isWithinTolerance(one: number, other: number, tolerance: number): boolean {
  return Math.abs(one - other) < tolerance;
}

/** Finds the figures on a line that make up a change of the balance. */
function explainLine(line: FigureLine, change: number, tolerance: number): BalanceChangeExplanation | null {
  const [size, side] = [Math.abs(change), Math.sign(change)];
  // Usually, a single figure is the whole change.
  const plain = line.figures.find(
    (figure) => !figure.isInText && figure.side !== -side && isWithinTolerance(figure.size, size, tolerance),
  );
  if (plain) return { moved: [side * plain.size], cost: 0 };
  const costOf = (figures: readonly StatementFigure[]) =>
    figures.some((figure) => figure.side === -side) ? COST.turned : (figures.length - 1) * COST.withFee;
  const ways: BalanceChangeExplanation[] = [];
  const add = (figures: readonly StatementFigure[], more = 0) => {
    const sum = figures.reduce((total, figure) => total + figure.size, 0);
    if (isWithinTolerance(sum, size, tolerance)) ways.push({ moved: [side * sum], cost: costOf(figures) + more });
  };
  const own = columnFigures(line).slice(0, MOST_FIGURES);
  for (const figure of own) add([figure]);
  if (ways.length === 0) {
    for (const [at, first] of own.entries()) {
      for (const [next, second] of own.slice(at + 1).entries()) {
        add([first, second]);
        for (const third of own.slice(at + next + 2)) add([first, second, third]);
      }
    }
    for (const figure of line.figures) if (figure.isInText) add([figure], COST.inText);
  }
  const [into, out] = [1, -1].map((each) => own.find((figure) => figure.side === each));
  // Money in, minus the fee that was taken off it.
  if (ways.length === 0 && into && out && isWithinTolerance(into.size - out.size, change, tolerance)) {
    return { moved: [into.size - out.size], cost: COST.turned };
  }
  return ways.toSorted((a, b) => a.cost - b.cost)[0] ?? null;
}

interface Turn {
  readonly at: number;
  readonly to: number;
  readonly difference: number;
  readonly cost: number;
}

/** Leaves out or reverses at most two lines, if the balance contradicts their columns. */
function turnLines(lines: readonly FigureLine[], known: readonly number[], rest: number, tolerance: number) {
  const turns = known.flatMap((moved, at): readonly Turn[] => {
    const leftOut = lines[at]?.hasOwnDay ? COST.leftOutWithDay : COST.leftOut;
    return moved === 0
      ? []
      : [
          { at, to: 0, difference: -moved, cost: leftOut },
          { at, to: -moved, difference: -2 * moved, cost: COST.turned },
        ];
  });
  const ways: (readonly Turn[])[] = turns
    .filter(({ difference }) => isWithinTolerance(difference, rest, tolerance))
    .map((turn) => [turn]);
  if (ways.length === 0 && turns.length <= MOST_FOR_PAIRS) {
    for (const [place, first] of turns.entries()) {
      for (const second of turns.slice(place + 1)) {
        const isRest = isWithinTolerance(first.difference + second.difference, rest, tolerance);
        if (isRest && first.at !== second.at) ways.push([first, second]);
      }
    }
  }
  return onlyCheapest(
    ways.map((way) => ({
      moved: known.map((moved, at) => way.find((turn) => turn.at === at)?.to ?? moved),
      cost: way.reduce((sum, { cost }) => sum + cost, 0),
    })),
  );
}

/** Null if two explanations are equally good, because neither is proven then. */
function onlyCheapest(ways: readonly BalanceChangeExplanation[]): BalanceChangeExplanation | null {
  const [first, second] = ways.toSorted((a, b) => a.cost - b.cost);
  return first && first.cost !== second?.cost ? first : null;
}

/** Finds the signs of amounts that have none. Null if several combinations fit. */
function signLines(
  lines: readonly FigureLine[],
  known: readonly (number | null)[],
  rest: number,
  tolerance: number,
): BalanceChangeExplanation | null {
  const sizes = new Map(
    lines.flatMap((line, at): [number, number][] =>
      known[at] === null ? [[at, columnFigures(line)[0]?.size ?? 0]] : [],
    ),
  );
  const open = [...sizes.keys()];
  const ways: BalanceChangeExplanation[] = [];
  for (let signs = 0; signs < 2 ** open.length; signs += 1) {
    const isOut = (at: number) => Math.floor(signs / 2 ** open.indexOf(at)) % 2 === 1;
    const signed = (at: number) => (isOut(at) ? -1 : 1) * (sizes.get(at) ?? 0);
    const sum = open.reduce((total, at) => total + signed(at), 0);
    if (isWithinTolerance(sum, rest, tolerance))
      ways.push({ moved: known.map((moved, at) => moved ?? signed(at)), cost: 0 });
  }
  return onlyCheapest(ways);
}

/** What each line moved, if only the last one has a balance. Null if nothing proves it. */
export function explainBalanceChange(
  lines: readonly FigureLine[],
  change: number,
  tolerance: number,
): BalanceChangeExplanation | null {
  const last = lines.at(-1);
  if (!last) return null;
  if (lines.length === 1) {
    return isWithinTolerance(change, 0, tolerance) ? { moved: [0], cost: 0 } : explainLine(last, change, tolerance);
  }
  const known = lines.map(calculateMovementFromColumns);
  const told = known.map((moved) => moved ?? 0);
  const rest = change - told.reduce((sum, moved) => sum + moved, 0);
  const unsigned = known.filter((moved) => moved === null).length;
  if (unsigned === 0 && isWithinTolerance(rest, 0, tolerance)) return { moved: told, cost: 0 };
  const before = lines.slice(0, -1);
  // Holds and totals have no balance of their own and don't change it.
  const alone = isWithinTolerance(change, 0, tolerance) ? null : explainLine(last, change, tolerance);
  const beside = alone && {
    moved: [...before.map(() => 0), ...alone.moved],
    cost: alone.cost + before.filter((line) => calculateMovementFromColumns(line) !== 0).length * COST.leftOut,
  };
  if (unsigned > MOST_UNSIGNED || (beside && unsigned === 0 && beside.cost <= COST.leftOut)) return beside;
  const found = unsigned === 0 ? turnLines(lines, told, rest, tolerance) : signLines(lines, known, rest, tolerance);
  return found && (!beside || found.cost <= beside.cost) ? found : beside;
}
