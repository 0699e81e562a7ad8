/*
 * Applies what a user says of one bank statement line to a reconciliation draft, and brings back a
 * line that was left out. A fix goes through a fixed order: find the open finding, see whether the
 * remark changes anything, join it with what was said before, settle the side of the money, then
 * explain the finding. The words are kept in `said` under the finding's key, and an ignored
 * finding also goes to `leftOut`, from which it can be restored. Where nothing can be done, the
 * draft comes back with a message that tells why.
 */
import { isTruckCost } from '@/assistant/reconciliation/booked-as/namedPayments';
import { reconcileBankStatement } from '@/assistant/reconciliation/matching/matchStatement';
import { findingAt, lineText, reviewableFindings } from '@/assistant/reconciliation/reconciliationReport';
import {
  type BankReconDraft,
  type BankReconFinding,
  type BankReconLine,
  type BankReconLineFix,
  findingKey,
} from '@/assistant/reconciliation/reconciliationTypes';
import { formatWithCents } from '@/core/money/moneyText';
import type { AccountCurrency } from '@/records/treasury/accountCurrency';
import { explained, fixNote, staysPayment, withEarlier, withSaid, withSaidSide } from './explainedLines';

export interface AppliedFix {
  readonly draft: BankReconDraft;
  readonly message: string;
  /** The line as it was; none when the fix changes nothing. */
  readonly finding?: BankReconFinding;
}

/** The line as whoever has read the statement knows it. */
export function briefly({ number, narration, debit, credit, unclear }: BankReconLine): string {
  const size = debit || credit || unclear?.size || 0;
  return `Mstari ${number} (${narration.slice(0, 40)} · ${formatWithCents(size)})`;
}

/** What went out and came back, or the other way round: the day and the words of the other line tell what happened. */
function whatUndid(line: BankReconLine, { uploadedLines, undone = [] }: BankReconDraft): string {
  // Sides are compared crosswise: a line with debit 50,000 and credit 0 is undone by one with
  // debit 0 and credit 50,000, and only lines listed in `undone` count.
  const opposite = uploadedLines.filter(
    ({ id, debit, credit }) => undone.includes(id) && debit === line.credit && credit === line.debit,
  );
  const [other, another] = opposite;
  // With two candidates of the same size nothing tells which one belongs to this line, so neither
  // is named.
  if (!other || another) return 'unafutana na mwingine, kwa hiyo hauwekwi.';
  const came = other.credit > 0 ? 'iliingia' : 'ilitoka';
  return `unafutana na mstari ${other.number}: pesa ${came} ${other.date}, "${other.narration}". Hauwekwi.`;
}

/** Why nothing needs to be said of a line. */
export function whySettled(draft: BankReconDraft, number: number): string {
  const { uploadedLines, undone, leftOut, bookedAs } = draft;
  const line = uploadedLines.find((each) => each.number === number);
  if (!line) return `Statement haina mstari ${number}: ina mistari ${uploadedLines.length}.`;
  const isLeftOut = leftOut?.some(({ bankLine }) => bankLine?.id === line.id);
  const entry = bookedAs?.[line.id];
  // The first reason that holds wins: a line both left out and undone is told as left out, with
  // the words that bring it back.
  const why = isLeftOut
    ? `umeachwa. Kuurudisha sema "rudisha mstari ${number}".`
    : undone?.includes(line.id)
      ? whatUndid(line, draft)
      : `upo kwenye vitabu tayari${entry ? ` ("${entry}")` : ''}, hauwekwi tena.`;
  return `${briefly(line)} ${why}`;
}

/** The same finding once its side is known: what the run would have made of the line. */
function withSide(finding: BankReconFinding, fix: BankReconLineFix, currency: AccountCurrency): BankReconFinding {
  const line = finding.bankLine;
  const bankLine = line && withSaidSide(line, fix);
  // withSaidSide hands back the same object where it sets no side, so identity tells that the
  // finding can stay.
  if (!bankLine || bankLine === line) return finding;
  // Only this line is matched anew. Should no finding come back, the old one stays with just its
  // line swapped.
  return reconcileBankStatement([bankLine], [], currency)[0] ?? { ...finding, bankLine };
}

/** Which supplier got it, nobody has said yet. */
const isAsked = ({ isDoubtful, near, supplier }: BankReconFinding) => isDoubtful && near === 'supplier' && !supplier;

