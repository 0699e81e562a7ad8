import { dayNumber } from './pairEntries';
import type { BankReconFinding } from './reconciliationTypes';
import { tellOfOthers } from './tellingWords';

const COMES_BACK =
  /\b(?:revers\w*|rev|refund\w*|return(?:s|ed)?|correct(?:ion|ed)|recall\w*|contra|marekebisho|rejected|bounced|unpaid|dishonou?red|cancell?ed|imerudi\w*|imerejeshwa|imefutwa|\w*rudishw\w+)\b/i;
const MOST_DAYS = 7;

/** What a line that comes back undoes: as much the other way, shortly before it, and of the same payment. */
function undoneBy(back: BankReconFinding, findings: readonly BankReconFinding[]): BankReconFinding | undefined {
  const { bankLine: line } = back;
  if (!line || !COMES_BACK.test(line.narration)) return undefined;
  return findings.findLast(({ bankLine: other }) => {
    if (!other || COMES_BACK.test(other.narration)) return false;
    const days = dayNumber(line.date) - dayNumber(other.date);
    const isOpposite =
      (line.debit > 0 && other.credit === line.debit) || (line.credit > 0 && other.debit === line.credit);
    return isOpposite && days >= 0 && days <= MOST_DAYS && !tellOfOthers(line.narration, other.narration);
  });
}

/** A payment and its reversal, both unknown to the books, leave the account as it was: neither is booked. */
export function withoutReversed(findings: readonly BankReconFinding[]): readonly BankReconFinding[] {
  const undone = new Set<BankReconFinding>();
  const lacking = findings.filter(({ status, isDoubtful }) => status === 'unmatched_bank' && !isDoubtful);
  for (const back of lacking) {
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
