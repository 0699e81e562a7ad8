import { fieldText } from '@/core/json/jsonRecord';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { formatSlipHintsSummary } from '@/records/documents/slipHints';

import { beginsWithCommand } from '../../language/commandWords';
import { anywhere, atStart } from '../../language/phrases';
import { asksForRecords, hasQuestionWord } from '../../language/questionTests';
import { type NamedAmount, readNamedAmounts } from '../../reading/namedAmounts';
import { readAnswer } from '../../reading/readAnswer';
import { readNote } from '../../reading/readNote';
import { isOnlyAmount, readReplyAmount, readShillings } from '../../reading/readReplyAmount';
import { platesIn } from '../../reading/readReplyPlate';
import { afterNo } from '../../reading/replyWords';
import { namePlacesIn } from '../../reading/wordAccount';
import type { Conversation } from '../../turn/conversation';
import { onlyOpenWork, openDraft } from '../../turn/draftSlots';
import type { AssistantSession } from '../../turn/session';
import { type AssistantTurnResult, createTurn, type Turn } from '../../turn/turn';
import { closedDraftNote, closing } from '../../turn/waitingAnswers';
import { partyNames } from '../knownNames';
import { movesOrPays } from '../orderTests';
import { isOwnerAlone, namesKnownOwner } from '../personal/personalFinance';
import { mayBeBooked, readBooked } from '../postOnce';
import { paragraphs } from '../talk/moneyTexts';
import { addToOpen } from './addToOpen';
import { asOne, fill, type SlipTaker } from './fillDraft';
import { saysPaid, tellNoPayments } from './noPayment';
import { isTruckCost, tellOrder, tellTruckCost } from './otherPapers';
import {
  areInDollars,
  effectiveSlipBatchAmount,
  formatSlipBatchSummary,
  labelsOf,
  mergeSlipBatchFromText,
  newSlips,
  onlyMeant,
  questionOf,
  readSlipBatch,
  type SlipBatchDraft,
  type SlipBatchItem,
  startSlipBatchDraft,
  sumOfDollars,
  sumSlipBatchAmounts,
  toldRepeated,
  withoutOwed,
} from './slipBatch';
import { areCosts, asCosts, recordTruckCost } from './slipCosts';
import { amountChips, askOfDay, askOfPaid, ofOneWay, tellDoubts, withBillAsked, withoutOtherWay } from './slipDoubts';
import {
  besidesChoice,
  chosenAnew,
  namedLoosely,
  parseSlipBatchAction,
  SLIP_ACTIONS,
  type SlipBatchAction,
  slipFlows,
} from './slipFlows';
import { withRecords } from './slipInRecords';
import {
  accountNamed,
  askPayee,
  invoiceOf,
  isForBalance,
  isSamePayee,
  isSumOfEach,
  likelyActionOf,
  namesOthers,
  orderOfSlips,
  otherInvoicesOn,
  ownerExpenseOf,
  paidSupplier,
  partiesOnPapers,
  partyOf,
  payeesMeant,
  paymentsOf,
  topupsOf,
  truckOf,
  withdrawalOf,
  withNamesOfPapers,
} from './slipPurpose';
import { paidIn, readSlipsOfDraft, withPaid, withSlips } from './slipsOfDraft';
import { amountsOf, areOthers, askOfTwins, readTwinAnswer, withTwinAnswer, withTwins } from './slipTwins';

/** Invoices are named by their number. */
const CHOICES = SLIP_ACTIONS.filter((action) => action !== 'invoice_payment').map((action) => slipFlows[action].label);
const MOST_INVOICES = 3;
const CHANGES = atStart('kiasi, amount, jumla, total, tarehe, date, maelezo, narration, description, note, kumbuka');
const HANDS_OVER = anywhere('pakia slip');
const HOW_TO =
  'Gusa kitufe "Slip ya malipo" chini ya sehemu ya kuandika, kisha chagua picha au PDF — moja au nyingi. ' +
  'Kwenye kompyuta unaweza pia kuburuta faili hapa.';

