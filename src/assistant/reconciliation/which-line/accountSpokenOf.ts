import { withHandOpen } from '@/assistant/reconciliation/line-fixes/paymentInHand';
import { isReconciliationCommand, lineFixIn } from '@/assistant/reconciliation/reconciliationCommands';
import { type BankReconDraft, isReconDraft } from '@/assistant/reconciliation/reconciliationTypes';
import type { Turn } from '@/assistant/turn/turn';
import { currenciesIn } from '@/core/money/namedCurrency';
import { withLineSaid } from './lineSaid';
import { openLines, tellsAmountOf } from './lineWords';

/** "Mstari 1 ya akaunti ya dola" */
const OF_ACCOUNT =
  /\b(?:ya|kwenye|of|on)\s+(?:(?:ile|the)\s+)?(?:(?:akaunti|account|statement)\s+(?:ya\s+)?)?(usd|dola|dollars?|tzs|shilingi|shillings?)(?:\s+(?:account|statement))?\b/i;

/** A file may have several accounts: what is said of a line that only another one has is said of that one. */
export function withAccountMeant(turn: Turn): Turn {
  const { words, session } = turn;
  if (!isReconDraft(session.bankReconDraft) || !session.bankReconDraft.next) return turn;
  const { next = [], proposal, orderedFirst, ...own } = session.bankReconDraft;
  const [currency] = lineFixIn(words) ? currenciesIn(OF_ACCOUNT.exec(words)?.[1] ?? '') : [];
  // "Ile fee ya dola 30" isn't the fee of another account.
  const [only, another] = [own, ...next].filter((draft) => tellsAmountOf(words, openLines(draft), draft.currency));
  const isMeant = (draft: BankReconDraft) =>
    currency
      ? draft.currency === currency
      : withLineSaid(words, draft) !== null && (!only || another !== undefined || draft === only);
  const other = isMeant(own) || (!currency && isReconciliationCommand(words)) ? undefined : next.find(isMeant);
  if (!other) return turn;
  const asked = { ...(proposal && { proposal }), ...(orderedFirst !== undefined && { orderedFirst }) };
  // A payment that was started from a line of the first one waits with its other lines.
  const left = withHandOpen(own, session);
  const others = [
    isReconDraft(left.bankReconDraft) ? left.bankReconDraft : own,
    ...next.filter((each) => each !== other),
  ];
  return {
    ...turn,
    words: currency ? words.replace(OF_ACCOUNT, ' ') : words,
    session: { ...left, bankReconDraft: { ...other, ...asked, next: others } },
  };
}
