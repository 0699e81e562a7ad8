import { mayBeBooked, readBooked } from '@/assistant/money/booking/postOnce';
import { partyNames } from '@/assistant/money/names/knownNames';
import { goesOnAboutDeposit, tellMoved } from '@/assistant/money/slips/led-elsewhere/ledElsewhere';
import { tellElsewhere } from '@/assistant/money/slips/led-elsewhere/ordersPaid';
import { tellAskedOfSlips, tellPrinted, tellPrintedOfHeld } from '@/assistant/money/slips/on-papers/askedOfSlip';
import { payInvoicesSaid } from '@/assistant/money/slips/paid-for/billsPaid';
import { payCostTold } from '@/assistant/money/slips/paid-for/costTold';
import { keepAccountTold, putIntoTill, withdrawForOffice } from '@/assistant/money/slips/paid-for/officeCost';
import { onlySaysWhatPaid } from '@/assistant/money/slips/paid-for/owedOnSlips';
import { payeeSaid, staysWithSupplier } from '@/assistant/money/slips/paid-for/paidAhead';
import { recordTruckCost } from '@/assistant/money/slips/paid-for/slipCosts';
import { withPapersHeld } from '@/assistant/money/slips/refused/heldPapers';
import { NOTHING_BOOKED, papersJustRefused, tellPutOff } from '@/assistant/money/slips/refused/refusedPapers';
import { takeUp } from '@/assistant/money/slips/refused/takeUpPapers';
import {
  accountNamed,
  accountTold,
  HAVE_ACCOUNT,
  ownSidesOf,
  payingAccount,
} from '@/assistant/money/slips/said-beside/accountTold';
import { amountCalled } from '@/assistant/money/slips/said-beside/calledAmount';
import { wereTakenOut } from '@/assistant/money/slips/said-beside/orderOfSlips';
import { orderedAnew } from '@/assistant/money/slips/said-beside/orderOnSlips';
import { withoutEach } from '@/assistant/money/slips/which-slips/eachSlip';
import { areListed, listedSlipMeant } from '@/assistant/money/slips/which-slips/listedSlips';
import { meantSlips, slipsNamed, withoutAmountTold } from '@/assistant/money/slips/which-slips/meantSlips';
import { CHANGES, changes, openBatch } from '@/assistant/money/slips/which-slips/slipChoice';
import { clausesOf } from '@/assistant/money/talk/clauses/clausesOf';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { namesOldDebt } from '@/assistant/reading/costs/oldDebt';
import { fundsNamed, takesFromFunds } from '@/assistant/reading/costs/supplierFunds';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { readNote } from '@/assistant/reading/words-left/readNote';
import { leavesItBe } from '@/assistant/reading/yes-no/leavesItBe';
import { readOpening } from '@/assistant/reading/yes-no/readAnswer';
import { afterNo, IS_SAME_ONE } from '@/assistant/reading/yes-no/replyWords';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { wrapped } from '@/core/text/wrapped';
import { hasQuestionWord } from '../../language/questionTests';
import { onlyOpenWork } from '../../turn/draftSlots';
import { type AssistantTurnResult, createTurn, type Turn } from '../../turn/turn';
import { readPaymentDraft } from '../invoice-payment/paymentDraft';
import { rateApart } from '../invoice-payment/rateSaid';
import { paragraphs } from '../talk/moneyTexts';
import { answerOnly, keepTruckTold, recordForEachTruck } from './answerSlips';
import { askWhatFor } from './askOfSlips';
import { choose } from './fillChosen';
import type { SlipTaker } from './fillDraft';
import {
  mergeSlipBatchFromText,
  type SlipBatchDraft,
  type SlipBatchItem,
  startSlipBatchDraft,
  sumSlipBatchAmounts,
} from './slipBatch';
import { type SlipDrafts, takerOf } from './slipDrafts';
import { besidesChoice, chosenAnew } from './slipFlows';
import { paidIn, readSlipsOfDraft, sameInBooks, tellBooked, withForeignMeant, withOnlySlips } from './slipsOfDraft';
import { takeSlips } from './takeSlips';

