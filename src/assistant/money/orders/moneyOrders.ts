import { beginsWithCommand } from '@/assistant/language/commandWords';
import { asksForRecords, asksOpinion, hasQuestionWord } from '@/assistant/language/questionTests';
import { correctOpening } from '@/assistant/language/spelling';
import { withWholePlates } from '@/assistant/lists/wholePlates';
import { moneyRefusal } from '@/assistant/money/booking/moneyRights';
import { withNumbersAsWritten } from '@/assistant/money/invoice-payment/typedNumbers';
import { unpaidInvoicesFor } from '@/assistant/money/invoice-payment/unpaidInvoices';
import { isBilledMonthly } from '@/assistant/money/monthly-expense/billedMonthly';
import { monthlyExpense } from '@/assistant/money/monthly-expense/monthlyExpense';
import { monthlyCostOrder } from '@/assistant/money/monthly-expense/monthlyOrder';
import { knownNames, type PartyNames, partyNames } from '@/assistant/money/names/knownNames';
import { accountIn, paysSupplier, piecesIn } from '@/assistant/money/names/namedParties';
import { withNamesSpelt } from '@/assistant/money/names/namesSpelt';
import { fitsOf } from '@/assistant/money/order-frame/fitting';
import type { Filled } from '@/assistant/money/order-frame/orderFrame';
import type { OrderInPieces } from '@/assistant/money/order-frame/pieces';
import { readOrderInPieces } from '@/assistant/money/order-frame/readOrder';
import { withOwnerNamed } from '@/assistant/money/personal/ownerOfTruck';
import { cashWithdraw } from '@/assistant/money/withdrawal/cashWithdraw';
import { asTruckCost, reviewTruckCost } from '@/assistant/money/withdrawal/truckCostTaken';
import { withdrawalOrder } from '@/assistant/money/withdrawal/withdrawalOrder';
import { monthPlacesIn, monthsIn } from '@/assistant/reading/amounts-days/months';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { withUnitsPaid } from '@/assistant/reading/amounts-days/paidByUnit';
import { readReplyDate, withoutDays } from '@/assistant/reading/amounts-days/readReplyDate';
import { namesStandingCost, namesTripCost } from '@/assistant/reading/costs/standingCosts';
import { truckCostIn } from '@/assistant/reading/costs/truckCost';
import { movesMoney } from '@/assistant/reading/moneyVerbs';
import { asMeant } from '@/assistant/reading/moneyWords';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { isTill } from '@/assistant/reading/names/till';
import { isOrdinaryWord } from '@/assistant/reading/ordinaryWords';
import { verbForms } from '@/assistant/reading/verbStems';
import { purposeIn } from '@/assistant/reading/words-left/mayBePurpose';
import { readNote } from '@/assistant/reading/words-left/readNote';
import { namePlacesIn, tellsDeed } from '@/assistant/reading/words-left/wordAccount';
import { hasClosableDraft } from '@/assistant/turn/draftSlots';
import type { AssistantTurnResult, Turn } from '@/assistant/turn/turn';
import { wrapped } from '@/core/text/wrapped';
import { businessDay } from '@/core/time/businessTime';
import { extractLitersFromText } from '@/records/documents/fuelWords';
import { costKindIn } from '@/records/expenses/costKind';
import { orderOfBankMessage } from './bankMessage';
import { orderForOwnerToo, orderLikeLast } from './bookedBefore';
import {
  bookedElsewhere,
  costsTruck,
  leadElsewhere,
  movesBetweenAccounts,
  ordersSalary,
  withoutNames,
} from './bookedElsewhere';
import { answerFramed, type MoneyStage } from './framedOrders';
import { claimsMoney, NO_CONDITIONS, ONLY_TOLD, onlyTells } from './notOrdered';
import { answerWithBefore, correctedBefore, KINDS, WHICH_COST, WHICH_KIND } from './orderInMessages';
import { ordersWithin } from './orderInStory';
import {
  COMPARES,
  hasMoney,
  IS_CONDITIONAL,
  ordersCostPaid,
  ordersTruckCost,
  paysSomebody,
  paysStockOrder,
  paysWhole,
} from './orderTests';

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
/** "Ok, toa 500000 NMB" */
const AGREES = /^(?:okay|ok|sawa|poa|haya)\b[\s,.]*/i;

