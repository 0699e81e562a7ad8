import { beginsWithCommand } from '../language/commandWords';
import { asksForRecords, hasQuestionWord } from '../language/questionTests';
import { correctOpening } from '../language/spelling';
import { withWholePlates } from '../lists/wholePlates';
import { movesMoney } from '../reading/moneyVerbs';
import { asMeant } from '../reading/moneyWords';
import { readNamedAmounts } from '../reading/namedAmounts';
import { isOrdinaryWord } from '../reading/ordinaryWords';
import { readNote } from '../reading/readNote';
import { platesIn } from '../reading/readReplyPlate';
import { namesTripCost } from '../reading/standingCosts';
import { verbForms } from '../reading/verbStems';
import { namePlacesIn, tellsDeed } from '../reading/wordAccount';
import { hasClosableDraft, onlyOpenWork } from '../turn/draftSlots';
import type { AssistantSession } from '../turn/session';
import type { AssistantTurnResult, Turn } from '../turn/turn';
import { closedDraftNote, closing } from '../turn/waitingAnswers';
import { orderOfBankMessage } from './bankMessage';
import { orderLikeLast } from './bookedBefore';
import { bookedElsewhere, costsTruck, leadElsewhere, ordersSalary } from './bookedElsewhere';
import { asCustomerPayment } from './invoice-payment/customerPayment';
import { unpaidInvoicesFor } from './invoice-payment/invoicePayment';
import { withNumbersAsWritten } from './invoice-payment/typedNumbers';
import { kindOfOrder, type MoneyOrder, type MoneyStage, ONLY_LACKING, type OrderOfKind } from './kindOfOrder';
import { knownNames, partyNames } from './knownNames';
import { asCostPayment } from './monthly-expense/truckCostOrder';
import { accountIn, paysSupplier, piecesIn } from './namedParties';
import { onlyTells } from './notOrdered';
import { chosenFit } from './order-frame/chosenFit';
import type { Fit } from './order-frame/fitting';
import { namesDeed } from './order-frame/orderWords';
import { readOrderInPieces } from './order-frame/readOrder';
import { ordersWithin } from './orderInStory';
import { COMPARES, hasMoney, IS_CONDITIONAL, ordersTruckCost, paysSomebody, paysWhole } from './orderTests';
import { withOwnerNamed } from './personal/ownerOfTruck';
import { withNamesSpelt } from './spelling';
import { cashWithdraw } from './withdrawal/cashWithdraw';

/** What an order may be instead. */
interface OtherRequests {
  /** A draft that isn't money's. */
  start(turn: Turn): boolean;
  /** An action, but for the opening of one of these modules. */
  ask(turn: Turn, modules: readonly string[]): boolean;
}

const WHICH_KIND =
  'Sijarekodi kitu: sijui pesa hiyo ni ya aina gani, au imetoka wapi. Chagua aina, kisha taja kiasi na majina.';
const NO_CHANGE =
  'Sijaelewa hilo kama badiliko wala agizo jipya. Anza na unachobadilisha, mfano "kiasi 600000" au "kutoka benk …".';
const CHANGES_FIGURE = /^(?:weka|fanya|iwe|punguza|badilisha|put|make)\s+(?:it\s+|kiasi\s+)?\d{2,}(?:\s+tu)?\s*[,.]/i;
const KINDS = ['Cash withdraw', 'Personal expense', 'Monthly expense', 'Supplier topup'];

/** "Ok, toa 500000 NMB" */
const AGREES = /^(?:okay|ok|sawa|poa|haya)\b[\s,.]*/i;

/** "Toa -50000 NMB": nobody knows which way it shall go. */
const BELOW_ZERO = /(?<=\s)[-–−](?=\d)/;
const NO_CONDITIONS =
  'Sijarekodi kitu: siwezi kusubiri sharti litimie. Angalia kwanza, kisha andika agizo lenyewe bila "kama".';
