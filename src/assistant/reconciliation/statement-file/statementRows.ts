import type { BankReconLine } from '@/assistant/reconciliation/reconciliationTypes';
import { roundedToCents } from '@/core/money/amounts';
import type { ReadStatement, StatementLine } from '@/records/statements/statementLine';

export type Unnumbered = Omit<BankReconLine, 'number'>;

/**
 * A line of the file as it is held against the books. Its id says nothing of the amount: a clerk may tell which way the
 * money went, and what was said of the line holds.
 */
function lineOf(
  { row, day, narration, movement, words, title, endInDoubt }: StatementLine,
  amount: number,
): Unnumbered {
  return {
    id: `${day || 'row'}-${row}-${narration.slice(0, 24)}`,
    date: day,
    narration,
    words,
    debit: Math.max(0, -amount),
    credit: Math.max(0, amount),
    ...(title && { title }),
    ...(endInDoubt && { endInDoubt }),
    ...(movement.is === 'moved' && movement.by === 'balance' && { isProven: true as const }),
    ...(movement.is === 'open' && { unclear: { size: movement.size, words } }),
  };
}

/** What the charge of a payment is called. */
export const feeOfLine = (narration: string) => `Ada ya muamala ${narration}`.trim();

/** What was taken for a payment is a charge of its own in the books. */
function linesOf(line: StatementLine): readonly Unnumbered[] {
  const { movement, narration } = line;
  const { fee = 0 } = movement;
  const own = lineOf(line, movement.is === 'moved' ? roundedToCents(movement.amount + fee) : 0);
  // What may have moved nothing may have cost nothing.
  if (fee === 0 || (movement.is === 'open' && !movement.lacksSide)) return [own];
  const charge = { is: 'moved', amount: -fee, by: 'columns' } as const;
  return [own, lineOf({ ...line, movement: charge, narration: feeOfLine(narration) }, -fee)];
}

/** The line as it is when its money went this way. What the user has said of the amount counts as it is. */
export function onSide({ unclear, ...line }: BankReconLine, side: 'debit' | 'credit', said?: number): BankReconLine {
  return { ...line, debit: 0, credit: 0, [side]: said ?? unclear?.size ?? line.debit + line.credit };
}

/** For each line of the file, in its order. The newest has the balance of the account after it. */
export function reconLines({
  lines,
  proof: { closing, isNewestFirst },
}: ReadStatement): readonly (readonly Unnumbered[])[] {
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

/** After the last line and before the first one: of several accounts, the one that has just so much is meant. */
export function balancesAround(lines: readonly BankReconLine[]): readonly number[] {
  const closing = closingBalanceFromUpload(lines);
  const moved = lines.reduce((sum, { debit, credit }) => sum + credit - debit, 0);
  return closing === null ? [] : [closing, roundedToCents(closing - moved)];
}

/** What lines have cost may stand behind all of them: only the first one tells on which end the bank begins. */
export function byTime(lines: readonly BankReconLine[]): readonly BankReconLine[] {
  const placed = lines.toSorted((a, b) => a.number - b.number);
  const isNewestFirst = placed.some(({ date }) => date < (placed[0]?.date ?? ''));
  return (isNewestFirst ? placed.toReversed() : placed).toSorted((a, b) => a.date.localeCompare(b.date));
}

/** The lines in the order of time, with what the account had after each, where that is known. */
export function inOrderOfTime(
  lines: readonly BankReconLine[],
): readonly { readonly line: BankReconLine; readonly balance?: number }[] {
  let [, balance] = balancesAround(lines);
  return byTime(lines).map((line) => {
    if (balance === undefined) return { line };
    balance = roundedToCents(balance + line.credit - line.debit);
    return { line, balance };
  });
}

/** The least that the account has had after any line, and on which day; since when it was overdrawn, and until when. */
export function lowestBalance(lines: readonly BankReconLine[]) {
  const after = inOrderOfTime(lines).flatMap(({ line: { date }, balance }) =>
    balance === undefined ? [] : { balance, date },
  );
  const lowest = after.toSorted((a, b) => a.balance - b.balance)[0];
  if (!lowest) return null;
  const since = after.findIndex(({ balance }) => balance < 0);
  const until = after.slice(since).find(({ balance }) => balance >= 0)?.date;
  return { ...lowest, ...(since >= 0 && { since: after[since]?.date, until }) };
}
