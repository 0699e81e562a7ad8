import { withoutDenied } from '@/assistant/reading/left-out/withoutDenied';
import { type BankReconDraft, findingKey, isReconDraft } from '@/assistant/reconciliation/reconciliationTypes';
import type { AssistantSession } from '@/assistant/turn/session';
import type { EndedDraft } from '@/assistant/turn/turn';
import { fieldText } from '@/core/json/jsonRecord';

type Payments = Partial<Pick<AssistantSession, 'supplierTopupDraft' | 'invoicePaymentDraft'>>;

/** What the payment that was started from a line still has of it; null where there is none. */
function keptOfLine({ inHand = '', uploadedLines, said }: BankReconDraft, payments: Payments) {
  const { supplierTopupDraft: topup, invoicePaymentDraft: payment } = payments;
  const [line, fix] = [uploadedLines.find(({ id }) => id === inHand), said[inHand]];
  if (topup && line)
    return {
      isForSame: topup.supplierId === fix?.supplier?.id,
      isWhole: topup.amount === line.debit,
      isOfDay: topup.date === line.date,
    };
  if (payment && line)
    return {
      isForSame: payment.invoiceQuery === fix?.ref,
      isWhole: payment.typedAmount === line.credit || payment.typedAmount === payment.netOfVat,
      isOfDay: payment.paymentDate === line.date,
    };
  return null;
}

/** Its user may have changed it. Another order of the same kind, which took its place, has neither its sum nor its name. */
function isOfLine(draft: BankReconDraft, payments: Payments): boolean {
  const kept = keptOfLine(draft, payments);
  return kept !== null && (kept.isWhole || kept.isForSame);
}

/** "Ni QT-0285 sio 0355", said of the payment of a line, is said of that line. */
function withPaymentTold(draft: BankReconDraft, payments: Payments): BankReconDraft {
  const { inHand = '', said } = draft;
  const { supplierTopupDraft: topup, invoicePaymentDraft: payment } = payments;
  const fix = said[inHand];
  if (!fix || !keptOfLine(draft, payments)?.isWhole) return draft;
  const [id, label] = [fieldText(topup?.supplierId), fieldText(topup?.supplierLabel)];
  const told = topup
    ? { supplier: id ? { ...fix.supplier, id, label } : fix.supplier }
    : { ref: fieldText(payment?.invoiceQuery) };
  return { ...draft, said: { ...said, [inHand]: { ...fix, ...told } } };
}

/** The line whose payment was started waits with all others, as its user has explained it. */
function withLineExplained(draft: BankReconDraft): BankReconDraft {
  const { inHand, said, before, findings } = draft;
  const fix = inHand && said[inHand];
  if (!fix || !before) return { ...draft, inHand: undefined, before: undefined };
  return {
    ...draft,
    findings: findings.map((finding) => (findingKey(finding) === inHand ? before : finding)),
    said: { ...said, [inHand]: { ...fix, kind: 'pays' } },
    ...{ inHand: undefined, before: undefined },
  };
}

/** Its user wants no such payment: the line is as if nothing had been said of it. */
function withLineBack(draft: BankReconDraft): BankReconDraft {
  const { inHand, before, findings } = draft;
  const said = Object.fromEntries(Object.entries(draft.said).filter(([key]) => key !== inHand));
  const restored = findings.map((finding) => (before && findingKey(finding) === inHand ? before : finding));
  const uploadedLines = draft.uploadedLines.map((line) => (line.id === inHand ? (before?.bankLine ?? line) : line));
  return { ...draft, uploadedLines, findings: restored, said, inHand: undefined, before: undefined };
}

/** "Wrong invoice, it's QT-0285 not 0355": who denies what a line's payment is for speaks of that, and of no other line. */
export function correctsPayment(
  words: string,
  { bankReconDraft: draft, invoicePaymentDraft }: AssistantSession,
): boolean {
  const [digits] = /\d+$/.exec(fieldText(invoicePaymentDraft?.invoiceQuery)) ?? [];
  if (!isReconDraft(draft) || !draft.inHand || !digits) return false;
  const number = new RegExp(String.raw`(?<!\d)${digits}(?!\d)`);
  return number.test(words) && !number.test(withoutDenied(words));
}

/** The statement as it stands: another order may have taken the place of a line's payment. */
export function draftIn(session: AssistantSession): BankReconDraft | null {
  const draft = isReconDraft(session.bankReconDraft) ? session.bankReconDraft : null;
  if (!draft?.inHand) return draft;
  return isOfLine(draft, session) ? withPaymentTold(draft, session) : withLineExplained(draft);
}

/** The same once a payment or another order has ended. */
export function draftAfter({ slot, draft: ended, outcome }: EndedDraft, session: AssistantSession) {
  const draft = isReconDraft(session.bankReconDraft) ? session.bankReconDraft : null;
  if (!draft?.inHand) return draft;
  if (!isOfLine(draft, { [slot]: ended })) return draftIn(session);
  return outcome === 'booked' ? { ...draft, inHand: undefined, before: undefined } : withLineBack(draft);
}

/** Whoever orders all lines to be posted means the one, too, whose payment waits for a yes of its own. */
export function withHandOpen(draft: BankReconDraft, session: AssistantSession): AssistantSession {
  const kept = keptOfLine(draft, session);
  if (!kept?.isWhole || !kept.isOfDay) return { ...session, bankReconDraft: draft };
  return {
    ...session,
    ...{ supplierTopupDraft: null, invoicePaymentDraft: null },
    bankReconDraft: withLineExplained(withPaymentTold(draft, session)),
  };
}