const ONLY_TOLD =
  'Sawa, nimekusoma. Sijarekodi kitu, kwa sababu hii inaonekana ni taarifa, si agizo. Ikiwa irekodiwe sasa, andika agizo lenyewe, mfano "toa 50000 petty cash Dar ya chai".';
const NO_AMOUNT = 'Sijarekodi kitu: kiasi hakiwezi kuwa chini ya sifuri. Unamaanisha hivi?';

const BEGINS_TO_PAY = new RegExp(`^(?:${verbForms('lip-, p-, pay')})\\s`, 'i');

/** What a message orders; null where it asks for something. */
async function readMoneyOrder(asked: Turn): Promise<MoneyOrder | null> {
  const token = asked.options.token ?? '';
  const order = correctOpening(asMeant(asked.words.replace(AGREES, '')));
  const written = await withNumbersAsWritten(order, () => unpaidInvoicesFor(asked));
  const spelt = withNamesSpelt(written, await knownNames(asked));
  const words = await withOwnerNamed(await withWholePlates(spelt, token), token);
  const { rest } = readNote(words);
  if (hasQuestionWord(rest) || asksForRecords({ text: rest, words: rest })) return null;
  const names = await partyNames(asked);
  const isWhole = hasMoney(rest) || paysWhole(rest, names);
  return { turn: { ...asked, words, text: asMeant(asked.text) }, rest, names, isWhole };
}

/** Conditions, and what other modules book. */
function refuseOrder({ turn, rest, names, isWhole }: MoneyOrder): AssistantTurnResult | null {
  if (isWhole && IS_CONDITIONAL.test(rest)) return { message: NO_CONDITIONS, session: turn.session };
  if (isWhole && onlyTells(rest)) return { message: ONLY_TOLD, session: turn.session };
  const elsewhere = bookedElsewhere(rest, names);
  const isOrder = isWhole || ordersSalary(rest) || BEGINS_TO_PAY.test(rest);
  return elsewhere && isOrder ? leadElsewhere(elsewhere, turn) : null;
}

function refuseBelowZero({ rest }: MoneyOrder, { words, session }: Turn): AssistantTurnResult | null {
  const isBelowZero = BELOW_ZERO.test(rest) && readNamedAmounts(rest).every(({ value }) => value === null);
  if (!isBelowZero || !movesMoney(rest)) return null;
  const meant = words.replace(BELOW_ZERO, '');
  return { message: `${NO_AMOUNT} "${meant}"`, session, suggestions: [meant] };
}

interface Answering {
  readonly name: string;
  answer(session: AssistantSession, message: string): Promise<AssistantTurnResult | null>;
}

const asAnswering = ({ name, order }: OrderOfKind): Answering => ({ name, answer: order.answer });

/** Its draft takes the place of the one that is open. */
async function answerAs({ name, answer }: Answering, turn: Turn, message: string): Promise<AssistantTurnResult | null> {
  const isClosing = hasClosableDraft(turn.session) || turn.session.slipBatchDraft !== null;
  const result = await answer(isClosing ? onlyOpenWork(turn.session) : turn.session, message);
  const note = closedDraftNote(isClosing ? closing(turn) : turn);
  return result && { ...result, message: result.message + note, answeredBy: name };
}

/** "Kasumbalesa Transit Desk clearance 645000" */
function buysService({ rest, names }: MoneyOrder): boolean {
  const namesWork = !beginsWithCommand(rest) && rest.split(/\s+/).some(isOrdinaryWord);
  return namesWork && accountIn(rest, names) === '' && paysSupplier(rest, names);
}

/** "Kufuli 3 za store", "buti za mvua": things, and no income. */
const NAMES_GOODS =
  /^(?!(?:mapato|mauzo|faida|kodi|deni|madeni|mkopo|hela|pesa|fedha|salio|malipo|revenues?|balance|invoices?|ankara|bima|gari|magari|lori|malori|za|ya)\b)\p{L}{3,}(?:\s+\d{1,2})?\s+[yz]a\s+\p{L}{3}/iu;

