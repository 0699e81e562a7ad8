import { isTotalLabel } from '../documents/sheetCells';
import type { BalanceRules } from './balanceSteps';
import { checkRunningBalance, type RunningBalanceResult } from './checkRunningBalance';
import { determineLineMovements, type LineMovement } from './determineLineMovements';
import { explainBalanceChange } from './explainBalanceChange';
import { columnFigures, type FigureLine, findIncludedFee, type MoneyDirection } from './figureLine';
import { inferColumnDirections } from './inferColumnDirections';
import { readNarrationDirection } from './readNarrationDirection';
import { applySectionDirections } from './sectionTotals';
import { resolveDirectionsByTotals, resolveUnclearLineByTotals } from './statedTotals';

export interface StatementFigureData {
  readonly lines: readonly FigureLine[];
  /** True if any balance has a minus, brackets, "DR" or "CR". */
  readonly areBalancesSigned: boolean;
  /** Figures above the lines. One of them may be the opening balance. */
  readonly loose: readonly number[];
}

export interface StatementMovements {
  /** What each line moved, in the order of the file. */
  readonly movements: readonly LineMovement[];
  readonly isNewestFirst: boolean;
  /** Balance after the newest line, or null if the file has no balances. */
  readonly closing: number | null;
  /** Indexes of the lines at which the balance doesn't add up. */
  readonly breaks: readonly number[];
  /** How often we had to start anew or ignore a line. It may be from another account. */
  readonly doubts: number;
  /**
   * True if all amounts may have the wrong direction. Without signs, an overdraft rises when money goes out, just as a
   * balance rises when money comes in.
   */
  readonly mayBeMirrored: boolean;
}

/** One way to read a file. */
interface Reading extends RunningBalanceResult {
  /** The oldest first. */
  readonly lines: readonly FigureLine[];
  readonly balances: BalanceRules;
  readonly isNewestFirst: boolean;
}

const CENT = 0.011;
/** A few reversals are normal. If more than one line in ten is odd, we try other ways to read the file. */
const ODD_LINES = 10;

const hasCents = (amount: number) => Math.abs(amount - Math.round(amount)) > 0.001;

/** If only the amounts have cents, the balances are rounded. */
function toleranceOf(lines: readonly FigureLine[]): number {
  const balances = lines.flatMap(({ balance }) => balance ?? []);
  const amounts = lines.flatMap((line) => columnFigures(line).map(({ size }) => size));
  return amounts.some(hasCents) && !balances.some(hasCents) ? 1 + CENT : CENT;
}

/**
 * Tries the file with the oldest or the newest line first, and as an overdraft without its sign. The most likely way
 * wins, and dates matter only if two are equal.
 */
function readBestWay(lines: readonly FigureLine[], areSigned: boolean): Reading {
  const tolerance = toleranceOf(lines);
  const isFalling = (lines[0]?.day ?? '') > (lines.at(-1)?.day ?? '');
  const read = (isNewestFirst: boolean, isOverdrawn: boolean, mostCost?: number): Reading => {
    const inOrder = isNewestFirst ? lines.toReversed() : lines;
    const balances = { areSigned, isOverdrawn, openingBalance: null, tolerance };
    return { ...checkRunningBalance(inOrder, balances, mostCost), lines: inOrder, balances, isNewestFirst };
  };
  let best = read(isFalling, false);
  const others = [
    ...(areSigned ? [] : [[isFalling, true] as const]),
    [!isFalling, false] as const,
    ...(areSigned ? [] : [[!isFalling, true] as const]),
  ];
  for (const [isNewestFirst, isOverdrawn] of others) {
    if (best.cost * ODD_LINES <= lines.length) break;
    const other = read(isNewestFirst, isOverdrawn, best.cost);
    if (other.cost < best.cost) best = other;
  }
  return best;
}

