import { fieldText } from '@/core/json/jsonRecord';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { formatSlipHintsSummary } from '@/records/documents/slipHints';

import { beginsWithCommand } from '../../language/commandWords';
import { createPhraseRegex, createStartPhraseRegex } from '../../language/phrases';
import { isQuestionMessage, isRecordViewRequest } from '../../language/questionChecks';
import { findNameRanges } from '../../reading/findUnexplainedWords';
import { type MentionedAmount, readMentionedAmounts } from '../../reading/mentionedAmounts';
import { readNote } from '../../reading/readNote';
import { isOnlyAmount, readReplyAmount, readReplyShillings } from '../../reading/readReplyAmount';
import { platesIn } from '../../reading/readReplyPlate';
import { readYesOrNo } from '../../reading/readYesOrNo';
import { readTextAfterNo } from '../../reading/replyWords';
import type { Conversation } from '../../turn/conversation';
import { keepOnlyParentDrafts, withOpenDraft } from '../../turn/draftSlots';
import type { AssistantSession } from '../../turn/session';
import { type AssistantTurnResult, createTurn, type Turn } from '../../turn/turn';
import { closedDraftNote, withClosedDraft } from '../../turn/waitingAnswers';
import { isPaymentCommand } from '../commandChecks';
import { hasUnconfirmedSubmission, readBookedRecords } from '../confirmAndPost';
import { loadPartyNames } from '../knownNames';
import { isKnownOwnerName, isOwnerOnlyRequest } from '../personal/personalFinanceConversation';
import { joinParagraphs } from '../talk/moneyTexts';
import { addSlipsToDraft } from './addSlipsToDraft';
import {
  applyDuplicateAnswer,
  askAboutDuplicateSlips,
  haveNoCommonWord,
  markDuplicateSlips,
  possibleSlipAmounts,
  readDuplicateAnswer,
} from './duplicateSlips';
import { fill, type SlipTaker, withSharedFacts } from './fillDraft';
import { explainNonPaymentDocuments, mentionsPaid } from './nonPaymentDocuments';
import {
  areInDollars,
  effectiveSlipBatchAmount,
  formatSlipBatchSummary,
  joinSlipLabels,
  mergeSlipBatchFromText,
  readSlipBatch,
  removeKnownSlips,
  removeOwedAmount,
  repeatedSlipsMessage,
  type SlipBatchDraft,
  type SlipBatchItem,
  selectSlipByTypedAmount,
  slipBatchQuestion,
  startSlipBatchDraft,
  sumSlipBatchAmounts,
  sumSlipDollars,
} from './slipBatch';
import {
  askWhichPayeeFirst,
  buildInvoicePaymentCommands,
  buildInvoicePhrase,
  buildOwnerExpenseCommand,
  buildPartyPhrase,
  buildSlipCommand,
  buildSlipPartiesPhrase,
  buildTopupCommands,
  buildTruckPhrase,
  buildWithdrawalCommand,
  expandSupplierNames,
  findLikelySlipAction,
  findOtherSlipInvoices,
  findTopupPayees,
  isAmountPerTruck,
  isForSupplierBalance,
  isSamePayee,
  isSupplierPayment,
  mentionsOtherParty,
  readFullAccountName,
} from './slipCommands';
import { needsOnlyCostAmount, reviewTruckCostSlips, withUnpaidBillAmounts } from './slipCosts';
import {
  askForPaidAmount,
  askForPaymentDate,
  formatSlipDoubts,
  markBillForReview,
  markOppositePaymentsForReview,
  removeIncomingSlips,
  slipAmountSuggestions,
} from './slipDoubts';
import {
  parseSlipBatchAction,
  readCorrectedPurpose,
  readInformalSlipAction,
  removeSlipPurpose,
  SLIP_ACTIONS,
  type SlipBatchAction,
  slipFlows,
} from './slipFlows';
import { readDraftPayment, readSlipsOfDraft, withDraftAmount, withSlips } from './slipsOfDraft';
import { isTruckCost, referToOrderPayments, referToTruckCosts } from './truckCostRequests';
import { withMatchingRecords } from './withMatchingRecords';

