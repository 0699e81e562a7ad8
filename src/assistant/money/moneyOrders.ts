import { beginsWithCommand } from '../language/commandWords';
import { asksForRecords, asksOpinion, hasQuestionWord } from '../language/questionTests';
import { correctOpening } from '../language/spelling';
import { withWholePlates } from '../lists/wholePlates';
import { purposeIn } from '../reading/mayBePurpose';
import { movesMoney } from '../reading/moneyVerbs';
import { inStandardMoneyWords } from '../reading/moneyWords';
import { readNamedAmounts } from '../reading/namedAmounts';
import { isOrdinaryWord } from '../reading/ordinaryWords';
import { readNote } from '../reading/readNote';
import { readReplyDate, withoutDays } from '../reading/readReplyDate';
import { platesIn } from '../reading/readReplyPlate';
import { namesStandingCost, namesTripCost } from '../reading/standingCosts';
import { verbForms } from '../reading/verbStems';
import { findNameRanges, isActionVerb } from '../reading/wordAccount';
import { hasClosableDraft } from '../turn/draftSlots';
import type { AssistantTurnResult, Turn } from '../turn/turn';
import { orderOfBankMessage } from './bankMessage';
import { orderLikeLast } from './bookedBefore';
import { bookedElsewhere, costsTruck, ordersSalary, referToModule } from './bookedElsewhere';
import { answerFramed, type MoneyStage } from './framedOrders';
import { withNumbersAsWritten } from './invoice-payment/typedNumbers';
import { unpaidInvoicesFor } from './invoice-payment/unpaidInvoices';
import { knownNames, type PartyNames, partyNames } from './knownNames';
import { moneyRefusal } from './moneyRights';
import { monthlyExpense } from './monthly-expense/monthlyExpense';
import { monthlyCostOrder } from './monthly-expense/monthlyOrder';
import { accountIn, orderPartsIn, paysSupplier } from './namedParties';
import { NO_CONDITIONS, ONLY_TOLD, onlyTells } from './notOrdered';
import type { Filled } from './order-frame/orderFrame';
import { answerWithBefore, WHICH_KIND } from './orderInMessages';
import { ordersWithin } from './orderInStory';
import { COMPARES, hasMoney, IS_CONDITIONAL, isInvoicePayment, ordersTruckCost, paysSomebody } from './orderTests';
import { withOwnerNamed } from './personal/ownerOfTruck';
import { withNamesSpelt } from './spelling';
import { cashWithdraw } from './withdrawal/cashWithdraw';
import { withdrawalOrder } from './withdrawal/withdrawalOrder';

/** Tells whether a message may be something other than a payment. */
interface OtherRequests {
  /** Does it start a draft that isn't about money? */
  start(turn: Turn): boolean;
  /** Does it ask for an action? */
  ask(turn: Turn): boolean;
}

const NO_CHANGE =
  'Sijaelewa, kwa hiyo sijabadilisha kitu. Anza na kile unachotaka kubadilisha, mfano "kiasi 600000" au "kutoka benk …".';
const CHANGES_FIGURE = /^(?:weka|fanya|iwe|punguza|badilisha|put|make)\s+(?:it\s+|kiasi\s+)?\d{2,}(?:\s+tu)?\s*[,.]/i;
const NO_RIGHT = {
  signIn: 'Tafadhali ingia tena.',
  refusal: 'Huna ruhusa ya kurekodi malipo. Hakuna kilichorekodiwa.',
};
const KINDS = ['Cash withdraw', 'Personal expense', 'Monthly expense', 'Supplier topup'];

/** An "ok" before the order. */
const AGREES = /^(?:okay|ok|sawa|poa|haya)\b[\s,.]*/i;

/** For "toa -50000 NMB" (withdraw -50000 from NMB), we can't tell where the money should go. */
const BELOW_ZERO = /(?<=\s)[-–−](?=\d)/;
const NO_AMOUNT = 'Sijarekodi kitu: kiasi hakiwezi kuwa chini ya sifuri. Unamaanisha hivi?';

const BEGINS_TO_PAY = new RegExp(`^(?:${verbForms('lip-, p-, pay')})\\s`, 'i');

/** A message that may order a payment, with its spelling and its short forms corrected. */
interface MoneyOrder {
  readonly turn: Turn;
  /** The message without its note. */
  readonly rest: string;
  readonly names: PartyNames;
  /** True if we know how much to pay. */
  readonly isWhole: boolean;
}