/** The only figure above the lines from which the first balance follows. */
function openingIn({ lines, balances }: Reading, loose: readonly number[]): number | null {
  const at = lines.findIndex(({ balance }) => balance !== null);
  const part = lines.slice(0, at + 1);
  const first = lines[at]?.balance;
  if (first == null || part.every((line) => columnFigures(line).length === 0)) return null;
  const sign = balances.isOverdrawn ? -1 : 1;
  const fitting = [...new Set(loose)].flatMap((figure) => {
    const change = sign * (first - figure);
    const found = change === 0 ? null : explainBalanceChange(part, change, balances.tolerance);
    return found && found.cost <= 1 ? sign * figure : [];
  });
  return fitting.length === 1 ? (fitting[0] ?? null) : null;
}

/** "Total 900,000 400,000" looks like an amount with its balance, and may even fit the balance above. */
function withoutTotals(line: FigureLine): FigureLine {
  const isTotal = !line.hasOwnDay && line.balance !== null && isTotalLabel(line.narration);
  return isTotal && columnFigures(line).length === 1 ? { ...line, figures: [], balance: null } : line;
}

const plainWords = (narration: string) =>
  narration
    .toLowerCase()
    .replace(/[^a-z]+/g, ' ')
    .trim();

/** The direction of lines with the same narration, if they all went the same way. */
function sidesByWords(
  lines: readonly FigureLine[],
  movements: readonly LineMovement[],
): ReadonlyMap<string, MoneyDirection> {
  const sides = new Map<string, MoneyDirection>();
  for (const [at, movement] of movements.entries()) {
    const words = plainWords(lines[at]?.narration ?? '');
    if (movement.is !== 'moved' || !words) continue;
    const side = movement.amount < 0 ? -1 : 1;
    sides.set(words, (sides.get(words) ?? side) === side ? side : 0);
  }
  return sides;
}

/**
 * If neither balances nor columns tell the direction, lines with the same narration do, or words such as "Withdrawal".
 */
function toldByWords(lines: readonly FigureLine[], movements: readonly LineMovement[]): readonly LineMovement[] {
  const known = sidesByWords(lines, movements);
  return movements.map((movement, at): LineMovement => {
    const narration = lines[at]?.narration ?? '';
    const lacksSide = movement.is === 'open' && movement.lacksSide;
    const side = lacksSide ? known.get(plainWords(narration)) || readNarrationDirection(narration) : 0;
    if (movement.is !== 'open' || side === 0) return movement;
    return { is: 'moved', amount: side * movement.size - (movement.fee ?? 0), by: 'words' };
  });
}

/** Works out what each line moved, and in which direction. */
export function determineStatementMovements({
  lines: printed,
  areBalancesSigned,
  loose,
}: StatementFigureData): StatementMovements {
  const lines = applySectionDirections(printed).map(withoutTotals);
  const first = readBestWay(lines, areBalancesSigned);
  const learned = inferColumnDirections(first.lines, first.findings);
  const opening = openingIn({ ...first, lines: learned }, loose);
  const { findings, doubts, closing } = checkRunningBalance(learned, { ...first.balances, openingBalance: opening });
  const inFile = <Each>(list: readonly Each[]) => (first.isNewestFirst ? list.toReversed() : list);
  const known = inFile(learned);
  const settled = determineLineMovements(known, inFile(findings), first.isNewestFirst);
  const byTotals = resolveDirectionsByTotals(printed, resolveUnclearLineByTotals(printed, settled, loose));
  // Now that words have settled some lines, the totals may tell the rest.
  const movements = resolveDirectionsByTotals(printed, toldByWords(printed, byTotals)).map(
    (movement, at): LineMovement => {
      const line = known[at];
      if (movement.is !== 'moved' || !line) return movement;
      const fee = findIncludedFee(line, movement.amount);
      return fee > 0 ? { ...movement, fee } : movement;
    },
  );
  return {
    movements,
    isNewestFirst: first.isNewestFirst,
    closing,
    breaks: inFile(findings).flatMap((each, at) =>
      each.is === 'breaks' || (each.is === 'moved' && each.isPast) ? [at] : [],
    ),
    doubts,
    mayBeMirrored:
      !areBalancesSigned &&
      lines.some(({ balance }) => balance !== null) &&
      (first.balances.isOverdrawn || lines.every((line) => columnFigures(line).every(({ side }) => side === 0))),
  };
}