/** "Toa -50000 NMB": nobody knows which way it shall go. */
const BELOW_ZERO = /(?<=\s)[-–−](?=\d)/;
const NO_AMOUNT = 'Sijarekodi kitu: kiasi hakiwezi kuwa chini ya sifuri. Unamaanisha hivi?';

const BEGINS_TO_PAY = new RegExp(`^(?:${verbForms('lip-, p-, pay')})\\s`, 'i');

/** "Mizani wana salio kubwa kuliko Ulinzi, toa …" asks for nothing. */
const TOLD_MORE = /(?<=(?<!\p{L})(?:wana|ana|ina)\s[^,.;]*)(?:kubwa|ndogo)\s+kuliko(?=[^,.;]*[,.;])/giu;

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
  const isQuestion = hasQuestionWord(rest.replace(TOLD_MORE, '')) || asksOpinion(asked.words);
  if (isQuestion || asksForRecords({ text: rest, words: rest })) return null;
  const names = await partyNames(asked);
  const isWhole = hasMoney(rest) || paysWhole(rest, names);
  return { turn: { ...asked, words, text: asMeant(asked.text) }, rest, names, isWhole };
}

/** Who brings money into an account may pay an invoice, or earn it: only if not, another module books it. */
const OF_ACCOUNTS: readonly unknown[] = ['cash-deposits', 'cash-transfers'];

/** Conditions, and what other modules book. */
async function refuseOrder(
  order: MoneyOrder,
  answerFramed: () => Promise<AssistantTurnResult | null>,
): Promise<AssistantTurnResult | null> {
  const { turn, rest, names, isWhole } = order;
  if (isWhole && IS_CONDITIONAL.test(rest)) return { message: NO_CONDITIONS, session: turn.session };
  if (isWhole && onlyTells(rest)) return { message: ONLY_TOLD, session: turn.session };
  const elsewhere = bookedElsewhere(rest, names);
  const isMoved = movesBetweenAccounts(rest, names);
  const isOrder = isWhole || ordersSalary(rest) || BEGINS_TO_PAY.test(rest) || paysStockOrder(rest) || isMoved;
  if (!elsewhere || !isOrder) return null;
  const mayBeOther = OF_ACCOUNTS.includes(elsewhere) && !isMoved;
  const answered = elsewhere === 'expenses' ? await costOfTruck(order) : mayBeOther ? await answerFramed() : null;
  return answered ?? leadElsewhere(elsewhere, turn);
}

function refuseBelowZero({ rest }: MoneyOrder, { words, session }: Turn): AssistantTurnResult | null {
  const isBelowZero = BELOW_ZERO.test(rest) && readNamedAmounts(rest).every(({ value }) => value === null);
  if (!isBelowZero || !movesMoney(rest)) return null;
  const meant = words.replace(BELOW_ZERO, '');
  return { message: `${NO_AMOUNT} "${meant}"`, session, suggestions: [meant] };
}

/** "Petty cash Tunduma -70,000 stationery": a cash book writes so what was taken out. */
function asTakenOut({ rest, names }: MoneyOrder, words: string): string | null {
  const { index = 0 } = BELOW_ZERO.exec(words) ?? {};
  const [before, amount] = [words.slice(0, index).trimEnd(), words.slice(index + 1)];
  const isOfAccount = namePlacesIn(before, names.account).some(({ to }) => to === before.length);
  return index > 0 && isOfAccount && !movesMoney(rest) ? `${before} ${amount}` : null;
}

/** "Kasumbalesa Transit Desk clearing 645000", but neither "Mpaka Clearing 4m" nor "fuel 2m to Mkuki" nor a truck's insurance */
function buysService({ rest, names }: MoneyOrder): boolean {
  const parties = piecesIn(rest, names).filter(({ is }) => is === 'party');
  if (parties.some(({ party }) => party?.side === 'to')) return false;
  const besides = parties.reduce((left, { from, to }) => left.replace(rest.slice(from, to), ' '), rest);
  const namesWork =
    !beginsWithCommand(rest) &&
    !movesMoney(besides) &&
    !namesStandingCost(rest) &&
    besides.split(/\s+/).some(isOrdinaryWord);
  return namesWork && accountIn(rest, names) === '' && paysSupplier(rest, names);
}

