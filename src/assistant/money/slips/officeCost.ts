import { hasQuestionWord } from '../../language/questionTests';
import { readAnswer } from '../../reading/readAnswer';
import { platesIn } from '../../reading/readReplyPlate';
import { type AssistantTurnResult, createTurn, type Turn } from '../../turn/turn';
import { partyNames } from '../knownNames';
import { movesOrPays } from '../orderTests';
import { paragraphs } from '../talk/moneyTexts';
import { accountTold } from './accountTold';
import { askWhatFor } from './askOfSlips';
import { choose } from './fillChosen';
import { OF_OFFICE } from './otherPapers';
import { paidSupplier } from './paidAhead';
import type { SlipBatchDraft } from './slipBatch';
import type { SlipDrafts } from './slipDrafts';
import { accountNamed, payingAccount } from './slipPurpose';

/** "Petty cash Dar", before anybody has said what slips were for: it is kept, and that is asked. */
export async function keepAccountTold(batch: SlipBatchDraft, turn: Turn): Promise<AssistantTurnResult | null> {
  const isOpen = !movesOrPays(turn.words) && batch.items.every(({ from, into }) => !from && !into);
  const account = isOpen ? await accountTold(turn).catch(() => null) : null;
  if (!account) return null;
  const items = batch.items.map((slip) => ({ ...slip, from: account }));
  const asked = askWhatFor({ ...batch, items }, turn.session);
  return { ...asked, message: paragraphs(`Sawa, imetoka ${account}.`, asked.message) };
}

/**
 * "Umeme wa ofisi", "petty cash Dar", in whatever order: what the office has cost is a withdrawal from the account that has paid it.
 * Null while one of the two is open, and for what a supplier or a truck got.
 */
export async function withdrawForOffice(
  drafts: SlipDrafts,
  batch: SlipBatchDraft,
  turn: Turn,
): Promise<AssistantTurnResult | null> {
  const { words, session, options } = turn;
  const { items } = batch;
  const said = [batch.said, words].filter(Boolean).join(', ');
  const names = await partyNames(turn);
  const account = accountNamed(words, names) || payingAccount(items);
  const isOther =
    hasQuestionWord(words) ||
    readAnswer(words) !== null ||
    platesIn(said).length > 0 ||
    items.some((slip) => slip.into !== undefined || paidSupplier(slip, names));
  if (isOther || !account || !OF_OFFICE.test(said)) return null;
  return choose(drafts, batch, 'cash_withdraw', createTurn(said, session, options));
}
