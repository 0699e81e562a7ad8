import { readNarrationDirection } from '@/records/statements/readNarrationDirection';

import { withExplainedSide } from './lineFixes';
import { bankLineAmount } from './matchStatement';
import { pairEqualAmounts } from './pairEntries';
import type { BankReconDraft, BankReconLine, Ledger } from './reconciliationTypes';
import type { BankStatement } from './statementFile';
import { closingBalanceFromUpload } from './statementRows';

type Lines = readonly BankReconLine[];

/** Swaps money in and money out, for an overdrawn account. */
export function swapDebitAndCredit(lines: Lines): Lines {
  return lines.map(({ balance, ...line }) => ({
    ...{ ...line, debit: line.credit, credit: line.debit },
    ...(balance !== undefined && { balance: -balance }),
  }));
}

const OWES = /\b(?:overdraft|overdrawn|o\/d|loan|mkopo)\b(?! (?:limit|interest|rate))/i;
const OWN_BOOKS = /\b(?:cash ?book|(?:general|bank) ledger|daftari)\b/i;

/** The texts of the lines only decide if one answer has this many times as many lines as the other. */
const CLEARLY = 3;
/** With fewer lines, the words count less: a single "fuel deposit" may be money for a fuel station. */
const LEAST_VOICES = 2;

function sideByWords(lines: Lines): number {
  const voices = lines.map((line) => readNarrationDirection(line.narration) * Math.sign(bankLineAmount(line)));
  const [agree, deny] = [1, -1].map((voice) => voices.filter((each) => each === voice).length);
  if (agree === undefined || deny === undefined || agree === deny) return 0;
  return Math.max(agree, deny) >= CLEARLY * Math.min(agree, deny) ? agree - deny : 0;
}

/**
 * Balances without signs rise when money comes in, but also when a debt grows. The books, the lines' words or the
 * file's head may tell which it was. If not, the account isn't overdrawn, unless debits raise its balance. Then the
 * user is asked.
 */
export function detectStatementSides(
  { lines, marks }: Pick<BankStatement, 'lines' | 'marks'>,
  { entries, closingBalance }: Ledger,
  currency: BankReconDraft['currency'],
): 'as it is' | 'turned' | 'open' {
  const countPairs = (each: Lines) =>
    pairEqualAmounts(each, entries, currency).findings.filter(({ systemLine }) => systemLine).length;
  const closing = closingBalanceFromUpload(lines) ?? 0;
  const head = marks.join(' ');
  const byWords = sideByWords(lines);
  const voices = [
    countPairs(lines) - countPairs(swapDebitAndCredit(lines)),
    Math.abs(byWords) < LEAST_VOICES ? 0 : byWords,
    (closingBalance ?? 0) * closing,
    byWords,
    Number(OWES.test(head)) * -closing,
    Number(OWN_BOOKS.test(head)) * closing,
  ];
  const told = voices.find((voice) => voice !== 0) ?? 0;
  if (told === 0) return closing < 0 ? 'open' : 'as it is';
  return told > 0 ? 'as it is' : 'turned';
}

/**
 * The user has to say for one line whether its money came in or went out. `inferRemainingSides` then works out the
 * others.
 */
export function markSidesUnclear(lines: Lines): Lines {
  return lines.map((line) => {
    const { debit, credit, balance, ...known } = line;
    if (line.unclear) return line;
    const size = debit + credit;
    const unclear = { size, words: line.narration, asRead: { side: credit > 0 ? 1 : -1, balance } } as const;
    return { ...known, debit: 0, credit: 0, unclear };
  });
}

/** Once the user has said for one line whether its money came in or went out, all others follow. */
export function inferRemainingSides(lines: Lines, said: BankReconDraft['said']): Lines {
  const told = lines.flatMap((line) => {
    const amount = line.unclear?.asRead && bankLineAmount(withExplainedSide(line, said[line.id]));
    return amount ? Math.sign(amount) * (line.unclear?.asRead?.side ?? 0) : [];
  });
  const [turn] = told;
  if (turn === undefined) return lines;
  return lines.map((line) => {
    const { unclear, ...known } = line;
    if (!unclear?.asRead) return line;
    const { side, balance } = unclear.asRead;
    const amount = side * turn * unclear.size;
    return {
      ...{ ...known, debit: Math.max(0, -amount), credit: Math.max(0, amount) },
      ...(balance !== undefined && { balance: balance * turn }),
    };
  });
}
