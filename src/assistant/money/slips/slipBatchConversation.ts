import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { paidOnPaper } from '@/records/documents/paidOnPaper';
import { formatSlipHintsSummary } from '@/records/documents/slipHints';
import { withOwnFunds } from '../../imports/fundsSaid';
import { importIn } from '../../imports/importState';
import { beginsWithCommand } from '../../language/commandWords';
import { anywhere, atStart } from '../../language/phrases';
import { asksForRecords, hasQuestionWord } from '../../language/questionTests';
import { withWholePlates } from '../../lists/wholePlates';
import { purposeIn } from '../../reading/mayBePurpose';
import { type NamedAmount, readNamedAmounts } from '../../reading/namedAmounts';
import { readAnswer } from '../../reading/readAnswer';
import { invoiceRefsIn } from '../../reading/readInvoiceReference';
import { readNote } from '../../reading/readNote';
import { isOnlyAmount, readReplyAmount, readShillings } from '../../reading/readReplyAmount';
import { platesIn } from '../../reading/readReplyPlate';
import { afterNo } from '../../reading/replyWords';
import { namesStandingCost } from '../../reading/standingCosts';
import { fundsNamed, isPaidFromFunds, withFundsNamed } from '../../reading/supplierFunds';
import { namePlacesIn } from '../../reading/wordAccount';
import type { Conversation } from '../../turn/conversation';
import { onlyOpenWork, openDraft } from '../../turn/draftSlots';
import type { AssistantSession } from '../../turn/session';
import { asOneSummary } from '../../turn/severalRequests';
import { type AssistantTurnResult, createTurn, type Turn } from '../../turn/turn';
import { closedDraftNote, closing } from '../../turn/waitingAnswers';
import { partyNames } from '../knownNames';
import { movesOrPays } from '../orderTests';
import { isOwnerAlone, namesKnownOwner } from '../personal/personalFinance';
import { mayBeBooked, readBooked } from '../postOnce';
import { clausesOf } from '../talk/clausesOf';
import { paragraphs } from '../talk/moneyTexts';
import { addToOpen } from './addToOpen';
import { amountCalled, withAmountCalled, withoutAmountCalled, withShareOf } from './calledAmount';
import { eachOfOwner, withoutEach } from './eachSlip';
import { asOne, fill, type SlipTaker } from './fillDraft';
import { papersHeldIn, saidOfPapers, withPapersHeld } from './heldPapers';
import { askWhichMeant, meansAll, meantSlips, slipsNamed, withoutAmountTold } from './meantSlips';
import { saysPaid, tellNoPayments } from './noPayment';
import {
  goesOnAboutDeposit,
  goesOnMoving,
  isTruckCost,
  tellDeposit,
  tellElsewhere,
  tellOrder,
  tellTruckCost,
} from './otherPapers';
import { monthlyCostOn, payOwedOnSlips, tellOwedOnBill } from './owedOnSlips';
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
import { areCosts, asCosts, recordMonthlyCost, recordTruckCost } from './slipCosts';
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
  invoiceAmong,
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
  partsOfOwners,
  partyOf,
  payeesMeant,
  payeesOn,
  payingAccount,
  paymentsOf,
  purposeSaid,
  supplierPaid,
  topupsOf,
  transferOnPapers,
  truckOf,
  withAccountLabelled,
  withdrawalOf,
  withNamesOfPapers,
} from './slipPurpose';
import {
  depositsBooked,
  paidIn,
  readSlipsOfDraft,
  sameInBooks,
  withOnlySlips,
  withPaid,
  withRateMeant,
  withSlips,
} from './slipsOfDraft';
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
/** "Angalia kwanza: ikiwepo iache", "kama ilishaingia acha", "if it's there already, skip it" */
const LEAVES_IF_BOOKED =
  /(?<!\p{L})(?:iki(?:wepo|wemo|wa (?:ipo|imo))|(?:kama|endapo) (?:tayari )?(?:ipo|imo|i(?:li|me)?sha\p{L}+|imeingia|imewekwa|imerekodiwa)|if it(?:['’]?s| is| was)(?: already)? (?:there|in|booked|recorded|entered))(?!\p{L})[^.;]*?(?<!\p{L})(?:i?ach[ae]|achana|usi\p{L}+|basi|leave|skip|ignore|don['’]?t)(?!\p{L})/iu;
/** Where a shadow on the photo leaves only a part of whom a slip has paid: "MIZANI", as wallets write names */
const IN_CAPITALS = /\b[A-Z]{4,}\b/g;
const PUTS_IN = /\b(?:weka|andika|rekodi|iwe|ziwe|put|record|please)\b|[^\p{L}\d]+/giu;
const POINTS_TO_IT = /^\W*(?:h(?:ii|izi|iyo|izo)|this|these|it)\s+/i;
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

const areFromFunds = ({ items, isFromFunds }: SlipBatchDraft) =>
  isFromFunds || items.every(({ hints }) => paidOnPaper(hints.rawText ?? '', hints.amount ?? 0).isFromDeposit === true);

function tellLeftOut(all: readonly SlipBatchItem[], paid: readonly SlipBatchItem[]): string {
  const cameIn = labelsOf(all.filter((slip) => !paid.includes(slip)));
  return cameIn && `Pesa iliyoingia haimo: ${cameIn}.`;
}

/** Does a reply change the total, the day or the note? A text without such a word may be meant for anybody. */
function changes({ words }: Turn): boolean {
  return CHANGES.test(words) || (readReplyAmount(words) !== null && !beginsWithCommand(words));
}

/** A question, or an order of its own: no answer to which payment is meant. */
const isOther = ({ words }: Turn) => hasQuestionWord(words) || beginsWithCommand(words) || movesOrPays(words);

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
    const printed = slips.flatMap(({ hints }) => [...amountsOf(hints), hints.charges ?? 0]);
    const theirs = [sumSlipBatchAmounts(slips), ...printed].filter(Boolean);
    const isOther = ({ value, isDoubtful }: NamedAmount) =>
      theirs.length > 0 && !isDoubtful && !theirs.includes(value ?? 0);
    const isForPayee = slips.some(({ hints }) => {
      const payee = hints.beneficiary ?? (hints.amountNeedsReview && hints.rawText?.match(IN_CAPITALS)?.join(' '));
      return payee && !areOthers(payee, turn.words);
    });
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
  async function lay(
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
    const laid = withSlips(filled, batch.items, each ?? sumSlipBatchAmounts(batch.items));
    const draft = laid.mode === 'create' ? await withPayment(laid, batch, start) : laid;
    return taker.answer(createTurn('', { ...session, [taker.slot]: draft }, start.options));
  }

  /** Who got the money of a monthly cost, and which account it has left, or that it came out of what they hold for us. */
  async function withPayment(draft: JsonRecord, batch: SlipBatchDraft, turn: Turn): Promise<JsonRecord> {
    const { items } = batch;
    const supplierLabel = draft.supplierLabel ?? supplierPaid(items, await partyNames(turn));
    const accountLabel = draft.accountLabel ?? (draft.isFromFunds ? undefined : payingAccount(items) || undefined);
    const isFromFunds = draft.isFromFunds ?? ((!accountLabel && areFromFunds(batch)) || undefined);
    return { ...draft, supplierLabel, accountLabel, isFromFunds };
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
    // "Balance transfer", beside a paper that names both suppliers
    const action = parseSlipBatchAction(words);
    if (action && eachOfOwner(batch, action, words, names)) return choose(batch, action, turn);
    const isChoice = action === 'balance_transfer' && besidesChoice(words, action).trim() === '';
    if (isChoice && partiesOnPapers(batch, action, names)) return choose(batch, action, turn);
    const isOfSupplier = batch.items.every((slip) => paidSupplier(slip, names));
    // Its slip says more of a withdrawal than the order would.
    if (namedLoosely(words) === 'cash_withdraw' && !isOfSupplier) return null;
    const read = async (whole: string) =>
      whole ? await order(createTurn(whole, onlyOpenWork(session), options)) : null;
    const takerFor = (asked: AssistantTurnResult | null, isWhole: boolean) =>
      takers().find(({ slot }) => asked?.session[slot] && (!isWhole || asked.session[slot]?.awaitingConfirmation));
    const said = await read(orderOfSlips(batch, words, amount, names));
    // Of a cost that is found, only the till may be open: "petty cash" is that of any town.
    const isWhole = takerFor(said, true) !== undefined || Boolean(said?.session.monthlyExpenseDraft?.expense);
    const ordered = isWhole ? said : await read(ownerExpenseOf(batch, words, amount, names));
    const taker = takerFor(ordered, isWhole) ?? takerFor(ordered, false);
    const ofOrder = each ? batch : mergeSlipBatchFromText(batch, words);
    const isNoCash = taker?.slot === 'cashWithdrawDraft' && isOfSupplier;
    // What a slip shows has left an account: a balance doesn't grow by itself, and a supplier got no cash.
    // Each supplier gets his own money.
    const isOfSeveral = taker?.slot === 'supplierTopupDraft' && payeesOn(batch.items).length > 1;
    if (taker?.slot === 'supplierBalanceAddDraft' || isNoCash || isOfSeveral)
      return choose(ofOrder, 'supplier_topup', turn);
    return ordered && taker ? lay(ofOrder, taker, createTurn('', ordered.session, options), each) : null;
  }

  /**
   * "Mwajuma Shirima. Ni shilingi za Kenya, …": while a draft of slips still asks whom it is for, a reply of several clauses is
   * read as the order that it is. Null where that isn't a whole one.
   */
  async function orderedAnew(taker: SlipTaker, batch: SlipBatchDraft, turn: Turn): Promise<AssistantTurnResult | null> {
    const { words, session, options } = turn;
    const { slot } = taker;
    const isRevenue = session[slot]?.kind === 'revenue';
    const action = SLIP_ACTIONS.find(
      (each) => slipFlows[each].slot === slot && (each === 'personal_revenue') === isRevenue,
    );
    // "Yote, jana, iliingia operations" is said of the invoice that is open.
    const invoice = invoiceRefsIn(words).length === 0 ? fieldText(session[slot]?.invoiceNumber) : '';
    const isOrder = action && (BETWEEN_PARTIES.includes(action) || invoice !== '');
    if (!isOrder || clausesOf(words).length < 2 || hasQuestionWord(words)) return null;
    const meant = mergeSlipBatchFromText(batch, words);
    const amount = effectiveSlipBatchAmount(meant);
    const isSaid = readNamedAmounts(words).some(({ isDoubtful }) => !isDoubtful);
    const said = withNamesOfPapers(batch, words, await partyNames(turn));
    const before = action === 'balance_transfer' ? '' : fieldText(session[slot]?.description);
    const whole =
      `${slipFlows[action].opening} ${invoice} ${said} ${isSaid || invoice ? '' : amount || ANY_AMOUNT}`.trim();
    const ordered = await order(createTurn(whole, onlyOpenWork(session), options));
    const draft = ordered?.session[slot];
    if (!ordered || draft?.awaitingConfirmation !== true) return null;
    const noted = before ? { ...draft, description: before } : draft;
    const begun = { ...ordered.session, [slot]: withPaid(noted, undefined) };
    return lay(meant, taker, createTurn('', begun, options));
  }

  /**
   * "Ni matumizi binafsi ya …", "iwe monthly expense": papers that were refused, or opened as something else, are what their
   * user says. Null where he says nothing of the kind.
   */
  async function takeUp({ words, session, options }: Turn): Promise<AssistantTurnResult | null> {
    const held = papersHeldIn(session);
    const open = importIn(session);
    // "Balance yao" is what has paid the cost that lies open.
    const isAnswer = readAnswer(words) !== null && chosenAnew(words) === null;
    if (!held || words.includes('?') || isAnswer || (open && withOwnFunds(words, open) !== words)) return null;
    const ofBill = { ...held, items: asCosts(held.items) };
    const owed = isPaidFromFunds(words) ? await payOwed(ofBill, createTurn(words, session, options), 1) : null;
    if (owed) return owed;
    const { said, action } = await saidOfPapers(held, createTurn(words, session, options));
    if (!action && (session.expenseImport || !(movesOrPays(said) || namesStandingCost(said)))) return null;
    const meant = createTurn(said, { ...onlyOpenWork(session), expenseImport: null }, options);
    const items = asCosts(await Promise.all(held.items.map((slip) => withRecords(slip, meant))));
    const batch = mergeSlipBatchFromText({ ...startSlipBatchDraft(items), said: held.said }, said);
    const monthly = action === 'monthly_expense' ? await recordMonthlyCost(batch, meant) : null;
    if (monthly) return monthly;
    const ordered = await orderedWith(batch, meant);
    if (ordered && isSummedUp(ordered.session)) return ordered;
    return action ? choose(batch, action, meant) : null;
  }

  async function leftIfBooked(open: SlipTaker, draft: JsonRecord, { session, options }: Turn) {
    const title = await sameInBooks(draft, open.modules, options.token ?? '');
    if (title)
      return { message: `${title} ina hii tayari: nimeiacha, sijarekodi kitu.`, session: onlyOpenWork(session) };
    const next = await open.answer(createTurn('', session, options));
    return next && { ...next, message: paragraphs('Sikuiona kwenye vitabu.', next.message) };
  }

  const payOwed = (batch: SlipBatchDraft, turn: Turn, least?: number) =>
    payOwedOnSlips(batch, turn, order, takerOf('monthly_expense').answer, least);

  /** Of several payments, only these are meant. */
  async function answerOnly(batch: SlipBatchDraft, { words, session, options }: Turn): Promise<AssistantTurnResult> {
    const turn = createTurn(words, openDraft(session, 'slipBatchDraft', batch), options);
    if (batch.which === 'asked') {
      return afterFirst({ ...batch, which: 'said', chosen: `${batch.chosen} ${words}`.trim() }, turn);
    }
    return (
      (words && ((await orderedWith(batch, turn)) ?? (await conversation.answer(turn)))) || ask(batch, session, words)
    );
  }

  /** The draft that the words beside slips begin: between parties, they are read as any order is. */
  async function startOf(batch: SlipBatchDraft, action: SlipBatchAction, said: string, turn: Turn): Promise<Turn> {
    const { session, options } = turn;
    // Where nobody knows what has paid it, the question for its name comes before a yes could book a debt.
    const names = await partyNames(turn);
    const account = accountNamed(said, names) || payingAccount(batch.items);
    const isPaidCost = action === 'monthly_expense' && (account || areFromFunds(batch));
    const cost = isPaidCost && !purposeSaid(said, names) ? await monthlyCostOn(batch.items, turn) : '';
    const sides = action === 'balance_transfer' ? transferOnPapers(batch, said, names) : null;
    const reply = `${cost} ${sides ?? said}`.trim();
    const { opening, slot } = slipFlows[action];
    const free = onlyOpenWork(session);
    // "Hii ya escort", beside a letter that names who gave and who got: it only says what for.
    const isNamed =
      action === 'balance_transfer'
        ? namePlacesIn(reply, names.supplier).length > 0
        : /\p{L}/u.test(`${reply}${batch.said ?? ''}`);
    const party = isNamed ? partyOf(batch, action, reply, names) : partiesOnPapers(batch, action, names);
    // Each draft reads the user's own note like any other, beside what the slips say.
    const note = batch.narration ? ` maelezo ${batch.narration}` : '';
    const withdrawn = action === 'cash_withdraw' ? withdrawalOf(batch, reply, names) : '';
    if (withdrawn) return createTurn(`${opening} ${withdrawn}`, free, options);
    const isBetween = BETWEEN_PARTIES.includes(action);
    const truck = truckOf(batch, action, reply);
    const named = readNamedAmounts(reply);
    const isPriced = named.length > 0;
    const isOfSlips = named.every(({ value }) => value === batch.totalAmount);
    if ((isBetween || (action === 'monthly_expense' && !isPriced)) && /\p{L}/u.test(`${reply}${party}`)) {
      const whole = `${opening} ${reply}${party}${truck} ${isPriced ? '' : ANY_AMOUNT}`.trim();
      const ordered = await order(createTurn(whole, free, options));
      const asked = ordered?.session[slot];
      const draft = isOfSlips || asked?.awaitingConfirmation ? asked : null;
      // The slips have their own.
      const begun = ordered && draft && { ...ordered.session, [slot]: withPaid(draft, undefined) };
      if (begun) return createTurn(note.trim(), begun, options);
    }
    // "Topup mbili za jana": nobody is called so.
    const isNote = isBetween && !note && reply.trim() !== '' && !namesOthers(batch, reply, names);
    const asOrdered = action === 'invoice_payment' ? withAccountLabelled(reply, names) : reply;
    const details = isNote ? `${party} maelezo ${reply}` : ` ${asOrdered}${party}`;
    return createTurn(`${opening}${invoiceOf(batch, action, reply)}${details}${truck}${note}`, free, options);
  }

  /** Several payments: one yes books all that are summed up. Where one isn't clear, each follows the yes to the one before. */
  async function inTurn(orders: readonly string[] | null, turn: Turn): Promise<AssistantTurnResult | null> {
    const [first, ...laterRequests] = orders ?? [];
    const summedUp = (words: string) => order(createTurn(words, onlyOpenWork(turn.session), turn.options));
    const next = first ? await summedUp(first) : null;
    if (!next || !takers().some(({ slot }) => next.session[slot])) return null;
    const together = await asOneSummary(first, next, laterRequests, summedUp);
    if (together) return together;
    const later = `Baada ya hii: ${laterRequests.map((words) => `"${words}"`).join(', ')}.`;
    return { ...next, message: paragraphs(next.message, later), session: { ...next.session, laterRequests } };
  }

  /** The slips become the draft of what the user has chosen, which at once asks on or sums up. */
  async function choose(given: SlipBatchDraft, action: SlipBatchAction, turn: Turn): Promise<AssistantTurnResult> {
    const { label } = slipFlows[action];
    const names = await partyNames(turn);
    const all = { ...given, items: given.items.map((slip) => withShareOf(slip, turn.words, names)) };
    const owed = action === 'monthly_expense' ? await payOwed(all, turn) : null;
    if (owed) return owed;
    const trucks = new Set(all.items.flatMap(({ hints }) => hints.truckPlate ?? []));
    // Each truck has its own cost.
    const isOfEach = action === 'monthly_expense' && trucks.size > 1 && trucks.size === all.items.length;
    const from = payingAccount(all.items);
    const ofEach = isOfEach
      ? await recordMonthlyCost(all, { ...turn, words: `${turn.words}${from && ` kutoka ${from}`}` })
      : null;
    if (ofEach) return ofEach;
    const waiting = openDraft(turn.session, 'slipBatchDraft', all);
    const taker = takerOf(action);
    const said = besidesChoice(readNote(withoutAmountCalled(withoutOwed(turn.words))).rest, action);
    const ofTrucks = action === 'monthly_expense' ? await withWholePlates(said, turn.options.token) : said;
    const named = withNamesOfPapers(all, ofTrucks, names);
    // "Imelipwa kwa balance yao" says what has paid a cost, and not what it is called.
    const supplier = action === 'monthly_expense' && supplierPaid(all.items, names);
    const besides = supplier ? withFundsNamed(named, supplier, '') : named;
    const isFromFunds = besides !== named || undefined;
    // "Hii ni ya jana" says nothing of what for.
    const isOnlyDay = BETWEEN_PARTIES.includes(action) && purposeIn(besides.replace(POINTS_TO_IT, '')) === '';
    const reply = isOnlyDay ? '' : besides.replace(/^[\s,.;]+$/, '');
    const meant = onlyMeant({ ...all, isFromFunds });
    const isPersonal = slipFlows[action].slot === 'personalFinanceDraft';
    const parts = isPersonal ? await partsOfOwners(meant, slipFlows[action].opening, { reply, turn }) : null;
    const ofOwners = await inTurn(parts ?? eachOfOwner(meant, action, reply, names), turn);
    if (ofOwners) return ofOwners;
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
    const isOfSlips = amount > 0 && amount === sumSlipBatchAmounts(batch.items);
    const total = isOfSlips ? `Jumla kutoka slip: ${formatMoneyWhole(amount)}` : '';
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
    const likely = isSingle && !batch.isCost ? likelyActionOf(only) : null;
    const names = await partyNames(turn);
    const isTopup = isSingle && !batch.isCost && isForBalance(only, turn.words, names);
    // What was deposited may have been for anything.
    const action = chosen ?? (isTopup ? 'supplier_topup' : likely === 'supplier_topup' ? null : likely);
    // "Kopa Ridge wamelipa, imeingia operations" says no more than the invoice on the slip, but where the money is.
    const account = accountNamed(turn.words, names);
    const said = chosen ? turn : createTurn(account && `benk ${account}`, turn.session, turn.options);
    const likeliest = likely ?? (isSingle && paidSupplier(only, names) ? 'supplier_topup' : null);
    const next = await (action ? choose(batch, action, said) : ask(batch, turn.session, '', likeliest));
    const cost =
      action || batch.isCost
        ? null
        : (tellTruckCost(batch.items, turn) ?? tellDeposit(batch.items, turn) ?? (await tellOrder(turn)));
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
      askOfPaid(batch, turn.session) ??
      askWhichMeant(batch, action, turn.session)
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
      (openBatch(turn.session)?.which === 'asked' && (meansAll(turn.words) || !isOther(turn))) ||
      tellTruckCost(openBatch(turn.session)?.items ?? [], turn, openBatch(turn.session)?.said) !== null ||
      (openBatch(turn.session)?.items.some(({ like }) => like) === true && readTwinAnswer(turn.words) !== null),
    async answer(turn) {
      const { session, words } = turn;
      const batch = openBatch(session);
      if (!batch) return HANDS_OVER.test(turn.text) ? { message: HOW_TO, session } : null;
      const said = readAnswer(words);
      // "Hapana, ni cash withdraw"
      const anew = said === 'no' ? chosenAnew(words) : null;
      if (anew) return conversation.answer(createTurn(anew.reply, session, turn.options));
      // What was previewed since then is what a yes or no is for.
      if (said && session.pendingAction) return null;
      if (said !== 'no' && !hasQuestionWord(words)) {
        const isSame = readTwinAnswer(words);
        const settled = isSame === null ? mergeSlipBatchFromText(batch, words) : withTwinAnswer(batch, isSame);
        if (batch.which === 'asked' && !choiceIn(turn) && (meansAll(words) || !isOther(turn))) {
          const { chosen = '' } = batch;
          if (meansAll(words) || settled.totalAmount) return afterFirst({ ...onlyMeant(settled), which: 'said' }, turn);
          const asked = { ...settled, chosen: said ? chosen : `${chosen}, ${words}` };
          const again = askWhichMeant(asked, choiceIn(createTurn(chosen, session, turn.options)), session);
          if (again) return again;
        }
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
      const invoice = invoiceAmong(batch, words);
      if (invoice) {
        const account = accountNamed(words, await partyNames(turn));
        const paid = createTurn(`${invoice}${account && ` benk ${account}`}`, session, turn.options);
        return choose(mergeSlipBatchFromText(batch, words), 'invoice_payment', paid);
      }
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
      const batch = openBatch(session);
      const meant = meantSlips(batch?.items ?? items, words, batch?.which === 'asked');
      if (batch && meant) return answerOnly({ ...batch, items: meant.items }, createTurn(meant.rest, session, options));
      const theirs = batch && slipsNamed(batch.items, words);
      if (theirs) {
        const next = await answerOnly({ ...batch, items: theirs.items }, turn);
        return { ...next, message: paragraphs(theirs.left, next.message) };
      }
      const isSent = !draft || readBooked(draft.booked).length > 0 || mayBeBooked(fieldText(draft.postingId));
      if (meant && !isSent) {
        const now = { ...session, [open.slot]: withOnlySlips(draft, meant.items) };
        return open.answer(createTurn(meant.rest, now, options));
      }
      // Below the first of them
      if (open && items.length > 0 && !isSent && withoutEach(words)?.replace(PUTS_IN, '') === '') {
        return open.answer(createTurn('', session, options));
      }
      const called = draft && !isSent ? amountCalled(words, items) : undefined;
      if (draft && called) {
        const isKnown = paidIn(draft).amount === called;
        return open.answer(createTurn(isKnown ? '' : `kiasi ${called}`, session, options));
      }
      const said = withoutAmountTold(words, items);
      const isAsPaid = items.length > 0 && Number((draft && paidIn(draft).amount) ?? 0) === sumSlipBatchAmounts(items);
      if (open && !isSent && said !== words && isAsPaid) return open.answer(createTurn(said, session, options));
      const papers = batch?.items ?? items;
      const checked =
        open && draft && !isSent && LEAVES_IF_BOOKED.test(words) ? await leftIfBooked(open, draft, turn) : null;
      if (checked) return checked;
      const paidFrom = open?.slot === 'cashWithdrawDraft' || batch ? payingAccount(papers) : '';
      // A paper that was led to its module is still the one that is spoken of.
      const held = draft || batch ? null : papersHeldIn(session);
      const before = held ? `hamisha kutoka ${payingAccount(held.items)}` : batch?.said;
      const isMoved =
        held?.items.every((slip) => slip.from && slip.into) && goesOnMoving(words, before, await partyNames(turn));
      const isOfPapers = batch || isMoved || (items.length > 0 && !isSent);
      const elsewhere = isOfPapers ? await tellElsewhere(turn, paidFrom, before) : null;
      if (elsewhere) return elsewhere;
      const isAsking = open && items.length > 0 && !isSent && draft.awaitingConfirmation !== true;
      const asked = startSlipBatchDraft(items);
      // "Operations, matumizi ya ofisi" says more than which account has paid.
      const isWithdrawn = isAsking && open.slot === 'cashWithdrawDraft' && !hasQuestionWord(words);
      const from = isWithdrawn && accountNamed(besidesChoice(words, 'cash_withdraw'), await partyNames(turn));
      if (from && clausesOf(words).length > 1)
        return choose(mergeSlipBatchFromText(asked, words), 'cash_withdraw', turn);
      const ordered = isAsking ? await orderedAnew(open, asked, turn) : null;
      if (ordered) return ordered;
      // "Balance yao" is what has paid the cost that is open.
      const isFunds = fundsNamed(words, fieldText(draft?.supplierLabel)) !== null;
      const chosen = hasQuestionWord(words) || isFunds ? null : chosenAnew(words);
      const sum = sumSlipBatchAmounts(items);
      const hasOwnAmount = readNamedAmounts(words).some(({ isDoubtful, value }) => !isDoubtful && value !== sum);
      if (!draft && !batch) return takeUp(turn);
      const deposit = batch && !draft && !chosen && !changes(turn) ? await goesOnAboutDeposit(batch, turn) : null;
      if (deposit) return deposit;
      if (!draft || items.length === 0 || !chosen || hasOwnAmount) return null;
      const isSame = takerOf(chosen.action) === open;
      // "Personal expense", below its summary, is no new one.
      if (isSame && !besidesChoice(chosen.reply, chosen.action).trim()) {
        return open.answer(createTurn('', session, options));
      }
      // "Cash withdraw kutoka Kilimo, ni share ya …" says more of the one that is open.
      if (isSame && chosen.action !== 'invoice_payment') {
        const said = besidesChoice(chosen.reply, chosen.action).replace(/^[\s,.;]+/, '');
        return isSent ? null : open.answer(createTurn(said, session, options));
      }
      if (isSent) return null;
      const amount = Number(paidIn(draft).amount);
      const isTyped = amount > 0 && amount !== sumSlipBatchAmounts(items);
      const anew = { ...startSlipBatchDraft(items), totalAmount: isTyped ? amount : undefined };
      return choose(anew, chosen.action, createTurn(chosen.reply, session, options));
    },
    async takeSlips(handed, turn, purpose) {
      const { session } = turn;
      // "Ya pili, ada ya shule"
      const meant = meantSlips(handed, turn.words);
      if (meant) return conversation.takeSlips(meant.items, createTurn(meant.rest, session, turn.options), purpose);
      const named = purpose === 'truck_cost' ? undefined : purpose;
      const names = await partyNames(turn);
      const known = await Promise.all(handed.map((slip) => withRecords(slip, turn)));
      const isMonthly = (named ?? choiceIn(turn, [])) === 'monthly_expense';
      const { message: refused, suggestions, payments: paid } = tellNoPayments(known, turn);
      const { items: payments, left } = slipsNamed(paid, turn.words) ?? { items: paid, left: '' };
      const others = paragraphs(refused, left);
      const isBill = isMonthly && payments.length === 0;
      const cover = isBill
        ? ((await tellOwedOnBill(known, turn)) ?? (await recordMonthlyCost(startSlipBatchDraft(known), turn)))
        : null;
      if (cover) return cover;
      // "Mafuta ya Mkuki", beside a transfer to them: without a truck, it is for their balance.
      const isOfTruck = platesIn(turn.words).length > 0 || payments.some(({ hints }) => hints.truckPlate);
      const isTopup = !isOfTruck && payments.length > 0 && payments.every((slip) => paidSupplier(slip, names));
      const isCost = purpose === 'truck_cost' || (isTruckCost(turn.words, names) && !isTopup);
      // An amount beside the slips is theirs, whatever they say.
      const chosen = named ?? (isCost ? null : choiceIn(turn, []));
      if (payments.length === 0) {
        const message = paragraphs(others, NOTHING_BOOKED);
        return { message, session: withPapersHeld(session, known, turn.words), suggestions };
      }
      // "Hospital ya Leonard Mtui, rate 20": a slip in other money was paid in shillings.
      const inShillings = chosen ? withRateMeant(turn.words, {}, { items: payments }) : turn.words;
      if (inShillings !== turn.words) {
        return conversation.takeSlips(handed, createTurn(inShillings, session, turn.options), purpose);
      }
      const slips = ofOneWay(
        // Its user knows whether a bill was paid; the summary tells that it proves nothing.
        (saysPaid(turn.words) ? payments : payments.map(withBillAsked)).map((slip) =>
          withShareOf(withAmountCalled(slip, turn.words), turn.words, names),
        ),
        chosen === 'personal_revenue' || chosen === 'invoice_payment',
      );
      const open = takers().find(({ slot }) => session[slot]);
      if (open && (!chosen || takerOf(chosen) === open)) {
        const next = await addToOpen(open, slips, turn, isSummedUp);
        return { ...next, message: paragraphs(others, next.message) };
      }

      const costs = withoutOtherWay({ ...startSlipBatchDraft(slips), isCost: isCost || undefined });
      const recorded = named || open || isTopup ? null : await recordTruckCost(costs, turn);
      if (recorded) {
        const { message } = recorded;
        return {
          ...recorded,
          session: withPapersHeld(recorded.session, costs.items, turn.words),
          message:
            paragraphs(others, tellDoubts(asCosts(costs.items)), tellLeftOut(slips, costs.items), message) +
            closedDraftNote(closing(turn)),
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
      const sent = withoutOtherWay(all);
      const ordered = question || named || all.isCost ? null : await orderedWith(sent, { ...turn, session: waiting });
      const next = question ?? ordered ?? (await goOn(all, turn, chosen));
      const doubts = isSummedUp(next.session) ? '' : tellDoubts(added, batch.items.length > 0);
      const leftOut = ordered ? tellLeftOut(all.items, sent.items) : '';
      const note = openBatch(session) ? '' : closedDraftNote(closing(turn));
      const repeated = toldRepeated(slips.filter((slip) => !added.includes(slip)));
      const booked = openBatch(next.session) ? await depositsBooked(added, turn.options.token ?? '') : '';
      return {
        ...next,
        message: paragraphs(others, booked, doubts, repeated, leftOut, next.message) + note,
        suggestions: [...(isSummedUp(next.session) ? [] : suggestions), ...(next.suggestions ?? [])],
      };
    },
  };
  return conversation;
}
