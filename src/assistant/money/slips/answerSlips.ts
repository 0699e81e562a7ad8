import { partyNames } from '@/assistant/money/names/knownNames';
import { isTruckCost, tellTruckCost } from '@/assistant/money/slips/led-elsewhere/ledElsewhere';
import { namesIn } from '@/assistant/money/slips/on-papers/namesOnSlips';
import { saysPaid } from '@/assistant/money/slips/on-papers/noPayment';
import {
  amountChosen,
  amountProposed,
  askOfDay,
  askOfPaid,
  withAmountAlone,
} from '@/assistant/money/slips/on-papers/slipDoubts';
import { readTwinAnswer, withTwinAnswer } from '@/assistant/money/slips/on-papers/slipTwins';
import { areCosts, recordMonthlyCost, recordTruckCost } from '@/assistant/money/slips/paid-for/slipCosts';
import { accountNamed } from '@/assistant/money/slips/said-beside/accountTold';
import { orderedWith } from '@/assistant/money/slips/said-beside/orderOnSlips';
import { invoiceAmong } from '@/assistant/money/slips/said-beside/slipPurpose';
import { askWhichMeant, meansAll } from '@/assistant/money/slips/which-slips/meantSlips';
import { answersWhich, CHANGES, changes, choiceIn } from '@/assistant/money/slips/which-slips/slipChoice';
import { truckOfEachSlip } from '@/assistant/money/slips/which-slips/truckOfEachSlip';
import { isOnlyAmount } from '@/assistant/reading/amounts-days/readReplyAmount';
import { namesStandingCost } from '@/assistant/reading/costs/standingCosts';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { readAnswer } from '@/assistant/reading/yes-no/readAnswer';
import { afterNo } from '@/assistant/reading/yes-no/replyWords';
import { hasQuestionWord } from '../../language/questionTests';
import { withWholePlates } from '../../lists/wholePlates';
import { onlyOpenWork, openDraft } from '../../turn/draftSlots';
import { type AssistantTurnResult, createTurn, type Turn } from '../../turn/turn';
import { isOwnerAlone, namesKnownOwner } from '../personal/personalFinance';
import { paragraphs } from '../talk/moneyTexts';
import { askFirst, askWhatFor, goOn } from './askOfSlips';
import { choose } from './fillChosen';
import { mergeSlipBatchFromText, onlyMeant, type SlipBatchDraft, sumSlipBatchAmounts } from './slipBatch';
import type { SlipDrafts } from './slipDrafts';
import { chosenAnew, slipFlows } from './slipFlows';

/** What the user has said of them meanwhile goes on. */
export async function afterFirst(
  drafts: SlipDrafts,
  { chosen = '', ...batch }: SlipBatchDraft,
  turn: Turn,
): Promise<AssistantTurnResult> {
  const asked = createTurn(chosen, openDraft(turn.session, 'slipBatchDraft', batch), turn.options);
  const isChoice = choiceIn(drafts, asked) !== null;
  return (
    (await orderedWith(drafts, batch, asked)) ??
    (isChoice ? await answerSlips(drafts, batch, asked) : null) ??
    (await recordTruckCost(batch, asked)) ??
    goOn(drafts, batch, asked, null)
  );
}

/** Whoever goes on below their list agrees to what was read. */
const withAmountsSeen = (items: SlipBatchDraft['items']) =>
  items.map((slip) => ({ ...slip, hints: { ...slip.hints, isAmountGuessed: undefined } }));

/** "Ya kwanza T 919 DBP, ya pili T 879 DTL": what they were for may have been said before. */
export async function recordForEachTruck(batch: SlipBatchDraft, turn: Turn): Promise<AssistantTurnResult | null> {
  const { said, ...others } = batch;
  const isTold = !hasQuestionWord(turn.words) && truckOfEachSlip(turn.words, batch.items).trucks.length > 0;
  const words = [said, turn.words].filter(Boolean).join(', ');
  const costs = { ...others, items: withAmountsSeen(batch.items), isCost: true } as const;
  return isTold ? recordTruckCost(costs, { ...turn, words }) : null;
}

