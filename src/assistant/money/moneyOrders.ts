import { beginsWithCommand } from '../language/commandWords';
import { asksForRecords, asksOpinion, hasQuestionWord } from '../language/questionTests';
import { correctOpening } from '../language/spelling';
import { withWholePlates } from '../lists/wholePlates';
import { purposeIn } from '../reading/mayBePurpose';
import { movesMoney } from '../reading/moneyVerbs';
import { asMeant } from '../reading/moneyWords';
import { readNamedAmounts } from '../reading/namedAmounts';
import { isOrdinaryWord } from '../reading/ordinaryWords';
import { readNote } from '../reading/readNote';
import { readReplyDate, withoutDays } from '../reading/readReplyDate';
import { platesIn } from '../reading/readReplyPlate';
import { namesStandingCost, namesTripCost } from '../reading/standingCosts';
import { verbForms } from '../reading/verbStems';
import { namePlacesIn, tellsDeed } from '../reading/wordAccount';
import { hasClosableDraft } from '../turn/draftSlots';
import type { AssistantTurnResult, Turn } from '../turn/turn';
import { orderOfBankMessage } from './bankMessage';
import { orderLikeLast } from './bookedBefore';
import { bookedElsewhere, costsTruck, leadElsewhere, ordersSalary } from './bookedElsewhere';
import { answerFramed, type MoneyStage } from './framedOrders';
import { withNumbersAsWritten } from './invoice-payment/typedNumbers';
import { unpaidInvoicesFor } from './invoice-payment/unpaidInvoices';
import { knownNames, type PartyNames, partyNames } from './knownNames';
import { moneyRefusal } from './moneyRights';
import { monthlyExpense } from './monthly-expense/monthlyExpense';
import { monthlyCostOrder } from './monthly-expense/monthlyOrder';
import { accountIn, paysSupplier, piecesIn } from './namedParties';
import { NO_CONDITIONS, ONLY_TOLD, onlyTells } from './notOrdered';
import type { Filled } from './order-frame/orderFrame';
import { answerWithBefore, WHICH_KIND } from './orderInMessages';
import { ordersWithin } from './orderInStory';
import { COMPARES, hasMoney, IS_CONDITIONAL, ordersTruckCost, paysSomebody, paysWhole } from './orderTests';
import { withOwnerNamed } from './personal/ownerOfTruck';
import { withNamesSpelt } from './spelling';
import { cashWithdraw } from './withdrawal/cashWithdraw';
import { withdrawalOrder } from './withdrawal/withdrawalOrder';

/** What an order may be instead. */
interface OtherRequests {
  /** A draft that isn't money's. */
  start(turn: Turn): boolean;
  /** An action. */
  ask(turn: Turn): boolean;
}

const NO_CHANGE =
  'Sijaelewa hilo kama badiliko wala agizo jipya. Anza na unachobadilisha, mfano "kiasi 600000" au "kutoka benk …".';
const CHANGES_FIGURE = /^(?:weka|fanya|iwe|punguza|badilisha|put|make)\s+(?:it\s+|kiasi\s+)?\d{2,}(?:\s+tu)?\s*[,.]/i;
const NO_RIGHT = {
  signIn: 'Tafadhali ingia tena.',
  refusal: 'Huna ruhusa ya kurekodi malipo. Hakuna kilichorekodiwa.',
};
const KINDS = ['Cash withdraw', 'Personal expense', 'Monthly expense', 'Supplier topup'];

/** "Ok, toa 500000 NMB" */
const AGREES = /^(?:okay|ok|sawa|poa|haya)\b[\s,.]*/i;

/** "Toa -50000 NMB": nobody knows which way it shall go. */
const BELOW_ZERO = /(?<=\s)[-–−](?=\d)/;
const NO_AMOUNT = 'Sijarekodi kitu: kiasi hakiwezi kuwa chini ya sifuri. Unamaanisha hivi?';

const BEGINS_TO_PAY = new RegExp(`^(?:${verbForms('lip-, p-, pay')})\\s`, 'i');

/** A message that may order money, in the words that it means. */
interface MoneyOrder {
  readonly turn: Turn;
  /** Its words without a note. */
  readonly rest: string;
  readonly names: PartyNames;
  /** It tells how much. */
  readonly isWhole: boolean;
}