/** Null if the message is a question, or asks for records. */
async function readMoneyOrder(asked: Turn): Promise<MoneyOrder | null> {
  const token = asked.options.token ?? '';
  const order = correctOpening(inStandardMoneyWords(asked.words.replace(AGREES, '')));
  const written = await withNumbersAsWritten(order, () => unpaidInvoicesFor(asked));
  const spelt = withNamesSpelt(written, await knownNames(asked));
  const words = await withOwnerNamed(await withWholePlates(spelt, token), token);
  const { rest } = readNote(words);
  // A question after a comma may look like a note, so the whole message is tested, too.
  const isQuestion = hasQuestionWord(rest) || asksOpinion(asked.words);
  if (isQuestion || asksForRecords({ text: rest, words: rest })) return null;
  const names = await partyNames(asked);
  const isWhole = hasMoney(rest) || isInvoicePayment(rest, names);
  return { turn: { ...asked, words, text: inStandardMoneyWords(asked.text) }, rest, names, isWhole };
}

/** Money that comes into an account may also pay an invoice or be an owner's revenue, which the chat can book. */
const OF_ACCOUNTS: readonly unknown[] = ['cash-deposits', 'cash-transfers'];

/**
 * Answers what the chat can't book: orders with a condition, reports of a payment, and what belongs to another module.
 */
async function refuseOrder(
  { turn, rest, names, isWhole }: MoneyOrder,
  answerFramed: () => Promise<AssistantTurnResult | null>,
): Promise<AssistantTurnResult | null> {
  if (isWhole && IS_CONDITIONAL.test(rest)) return { message: NO_CONDITIONS, session: turn.session };
  if (isWhole && onlyTells(rest)) return { message: ONLY_TOLD, session: turn.session };
  const elsewhere = bookedElsewhere(rest, names);
  const isOrder = isWhole || ordersSalary(rest) || BEGINS_TO_PAY.test(rest);
  if (!elsewhere || !isOrder) return null;
  return (OF_ACCOUNTS.includes(elsewhere) ? await answerFramed() : null) ?? referToModule(elsewhere, turn);
}

function refuseBelowZero({ rest }: MoneyOrder, { words, session }: Turn): AssistantTurnResult | null {
  const isBelowZero = BELOW_ZERO.test(rest) && readNamedAmounts(rest).every(({ value }) => value === null);
  if (!isBelowZero || !movesMoney(rest)) return null;
  const meant = words.replace(BELOW_ZERO, '');
  return { message: `${NO_AMOUNT} "${meant}"`, session, suggestions: [meant] };
}

/** "Kasumbalesa Transit Desk clearance 645000" is a service of a supplier, with its price. */
function buysService({ rest, names }: MoneyOrder): boolean {
  const namesWork = !beginsWithCommand(rest) && rest.split(/\s+/).some(isOrdinaryWord);
  return namesWork && accountIn(rest, names) === '' && paysSupplier(rest, names);
}

/** Things to buy, such as "kufuli 3 za store" (3 padlocks for the store). Words for income don't count. */
const NAMES_GOODS =
  /^(?!(?:mapato|mauzo|faida|kodi|deni|madeni|mkopo|hela|pesa|fedha|salio|malipo|revenues?|balance|invoices?|ankara|bima|gari|magari|lori|malori|za|ya)\b)\p{L}{3,}(?:\s+\d{1,2})?\s+[yz]a\s+\p{L}{3}/iu;

/** "Bundle za internet 75,000" (internet bundles) becomes a withdrawal, and we ask for the account. */
async function asBareCost({ turn, rest, names }: MoneyOrder): Promise<AssistantTurnResult | null> {
  const isBought =
    rest.split(/\s+/).some(isOrdinaryWord) || (NAMES_GOODS.test(rest) && !rest.split(/\s+/).some(isActionVerb));
  const isCost = isBought && !beginsWithCommand(rest) && !movesMoney(rest);
  if (!isCost || orderPartsIn(rest, names).some(({ is }) => is === 'party')) return null;
  const amount = readNamedAmounts(rest).find(({ isDoubtful }) => !isDoubtful);
  const besides = withoutDays(amount ? `${rest.slice(0, amount.from)} ${rest.slice(amount.to)}` : rest);
  const filled: Filled = {
    parties: {},
    isWhole: false,
    trucks: [],
    purposes: [purposeIn(besides)].filter(Boolean),
    day: readReplyDate(rest) ?? undefined,
    amount: amount?.value ? { value: amount.value, currency: amount.currency } : undefined,
  };
  const asked = { ...turn, words: '', text: '' };
  // For "carrier permit 760k", we ask for the truck.
  const cost = namesStandingCost(rest) ? await monthlyCostOrder.draft(filled, turn) : null;
  if (cost) return monthlyExpense.goOn(cost, asked);
  const draft = await withdrawalOrder.draft(filled, turn);
  return draft && cashWithdraw.goOn(draft, asked);
}

