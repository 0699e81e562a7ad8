import { beginsWithCommand } from '../language/commandWords';
import { isOpinionQuestion, isQuestionMessage, isRecordViewRequest } from '../language/questionChecks';
import { correctFirstWord } from '../language/spelling';
import { completeShortPlates } from '../lists/completePlates';
import { buildVerbPattern } from '../reading/buildVerbPattern';
import { readPurposeText } from '../reading/canBePurpose';
import { findNameRanges, isActionVerb } from '../reading/findUnexplainedWords';
import { mentionsFixedCost, mentionsTripCost } from '../reading/fixedCosts';
import { readMentionedAmounts } from '../reading/mentionedAmounts';
import { hasMoneyVerb } from '../reading/moneyVerbs';
import { isOrdinaryWord } from '../reading/ordinaryWords';
import { readNote } from '../reading/readNote';
import { readReplyDate, removeDates } from '../reading/readReplyDate';
import { platesIn } from '../reading/readReplyPlate';
import { standardizeMoneyWords } from '../reading/standardizeMoneyWords';
import { hasClosableDraft } from '../turn/draftSlots';
import type { AssistantTurnResult, Turn } from '../turn/turn';
import { readBankMessageCommand } from './bankMessage';
import type { FilledFrame } from './command-frame/commandFrame';
import {
  COMPARISON_WORDS,
  isInvoicePayment,
  isPartyPayment,
  isTruckCostCommand,
  mentionsAmount,
  STARTS_WITH_CONDITION,
} from './commandChecks';
import { correctNameSpelling } from './correctNameSpelling';
import { completeInvoiceNumbers } from './invoice-payment/typedInvoiceNumbers';
import { loadUnpaidInvoicesOnce } from './invoice-payment/unpaidInvoices';
import { CONDITIONAL_COMMAND_MESSAGE, INFORMATION_ONLY_MESSAGE, isInformationOnly } from './isInformationOnly';
import { knownNames, loadPartyNames, type PartyNames } from './knownNames';
import { missingPermissionMessage } from './missingPermissionMessage';
import { monthlyCostCommandFrame } from './monthly-expense/monthlyCommandFrames';
import { monthlyExpenseConversation } from './monthly-expense/monthlyExpenseConversation';
import { answerWithEarlierMessages, PAYMENT_KIND_QUESTION } from './multiMessageCommands';
import { mentionsOnlySupplier, readCommandParts, readSingleAccountName } from './namedParties';
import { replaceOwnerPhrase } from './personal/findOwnerByTruck';
import { readEmbeddedCommands } from './readEmbeddedCommands';
import { answerRecognizedCommand, type MoneyStage } from './recognizedCommands';
import { repeatLastCommand } from './repeatOrUndo';
import { findUnsupportedPaymentModule, isAboutTruck, isSalaryCommand, referToModule } from './unsupportedPayments';
import { cashWithdraw } from './withdrawal/cashWithdraw';
import { withdrawalCommandFrame } from './withdrawal/withdrawalCommandFrame';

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

const BEGINS_TO_PAY = new RegExp(`^(?:${buildVerbPattern('lip-, p-, pay')})\\s`, 'i');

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
  const order = correctFirstWord(standardizeMoneyWords(asked.typedText.replace(AGREES, '')));
  const written = await completeInvoiceNumbers(order, () => loadUnpaidInvoicesOnce(asked));
  const spelt = correctNameSpelling(written, await knownNames(asked));
  const words = await replaceOwnerPhrase(await completeShortPlates(spelt, token), token);
  const { rest } = readNote(words);
  // A question after a comma may look like a note, so the whole message is tested, too.
  const isQuestion = isQuestionMessage(rest) || isOpinionQuestion(asked.typedText);
  if (isQuestion || isRecordViewRequest({ normalizedText: rest, typedText: rest })) return null;
  const names = await loadPartyNames(asked);
  const isWhole = mentionsAmount(rest) || isInvoicePayment(rest, names);
  return {
    turn: { ...asked, typedText: words, normalizedText: standardizeMoneyWords(asked.normalizedText) },
    rest,
    names,
    isWhole,
  };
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
  if (isWhole && STARTS_WITH_CONDITION.test(rest))
    return { message: CONDITIONAL_COMMAND_MESSAGE, session: turn.session };
  if (isWhole && isInformationOnly(rest)) return { message: INFORMATION_ONLY_MESSAGE, session: turn.session };
  const elsewhere = findUnsupportedPaymentModule(rest, names);
  const isOrder = isWhole || isSalaryCommand(rest) || BEGINS_TO_PAY.test(rest);
  if (!elsewhere || !isOrder) return null;
  return (OF_ACCOUNTS.includes(elsewhere) ? await answerFramed() : null) ?? referToModule(elsewhere, turn);
}

function refuseBelowZero({ rest }: MoneyOrder, { typedText, session }: Turn): AssistantTurnResult | null {
  const isBelowZero = BELOW_ZERO.test(rest) && readMentionedAmounts(rest).every(({ value }) => value === null);
  if (!isBelowZero || !hasMoneyVerb(rest)) return null;
  const meant = typedText.replace(BELOW_ZERO, '');
  return { message: `${NO_AMOUNT} "${meant}"`, session, suggestions: [meant] };
}

/** "Kasumbalesa Transit Desk clearance 645000" is a service of a supplier, with its price. */
function buysService({ rest, names }: MoneyOrder): boolean {
  const namesWork = !beginsWithCommand(rest) && rest.split(/\s+/).some(isOrdinaryWord);
  return namesWork && readSingleAccountName(rest, names) === '' && mentionsOnlySupplier(rest, names);
}

