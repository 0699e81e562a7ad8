import { splitPrintedCells } from '../documents/printedColumns';
import type { MoneyDirection } from './figureLine';
import { readCellFigure } from './printedFigure';
import { BALANCE_HEADING, isRepeatedHeading, readHeadingDirection } from './tableHeadings';

interface SideColumn {
  readonly from: number;
  readonly to: number;
  readonly side: MoneyDirection;
}

/** Finds columns such as "Money out" and "Money in". They aren't needed beside a balance, which tells more. */
function sideColumns(line: string): readonly SideColumn[] {
  const columns = splitPrintedCells(line).flatMap(({ text, from, to }) => {
    const side = readHeadingDirection(text.toLowerCase());
    return side === 0 ? [] : { from, to, side };
  });
  return BALANCE_HEADING.test(line.toLowerCase()) || new Set(columns.map(({ side }) => side)).size < 2 ? [] : columns;
}

/** Adds the direction to each amount: "3,900,000" below "Money in" becomes "3,900,000 CR". */
export function markAmountDirections(lines: readonly string[]): readonly string[] {
  let columns: readonly SideColumn[] = [];
  return lines.map((line) => {
    if (isRepeatedHeading([line.trim()])) {
      columns = sideColumns(line);
      return line;
    }
    const last = splitPrintedCells(line).at(-1);
    const above = columns.filter(({ from, to }) => last && last.from < to && from < last.to);
    const [only, another] = above;
    if (!last || !only || another || readCellFigure(last.text)?.sign !== 0) return line;
    return `${line.trimEnd()} ${only.side < 0 ? 'DR' : 'CR'}`;
  });
}