/** Asks which kind of payment an order is, unless the message means something else. */
async function answerUnclear(
  order: MoneyOrder,
  stages: readonly MoneyStage[],
  others: OtherRequests,
): Promise<AssistantTurnResult | null> {
  const { turn, rest, isWhole } = order;
  const { words, session } = turn;
  const parties = orderPartsIn(rest, order.names).flatMap(({ party }) => party ?? []);
  const isCostOfTruck =
    costsTruck(rest, parties) &&
    !namesStandingCost(rest) &&
    (rest.split(/[^\p{L}]+/u).some(isOrdinaryWord) || namesTripCost(rest));
  const isInvoiced = /\b(?:invoices?|ankara)\b/i.test(rest);
  const isOfTrip = isWhole && !isInvoiced && (isCostOfTruck || buysService(order));
  // Costs of a trip are booked with the trip. Earlier messages must not turn them into another order.
  const completed = isOfTrip ? null : await answerWithBefore(turn, stages);
  if (completed || others.start(turn)) return completed;
  const mayBook = stages.some(({ conversation }) => moneyRefusal(turn, conversation.modules, NO_RIGHT) === null);
  if (!mayBook) return { message: NO_RIGHT.refusal, session };
  if (isOfTrip) return referToModule('expenses', turn);
  const isMoved = movesMoney(words) && findNameRanges(words, await knownNames(turn)).length > 0;
  if (!(isWhole && isMoved) && others.ask(turn)) return null;
  // While a draft is open, an incomplete order is a reply to it.
  if (hasClosableDraft(session)) return null;
  if (turn.isBeside) return { message: NO_CHANGE, session };
  if (COMPARES.test(words)) return null;
  return (await asBareCost(order)) ?? { message: WHICH_KIND, session, suggestions: KINDS };
}

/** "Esther Swai yuko hapa, mpe 300k" (Esther Swai is here, give her 300k): the name comes before the order. */
const SAYS_THEM =
  /,\s+(?:\p{L}+\s+)?(?:u|tu|ni)?(?:m|mw|mu|wa)(?:pe|lipe|patie|ongeze|ongezee|wekee|tumie)\s+(?:\S*\d|elfu|laki|milioni)/iu;

/** Finds the order within a long story. */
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
    // If the message names trucks, they have to be in the order.
    if (plates.some((plate) => !words.includes(plate))) continue;
    const turn = { ...order.turn, words, text: words };
    const answered = await answerFramed(turn, stages, { isWhole: true, message: said });
    if (answered) return answered;
  }
  return null;
}

/**
 * Answers orders such as "toa 500000 NMB" (withdraw 500000 from NMB). The names in an order decide which kind of
 * payment it is.
 */
export async function answerPaymentCommand(
  typed: Turn,
  stages: readonly MoneyStage[],
  others: OtherRequests,
): Promise<AssistantTurnResult | null> {
  const forwarded = await orderOfBankMessage(typed);
  const asked = forwarded ? { ...typed, words: forwarded, text: forwarded } : typed;
  // "Weka 500 tu, 50 ni ya charges za benki" (make it just 500, 50 is for bank charges) changes an amount, and doesn't
  // ask for a module.
  if (asked.isBeside && CHANGES_FIGURE.test(asked.words)) return { message: NO_CHANGE, session: asked.session };
  const order = await readMoneyOrder(asked);
  if (!order) return null;
  const isOrder = order.isWhole || paysSomebody(order.rest, order.names) || ordersTruckCost(order.rest);
  /** Tries the message as typed, then with its spelling and its short forms corrected. */
  const asFramed = async () =>
    (await answerFramed(asked, stages, { isOrder })) ??
    (await answerFramed(order.turn, stages, { isOrder, message: asked.words }));
  const answered = (await refuseOrder(order, asFramed)) ?? (await asFramed());
  if (answered || !isOrder) return answered;
  const like = stages.map(({ conversation }) => conversation);
  return (
    refuseBelowZero(order, asked) ??
    (await orderLikeLast(asked, like)) ??
    (await answerWithin(order, asked.words, stages, others, SAYS_THEM.test(asked.words))) ??
    answerUnclear(order, stages, others)
  );
}
