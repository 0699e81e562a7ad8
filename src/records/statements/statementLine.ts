import { roundToCents } from '@/core/money/amounts';
import { isTotalLabel } from '../documents/sheetCells';
import { canBeOpeningBalance } from './balanceLabel';
import type { LineMovement } from './determineLineMovements';
import {
  determineStatementMovements,
  type StatementFigureData,
  type StatementMovements,
} from './determineStatementMovements';
import type { FigureLine } from './figureLine';

/** A line as printed, before we know what it moved. */
export interface RawStatementLine extends FigureLine {
  /** Index of the line in the file. */
  readonly row: number;
  /** The whole text of the line. */
  readonly text: string;
  /** Returns the narration, once we know which figure is the amount. */
  readonly buildNarration?: (size: number) => string;
}

/** A line that moved money, or may have. */
export interface ParsedStatementLine {
  readonly row: number;
  readonly day: string;
  readonly narration: string;
  readonly movement: Exclude<LineMovement, { readonly is: 'nothing' }>;
  readonly balance?: number;
  readonly text: string;
}

export interface ParsedStatement {
  readonly lines: readonly ParsedStatementLine[];
  /** The text above the lines, by row. */
  readonly headerLines: readonly string[];
  /** Dated lines with an amount that moved nothing, such as a hold. The user should hear of them. */
  readonly ignoredLines: readonly string[];
  readonly proof: StatementProof;
}

/** How well the figures of a file fit together. */
export interface StatementProof extends Omit<StatementMovements, 'movements'> {
  readonly hasBalances: boolean;
  /** Number of lines whose amount is proven by the balance. */
  readonly proven: number;
  /** Indexes in `lines` at which the balance doesn't add up. */
  readonly breaks: readonly number[];
}

/** A file before its figures are compared. */
export interface RawStatement extends StatementFigureData {
  readonly lines: readonly RawStatementLine[];
  readonly headerLines: readonly string[];
}

export function buildParsedStatement({ lines: raw, ...file }: RawStatement): ParsedStatement {
  const { movements, breaks, ...proof } = determineStatementMovements({ lines: raw, ...file });
  const broken = new Set(breaks.map((at) => raw[at]?.row));
  const lines = raw.flatMap((line, at): ParsedStatementLine | readonly ParsedStatementLine[] => {
    const movement = movements[at];
    if (!movement || movement.is === 'nothing') return [];
    const { row, day, text, narration, buildNarration, balance } = line;
    const size = movement.is === 'moved' ? Math.abs(movement.amount) : movement.size;
    return {
      ...{ row, day, text, narration: buildNarration?.(size) ?? narration },
      movement: movement.is === 'moved' ? { ...movement, amount: roundToCents(movement.amount) } : movement,
      ...(balance !== null && { balance }),
    };
  });
  // Lines above the first movement, such as "Fuel float 0820, opening 12,600,000", are part of the head.
  const first = movements.findIndex(({ is }) => is !== 'nothing');
  const read = new Set(lines.map(({ text }) => text));
  const isLeft = ({ text, narration, hasOwnDay, figures }: RawStatementLine, at: number) =>
    movements[at]?.is === 'nothing' &&
    hasOwnDay &&
    figures.some(({ isInText }) => !isInText) &&
    !canBeOpeningBalance(narration) &&
    !isTotalLabel(narration) &&
    !read.has(text);
  const proven = lines.filter(({ movement }) => movement.is === 'moved' && movement.by === 'balance').length;
  return {
    lines,
    ignoredLines: raw.filter(isLeft).map(({ text }) => text),
    headerLines: [...file.headerLines, ...raw.slice(0, Math.max(0, first)).map(({ text }) => text)],
    proof: {
      ...proof,
      // A single balance, such as "Balance now", proves nothing.
      hasBalances: proven > 0 || lines.some(({ balance }) => balance !== undefined),
      proven,
      breaks: lines.flatMap(({ row }, at) => (broken.has(row) ? [at] : [])),
    },
  };
}

/** A line without a date gets that of the line above. The first lines get the first date in the file. */
export function fillMissingDates(days: readonly string[]): readonly string[] {
  let last = days.find(Boolean) ?? '';
  return days.map((day) => {
    last = day || last;
    return last;
  });
}
