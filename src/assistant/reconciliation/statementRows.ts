import { roundedToCents } from '@/core/money/amounts';
import type { ReadStatement, StatementLine } from '@/records/statements/statementLine';

import type { BankReconLine } from './reconciliationTypes';

/**
 * A line of the file as it is held against the books. Its id says nothing of the amount: a clerk may tell which way the
 * money went, and what was said of the line holds.
 */
function lineOf({ row, day, narration, movement, words }: StatementLine, amount: number): BankReconLine {
  return {
    id: `${day || 'row'}-${row}-${narration.slice(0, 24)}`,
    date: day,
    narration,
    debit: Math.max(0, -amount),
    credit: Math.max(0, amount),
    ...(movement.is === 'open' && { unclear: { size: movement.size, words } }),
  };
}

/** What was taken for a payment is a charge of its own in the books. */
function linesOf(line: StatementLine): readonly BankReconLine[] {
  const { movement, narration } = line;
  const { fee = 0 } = movement;
  const own = lineOf(line, movement.is === 'moved' ? roundedToCents(movement.amount + fee) : 0);
  // What may have moved nothing may have cost nothing.
  if (fee === 0 || (movement.is === 'open' && !movement.lacksSide)) return [own];
  const charge = { is: 'moved', amount: -fee, by: 'columns' } as const;
  return [own, lineOf({ ...line, movement: charge, narration: `Ada ya muamala ${narration}`.trim() }, -fee)];
}

/** The line as it is when its money went this way. What the user has said of the amount counts as it is. */
export function onSide({ unclear, ...line }: BankReconLine, side: 'debit' | 'credit', said?: number): BankReconLine {
  return { ...line, debit: 0, credit: 0, [side]: said ?? unclear?.size ?? line.debit + line.credit };
}

/** For each line of the file, in its order. The newest has the balance of the account after it. */
export function reconLines({
  lines,
  proof: { closing, isNewestFirst },
}: ReadStatement): readonly (readonly BankReconLine[])[] {
  const newest = isNewestFirst ? 0 : lines.length - 1;
  return lines.map((line, at) =>
    linesOf(line).map((each, part) =>
      at === newest && part === 0 && closing !== null ? { ...each, balance: closing } : each,
    ),
  );
}

/** The balance at the end of the statement; a file of several months has one for each. */
export function closingBalanceFromUpload(lines: readonly BankReconLine[]): number | null {
  const ends = lines.filter(({ balance }) => balance !== undefined);
  return (
    ends.reduce<BankReconLine | undefined>((last, line) => (last && last.date > line.date ? last : line), undefined)
      ?.balance ?? null
  );
}
