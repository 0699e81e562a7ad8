import type { BankReconFinding, BankReconLine } from '@/assistant/reconciliation/reconciliationTypes';
import type { AccountCurrency } from '@/records/treasury/accountCurrency';
import { isChargeOfOthers } from './bankCharges';
import { bankLineAmount, chargeFinding } from './matchStatement';

/** How banks move money for others: nobody has such an amount moved by it. */
const SERVICE = /\b(?:tt|swift|tiss|rtgs|eft|telex|telegraphic)\b/i;
const MOST: Readonly<Record<AccountCurrency, number>> = { TZS: 60_000, USD: 60 };
const LEAST_TIMES = 20;

const numbersIn = (narration: string): readonly string[] => narration.match(/\b(?=[a-z]*\d)[a-z\d]{7,}\b/gi) ?? [];
const serviceIn = (narration: string) => SERVICE.exec(narration)?.[0].toLowerCase();

/** What the bank took for a payment of the same day: it went the same way or under the same number, and is a small part of it. */
function isFeeFor(fee: BankReconLine, payment: BankReconLine): boolean {
  const [taken, moved] = [fee, payment].map((line) => Math.abs(bankLineAmount(line)));
  const service = serviceIn(fee.narration);
  return (
    fee.date === payment.date &&
    (moved ?? 0) >= (taken ?? 0) * LEAST_TIMES &&
    ((service !== undefined && service === serviceIn(payment.narration)) ||
      numbersIn(fee.narration).some((number) => numbersIn(payment.narration).includes(number)))
  );
}

/** A charge without any word for it: what stands beside it tells. */
export function withFeesBeside(
  findings: readonly BankReconFinding[],
  currency: AccountCurrency,
): readonly BankReconFinding[] {
  const lines = findings.flatMap(({ bankLine }) => bankLine ?? []);
  return findings.map((finding) => {
    const { status, bankLine: line, isDoubtful } = finding;
    const mayBeFee =
      status === 'unmatched_bank' && !isDoubtful && line && line.debit > 0 && line.debit <= MOST[currency];
    return mayBeFee && !isChargeOfOthers(line.narration) && lines.some((each) => isFeeFor(line, each))
      ? chargeFinding(line, currency)
      : finding;
  });
}