export interface SlipConversation extends Conversation<unknown> {
  /**
   * Lays slips into the draft that is open, or into one that the user names beside them. Else a single one with a clear
   * purpose opens its draft, and all others wait for an answer what they were for.
   */
  takeSlips(
    slips: readonly SlipBatchItem[],
    turn: Turn,
    chosen?: SlipBatchAction | 'truck_cost',
  ): Promise<AssistantTurnResult>;
  /** "Hapana, ni cash withdraw": the slips of the draft that is open become another one; null for any other text. */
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
  const { untaken } = readShillings(readNote(reply).rest);
  const invoices = batch.items.flatMap((item) => item.invoices ?? []).slice(0, MOST_INVOICES);
  const mayBePaid = batch.items.some(({ into }) => into) ? [slipFlows.invoice_payment.label] : [];
  const paid = invoices.length > 0 ? invoices.map((number) => `Lipa invoice ${number}`) : mayBePaid;
  const first = [...paid, ...(likely ? [slipFlows[likely].label] : [])];
  return {
    message: paragraphs(untaken && `Sijachukua ${untaken}.`, formatSlipBatchSummary(batch)),
    suggestions: [
      ...(batch.totalAmount ? [] : amountChips(batch.items, sumSlipBatchAmounts(batch.items))),
      ...(batch.isCost ? [] : new Set([...first, ...CHOICES])),
    ],
    session: openDraft(session, 'slipBatchDraft', batch),
  };
}

/** Does a reply change the total, the day or the note? A text without such a word may be meant for anybody. */
function changes({ words }: Turn): boolean {
  return CHANGES.test(words) || (readReplyAmount(words) !== null && !beginsWithCommand(words));
}

