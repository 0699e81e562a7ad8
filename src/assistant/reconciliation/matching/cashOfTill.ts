import { isTill } from '@/assistant/reading/names/till';
import { type BankReconDraft, type BankReconFinding, findingKey } from '@/assistant/reconciliation/reconciliationTypes';

/** "Cash deposit at agent 418220", "kutoa pesa, wakala 7781"; "wakala wa forodha" is somebody who was paid. */
const AT_AGENT =
  /^(?=.*\b(?:agent|wakala)\b(?!\s+wa\b))(?=.*\b(?:cash[ -]?(?:in|out)|deposit\w*|withdraw\w*|(?:ku|ume)?(?:toa|weka))\b)/i;

/** A till's cash lies in its box and on its telephone: what an agent has put from one into the other is booked nowhere. */
export function withinTill(finding: BankReconFinding, { accountLabel, said }: BankReconDraft): BankReconFinding {
  const { status, bankLine: line } = finding;
  const isMoved = status === 'unmatched_bank' && line && !line.truck && AT_AGENT.test(line.narration);
  return isMoved && isTill(accountLabel) && !said[findingKey(finding)]
    ? { ...finding, status: 'matched', note: '', isWithinTill: true }
    : finding;
}
