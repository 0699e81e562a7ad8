import type { AssistantSession } from '../turn/session';
import { type BankReconDraft, findingKey } from './reconciliationTypes';

/** Nothing else was said of the payment that was started from a line. */
function isAsStarted({ inHand, uploadedLines }: BankReconDraft, session: AssistantSession): boolean {
  const { supplierTopupDraft: topup, invoicePaymentDraft: payment } = session;
  const line = uploadedLines.find(({ id }) => id === inHand);
  if (!line) return false;
  if (topup) return topup.amount === line.debit && topup.date === line.date;
  const isWhole = payment?.typedAmount === line.credit || payment?.typedAmount === payment?.netOfVat;
  return isWhole && payment?.paymentDate === line.date;
}

/** Whoever orders all lines to be posted means the one, too, whose payment waits for a yes of its own. */
export function withHandOpen(draft: BankReconDraft, session: AssistantSession): AssistantSession {
  const { inHand, said, before } = draft;
  const fix = inHand && said[inHand];
  if (!fix || !before || !isAsStarted(draft, session)) return { ...session, bankReconDraft: draft };
  const findings = draft.findings.map((finding) => (findingKey(finding) === inHand ? before : finding));
  const told = { ...said, [inHand]: { ...fix, kind: 'pays' as const } };
  return {
    ...session,
    ...{ supplierTopupDraft: null, invoicePaymentDraft: null },
    bankReconDraft: { ...draft, findings, said: told, inHand: undefined, before: undefined },
  };
}
