import { printedCells } from '../documents/printedColumns';
import type { Side } from './figureLine';
import { printedFigure } from './printedFigure';
import { BALANCE, isHeadingAgain, sideInWords } from './tableHeadings';

interface SideColumn {
  readonly from: number;
  readonly to: number;
  readonly side: Side;
}

/** "Money out      Money in": where a balance stands beside them, that tells more. */
function sideColumns(line: string): readonly SideColumn[] {
  const columns = printedCells(line).flatMap(({ text, from, to }) => {
    const side = sideInWords(text.toLowerCase());
    return side === 0 ? [] : { from, to, side };
  });
  return BALANCE.test(line.toLowerCase()) || new Set(columns.map(({ side }) => side)).size < 2 ? [] : columns;
}

/** Says beside each amount what the heading above it does: "3,900,000" below "Money in" is "3,900,000 CR". */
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
