import { importIn } from '@/assistant/imports/importState';
import { isPutIn } from '@/assistant/imports/importWords';
import { namesLine } from '@/assistant/imports/line-orders/lineCommand';
import { JOINING } from '@/assistant/language/commandWords';
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { batchPayment } from '@/assistant/money/batch-payment/batchPayment';
import { type PartyNames, partyNames } from '@/assistant/money/names/knownNames';
import { piecesIn, sideOfAccount } from '@/assistant/money/names/namedParties';
import { namesDeed } from '@/assistant/money/order-frame/orderWords';
import { leadElsewhere, movesBetweenAccounts } from '@/assistant/money/orders/bookedElsewhere';
import { answerMoneyOrder } from '@/assistant/money/orders/moneyOrders';
import { hasMoney, paysStockOrder } from '@/assistant/money/orders/orderTests';
import { payTripDebt } from '@/assistant/money/orders/tripDebt';
import { withPointedOut } from '@/assistant/money/pointed-at/pointedOut';
import { payTogether } from '@/assistant/money/several-orders/paidTogether';
import { ordersIn } from '@/assistant/money/several-orders/severalOrders';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { dayPlacesIn } from '@/assistant/reading/amounts-days/readReplyDate';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { namePlacesIn } from '@/assistant/reading/words-left/wordAccount';
import { readAnswer, readOpening } from '@/assistant/reading/yes-no/readAnswer';
import { isReconDraft } from '@/assistant/reconciliation/reconciliationTypes';
import { isPaymentBeside } from '@/assistant/statements/payments/claimedPayments';
import { openStatement } from '@/assistant/statements/statementDraft';
import { isOnlyWorkOpen, isWork, openDrafts } from '@/assistant/turn/draftSlots';
import { begunSince, isSummedUp, POINTS, paysOpenLines, withoutPeriods } from '@/assistant/turn/saidOfOpen';
import type { AssistantSession } from '@/assistant/turn/session';
import { type AssistantTurnResult, createTurn, type Turn } from '@/assistant/turn/turn';
import { moneyStages } from '@/assistant/turn/turnStages';
import { namesLineNumber } from '@/assistant/uploads/which-line/lineOrdinals';
import { fieldText } from '@/core/json/jsonRecord';
import { wrapped } from '@/core/text/wrapped';
import { truckPlatesMatch } from '@/records/trucks/plates';
import { amountsOpen, linesOpen, namesOpenLine, pointsAtOpenLine, saysOtherThanLines } from './linesOpen';

const THANKS = /^\W*(?:(?:thanks|thank you|asante|oh|ok|okay|sawa|great|poa)\b[\s,.!]*)+/i;

/** What an order of money comes to, if it says all that it needs or is surely none of the file's. */
async function answerWhole(turn: Turn, isSure: boolean): Promise<AssistantTurnResult | null> {
  const answered = await answerMoneyOrder(turn, moneyStages(), { start: () => !isSure, ask: () => !isSure });
  // What lacks its account may be a cost of the file, and two accounts may have paid its lines.
  const isWhole = answered && isSummedUp(answered.session, begunSince(turn.session, answered.session));
  return isSure || (isWhole && !paysOpenLines(turn, answered.session)) ? answered : null;
}

/**
 * While only a file's lines wait, an order of money is none of their corrections, whatever stands before it: "sawa, leo pia
 * hamisha 600,000 …".
 */
export async function orderBesideFile({ words, session, options }: Turn): Promise<AssistantTurnResult | null> {
  // "… to petty cash Dar first" names no first line.
  const rest = readOpening(words).rest.replace(/[\s,]+(?:first|kwanza)\W*$/i, '');
  const open = openDrafts(session);
  const isOnlyFile = open.length > 0 && open.every(isWork) && !session.pendingAction;
  if (!isOnlyFile || !hasMoney(rest) || !namesDeed(rest) || namesLine(rest)) return null;
  const turn = createTurn(rest, session, options);
  // "Petty cash" shares its second word with many lines.
  const isOfLine = POINTS.test(words) || pointsAtOpenLine(rest, session);
  return answerWhole(turn, !isOfLine && movesBetweenAccounts(rest, await partyNames(turn)));
}

/**
 * "Ngoja kwanza, lipa Mpaka ile 405,000 ya T 221 DVF", among the talk about a file: no line has that sum, or is of that truck, and the
 * books have it as owed.
 */
