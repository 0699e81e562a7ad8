import { withHandOpen } from '@/assistant/reconciliation/line-fixes/paymentInHand';
import { isReconciliationCommand, lineFixIn } from '@/assistant/reconciliation/reconciliationCommands';
import { type BankReconDraft, isReconDraft } from '@/assistant/reconciliation/reconciliationTypes';
import type { Turn } from '@/assistant/turn/turn';
import { leaves, puts } from '@/assistant/uploads/line-orders/sortedLines';
import { currencyGroupsIn } from '@/assistant/uploads/which-line/currencyGroup';
import { linesNamedIn, type SpokenLine } from '@/assistant/uploads/which-line/spokenLine';
import { currenciesIn } from '@/core/money/namedCurrency';
import { openLines } from './lineWords';

/** "Mstari 1 ya akaunti ya dola" */
const OF_ACCOUNT =
  /\b(?:ya|kwenye|of|on)\s+(?:(?:ile|the)\s+)?(?:(?:akaunti|account|statement)\s+(?:ya\s+)?)?(usd|dola|dollars?|tzs|shilingi|shillings?)(?:\s+(?:account|statement))?\b/i;

/** The accounts of which a message names open lines, and no other has them. "Ya mwisho" is the last one of the first. */
function accountsNamed(words: string, [first, ...others]: readonly BankReconDraft[]): readonly BankReconDraft[] {
  const open = [first, ...others].flatMap((account) =>
    account ? openLines(account).map((line) => ({ line, account })) : [],
  );
  const lines = open.map(({ line }, at) => ({ ...line, line: at + 1 }));
  const isOfFirst = ({ line }: SpokenLine) => open[line - 1]?.account === first;
  const inOrder = lines.toSorted((a, b) => Number(isOfFirst(a)) - Number(isOfFirst(b)));
  const named = linesNamedIn(words, inOrder).map((each) => new Set(each.lines.map((line) => open[line - 1]?.account)));
  return [...new Set(named.flatMap((those) => (those.size === 1 ? [...those] : [])))].filter(
    (each) => each !== undefined,
  );
}

/** "Safina na Pwani ziache", of lines on two accounts: by their ids, those that have to hear it one after the other. */
export function accountsLeavingOut({ words, session: { bankReconDraft: draft } }: Turn): readonly string[] {
  if (!isReconDraft(draft) || !draft.next || !leaves(words) || puts(words)) return [];
  const ids = accountsNamed(words, [draft, ...draft.next]).map(({ accountId }) => accountId);
  return ids.length > 1 ? ids : [];
}

/** A file may have several accounts: what is said of a line that only another one has is said of that one. */
export function withAccountMeant(turn: Turn, id?: string): Turn {
  const { words, session } = turn;
  if (!isReconDraft(session.bankReconDraft) || !session.bankReconDraft.next) return turn;
  const { next = [], proposal, orderedFirst, ...own } = session.bankReconDraft;
  const [currency] = lineFixIn(words) ? currenciesIn(OF_ACCOUNT.exec(words)?.[1] ?? '') : [];
  const isCommand = !currency && isReconciliationCommand(words);
  const accounts = [own, ...next];
  const [only, another] = accountsNamed(words, accounts);
  const named = currency ? accounts.find((draft) => draft.currency === currency) : another ? undefined : only;
  const meant = id ? accounts.find(({ accountId }) => accountId === id) : isCommand ? undefined : named;
  const other = meant === own ? undefined : meant;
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

/** "Post za dola kwanza", of a file with several accounts: those in that money, and the others behind them. */
export function accountsOrdered({ words, session: { bankReconDraft: draft } }: Turn) {
  if (!isReconDraft(draft) || !draft.next || !puts(words) || leaves(words)) return null;
  const [group, another] = currencyGroupsIn(words);
  const { next, proposal: _, orderedFirst: __, ...own } = draft;
  const accounts: readonly BankReconDraft[] = [own, ...next];
  const [first, ...chosen] = accounts.filter(({ currency }) => currency === group?.currency);
  const others = accounts.filter(({ currency }) => currency !== group?.currency);
  return first && !another && others.length > 0 ? { first, chosen, others } : null;
}
