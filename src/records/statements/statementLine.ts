import { roundedToCents } from '@/core/money/amounts';
import { saysSum } from '@/records/documents/sheets/sheetCells';
import { type Proof, proveStatement, type Statement } from '@/records/statements/balance-proof/proveStatement';
import type { Movement } from '@/records/statements/balance-proof/settleLines';
import type { Ends } from '@/records/statements/balance-proof/statedTotals';
import { withWrappedLines } from '@/records/statements/printed-lines/wrappedLines';
import { leadOn, reachesEnd, readBalanceRow } from '@/records/statements/tables/balanceRows';
import { mayBeTitle } from '@/records/statements/tables/titlesAbove';
import { mayTellBalance } from './balanceLabel';
import type { FigureLine } from './figureLine';

/** A line as the file has it, before anybody knows what it moved. */
export interface RawLine extends FigureLine {
  /** Its place in the file. */
  readonly row: number;
  /** All that stands in it. */
  readonly words: string;
  /** "MKUKI CHALINZE", alone above it and others */
  readonly title?: string;
  /** What stood alone below its first words */
  readonly end?: string;
  /** The narration, once it is known which figures are the amount. */
  readonly narrationFor?: (size: number) => string;
  /** A row of its table whose amount is empty */
  readonly lacksAmount?: boolean;
  /** Of a printed line, all that stands behind its day. In a table, each narration is whole. */
  readonly said?: string;
}

/** A line that moved the account, or may have. */
export interface StatementLine {
  readonly row: number;
  readonly day: string;
  readonly narration: string;
  readonly movement: Exclude<Movement, { readonly is: 'nothing' }>;
  readonly balance?: number;
  readonly words: string;
  /** What stands alone above it and others: it may tell whose they are. */
  readonly title?: string;
  /** Its last words, which stood alone below it, and may tell of the next lines instead. */
  readonly endInDoubt?: string;
}

export interface ReadStatement {
  readonly lines: readonly StatementLine[];
  /** What stands above the lines, a text for each row. */
  readonly head: readonly string[];
  /** Dated lines that moved nothing, such as a hold or one whose amount is empty: whoever reads the file should hear of them. */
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
  /** With these lines, the opening balance doesn't come to the closing one: others are missing. */
  readonly lacksLines: boolean;
}

/** A file before its figures are held against each other. */
export interface RawStatement extends Statement {
  readonly lines: readonly RawLine[];
  readonly head: readonly string[];
}

/** "Opening balance 12,400.00" and "Closing balance 14,945.00", each once. */
function endsIn(head: readonly string[]): Ends | undefined {
  const balances = head.flatMap((text) => readBalanceRow([text]) ?? []);
  const [opening, closing] = [false, true].map((isLast) => balances.filter((each) => each.isLast === isLast));
  const isOne = opening?.length === 1 && closing?.length === 1;
  return isOne && opening[0] && closing[0] ? [opening[0].balance, closing[0].balance] : undefined;
}

/** "HL- 0370" stood on two lines. */
const withWholeNumbers = (narration: string) => narration.replace(/\b([A-Z]{2,3}-) (?=\d{3,}\b)/g, '$1');

export function readProven({ lines: raw, ...file }: RawStatement): ReadStatement {
  const { movements: found, breaks, ...proof } = proveStatement({ lines: raw, ...file, ends: endsIn(file.head) });
  const { movements, above, below, ofAbove } = withWrappedLines(raw, found);
  /** "advance", also where nothing stands below it */
  const alone = new Set(raw.flatMap(({ end, narration }) => (end ? [] : narration)));
  const areInDoubt = raw.some(
    ({ end, narration }) => end && mayBeTitle(end) && alone.has(narration.slice(0, -end.length).trim()),
  );
  const broken = new Set(breaks.map((at) => raw[at]?.row));
  const lines = raw.flatMap((line, at): StatementLine | readonly StatementLine[] => {
    const movement = movements[at];
    if (!movement || movement.is === 'nothing') return [];
    const { row, day, words, title, narration, narrationFor, balance, end } = line;
    const size = movement.is === 'moved' ? Math.abs(movement.amount) : movement.size;
    const own = narrationFor?.(size) ?? narration;
    return {
      ...{ row, day, words, narration: withWholeNumbers(`${above[at] ?? ''}${own}${below[at]}`) },
      movement: movement.is === 'moved' ? { ...movement, amount: roundedToCents(movement.amount) } : movement,
      ...(balance !== null && { balance }),
      ...(title && { title }),
      ...(end && areInDoubt && mayBeTitle(end) && { endInDoubt: end }),
    };
  });
  // "Fuel float 0820, opening 12,600,000" stands above what moved it.
  const first = movements.findIndex(({ is }) => is !== 'nothing');
  const read = new Set(lines.map(({ words }) => words));
  const isLeft = ({ words, narration, hasOwnDay, figures, lacksAmount }: RawLine, at: number) =>
    movements[at]?.is === 'nothing' &&
    hasOwnDay &&
    !above[at + 1] &&
    !ofAbove[at] &&
    (lacksAmount || figures.some(({ isInText }) => !isInText)) &&
    !mayTellBalance(narration) &&
    !saysSum(narration) &&
    !read.has(words);
  const moved = lines.reduce((sum, { movement }) => (movement.is === 'moved' ? sum + movement.amount : sum), 0);
  const texts = [...file.head, ...raw.map(({ words }) => words)];
  const proven = lines.filter(({ movement }) => movement.is === 'moved' && movement.by === 'balance').length;
  // Each line leads on from the balance before it.
  const isUnbroken = proven === lines.length && broken.size === 0 && proof.closing !== null;
  return {
    lines,
    left: raw.filter(isLeft).map(({ words }) => words),
    head: [...file.head, ...raw.slice(0, Math.max(0, first)).map(({ words }) => words)],
    proof: {
      ...proof,
      // One that stands alone, such as "Balance now", bears out nothing.
      hasBalances: proven > 0 || lines.some(({ balance }) => balance !== undefined),
      proven,
      lacksLines:
        lines.length > 0 &&
        (leadOn(file.head) ||
          (lines.every(({ movement }) => movement.is === 'moved') &&
            !reachesEnd(texts, moved, isUnbroken ? (proof.closing ?? 0) - moved : null))),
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
