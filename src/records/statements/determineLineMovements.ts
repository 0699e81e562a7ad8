import { normalizeHeader } from '../documents/sheetCells';
import { canBeOpeningBalance, hasOnlyBalanceWords, isBalanceLabel } from './balanceLabel';
import type { LineBalanceFinding } from './checkRunningBalance';
import {
  calculateMovementFromColumns,
  columnFigures,
  type FigureLine,
  hasBothDirections,
  type MoneyDirection,
  sumLineFees,
} from './figureLine';
import { createFileTotals, createRunningTotals } from './runningTotals';
import { readHeadingDirection } from './tableHeadings';

/** What a line did to the account. The user has to check `open` lines, and `size` is their likely amount. */
export type LineMovement =
  | {
      readonly is: 'moved';
      readonly amount: number;
      readonly by: 'balance' | 'columns' | 'words';
      /** The fee, which is included in the amount. */
      readonly fee?: number;
    }
  | { readonly is: 'nothing' }
  | {
      readonly is: 'open';
      readonly size: number;
      readonly fee?: number;
      /** We know that money moved, but not in which direction. */
      readonly lacksSide?: true;
    };

const NOTHING: LineMovement = { is: 'nothing' };
const NOT_BOOKED =
  /\b(?:pending|holds?|held|uncleared|authori[sz]ation|(?:not|un)[ -]?(?:yet )?posted|haijapost\w*)\b/i;
export const TOTAL_WORDS = /\b(?:totals?|jumla|sum)\b/i;

/** The direction that "Total withdrawals" and the like sum up. 0 for any other line. */
export function readTotalDirection({ hasOwnDay, narration }: FigureLine): MoneyDirection {
  return !hasOwnDay && /^\W*(?:grand )?(?:totals?|jumla)\b/i.test(narration)
    ? readHeadingDirection(normalizeHeader(narration))
    : 0;
}

function open(line: FigureLine): Extract<LineMovement, { readonly is: 'open' }> {
  const fee = sumLineFees(line);
  return { is: 'open', size: columnFigures(line)[0]?.size ?? 0, ...(fee > 0 && { fee }) };
}

function byColumns(line: FigureLine): LineMovement {
  const amount = calculateMovementFromColumns(line);
  if (amount === null) return { ...open(line), lacksSide: true };
  return amount === 0 ? NOTHING : { is: 'moved', amount, by: 'columns' };
}

/**
 * Lines that are printed twice, as on two pages. If different lines have the same balance, it's that of their day and
 * proves nothing.
 */
function repeatedLines(lines: readonly FigureLine[]): ReadonlySet<FigureLine> {
  const texts = new Map<string, Set<string>>();
  const keys = lines.map(({ day, narration, balance, figures }) => {
    const [standing, text] = [`${day} ${balance}`, [narration, ...figures.map(({ size }) => size)].join('|')];
    const others = texts.get(standing) ?? new Set();
    texts.set(standing, others);
    const isRepeated = others.has(text);
    others.add(text);
    return { standing, isRepeated };
  });
  return new Set(lines.filter((_, at) => keys[at]?.isRepeated && texts.get(keys[at].standing)?.size === 1));
}