/** "Kufuli 3 za store", "buti za mvua": things, and no income. */
const NAMES_GOODS = new RegExp(
  wrapped`
    ^(?!
      (?:
        mapato|mauzo|faida|kodi|deni|madeni|mkopo|hela|pesa|fedha|salio|malipo|revenues?|balance|invoices?|ankara|
        bima|gari|magari|lori|malori|za|ya
      )\b
    )\p{L}{3,}(?:\s+\d{1,2})?\s+[yz]a\s+\p{L}{3}
  `,
  'iu',
);

const CASH = /[\s,]*\b(?:cash|taslimu)\b/i;

/** "Bundle za internet 75,000" names nobody: which account pays for it is asked. */
async function asBareCost({ turn, rest, names }: MoneyOrder): Promise<AssistantTurnResult | null> {
  const isBought =
    rest.split(/\s+/).some(isOrdinaryWord) || (NAMES_GOODS.test(rest) && !rest.split(/\s+/).some(tellsDeed));
  // A credit note is no money that is paid.
  const isCost = isBought && !beginsWithCommand(rest) && !movesMoney(rest) && !/\bcredit notes?\b/i.test(rest);
  if (!isCost || piecesIn(rest, names).some(({ is }) => is === 'party')) return null;
  const amount = readNamedAmounts(rest).find(({ isDoubtful }) => !isDoubtful);
  const besides = withoutDays(amount ? `${rest.slice(0, amount.from)} ${rest.slice(amount.to)}` : rest);
  const filled: Filled = {
    parties: {},
    isWhole: false,
    trucks: [],
    purposes: [purposeIn(besides.replace(CASH, ' '))].filter(Boolean),
    method: CASH.test(rest) ? 'cash' : undefined,
    day: readReplyDate(rest) ?? undefined,
    amount: amount?.value ? { value: amount.value, currency: amount.currency } : undefined,
  };
  const asked = { ...turn, words: '', text: '' };
  // "Carrier permit 760k", "bili ya GPS ya Ulinzi 420,000": of which truck is asked.
  const order = namesStandingCost(rest) ? await readOrderInPieces(turn, turn.words) : null;
  const fits = order ? fitsOf(order, { ...monthlyCostOrder, needs: undefined }) : [];
  const [fit] = fits.toSorted((a, b) => a.cost - b.cost);
  const cost = fit && (await monthlyCostOrder.draft(fit.filled, turn));
  if (cost) return monthlyExpense.goOn(cost, asked);
  const draft = await withdrawalOrder.draft(filled, turn);
  return draft && cashWithdraw.goOn(draft, asked);
}

/** "Rekodi topup 1m, office rent deposit": what such money is for opens no module. */
const CALLED =
  /^(?:(?:rekodi|record|weka|ingiza|andika|add|enter)\s+)?(?:an?\s+)?(?:(?:cash|supplier|balance)\s+)?(?:withdraw(?:al)?|top[ -]?up|transfer)(?!\p{L})/iu;

/** "Pay the driver of T 103 DQC 200,000 allowance" tells which truck, and not what for. */
const DRIVER_OF =
  /(?<!\p{L})(?:(?:the|our|yule)\s+)?(?:dereva|driver)\s+(?:wa|of|for)\s+(?=\P{N}{0,7}\d{3}\s?[A-Z]{3})/giu;

const IS_MONTHLY = /\b(?:mwezi|monthly|month)\b/i;

/** "Frank Makame wa T 810 DVD amepewa posho 180,000": whoever got it stands apart from what for. */
function withCostNamed(notes: string, words: string): string {
  const kind = costKindIn(notes) === null ? truckCostIn(words)?.kind : undefined;
  const called = kind && words.split(/[\s,.;]+/).find((word) => costKindIn(word) === kind);
  return called ? `${called} ${notes}` : notes;
}

