/** 1 for money that came in, -1 for money that went out, 0 where nothing tells. */
export type Side = 1 | 0 | -1;

/** A number above 0 that stands in a line, beside its balance. */
export interface Figure {
  readonly size: number;
  /** The same for all that stand below each other. */
  readonly column: number;
  /** What its heading, its sign or a mark beside it says. */
  readonly side: Side;
  /** It stands among words: litres, a price, the number of a cheque, and now and then the amount. */
  readonly isInText?: boolean;
  /** Proven lines show it as a fee that left the account beside the amount. */
  readonly isFee?: boolean;
}

/** A line of a statement with a running balance, of a bank as of a supplier. */
export interface FigureLine {
  /** YYYY-MM-DD; a line that names none has that of the line above. */
  readonly day: string;
  readonly hasOwnDay: boolean;
  readonly narration: string;
  readonly figures: readonly Figure[];
  readonly balance: number | null;
}

const CENT = 0.011;

/** What stands in columns of its own. */
export function columnFigures({ figures }: FigureLine): readonly Figure[] {
  return figures.filter(({ isInText }) => !isInText);
}

const amountsIn = (line: FigureLine) => columnFigures(line).filter(({ isFee }) => !isFee);

export function feeOf(line: FigureLine): number {
  return columnFigures(line).reduce((sum, { size, isFee }) => (isFee ? sum + size : sum), 0);
}

/** The fee within what a line moved; 0 where its own amount is all of it. */
export function feeWithin(line: FigureLine, moved: number): number {
  const fee = feeOf(line);
  return amountsIn(line).some(({ size }) => Math.abs(Math.abs(moved + fee) - size) < CENT) ? fee : 0;
}

/** "Total: 400,000 out, 2,000,000 in" moves nothing. */
export function hasBothSides(line: FigureLine): boolean {
  const sides = amountsIn(line).map(({ side }) => side);
  return sides.includes(1) && sides.includes(-1);
}

/** What the columns say that a line moved: 0 for nothing, null where they don't tell. */
export function movedByColumns(line: FigureLine): number | null {
  const [amounts, fee] = [amountsIn(line), feeOf(line)];
  if (amounts.length === 0) return -fee;
  if (hasBothSides(line)) return 0;
  const told = amounts.filter(({ side }) => side !== 0);
  return told.length === 0 ? null : told.reduce((sum, { side, size }) => sum + side * size, -fee);
}
