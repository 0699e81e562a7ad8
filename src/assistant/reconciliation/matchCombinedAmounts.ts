import { isBookedBankCharge } from './bankCharges';
import { mentionsCashWithdrawal } from './markPossibleWithdrawalParts';
import { bankLineAmount } from './matchStatement';
import { type CustomerIdFinder, daysSinceEpoch, groupBy, roundForCurrency } from './pairEntries';
import type { BankReconDraft, BankReconFinding } from './reconciliationTypes';

/** A line without an entry, or an entry without a line. */
interface Open {
  readonly finding: BankReconFinding;
  readonly day: number;
  readonly amount: number;
  readonly isCharge: boolean;
  readonly payer: string;
}

/** With more parts, some would add up to any amount. */
const MOST_PARTS = 10;
const LEAST_PARTS = 2;
/** Where to look for the parts: first only on the same day, then also on the days around it. */
const DAYS = [[0], [0, -1, 1]];

/** Finds the parts that add up to an amount, if there is only one way. */
function partsOf(sum: number, open: readonly Open[]): readonly Open[] {
  const all = open.reduce((each, { amount }) => each + amount, 0);
  if (open.length >= LEAST_PARTS && all === sum) return open;
  if (open.length > MOST_PARTS) return [];
  const found: (readonly Open[])[] = [];
  const add = (taken: readonly Open[], from: number, rest: number) => {
    if (rest === 0 && taken.length >= LEAST_PARTS) found.push(taken);
    for (const [offset, part] of open.slice(from).entries()) {
      if (Math.abs(part.amount) <= Math.abs(rest)) add([...taken, part], from + offset + 1, rest - part.amount);
    }
  };
  add([], 0, sum);
  const [only, another] = found;
  return only && !another ? only : [];
}

/** The fees of a day, or the payments of one customer, may be booked in one sum, and withdrawn cash item by item. */
function mayBePart(whole: Open, part: Open): boolean {
  const isOfSide = Math.sign(whole.amount) === Math.sign(part.amount);
  const isPaidOutOf = mentionsCashWithdrawal(whole.finding.bankLine?.narration ?? '') && !part.isCharge;
  const isOut = whole.isCharge ? part.isCharge : isPaidOutOf;
  const isOfKind = whole.amount > 0 ? whole.payer !== '' && whole.payer === part.payer : isOut;
  return isOfSide && isOfKind && Math.abs(part.amount) < Math.abs(whole.amount);
}

/** Matches one amount with several on the other side that add up to it. */
export function matchCombinedAmounts(
  findings: readonly BankReconFinding[],
  currency: BankReconDraft['currency'],
  payerIn: CustomerIdFinder,
): readonly BankReconFinding[] {
  const openIn = (side: 'bankLine' | 'systemLine') =>
    findings.flatMap((finding): Open | readonly Open[] => {
      const { status, bankLine, systemLine } = finding;
      const isOpen =
        side === 'bankLine' ? status === 'bank_charge' || status === 'unmatched_bank' : status === 'unmatched_system';
      const row = finding[side];
      if (!isOpen || !row) return [];
      const amount = roundForCurrency(bankLine ? bankLineAmount(bankLine) : (systemLine?.amount ?? 0), currency);
      const { date, narration } = row;
      const isCharge = isBookedBankCharge(narration) || systemLine?.category === 'bank_charge';
      return { finding, day: daysSinceEpoch(date), amount, isCharge, payer: amount > 0 ? payerIn(narration) : '' };
    });
  const matched = new Set<BankReconFinding>();
  const isLeft = ({ finding }: Open) => !matched.has(finding);
  const [atBank, inBooks] = [openIn('bankLine'), openIn('systemLine')];
  for (const [wholes, parts] of [
    [inBooks, atBank],
    [atBank, inBooks],
  ] as const) {
    const ofDay = groupBy(parts, ({ day }) => String(day));
    for (const whole of wholes.filter(isLeft)) {
      const near = (days: readonly number[]) =>
        days
          .flatMap((apart) => ofDay.get(String(whole.day + apart)) ?? [])
          .filter((part) => isLeft(part) && mayBePart(whole, part));
      const found = DAYS.map((days) => partsOf(whole.amount, near(days))).find(({ length }) => length > 0) ?? [];
      if (found.length > 0) for (const { finding } of [whole, ...found]) matched.add(finding);
    }
  }
  return findings.flatMap((finding) => {
    if (!matched.has(finding)) return finding;
    return finding.bankLine ? { ...finding, status: 'matched' as const, isDoubtful: false, note: '' } : [];
  });
}