/** What a message orders; null where it asks for something. */
async function readMoneyOrder(asked: Turn): Promise<MoneyOrder | null> {
  const token = asked.options.token ?? '';
  const order = correctOpening(asMeant(asked.words.replace(AGREES, '')));
  const written = await withNumbersAsWritten(order, () => unpaidInvoicesFor(asked));
  const spelt = withNamesSpelt(written, await knownNames(asked));
  const words = await withOwnerNamed(await withWholePlates(spelt, token), token);
  const { rest } = readNote(words);
  // What follows a comma may pass for a note.
  const isQuestion = hasQuestionWord(rest) || asksOpinion(asked.words);
  if (isQuestion || asksForRecords({ text: rest, words: rest })) return null;
  const names = await partyNames(asked);
  const isWhole = hasMoney(rest) || paysWhole(rest, names);
  return { turn: { ...asked, words, text: asMeant(asked.text) }, rest, names, isWhole };
}

/** Who brings money into an account may pay an invoice, or earn it: only if not, another module books it. */
const OF_ACCOUNTS: readonly unknown[] = ['cash-deposits', 'cash-transfers'];

/** Conditions, and what other modules book. */
async function refuseOrder(
  { turn, rest, names, isWhole }: MoneyOrder,
  answerFramed: () => Promise<AssistantTurnResult | null>,
): Promise<AssistantTurnResult | null> {
  if (isWhole && IS_CONDITIONAL.test(rest)) return { message: NO_CONDITIONS, session: turn.session };
  if (isWhole && onlyTells(rest)) return { message: ONLY_TOLD, session: turn.session };
  const elsewhere = bookedElsewhere(rest, names);
  const isOrder = isWhole || ordersSalary(rest) || BEGINS_TO_PAY.test(rest);
  if (!elsewhere || !isOrder) return null;
  return (OF_ACCOUNTS.includes(elsewhere) ? await answerFramed() : null) ?? leadElsewhere(elsewhere, turn);
}

function refuseBelowZero({ rest }: MoneyOrder, { words, session }: Turn): AssistantTurnResult | null {
  const isBelowZero = BELOW_ZERO.test(rest) && readNamedAmounts(rest).every(({ value }) => value === null);
  if (!isBelowZero || !movesMoney(rest)) return null;
  const meant = words.replace(BELOW_ZERO, '');
  return { message: `${NO_AMOUNT} "${meant}"`, session, suggestions: [meant] };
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
  // "Carrier permit 760k": of which truck is asked.
  const cost = namesStandingCost(rest) ? await monthlyCostOrder.draft(filled, turn) : null;
  if (cost) return monthlyExpense.goOn(cost, asked);
  const draft = await withdrawalOrder.draft(filled, turn);
  return draft && cashWithdraw.goOn(draft, asked);
}

/** Which kind of money it is has to be asked, unless somebody else is meant. */
async function answerUnclear(
  order: MoneyOrder,
  stages: readonly MoneyStage[],
  others: OtherRequests,
): Promise<AssistantTurnResult | null> {
  const { turn, rest, isWhole } = order;
  const { words, session } = turn;
  const parties = piecesIn(rest, order.names).flatMap(({ party }) => party ?? []);
  const isCostOfTruck =
    costsTruck(rest, parties) &&
    !namesStandingCost(rest) &&
    (rest.split(/[^\p{L}]+/u).some(isOrdinaryWord) || namesTripCost(rest));
  const isInvoiced = /\b(?:invoices?|ankara)\b/i.test(rest);
  const isOfTrip = isWhole && !isInvoiced && (isCostOfTruck || buysService(order));
  // A trip's cost is booked with its trip: earlier messages don't turn it into another order.
  const completed = isOfTrip ? null : await answerWithBefore(turn, stages);
  if (completed || others.start(turn)) return completed;
  const mayBook = stages.some(({ conversation }) => moneyRefusal(turn, conversation.modules, NO_RIGHT) === null);
  if (!mayBook) return { message: NO_RIGHT.refusal, session };
  if (isOfTrip) return leadElsewhere('expenses', turn);
  const isMoved = movesMoney(words) && namePlacesIn(words, await knownNames(turn)).length > 0;
  if (!(isWhole && isMoved) && others.ask(turn)) return null;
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
    const answered = await answerFramed(turn, stages, { isWhole: true, message: said });
    if (answered) return answered;
  }
  return null;
}

/** An order with an amount: "toa 500000 NMB", "topup PUMA 2m kutoka NMB". Whoever is named in it tells what it is. */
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
  const isOrder = order.isWhole || paysSomebody(order.rest, order.names) || ordersTruckCost(order.rest);
  /** As it was typed, or else without the story around it. */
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
