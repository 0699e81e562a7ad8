import { type Due, duesPaid, mayPayDue } from '@/assistant/money/booking/dues';
import type { Payment } from '@/assistant/money/booking/paymentsInBooks';
import { duesAround } from '@/assistant/money/booking/readDues';
import { type BankReconDraft, type BankReconFinding, findingKey } from '@/assistant/reconciliation/reconciliationTypes';
import { formatWithCents } from '@/core/money/moneyText';
import { capitalized } from '@/core/text/codeWords';
import { isTruckCost } from './namedPayments';

/** Money that went out, and that the books lack, whether anybody knows more of it or not. */
const hasLeft = ({ status, bankLine, systemLine, isUndone }: BankReconFinding) =>
  status === 'unmatched_bank' && (bankLine?.debit ?? 0) > 0 && !systemLine && !isUndone;

/** What was found for it already is no bill, salary or request. */
const isSettled = (finding: BankReconFinding) =>
  (finding.supplier ?? finding.transfer) !== undefined || finding.asksRate === true || isTruckCost(finding);

function withDue(finding: BankReconFinding, due: Due, isExplained: boolean): BankReconFinding {
  const { debit = 0, narration = '' } = finding.bankLine ?? {};
  const { title, since, name, paidOn, list } = due;
  if (list) {
    if (!finding.isDoubtful) return { ...finding, staysOpen: list };
    // Whoever is owed just this was paid that.
    const note = `${name} — ${narration.slice(0, 40)} ${formatWithCents(debit)}`;
    return { ...finding, isDoubtful: false, near: undefined, about: finding.about ?? name, note, staysOpen: list };
  }
  if (!paidOn) {
    const note = `${capitalized(title)}, ${since} — ${formatWithCents(debit)}`;
    return { ...finding, isDoubtful: false, near: undefined, bill: due, note };
  }
  if (isExplained) return finding;
  const note = `${narration.slice(0, 40)} — ni malipo yale ya ${title} (${paidOn}), au mengine?`;
  return { ...finding, isDoubtful: true, near: name, note };
}

/**
 * What the books have as due is paid by the line, where it can be. What is paid elsewhere stays open there, and its user hears of it
 * before the yes. One that is paid may be this very payment, and only a person knows.
 */
export async function withDues(
  findings: readonly BankReconFinding[],
  { accountId, currency, said }: BankReconDraft,
  token: string,
): Promise<readonly BankReconFinding[]> {
  const left = findings.filter(hasLeft);
  if (currency !== 'TZS' || left.length === 0) return findings;
  const dues = await duesAround(
    token,
    left.flatMap(({ bankLine }) => bankLine?.date ?? []),
  );
  const paymentOf = ({ bankLine: line, about }: BankReconFinding): Payment => {
    const words = [about, line?.narration].filter(Boolean).join(' ');
    return { accountId, day: line?.date ?? '', amount: line?.debit ?? 0, words, owner: line?.truck };
  };
  const paid = duesPaid(
    findings.map((finding) => (hasLeft(finding) && finding.near !== 'ombi' ? paymentOf(finding) : null)),
    dues,
  );
  const open = dues.filter((due) => !paid.includes(due));
  return findings.map((finding, at) => {
    const due = paid[at];
    // Money that reaches a supplier leaves the request for it open.
    if (isSettled(finding)) return due?.list ? { ...finding, staysOpen: due.list } : finding;
    if (due) return withDue(finding, due, said[findingKey(finding)] !== undefined);
    const mayPay = hasLeft(finding) && !finding.isDoubtful ? mayPayDue(paymentOf(finding), open) : undefined;
    return mayPay ? { ...finding, mayPay } : finding;
  });
}
