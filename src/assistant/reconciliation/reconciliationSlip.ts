import { businessDay } from '@/core/time/businessTime';
import { formatSlipHintsSummary } from '@/records/documents/slipHints';

import type { SlipBatchItem } from '../money/slips/slipBatch';
import { formatSlipDoubts, markBillForReview } from '../money/slips/slipDoubts';
import { cashWithdraw } from '../money/withdrawal/cashWithdraw';
import { applySlipHintsToCashWithdraw } from '../money/withdrawal/withdrawalDraft';
import type { AssistantTurnResult, Turn } from '../turn/turn';
import { isBankChargeNarration } from './bankCharges';
import { bankLineAmount } from './matchStatement';
import { formatPaymentPaperAnalysis, parsePaymentPaperText } from './paymentPaper';
import { findNumberedFinding, numberedFindingKeys } from './reconciliationReport';
import { type BankReconDraft, type BankReconFinding, findingKey, isReconDraft } from './reconciliationTypes';

/** Slip and line may differ by this share of the line, or by this much money. */
const TOLERANCE = { share: 0.02, TZS: 500, USD: 1 };

/** Finds the first open line with the slip's amount, and its number. */
export function matchSlipToBankLine(
  draft: BankReconDraft,
  amount: number,
): { readonly index: number; readonly finding: BankReconFinding } | null {
  for (const [place] of numberedFindingKeys(draft).entries()) {
    const finding = findNumberedFinding(draft, place + 1);
    const size = finding?.bankLine ? Math.abs(bankLineAmount(finding.bankLine)) : 0;
    const most = Math.max(TOLERANCE.share * size, TOLERANCE[draft.currency]);
    if (finding && size > 0 && Math.abs(size - amount) <= most) return { index: place + 1, finding };
  }
  return null;
}

/** While a statement is open, a slip is a withdrawal from its account, or the charge on one of its lines. */
export async function applySlipDuringBankRecon(handed: SlipBatchItem, turn: Turn): Promise<AssistantTurnResult> {
  const slip = markBillForReview(handed);
  const { hints, uri } = slip;
  const { session } = turn;
  const draft = isReconDraft(session.bankReconDraft) ? session.bankReconDraft : null;
  if (!draft) return { message: 'Hakuna bank reconciliation inayoendelea.', session };
  const { accountId, accountLabel, currency } = draft;
  const isInCurrency = (hints.currency ?? 'TZS') === currency;
  const started = applySlipHintsToCashWithdraw(
    { accountId, accountLabel, currency, date: businessDay(), method: 'bank' },
    isInCurrency ? hints : { ...hints, amount: undefined },
  );
  const text = hints.narration || hints.rawText?.slice(0, 200);
  const notes = isBankChargeNarration(text) ? 'BANK CHARGES' : undefined;
  const line = started.amount ? matchSlipToBankLine(draft, Math.round(started.amount)) : null;
  const slipLine = line ? findingKey(line.finding) : undefined;
  // A second slip replaces the draft of the first one.
  const current = { ...session, cashWithdrawDraft: null, bankReconDraft: { ...draft, slipLine } };
  const next = await cashWithdraw.goOn({ ...started, notes, slipUri: uri }, { ...turn, session: current });

  const paper = parsePaymentPaperText(hints.rawText ?? '');
  const tellsMore = paper.invoiceRef || paper.costs.some(({ kind }) => kind !== 'other');
  const message = [
    formatSlipHintsSummary(hints),
    [
      `Slip ya benk — cash withdraw kwenye ${accountLabel}.`,
      line && `Inalingana na mstari ${line.index} kwenye ukaguzi: ${line.finding.note.slice(0, 80)}`,
      line && `Sema "mstari ${line.index} ni bank charge" ikiwa ni tozo.`,
    ]
      .filter(Boolean)
      .join('\n'),
    tellsMore && formatPaymentPaperAnalysis(paper),
    formatSlipDoubts([slip]),
    next.message,
  ];
  const suggestions = [...(next.suggestions ?? []), ...(line ? [`mstari ${line.index} ni bank charge`] : [])];
  return { ...next, message: message.filter(Boolean).join('\n\n'), suggestions };
}
