/*
 * Turns the slips of one turn into a recorded payment, a question or a refusal. Repeated photos
 * are dropped first; then the slips that the words mean are picked, by calling the same routine
 * again with fewer slips or shorter words. Each remaining slip is matched with the records, which
 * separates payments from papers that prove none. A payment then goes to the first handler that
 * gives a result: a monthly or truck cost, a debt, a draft that is already open, or the waiting
 * batch. That order matters, because a handler that answers ends the search. What has to outlast
 * the turn, such as the batch and the held papers, travels in the returned session.
 */
import { type PartyNames, partyNames } from '@/assistant/money/names/knownNames';
import { isTruckCost, tellDeposit } from '@/assistant/money/slips/led-elsewhere/ledElsewhere';
import { askIfForStore, saysOwed, tellOrderForStore } from '@/assistant/money/slips/led-elsewhere/orderForStore';
import { withOrderInBooks } from '@/assistant/money/slips/led-elsewhere/ordersInBooks';
import { tellNumberedOrder, withOrderSaidPaid } from '@/assistant/money/slips/led-elsewhere/ordersPaid';
import { withRequestPaid } from '@/assistant/money/slips/led-elsewhere/requestsPaid';
import { namesIn } from '@/assistant/money/slips/on-papers/namesOnSlips';
import { saysPaid, tellNoPayments } from '@/assistant/money/slips/on-papers/noPayment';
import {
  ofOneWay,
  tellDoubts,
  withAmountSaid,
  withBillAsked,
  withDaySaid,
  withoutOtherWay,
  withSumAsked,
} from '@/assistant/money/slips/on-papers/slipDoubts';
import { withFillingsTold, withRecords } from '@/assistant/money/slips/on-papers/slipInRecords';
import { withoutPhotosAgain, withTwins } from '@/assistant/money/slips/on-papers/slipTwins';
import { payInvoicesSaid } from '@/assistant/money/slips/paid-for/billsPaid';
import { isCostOfTruck, isOfSender } from '@/assistant/money/slips/paid-for/costOfTruck';
import { withCostPaid } from '@/assistant/money/slips/paid-for/costPaid';
import { withInvoicesPaid } from '@/assistant/money/slips/paid-for/invoicesPaid';
import { putIntoTill, withdrawForOffice } from '@/assistant/money/slips/paid-for/officeCost';
import { tellOwedOnBill } from '@/assistant/money/slips/paid-for/owedOnSlips';
import { paidSupplier } from '@/assistant/money/slips/paid-for/paidAhead';
import {
  areCosts,
  asCosts,
  asMonthly,
  isStandingCost,
  recordMonthlyCost,
  recordTruckCost,
  saysWhoPaid,
} from '@/assistant/money/slips/paid-for/slipCosts';
import { papersHeldIn, withPapersHeld } from '@/assistant/money/slips/refused/heldPapers';
import { withPapersSpokenOf } from '@/assistant/money/slips/refused/papersSpokenOf';
import { NOTHING_BOOKED, tellTwins } from '@/assistant/money/slips/refused/refusedPapers';
import { recordBillTold, recordGoodsBought, recordSaidToBeOwed } from '@/assistant/money/slips/refused/saidToBePaid';
import { withAmountCalled, withShareOf } from '@/assistant/money/slips/said-beside/calledAmount';
import { orderedWith } from '@/assistant/money/slips/said-beside/orderOnSlips';
import { areListed, askWhichListed, listedSlipMeant } from '@/assistant/money/slips/which-slips/listedSlips';
import { meantSlips, severalListed, slipsNamed } from '@/assistant/money/slips/which-slips/meantSlips';
import { choiceIn, openBatch } from '@/assistant/money/slips/which-slips/slipChoice';
import { namesStandingCost } from '@/assistant/reading/costs/standingCosts';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { closedDraftNote, closing } from '@/assistant/turn/what-waits/waitingAnswers';
import { paperIs } from '@/records/documents/payment-proof/paperState';
import type { SlipHints } from '@/records/documents/slipHints';
import { factsOfSlip } from '@/records/documents/slips/slipsInText';
import { openDraft } from '../../turn/draftSlots';
import { type AssistantTurnResult, createTurn, type Turn } from '../../turn/turn';
import { paragraphs } from '../talk/moneyTexts';
import { addToOpen } from './addToOpen';
import { askFirst, askWhatFor, goOn } from './askOfSlips';
import { payOwed } from './fillChosen';
import {
  mergeSlipBatchFromText,
  newSlips,
  questionOf,
  type SlipBatchItem,
  startSlipBatchDraft,
  toldRepeated,
} from './slipBatch';
import { isSummedUp, type SlipDrafts, takerOf } from './slipDrafts';
import { type SlipBatchAction, slipFlows } from './slipFlows';
import { tellBooked, withRateMeant } from './slipsOfDraft';

