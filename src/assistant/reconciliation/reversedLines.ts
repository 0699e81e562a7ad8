import { areDifferentPayments } from './areDifferentPayments';
import { daysSinceEpoch } from './pairEntries';
import type { BankReconFinding } from './reconciliationTypes';

const COMES_BACK =
  /\b(?:revers\w*|rev|refund\w*|return(?:s|ed)?|correct(?:ion|ed)|recall\w*|contra|marekebisho|rejected|bounced|unpaid|dishonou?red|cancell?ed|imerudi\w*|imerejeshwa|imefutwa|\w*rudishw\w+)\b/i;
const MOST_DAYS = 7;
/** Words that say why a payment came back. They don't describe the payment. */
const WHY =
  /\b(?:wrong|incorrect|invalid|closed|failed|duplicate|error|mismatch|benef\w*|accounts?|acc|numbers?|names?|details|insufficient|funds|original|due|to)\b/gi;

/**
 * Finds the payment that a reversal undoes: the same amount the other way, at most a week earlier, with a similar text.
 */
function undoneBy(back: BankReconFinding, findings: readonly BankReconFinding[]): BankReconFinding | undefined {
  const { bankLine: line } = back;
  if (!line) return undefined;
  const undoes = ({ bankLine: other }: BankReconFinding) => {
    if (!other || COMES_BACK.test(other.narration)) return false;
    const days = daysSinceEpoch(line.date) - daysSinceEpoch(other.date);
    const isOpposite =
      (line.debit > 0 && other.credit === line.debit) || (line.credit > 0 && other.debit === line.credit);
    const reason = line.narration.replace(COMES_BACK, ' ').replace(WHY, ' ');
    return isOpposite && days >= 0 && days <= MOST_DAYS && !areDifferentPayments(reason, other.narration);
  };
  // The payment may have been sent again on the same day, so the one before the reversal counts.
  return findings.slice(0, findings.indexOf(back)).findLast(undoes) ?? findings.findLast(undoes);
}

/** A payment and its reversal cancel each other out. If the books have neither, neither is posted. */
export function markReversedPayments(findings: readonly BankReconFinding[]): readonly BankReconFinding[] {
  const undone = new Set<BankReconFinding>();
  const lacking = findings.filter(
    ({ status, isDoubtful }) => (status === 'unmatched_bank' || status === 'bank_charge') && !isDoubtful,
  );
  for (const back of lacking) {
    if (!COMES_BACK.test(back.bankLine?.narration ?? '')) continue;
    const other = undoneBy(
      back,
      lacking.filter((each) => !undone.has(each)),
    );
    if (other) undone.add(other).add(back);
  }
  return findings.map((finding) =>
    undone.has(finding) ? { ...finding, status: 'matched', note: '', isUndone: true } : finding,
  );
}
