import { importIn } from '@/assistant/imports/importState';
import { withOwnFunds } from '@/assistant/imports/payers/fundsSaid';
import { type PartyNames, partyNames } from '@/assistant/money/names/knownNames';
import { movesOrPays } from '@/assistant/money/orders/orderTests';
import { choose, payOwed } from '@/assistant/money/slips/fillChosen';
import { onlyNamesSide, tellMoved } from '@/assistant/money/slips/led-elsewhere/ledElsewhere';
import { takeForTruck, tellOrderForStore, tellPaidForStore } from '@/assistant/money/slips/led-elsewhere/orderForStore';
import { namesOrder, tellWhoPaidOrder } from '@/assistant/money/slips/led-elsewhere/ordersPaid';
import { tellChangedAt } from '@/assistant/money/slips/led-elsewhere/rateOfTransfer';
import { tellWhoPaidRequest } from '@/assistant/money/slips/led-elsewhere/requestsPaid';
import { isSamePayee, namesIn, payeesOn } from '@/assistant/money/slips/on-papers/namesOnSlips';
import { saysPaid, wasNeverPaid } from '@/assistant/money/slips/on-papers/noPayment';
import { withRecords } from '@/assistant/money/slips/on-papers/slipInRecords';
import { amountsOf } from '@/assistant/money/slips/on-papers/slipTwins';
import { answerOwed } from '@/assistant/money/slips/paid-for/owedOnSlips';
import { asCosts, recordMonthlyCost } from '@/assistant/money/slips/paid-for/slipCosts';
import { ownSidesOf } from '@/assistant/money/slips/said-beside/accountTold';
import { orderedWith } from '@/assistant/money/slips/said-beside/orderOnSlips';
import { mergeSlipBatchFromText, type SlipBatchDraft, startSlipBatchDraft } from '@/assistant/money/slips/slipBatch';
import { isSummedUp, type SlipDrafts } from '@/assistant/money/slips/slipDrafts';
import { chosenAnew } from '@/assistant/money/slips/slipFlows';
import { type NamedAmount, readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { namesStandingCost } from '@/assistant/reading/costs/standingCosts';
import { invoiceRefsIn } from '@/assistant/reading/names/readInvoiceReference';
import { readAnswer } from '@/assistant/reading/yes-no/readAnswer';
import { afterNo } from '@/assistant/reading/yes-no/replyWords';
import { onlyOpenWork } from '@/assistant/turn/draftSlots';
import { type AssistantTurnResult, createTurn, type Turn } from '@/assistant/turn/turn';
import { takeAnotherPayment } from './anotherPayment';
import { bookFeeOfPaper } from './feeOfPaper';
import { papersHeldIn, saidOfPapers, sumsOfOthers } from './heldPapers';
import { tellRefusedAgain } from './refusedPapers';
import { recordBillTold, recordGoodsBought, recordSaidToBeOwed, recordSaidToBePaid, saidBefore } from './saidToBePaid';
import { takeSentAfterAll } from './sentAfterAll';

/** "Kwenda fuel float", below a paper that was led to its module: what has left one account of the company lies in another. */
async function tellMovedAgain({ items }: SlipBatchDraft, turn: Turn): Promise<AssistantTurnResult | null> {
  const isBetweenOwn = items.every(({ from, into }) => from && into);
  const isMoved = isBetweenOwn && onlyNamesSide(turn.words, await partyNames(turn));
  return isMoved ? tellMoved(turn, { items, ...ownSidesOf(items) }) : null;
}

/** "Hii ni ya …", "iwe monthly expense" */
const POINTS_TO_THEM =
  /\b(?:h(?:ii|i[yzl]o|izi)|ile|zile|iwe|ziwe|ilikuwa|th(?:is|at|ese)|it|it's|slips?|risiti|receipt|karatasi|picha)\b|^(?:\W*(?:hapana|no|sorry|samahani)\W+)?ni\b/i;

/** "Na ile 45,000 ya chai": that sum, and no paper */
const POINTS_TO_SUM = /\b(?:ile|zile|hiyo|hizo|that|those|the)\s+(?:(?:ya|za|of|tzs|tshs?|usd)\s+)*$/i;

/** "Topup Gurudumu 500,000", below papers of other money, or of others, is an order of its own. */
function isOfOthers(held: SlipBatchDraft, words: string, names: PartyNames): boolean {
  const { items } = held;
  // What the bank took never went to the payee.
  const isFee = (sum: number | null) => items.some(({ hints }) => hints.charges === sum);
  const others = sumsOfOthers(held, words);
  if (others.some(({ from, value }) => isFee(value) || POINTS_TO_SUM.test(words.slice(0, from)))) return true;
  if (POINTS_TO_THEM.test(words)) return false;
  const paid = items.flatMap(({ hints }) => amountsOf(hints));
  const isOtherSum = ({ value, isDoubtful }: NamedAmount) => !isDoubtful && !paid.includes(value ?? 0);
  const payees = payeesOn(items);
  const isOtherPayee = (name: string) => payees.length > 0 && !payees.some((payee) => isSamePayee(payee, name));
  const isPrinted = (invoice: string) => items.some(({ hints }) => hints.rawText?.includes(invoice.toUpperCase()));
  return (
    readNamedAmounts(words).some(isOtherSum) ||
    // "QIM collections" alone is an account, and not the supplier whose name begins it.
    (!onlyNamesSide(words, names) && namesIn(words, names.supplier).some(isOtherPayee)) ||
    !invoiceRefsIn(words).every(isPrinted)
  );
}

/** What they are like was told with them. */
const takenUp = async ({ items }: SlipBatchDraft, turn: Turn) =>
  asCosts(await Promise.all(items.map((slip) => withRecords({ ...slip, like: undefined }, turn))));

/**
 * "Ni matumizi binafsi ya …", "iwe monthly expense": papers that were refused, or opened as something else, are what their
 * user says. Null where he says nothing of the kind.
 */
export async function takeUp(drafts: SlipDrafts, turn: Turn): Promise<AssistantTurnResult | null> {
  const { words, session, options } = turn;
  const held = papersHeldIn(session);
  const moved =
    held &&
    ((await tellMovedAgain(held, turn)) ??
      (await bookFeeOfPaper(drafts, held, turn)) ??
      tellChangedAt(held, turn) ??
      (await takeAnotherPayment(drafts, held, turn)));
  if (moved) return moved;
  const open = importIn(session);
  // "Balance yao" is what has paid the cost that lies open.
  const isAnswer = readAnswer(words) !== null && chosenAnew(words) === null;
  // "Hapana haijalipwa, iandike kama deni"
  const corrected = held && !open && afterNo(words) ? await recordBillTold(held, turn) : null;
  if (corrected) return corrected;
  if (!held || words.includes('?') || isAnswer || (open && withOwnFunds(words, open) !== words)) return null;
  const sent = (await takeSentAfterAll(drafts, held, turn)) ?? (await tellWhoPaidRequest(held, turn));
  if (sent) return sent;
  const owed = await answerOwed(held, turn, (bill) => payOwed(drafts, bill, createTurn(words, session, options), 1));
  if (owed) return owed;
  const bought = open ? null : ((await recordGoodsBought(held, turn)) ?? (await tellPaidForStore(held, turn)));
  if (bought) return bought;
  const isOther = isOfOthers(held, words, await partyNames(turn));
  const ofOrder = isOther && !namesOrder(words) ? null : await tellWhoPaidOrder(held, turn);
  if (isOther || ofOrder) return ofOrder;
  const recorded = open
    ? null
    : ((await recordSaidToBePaid(held, turn)) ??
      (await recordBillTold(held, turn)) ??
      (await recordSaidToBeOwed(held, turn)) ??
      (await takeForTruck(held, turn)) ??
      (await tellOrderForStore(held, turn)));
  if (recorded) return recorded;
  const { said, action } = await saidOfPapers(held, createTurn(saidBefore(held, turn), session, options));
  // "Ni top up ya Rusumo" says what it was to be, and doesn't make it paid.
  const isNamed = action !== undefined && readNamedAmounts(words).length === 0 && !saysPaid(words);
  const refused = isNamed && held.items.every(wasNeverPaid) ? tellRefusedAgain(turn) : null;
  if (refused) return refused;
  if (!action && (session.expenseImport || !(movesOrPays(said) || namesStandingCost(said)))) return null;
  const meant = createTurn(said, { ...onlyOpenWork(session), expenseImport: null }, options);
  const items = await takenUp(held, meant);
  const batch = mergeSlipBatchFromText({ ...startSlipBatchDraft(items), said: held.said }, said);
  const monthly = action === 'monthly_expense' ? await recordMonthlyCost(batch, meant) : null;
  if (monthly) return monthly;
  const ordered = await orderedWith(drafts, batch, meant);
  if (ordered && isSummedUp(drafts, ordered.session)) return ordered;
  return action ? choose(drafts, batch, action, meant) : null;
}