/**
 * Lets a slip with an unclear amount still be listed with a figure: with no `amount` and
 * `amountsFound` of [5000, 7000], it is told as 5000. The result is a copy for the message, so the
 * guess doesn't get into the slip itself.
 */
const withAmountFound = (hints: SlipHints): SlipHints => ({
  ...hints,
  amount: hints.amount ?? hints.amountsFound?.[0],
});

/**
 * Lists the slips of `all` that are missing from `paid`. They are compared as objects, not by
 * label, so `paid` has to hold the very same objects: a copied slip would be told as left out.
 */
function tellLeftOut(all: readonly SlipBatchItem[], paid: readonly SlipBatchItem[]): string {
  const cameIn = all.filter((slip) => !paid.includes(slip));
  const told = cameIn.map(({ label, hints, invoices = [] }) => {
    // An invoice is named only if the slip has exactly one. With two, nothing is added, as it
    // would be unclear which one was paid.
    const invoice = invoices.length === 1 ? `, malipo ya invoice ${invoices[0]}` : '';
    return `${label} · ${factsOfSlip(withAmountFound(hints))}${invoice}`;
  });
  return told.length > 0 ? `Pesa iliyoingia haimo, ipakie peke yake: ${told.join('; ')}.` : '';
}

/**
 * `truck_cost` has no entry of its own in the flows that `named` looks up, so `takeEach` leaves
 * `named` undefined for it and sets `isCost` instead.
 */
type Purpose = SlipBatchAction | 'truck_cost';

/** What a truck has cost is reviewed like any receipt. */
async function takeAsCosts(
  slips: readonly SlipBatchItem[],
  isCost: boolean,
  turn: Turn,
): Promise<AssistantTurnResult | null> {
  // From here on `costs.items` counts, not `slips`: only these are recorded, held and checked for
  // doubts, and the difference between the two is told as left out.
  const costs = withoutOtherWay({ ...startSlipBatchDraft(slips), isCost: isCost || undefined });
  const recorded = await recordTruckCost(costs, turn);
  // Null if nothing was recorded as a cost. `takeEach` then passes the same slips to
  // `takeTogether`, so null must mean that nothing has been answered yet.
  return (
    recorded && {
      ...recorded,
      session: withPapersHeld(recorded.session, costs.items, turn.words),
      message:
        paragraphs(tellDoubts(asCosts(costs.items)), tellLeftOut(slips, costs.items), recorded.message) +
        closedDraftNote(closing(turn)),
    }
  );
}

