/*
 * Moves the draft to another account when the message names just that one, then reconciles again
 * to see whether the move helps. The new draft goes into the session only if fewer bank lines are
 * left lacking; otherwise the answer is null and the old draft stands.
 */
import { loadBanks } from '@/assistant/lists/moneyLists';
import { findAccount } from '@/assistant/money/names/accounts';
import { holding, NOTHING_ASKED } from '@/assistant/reconciliation/answering/answering';
import { bankReconSuggestions, reviewableFindings } from '@/assistant/reconciliation/reconciliationReport';
import { runReconciliation } from '@/assistant/reconciliation/reconciliationRun';
import type { BankReconDraft } from '@/assistant/reconciliation/reconciliationTypes';
import { accountIn } from '@/assistant/reconciliation/statement-file/accountByNumber';
import type { AssistantTurnResult, Turn } from '@/assistant/turn/turn';
import { namesOnlyAccount } from './saidOfStatement';

const linesLacking = ({ findings }: BankReconDraft) =>
  reviewableFindings(findings).filter(({ bankLine }) => bankLine).length;

/**
 * "Ni petty cash ya Dar": a statement whose number nobody knows is that account's, where the books have more of its lines there.
 * Else the account is the other side of a line.
 */
export async function putAccountRight(turn: Turn, draft: BankReconDraft): Promise<AssistantTurnResult | null> {
  const token = turn.options.token ?? '';
  const accounts = await loadBanks(token).catch(() => []);
  // Accounts are tried one at a time, so two that fit both come through, and a second match ends
  // the attempt below.
  const [named, another] = accounts
    .flatMap((account) => findAccount([account], '') ?? [])
    .filter(
      ({ label, currency }) => currency === draft.currency && namesOnlyAccount(turn.words, { accountLabel: label }),
    );
  const isKnown = accountIn({ metadata: draft.statementMetadata ?? {}, marks: [] }, accounts) !== null;
  if (!named || another || named.id === draft.accountId || isKnown || draft.next) return null;
  // The order of the spreads matters: what the draft was asking is cleared, then the new account
  // is put over the old.
  const own = { ...draft, ...NOTHING_ASKED, orderedFirst: undefined, accountId: named.id, accountLabel: named.label };
  const next = (await runReconciliation(token, own)).draft;
  // The count must fall: 12 lacking before and 12 after changes nothing, while 11 after moves the
  // statement.
  if (linesLacking(next) >= linesLacking(draft)) return null;
  const message = `✓ Statement ni ya ${named.label}, si ya ${draft.accountLabel}.`;
  return { message, session: holding(turn, next), suggestions: bankReconSuggestions(next) };
}