export async function payDebtBesideFile(turn: Turn): Promise<AssistantTurnResult | null> {
  const { words, session } = turn;
  if (!isOnlyWorkOpen(session)) return null;
  // "Before I forget, pay SO-0123 in full from operations"
  if (paysStockOrder(words) && !isPutIn(words) && !importIn(session)) return leadElsewhere('order-payments', turn);
  if (platesIn(words).length === 0) return null;
  const sums = readNamedAmounts(words).flatMap(({ value }) => value ?? []);
  const isOfLine =
    sums.length > 0
      ? sums.some((sum) => amountsOpen(session).includes(sum))
      : linesOpen(session).some(({ truck }) => platesIn(words).some((plate) => truckPlatesMatch(truck, plate)));
  return isOfLine ? null : payTripDebt(turn);
}

/** "Kabla hatujaendelea, …", "btw", "… that first": whoever says so speaks of something else. */
const BESIDES = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      kabla|(?:kitu|jambo|malipo) (?:ki|li|ya)ngine|\p{L}*sahau|(?<!(?:ya|wa)\s)kwanza|
      btw|by the way|before (?:that|this|we|i)|(?:one|a) (?:sec|second|moment|minute)|something else|forget|hold on|
      (?:that|it|this) first
    )(?!\p{L})
  `,
  'iu',
);
/** "Ya tar 26 ni 25,000" */
const PUTS_RIGHT = /(?<!\p{L})(?:ni|si|si?yo|iwe|ilikuwa|ilitakiwa|badala|is|was|should|not|instead)(?!\p{L})/iu;
/** "Kwacha 1 = 115 tsh" */
const SAYS_RATE = /=|\b(?:rate|kiwango|kwacha|francs?|faranga|zmw|cdf)\b/i;
const LEADS_IN = /^[^\d,.:;]*?(?:[,.:;]|\s[-–])\s+/;
/** "… andika hiyo kwanza", "… put it in" */
const BOOK_IT = new RegExp(
  wrapped`
    [\s,.;]+(?:(?:please|pls|tafadhali|naomba|na|and)\s+)*
    (?:u?i?(?:andike|rekodi|ingize|weke)|andika|weka|rekodi|ingiza|book|record|put|add|enter|note)
    (?:\s+(?:
      hiyo|hii|hilo|it|that|this|in|down|kwanza|first|tafadhali|please|pls|as|kama|an?|
      (?:cash )?withdraw(?:al)?|payment|malipo|expense|gharama|matumizi|top ?up|muamala|transaction
    ))*\W*$
  `,
  'iu',
);

/** "…, i gave it to him just now", "…, nimeshampa" */
const IS_DONE =
  /,\s+(?:(?:i|we)(?:['’]ve| have)?\s+(?:just\s+|already\s+)?(?:gave|given|paid|sent|handed)\s+(?:it|him|her|them)|(?:ni|tu)(?:me|li)(?:sha)?(?:m|wa)(?:pa|lipa|kabidhi))(?!\p{L})[^\d,.;]*$/iu;
/** Whoever pays for lines fills up nobody's funds. */
const TOPS_UP = /(?<!\p{L})(?:\p{L}*ongez\p{L}+|top(?:ped)?[\s-]?up)(?!\p{L})/iu;

/** What a message says besides accounts, amounts and days, which may be those of any line. */
function withoutFigures(words: string, names: PartyNames): string {
  const places = [...namePlacesIn(words, names.account), ...readNamedAmounts(words), ...dayPlacesIn(words)];
  return places.reduce(
    (left, { from, to }) => left.slice(0, from) + ' '.repeat(to - from) + left.slice(to),
    words.replace(/\b(?:cash|taslimu|this (?:morning|afternoon|evening))\b/gi, (word) => ' '.repeat(word.length)),
  );
}

/**
 * "Kabla hatujaendelea, Frank Makame wa T 810 DVD amepewa posho 180,000 petty cash Tunduma", among the talk about a file: with an
 * account and an amount of its own, which no line has, it is a new order. The file goes on after it.
 */
export async function answerOrderOfItsOwn(turn: Turn): Promise<AssistantTurnResult | null> {
  const { session, options } = turn;
  if (!isOnlyWorkOpen(session) || !hasMoney(turn.words) || hasQuestionWord(turn.words) || SAYS_RATE.test(turn.words))
    return null;
  const said = readOpening(turn.words).rest;
  const [leadIn = ''] = LEADS_IN.exec(said) ?? [];
  const order = said
    .slice(BESIDES.test(leadIn) ? leadIn.length : 0)
    .replace(JOINING, '')
    .replace(BOOK_IT, '')
    .replace(IS_DONE, '');
  // "From the same petty cash"
  const words = await withPointedOut(createTurn(order, session, options));
  const amounts = readNamedAmounts(words).flatMap(({ value }) => value ?? []);
  if (amounts.length === 0 || namesLineNumber(words)) return null;
  const names = await partyNames(turn);
  const [account] = namePlacesIn(words, names.account);
  if (!account) return null;
  const rest = withoutFigures(words, names);
  const [before = ''] = rest.split(/ {4,}/);
  // "…, 60,000 …, i gave it to him just now": behind the amount, it is that money.
  if (POINTS.test(withoutPeriods(before.replace(BESIDES, ' ')))) return null;
  const isNew = !amounts.some((amount) => amountsOpen(session).includes(amount));
  // "350,000 ya Emmanuel iliingia petty cash Tunduma" tells where a line's money went.
  if (!isNew && sideOfAccount(words.slice(0, account.from)) === 'to') return null;
  const isBesides = BESIDES.test(turn.words);
  const about = [PUTS_RIGHT.test(rest), namesOpenLine(rest, session)];
  const isOfOthers = platesIn(rest).length > 0 || piecesIn(rest, names).some(({ is }) => is === 'party');
  const asked = createTurn(words, session, options);
  if (isNew && (isBesides ? !about.every(Boolean) : isOfOthers && !about.some(Boolean)))
    return answerWhole(asked, isBesides || movesBetweenAccounts(words, names));
  const answered = PUTS_RIGHT.test(rest) ? null : await answerWhole(asked, false);
  const isTopup = answered !== null && answered.session.supplierTopupDraft !== session.supplierTopupDraft;
  const isOwn = isTopup ? isNew && TOPS_UP.test(words) : answered && isForOthers(answered.session, session, isNew);
  return isOwn ? answered : null;
}

/** "…. Also pay …", "…, na CEO amechukua …" */
const NEXT = /(?<=[\p{L}\d]{2})[.;!]\s+(?=\p{L})|,\s+(?=(?:na|pia|halafu|kisha|and|also|then)\s)/giu;

/**
 * "Airtime ni ya ofisi. Pia mlinzi kapewa 25,000 ya chakula petty cash Dar": what is said of the lines is heard by itself, and the
 * order after it. `hear` takes a message as if it came alone.
 */
export async function hearOrderApart(
  turn: Turn,
  hear: (words: string, session: AssistantSession) => Promise<AssistantTurnResult>,
): Promise<AssistantTurnResult | null> {
  const { words, session, options } = turn;
  if (!isOnlyWorkOpen(session) || !hasMoney(words) || hasQuestionWord(words)) return null;
  for (const { 0: mark, index } of words.matchAll(NEXT)) {
    const [ofFile, order] = [words.slice(0, index), words.slice(index + mark.length).replace(JOINING, '')];
    const isOfFile = readAnswer(ofFile) === null && (namesOpenLine(ofFile, session) || POINTS.test(ofFile));
    if (!isOfFile || !(await answerOrderOfItsOwn(createTurn(order, session, options)))) continue;
    const told = await hear(ofFile, session);
    const next = await answerOrderOfItsOwn(createTurn(order, told.session, options));
    return next && { ...next, message: `${told.message.split('\n\n')[0]}\n\n${next.message}` };
  }
  return null;
}

/**
 * Does a withdrawal say who got it, or what for, in words that no open line has? "Tumelipa 280,000 petty cash Dar" tells who has
 * paid the line that lies open. With a line's own amount, it is another one only where it left another account than the statement's.
 */
function isForOthers(
  { cashWithdrawDraft: drawn }: AssistantSession,
  before: AssistantSession,
  isNew: boolean,
): boolean {
  const { bankReconDraft: bank } = before;
  const isElsewhere = isReconDraft(bank) && drawn?.accountId !== bank.accountId;
  // Of a single receipt, "walitupa punguzo, tumelipa 280,000 petty cash Dar" is said of that.
  if (drawn === before.cashWithdrawDraft || linesOpen(before).length < 2) return false;
  return (isNew || isElsewhere) && saysOtherThanLines(fieldText(drawn?.notes), before);
}

/** "They just paid HC-0367, it's in harbo usd", below a customer's list that calls something else paid: just that is booked. */
export async function answerPaymentOfItsOwn({ words, session, options }: Turn): Promise<AssistantTurnResult | null> {
  const list = isOnlyWorkOpen(session) ? openStatement(session) : null;
  if (!list || !isPaymentBeside(words, list)) return null;
  const turn = createTurn(words.replace(THANKS, ''), session, options);
  if (batchPayment.starts(turn)) return batchPayment.answer(turn);
  // "HC-0278 and HC-0339 were paid in one transfer, 4,300"
  const orders = await ordersIn(turn);
  const together = orders.length > 1 ? await payTogether(orders, turn, moneyStages()) : null;
  return together ?? answerWhole(turn, true);
}