/** Things to buy, such as "kufuli 3 za store" (3 padlocks for the store). Words for income don't count. */
const NAMES_GOODS =
  /^(?!(?:mapato|mauzo|faida|kodi|deni|madeni|mkopo|hela|pesa|fedha|salio|malipo|revenues?|balance|invoices?|ankara|bima|gari|magari|lori|malori|za|ya)\b)\p{L}{3,}(?:\s+\d{1,2})?\s+[yz]a\s+\p{L}{3}/iu;

/** "Bundle za internet 75,000" (internet bundles) becomes a withdrawal, and we ask for the account. */
async function asBareCost({ turn, rest, names }: MoneyOrder): Promise<AssistantTurnResult | null> {
  const isBought =
    rest.split(/\s+/).some(isOrdinaryWord) || (NAMES_GOODS.test(rest) && !rest.split(/\s+/).some(isActionVerb));
  const isCost = isBought && !beginsWithCommand(rest) && !hasMoneyVerb(rest);
  if (!isCost || readCommandParts(rest, names).some(({ is }) => is === 'party')) return null;
  const amount = readMentionedAmounts(rest).find(({ isDoubtful }) => !isDoubtful);
  const besides = removeDates(amount ? `${rest.slice(0, amount.from)} ${rest.slice(amount.to)}` : rest);
  const filled: FilledFrame = {
    parties: {},
    isWhole: false,
    trucks: [],
    purposes: [readPurposeText(besides)].filter(Boolean),
    day: readReplyDate(rest) ?? undefined,
    amount: amount?.value ? { value: amount.value, currency: amount.currency } : undefined,
  };
  const asked = { ...turn, typedText: '', normalizedText: '' };
  // For "carrier permit 760k", we ask for the truck.
  const cost = mentionsFixedCost(rest) ? await monthlyCostCommandFrame.draft(filled, turn) : null;
  if (cost) return monthlyExpenseConversation.goOn(cost, asked);
  const draft = await withdrawalCommandFrame.draft(filled, turn);
  return draft && cashWithdraw.goOn(draft, asked);
}

/** Asks which kind of payment an order is, unless the message means something else. */
async function answerUnclear(
  order: MoneyOrder,
  stages: readonly MoneyStage[],
  others: OtherRequests,
): Promise<AssistantTurnResult | null> {
  const { turn, rest, isWhole } = order;
  const { typedText, session } = turn;
  const parties = readCommandParts(rest, order.names).flatMap(({ party }) => party ?? []);
  const isCostOfTruck =
    isAboutTruck(rest, parties) &&
    !mentionsFixedCost(rest) &&
    (rest.split(/[^\p{L}]+/u).some(isOrdinaryWord) || mentionsTripCost(rest));
  const isInvoiced = /\b(?:invoices?|ankara)\b/i.test(rest);
  const isOfTrip = isWhole && !isInvoiced && (isCostOfTruck || buysService(order));
  // Costs of a trip are booked with the trip. Earlier messages must not turn them into another order.
  const completed = isOfTrip ? null : await answerWithEarlierMessages(turn, stages);
  if (completed || others.start(turn)) return completed;
  const mayBook = stages.some(
    ({ conversation }) => missingPermissionMessage(turn, conversation.modules, NO_RIGHT) === null,
  );
  if (!mayBook) return { message: NO_RIGHT.refusal, session };
  if (isOfTrip) return referToModule('expenses', turn);
  const isMoved = hasMoneyVerb(typedText) && findNameRanges(typedText, await knownNames(turn)).length > 0;
  if (!(isWhole && isMoved) && others.ask(turn)) return null;
  // While a draft is open, an incomplete order is a reply to it.
  if (hasClosableDraft(session)) return null;
  if (turn.isBeside) return { message: NO_CHANGE, session };
  if (COMPARISON_WORDS.test(typedText)) return null;
  return (await asBareCost(order)) ?? { message: PAYMENT_KIND_QUESTION, session, suggestions: KINDS };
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
  for (const words of readEmbeddedCommands(said, order.names, isToThem)) {
    // If the message names trucks, they have to be in the order.
    if (plates.some((plate) => !words.includes(plate))) continue;
    const turn = { ...order.turn, typedText: words, normalizedText: words };
    const answered = await answerRecognizedCommand(turn, stages, { isWhole: true, message: said });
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
  const forwarded = await readBankMessageCommand(typed);
  const asked = forwarded ? { ...typed, typedText: forwarded, normalizedText: forwarded } : typed;
  // "Weka 500 tu, 50 ni ya charges za benki" (make it just 500, 50 is for bank charges) changes an amount, and doesn't
  // ask for a module.
  if (asked.isBeside && CHANGES_FIGURE.test(asked.typedText)) return { message: NO_CHANGE, session: asked.session };
  const order = await readMoneyOrder(asked);
  if (!order) return null;
  const isOrder = order.isWhole || isPartyPayment(order.rest, order.names) || isTruckCostCommand(order.rest);
  /** Tries the message as typed, then with its spelling and its short forms corrected. */
  const asFramed = async () =>
    (await answerRecognizedCommand(asked, stages, { isOrder })) ??
    (await answerRecognizedCommand(order.turn, stages, { isOrder, message: asked.typedText }));
  const answered = (await refuseOrder(order, asFramed)) ?? (await asFramed());
  if (answered || !isOrder) return answered;
  const like = stages.map(({ conversation }) => conversation);
  return (
    refuseBelowZero(order, asked) ??
    (await repeatLastCommand(asked, like)) ??
    (await answerWithin(order, asked.typedText, stages, others, SAYS_THEM.test(asked.typedText))) ??
    answerUnclear(order, stages, others)
  );
}