export function applyBankReconLineFix(draft: BankReconDraft, order: BankReconLineFix): AppliedFix {
  const finding = findingAt(draft, order.lineIndex);
  if (!finding) return { draft, message: whySettled(draft, order.lineIndex) };
  // Tested on the bare order, before anything is merged or stored: such a remark isn't kept in
  // `said`, and the result has no `finding`.
  if (staysPayment(finding, order)) return { draft, message: `✓ ${lineText(finding)}` };
  const fix = withEarlier(draft.said[findingKey(finding)], order);
  const sided = withSide(finding, fix, draft.currency);
  // Judged on the sided line, because on a line of unclear side a bank charge itself implies money
  // out and so gives it a debit. A plain credit of 5,000 keeps debit 0 and is refused, with the
  // draft unchanged.
  if (fix.kind === 'bank_charge' && !(sided.bankLine && sided.bankLine.debit > 0)) {
    const line = finding.bankLine ? briefly(finding.bankLine) : `Mstari ${fix.lineIndex}`;
    return { draft, message: `${line} ni pesa iliyoingia, kwa hiyo si bank charge. Eleza ni malipo ya nini.` };
  }
  const after = explained(sided, fix);
  // Replaced by object identity, not by key: `finding` has to be the very object held in
  // `draft.findings`.
  const findings = draft.findings.map((each) => (each === finding ? after : each));
  const left = reviewableFindings(findings).filter(({ bankLine }) => bankLine).length;
  // Whoever has meant another one sees it at once.
  const which = finding.bankLine ? briefly(finding.bankLine) : `Mstari ${fix.lineIndex}`;
  const next =
    left > 0
      ? `Bado mistari ${left} — endelea kueleza au sema "Post bank charges".`
      : 'Ukaguzi umekamilika — sema "Post bank charges" ikiwa kuna charges.';
  // Both the key in `said` and the entry in `leftOut` come from the finding before the change, so
  // taking the line back in restores it as it was.
  return {
    draft: {
      ...draft,
      uploadedLines: draft.uploadedLines.map((line) => (line.id === sided.bankLine?.id ? sided.bankLine : line)),
      findings,
      said: withSaid(draft.said, findingKey(finding), fix),
      leftOut: [...(draft.leftOut ?? []), ...(fix.kind === 'ignored' ? [finding] : [])],
      awaitingConfirmation: left > 0,
    },
    message: `✓ ${which}: ${isTruckCost(after) || isAsked(after) ? after.note : fixNote(fix)}\n${next}`,
    finding,
  };
}

/** The lines that its user has left out, for good or for now. */
export const linesOut = ({ findings, leftOut = [], putOff = [] }: BankReconDraft): readonly BankReconFinding[] => [
  ...leftOut,
  ...findings.filter((finding) => putOff.includes(findingKey(finding))),
];

/** A line that was left out comes back, by the number that it had. */
export function takeInLine(before: BankReconDraft, lineIndex: number): { draft: BankReconDraft; message: string } {
  const back = linesOut(before)
    .filter(({ bankLine }) => bankLine?.number === lineIndex)
    .map(findingKey);
  // A line that was only put off comes back by this step alone. A list that was undefined stays
  // so.
  const [unheard, putOff] = [before.unheard, before.putOff].map((keys) => keys?.filter((key) => !back.includes(key)));
  const draft = { ...before, unheard, putOff };
  const leftOut = draft.leftOut ?? [];
  // If the same number was left out more than once, the latest entry is restored.
  const line = leftOut.findLast(({ bankLine }) => bankLine?.number === lineIndex);
  if (!line) {
    const open = findingAt(draft, lineIndex);
    return { draft, message: open ? lineText(open) : whySettled(draft, lineIndex) };
  }
  const key = findingKey(line);
  // An ignored line stays in `findings` with its status changed, so it is swapped in place. It is
  // appended only where its key is gone, which keeps it from being listed twice.
  const isThere = draft.findings.some((each) => findingKey(each) === key);
  const findings = isThere
    ? draft.findings.map((each) => (findingKey(each) === key ? line : each))
    : [...draft.findings, line];
  // The stored words must go too: withExplanations would otherwise apply the old "ignored" again
  // and settle the line once more.
  const said = Object.fromEntries(Object.entries(draft.said).filter(([each]) => each !== key));
  return {
    draft: { ...draft, findings, said, leftOut: leftOut.filter((each) => each !== line) },
    message: `✓ ${line.bankLine ? briefly(line.bankLine) : ''} umerudi kwenye ukaguzi.`,
  };
}

/** Somebody names a line without saying what it is. */
export function askWhatLineIs(draft: BankReconDraft, lineIndex: number) {
  const finding = findingAt(draft, lineIndex);
  if (!finding) return { message: whySettled(draft, lineIndex), suggestions: ['Onyesha mistari'] };
  // Only a line whose side is unknown is offered the two answers that name one.
  const sides = finding.status === 'unclear' ? [`mstari ${lineIndex} imeingia`, `mstari ${lineIndex} imetoka`] : [];
  return {
    message: `${lineText(finding)}\nMstari ${lineIndex} ni nini? Andika mfano "mstari ${lineIndex} ni malipo ya invoice INV-3017", "mstari ${lineIndex} imetoka", au "mstari ${lineIndex} puuza".`,
    suggestions: [...sides, 'Onyesha mistari', `mstari ${lineIndex} puuza`],
  };
}