/** Payments of invoices have buttons with the invoice number instead. */
const CHOICES = SLIP_ACTIONS.filter((action) => action !== 'invoice_payment').map((action) => slipFlows[action].label);
const MOST_INVOICES = 3;
const CHANGES = createStartPhraseRegex(
  'kiasi, amount, jumla, total, tarehe, date, maelezo, narration, description, note, kumbuka',
);
const HANDS_OVER = createPhraseRegex('pakia slip');
const HOW_TO =
  'Bonyeza kitufe cha "Slip ya malipo" chini ya sehemu ya kuandikia, kisha chagua picha au PDF, moja au zaidi. ' +
  'Kwenye kompyuta unaweza pia kuburuta faili hapa.';

export interface SlipConversation extends Conversation<unknown> {
  /** Puts slips into the open draft, or into a new one if their purpose is clear. Otherwise the user is asked. */
  takeSlips(
    slips: readonly SlipBatchItem[],
    turn: Turn,
    chosen?: SlipBatchAction | 'truck_cost',
  ): Promise<AssistantTurnResult>;
  /**
   * Moves the slips to another kind of draft: "hapana, ni cash withdraw" (no, it's a cash withdrawal). Null for any
   * other text.
   */
  chooseAgain(turn: Turn): Promise<AssistantTurnResult | null>;
}

const ANY_AMOUNT = 100_000;
const BETWEEN_PARTIES: readonly SlipBatchAction[] = [
  'personal_expense',
  'personal_revenue',
  'balance_transfer',
  'supplier_topup',
];
const NOTHING_BOOKED = 'Sijarekodi kitu.';

function openBatch({ slipBatchDraft }: AssistantSession): SlipBatchDraft | null {
  const batch = slipBatchDraft && readSlipBatch(slipBatchDraft);
  return batch?.awaitingActionChoice ? batch : null;
}

function ask(
  batch: SlipBatchDraft,
  session: AssistantSession,
  reply = '',
  likely: SlipBatchAction | null = null,
): AssistantTurnResult {
  const { untaken } = readReplyShillings(readNote(reply).rest);
  const invoices = batch.items.flatMap((item) => item.invoices ?? []).slice(0, MOST_INVOICES);
  const mayBePaid = batch.items.some(({ into }) => into) ? [slipFlows.invoice_payment.label] : [];
  const paid = invoices.length > 0 ? invoices.map((number) => `Lipa invoice ${number}`) : mayBePaid;
  const first = [...paid, ...(likely ? [slipFlows[likely].label] : [])];
  return {
    message: joinParagraphs(untaken && `Sijachukua ${untaken}.`, formatSlipBatchSummary(batch)),
    suggestions: [
      ...(batch.totalAmount ? [] : slipAmountSuggestions(batch.items, sumSlipBatchAmounts(batch.items))),
      ...(batch.isCost ? [] : new Set([...first, ...CHOICES])),
    ],
    session: withOpenDraft(session, 'slipBatchDraft', batch),
  };
}

/** Whether a reply changes the total, the date or the note. Other texts may belong to another conversation. */
function changes({ typedText }: Turn): boolean {
  return CHANGES.test(typedText) || (readReplyAmount(typedText) !== null && !beginsWithCommand(typedText));
}