/** They join those that wait already. What is said beside them may be an order, or choose what they were for. */
async function takeTogether(
  drafts: SlipDrafts,
  slips: readonly SlipBatchItem[],
  {
    named,
    chosen,
    isCost,
  }: { readonly named?: SlipBatchAction; readonly chosen: SlipBatchAction | null; readonly isCost: boolean },
  turn: Turn,
): Promise<AssistantTurnResult> {
  const { session, words, options } = turn;
  const waiting = openBatch(session);
  const batch = waiting ?? startSlipBatchDraft();
  // Slips that the batch already has are not added again. `added` is also what doubts and earlier
  // bookings are told about, so that a second upload doesn't repeat the warnings of the first.
  const added = newSlips(slips, batch.items);
  // Words that choose a purpose are not kept as `said`; other words replace the earlier ones, and
  // an empty message leaves those in place. `isCost` is set anew each time, so a batch that waited
  // as a cost loses this mark if the new slips aren't costs.
  const joined = {
    ...batch,
    said: chosen ? batch.said : words || batch.said,
    items: [...batch.items, ...withTwins(added, batch.items)],
    isCost: isCost && !named ? areCosts(slips, turn) : undefined,
  };
  const all = chosen ? mergeSlipBatchFromText(joined, words) : joined;
  // A purpose given by button is put before the words, as if the user had typed its label. Without
  // words or a button, the next line falls back on what the batch had chosen before.
  const choice = named ? `${slipFlows[named].label} ${words}` : words;
  const question = await askFirst(drafts, { ...all, chosen: choice || batch.chosen }, turn, chosen);
  const sent = withoutOtherWay(all);
  // The handlers below get a session in which the joined batch is already open. With the plain
  // `turn` they would see only the slips that waited before.
  const beside = { ...turn, session: openDraft(session, 'slipBatchDraft', all) };
  // Words are read as an order only while nothing else has decided: no question is pending, no
  // purpose was named and the slips aren't costs.
  const isOpen = !question && !named && !all.isCost;
  // "Apply to HL-0296" chooses no transfer.
  const ofInvoices = isOpen && chosen !== 'invoice_payment' ? await payInvoicesSaid(drafts, sent, beside) : null;
  // The first handler with an answer wins and the later ones aren't called, so changing their
  // order changes what the same words do.
  const ordered =
    ofInvoices ??
    (isOpen
      ? ((await tellNumberedOrder(sent.items, turn)) ??
        (await putIntoTill(sent, beside)) ??
        (await withdrawForOffice(drafts, sent, beside)) ??
        (await orderedWith(drafts, sent, beside)))
      : null);
  // Once the purpose is known, slips that went the other way are dropped and told as left out.
  // Until then all of them stay in the batch, since the answer may still be about any of them.
  const isSettled = ordered !== null || chosen !== null;
  const next = question ?? ordered ?? (await goOn(drafts, isSettled ? sent : all, turn, chosen));
  // Skipped once a summary is shown, so that doubts aren't told beside it.
  const doubts = isSummedUp(drafts, next.session) ? '' : tellDoubts(added, batch.items.length > 0);
  const leftOut = isSettled && !question ? tellLeftOut(all.items, sent.items) : '';
  // Relies on `newSlips` returning the same objects that it was given: copies would make every
  // slip look repeated.
  const repeated = toldRepeated(slips.filter((slip) => !added.includes(slip)));
  const booked = openBatch(next.session) ? await tellBooked(added, options.token ?? '') : '';
  // Slips that join a waiting batch close no other draft here, so the note belongs only to a batch
  // that has just begun.
  const note = waiting ? '' : closedDraftNote(closing(turn));
  return { ...next, message: paragraphs(booked, doubts, repeated, leftOut, next.message) + note };
}

/** "Comesa, monthly expense", beside a truck's card of which only the premium can't be read. Its days are none of a payment. */
function askHowMuch(cards: readonly SlipBatchItem[], refused: string, turn: Turn): AssistantTurnResult | null {
  // Every card has to show a truck. If one doesn't, the result is null and the caller goes on to
  // its other answers.
  const isCost = cards.every(({ hints }) => hints.truckPlate) && areCosts(cards, turn);
  if (!isCost) return null;
  const items = cards.map((card) => ({ ...card, hints: { ...card.hints, date: undefined } }));
  const batch = { ...startSlipBatchDraft(items), isCost, said: asMonthly(turn.words) };
  // `askWhatFor` supplies the session and the rest of the answer, but its message is replaced, so
  // that the reason for the refusal comes before the question.
  return { ...askWhatFor(batch, turn.session), message: paragraphs(refused, questionOf(batch)) };
}