/** `takers` are the drafts that slips can fill, and `order` understands orders in any words. */
export function slipConversation(
  takers: () => readonly SlipTaker[],
  order: (turn: Turn) => Promise<AssistantTurnResult | null>,
): SlipConversation {
  function takerOf(action: SlipBatchAction): SlipTaker {
    const taker = takers().find(({ slot }) => slot === slipFlows[action].slot);
    if (!taker) throw new Error(`No draft takes slips for ${action}.`);
    return taker;
  }

  /** The kind of an order for the money of the slips: "topup Gurudumu kutoka NMB". With other money, for others, it is its own. */
  function orderedIn(turn: Turn, slips: readonly SlipBatchItem[]): SlipBatchAction | null {
    const theirs = [sumSlipBatchAmounts(slips), ...slips.flatMap(({ hints }) => amountsOf(hints))].filter(Boolean);
    const isOther = ({ value, isDoubtful }: NamedAmount) =>
      theirs.length > 0 && !isDoubtful && !theirs.includes(value ?? 0);
    const isForPayee = slips.some(({ hints }) => hints.beneficiary && !areOthers(hints.beneficiary, turn.words));
    if ((!isForPayee && readNamedAmounts(turn.words).some(isOther)) || asksForRecords(turn)) return null;
    const slot = takers().find((taker) => taker.starts(turn))?.slot;
    return SLIP_ACTIONS.find((action) => slipFlows[action].slot === slot) ?? namedLoosely(turn.words);
  }

  /** What a reply chooses; nothing while it asks something. */
  function choiceIn(turn: Turn, slips = openBatch(turn.session)?.items ?? []): SlipBatchAction | null {
    return hasQuestionWord(turn.words) ? null : (parseSlipBatchAction(turn.words) ?? orderedIn(turn, slips));
  }

  /** Its summary tells the doubts itself. */
  function isSummedUp(session: AssistantSession): boolean {
    return takers().some(({ slot }) => session[slot]?.awaitingConfirmation === true);
  }

  /** Lays the slips of a batch into a draft, which at once asks on or sums up. Of several trucks, it has what `each` has cost. */
  function lay(
    batch: SlipBatchDraft,
    taker: SlipTaker,
    start: Turn,
    each?: number,
  ): Promise<AssistantTurnResult | null> {
    const { session } = fill(taker, asOne(batch), start);
    // A total that was typed takes the place of the slips' sum, and of any other number in the reply.
    const isInDollars = taker.slot === 'invoicePaymentDraft' && areInDollars(batch.items);
    const whole = isInDollars ? (batch.totalAmount ?? sumOfDollars(batch.items)) : effectiveSlipBatchAmount(batch);
    const amount = each ?? whole;
    const draftOfSlips = session[taker.slot] ?? {};
    const filled = amount > 0 ? withPaid(draftOfSlips, amount) : draftOfSlips;
    const draft = withSlips(filled, batch.items, each ?? sumSlipBatchAmounts(batch.items));
    return taker.answer(createTurn('', { ...session, [taker.slot]: draft }, start.options));
  }

  /** With the amount of the slips, what is said of them is an order like any other; null where it isn't a whole one. */
  async function orderedWith(batch: SlipBatchDraft, turn: Turn): Promise<AssistantTurnResult | null> {
    const { words, session, options } = turn;
    const amount = effectiveSlipBatchAmount(batch);
    const named = readNamedAmounts(words).filter(({ isDoubtful }) => !isDoubtful);
    const each = named.find(({ value }) => isSumOfEach(words, value ?? 0, amount))?.value ?? undefined;
    const isTheirs = named.every(({ value }) => value === amount || value === each);
    const cameIn = batch.items.some(
      ({ into, invoices = [], hints }) => into || invoices.length > 0 || hints.isReceived,
    );
    if (amount === 0 || cameIn || !isTheirs || !/\p{L}/u.test(words) || hasQuestionWord(words)) return null;
    const names = await partyNames(turn);
    const isOfSupplier = batch.items.every((slip) => paidSupplier(slip, names));
    // Its slip says more of a withdrawal than the order would.
    if (namedLoosely(words) === 'cash_withdraw' && !isOfSupplier) return null;
    const read = async (whole: string) =>
      whole ? await order(createTurn(whole, onlyOpenWork(session), options)) : null;
    const takerFor = (asked: AssistantTurnResult | null, isWhole: boolean) =>
      takers().find(({ slot }) => asked?.session[slot] && (!isWhole || asked.session[slot]?.awaitingConfirmation));
    const said = await read(orderOfSlips(batch, words, amount, names));
    const isWhole = takerFor(said, true) !== undefined;
    const ordered = isWhole ? said : await read(ownerExpenseOf(batch, words, amount, names));
    const taker = takerFor(ordered, isWhole);
    const ofOrder = each ? batch : mergeSlipBatchFromText(batch, words);
    const isNoCash = taker?.slot === 'cashWithdrawDraft' && isOfSupplier;
    // What a slip shows has left an account: a balance doesn't grow by itself, and a supplier got no cash.
    if (taker?.slot === 'supplierBalanceAddDraft' || isNoCash) return choose(ofOrder, 'supplier_topup', turn);
    return ordered && taker ? lay(ofOrder, taker, createTurn('', ordered.session, options), each) : null;
  }

  /** The draft that the words beside slips begin: between parties, they are read as any order is. */
  async function startOf(batch: SlipBatchDraft, action: SlipBatchAction, reply: string, turn: Turn): Promise<Turn> {
    const { session, options } = turn;
    const { opening, slot } = slipFlows[action];
    const free = onlyOpenWork(session);
    const names = await partyNames(turn);
    const isNamed = /\p{L}/u.test(`${reply}${batch.said ?? ''}`);
    const party = isNamed ? partyOf(batch, action, reply, names) : partiesOnPapers(batch, action, names);
    // Each draft reads the user's own note like any other, beside what the slips say.
    const note = batch.narration ? ` maelezo ${batch.narration}` : '';
    const withdrawn = action === 'cash_withdraw' ? withdrawalOf(batch, reply, names) : '';
    if (withdrawn) return createTurn(`${opening} ${withdrawn}`, free, options);
    const isBetween = BETWEEN_PARTIES.includes(action);
    if (isBetween && /\p{L}/u.test(`${reply}${party}`) && readNamedAmounts(reply).length === 0) {
      const ordered = await order(createTurn(`${opening} ${reply}${party} ${ANY_AMOUNT}`, free, options));
      const draft = ordered?.session[slot];
      // The slips have their own.
      const begun = ordered && draft && { ...ordered.session, [slot]: withPaid(draft, undefined) };
      if (begun) return createTurn(note.trim(), begun, options);
    }
    // "Topup mbili za jana": nobody is called so.
    const isNote = isBetween && !note && reply.trim() !== '' && !namesOthers(batch, reply, names);
    const said = isNote ? `${party} maelezo ${reply}` : ` ${reply}${party}`;
    const truck = truckOf(batch, action, reply);
    return createTurn(`${opening}${invoiceOf(batch, action, reply)}${said}${truck}${note}`, free, options);
  }

  /** Several payments: the next one follows the yes to the one before. */
  async function inTurn(orders: readonly string[] | null, turn: Turn): Promise<AssistantTurnResult | null> {
    const [first, ...laterRequests] = orders ?? [];
    const next = first ? await order(createTurn(first, onlyOpenWork(turn.session), turn.options)) : null;
    if (!next || !takers().some(({ slot }) => next.session[slot])) return null;
    const later = `Baada ya hii: ${laterRequests.map((words) => `"${words}"`).join(', ')}.`;
    return { ...next, message: paragraphs(next.message, later), session: { ...next.session, laterRequests } };
  }

  /** The slips become the draft of what the user has chosen, which at once asks on or sums up. */
  async function choose(all: SlipBatchDraft, action: SlipBatchAction, turn: Turn): Promise<AssistantTurnResult> {
    const { label } = slipFlows[action];
    const waiting = openDraft(turn.session, 'slipBatchDraft', all);
    const taker = takerOf(action);
    const names = await partyNames(turn);
    const reply = withNamesOfPapers(all, besidesChoice(readNote(withoutOwed(turn.words)).rest, action), names);
    const meant = onlyMeant(all);
    const payees = payeesMeant(meant, action, `${reply}${partyOf(meant, action, reply, names)}`, names);
    if (payees.length > 1) return (await inTurn(topupsOf(meant), turn)) ?? askPayee(meant, payees, label, waiting);
    const ofPayee = meant.items.filter(({ hints }) => isSamePayee(hints.beneficiary, payees[0]));
    const batch = payees.length > 0 ? { ...meant, items: ofPayee } : meant;
    const left = labelsOf(all.items.filter((slip) => !batch.items.includes(slip)));
    // "Topup mbili, moja mafuta moja bima" is said of them all.
    const isOfAll = left !== '' && !namesOthers(all, reply, names);
    const next = await lay(batch, taker, await startOf(batch, action, isOfAll ? '' : reply, turn));
    // Somebody who may not record it keeps the slips.
    if (!next?.session[taker.slot]) return { message: next?.message ?? '', session: waiting };
    const amount = effectiveSlipBatchAmount(batch);
    const total = amount > 0 ? `Jumla kutoka slip: ${formatMoneyWhole(amount)}` : '';
    const invoices = otherInvoicesOn(batch, action, reply).join(', ');
    return {
      ...next,
      message: paragraphs(
        [`Sawa — ${label}.`, total].filter(Boolean).join('\n'),
        left && `Hii ni ya ${labelsOf(batch.items)} tu. Baada yake ipakie tena: ${left}.`,
        invoices && `Slip hii ni ya ${invoices} pia. Baada ya malipo haya ipakie tena kwa ${invoices}.`,
        next.message,
      ),
    };
  }

  /** A single slip with a clear purpose opens its draft, and all others wait for an answer what they were for. */
  async function goOn(batch: SlipBatchDraft, turn: Turn, chosen: SlipBatchAction | null): Promise<AssistantTurnResult> {
    const [only, another] = batch.items;
    const isSingle = only !== undefined && !another;
    const names = await partyNames(turn);
    const likely = isSingle && !batch.isCost ? likelyActionOf(only, names) : null;
    const isTopup = isSingle && !batch.isCost && isForBalance(only, turn.words, names);
    // What was deposited may have been for anything.
    const action = chosen ?? (isTopup ? 'supplier_topup' : likely === 'supplier_topup' ? null : likely);
    // "Kopa Ridge wamelipa, imeingia operations" says no more than the invoice on the slip, but where the money is.
    const account = accountNamed(turn.words, names);
    const said = chosen ? turn : createTurn(account && `benk ${account}`, turn.session, turn.options);
    const likeliest = likely ?? (isSingle && paidSupplier(only, names) ? 'supplier_topup' : null);
    const next = await (action ? choose(batch, action, said) : ask(batch, turn.session, '', likeliest));
    const cost = action || batch.isCost ? null : (tellTruckCost(batch.items, turn) ?? (await tellOrder(turn)));
    const read = isSingle ? formatSlipHintsSummary(only.hints) : '';
    const question = cost?.message ?? questionOf(batch);
    const answer = action || !isSingle ? next.message.replace(questionOf(batch), question) : question;
    return {
      ...next,
      message: paragraphs(read, answer),
      suggestions: [...(cost?.suggestions ?? []), ...(next.suggestions ?? [])],
    };
  }

  /** Before all else: what was paid twice, in days to come, for several invoices, or nobody knows how much. */
  async function askFirst(
    batch: SlipBatchDraft,
    turn: Turn,
    action: SlipBatchAction | null,
  ): Promise<AssistantTurnResult | null> {
    const isOfInvoice = action === null || action === 'invoice_payment';
    return (
      askOfTwins(batch, turn.session) ??
      askOfDay(batch, turn.session) ??
      (isOfInvoice ? await inTurn(await paymentsOf(batch, turn), turn) : null) ??
      askOfPaid(batch, turn.session)
    );
  }

  /** What the user has said of them meanwhile goes on. */
  async function afterFirst({ chosen = '', ...batch }: SlipBatchDraft, turn: Turn): Promise<AssistantTurnResult> {
    const asked = createTurn(chosen, openDraft(turn.session, 'slipBatchDraft', batch), turn.options);
    const isChoice = choiceIn(asked) !== null;
    return (
      (await orderedWith(batch, asked)) ??
      (isChoice ? await conversation.answer(asked) : null) ??
      goOn(batch, asked, null)
    );
  }

  const conversation: SlipConversation = {
    slot: 'slipBatchDraft',
    starts: ({ text }) => HANDS_OVER.test(text),
    changes: (_, turn) => choiceIn(turn) !== null || CHANGES.test(turn.words),
    continues: (_, turn) =>
      turn.words === '' ||
      readAnswer(turn.words) !== null ||
      choiceIn(turn) !== null ||
      changes(turn) ||
      tellTruckCost(openBatch(turn.session)?.items ?? [], turn, openBatch(turn.session)?.said) !== null ||
      (openBatch(turn.session)?.items.some(({ like }) => like) === true && readTwinAnswer(turn.words) !== null),
    async answer(turn) {
      const { session, words } = turn;
      const batch = openBatch(session);
      if (!batch) return HANDS_OVER.test(turn.text) ? { message: HOW_TO, session } : null;
      const said = readAnswer(words);
      // What was previewed since then is what a yes or no is for.
      if (said && session.pendingAction) return null;
      if (said !== 'no' && !hasQuestionWord(words)) {
        const isSame = readTwinAnswer(words);
        const settled = isSame === null ? mergeSlipBatchFromText(batch, words) : withTwinAnswer(batch, isSame);
        const chosen = choiceIn(turn) ? words : batch.chosen;
        const question = await askFirst({ ...settled, chosen }, turn, choiceIn(turn));
        if (question) return question;
        const isSettled = isSame !== null && batch.items.some(({ like }) => like);
        if (isSettled || askOfDay(batch, session) || askOfPaid(batch, session)) return afterFirst(settled, turn);
      }
      const other = said === 'no' ? afterNo(words) : '';
      if (CHANGES.test(other) || isOnlyAmount(other)) return ask(mergeSlipBatchFromText(batch, other), session, other);
      const costIn = (meant: string) => {
        const told = CHANGES.test(meant) ? null : tellTruckCost(batch.items, { ...turn, words: meant }, batch.said);
        return told && { ...told, suggestions: [slipFlows.monthly_expense.label, ...(told.suggestions ?? [])] };
      };
      if (other && costIn(other)) return costIn(other);
      if (said === 'no') return { message: 'Slip batch imeghairiwa.', session: onlyOpenWork(session) };
      if (said === 'yes' || !words) return ask(batch, session);
      if (hasQuestionWord(words)) return null;
      const action =
        choiceIn(turn) ?? ((await isOwnerAlone(turn)) || (await namesKnownOwner(turn)) ? 'personal_expense' : null);
      if (action) {
        return choose(mergeSlipBatchFromText(batch, words), action, turn);
      }
      // A note may be called anything.
      const meant = CHANGES.test(words) ? createTurn('', session, turn.options) : turn;
      const recorded = await recordTruckCost(mergeSlipBatchFromText(batch, words), meant);
      if (recorded) return recorded;
      const cost = costIn(words);
      if (cost) return cost;
      return changes(turn) ? ask(mergeSlipBatchFromText(batch, words), session, words) : null;
    },
    /** "Lipa Ulinzi kutoka NMB", "kodi ya Esther Luhende" */
    async takes(turn) {
      const isOfOwner = namePlacesIn(turn.words, (await partyNames(turn)).owner).length > 0;
      const batch = movesOrPays(turn.words) || isOfOwner ? openBatch(turn.session) : null;
      return batch && orderedWith(batch, turn);
    },
    async chooseAgain(turn) {
      const { words, session, options } = turn;
      const open = takers().find(({ slot }) => session[slot]);
      const draft = open && session[open.slot];
      const items = readSlipsOfDraft(draft?.papers)?.items ?? [];
      const chosen = hasQuestionWord(words) ? null : chosenAnew(words);
      const hasOwnAmount = readNamedAmounts(words).some(({ isDoubtful }) => !isDoubtful);
      if (!draft || items.length === 0 || !chosen || hasOwnAmount) return null;
      const isSame = takerOf(chosen.action) === open;
      // "Personal expense", below its summary, is no new one.
      if (isSame && !besidesChoice(chosen.reply, chosen.action).trim()) {
        return open.answer(createTurn('', session, options));
      }
      if (isSame && chosen.action !== 'invoice_payment') return null;
      if (readBooked(draft.booked).length > 0 || mayBeBooked(fieldText(draft.postingId))) return null;
      const amount = Number(paidIn(draft).amount);
      const isTyped = amount > 0 && amount !== sumSlipBatchAmounts(items);
      const batch = { ...startSlipBatchDraft(items), totalAmount: isTyped ? amount : undefined };
      return choose(batch, chosen.action, createTurn(chosen.reply, session, options));
    },
    async takeSlips(handed, turn, purpose) {
      const { session } = turn;
      const named = purpose === 'truck_cost' ? undefined : purpose;
      const names = await partyNames(turn);
      const known = await Promise.all(handed.map((slip) => withRecords(slip, turn)));
      const { message: others, suggestions, payments } = tellNoPayments(known, turn);
      // "Mafuta ya Mkuki", beside a transfer to them: without a truck, it is for their balance.
      const isOfTruck = platesIn(turn.words).length > 0 || payments.some(({ hints }) => hints.truckPlate);
      const isTopup = !isOfTruck && payments.length > 0 && payments.every((slip) => paidSupplier(slip, names));
      const isCost = purpose === 'truck_cost' || (isTruckCost(turn.words, names) && !isTopup);
      // An amount beside the slips is theirs, whatever they say.
      const chosen = named ?? (isCost ? null : choiceIn(turn, []));
      if (payments.length === 0) return { message: paragraphs(others, NOTHING_BOOKED), session, suggestions };
      const slips = ofOneWay(
        // Its user knows whether a bill was paid; the summary tells that it proves nothing.
        saysPaid(turn.words) ? payments : payments.map(withBillAsked),
        chosen === 'personal_revenue' || chosen === 'invoice_payment',
      );
      const open = takers().find(({ slot }) => session[slot]);
      if (open && (!chosen || takerOf(chosen) === open)) {
        const next = await addToOpen(open, slips, turn, isSummedUp);
        return { ...next, message: paragraphs(others, next.message) };
      }

      const costs = { ...startSlipBatchDraft(slips), isCost: isCost || undefined };
      const recorded = named || open || isTopup ? null : await recordTruckCost(costs, turn);
      if (recorded) {
        const { message } = recorded;
        return {
          ...recorded,
          message: paragraphs(others, tellDoubts(asCosts(slips)), message) + closedDraftNote(closing(turn)),
        };
      }
      const batch = openBatch(session) ?? startSlipBatchDraft();
      const added = newSlips(slips, batch.items);
      const said = chosen ? batch.said : turn.words || batch.said;
      const joined = {
        ...batch,
        said,
        items: [...batch.items, ...withTwins(added, batch.items)],
        isCost: isCost && !named ? areCosts(slips, turn) : undefined,
      };
      const all = chosen ? mergeSlipBatchFromText(joined, turn.words) : joined;
      const choice = named ? `${slipFlows[named].label} ${turn.words}` : turn.words;
      const question = await askFirst({ ...all, chosen: choice || batch.chosen }, turn, chosen);
      const waiting = openDraft(session, 'slipBatchDraft', all);
      const paid = withoutOtherWay(all);
      const ordered = question || named || all.isCost ? null : await orderedWith(paid, { ...turn, session: waiting });
      const next = question ?? ordered ?? (await goOn(all, turn, chosen));
      const doubts = isSummedUp(next.session) ? '' : tellDoubts(added, batch.items.length > 0);
      const cameIn = ordered ? labelsOf(all.items.filter((slip) => !paid.items.includes(slip))) : '';
      const leftOut = cameIn && `Pesa iliyoingia haimo: ${cameIn}.`;
      const note = openBatch(session) ? '' : closedDraftNote(closing(turn));
      const repeated = toldRepeated(slips.filter((slip) => !added.includes(slip)));
      return {
        ...next,
        message: paragraphs(others, doubts, repeated, leftOut, next.message) + note,
        suggestions: [...(isSummedUp(next.session) ? [] : suggestions), ...(next.suggestions ?? [])],
      };
    },
  };
  return conversation;
}
