import { isBillPaid, paysBill } from '@/assistant/money/booking/officeBills';
import { billsAround } from '@/assistant/money/booking/readPayments';
import { type BankReconDraft, type BankReconFinding, findingKey } from '@/assistant/reconciliation/reconciliationTypes';
import { formatWithCents } from '@/core/money/moneyText';
import { isTruckCost } from './namedPayments';

/** A withdrawal of which nobody knows more than what it was for. */
export const isPlainWithdrawal = (finding: BankReconFinding) =>
  finding.status === 'unmatched_bank' &&
  !finding.isDoubtful &&
  (finding.bankLine?.debit ?? 0) > 0 &&
  !isTruckCost(finding);

/**
 * What the office pays each month has its bill: the line pays it, where it is open. One that is paid may be this very payment, and only a
 * person knows.
 */
export async function withBillsOfOffice(
  findings: readonly BankReconFinding[],
  { accountId, currency, said }: BankReconDraft,
  token: string,
): Promise<readonly BankReconFinding[]> {
  const days = findings.flatMap((finding) => (isPlainWithdrawal(finding) ? (finding.bankLine?.date ?? []) : []));
  const open = currency === 'TZS' && days.length > 0 ? [...(await billsAround(token, days).catch(() => []))] : [];
  return findings.map((finding) => {
    const { bankLine: line, about } = finding;
    if (!line || !isPlainWithdrawal(finding)) return finding;
    const words = [about, line.narration].filter(Boolean).join(' ');
    const payment = { accountId, day: line.date, amount: line.debit, words, owner: line.truck };
    const at = open.findIndex((bill) => paysBill(payment, bill));
    const [bill] = at < 0 ? [] : open.splice(at, 1);
    if (!bill) return finding;
    if (!isBillPaid(bill))
      return { ...finding, bill, note: `Bili ya ${bill.name}, ${bill.month} — ${formatWithCents(line.debit)}` };
    if (said[findingKey(finding)]) return finding;
    const paidOn = bill.history.at(-1)?.paidOn ?? bill.month;
    const note = `${line.narration.slice(0, 40)} — ni malipo yale ya bili ya ${bill.name} (${paidOn}), au mengine?`;
    return { ...finding, isDoubtful: true, near: bill.name, note };
  });
}
