/*
 * Runs the reconciliation over 200 made-up months, to check that posting what it proposes leaves
 * one entry for each bank line. Each month is matched with its incomplete books, the proposed
 * postings are turned into entries, and the enlarged books are matched again, which must propose
 * nothing more. Then the duplicates found in that second run are deleted, and the amounts left are
 * counted against those of the statement.
 */
import { findDuplicates } from './cleanDuplicates';
import { withExplanations } from './lineFixes';
import { planCharges, planDepositsAndWithdrawals } from './postingPlans';
import { matchWithBooks } from './reconciliationRun';
import type { BankReconDraft, BankReconLine, BankReconSystemLine } from './reconciliationTypes';

/** Random numbers, always the same for the same seed. */
function dice(seed: number) {
  let state = seed * 7919 + 17;
  return (sides: number) => {
    // The product stays far below 2^53, so the remainder is exact. The modulus is prime and the
    // seeds used here start between 0 and it, so the state never becomes 0, where it would stay.
    state = (state * 48271) % 2147483647;
    return state % sides;
  };
}

const day = (number: number) => `2026-03-${String(number).padStart(2, '0')}`;

interface Entry extends BankReconSystemLine {
  readonly isExtra?: boolean;
}

/** A made-up month. Some lines are booked late, twice or not at all. */
function month(seed: number) {
  const roll = dice(seed);
  const lines: BankReconLine[] = [];
  const books: Entry[] = [];
  const add = (date: number, narration: string, debit: number, credit = 0) => {
    const id = `line-${lines.length}`;
    lines.push({ id, date: day(date), narration, debit, credit });
    // Of ten outcomes, 0 and 1 leave the line unbooked, 2 may book it a day late and 9 may book it
    // twice. With 2, a line of 6 March is booked on 7 March, but one of 7 March on its own day.
    const fate = roll(10);
    if (fate < 2) return;
    // Never on two days in a row, because a late entry looks like the next day's own.
    const isLate = fate === 2 && date % 5 === 1;
    // The suffix gives a second entry its own id, because the deletion at the end goes by id.
    const entry = (suffix: string): Entry => ({
      id: `entry-${id}${suffix}`,
      reference: '',
      date: day(isLate ? date + 1 : date),
      narration: debit > 0 ? `BANK CHARGES — ${narration}` : narration,
      amount: credit - debit,
      category: debit > 0 ? 'withdraw' : 'deposit',
    });
    books.push(entry(''));
    // Near the ends of a statement, a second entry may belong to a day outside it.
    if (fate === 9 && date > 3 && date < 28) books.push({ ...entry('-again'), isExtra: true });
  };
  for (let date = 1; date <= 30; date += 1) {
    add(date, 'LEDGER FEE', 1000);
    // A second real fee with the same date, words and amount, so equal entries alone don't prove a
    // duplicate.
    if (roll(4) === 0) add(date, 'LEDGER FEE', 1000);
    if (roll(3) === 0) add(date, 'IB FT FROM KOPEL TO HARBO', 0, 1000 * (1 + roll(900)));
    if (roll(3) === 0) add(date, 'CASH CHEQUE', 50_000 + 500 * roll(900));
  }
  return { lines, books };
}

function draftOf(uploadedLines: readonly BankReconLine[], books: readonly Entry[]): BankReconDraft {
  const draft = {
    accountId: 'account',
    accountLabel: 'CRDB',
    currency: 'TZS',
    fileName: 'march.xlsx',
    readOn: '2026-04-02',
    uploadedLines,
    said: {},
    awaitingConfirmation: true,
  } as const;
  return { ...draft, findings: withExplanations(matchWithBooks(draft, books), {}) };
}

function toPost({ findings }: BankReconDraft) {
  return [
    ...planCharges(findings, 'TZS').postings,
    ...planDepositsAndWithdrawals(findings, [], 'sync', 'TZS').postings,
  ];
}

const perAmount = (amounts: readonly number[]) => {
  const counts: Record<string, number> = {};
  for (const amount of amounts) counts[amount] = (counts[amount] ?? 0) + 1;
  return counts;
};

test('whatever the month was like, in the end each line has one entry', () => {
  for (let seed = 1; seed <= 200; seed += 1) {
    const { lines, books } = month(seed);
    const posted = toPost(draftOf(lines, books)).map(
      ({ amount, date, list, notes }, index): Entry => ({
        id: `posted-${index}`,
        reference: '',
        date,
        narration: notes,
        amount: list === '/cash-deposit' ? amount : -amount,
        category: '',
      }),
    );
    const after = [...books, ...posted];
    const again = draftOf(lines, after);
    // The seed is on both sides so that a failure names its month.
    expect([seed, toPost(again)]).toEqual([seed, []]);

    const entries = (sign: number) =>
      after
        .filter(({ amount }) => Math.sign(amount) === sign)
        .map(({ id, date, amount, narration }, index) => ({
          ...{ id, date, notes: narration, amount: Math.abs(amount) },
          ...{ accountId: 'account', createdAt: index },
        }));
    const deleted = [
      ...findDuplicates('/cash-deposit', entries(1), again).entries,
      ...findDuplicates('/cash-withdraw', entries(-1), again).entries,
    ].map(({ id }) => id);
    const left = after.filter(({ id }) => !deleted.includes(id));
    // Dates aren't compared, so a late entry still counts for its line. The keys keep their sign,
    // so a fee of 1,000 is counted apart from a deposit of 1,000.
    expect([seed, perAmount(left.map(({ amount }) => amount))]).toEqual([
      seed,
      perAmount(lines.map(({ debit, credit }) => credit - debit)),
    ]);
  }
});
