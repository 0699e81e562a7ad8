import { type Order, readOrders } from '@/assistant/answers/orders/unpaidOrders';
import { loadUnpaidOrders } from '@/assistant/answers/reading/companyLists';
import { beginsWithCommand } from '@/assistant/language/commandWords';
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { loadBanks } from '@/assistant/lists/moneyLists';
import { findAccount } from '@/assistant/money/names/accounts';
import { type PartyNames, partyNames } from '@/assistant/money/names/knownNames';
import { accountIn, sideOfAccount } from '@/assistant/money/names/namedParties';
import { bookedElsewhere } from '@/assistant/money/orders/bookedElsewhere';
import { isSamePayee, payeesOn } from '@/assistant/money/slips/on-papers/namesOnSlips';
import { factsToWrite, saysPaid, stockOrdersIn, stockOrdersOn } from '@/assistant/money/slips/on-papers/noPayment';
import { type Bill, billsSaid } from '@/assistant/money/slips/paid-for/billsSaid';
import { withPapersHeld } from '@/assistant/money/slips/refused/heldPapers';
import { accountNamed } from '@/assistant/money/slips/said-beside/accountTold';
import { type SlipBatchDraft, type SlipBatchItem, sumSlipBatchAmounts } from '@/assistant/money/slips/slipBatch';
import { paragraphs } from '@/assistant/money/talk/moneyTexts';
import { dayPlacesIn } from '@/assistant/reading/amounts-days/readReplyDate';
import { type AssistantTurnResult, createTurn, type Turn } from '@/assistant/turn/turn';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { businessDay } from '@/core/time/businessTime';
import { type KnownOfMoney, ledElsewhere, onlyNamesSide, tellMoved } from './ledElsewhere';
import { orderOfSum } from './ordersInBooks';

const NAMES_ORDER = /(?<!\p{L})(?:so(?=[\s-]?\d)|oda|orders?|ma?agizo|agizo|lpo)(?!\p{L})/iu;

const NUMBERS_ORDER = /(?<!\p{L})(?:so|oda|orders?|agizo|lpo)\W{0,2}\d{3}/iu;

export const namesOrder = (words: string) => NAMES_ORDER.test(words);

/** "Imelipwa leo kwa operations", beside the invoice for an order: its own day is none of the payment's. */
export function withOrderSaidPaid(slip: SlipBatchItem, words: string, names: PartyNames): SlipBatchItem {
  const { from, into, hints } = slip;
  const isOfBill = !from && !into && !hints.beneficiary && stockOrdersOn(slip).length > 0;
  if (!isOfBill || !saysPaid(words)) return slip;
  const account = accountNamed(words, names) || accountIn(words, names);
  const [paid] = dayPlacesIn(words);
  return { ...slip, from: account || undefined, hints: { ...hints, date: paid?.day } };
}

const asBill = ({ number, supplier, day, unpaid }: Order): Bill => ({
  number,
  party: supplier,
  truck: '',
  day,
  currency: 'TZS',
  total: unpaid,
  owed: unpaid,
});

const tellBill = ({ number, party, owed }: Bill) => `${number} · ${party} (deni ${formatMoneyWhole(owed)})`;

const ordersOwed = async ({ options }: Turn) =>
  readOrders(await loadUnpaidOrders(options.token ?? '').catch(() => []), businessDay()).map(asBill);

/** The orders of parts that slips may pay, by whatever is said of them; several where the words leave that open. */
async function ordersMeant(items: readonly SlipBatchItem[], turn: Turn): Promise<readonly Bill[]> {
  const { words } = turn;
  const isPaidOut = items.length > 0 && items.every(({ into, hints }) => !into && !hints.isReceived);
  if (!isPaidOut || !namesOrder(words)) return [];
  const orders = await ordersOwed(turn);
  const payees = payeesOn(items);
  const theirs = orders.filter(({ party }) => payees.some((payee) => isSamePayee(payee, party)));
  const { bills } = billsSaid(words, orders, theirs);
  // Whatever has a number is that order, or none.
  return bills.length > 0 || /\d/.test(words) ? bills : theirs;
}

