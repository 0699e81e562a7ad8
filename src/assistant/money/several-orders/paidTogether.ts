/*
 * Sums up several payments under one confirmation, and deals with one sum that is told for several
 * invoices. Each request is answered as an order of its own, and the drafts that come of it are
 * merged with what is already open. Where a sum can't be divided among its invoices, a draft keeps
 * the amount and the invoice numbers in the session. The next reply is read against that draft,
 * turned into one order per invoice, and goes through the same merging.
 */
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { loadBanks } from '@/assistant/lists/moneyLists';
import { paymentsOf, readBatchPayment } from '@/assistant/money/batch-payment/batchDraft';
import { paysInvoices } from '@/assistant/money/batch-payment/batchRequest';
import { moneyRefusal } from '@/assistant/money/booking/moneyRights';
import { mayBeBooked } from '@/assistant/money/booking/postOnce';
import { invoicesOfTotal } from '@/assistant/money/invoice-payment/customerPayment';
import { invoicePayment, PAYMENT_TEXTS } from '@/assistant/money/invoice-payment/invoicePayment';
import { type InvoicePaymentDraft, readPaymentDraft } from '@/assistant/money/invoice-payment/paymentDraft';
import { balanceOf, MOST_OVERPAID } from '@/assistant/money/invoice-payment/paymentResolution';
import { withNumbersAsWritten } from '@/assistant/money/invoice-payment/typedNumbers';
import { unpaidInvoicesFor } from '@/assistant/money/invoice-payment/unpaidInvoices';
import { findAccount } from '@/assistant/money/names/accounts';
import { partyNames } from '@/assistant/money/names/knownNames';
import { piecesIn } from '@/assistant/money/names/namedParties';
import type { MoneyStage } from '@/assistant/money/orders/framedOrders';
import { answerMoneyOrder } from '@/assistant/money/orders/moneyOrders';
import { withAccountOf } from '@/assistant/money/pointed-at/pointedOut';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { readReplyDate } from '@/assistant/reading/amounts-days/readReplyDate';
import { tellsIncome } from '@/assistant/reading/moneyVerbs';
import { asMeant } from '@/assistant/reading/moneyWords';
import { invoiceRefsIn } from '@/assistant/reading/names/readInvoiceReference';
import { besideDrafts, hasClosableDraft } from '@/assistant/turn/draftSlots';
import { type AssistantTurnResult, createTurn, type Turn } from '@/assistant/turn/turn';
import { fieldText, type JsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { businessDay } from '@/core/time/businessTime';
import { readInvoiceNumber } from '@/records/invoices/invoiceParties';
import { asOneDraft, joinedSlotIn } from './asOneDraft';

/** What an order has passed over stands above its summary: nobody would read it above that of several. */
const PASSES_OVER = /Sijachukua|Sijaelewa/;

/**
 * "HL-0370 2m na HL-0321 1.5m", "HL-0321 pia": payments that are ordered each for itself are summed up, and booked,
 * together. They join what is open of the same kind. Null where one of the orders is anything else.
 */
export async function payTogether(
  requests: readonly string[],
  turn: Turn,
  stages: readonly MoneyStage[],
): Promise<AssistantTurnResult | null> {
  const { session } = turn;
  const { batchInvoicePayDraft: batch } = session;
  // An open batch is joined by single invoice payments, so new drafts are looked for in their slot
  // and not in that of the batch.
  let slot = batch ? 'invoicePaymentDraft' : joinedSlotIn(session);
  const open = batch ?? (slot && session[slot]);
  if (!open && hasClosableDraft(session)) return null;
  // What may be in the books has its end before anything joins it.
  if (open && (recordsIn(open.booked).length > 0 || mayBeBooked(fieldText(open.postingId)))) return null;
  // A batch is taken apart into its payments, so that old and new ones are merged as equals, with
  // the open ones first.
  const drafts: JsonRecord[] = batch ? [...paymentsOf(readBatchPayment(batch))] : open ? [open] : [];
  // Every request starts from this same session and not from the result of the one before, so no
  // order is read as a reply to its neighbour.
  const alone = besideDrafts(session).session;
  for (const words of requests) {
    const answered = await answerMoneyOrder(createTurn(words, alone, turn.options), stages, {
      start: () => true,
      ask: () => true,
    });
    const ordered = answered?.session;
    // With nothing open, the first request settles the kind. A later one of another kind leaves
    // this slot empty and ends in null below.
    slot ??= joinedSlotIn(ordered);
    const draft = slot && ordered?.[slot];
    // One draft that isn't ready for its yes stops them all. The drafts gathered so far are only
    // in the local list, so the session stays as it was.
    if (draft?.awaitingConfirmation !== true || PASSES_OVER.test(answered?.message ?? '')) return null;
    drafts.push(draft);
  }
  return slot ? asOneDraft(slot, drafts, turn) : null;
}

const IS_ONLY = /(?<!\p{L})(?:tu|only|peke yake)(?!\p{L})/iu;

/** In the money of the invoices, where they may owe so much in dollars, or else in that of the account. */
async function currencyOfSum(value: number, numbers: readonly string[], account: string | undefined, turn: Turn) {
  const invoices = (await unpaidInvoicesFor(turn)).filter((invoice) => numbers.includes(readInvoiceNumber(invoice)));
  const owed = invoices.reduce((sum, invoice) => sum + balanceOf(invoice).usd, 0);
  // If none of the numbers is among the unpaid invoices, owed is 0 and no positive sum passes
  // here: the account decides, and without one it is shillings.
  if (value <= owed * MOST_OVERPAID) return 'usd';
  const into = account ? findAccount(await loadBanks(turn.options.token ?? ''), account) : null;
  return into?.currency === 'USD' ? 'usd' : 'tzs';
}

/** "2,600 na 1,400", "HC-0278 2,600": whoever is asked what each got may leave out what the question has. */
function withNumbersAsked(words: string, among: readonly string[]): string {
  const named = invoiceRefsIn(words);
  // A reply without any number passes this test, since every holds for an empty list. That lets
  // "2,600 na 1,400" reach the pairing below.
  if (IS_ONLY.test(words) || !named.every((number) => among.includes(number))) return words;
  const others = among.filter((number) => !named.includes(number));
  const amounts = readNamedAmounts(words).filter(({ isDoubtful }) => !isDoubtful);
  if (named.length === 0 && amounts.length === among.length) {
    // Amounts go to the invoices in the order of the question: for HC-0278 and HC-0339, "2,600 na
    // 1,400" becomes "HC-0278 2600, HC-0339 1400".
    return among.map((number, at) => `${number} ${amounts[at]?.value}`).join(', ');
  }
  // "HC-0278 2,600" gets ", iliyobaki HC-0339" behind it if that is the only one left. With two
  // left it would be open who gets the rest, so the words stay as they are.
  return named.length > 0 && others.length === 1 ? `${words}, iliyobaki ${others[0]}` : words;
}

/** "Ni za QT-0255 na QT-0315", where somebody has told what was paid, and is asked for the invoice. */
export async function payInvoicesNamed(turn: Turn, stages: readonly MoneyStage[]): Promise<AssistantTurnResult | null> {
  const { session } = turn;
  const { invoicePaymentDraft: open } = session;
  const draft = readPaymentDraft(open ?? {});
  const { typedAmount, invoiceQuery, accountLabel, paymentDate, among = [] } = draft;
  const words = withNumbersAsked(turn.words, among);
  const numbers = invoiceRefsIn(words);
  const isAsked = open && typedAmount && !invoiceQuery;
  if (!isAsked || hasQuestionWord(words) || numbers.length === 0) return null;
  // One of three has its share, and never all.
  const isPart = !IS_ONLY.test(words) && numbers.every((number) => among.includes(number));
  // A single number is enough only if it is one of those asked about; otherwise at least two are
  // needed.
  if (numbers.length < 2 && !isPart) return null;
  const typedCurrency = draft.typedCurrency ?? (await currencyOfSum(typedAmount, numbers, accountLabel, turn));
  const paid = `${typedCurrency.toUpperCase()} ${typedAmount}`;
  const day = readReplyDate(words) ? '' : `, tarehe ${paymentDate}`;
  // The sum told earlier goes in front, so that the reply reads as a full order: "USD 4000,
  // HC-0278 2,600, iliyobaki HC-0339". The draft's date is added only where the reply has none.
  const whole = await withAccountOf(open, { ...turn, words: `${paid}, ${words}${day}` });
  const orders = await invoicesOfTotal(whole, await partyNames(turn), () => unpaidInvoicesFor(turn));
  // The draft that is being answered must not be open here, or payTogether would count it as one
  // more payment.
  const alone = { ...turn, session: besideDrafts(session).session };
  const summedUp = orders && (await payTogether(orders, alone, stages));
  // Where no division is found, the question goes on with the sum and its currency kept. A reply
  // about some of the invoices leaves the list whole, while other numbers replace it.
  const asked = { ...draft, typedCurrency, among: isPart ? among : numbers };
  return summedUp ?? invoicePayment.goOn(asked, createTurn('', session, turn.options));
}

/** "HC-0278, HC-0339 zimelipwa kwa pamoja 4,000", which isn't what they owe: nothing is booked until it is said what each got. */
export async function askWhatEachGot(turn: Turn): Promise<AssistantTurnResult | null> {
  const { session, options } = turn;
  const words = asMeant(await withNumbersAsWritten(turn.words, () => unpaidInvoicesFor(turn)));
  const among = invoiceRefsIn(words).filter((number) => /[a-z]/i.test(number));
  if (among.length < 2 || hasClosableDraft(session) || hasQuestionWord(words)) return null;
  // The invoice numbers are taken out before amounts are read, so that their digits can't count as
  // money.
  const rest = among.reduce((left, number) => left.replace(number, ' ; '), words);
  const [amount, another] = readNamedAmounts(rest).filter(({ isDoubtful }) => !isDoubtful);
  const isPaid = paysInvoices(words) || tellsIncome(words);
  const isRefused = moneyRefusal(turn, ['invoices'], PAYMENT_TEXTS) !== null;
  const { value, currency = null } = amount ?? {};
  // A missing currency is allowed and worked out later; one other than dollars or shillings ends
  // it here, as does a second amount.
  if (!value || another || !isPaid || isRefused || !['USD', 'TZS', null].includes(currency)) return null;
  const names = await partyNames(turn);
  const unpaid = await unpaidInvoicesFor(turn);
  // A sum that can be divided needs no question, so null leaves it to the caller.
  if (await invoicesOfTotal(words, names, async () => unpaid)) return null;
  const named = unpaid.filter((invoice) => among.includes(readInvoiceNumber(invoice)));
  // One number without an unpaid invoice stops the whole request, and the message names each such
  // number.
  const paidBefore = among.filter((number) => !named.some((invoice) => readInvoiceNumber(invoice) === number));
  if (paidBefore.length > 0) {
    return { message: `Sijarekodi kitu: ${paidBefore.join(', ')} haina salio la kulipa, au haipo.`, session };
  }
  const account = piecesIn(rest, names).find(({ party }) => party?.sorts.join() === 'account')?.party?.name;
  const draft: InvoicePaymentDraft = {
    among,
    typedAmount: value,
    typedCurrency: currency ? (currency === 'USD' ? 'usd' : 'tzs') : await currencyOfSum(value, among, account, turn),
    ...(account && { paymentType: 'bank', accountLabel: account }),
    paymentDate: readReplyDate(rest) ?? businessDay(),
  };
  return invoicePayment.goOn(draft, createTurn('', session, options));
}
