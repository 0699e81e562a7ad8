import { roundedToCents } from '@/core/money/amounts';
import { saysSum } from '../documents/sheetCells';
import { mayTellBalance } from './balanceLabel';
import type { FigureLine } from './figureLine';
import { type Proof, proveStatement, type Statement } from './proveStatement';
import type { Movement } from './settleLines';

/** A line as the file has it, before anybody knows what it moved. */
export interface RawLine extends FigureLine {
  /** Its place in the file. */
  readonly row: number;
  /** All that stands in it. */
  readonly words: string;
  /** The narration, once it is known which figures are the amount. */
  readonly narrationFor?: (size: number) => string;
}

/** A line that moved the account, or may have. */
export interface StatementLine {
  readonly row: number;
  readonly day: string;
  readonly narration: string;
  readonly movement: Exclude<Movement, { readonly is: 'nothing' }>;
  readonly balance?: number;
  readonly words: string;
}

export interface ReadStatement {
  readonly lines: readonly StatementLine[];
  /** What stands above the lines, a text for each row. */
  readonly head: readonly string[];
  /** Dated lines with an amount that moved nothing, such as a hold: whoever reads the file should hear of them. */
  readonly left: readonly string[];
  readonly proof: StatementProof;
}

/** How far the figures of a file bear each other out. */
export interface StatementProof extends Omit<Proof, 'movements'> {
  readonly hasBalances: boolean;
  /** Lines of which the balance proves what they moved. */
  readonly proven: number;
  /** Places in `lines` at which the balance doesn't close. */
  readonly breaks: readonly number[];
}

/** A file before its figures are held against each other. */
export interface RawStatement extends Statement {
  readonly lines: readonly RawLine[];
  readonly head: readonly string[];
}

export function readProven({ lines: raw, ...file }: RawStatement): ReadStatement {
  const { movements, breaks, ...proof } = proveStatement({ lines: raw, ...file });
  const broken = new Set(breaks.map((at) => raw[at]?.row));
  const lines = raw.flatMap((line, at): StatementLine | readonly StatementLine[] => {
    const movement = movements[at];
    if (!movement || movement.is === 'nothing') return [];
    const { row, day, words, narration, narrationFor, balance } = line;
    const size = movement.is === 'moved' ? Math.abs(movement.amount) : movement.size;
    return {
      ...{ row, day, words, narration: narrationFor?.(size) ?? narration },
      movement: movement.is === 'moved' ? { ...movement, amount: roundedToCents(movement.amount) } : movement,
      ...(balance !== null && { balance }),
    };
  });
  // "Fuel float 0820, opening 12,600,000" stands above what moved it.
  const first = movements.findIndex(({ is }) => is !== 'nothing');
  const read = new Set(lines.map(({ words }) => words));
  const isLeft = ({ words, narration, hasOwnDay, figures }: RawLine, at: number) =>
    movements[at]?.is === 'nothing' &&
    hasOwnDay &&
    figures.some(({ isInText }) => !isInText) &&
    !mayTellBalance(narration) &&
    !saysSum(narration) &&
    !read.has(words);
  const proven = lines.filter(({ movement }) => movement.is === 'moved' && movement.by === 'balance').length;
  return {
    lines,
    left: raw.filter(isLeft).map(({ words }) => words),
    head: [...file.head, ...raw.slice(0, Math.max(0, first)).map(({ words }) => words)],
    proof: {
      ...proof,
      // One that stands alone, such as "Balance now", bears out nothing.
      hasBalances: proven > 0 || lines.some(({ balance }) => balance !== undefined),
      proven,
      breaks: lines.flatMap(({ row }, at) => (broken.has(row) ? [at] : [])),
    },
  };
}

/** A line without a day of its own has that of the line above; the first ones have that of the first with a day. */
export function inheritDays(days: readonly string[]): readonly string[] {
  let last = days.find(Boolean) ?? '';
  return days.map((day) => {
    last = day || last;
    return last;
  });
}
