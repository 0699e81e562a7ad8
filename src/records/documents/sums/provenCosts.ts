import { readStatementText } from '@/records/statements/readStatementRows';
import type { ReadStatement, StatementLine } from '@/records/statements/statementLine';

/** What a running balance proves of the rows of a supplier's statement. */
export interface ProvenCosts {
  /** Below 0 for what was paid or taken back, and without its fee. Null: the balance doesn't tell of this row. */
  amountAt(row: number): number | null;
  /** What was taken for it, beside its amount. */
  feeAt(row: number): number;
  /** The balances beside it tell of another amount. */
  disproves(row: number): boolean;
  /** Nothing was owed more or less by it: a sum, or a balance. */
  movedNothing(row: number): boolean;
  /** Money that somebody was given is all gone with it: the last cost, or what was handed back. */
  settles(row: number): boolean;
  /** Money that was there before, or came later, has paid for it: else its debt would still be there. */
  isTakenOff(row: number): boolean;
  /** What was there before it, and after it. */
  balancesAt(row: number): readonly number[];
}

/** "Available limit" falls with what is owed. */
const IS_LENT = /\blimit\b/i;

/** 1 where the balance rises with what came in; a debt may be printed without its minus. */
function directionOf(lines: readonly StatementLine[]): number {
  const directions = lines.slice(1).map((line, at) => {
    const change = (line.balance ?? 0) - (lines[at]?.balance ?? 0);
    return line.movement.is === 'moved' ? Math.sign(line.movement.amount * change) : 0;
  });
  return directions.find((direction) => direction !== 0) ?? 1;
}

/** Before the first line there was nothing: its balance is what it moved. */
function openedWith(lines: readonly StatementLine[]): number | null {
  const [{ movement, balance = 0 } = { movement: null }] = lines;
  if (movement?.is !== 'open' || movement.size !== Math.abs(balance)) return null;
  return balance * directionOf(lines);
}

/**
 * Null where the balances don't bear out most lines. Fuel raises what is owed, or lowers what was paid ahead: `isCost`
 * names rows that are surely costs, such as those with a truck. Without any, most lines are costs: few are payments, or
 * cash to spend.
 */
export function provenCosts(
  { lines, proof, head }: ReadStatement,
  isCost: (row: number) => boolean,
): ProvenCosts | null {
  if (!proof.hasBalances || proof.proven < 2 || proof.proven * 3 < lines.length * 2) return null;
  const inOrder = proof.isNewestFirst ? lines.toReversed() : lines;
  const opening = openedWith(inOrder);
  /** "Road tax" means money out to a bank, and may be the first thing that a seller charges. */
  const isGuessed = ({ row, movement }: StatementLine) =>
    movement.is === 'moved' && movement.by === 'words' && isCost(row);
  const moves = new Map(
    lines.map((line) => [
      line.row,
      line.movement.is === 'moved' && !isGuessed(line)
        ? line.movement.amount + (line.movement.fee ?? 0)
        : line === inOrder[0]
          ? opening
          : null,
    ]),
  );
  const fees = new Map(lines.map(({ row, movement }) => [row, movement.is === 'moved' ? (movement.fee ?? 0) : 0]));
  const votesOf = (rows: readonly number[]) => rows.reduce((sum, row) => sum + Math.sign(moves.get(row) ?? 0), 0);
  const rows = [...moves.keys()];
  const sign = (votesOf(rows.filter(isCost)) || votesOf(rows)) < 0 ? -1 : 1;
  const newest = proof.isNewestFirst ? lines[0] : lines.at(-1);
  const isLent = head.some((text) => IS_LENT.test(text));
  /** How the balance changes with a cost */
  const withCost = sign * directionOf(inOrder);
  /** The last line after which nothing was owed: whatever was owed above it had been paid by then. */
  const settled = inOrder.findLastIndex(({ balance = withCost }) => balance * withCost <= 0);
  const isSettled = new Set(inOrder.slice(0, settled + 1).map(({ row }) => row));
  const balancesOf = new Map(
    inOrder.map(({ row, balance = 0 }, at) => {
      const before = inOrder[at - 1]?.balance ?? balance - (moves.get(row) ?? 0) * directionOf(inOrder);
      return [row, [before, balance]];
    }),
  );
  const disproved = new Set(proof.breaks.map((at) => lines[at]?.row));
  return {
    disproves: (row) => disproved.has(row),
    amountAt: (row) => (moves.get(row) ?? 0) * sign || null,
    feeAt: (row) => fees.get(row) ?? 0,
    movedNothing: (row) => !moves.has(row),
    settles: (row) => row === newest?.row && newest.balance === 0 && sign < 0,
    isTakenOff: (row) => !isLent && (moves.get(row) ?? sign) * sign > 0 && isSettled.has(row),
    balancesAt: (row) => balancesOf.get(row) ?? [],
  };
}

/** The same of the lines of a text. */
export function provenCostsInText(printed: readonly string[], isCost: (row: number) => boolean): ProvenCosts | null {
  const texts = printed.map((text) => text.replace(/\s+/g, ' ').trim());
  const read = readStatementText(texts);
  // A statement counts its lines from the first one with a day.
  const known = read.lines.find(({ words }) => texts.includes(words));
  const above = known ? texts.indexOf(known.words) - known.row : 0;
  const lines = read.lines.map((line) => ({ ...line, row: line.row + above }));
  return provenCosts({ ...read, lines }, isCost);
}
