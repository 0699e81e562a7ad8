import { normalizeHeader } from '../documents/sheetCells';
import { columnFigures, type FigureLine, type MoneyDirection } from './figureLine';
import { readHeadingDirection } from './tableHeadings';

const CENT = 0.011;

/** Only the section tells in which direction the money on such a line went. */
const isBare = (line: FigureLine) => {
  const [figure, another] = columnFigures(line);
  return line.balance === null && line.hasOwnDay && figure?.side === 0 && !another;
};

/**
 * Some banks list money in and money out below each other. If "Total deposits" is the sum of the lines above it, these
 * are deposits.
 */
export function applySectionDirections(lines: readonly FigureLine[]): readonly FigureLine[] {
  const read: FigureLine[] = [];
  let section: FigureLine[] = [];
  const leave = (side: MoneyDirection = 0) => {
    const sided = section.map((line) => ({ ...line, figures: line.figures.map((figure) => ({ ...figure, side })) }));
    read.push(...(side === 0 ? section : sided));
    section = [];
  };
  for (const line of lines) {
    if (isBare(line)) {
      section.push(line);
      continue;
    }
    const total = columnFigures(line).reduce((sum, { size }) => sum + size, 0);
    const sum = section.reduce((all, each) => all + (columnFigures(each)[0]?.size ?? 0), 0);
    const side = readHeadingDirection(normalizeHeader(line.narration));
    const isTotal = section.length > 0 && !line.hasOwnDay && side !== 0 && Math.abs(total - sum) < CENT;
    leave(isTotal ? side : 0);
    read.push(isTotal ? { ...line, figures: [] } : line);
  }
  leave();
  return read;
}
