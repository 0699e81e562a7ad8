/** 1 for money in, -1 for money out, 0 if unknown. */
export type MoneyDirection = 1 | 0 | -1;

/** A positive number on a line, apart from its balance. */
export interface StatementFigure {
  readonly size: number;
  /** The figure's column, which is the same for figures below each other. */
  readonly column: number;
  /** Direction according to the heading, the sign or a mark beside the figure. */
  readonly side: MoneyDirection;
  /** The figure is part of the narration: litres, a price, a cheque number, or sometimes the amount. */
  readonly isInText?: boolean;
  /** Proven lines show that this is a fee, paid in addition to the amount. */
  readonly isFee?: boolean;
}

/** A line of a statement with a running balance, from a bank or a supplier. */
export interface FigureLine {
  /** As YYYY-MM-DD. A line without a date has that of the line above. */
  readonly day: string;
  readonly hasOwnDay: boolean;
  readonly narration: string;
  readonly figures: readonly StatementFigure[];
  readonly balance: number | null;
}

const CENT = 0.011;

/** The figures outside the narration. */
export function columnFigures({ figures }: FigureLine): readonly StatementFigure[] {
  return figures.filter(({ isInText }) => !isInText);
}

const amountsIn = (line: FigureLine) => columnFigures(line).filter(({ isFee }) => !isFee);

export function sumLineFees(line: FigureLine): number {
  return columnFigures(line).reduce((sum, { size, isFee }) => (isFee ? sum + size : sum), 0);
}

/** The fee that is included in what a line moved, or 0. */
export function findIncludedFee(line: FigureLine, moved: number): number {
  const fee = sumLineFees(line);
  return amountsIn(line).some(({ size }) => Math.abs(Math.abs(moved + fee) - size) < CENT) ? fee : 0;
}

/** "Total: 400,000 out, 2,000,000 in" moves no money. */
export function hasBothDirections(line: FigureLine): boolean {
  const sides = amountsIn(line).map(({ side }) => side);
  return sides.includes(1) && sides.includes(-1);
}

/** What a line moved according to its columns: 0 for nothing, null if they don't tell. */
export function calculateMovementFromColumns(line: FigureLine): number | null {
  const [amounts, fee] = [amountsIn(line), sumLineFees(line)];
  if (amounts.length === 0) return -fee;
  if (hasBothDirections(line)) return 0;
  const told = amounts.filter(({ side }) => side !== 0);
  return told.length === 0 ? null : told.reduce((sum, { side, size }) => sum + side * size, -fee);
}