/** "Bundle za internet 75,000" names nobody: which account pays for it is asked. */
async function asBareCost({ turn, rest, names }: MoneyOrder): Promise<AssistantTurnResult | null> {
  const isBought =
    rest.split(/\s+/).some(isOrdinaryWord) || (NAMES_GOODS.test(rest) && !rest.split(/\s+/).some(tellsDeed));
  const isCost = isBought && !beginsWithCommand(rest) && !movesMoney(rest);
  if (!isCost || piecesIn(rest, names).some(({ is }) => is === 'party')) return null;
  const words = `cash withdraw ${rest}`;
  return cashWithdraw.answer({ ...turn, words, text: words });
}

/** Of the kinds that are possible, the nearest asks for what it lacks, unless somebody else is meant. */
async function answerUnclear(
  order: MoneyOrder,
  message: string,
  possible: readonly OrderOfKind[],
  others: OtherRequests,
): Promise<AssistantTurnResult | null> {
  const { turn, rest, isWhole } = order;
  const { words, session } = turn;
  if (others.start(turn)) return null;
  const parties = piecesIn(rest, order.names).flatMap(({ party }) => party ?? []);
  const isCostOfTruck =
    costsTruck(rest, parties) && (rest.split(/[^\p{L}]+/u).some(isOrdinaryWord) || namesTripCost(rest));
  const isInvoiced = /\b(?:invoices?|ankara)\b/i.test(rest);
  if (isWhole && !isInvoiced && (isCostOfTruck || buysService(order))) return leadElsewhere('expenses', turn);
  const [nearest] = possible.toSorted((a, b) => a.order.faults - b.order.faults);
  const modules = possible.flatMap(({ conversation }) => conversation.modules);
  const isMoved = movesMoney(words) && namePlacesIn(words, await knownNames(turn)).length > 0;
  const isCost = nearest?.conversation.paysWork === true;
  if (!(isWhole && (isMoved || isCost)) && others.ask(turn, modules)) return null;
  if (nearest && (isWhole || nearest.order.faults <= ONLY_LACKING))
    return answerAs(asAnswering(nearest), turn, message);
  // What is no order of its own is a reply to the draft.
  if (hasClosableDraft(session)) return null;
  if (turn.isBeside) return { message: NO_CHANGE, session };
  if (COMPARES.test(words)) return null;
  return (await asBareCost(order)) ?? { message: WHICH_KIND, session, suggestions: KINDS };
}

/** "Esther Swai yuko hapa, mpe 300k": whoever was named before gets it. */
const SAYS_THEM =
  /,\s+(?:\p{L}+\s+)?(?:u|tu|ni)?(?:m|mw|mu|wa)(?:pe|lipe|patie|ongeze|ongezee|wekee|tumie)\s+(?:\S*\d|elfu|laki|milioni)/iu;

/** Somebody tells at length what led to an order: the order is in it. */
async function answerWithin(
  order: MoneyOrder,
  said: string,
  stages: readonly MoneyStage[],
  others: OtherRequests,
  isToThem = false,
): Promise<AssistantTurnResult | null> {
  if (!isToThem && others.start(order.turn)) return null;
  const plates = platesIn(order.rest);
  for (const words of ordersWithin(said, order.names, isToThem)) {
    // An order about trucks is none without them.
    if (plates.some((plate) => !words.includes(plate))) continue;
    const turn = { ...order.turn, words, text: words };
    const { meant } = await kindOfOrder({ ...order, turn, rest: words, isWhole: true }, stages);
    if (meant?.order.isWhole) return answerAs(asAnswering(meant), turn, said);
  }
  return null;
}

/** Without the lists of whom it may name, nobody can be sure of an order. */
async function readByFrame(asked: Turn, stages: readonly MoneyStage[]) {
  const order = await readOrderInPieces(asked).catch(() => null);
  return { pieces: order?.pieces ?? [], chosen: order && (await chosenFit(order, stages, asked)) };
}

