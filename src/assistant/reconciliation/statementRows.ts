import type { ReadStatement, StatementLine } from '@/records/statements/statementLine';

import type { BankReconLine } from './reconciliationTypes';

/**
 * A line of the file as it is held against the books. Its id says nothing of the amount: a clerk may tell which way the
 * money went, and what was said of the line holds.
 */
function lineOf({ row, day, narration, movement, words }: StatementLine): BankReconLine {
  const amount = movement.is === 'moved' ? movement.amount : 0;
  return {
    id: `${day || 'row'}-${row}-${narration.slice(0, 24)}`,
    date: day,
    narration,
    debit: Math.max(0, -amount),
    credit: Math.max(0, amount),
    ...(movement.is === 'open' && { unclear: { size: movement.size, words }, fee: movement.fee }),
  };
}

/** The line as it is when its money went this way. What the user has said of the amount counts as it is. */
export function onSide(line: BankReconLine, side: 'debit' | 'credit', said?: number): BankReconLine {
  const { unclear, fee = 0, ...known } = line;
  const size = unclear?.size ?? (line.debit > 0 ? line.debit - fee : line.credit + fee);
  const amount = said ?? (side === 'debit' ? size + fee : size - fee);
  return { ...known, debit: 0, credit: 0, [side]: amount, ...(fee > 0 && said === undefined && { fee }) };
}

/** In the order of the file. The newest line has the balance of the account after it. */
export function reconLines({ lines, proof }: ReadStatement): readonly BankReconLine[] {
  const newest = proof.isNewestFirst ? 0 : lines.length - 1;
  return lines.map((line, at) =>
    at === newest && proof.closing !== null ? { ...lineOf(line), balance: proof.closing } : lineOf(line),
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