/** "Ni ya gari", "for truck" */
const ONLY_POINTS =
  /(?<!\p{L})(?:ni|h(?:ii|iyo)|[ywzl]a|kwa|gari|lori|it['’]?s|is|this|for|of|the|truck)(?!\p{L})|[^\p{L}\d]+/giu;

/** "Ya T 948 DHV", before anybody has said what the slip was for: its truck is kept, and that is asked. */
export async function keepTruckTold(batch: SlipBatchDraft, turn: Turn): Promise<AssistantTurnResult | null> {
  const [slip, another] = batch.items;
  const words = await withWholePlates(turn.words, turn.options.token);
  const [truck = '', other] = platesIn(words);
  const isOnlyTruck = truck !== '' && !other && words.replace(truck, '').replace(ONLY_POINTS, '') === '';
  if (!slip || another || !isOnlyTruck || hasQuestionWord(turn.words)) return null;
  const known = { ...batch, items: [{ ...slip, hints: { ...slip.hints, truckPlate: truck } }] };
  const asked = askWhatFor(known, turn.session);
  return { ...asked, message: paragraphs(`Sawa, ni ya ${truck}.`, asked.message) };
}

/** "Zote zimetoka petty cash Dar": what they were for was said before. */
export async function answerFromWhere(
  drafts: SlipDrafts,
  batch: SlipBatchDraft,
  turn: Turn,
): Promise<AssistantTurnResult | null> {
  const names = await partyNames(turn);
  const account = accountNamed(turn.words, names);
  const isOpen = batch.chosen && batch.items.some(({ from }) => !from);
  // With money or names of its own, it is another order.
  const isOther = /\d/.test(turn.words) || [names.supplier, names.owner].some((known) => namesIn(turn.words, known)[0]);
  if (!account || !isOpen || isOther || choiceIn(drafts, turn)) return null;
  const items = withAmountsSeen(batch.items).map((slip) => ({ ...slip, from: slip.from ?? account }));
  return afterFirst(drafts, { ...batch, items }, turn);
}

/** Of several payments, only these are meant. */
export async function answerOnly(
  drafts: SlipDrafts,
  meant: SlipBatchDraft,
  { words, session, options }: Turn,
): Promise<AssistantTurnResult> {
  const batch = { ...meant, items: withAmountAlone(meant.items) };
  const turn = createTurn(words, openDraft(session, 'slipBatchDraft', batch), options);
  if (batch.which === 'asked') {
    return afterFirst(
      drafts,
      { ...batch, which: 'said', chosen: [batch.chosen, words].filter(Boolean).join(' ') },
      turn,
    );
  }
  return (
    (words && ((await orderedWith(drafts, batch, turn)) ?? (await answerSlips(drafts, batch, turn)))) ||
    askWhatFor(batch, session, words)
  );
}

/** What was asked before all else has its answer, or is asked now. */
async function settleFirst(drafts: SlipDrafts, batch: SlipBatchDraft, turn: Turn): Promise<AssistantTurnResult | null> {
  const { session, words } = turn;
  const isSame = readTwinAnswer(words);
  const settled = isSame === null ? mergeSlipBatchFromText(batch, words) : withTwinAnswer(batch, isSame);
  const choice = choiceIn(drafts, turn);
  if (answersWhich(batch, turn) && !choice) {
    const { chosen = '' } = batch;
    if (meansAll(words) || settled.totalAmount) {
      return afterFirst(drafts, { ...onlyMeant(settled), which: 'said' }, turn);
    }
    const asked = { ...settled, chosen: readAnswer(words) ? chosen : `${chosen}, ${words}` };
    const again = askWhichMeant(asked, choiceIn(drafts, createTurn(chosen, session, turn.options)), session);
    if (again) return again;
  }
  const question = await askFirst(drafts, { ...settled, chosen: choice ? words : batch.chosen }, turn, choice);
  if (question) return question;
  const isSettled = isSame !== null && batch.items.some(({ like }) => like);
  const wasAsked = isSettled || askOfDay(batch, session) || askOfPaid(batch, session);
  return wasAsked ? afterFirst(drafts, settled, turn) : null;
}

/** "Mafuta ya 938": a cost of a truck, which somebody may not record here */
function costIn(batch: SlipBatchDraft, words: string, turn: Turn): AssistantTurnResult | null {
  // A note may be called anything.
  const told = CHANGES.test(words) ? null : tellTruckCost(batch.items, { ...turn, words }, batch.said);
  return told && { ...told, suggestions: [slipFlows.monthly_expense.label, ...(told.suggestions ?? [])] };
}

/** "Hapana, kiasi 500,000" corrects, and "hapana" alone drops them. */
function afterRefusal(batch: SlipBatchDraft, turn: Turn): AssistantTurnResult {
  const { session, words } = turn;
  const other = afterNo(words);
  if (CHANGES.test(other) || isOnlyAmount(other)) {
    return askWhatFor(mergeSlipBatchFromText(batch, other), session, other);
  }
  const cost = other ? costIn(batch, other, turn) : null;
  // "Hapana, hii ni nyingine" tells it from what the books have.
  if (!cost && readTwinAnswer(other) === false) return askWhatFor(batch, session, other);
  return cost ?? { message: 'Slip batch imeghairiwa.', session: onlyOpenWork(session) };
}

/** "Ni bima ya T 504 DWS ya mwezi huu", or "leseni", where the slip names its truck: it says that it was paid. */
function saysStandingCost({ items }: SlipBatchDraft, words: string): boolean {
  const isOfTruck = platesIn(words).length > 0 || items.every(({ hints }) => hints.truckPlate);
  return namesStandingCost(words) && isOfTruck && !saysPaid(words) && !CHANGES.test(words);
}
const IT_IS = /^\W*(?:(?:hii|hiyo|this|it|that)\s+)?(?:(?:ni|is|it['’]?s)\s+)?(?:for\s+)?/i;
const asPaid = ({ words, session, options }: Turn) =>
  createTurn(`tumelipa ${words.replace(IT_IS, '')}`, session, options);

/** "Leseni ya LATRA ya T 948 DHV", "ni bima ya T 504 DWS ya mwezi huu": what the books have of it is paid, else it is a new cost. */
export async function payStandingCost(
  drafts: SlipDrafts,
  batch: SlipBatchDraft,
  turn: Turn,
): Promise<AssistantTurnResult | null> {
  if (!saysStandingCost(batch, turn.words)) return null;
  const [truckPlate, another] = platesIn(turn.words);
  const [slip, other] = batch.items;
  const isOfOne = slip && truckPlate && !other && !another;
  const items = isOfOne ? [{ ...slip, hints: { ...slip.hints, truckPlate } }] : batch.items;
  return (await orderedWith(drafts, batch, asPaid(turn))) ?? recordMonthlyCost({ ...batch, items }, turn);
}

/** What were they for? Null for a text that doesn't say. */
async function recordAsSaid(
  drafts: SlipDrafts,
  batch: SlipBatchDraft,
  turn: Turn,
): Promise<AssistantTurnResult | null> {
  const { session, words } = turn;
  const settled = mergeSlipBatchFromText(batch, words);
  const invoice = invoiceAmong(batch, words);
  if (invoice) {
    const account = accountNamed(words, await partyNames(turn));
    const paid = createTurn(`${invoice}${account && ` benk ${account}`}`, session, turn.options);
    return choose(drafts, settled, 'invoice_payment', paid);
  }
  const ofMonth = await payStandingCost(drafts, settled, turn);
  if (ofMonth) return ofMonth;
  const isOfOwner = async () => (await isOwnerAlone(turn)) || (await namesKnownOwner(turn));
  const action = choiceIn(drafts, turn) ?? ((await isOfOwner()) ? 'personal_expense' : null);
  if (action) return choose(drafts, settled, action, turn);
  const meant = CHANGES.test(words) ? createTurn('', session, turn.options) : turn;
  const recorded = await recordTruckCost(settled, meant);
  if (recorded) return recorded;
  const isCost = isTruckCost(meant.words, await partyNames(turn)) && areCosts(settled.items, turn);
  // Only how much it was is open: what it was for waits for that.
  if (isCost) return askWhatFor({ ...settled, isCost, said: [batch.said, words].filter(Boolean).join(', ') }, session);
  return costIn(batch, words, turn) ?? (changes(turn) ? askWhatFor(settled, session, words) : null);
}

/** The reply to slips that wait until somebody has said what they were for */
export async function answerSlips(
  drafts: SlipDrafts,
  batch: SlipBatchDraft,
  turn: Turn,
): Promise<AssistantTurnResult | null> {
  const { session, words, options } = turn;
  const said = readAnswer(words);
  // "Hapana, ni cash withdraw"
  const anew = said === 'no' ? chosenAnew(words) : null;
  if (anew) return answerSlips(drafts, batch, createTurn(anew.reply, session, options));
  // What was previewed since then is what a yes or no is for.
  if (said && session.pendingAction) return null;
  if (said === 'no') return afterRefusal(batch, turn);
  const proposed = said === 'yes' ? amountProposed(batch) : amountChosen(batch, words);
  if (proposed) return answerSlips(drafts, batch, createTurn(proposed, session, options));
  const first = hasQuestionWord(words) ? null : await settleFirst(drafts, batch, turn);
  if (first) return first;
  const read = said === 'yes' && batch.isCost ? sumSlipBatchAmounts(batch.items) : 0;
  const items = withAmountsSeen(batch.items);
  const agreed =
    read > 0
      ? await recordTruckCost({ ...batch, items, totalAmount: read }, createTurn('', session, turn.options))
      : null;
  if (agreed) return agreed;
  if (said === 'yes' || !words) return askWhatFor(batch, session);
  return hasQuestionWord(words) ? null : recordAsSaid(drafts, batch, turn);
}
