import { findingAt } from '@/assistant/reconciliation/reconciliationReport';
import type { BankReconDraft, BankReconLine } from '@/assistant/reconciliation/reconciliationTypes';
import type { Fact } from '@/assistant/uploads/told/fact';

import { isRoughly, LEAST_AMOUNT } from '@/assistant/uploads/which-line/spokenLine';
import { fieldText } from '@/core/json/jsonRecord';
import { costKindIn } from '@/records/expenses/costKind';
import { truckPlatesMatch } from '@/records/trucks/plates';
import { spoken } from './lineWords';

const SHORTEST = 3;
const wordsOf = (text: string): readonly string[] => text.toLowerCase().match(/[\p{L}\d]+/gu) ?? [];
/** Banks cut names short, and people do, too. */
const isSame = (one: string, other: string) =>
  one === other || (Math.min(one.length, other.length) > SHORTEST && (one.startsWith(other) || other.startsWith(one)));

/** What the bank says of a line, and what it is taken for. */
function textOf(line: BankReconLine, draft: BankReconDraft): string {
  const { transfer, supplier, invoices = [], about } = findingAt(draft, line.number) ?? {};
  const known = [transfer?.label, supplier?.label, about, ...invoices.flatMap(({ party, number }) => [party, number])];
  return [spoken(line).words, line.title, ...known].filter(Boolean).join(' ');
}

const SAYS_LITTLE =
  /^(?:the|for|from|and|was|were|not|account|akaunti|acc|bank|benki|money|hela|pesa|cash|kwa|trf|to|in|out|of|wrong|ni|ya|za|wa|la|na)$/;

/** "Nuru ya Isaka" isn't Nuru of Tunduma: each word that was said of the name has to stand there. */
function namesParty(fact: Fact & { readonly is: 'party' }, said: readonly string[], own: readonly string[]): boolean {
  // A till's bank is called "Cash", as many a line is.
  const tells = (name: readonly string[]) => name.some((word) => !SAYS_LITTLE.test(word));
  return Object.values(fact.named).some(({ records }) =>
    records.some(({ names }) =>
      names.filter(tells).some((name) => {
        const typed = name.filter((word) => said.some((each) => isSame(word, each)));
        const needed = typed.length > 0 ? typed : name.slice(0, 1);
        return needed.every((word) => own.some((each) => isSame(word, each)));
      }),
    ),
  );
}

const ONLY_DAY = /^(?:(?:tar\p{L}*|siku|date|the)\.?\s*)?\d{1,2}(?:st|nd|rd|th)?$/iu;
const OF_MONEY: readonly unknown[] = [undefined, 'total'];

/** Does a line have already what a sentence says? Then that tells which line is meant. */
export function hasFact(fact: Fact, words: string, line: BankReconLine, draft: BankReconDraft): boolean {
  const { number, date, debit, credit } = line;
  const { truck } = spoken(line);
  const amount = debit || credit;
  const typed = words.slice(fact.from, fact.to);
  switch (fact.is) {
    case 'line':
      return fact.line === number;
    case 'day':
      // "Tar 28" is that of the statement's month, whenever it is read.
      return fact.day === date || (ONLY_DAY.test(typed) && Number(/\d+/.exec(typed)) === Number(date.slice(8)));
    case 'truck':
      return truckPlatesMatch(truck, fact.plate);
    case 'figure':
      return OF_MONEY.includes(fact.measure) && (fact.value === amount || isRoughly(typed, amount));
    case 'party':
      if (fact.named.account?.records.some(({ row }) => row.id === draft.accountId)) return true;
      return namesParty(fact, wordsOf(typed), wordsOf(textOf(line, draft)));
    case 'cost':
      return costKindIn(textOf(line, draft)) === fact.kind;
    default:
      return false;
  }
}

/** Smaller figures count something, or are a part of a plate. */
export const isMoney = (fact: Fact, { currency }: BankReconDraft) =>
  fact.is === 'figure' && OF_MONEY.includes(fact.measure) && (fact.value >= LEAST_AMOUNT || currency === 'USD');

/** "Makato", "frank", "swift": the lines that have a word of it, where not all have. */
export function linesByWords(words: string, lines: readonly BankReconLine[], draft: BankReconDraft) {
  const said = wordsOf(words).filter((word) => word.length >= SHORTEST && !/\d/.test(word) && !SAYS_LITTLE.test(word));
  const found = said.flatMap((word) => {
    const having = lines.filter((line) => wordsOf(textOf(line, draft)).some((own) => isSame(own, word)));
    return having.length > 0 && having.length < lines.length ? [having] : [];
  });
  return found.reduce<readonly BankReconLine[]>((left, having) => {
    const both = left.filter((line) => having.includes(line));
    return both.length > 0 ? both : left.length > 0 ? left : having;
  }, []);
}

/** "Ile 11,800 ya makato", of fees of 10,000 and 1,800 */
export const areSum = (fact: Fact, lines: readonly BankReconLine[]) =>
  fact.is === 'figure' &&
  lines.length > 1 &&
  Math.abs(lines.reduce((sum, { debit, credit }) => sum + debit - credit, 0)) === fact.value;

const FEE_OF = /^Ada ya muamala /;
/** What a payment has cost has its words, too: who names them means the payment. */
export const withoutOwnFees = (lines: readonly BankReconLine[]) =>
  lines.filter(
    ({ narration }) =>
      !FEE_OF.test(narration) || !lines.some((other) => other.narration === narration.replace(FEE_OF, '')),
  );

/** The number of a cheque that no figure of money is: "cheki 00712". */
export const chequeOf = (line: BankReconLine) => fieldText(spoken(line).number);