/** What each line did to the account. Columns and words decide only if no balance proves it. */
export function determineLineMovements(
  lines: readonly FigureLine[],
  told: readonly LineBalanceFinding[],
  isNewestFirst: boolean,
): readonly LineMovement[] {
  const balances = new Set(lines.flatMap(({ balance }) => (balance === null ? [] : Math.abs(balance))));
  const count = lines.filter(({ balance }) => balance !== null).length;
  const [haveMost, haveNearlyAll] = [count * 2 >= lines.length, count * 10 >= lines.length * 9];
  const withBalance = lines.flatMap(({ balance }, at) => (balance === null ? [] : at));
  const first = (isNewestFirst ? withBalance.at(-1) : withBalance[0]) ?? -1;
  /** The first balance may be that of its whole day, so earlier lines of that day have none. */
  const isOfFirst = (at: number) => lines[at]?.day === lines[first]?.day && (isNewestFirst ? at > first : at < first);
  const above = createRunningTotals();
  const all = createFileTotals(
    lines.flatMap((line, at) => {
      const proven = told[at];
      if (proven?.is === 'moved') return proven.amount;
      return (proven?.is === 'untold' && !isBalanceLabel(line.narration) && calculateMovementFromColumns(line)) || [];
    }),
  );
  const repeated = repeatedLines(lines);
  // If the lines are sorted by amount or name, their balances prove little.
  const isSorted = told.filter(({ is }) => is === 'breaks' || is === 'untold').length * 3 > lines.length;

  function settle(line: FigureLine, at: number): LineMovement {
    const proven = told[at] ?? { is: 'untold' };
    if (proven.is === 'moved') return { is: 'moved', amount: proven.amount, by: 'balance' };
    // Lines that were booked have a balance.
    if (haveMost && line.balance === null && NOT_BOOKED.test(line.narration)) return NOTHING;
    if (proven.is === 'ignored' || hasBothDirections(line) || isBalanceLabel(line.narration)) return NOTHING;
    const figures = columnFigures(line);
    if (figures.length === 0) {
      if (!line.hasOwnDay || line.balance === null) return NOTHING;
      if (proven.is === 'breaks') return { is: 'open', size: Math.abs(proven.change) };
      // Before the first balance, we can't tell which figure in the narration was the amount.
      const size = line.figures.at(-1)?.size ?? 0;
      return proven.is === 'untold' && size > 0 ? { is: 'open', size } : NOTHING;
    }
    if (proven.is === 'passed') return isSorted ? byColumns(line) : open(line);
    const isAnySum = figures.some((figure) => above.includesOfMany(figure) || all.includes(figure.size));
    if (proven.is === 'still') {
      // Without a balance, the line is a duplicate or wasn't booked yet.
      const isNone = repeated.has(line) || (line.balance === null && haveNearlyAll);
      const isBalance = figures.some(({ size }) => balances.has(size));
      const isSum = isAnySum || figures.some(({ size }) => above.includesOfDay(size));
      const isHeld = NOT_BOOKED.test(line.narration);
      return isNone || !line.hasOwnDay || isBalance || isSum || isHeld ? NOTHING : open(line);
    }
    const repeatsOwn = figures.some(({ size }) => line.balance !== null && size === Math.abs(line.balance));
    if (repeatsOwn) {
      // If the account begins with this line, it was empty before.
      const isFirst =
        proven.is === 'untold' && (calculateMovementFromColumns(line) ?? 0) > 0 && !canBeOpeningBalance(line.narration);
      if (isFirst && line.hasOwnDay) return byColumns(line);
      return line.hasOwnDay && !hasOnlyBalanceWords(line.narration) ? open(line) : NOTHING;
    }
    if (proven.is === 'untold' && haveMost && line.balance === null && !isOfFirst(at)) {
      return !line.hasOwnDay || isAnySum || NOT_BOOKED.test(line.narration) ? NOTHING : open(line);
    }
    const isUnproven = proven.is === 'breaks' && !line.hasOwnDay && line.balance === null;
    if (isUnproven) return TOTAL_WORDS.test(line.narration) ? NOTHING : open(line);
    return withoutBalance(line, at);
  }

  /** Settles a line without a balance. If it may be a total, the user has to check it. */
  function withoutBalance(line: FigureLine, at: number): LineMovement {
    if (readTotalDirection(line) !== 0) return NOTHING;
    const figures = columnFigures(line);
    const isAtEnd = at < 2 || at > lines.length - 3;
    const saysSum = TOTAL_WORDS.test(line.narration);
    const isUncounted = told[at]?.is === 'breaks';
    const isOfAll = figures.some((figure) => (isUncounted ? all.includes(figure.size) : all.includesOfOthers(figure)));
    const isSum = isOfAll || figures.some((figure) => above.includesOfMany(figure));
    if (isSum && saysSum) return NOTHING;
    const isLikeSum = saysSum && figures.some(({ size }) => above.includes(size));
    if (isLikeSum && !line.hasOwnDay) return NOTHING;
    const mayBeSum = isAtEnd && (isOfAll || isLikeSum);
    return mayBeSum || (isSum && !line.hasOwnDay) ? open(line) : byColumns(line);
  }

  return lines.map((line, at) => {
    above.startDay(line.day);
    const movement = settle(line, at);
    if (movement.is === 'moved') above.add(movement.amount);
    else if (movement.is === 'nothing' && columnFigures(line).length > 0) above.startAnew();
    return movement;
  });
}