/** What its user writes down of a payment. An amount that its paper leaves open is what the order owes, if that stands there. */
function factsOfPayment({ hints, from }: SlipBatchItem, { owed }: Bill): string {
  const amount = hints.amount ?? hints.amountsFound?.find((found) => found === owed);
  return [from && `kutoka ${from}`, factsToWrite({ ...hints, amount })].filter(Boolean).join(' · ');
}

/** "Gurudumu, SO 120 na 121", beside what has paid them: an order is no money for its supplier's balance. */
export async function tellNumberedOrder(
  items: readonly SlipBatchItem[],
  turn: Turn,
): Promise<AssistantTurnResult | null> {
  if (!NUMBERS_ORDER.test(turn.words)) return null;
  const account = accountNamed(turn.words, await partyNames(turn));
  const from = account ? await asInBooks(account, turn) : undefined;
  return tellOrderPaid(
    items.map((slip) => ({ ...slip, from: slip.from ?? from })),
    turn,
  );
}

/** An account as its bank calls it */
async function asInBooks(account: string, { options }: Turn): Promise<string> {
  const accounts = await loadBanks(options.token ?? '').catch(() => []);
  return findAccount(accounts, account)?.label ?? account;
}

/** "SO-0119", "ni advance ya ile oda ya tarehe 25": which order it is, and what its user writes down elsewhere. */
export async function tellOrderPaid(items: readonly SlipBatchItem[], turn: Turn): Promise<AssistantTurnResult | null> {
  if (hasQuestionWord(turn.words)) return null;
  const orders = await ordersMeant(items, turn);
  const [order, another] = orders;
  const paid = sumSlipBatchAmounts(items);
  const areAllPaid = orders.reduce((sum, { owed }) => sum + owed, 0) === paid;
  if (!order || (another && !areAllPaid)) {
    const isOrder = bookedElsewhere(turn.words, await partyNames(turn)) === 'order-payments';
    return isOrder ? ledElsewhere('order-payments', turn) : null;
  }
  const told = ledElsewhere('order-payments', turn);
  const facts = items.map((slip) => factsOfPayment(slip, order)).join('; ');
  return {
    ...told,
    session: withPapersHeld(told.session, items, turn.words),
    message: paragraphs(
      told.message,
      `Ni malipo ya order ${orders.map(tellBill).join(' na ')}. Ya kuandika: ${facts}.`,
    ),
  };
}

/** Whoever got just what is owed to him for an order of parts was paid for that. */
export async function tellOrderOfSum(slip: SlipBatchItem, turn: Turn): Promise<AssistantTurnResult | null> {
  const { beneficiary, date } = slip.hints;
  const order = beneficiary && date ? await orderOfSum(slip, turn.options.token ?? '', date) : undefined;
  return order ? tellOrderPaid([slip], { ...turn, words: `order ${order.number}` }) : null;
}

/** "Hela imetoka operations", "kililipwa kwa operations", "operations" alone: the company's account that has paid, as its bank calls it */
export async function accountSaidToPay(turn: Turn): Promise<string | undefined> {
  const { words } = turn;
  const names = await partyNames(turn);
  const account = accountNamed(words, names) || accountIn(words, names);
  const hasPaid =
    onlyNamesSide(words, names) || saysPaid(words) || sideOfAccount(words.slice(0, words.indexOf(account))) === 'from';
  return account === '' || !hasPaid ? undefined : asInBooks(account, turn);
}

/** "Hela imetoka operations", below papers that have paid an order of parts: it is told again, with the account. */
export async function tellWhoPaidOrder(
  { items, said = '' }: SlipBatchDraft,
  turn: Turn,
): Promise<AssistantTurnResult | null> {
  const { words, session, options } = turn;
  const [number, another] = new Set([...[words, said].flatMap(stockOrdersIn), ...items.flatMap(stockOrdersOn)]);

  const isOther = hasQuestionWord(words) || (beginsWithCommand(words) && !namesOrder(words));
  const from = !number || another || isOther ? undefined : await accountSaidToPay(turn);
  const paid = items.map((slip) => ({ ...slip, from }));
  return from ? tellOrderPaid(paid, createTurn(`order ${number}`, session, options)) : null;
}

/** What no draft can have the slips of: money between own accounts, and for an order of parts. */
export async function tellElsewhere(turn: Turn, known: KnownOfMoney): Promise<AssistantTurnResult | null> {
  return (await tellMoved(turn, known)) ?? tellOrderPaid(known.items ?? [], turn);
}
