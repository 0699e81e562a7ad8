/*
 * Tells what the statement's account will hold once its waiting lines are booked: the balance in
 * the books plus the net of those lines. It returns null before reading any balance if there is no
 * reconciliation draft, no token or a different question.
 */
import { banks } from '@/assistant/answers/records/accounts-debts/balances';
import { isReconDraft } from '@/assistant/reconciliation/reconciliationTypes';
import type { Turn } from '@/assistant/turn/turn';
import { asksWhatIsLeftThen } from '@/assistant/uploads/questions/leftThen';
import { fieldText } from '@/core/json/jsonRecord';
import { readableAmount } from '@/core/money/amounts';
import { formatMoneyWhole } from '@/core/money/moneyText';

/** "Operations itabaki na ngapi?": what the books have there, and what the statement's other lines have moved. */
export async function tellLeftInBank({ words, session, options }: Turn): Promise<string | null> {
  const { bankReconDraft: draft } = session;
  if (!isReconDraft(draft) || !options.token || !asksWhatIsLeftThen(words)) return null;
  const account = (await banks.read(options.token, { says: [], names: [] })).find(
    ({ id }) => fieldText(id) === draft.accountId,
  );
  if (!account) return null;
  // Unclear, undone and within-till lines are left out of both the sum and the count in the
  // message.
  const waiting = draft.findings.flatMap(({ bankLine, isUndone, isWithinTill }) =>
    bankLine && !bankLine.unclear && !isUndone && !isWithinTill ? bankLine : [],
  );
  // Credits of 200,000 and debits of 50,000 move 150,000, so a balance of 1,000,000 becomes
  // 1,150,000.
  const moved = waiting.reduce((sum, { credit, debit }) => sum + credit - debit, 0);
  const balance = readableAmount(account.current_balance);
  return [
    `${draft.accountLabel} itabaki na ${formatMoneyWhole(balance + moved, draft.currency)}.`,
    `Salio ni ${formatMoneyWhole(balance, draft.currency)}, na mistari ${waiting.length} ambayo bado haijaingia ni ${formatMoneyWhole(moved, draft.currency)}.`,
  ].join('\n');
}
