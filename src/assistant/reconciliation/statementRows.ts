import { roundToCents } from '@/core/money/amounts';
import type { ParsedStatement, ParsedStatementLine } from '@/records/statements/statementLine';

import type { BankReconLine } from './reconciliationTypes';

/** The id doesn't contain the amount. So what the user has said still counts when money in becomes money out. */
function lineOf({ row, day, narration, movement, text }: ParsedStatementLine, amount: number): BankReconLine {
  return {
    id: `${day || 'row'}-${row}-${narration.slice(0, 24)}`,
    date: day,
    narration,
    debit: Math.max(0, -amount),
    credit: Math.max(0, amount),
    ...(movement.is === 'open' && { unclear: { size: movement.size, words: text } }),
  };
}

/** A fee becomes a line of its own, because the books have it as a separate charge. */
function linesOf(line: ParsedStatementLine): readonly BankReconLine[] {
  const { movement, narration } = line;
  const { fee = 0 } = movement;
  const own = lineOf(line, movement.is === 'moved' ? roundToCents(movement.amount + fee) : 0);
  // If the payment may have moved no money, the same is true of its fee.
  if (fee === 0 || (movement.is === 'open' && !movement.lacksSide)) return [own];
  const charge = { is: 'moved', amount: -fee, by: 'columns' } as const;
  return [own, lineOf({ ...line, movement: charge, narration: `Ada ya muamala ${narration}`.trim() }, -fee)];
}

/** The line as money in or money out, with the user's amount if there is one. */
export function withDebitOrCredit(
  { unclear, ...line }: BankReconLine,
  side: 'debit' | 'credit',
  said?: number,
): BankReconLine {
  return { ...line, debit: 0, credit: 0, [side]: said ?? unclear?.size ?? line.debit + line.credit };
}

/** Each line of the file may give several. Only the newest one gets a balance. */
export function buildReconciliationLines({
  lines,
  proof: { closing, isNewestFirst },
}: ParsedStatement): readonly (readonly BankReconLine[])[] {
  const newest = isNewestFirst ? 0 : lines.length - 1;
  return lines.map((line, at) =>
    linesOf(line).map((each, part) =>
      at === newest && part === 0 && closing !== null ? { ...each, balance: closing } : each,
    ),
  );
}

/** A file with several months has a closing balance for each. The latest counts. */
export function closingBalanceFromUpload(lines: readonly BankReconLine[]): number | null {
  const ends = lines.filter(({ balance }) => balance !== undefined);
  return (
    ends.reduce<BankReconLine | undefined>((last, line) => (last && last.date > line.date ? last : line), undefined)
      ?.balance ?? null
  );
}
