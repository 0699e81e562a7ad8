import { formatWithCents } from '@/core/money/moneyText';
import { areDifferentPayments } from './areDifferentPayments';
import { bankLineAmount } from './matchStatement';
import type { BankReconFinding } from './reconciliationTypes';

/** Smaller entries may be anything else from the same day. */
const LEAST_PART = 0.5;

const CASH =
  /\b(?:cash|csh|atm|agent|wakala|teller|cheque|chq|withdraw\w*|wdl|w\/d|kutoa|umetoa|imetolewa kwa wakala)\b/i;

/** Entries that aren't paid from withdrawn cash. */
const APART = /charge|transfer|topup|order/;

export function mentionsCashWithdrawal(narration: string): boolean {
  return CASH.test(narration);
}

/**
 * Cash is taken out in one sum and may be booked item by item. So the user is asked whether other costs of the same day
 * are parts of a withdrawal.
 */
export function markPossibleWithdrawalParts(findings: readonly BankReconFinding[]): readonly BankReconFinding[] {
  const beside = findings.flatMap(({ status, systemLine }) =>
    status === 'unmatched_system' && systemLine ? systemLine : [],
  );
  return findings.map((finding) => {
    const { status, bankLine, isDoubtful } = finding;
    if (status !== 'unmatched_bank' || isDoubtful || !bankLine || bankLine.credit > 0) return finding;
    const size = bankLineAmount(bankLine);
    const isCash = mentionsCashWithdrawal(bankLine.narration);
    const parts = beside.filter(
      ({ date, amount, category, narration }) =>
        date === bankLine.date &&
        amount < 0 &&
        amount > size &&
        !APART.test(category) &&
        (isCash || !areDifferentPayments(bankLine.narration, narration)),
    );
    const sum = parts.reduce((all, { amount }) => all + amount, 0);
    const isMore = sum < size;
    if ((isMore && !isCash) || sum > size * LEAST_PART) return finding;
    const booked = parts.map(({ amount }) => formatWithCents(-amount)).join(' + ');
    const asked = isMore
      ? 'Zililipwa kwa pesa hii?'
      : `Je, pesa hii ni sehemu yake? Zitabaki ${formatWithCents(sum - size)}.`;
    const note = `${bankLine.narration.slice(0, 30)} ${formatWithCents(-size)}: siku hiyo vitabu vina ${booked}. ${asked}`;
    return { ...finding, isDoubtful: true, near: parts.map(({ narration }) => narration).join(' '), note };
  });
}