/** "Monthly GPS magari ya HARBO CARRIERS, supplier Ulinzi" names too much to ask for a list. */
function isClearWithoutAmount({ filled }: Fit, words: string): boolean {
  const isNamed = Object.keys(filled.parties).length > 1 || /\bkwa ajili ya\b/i.test(words);
  return filled.purposes.length > 0 && isNamed;
}

/** Is it an order, though it has no amount? */
export async function ordersWithoutAmount(asked: Turn, stages: readonly MoneyStage[]): Promise<boolean> {
  if (!namesDeed(asked.words) || hasQuestionWord(asked.words) || asksForRecords(asked)) return false;
  const { chosen } = await readByFrame(asked, stages);
  return chosen !== null && (chosen.fit.isPriced || isClearWithoutAmount(chosen.fit, asked.words));
}

/** Whoever is named and what is said tell what is ordered. While a draft is open, only a whole order is none of its replies. */
async function answerByFrame(
  asked: Turn,
  stages: readonly MoneyStage[],
  isOrder: boolean,
): Promise<AssistantTurnResult | null> {
  const { chosen, pieces } = await readByFrame(asked, stages);
  if (!chosen || (chosen.fit.lacks > 0 && hasClosableDraft(asked.session))) return null;
  if (!chosen.fit.isPriced && !isOrder && !isClearWithoutAmount(chosen.fit, asked.words)) return null;
  const refusal = [
    { is: 'condition', message: NO_CONDITIONS },
    { is: 'denial', message: ONLY_TOLD },
  ].find(({ is }) => pieces.some((piece) => piece.is === is));
  if (refusal) return { message: refusal.message, session: asked.session };
  const { name, conversation, fit } = chosen;
  return answerAs(
    { name, answer: (session) => conversation.answerFit(fit, { ...asked, session }) },
    asked,
    asked.words,
  );
}

/**
 * An order with an amount: "toa 500000 NMB", "topup PUMA 2m kutoka NMB". Of the kinds of money that its words or its verb
 * allow, it goes to the one that takes every word of it.
 */
export async function answerMoneyOrder(
  typed: Turn,
  stages: readonly MoneyStage[],
  others: OtherRequests,
): Promise<AssistantTurnResult | null> {
  const forwarded = await orderOfBankMessage(typed);
  const asked = forwarded ? { ...typed, words: forwarded, text: forwarded } : typed;
  // "Weka 500 tu, 50 ni ya charges za benki" opens no module.
  if (asked.isBeside && CHANGES_FIGURE.test(asked.words)) return { message: NO_CHANGE, session: asked.session };
  const order = await readMoneyOrder(asked);
  if (!order) return null;
  const refusal = refuseOrder(order);
  const isOrder =
    order.isWhole ||
    paysSomebody(order.rest, order.names) ||
    ordersTruckCost(order.rest) ||
    asCostPayment(order.rest) !== null;
  if (refusal) return refusal;
  const framed = await answerByFrame(asked, stages, isOrder);
  if (framed || !isOrder) return framed;
  const belowZero = refuseBelowZero(order, asked);
  if (belowZero) return belowZero;
  const paid = await asCustomerPayment(order, () => unpaidInvoicesFor(asked));
  const told = paid === null ? order : { ...order, rest: paid, turn: { ...order.turn, words: paid, text: paid } };
  const toThem = SAYS_THEM.test(asked.words) ? await answerWithin(told, asked.words, stages, others, true) : null;
  if (toThem) return toThem;
  const { meant, possible } = await kindOfOrder(told, stages);
  if (meant?.order.isWhole) return answerAs(asAnswering(meant), order.turn, asked.words);
  const like = await orderLikeLast(
    asked,
    stages.map(({ conversation }) => conversation),
  );
  const within = like ?? (await answerWithin(told, asked.words, stages, others));
  return (
    within ??
    (meant
      ? answerAs(asAnswering(meant), order.turn, asked.words)
      : answerUnclear(order, asked.words, possible, others))
  );
}