/** "Angalia kwanza: ikiwepo iache", "kama ni ile ile usiingize tena", "if it's there already, skip it" */
const LEAVES_IF_BOOKED = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      iki(?:wepo|wemo|wa (?:ipo|imo))|
      (?:kama|endapo) (?:tayari )?
      (?:ni (?:ile|hiyo|yale) ?(?:ile|hiyo|yale)|ipo|imo|i(?:li|me)?sha\p{L}+|imeingia|imewekwa|imerekodiwa)|
      if it(?:['’]?s| is| was)(?: already)? (?:the same(?: one)?|there|in|booked|recorded|entered)
    )(?!\p{L})[^.;]*?(?<!\p{L})(?:i?ach[ae]|achana|usi\p{L}+|basi|leave|skip|ignore|don['’]?t)(?!\p{L})
  `,
  'iu',
);

/** "Hii imeshaandikwa?", "tumeshalipa hii?", "is it in the books already?" */
const ASKS_IF_BOOKED = new RegExp(
  wrapped`
    ^\W*(?:(?:je|hivi|hizi?|hii|hiyo)\s+)*(?:
      (?:i|zi|tu|ni|u)(?:me|li)(?:sha)?(?:i|zi)?(?:lip|andik|rekodi|ingi|post|wek)\p{L}*|
      (?:is|was|has) (?:it|this) (?:been )?(?:already )?(?:in|booked|recorded|entered|posted)|
      (?:have|did) we (?:already )?(?:book|record|enter|post)\p{L}*
    )(?:\s+(?:hii|hiyo|hizi|tayari|kwenye|mfumo|mfumoni|vitabu|vitabuni|au|bado|it|this|the|books|already|before))*\s*\?\W*$
  `,
  'iu',
);

const PUTS_IN = /\b(?:weka|andika|rekodi|iwe|ziwe|put|record|please)\b|[^\p{L}\d]+/giu;

/** A draft that may have been filled from slips */
interface DraftOfSlips {
  readonly open: SlipTaker;
  readonly draft: JsonRecord;
  readonly items: readonly SlipBatchItem[];
  /** It may be in the books. */
  readonly isSent: boolean;
}

const NOT_IN_BOOKS = 'Sikuiona kwenye vitabu.';

async function leftIfBooked(open: SlipTaker, draft: JsonRecord, { session, options }: Turn) {
  const title = await sameInBooks(draft, open.modules, options.token ?? '');
  if (title) return { message: `${title} ina hii tayari: nimeiacha, sijarekodi kitu.`, session: onlyOpenWork(session) };
  const next = await open.answer(createTurn('', session, options));
  return next && { ...next, message: paragraphs(NOT_IN_BOOKS, next.message) };
}

/** "585,000 salio la Bima Salama": how much a cost was, and what has paid it; null where a reply says anything else. */
async function answerHowMuch(batch: SlipBatchDraft, { words, session, options }: Turn) {
  const inShillings = withForeignMeant(words);
  const amounts = readNamedAmounts(inShillings).filter(({ isDoubtful }) => !isDoubtful);
  const rest = amounts
    .reduceRight((left, { from, to }) => left.slice(0, from) + left.slice(to), inShillings)
    .replace(/^(?:\W|(?:kiasi|amount)\b)+/i, '');
  // Of a photo that can't be read, nobody knows whose funds they are.
  const clauses = clausesOf(readOpening(rest).rest);
  const isFromFunds = clauses.length > 0 && clauses.every(takesFromFunds);
  if (!isFromFunds && !(await onlySaysWhatPaid(batch, createTurn(rest, session, options)))) return null;
  // Whatever money its paper is in
  const isInShillings = inShillings !== words || amounts.some(({ currency }) => currency === 'TZS');
  const items = isInShillings
    ? batch.items.map((slip) => ({ ...slip, hints: { ...slip.hints, currency: 'TZS' } }))
    : batch.items;
  const settled = mergeSlipBatchFromText({ ...batch, items, said: `${batch.said}, ${rest}` }, inShillings);
  const recorded = settled.totalAmount ? await recordTruckCost(settled, createTurn('', session, options)) : null;
  return recorded ?? askWhatFor(settled, session);
}

async function batchLeftIfBooked(batch: SlipBatchDraft, { session, options }: Turn): Promise<AssistantTurnResult> {
  const told = await tellBooked(batch.items, options.token ?? '');
  if (told) return { message: paragraphs(told, 'Nimeiacha, sijarekodi kitu.'), session: onlyOpenWork(session) };
  return askBelow(NOT_IN_BOOKS, batch, session);
}

/** What is told of slips stands above the question what they were for. */
function askBelow(told: string, batch: SlipBatchDraft, session: Turn['session']): AssistantTurnResult {
  const next = askWhatFor(batch, session);
  return { ...next, message: paragraphs(told, next.message) };
}

/** Of several slips that wait, a reply may mean only some, or say where their money is by now. */
async function saidOfBatch(drafts: SlipDrafts, batch: SlipBatchDraft, turn: Turn): Promise<AssistantTurnResult | null> {
  const { words, session, options } = turn;
  const isTwin = batch.items.some(({ like }) => like);
  if (!isTwin && [LEAVES_IF_BOOKED, IS_SAME_ONE].some((leaves) => leaves.test(words)))
    return batchLeftIfBooked(batch, turn);
  if (ASKS_IF_BOOKED.test(words))
    return askBelow((await tellBooked(batch.items, options.token ?? '')) || NOT_IN_BOOKS, batch, session);
  const ofEach = await recordForEachTruck(batch, turn);
  if (ofEach) return ofEach;
  const listed = areListed(batch.items) ? listedSlipMeant(batch.items, words, await partyNames(turn)) : null;
  const meant = listed
    ? { items: [listed.slip], rest: listed.rest }
    : meantSlips(batch.items, words, batch.which === 'asked');
  const [only, another] = meant?.items ?? [];
  // Nobody has looked for it in the books while it was one of many.
  if (meant && only && !another && areListed(batch.items) && batch.which === 'asked') {
    const said = [batch.chosen, meant.rest].filter(Boolean).join(', ');
    return takeSlips(drafts, [only], createTurn(said, onlyOpenWork(session), options));
  }
  if (meant) return answerOnly(drafts, { ...batch, items: meant.items }, createTurn(meant.rest, session, options));
  const theirs = slipsNamed(batch.items, words);
  if (theirs) {
    const next = await answerOnly(drafts, { ...batch, items: theirs.items }, turn);
    return { ...next, message: paragraphs(theirs.left, next.message) };
  }
  const ofInvoices = await payInvoicesSaid(drafts, batch, turn);
  if (ofInvoices) return ofInvoices;
  const ofDebt = namesOldDebt(words) ? await recordTruckCost(batch, turn) : null;
  if (ofDebt) return ofDebt;
  const ofTruck = await payCostTold(drafts, batch, turn);
  if (ofTruck) return ofTruck;
  if (await staysWithSupplier(batch, turn)) {
    return choose(drafts, batch, 'supplier_topup', createTurn(await payeeSaid(batch, turn), session, options));
  }
  const ofCost = batch.isCost ? await answerHowMuch(batch, turn) : null;
  if (ofCost) return ofCost;
  const own = ownSidesOf(batch.items);
  const isTakenOut = wereTakenOut(batch.items, await partyNames(turn));
  const elsewhere = await tellElsewhere(turn, {
    items: batch.items,
    ...own,
    said: batch.said,
    unsaid: isTakenOut ? 'any' : own.into ? 'till' : undefined,
  });
  const isChosen = !hasQuestionWord(words) && chosenAnew(words) !== null;
  if (elsewhere || isChosen) return elsewhere;
  if (changes(turn)) return batch.chosen || readNote(words).note ? null : keepAccountTold(batch, turn);
  return (
    (await goesOnAboutDeposit(batch, turn)) ??
    (await putIntoTill(batch, turn)) ??
    (await withdrawForOffice(drafts, batch, turn)) ??
    (batch.chosen ? null : ((await keepTruckTold(batch, turn)) ?? keepAccountTold(batch, turn)))
  );
}

/** Which of its slips, or of their amounts, the open draft shall have */
async function saidOfItsSlips({ open, draft, items }: DraftOfSlips, turn: Turn) {
  const { words, session, options } = turn;
  const goOn = (said: string, now = draft) => open.answer(createTurn(said, { ...session, [open.slot]: now }, options));
  const meant = meantSlips(items, words);
  if (meant) return goOn(meant.rest, withOnlySlips(draft, meant.items));
  // Below the first of them
  if (items.length > 0 && withoutEach(words)?.replace(PUTS_IN, '') === '') return goOn('');
  // "Petty cash Dar, rate 2600" names no other amount.
  if (open.slot === 'invoicePaymentDraft' && rateApart(words, readPaymentDraft(draft))) return goOn(words);
  const { amount } = paidIn(draft);
  const called = amountCalled(words, items);
  if (called) return goOn(amount === called ? '' : `kiasi ${called}`);
  const said = withoutAmountTold(words, items);
  const isAsPaid = items.length > 0 && Number(amount ?? 0) === sumSlipBatchAmounts(items);
  if (said !== words && isAsPaid) return goOn(said);
  return LEAVES_IF_BOOKED.test(words) ? leftIfBooked(open, draft, turn) : null;
}

/** While the draft of slips still asks for something, a reply may say it all. */
async function orderedWhileAsked(drafts: SlipDrafts, { open, items }: DraftOfSlips, turn: Turn) {
  const { words } = turn;
  const batch = startSlipBatchDraft(items);
  // "Operations, matumizi ya ofisi" says more than which account has paid.
  const isWithdrawn = open.slot === 'cashWithdrawDraft' && !hasQuestionWord(words) && clausesOf(words).length > 1;
  const from = isWithdrawn && accountNamed(besidesChoice(words, 'cash_withdraw'), await partyNames(turn));
  return from
    ? choose(drafts, mergeSlipBatchFromText(batch, words), 'cash_withdraw', turn)
    : orderedAnew(drafts, open, batch, turn);
}

/** "Hapana, ni cash withdraw": the slips of the open draft become another one. */
async function chosenForDraft(drafts: SlipDrafts, { open, draft, items, isSent }: DraftOfSlips, turn: Turn) {
  const { words, session, options } = turn;
  const sum = sumSlipBatchAmounts(items);
  const hasOwnAmount = readNamedAmounts(words).some(({ isDoubtful, value }) => !isDoubtful && value !== sum);
  // "Balance yao" is what has paid the cost that is open.
  const isFunds = fundsNamed(words, fieldText(draft.supplierLabel)) !== null;
  const chosen = hasQuestionWord(words) || isFunds || hasOwnAmount ? null : chosenAnew(words);
  if (!chosen) return null;
  const { action, reply } = chosen;
  const besides = besidesChoice(reply, action).replace(/^[\s,.;]+/, '');
  // "Personal expense", below its summary, is no new one, and "cash withdraw kutoka Kilimo, ni share ya …" says more of it.
  const isSame = takerOf(drafts, action) === open && (action !== 'invoice_payment' || !besides);
  if (isSame && (!isSent || !besides)) return open.answer(createTurn(besides, session, options));
  if (isSent) return null;
  const amount = Number(paidIn(draft).amount);
  const totalAmount = amount > 0 && amount !== sum ? amount : undefined;
  return choose(drafts, { ...startSlipBatchDraft(items), totalAmount }, action, createTurn(reply, session, options));
}

/** "Iingie petty cash Tunduma", "ilitoka petty cash ya Dar": the money of a draft may be between the company's own accounts. */
async function tellElsewhereOfDraft(
  { open, draft, items }: DraftOfSlips,
  turn: Turn,
): Promise<AssistantTurnResult | null> {
  const isWithdrawn = open.slot === 'cashWithdrawDraft';
  // Without a slip, "petty cash Dar" may as well put right which account pays.
  if (items.length === 0) {
    const from = fieldText(draft.accountLabel).split(' · ').at(-1);
    return isWithdrawn ? tellMoved(turn, { from }) : null;
  }
  if (isWithdrawn) return tellElsewhere(turn, { items, from: payingAccount(items), unsaid: 'till' });
  const isTransfer = open.slot === 'balanceTransferDraft';
  return tellElsewhere(turn, isTransfer ? { items, ...ownSidesOf(items), unsaid: 'any' } : { items });
}

/** Whatever else stands beside an account may be what the money is for: only where the draft doesn't find it, the account is all. */
async function answerAccountTold({ open, draft }: DraftOfSlips, turn: Turn): Promise<AssistantTurnResult | null> {
  const isKnown = fieldText(draft.accountLabel) !== '';
  const account = HAVE_ACCOUNT.includes(open.slot) ? await accountTold(turn, isKnown) : null;
  if (!account || (await open.answer(turn))?.message.includes(account)) return null;
  return open.answer(createTurn(`benk ${account}`, turn.session, turn.options));
}

const NAMES_TRUCK = /(?<!\p{L})(?:gari|lori|truck)(?!\p{L})/iu;

/** "Add it to the balance we hold with them" says of a top-up what it is; "akaunti sio sahihi" puts its account right. */
async function saysTopup({ open, items, isSent }: DraftOfSlips, turn: Turn): Promise<boolean> {
  const words = turn.words.replace(/(?<!\p{L})(?:akaunti|account)(?!\p{L})/giu, ' ');
  const isOpen = !isSent && items.length > 0 && open.slot === 'supplierTopupDraft';
  return isOpen && staysWithSupplier(startSlipBatchDraft(items), { ...turn, words });
}

/** "Ni diesel ya T 671 DXT", below a top-up: its supplier got the money for what a truck has cost. */
async function boughtForTruck({ open, items, isSent }: DraftOfSlips, turn: Turn): Promise<AssistantTurnResult | null> {
  const { words } = turn;
  const isOther = isSent || open.slot !== 'supplierTopupDraft' || hasQuestionWord(words) || CHANGES.test(words);
  if (isOther || !(platesIn(words).length > 0 || NAMES_TRUCK.test(words))) return null;
  return recordTruckCost({ ...startSlipBatchDraft(items), isCost: true, said: afterNo(words) || words }, turn);
}

async function saidOfDraft(drafts: SlipDrafts, filled: DraftOfSlips, turn: Turn): Promise<AssistantTurnResult | null> {
  const { open, draft, items, isSent } = filled;
  if (await saysTopup(filled, turn)) return open.answer(createTurn('', turn.session, turn.options));
  const ofItsSlips = isSent ? null : await saidOfItsSlips(filled, turn);
  if (ofItsSlips) return ofItsSlips;
  const elsewhere = isSent ? null : await tellElsewhereOfDraft(filled, turn);
  if (elsewhere || items.length === 0) return elsewhere;
  // "Balance transfer, cash ya ofisi ya Tunduma" makes it another one first.
  const { action } = chosenAnew(turn.words) ?? {};
  const staysSo = !action || takerOf(drafts, action) === open;
  const withAccount = !isSent && staysSo ? await answerAccountTold(filled, turn) : null;
  if (withAccount) return withAccount;
  const isAsking = !isSent && draft.awaitingConfirmation !== true;
  return (
    (isAsking ? await orderedWhileAsked(drafts, filled, turn) : null) ??
    (await chosenForDraft(drafts, filled, turn)) ??
    boughtForTruck(filled, turn)
  );
}

/** What a text says of slips that lie open, in whatever state: it is asked before anybody else reads it. */
export async function saidOfSlips(drafts: SlipDrafts, turn: Turn): Promise<AssistantTurnResult | null> {
  const { session } = turn;
  const batch = openBatch(session);
  const left = leavesItBe(turn.words) ? (batch ?? papersJustRefused(session)) : null;
  if (left) {
    const held = withPapersHeld(onlyOpenWork(session), left.items, left.said ?? '');
    return { message: `Sawa. ${NOTHING_BOOKED}`, session: held };
  }
  if (batch)
    return (
      tellPrinted(batch.items, turn) ?? (await tellAskedOfSlips(batch.items, turn)) ?? saidOfBatch(drafts, batch, turn)
    );
  const open = drafts.takers().find(({ slot }) => session[slot]);
  const draft = open && session[open.slot];
  if (!draft) return tellPrintedOfHeld(turn) ?? (await takeUp(drafts, turn)) ?? tellPutOff(turn);
  const items = readSlipsOfDraft(draft.papers)?.items ?? [];
  const asked = tellPrinted(items, turn) ?? (await tellAskedOfSlips(items, turn));
  if (asked) return asked;
  const isSent = readBooked(draft.booked).length > 0 || mayBeBooked(fieldText(draft.postingId));
  return saidOfDraft(drafts, { open, draft, items, isSent }, turn);
}
