import { printedCells } from '../documents/printedColumns';
import type { Side } from './figureLine';
import { printedFigure } from './printedFigure';
import { BALANCE, isHeadingAgain, sideInWords } from './tableHeadings';

interface SideColumn {
  readonly from: number;
  readonly to: number;
  readonly side: Side;
}

/** Finds columns such as "Money out" and "Money in". They aren't needed beside a balance, which tells more. */
function sideColumns(line: string): readonly SideColumn[] {
  const columns = printedCells(line).flatMap(({ text, from, to }) => {
    const side = sideInWords(text.toLowerCase());
    return side === 0 ? [] : { from, to, side };
  });
  return BALANCE.test(line.toLowerCase()) || new Set(columns.map(({ side }) => side)).size < 2 ? [] : columns;
}

/** Adds the direction to each amount: "3,900,000" below "Money in" becomes "3,900,000 CR". */
export function withPrintedSides(lines: readonly string[]): readonly string[] {
  let columns: readonly SideColumn[] = [];
  return lines.map((line) => {
    if (isHeadingAgain([line.trim()])) {
      columns = sideColumns(line);
      return line;
    }
    const last = printedCells(line).at(-1);
    const above = columns.filter(({ from, to }) => last && last.from < to && from < last.to);
    const [only, another] = above;
    if (!last || !only || another || printedFigure(last.text)?.sign !== 0) return line;
    return `${line.trimEnd()} ${only.side < 0 ? 'DR' : 'CR'}`;
  });
}
