import { narratedSide } from '@/records/statements/narratedSide';

import { withSaidSide } from './lineFixes';
import { bankLineAmount } from './matchStatement';
import { pairEqual } from './pairEntries';
import type { BankReconDraft, BankReconLine, Ledger } from './reconciliationTypes';
import type { BankStatement } from './statementFile';
import { closingBalanceFromUpload } from './statementRows';

type Lines = readonly BankReconLine[];

/** What came in went out: the account was overdrawn, and nothing in the file said so. */
export function turnedRound(lines: Lines): Lines {
  return lines.map(({ balance, ...line }) => ({
    ...{ ...line, debit: line.credit, credit: line.debit },
    ...(balance !== undefined && { balance: -balance }),
  }));
}

const OWES = /\b(?:overdraft|overdrawn|o\/d|loan|mkopo)\b(?! (?:limit|interest|rate))/i;
const OWN_BOOKS = /\b(?:cash ?book|(?:general|bank) ledger|daftari)\b/i;

/** More of one side than this share of the other tell nothing. */
const CLEARLY = 3;
/** "Fuel deposit", alone among its lines, was paid to a station. */
const LEAST_VOICES = 2;

function sideByWords(lines: Lines): number {
  const voices = lines.map((line) => narratedSide(line.narration) * Math.sign(bankLineAmount(line)));
  const [agree, deny] = [1, -1].map((voice) => voices.filter((each) => each === voice).length);
  if (agree === undefined || deny === undefined || agree === deny) return 0;
  return Math.max(agree, deny) >= CLEARLY * Math.min(agree, deny) ? agree - deny : 0;
}

/**
 * Balances without signs rise alike with money that came in, and with a debt. The books tell which it was, by their
 * entries or their balance, or the words of the lines, or the head of the file. Nothing may: then an account has money,
 * unless the columns say that its debits raise the balance.
 */
export function readsRight(
  { lines, marks }: Pick<BankStatement, 'lines' | 'marks'>,
  { entries, closingBalance }: Ledger,
  currency: BankReconDraft['currency'],
): 'as it is' | 'turned' | 'open' {
  const countPairs = (each: Lines) =>
    pairEqual(each, entries, currency).findings.filter(({ systemLine }) => systemLine).length;
  const closing = closingBalanceFromUpload(lines) ?? 0;
  const head = marks.join(' ');
  const byWords = sideByWords(lines);
  const voices = [
    countPairs(lines) - countPairs(turnedRound(lines)),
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

/** Nobody knows which way the money went, but what one line moved tells all others. */
export function withSidesOpen(lines: Lines): Lines {
  return lines.map((line) => {
    const { debit, credit, balance, ...known } = line;
    if (line.unclear) return line;
    const size = debit + credit;
    const unclear = { size, words: line.narration, asRead: { side: credit > 0 ? 1 : -1, balance } } as const;
    return { ...known, debit: 0, credit: 0, unclear };
  });
}

/** All lines, once the user has said of one which way its money went. */
export function withSidesTold(lines: Lines, said: BankReconDraft['said']): Lines {
  const told = lines.flatMap((line) => {
    const amount = line.unclear?.asRead && bankLineAmount(withSaidSide(line, said[line.id]));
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