/** `takers` are the conversations whose drafts slips can fill. `order` answers any order of money. */
export function createSlipConversation(
  takers: () => readonly SlipTaker[],
  order: (turn: Turn) => Promise<AssistantTurnResult | null>,
): SlipConversation {
  function takerOf(action: SlipBatchAction): SlipTaker {
    const taker = takers().find(({ slot }) => slot === slipFlows[action].slot);
    if (!taker) throw new Error(`No draft takes slips for ${action}.`);
    return taker;
  }

  /**
   * The kind of draft that an order about these slips asks for. Null if its amount isn't on the slips, because then
   * it's a separate order.
   */
  function orderedIn(turn: Turn, slips: readonly SlipBatchItem[]): SlipBatchAction | null {
    const theirs = [sumSlipBatchAmounts(slips), ...slips.flatMap(({ hints }) => possibleSlipAmounts(hints))].filter(
      Boolean,
    );
    const isOther = ({ value, isDoubtful }: MentionedAmount) =>
      theirs.length > 0 && !isDoubtful && !theirs.includes(value ?? 0);
    const isForPayee = slips.some(
      ({ hints }) => hints.beneficiary && !haveNoCommonWord(hints.beneficiary, turn.typedText),
    );
    if ((!isForPayee && readMentionedAmounts(turn.typedText).some(isOther)) || isRecordViewRequest(turn)) return null;
    const slot = takers().find((taker) => taker.isStart(turn))?.slot;
    return SLIP_ACTIONS.find((action) => slipFlows[action].slot === slot) ?? readInformalSlipAction(turn.typedText);
  }

  /** The purpose that a reply chooses. Null for questions. */
  function choiceIn(turn: Turn, slips = openBatch(turn.session)?.items ?? []): SlipBatchAction | null {
    return isQuestionMessage(turn.typedText) ? null : (parseSlipBatchAction(turn.typedText) ?? orderedIn(turn, slips));
  }

  /** Whether a draft's summary is shown. It lists what is unclear about the slips. */
  function isSummedUp(session: AssistantSession): boolean {
    return takers().some(({ slot }) => session[slot]?.awaitingConfirmation === true);
  }

  /**
   * Puts a batch into a draft and returns the draft's next question or its summary. `each` is the amount for each of
   * several trucks.
   */
  function lay(
    batch: SlipBatchDraft,
    taker: SlipTaker,
    start: Turn,
    each?: number,
  ): Promise<AssistantTurnResult | null> {
    const { session } = fill(taker, withSharedFacts(batch), start);
    // A typed total replaces the sum of the slips and any other figure in the reply.
    const isInDollars = taker.slot === 'invoicePaymentDraft' && areInDollars(batch.items);
    const whole = isInDollars ? (batch.totalAmount ?? sumSlipDollars(batch.items)) : effectiveSlipBatchAmount(batch);
    const amount = each ?? whole;
    const draftOfSlips = session[taker.slot] ?? {};
    const filled = amount > 0 ? withDraftAmount(draftOfSlips, amount) : draftOfSlips;
    const draft = withSlips(filled, batch.items, each ?? sumSlipBatchAmounts(batch.items));
    return taker.answer(createTurn('', { ...session, [taker.slot]: draft }, start.options));
  }

  /**
   * Reads what the user says about the slips as an order, completed with their amount. Null if it's not a complete
   * order.
   */
  async function orderedWith(batch: SlipBatchDraft, turn: Turn): Promise<AssistantTurnResult | null> {
    const { typedText, session, options } = turn;
    const amount = effectiveSlipBatchAmount(batch);
    const named = readMentionedAmounts(typedText).filter(({ isDoubtful }) => !isDoubtful);
    const each = named.find(({ value }) => isAmountPerTruck(typedText, value ?? 0, amount))?.value ?? undefined;
    const isTheirs = named.every(({ value }) => value === amount || value === each);
    const cameIn = batch.items.some(
      ({ into, invoices = [], hints }) => into || invoices.length > 0 || hints.isReceived,
    );
    if (amount === 0 || cameIn || !isTheirs || !/\p{L}/u.test(typedText) || isQuestionMessage(typedText)) return null;
    const names = await loadPartyNames(turn);
    const isOfSupplier = batch.items.every((slip) => isSupplierPayment(slip, names));
    // For a withdrawal, the slip has more details than the order.
    if (readInformalSlipAction(typedText) === 'cash_withdraw' && !isOfSupplier) return null;
    const read = async (whole: string) =>
      whole ? await order(createTurn(whole, keepOnlyParentDrafts(session), options)) : null;
    const takerFor = (asked: AssistantTurnResult | null, isWhole: boolean) =>
      takers().find(({ slot }) => asked?.session[slot] && (!isWhole || asked.session[slot]?.awaitingConfirmation));
    const said = await read(buildSlipCommand(batch, typedText, amount, names));
    const isWhole = takerFor(said, true) !== undefined;
    const ordered = isWhole ? said : await read(buildOwnerExpenseCommand(batch, typedText, amount, names));
    const taker = takerFor(ordered, isWhole);
    const ofOrder = each ? batch : mergeSlipBatchFromText(batch, typedText);
    const isNoCash = taker?.slot === 'cashWithdrawDraft' && isOfSupplier;
    // The slip proves that an account has paid. So it's a top-up, neither a plain addition to a balance nor a
    // withdrawal of cash.
    if (taker?.slot === 'supplierBalanceAddDraft' || isNoCash) return choose(ofOrder, 'supplier_topup', turn);
    return ordered && taker ? lay(ofOrder, taker, createTurn('', ordered.session, options), each) : null;
  }

  /** Opens the chosen draft with the words that the user wrote about the slips. */
  async function startOf(batch: SlipBatchDraft, action: SlipBatchAction, reply: string, turn: Turn): Promise<Turn> {
    const { session, options } = turn;
    const { opening, slot } = slipFlows[action];
    const free = keepOnlyParentDrafts(session);
    const names = await loadPartyNames(turn);
    const isNamed = /\p{L}/u.test(`${reply}${batch.said ?? ''}`);
    const party = isNamed
      ? buildPartyPhrase(batch, action, reply, names)
      : buildSlipPartiesPhrase(batch, action, names);
    // The user's own note is passed on as part of the order.
    const note = batch.narration ? ` maelezo ${batch.narration}` : '';
    const withdrawn = action === 'cash_withdraw' ? buildWithdrawalCommand(batch, reply, names) : '';
    if (withdrawn) return createTurn(`${opening} ${withdrawn}`, free, options);
    const isBetween = BETWEEN_PARTIES.includes(action);
    if (isBetween && /\p{L}/u.test(`${reply}${party}`) && readMentionedAmounts(reply).length === 0) {
      const ordered = await order(createTurn(`${opening} ${reply}${party} ${ANY_AMOUNT}`, free, options));
      const draft = ordered?.session[slot];
      // Removes the placeholder amount. The slips have the real one.
      const begun = ordered && draft && { ...ordered.session, [slot]: withDraftAmount(draft, undefined) };
      if (begun) return createTurn(note.trim(), begun, options);
    }
    // If the words contain no other name, they are a note: "topup mbili za jana" (two top-ups from yesterday).
    const isNote = isBetween && !note && reply.trim() !== '' && !mentionsOtherParty(batch, reply, names);
    const said = isNote ? `${party} maelezo ${reply}` : ` ${reply}${party}`;
    const truck = buildTruckPhrase(batch, action, reply);
    return createTurn(`${opening}${buildInvoicePhrase(batch, action, reply)}${said}${truck}${note}`, free, options);
  }

  /** Starts the first of several payments. The next one follows when the user has confirmed the one before. */
  async function inTurn(orders: readonly string[] | null, turn: Turn): Promise<AssistantTurnResult | null> {
    const [first, ...laterRequests] = orders ?? [];
    const next = first ? await order(createTurn(first, keepOnlyParentDrafts(turn.session), turn.options)) : null;
    if (!next || !takers().some(({ slot }) => next.session[slot])) return null;
    const later = `Baada ya hii: ${laterRequests.map((words) => `"${words}"`).join(', ')}.`;
    return { ...next, message: joinParagraphs(next.message, later), session: { ...next.session, laterRequests } };
  }

  /** Puts the slips into the kind of draft that the user has chosen. */
  async function choose(all: SlipBatchDraft, action: SlipBatchAction, turn: Turn): Promise<AssistantTurnResult> {
    const { label } = slipFlows[action];
    const waiting = withOpenDraft(turn.session, 'slipBatchDraft', all);
    const taker = takerOf(action);
    const names = await loadPartyNames(turn);
    const reply = expandSupplierNames(
      all,
      removeSlipPurpose(readNote(removeOwedAmount(turn.typedText)).rest, action),
      names,
    );
    const meant = selectSlipByTypedAmount(all);
    const payees = findTopupPayees(meant, action, `${reply}${buildPartyPhrase(meant, action, reply, names)}`, names);
    if (payees.length > 1)
      return (await inTurn(buildTopupCommands(meant), turn)) ?? askWhichPayeeFirst(meant, payees, label, waiting);
    const ofPayee = meant.items.filter(({ hints }) => isSamePayee(hints.beneficiary, payees[0]));
    const batch = payees.length > 0 ? { ...meant, items: ofPayee } : meant;
    const left = joinSlipLabels(all.items.filter((slip) => !batch.items.includes(slip)));
    // "Topup mbili, moja mafuta moja bima" (two top-ups, one for fuel, one for insurance) is about all slips, not a
    // note for one.
    const isOfAll = left !== '' && !mentionsOtherParty(all, reply, names);
    const next = await lay(batch, taker, await startOf(batch, action, isOfAll ? '' : reply, turn));
    // If the user may not record this, the slips stay available.
    if (!next?.session[taker.slot]) return { message: next?.message ?? '', session: waiting };
    const amount = effectiveSlipBatchAmount(batch);
    const total = amount > 0 ? `Jumla kutoka slip: ${formatMoneyWhole(amount)}` : '';
    const invoices = findOtherSlipInvoices(batch, action, reply).join(', ');
    return {
      ...next,
      message: joinParagraphs(
        [`Sawa — ${label}.`, total].filter(Boolean).join('\n'),
        left && `Haya ni malipo ya ${joinSlipLabels(batch.items)} tu. Ukimaliza, pakia tena: ${left}.`,
        invoices && `Slip hii ni ya ${invoices} pia. Baada ya malipo haya ipakie tena kwa ${invoices}.`,
        next.message,
      ),
    };
  }

  /** Opens a draft if the purpose is clear. Otherwise asks what the slips are for. */
  async function goOn(batch: SlipBatchDraft, turn: Turn, chosen: SlipBatchAction | null): Promise<AssistantTurnResult> {
    const [only, another] = batch.items;
    const isSingle = only !== undefined && !another;
    const names = await loadPartyNames(turn);
    const likely = isSingle && !batch.isCost ? findLikelySlipAction(only, names) : null;
    const isTopup = isSingle && !batch.isCost && isForSupplierBalance(only, turn.typedText, names);
    // A deposit alone doesn't prove a top-up: it may have been for anything.
    const action = chosen ?? (isTopup ? 'supplier_topup' : likely === 'supplier_topup' ? null : likely);
    // In "Kopa Ridge wamelipa, imeingia operations" (Kopa Ridge have paid, it went to operations), only the account is
    // new.
    const account = readFullAccountName(turn.typedText, names);
    const said = chosen ? turn : createTurn(account && `benk ${account}`, turn.session, turn.options);
    const likeliest = likely ?? (isSingle && isSupplierPayment(only, names) ? 'supplier_topup' : null);
    const next = await (action ? choose(batch, action, said) : ask(batch, turn.session, '', likeliest));
    const cost =
      action || batch.isCost ? null : (referToTruckCosts(batch.items, turn) ?? (await referToOrderPayments(turn)));
    const read = isSingle ? formatSlipHintsSummary(only.hints) : '';
    const question = cost?.message ?? slipBatchQuestion(batch);
    const answer = action || !isSingle ? next.message.replace(slipBatchQuestion(batch), question) : question;
    return {
      ...next,
      message: joinParagraphs(read, answer),
      suggestions: [...(cost?.suggestions ?? []), ...(next.suggestions ?? [])],
    };
  }

  /** Questions that come first: duplicate payments, dates in the future, several invoices, unclear amounts. */
  async function askFirst(
    batch: SlipBatchDraft,
    turn: Turn,
    action: SlipBatchAction | null,
  ): Promise<AssistantTurnResult | null> {
    const isOfInvoice = action === null || action === 'invoice_payment';
    return (
      askAboutDuplicateSlips(batch, turn.session) ??
      askForPaymentDate(batch, turn.session) ??
      (isOfInvoice ? await inTurn(await buildInvoicePaymentCommands(batch, turn), turn) : null) ??
      askForPaidAmount(batch, turn.session)
    );
  }

  /** Continues with what the user said before these questions. */
  async function afterFirst({ chosen = '', ...batch }: SlipBatchDraft, turn: Turn): Promise<AssistantTurnResult> {
    const asked = createTurn(chosen, withOpenDraft(turn.session, 'slipBatchDraft', batch), turn.options);
    const isChoice = choiceIn(asked) !== null;
    return (
      (await orderedWith(batch, asked)) ??
      (isChoice ? await conversation.answer(asked) : null) ??
      goOn(batch, asked, null)
    );
  }

  const conversation: SlipConversation = {
    slot: 'slipBatchDraft',
    isStart: ({ normalizedText }) => HANDS_OVER.test(normalizedText),
    changes: (_, turn) => choiceIn(turn) !== null || CHANGES.test(turn.typedText),
    belongsToDraft: (_, turn) =>
      turn.typedText === '' ||
      readYesOrNo(turn.typedText) !== null ||
      choiceIn(turn) !== null ||
      changes(turn) ||
      referToTruckCosts(openBatch(turn.session)?.items ?? [], turn, openBatch(turn.session)?.said) !== null ||
      (openBatch(turn.session)?.items.some(({ like }) => like) === true &&
        readDuplicateAnswer(turn.typedText) !== null),
    async answer(turn) {
      const { session, typedText } = turn;
      const batch = openBatch(session);
      if (!batch) return HANDS_OVER.test(turn.normalizedText) ? { message: HOW_TO, session } : null;
      const said = readYesOrNo(typedText);
      // If something else was shown for confirmation since then, "yes" or "no" answers that.
      if (said && session.pendingAction) return null;
      if (said !== 'no' && !isQuestionMessage(typedText)) {
        const isSame = readDuplicateAnswer(typedText);
        const settled =
          isSame === null ? mergeSlipBatchFromText(batch, typedText) : applyDuplicateAnswer(batch, isSame);
        const chosen = choiceIn(turn) ? typedText : batch.chosen;
        const question = await askFirst({ ...settled, chosen }, turn, choiceIn(turn));
        if (question) return question;
        const isSettled = isSame !== null && batch.items.some(({ like }) => like);
        if (isSettled || askForPaymentDate(batch, session) || askForPaidAmount(batch, session))
          return afterFirst(settled, turn);
      }
      const other = said === 'no' ? readTextAfterNo(typedText) : '';
      if (CHANGES.test(other) || isOnlyAmount(other)) return ask(mergeSlipBatchFromText(batch, other), session, other);
      const costIn = (meant: string) => {
        const told = CHANGES.test(meant)
          ? null
          : referToTruckCosts(batch.items, { ...turn, typedText: meant }, batch.said);
        return told && { ...told, suggestions: [slipFlows.monthly_expense.label, ...(told.suggestions ?? [])] };
      };
      if (other && costIn(other)) return costIn(other);
      if (said === 'no') return { message: 'Slip batch imeghairiwa.', session: keepOnlyParentDrafts(session) };
      if (said === 'yes' || !typedText) return ask(batch, session);
      if (isQuestionMessage(typedText)) return null;
      const action =
        choiceIn(turn) ??
        ((await isOwnerOnlyRequest(turn)) || (await isKnownOwnerName(turn)) ? 'personal_expense' : null);
      if (action) {
        return choose(mergeSlipBatchFromText(batch, typedText), action, turn);
      }
      // The words of a note don't choose a purpose.
      const meant = CHANGES.test(typedText) ? createTurn('', session, turn.options) : turn;
      const recorded = await reviewTruckCostSlips(mergeSlipBatchFromText(batch, typedText), meant);
      if (recorded) return recorded;
      const cost = costIn(typedText);
      if (cost) return cost;
      return changes(turn) ? ask(mergeSlipBatchFromText(batch, typedText), session, typedText) : null;
    },
    /** Orders about the waiting slips: "lipa Ulinzi kutoka NMB" (pay Ulinzi from NMB). */
    async takes(turn) {
      const isOfOwner = findNameRanges(turn.typedText, (await loadPartyNames(turn)).owner).length > 0;
      const batch = isPaymentCommand(turn.typedText) || isOfOwner ? openBatch(turn.session) : null;
      return batch && orderedWith(batch, turn);
    },
    async chooseAgain(turn) {
      const { typedText, session, options } = turn;
      const open = takers().find(({ slot }) => session[slot]);
      const draft = open && session[open.slot];
      const items = readSlipsOfDraft(draft?.papers)?.items ?? [];
      const chosen = isQuestionMessage(typedText) ? null : readCorrectedPurpose(typedText);
      const hasOwnAmount = readMentionedAmounts(typedText).some(({ isDoubtful }) => !isDoubtful);
      if (!draft || items.length === 0 || !chosen || hasOwnAmount) return null;
      const isSame = takerOf(chosen.action) === open;
      // "Personal expense" below the summary of a personal expense changes nothing.
      if (isSame && !removeSlipPurpose(chosen.reply, chosen.action).trim()) {
        return open.answer(createTurn('', session, options));
      }
      if (isSame && chosen.action !== 'invoice_payment') return null;
      if (readBookedRecords(draft.booked).length > 0 || hasUnconfirmedSubmission(fieldText(draft.postingId)))
        return null;
      const amount = Number(readDraftPayment(draft).amount);
      const isTyped = amount > 0 && amount !== sumSlipBatchAmounts(items);
      const batch = { ...startSlipBatchDraft(items), totalAmount: isTyped ? amount : undefined };
      return choose(batch, chosen.action, createTurn(chosen.reply, session, options));
    },
    async takeSlips(handed, turn, purpose) {
      const { session } = turn;
      const named = purpose === 'truck_cost' ? undefined : purpose;
      const names = await loadPartyNames(turn);
      const known = await Promise.all(handed.map((slip) => withMatchingRecords(slip, turn)));
      const { message: others, suggestions, payments } = explainNonPaymentDocuments(known, turn);
      // If no truck is named, "mafuta ya Mkuki" (Mkuki's fuel) with a payment to Mkuki tops up their balance.
      const isOfTruck = platesIn(turn.typedText).length > 0 || payments.some(({ hints }) => hints.truckPlate);
      const isTopup = !isOfTruck && payments.length > 0 && payments.every((slip) => isSupplierPayment(slip, names));
      const isCost = purpose === 'truck_cost' || (isTruckCost(turn.typedText, names) && !isTopup);
      // An amount that the user writes with the slips is for these slips, not for older ones.
      const chosen = named ?? (isCost ? null : choiceIn(turn, []));
      if (payments.length === 0) return { message: joinParagraphs(others, NOTHING_BOOKED), session, suggestions };
      const slips = markOppositePaymentsForReview(
        // If the user says that a bill was paid, its amount isn't asked for. The summary still warns that a bill proves
        // nothing.
        mentionsPaid(turn.typedText) ? payments : payments.map(markBillForReview),
        chosen === 'personal_revenue' || chosen === 'invoice_payment',
      );
      const open = takers().find(({ slot }) => session[slot]);
      if (open && (!chosen || takerOf(chosen) === open)) {
        const next = await addSlipsToDraft(open, slips, turn, isSummedUp);
        return { ...next, message: joinParagraphs(others, next.message) };
      }

      const costs = { ...startSlipBatchDraft(slips), isCost: isCost || undefined };
      const recorded = named || open || isTopup ? null : await reviewTruckCostSlips(costs, turn);
      if (recorded) {
        const { message } = recorded;
        return {
          ...recorded,
          message:
            joinParagraphs(others, formatSlipDoubts(withUnpaidBillAmounts(slips)), message) +
            closedDraftNote(withClosedDraft(turn)),
        };
      }
      const batch = openBatch(session) ?? startSlipBatchDraft();
      const added = removeKnownSlips(slips, batch.items);
      const said = chosen ? batch.said : turn.typedText || batch.said;
      const joined = {
        ...batch,
        said,
        items: [...batch.items, ...markDuplicateSlips(added, batch.items)],
        isCost: isCost && !named ? needsOnlyCostAmount(slips, turn) : undefined,
      };
      const all = chosen ? mergeSlipBatchFromText(joined, turn.typedText) : joined;
      const choice = named ? `${slipFlows[named].label} ${turn.typedText}` : turn.typedText;
      const question = await askFirst({ ...all, chosen: choice || batch.chosen }, turn, chosen);
      const waiting = withOpenDraft(session, 'slipBatchDraft', all);
      const paid = removeIncomingSlips(all);
      const ordered = question || named || all.isCost ? null : await orderedWith(paid, { ...turn, session: waiting });
      const next = question ?? ordered ?? (await goOn(all, turn, chosen));
      const doubts = isSummedUp(next.session) ? '' : formatSlipDoubts(added, batch.items.length > 0);
      const cameIn = ordered ? joinSlipLabels(all.items.filter((slip) => !paid.items.includes(slip))) : '';
      const leftOut = cameIn && `Sijahesabu pesa iliyoingia: ${cameIn}.`;
      const note = openBatch(session) ? '' : closedDraftNote(withClosedDraft(turn));
      const repeated = repeatedSlipsMessage(slips.filter((slip) => !added.includes(slip)));
      return {
        ...next,
        message: joinParagraphs(others, doubts, repeated, leftOut, next.message) + note,
        suggestions: [...(isSummedUp(next.session) ? [] : suggestions), ...(next.suggestions ?? [])],
      };
    },
  };
  return conversation;
}