/** "Parking 40,000 T 948 DHV, petty cash Tunduma" says who has paid. */
async function costFromTill(asked: Turn): Promise<AssistantTurnResult | null> {
  const words = asked.words.replace(DRIVER_OF, '');
  const turn = { ...asked, words };
  const order = await readOrderInPieces(turn, words);
  // Of two amounts, none is left out in silence.
  if (order.pieces.filter(({ is }) => is === 'amount').length > 1) return null;
  const fits = fitsOf(order, { ...withdrawalOrder, needsBesideTruck: undefined });
  const [fit] = fits.toSorted((a, b) => a.cost - b.cost);
  const draft = fit?.filled.parties.account && (await withdrawalOrder.draft(fit.filled, turn));
  const notes = withCostNamed(draft?.notes ?? '', words);
  return draft ? reviewTruckCost({ ...draft, notes }, turn, sellerIn(order)) : null;
}

/** As the records write him, or as he was called where several are called so. */
const sellerIn = ({ words, pieces }: OrderInPieces) =>
  pieces.flatMap((piece) => {
    const { doubt = 1, records = [] } = (piece.is === 'name' && piece.named.supplier) || {};
    return doubt < 1 ? (records.length === 1 && records[0]?.label) || words.slice(piece.from, piece.to) : [];
  })[0];

const PUTS_AMOUNT = /^\p{L}+\s+(?:tzs\s+|sh\s+)?(?:\d|(?:laki|milioni|elfu)\b)/iu;

/** "Weka diesel T 160 DXJ lita 300 bei 3100 Mkuki Makambako": she was filled up there, and nobody's funds are. */
async function costFromSeller({ turn, rest, names }: MoneyOrder): Promise<AssistantTurnResult | null> {
  const cost = truckCostIn(rest);
  const isStanding = IS_MONTHLY.test(rest) || namesStandingCost(rest);
  const isPaid = paysSomebody(rest, names) || accountIn(rest, names) !== '' || PUTS_AMOUNT.test(rest);
  if (!cost || isStanding || isPaid) return null;
  const order = await readOrderInPieces(turn, turn.words);
  const hasAccount = order.pieces.some((piece) => piece.is === 'name' && piece.named.account);
  const seller = hasAccount ? undefined : sellerIn(order);
  const litres = extractLitersFromText(rest);
  const notes = withCostNamed(`${litres ? `lita ${litres} ` : ''}${cost.plate}`, rest);
  const date = readReplyDate(rest) ?? businessDay();
  return seller ? reviewTruckCost({ amount: cost.amount, date, notes }, turn, seller) : null;
}

const costOfTruck = async (order: MoneyOrder) => (await costFromTill(order.turn)) ?? (await costFromSeller(order));

/** "Kassim Kessy kapewa 70,000 ya parking T 403 DGH kutoka petty cash Tunduma": whoever got it, it is the truck's cost. */
const tillPaysTruck = ({ rest, names }: MoneyOrder) =>
  truckCostIn(rest) !== null &&
  !IS_MONTHLY.test(rest) &&
  piecesIn(rest, names).some(({ party }) => party?.sorts.join() === 'account' && isTill(party.name));

