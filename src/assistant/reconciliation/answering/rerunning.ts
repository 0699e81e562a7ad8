import { cleanDuplicates } from '@/assistant/reconciliation/posting/cleanDuplicates';
import { isAutonomousPostActive, TO_GRANT } from '@/assistant/reconciliation/posting/postMissing';
import {
  bankReconWantsShowLines,
  isBankReconDedupeCommand,
  isBankReconRerunCommand,
} from '@/assistant/reconciliation/reconciliationCommands';
import {
  apart,
  bankReconSuggestions,
  formatReviewableLines,
  reportTail,
} from '@/assistant/reconciliation/reconciliationReport';
import { runReconciliation } from '@/assistant/reconciliation/reconciliationRun';
import type { BankReconDraft } from '@/assistant/reconciliation/reconciliationTypes';
import { noteInTrail } from '@/assistant/turn/finishTurn';
import type { Turn } from '@/assistant/turn/turn';
import { parseApiError } from '@/core/http/errorSentences';
import { type Answering, holding } from './answering';

/** What was written is reported also when the books can't be read again. */
export async function afterWriting(draft: BankReconDraft, { options }: Turn) {
  try {
    const run = await runReconciliation(options.token ?? '', draft);
    return { draft: run.draft, tail: reportTail(run.report) };
  } catch {
    return { draft, tail: '' };
  }
}

/** "Safisha duplicate" */
export const clean: Answering = async ({ command, draft, turn }) => {
  if (!isBankReconDedupeCommand(command)) return null;
  const { words, options } = turn;
  if (!isAutonomousPostActive(turn)) {
    const message =
      'Sema kwanza **"Ruhusa yangu"** ili nifute duplicate kwenye akaunti hii ya benk (deposit/withdraw zilizorudiwa).';
    return { message, session: holding(turn, draft), suggestions: TO_GRANT };
  }
  const cleaned = await cleanDuplicates(options.token ?? '', draft);
  const isRerun = cleaned.hasDeleted || isBankReconRerunCommand(words);
  const after = isRerun ? await afterWriting(draft, turn) : { draft, tail: '' };
  const lines = bankReconWantsShowLines(words) ? formatReviewableLines(after.draft) : '';
  const held = holding(turn, after.draft);
  return {
    message: apart(...[cleaned.message, after.tail, lines].filter(Boolean)),
    session: cleaned.hasDeleted
      ? noteInTrail(held, `${words} · ${draft.accountLabel}`, 'bank_reconciliation', 'executed', options)
      : held,
    suggestions: ['Linganisha tena', 'Onyesha mistari', 'Salio la {supplier}?'],
  };
};

/** "Linganisha tena" */
export const compareAgain: Answering = async ({ command, draft, turn }) => {
  if (!isBankReconRerunCommand(command)) return null;
  try {
    const run = await runReconciliation(turn.options.token ?? '', draft);
    const lines = bankReconWantsShowLines(turn.words) ? [formatReviewableLines(run.draft)] : [];
    const suggestions = bankReconSuggestions(run.draft);
    return { message: apart(run.report, ...lines), session: holding(turn, run.draft), suggestions };
  } catch (error) {
    const message = parseApiError(error, 'Imeshindikana kulinganisha tena.');
    return { message, session: holding(turn, draft), suggestions: ['Linganisha tena', 'ghairi'] };
  }
};
