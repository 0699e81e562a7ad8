import { withOwnFunds } from '../../imports/fundsSaid';
import { importIn } from '../../imports/importState';
import { readAnswer } from '../../reading/readAnswer';
import { namesStandingCost } from '../../reading/standingCosts';
import { isPaidFromFunds } from '../../reading/supplierFunds';
import { onlyOpenWork } from '../../turn/draftSlots';
import { type AssistantTurnResult, createTurn, type Turn } from '../../turn/turn';
import { partyNames } from '../knownNames';
import { movesOrPays } from '../orderTests';
import { choose, payOwed } from './fillChosen';
import { papersHeldIn, saidOfPapers } from './heldPapers';
import { orderedWith } from './orderOnSlips';
import { goesOnMoving, tellElsewhere } from './otherPapers';
import { mergeSlipBatchFromText, type SlipBatchDraft, startSlipBatchDraft } from './slipBatch';
import { asCosts, recordMonthlyCost } from './slipCosts';
import { isSummedUp, type SlipDrafts } from './slipDrafts';
import { chosenAnew } from './slipFlows';
import { withRecords } from './slipInRecords';
import { payingAccount } from './slipPurpose';

/** "Kwenda fuel float", below a paper that was led to its module: what has left one account of the company lies in another. */
async function tellMoved({ items }: SlipBatchDraft, turn: Turn): Promise<AssistantTurnResult | null> {
  const before = `hamisha kutoka ${payingAccount(items)}`;
  const isBetweenOwn = items.every(({ from, into }) => from && into);
  const isMoved = isBetweenOwn && goesOnMoving(turn.words, before, await partyNames(turn));
  return isMoved ? tellElsewhere(turn, '', before) : null;
}

/**
 * "Ni matumizi binafsi ya …", "iwe monthly expense": papers that were refused, or opened as something else, are what their
 * user says. Null where he says nothing of the kind.
 */
export async function takeUp(drafts: SlipDrafts, turn: Turn): Promise<AssistantTurnResult | null> {
  const { words, session, options } = turn;
  const held = papersHeldIn(session);
  const moved = held && (await tellMoved(held, turn));
  if (moved) return moved;
  const open = importIn(session);
  // "Balance yao" is what has paid the cost that lies open.
  const isAnswer = readAnswer(words) !== null && chosenAnew(words) === null;
  if (!held || words.includes('?') || isAnswer || (open && withOwnFunds(words, open) !== words)) return null;
  const ofBill = { ...held, items: asCosts(held.items) };
  const owed = isPaidFromFunds(words) ? await payOwed(drafts, ofBill, createTurn(words, session, options), 1) : null;
  if (owed) return owed;
  const { said, action } = await saidOfPapers(held, createTurn(words, session, options));
  if (!action && (session.expenseImport || !(movesOrPays(said) || namesStandingCost(said)))) return null;
  const meant = createTurn(said, { ...onlyOpenWork(session), expenseImport: null }, options);
  const items = asCosts(await Promise.all(held.items.map((slip) => withRecords(slip, meant))));
  const batch = mergeSlipBatchFromText({ ...startSlipBatchDraft(items), said: held.said }, said);
  const monthly = action === 'monthly_expense' ? await recordMonthlyCost(batch, meant) : null;
  if (monthly) return monthly;
  const ordered = await orderedWith(drafts, batch, meant);
  if (ordered && isSummedUp(drafts, ordered.session)) return ordered;
  return action ? choose(drafts, batch, action, meant) : null;
}