/** Which kind of money it is has to be asked, unless somebody else is meant. */
async function answerUnclear(
  order: MoneyOrder,
  stages: readonly MoneyStage[],
  others: OtherRequests,
): Promise<AssistantTurnResult | null> {
  const { turn, rest, isWhole } = order;
  const { words, session } = turn;
  if (others.start(turn)) return null;
  const mayBook = stages.some(({ conversation }) => moneyRefusal(turn, conversation.modules, NO_RIGHT) === null);
  if (!mayBook) return { message: NO_RIGHT.refusal, session: session };
  const parties = piecesIn(rest, order.names).flatMap(({ party }) => party ?? []);
  const isCostOfTruck =
    costsTruck(rest, parties) &&
    !namesStandingCost(rest) &&
    (rest.split(/[^\p{L}]+/u).some(isOrdinaryWord) || namesTripCost(rest) || costKindIn(rest) !== null);
  const isInvoiced = /\b(?:invoices?|ankara)\b/i.test(rest);
  // "Bili ya parking ya oktoba" is none of a trip, and "19 Oct" is a day.
  const isOfMonth = monthPlacesIn(withoutDays(rest)).length > 0;
  if (isWhole && !isInvoiced && !isOfMonth && (isCostOfTruck || buysService(order))) {
    const paid = await costFromTill(turn);
    if (paid) return paid;
    const onRoad = leadElsewhere('expenses', turn);
    const mayBeMonthly = isCostOfTruck && !namesTripCost(withoutNames(rest, parties));
    if (mayBeMonthly && (await isBilledMonthly(turn))) {
      const monthly = `${words}, monthly`;
      const answered = await answerFramed({ ...turn, words: monthly, text: monthly }, stages, { isOrder: true });
      if (answered) return answered;
    }
    return mayBeMonthly
      ? { ...onRoad, message: WHICH_COST, suggestions: ['Monthly expense', ...(onRoad.suggestions ?? [])] }
      : ((await costFromSeller(order)) ?? onRoad);
  }
  const isMoved = movesMoney(words) && namePlacesIn(words, await knownNames(turn)).length > 0;
  const isCalled = isWhole && CALLED.test(rest);
  if (!(isWhole && isMoved) && !isCalled && others.ask(turn)) return null;
  // What is no order of its own is a reply to the draft.
  if (hasClosableDraft(session)) return null;
  if (turn.isBeside) return { message: NO_CHANGE, session };
  if (COMPARES.test(words)) return null;
  if (claimsMoney(words)) return { message: ONLY_TOLD, session };
  // "Umweke Bakari kuwa dereva wa T 676 DLG": without money or somebody who gets it, it may want anything.
  if (!hasMoney(rest) && parties.length === 0) return null;
  return (isCalled ? null : await asBareCost(order)) ?? { message: WHICH_KIND, session, suggestions: KINDS };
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
  const months = plates.length > 0 ? monthsIn(order.rest) : [];
  for (const words of ordersWithin(said, order.names, isToThem)) {
    // An order about trucks is none without them, nor without the months that it pays or leaves.
    if (plates.some((plate) => !words.includes(plate))) continue;
    if (months.some((month) => !monthsIn(words).includes(month))) continue;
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
  const words = (await orderOfBankMessage(typed)) ?? withUnitsPaid(typed.words);
  const asked = words === typed.words ? typed : { ...typed, words, text: words };
  // "Weka 500 tu, 50 ni ya charges za benki" opens no module.
  if (asked.isBeside && CHANGES_FIGURE.test(asked.words)) return { message: NO_CHANGE, session: asked.session };
  const order = await readMoneyOrder(asked);
  if (!order) return null;
  const corrected = correctedBefore(asked);
  if (corrected && movesBetweenAccounts(corrected, order.names)) return leadElsewhere('cash-transfers', asked);
  const isOrder =
    order.isWhole || paysSomebody(order.rest, order.names) || ordersTruckCost(order.rest) || ordersCostPaid(order.rest);
  /** As it was typed, or else without the story around it. */
  const asFramed = async () =>
    (isOrder && tillPaysTruck(order) ? await costFromTill(order.turn) : null) ??
    (await answerFramed(asked, stages, { isOrder })) ??
    (await answerFramed(order.turn, stages, { isOrder, message: asked.words }));
  const like = stages.map(({ conversation }) => conversation);
  const answered = (await refuseOrder(order, asFramed)) ?? (await orderForOwnerToo(asked, like)) ?? (await asFramed());
  const { supplierTopupDraft } = answered?.session ?? {};
  // Nobody's funds are filled out of no account.
  const sold = supplierTopupDraft && !supplierTopupDraft.fromAccountLabel ? await costFromSeller(order) : null;
  if (answered) return sold ?? (await asTruckCost(answered, asked)) ?? answered;
  if (!isOrder) return null;
  const taken = asTakenOut(order, asked.words);
  if (taken) return answerMoneyOrder({ ...asked, words: taken, text: taken }, stages, others);
  return (
    refuseBelowZero(order, asked) ??
    (await orderLikeLast(asked, like)) ??
    (await answerWithin(order, asked.words, stages, others, SAYS_THEM.test(asked.words))) ??
    (await answerWithBefore(order.turn, stages)) ??
    answerUnclear(order, stages, others)
  );
}