/** What is handed over, in photos or pasted: a payment that was photographed twice counts once. */
export async function takeSlips(
  drafts: SlipDrafts,
  given: readonly SlipBatchItem[],
  turn: Turn,
  purpose?: Purpose,
): Promise<AssistantTurnResult> {
  // Done here and not in `takeEach`, which calls itself: repeated photos are sorted out once per
  // turn, and `told` appears once.
  const { kept, told } = withoutPhotosAgain(given, turn.words);
  const next = await takeEach(drafts, kept, turn, purpose);
  return told ? { ...next, message: paragraphs(told, next.message) } : next;
}

/** "Cheque ya Jengo", "mafuta ya T 919 DBP", "deposit": whom it was from or for, or what */
const saysWhatFor = (drafts: SlipDrafts, slip: SlipBatchItem, turn: Turn, names: PartyNames): boolean =>
  choiceIn(drafts, turn, []) !== null ||
  saysPaid(turn.words) ||
  isTruckCost(turn.words, names) ||
  tellDeposit([slip], turn) !== null ||
  [names.supplier, names.owner, names.customers].some((known) => namesIn(turn.words, known).length > 0);

/** Nobody has to be asked any more which of a list it is. */
const asChosen = (slip: SlipBatchItem): SlipBatchItem => ({ ...slip, isListed: undefined });

