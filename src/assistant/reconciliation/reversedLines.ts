import { dayNumber } from './pairEntries';
import type { BankReconFinding } from './reconciliationTypes';
import { tellOfOthers } from './tellingWords';

const COMES_BACK =
  /\b(?:revers\w*|rev|rvr?sl|refund\w*|return(?:s|ed)?|rtn|rtd|retd|rtrn|recredit\w*|correct(?:ion|ed)|recall\w*|contra|marekebisho|rejected|bounced|unpaid|dishonou?red|cancell?ed|imerudi\w*|imerejeshwa|imefutwa|\w*rudishw\w+)\b/i;
const MOST_DAYS = 7;
/** Why it came back says nothing of what it was. */
const WHY =
  /\b(?:wrong|incorrect|invalid|closed|failed|duplicated?|double|twice|posted|entry|error|mismatch|benef\w*|accounts?|acc|numbers?|names?|details|insufficient|funds|original|due|to)\b/gi;

/** Of a cheque or a transfer: money comes back under the number with which it went. */
const numbersIn = (narration: string): readonly string[] => narration.match(/\b(?!20\d\d\b)\d{4,}/g) ?? [];

const haveNumber = (back: string, other: string) => numbersIn(back).some((number) => numbersIn(other).includes(number));

/** The id of the supplier whom a text names. */
type PayeeIn = (text: string) => string;

const areOne = (back: string, other: string) =>
  haveNumber(back, other) || !tellOfOthers(back.replace(new RegExp(COMES_BACK, 'gi'), ' ').replace(WHY, ' '), other);

/** What a line that comes back undoes: as much the other way, shortly before it, and of the same payment. */
function undoneBy(
  back: BankReconFinding,
  findings: readonly BankReconFinding[],
  payeeIn: PayeeIn,
): BankReconFinding | undefined {
  const { bankLine: line } = back;
  if (!line) return undefined;
  const isCalledSo = COMES_BACK.test(line.narration);
  // No supplier pays the company: from them only its own money comes, whatever the bank calls it.
  const payee = !isCalledSo && line.credit > 0 ? payeeIn(line.narration) : '';
  if (!isCalledSo && !payee) return undefined;
  const undoes = ({ bankLine: other }: BankReconFinding) => {
    if (!other || COMES_BACK.test(other.narration)) return false;
    const days = dayNumber(line.date) - dayNumber(other.date);
    const isOpposite =
      (line.debit > 0 && other.credit === line.debit) || (line.credit > 0 && other.debit === line.credit);
    if (!isOpposite || days < 0 || days > MOST_DAYS) return false;
    return isCalledSo ? areOne(line.narration, other.narration) : payeeIn(other.narration) === payee;
  };
  const numbered = findings.findLast(
    (each) => undoes(each) && haveNumber(line.narration, each.bankLine?.narration ?? ''),
  );
  // It may have been sent again on the same day.
  if (numbered) return numbered;
  return findings.slice(0, findings.indexOf(back)).findLast(undoes) ?? findings.findLast(undoes);
}

/** A payment and its reversal, both unknown to the books, leave the account as it was: neither is booked. */
export function withoutReversed(findings: readonly BankReconFinding[], payeeIn: PayeeIn): readonly BankReconFinding[] {
  const undone = new Set<BankReconFinding>();
  const lacking = findings.filter(
    ({ status, isDoubtful }) => (status === 'unmatched_bank' || status === 'bank_charge') && !isDoubtful,
  );
  for (const back of lacking) {
    const other = undoneBy(
      back,
      lacking.filter((each) => !undone.has(each)),
      payeeIn,
    );
    if (other) undone.add(other).add(back);
  }
  return findings.map((finding) =>
    undone.has(finding) ? { ...finding, status: 'matched', note: '', isUndone: true } : finding,
  );
}