/** What is no payment is told, and the others go where their user says. */
async function takeEach(
  drafts: SlipDrafts,
  given: readonly SlipBatchItem[],
  turn: Turn,
  purpose?: Purpose,
): Promise<AssistantTurnResult> {
  const { session, words, options } = turn;
  // Each recursive call below comes through here again, so this step has to accept slips that it
  // has already treated.
  const handed = await withInvoicesPaid(given, turn);
  // "Ya pili, ada ya shule"
  const meant = meantSlips(handed, words);
  // Goes on with `meant.rest` as the words, so that the purpose is read from what remains. The
  // turn is built anew because the words are part of it.
  if (meant) return takeEach(drafts, meant.items.map(asChosen), createTurn(meant.rest, session, options), purpose);
  const named = purpose === 'truck_cost' ? undefined : purpose;
  const names = await partyNames(turn);
  const listed = areListed(handed) ? listedSlipMeant(handed, words, names) : null;
  if (listed) {
    const next = await takeEach(drafts, [listed.slip], createTurn(listed.rest, session, options), purpose);
    return { ...next, message: paragraphs(listed.left, next.message) };
  }
  const spoken = areListed(handed) ? severalListed(handed, words) : slipsNamed(handed, words);
  // Slips from a list aren't taken together by default: if the words pick none, the user is asked
  // which one is meant, and nothing below runs.
  if (!spoken && areListed(handed)) return askWhichListed(handed, words, session);
  // The words stay the same here. The recursion ends when nothing more is picked from the
  // remaining slips, and `asChosen` keeps them from being asked about as a list again.
  if (spoken) {
    const next = await takeEach(drafts, spoken.items.map(asChosen), turn, purpose);
    return { ...next, message: paragraphs(spoken.left, next.message) };
  }
  const token = options.token ?? '';
  // Read from the inside out: records, paid costs, orders said to be paid, orders in the books,
  // requests. Each step gets the slip with what the earlier ones added, so they can't run side by
  // side for one slip.
  const inRecords = async (slip: SlipBatchItem) =>
    withRequestPaid(
      await withOrderInBooks(
        withOrderSaidPaid(await withCostPaid(await withRecords(slip, turn), turn, names), words, names),
        token,
      ),
      words,
      token,
    );
  // Different slips are looked up at the same time, but keep their order. If one lookup fails, the
  // whole turn fails.
  const known = withFillingsTold(await Promise.all(handed.map(inRecords)), handed);
  const { message: refused, suggestions, payments, mayBePaid } = tellNoPayments(known, turn);
  // Without any payment this branch always returns, so the code below can count on at least one.
  if (payments.length === 0) {
    // "Bima mpya ya mwaka", handed over as a cost
    const isCalledCost = purpose === 'truck_cost' && namesStandingCost(words);
    const isMonthly =
      isCalledCost || (named ?? choiceIn(drafts, turn, [])) === 'monthly_expense' || saysWhoPaid(words, known, names);
    // A bill that is already owed comes first, so that it isn't recorded as a new monthly cost.
    // The amount is asked for only if the papers may have been paid at all.
    const cover = isMonthly
      ? ((await tellOwedOnBill(known, turn)) ??
        (await recordMonthlyCost(startSlipBatchDraft(known), turn)) ??
        (mayBePaid ? askHowMuch(known, refused, turn) : null))
      : null;
    const papers = withTwins(known, papersHeldIn(session)?.items ?? []);
    const message = paragraphs(refused, tellTwins(papers), NOTHING_BOOKED);
    const papersTold = startSlipBatchDraft(known);
    // Tried only if no monthly cost has answered. Goods count as bought only when the words say
    // that they were paid or are owed; a paper without such words isn't enough.
    const owed = cover
      ? null
      : ((await recordSaidToBeOwed(papersTold, turn)) ??
        (await recordBillTold(papersTold, turn)) ??
        (saysPaid(words) || saysOwed(words) ? await recordGoodsBought(papersTold, turn) : null));
    // Looked up only if `owed` has a result, and preferred to it in the next line: a debt that is
    // known already is told instead of being entered again.
    const toldBefore = owed && (await tellOwedOnBill(known, turn));
    const answered = cover ?? toldBefore ?? owed ?? (await tellOrderForStore(startSlipBatchDraft(known), turn));
    if (answered) return answered;
    // The papers stay in the session with the words, so a later turn can compare new slips with
    // them through `papersHeldIn`.
    return { message, session: await withPapersSpokenOf(withPapersHeld(session, papers, words), turn), suggestions };
  }
  const [bill, another] = payments;
  // Nothing is taken for what it may not be: whoever says what it was for, or began with that, says which way it went.
  const isBegun = purpose || openBatch(session) || drafts.takers().some(({ slot }) => session[slot]);
  // Asks only about a single payment whose direction is open. A purpose, a waiting batch, an open
  // draft or words that tell what it was for each make the question needless.
  if (bill?.isWayOpen && !another && !isBegun && !saysWhatFor(drafts, bill, turn, names)) {
    const asked = askWhatFor({ ...startSlipBatchDraft(payments), said: words || undefined }, session);
    const booked = await tellBooked(payments, token);
    return { ...asked, message: paragraphs(booked, refused, tellDoubts(payments), asked.message) };
  }
  // A named purpose, or a second payment, rules out an order for the store. The user is asked only
  // if no order could be told directly.
  const ofStore =
    bill && !another && !named
      ? ((await tellOrderForStore(startSlipBatchDraft(payments), turn)) ?? askIfForStore(bill, turn))
      : null;
  if (ofStore) return ofStore;
  // "Petty cash Dar imelipa", beside a licence: it costs its truck by the month.
  // So does what an authority's receipt says, where no bank or wallet has sent it: "latra ya T 379 DMG imelipwa".
  const isStanding = ({ hints }: SlipBatchItem) =>
    hints.truckPlate !== undefined && hints.beneficiary === undefined && namesStandingCost(words);
  // One payment that is neither kind is enough to send all of them down the usual path, because
  // they are recorded together.
  const arePapers = payments.every((slip) => isStanding(slip) || (!isOfSender(slip) && isStandingCost(slip)));
  const arePaid = !words && payments.every(({ hints }) => paperIs(hints.rawText ?? '') === 'receipt');
  // Needs a sign that it was paid: the words say so or name such a cost, or there are no words and
  // every paper is a receipt. Any other purpose, named or found in the words, goes first.
  const isPremium =
    arePapers &&
    (arePaid || saysPaid(words) || namesStandingCost(words)) &&
    !named &&
    choiceIn(drafts, turn, []) === null;
  const premium = isPremium ? await recordMonthlyCost(startSlipBatchDraft(payments), turn) : null;
  if (premium) return premium;
  // "Mafuta ya Mkuki", beside a transfer to them: without a truck, it is for their balance.
  const isOfTruck = platesIn(words).length > 0 || payments.some(({ hints, cost }) => hints.truckPlate ?? cost);
  const isTopup = !isOfTruck && payments.every((slip) => paidSupplier(slip, names));
  // A function, so that the lookup runs only if the purpose, the top-up and the button leave the
  // question open.
  const isTold = async () => isTruckCost(words, names) || (await isCostOfTruck(startSlipBatchDraft(payments), turn));
  const isCost = purpose === 'truck_cost' || (!isTopup && !named && (await isTold()));
  // An amount beside the slips is theirs, whatever they say.
  const chosen = named ?? (isCost ? null : choiceIn(drafts, turn, []));
  // "Hospital ya Leonard Mtui, rate 20": a slip in other money was paid in shillings.
  const inShillings = chosen ? withRateMeant(words, {}, { items: payments }) : words;
  // Starts again with the changed words, so that everything above reads them too. It ends because
  // the repeated call finds nothing left to change.
  if (inShillings !== words) return takeEach(drafts, handed, createTurn(inShillings, session, options), purpose);
  // The innermost step runs first: day, stated amount, called amount, share. The share comes last
  // because it is applied to the amount that the words have settled.
  const slips = ofOneWay(
    // Its user knows whether a bill was paid or is owed; the summary tells that it proves nothing.
    (saysPaid(words) || saysOwed(words) ? payments : payments.map(withBillAsked)).map((slip) =>
      withShareOf(withAmountCalled(withAmountSaid(withDaySaid(slip, words), words), words), words, names),
    ),
    chosen === 'personal_revenue' || chosen === 'invoice_payment',
  );
  const open = drafts.takers().find(({ slot }) => session[slot]);
  // An open draft gets the slips if the words choose nothing, or choose an action of the same
  // taker. If they choose another taker's action, the slips go to the batch instead.
  const isForOpen = open && (!chosen || takerOf(drafts, chosen) === open);
  // "MOROGORO DIESEL CLINIC SVC CONTRACT T793DJN": what is owed for just that truck, to them and as much, is no new cost.
  const isSent = slips.every(({ from, hints }) => from && hints.beneficiary && hints.truckPlate);
  const ofBooks =
    isSent && !named && !open && !chosen ? await payOwed(drafts, startSlipBatchDraft(slips), turn, 1) : null;
  if (ofBooks) return ofBooks;
  // Tried even if `isCost` is false, and even if the words chose an action: only a button, an open
  // draft or a top-up prevents it.
  const recorded = named || open || isTopup ? null : await takeAsCosts(slips, isCost, turn);
  const asked = slips.map((slip) => withSumAsked(slip, words));
  // The cost handler got the slips before `withSumAsked`; only an open draft and the batch get
  // them with it.
  const next = isForOpen
    ? await addToOpen(open, asked, turn, (now) => isSummedUp(drafts, now))
    : (recorded ?? (await takeTogether(drafts, asked, { named, chosen, isCost }, turn)));
  // With a draft or a recorded cost in view, suggestions for the refused papers are dropped, so
  // that only those for the current step remain.
  const isOpen = isForOpen || recorded || isSummedUp(drafts, next.session);
  // The first photo may have been sent on to its module a moment ago.
  const sentOn = (papersHeldIn(session)?.items ?? []).filter(({ label }) =>
    handed.every((slip) => slip.label !== label),
  );
  return {
    ...next,
    message: paragraphs(refused, tellTwins(withTwins(payments, sentOn)), next.message),
    suggestions: [...(isOpen ? [] : suggestions), ...(next.suggestions ?? [])],
  };
}
