import type { SendOnce } from '@/assistant/money/booking/postOnce';
import { accountNames } from '@/assistant/money/names/accounts';
import { askForRealDay, DAY_WORDS } from '@/assistant/reading/amounts-days/readReplyDate';
import { WHOLE_BALANCE } from '@/assistant/reading/amounts-days/wholeBalance';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { isUnclearWriteError } from '@/core/http/unclearWrite';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { formatMoneyWhole, formatMoneyWithCents } from '@/core/money/moneyText';
import { readInvoiceRowCurrency, readInvoiceRowTotal } from '@/records/invoices/invoiceBalance';
import { readInvoiceDate, readInvoiceNumber, readInvoiceParty } from '@/records/invoices/invoiceParties';
import { bookInvoicePayment, readInvoice } from '@/records/invoices/payments/bookInvoicePayment';
import { normalizeAssistantText } from '@/records/matching/assistantText';
import { parseMoneyDigitsOnly } from '@/records/rowAmounts';
import { normalizeBankAccountListCurrency } from '@/records/treasury/accountCurrency';
import { atStart } from '../../language/phrases';
import { asksForRecords } from '../../language/questionTests';
import { loadBanks } from '../../lists/moneyLists';
import { neededList } from '../../lists/neededList';
import { loadSuppliersForAssistant, supplierSearchHintFromLabel } from '../../lists/supplierLists';
import { customerIn, readMessage } from '../../requests/readMessage';
import { oncePerMessage } from '../../turn/oncePerMessage';
import { type AssistantTurnResult, createTurn, says, type Turn } from '../../turn/turn';
import { startsBatchPayment } from '../batch-payment/batchRequest';
import { type MoneyConversation, moneyConversation } from '../moneyConversation';
import type { MoneyKind, Receipt } from '../moneyKind';
import { applyTzsVatToInvoicePaymentDraft, formatTzsVatRuleShort, LONGEST_DESCRIPTION } from './bankVat';
import { whatEachGot } from './customerPayment';
import { tellNotReceived } from './notReceived';
import { paidAlike } from './paidAlike';
import {
  applySlipHintsToInvoicePayment,
  draftMissingField,
  formatInvoicePaymentIntro,
  formatInvoicePaymentSummary,
  type InvoicePaymentDraft,
  mergeInvoicePaymentDraftFromText,
  paidText,
  promptForMissing,
  readPaymentDraft,
  startInvoicePaymentDraft,
} from './paymentDraft';
import { customerPaymentOrder, invoicePaymentOrder } from './paymentOrder';
import { currencyPaid, paidInvoiceId, resolveInvoicePaymentDraft } from './paymentResolution';
import { isInvoicePaymentStart, PAYMENT_PHRASES } from './paymentWords';
import { rateApart, tellRateSaid } from './rateSaid';
import { calledAnother, saysOnlyWhatIsShown } from './saidAgain';
import { invoicesWrittenAs, withNumbersAsWritten } from './typedNumbers';
import { owesAnything, unpaidInvoicesFor } from './unpaidInvoices';

type Draft = InvoicePaymentDraft;

export const CONFIRM = 'Thibitisha? Jibu ndio / yes kurekodi malipo (simu: Face ID / alama ya kidole), au ghairi.';
const ORDERS = atStart('lipa, pay, rekodi, record, fanya, andika, post, nataka');
export const AFTER_SUCCESS = ['Kuna invoice ngapi hazijalipwa?', 'Fungua invoice hazijalipwa'];

export const PAYMENT_TEXTS = {
  signIn: 'Tafadhali ingia tena ili kurekodi malipo.',
  refusal: 'Akaunti yako haina ruhusa ya kurekodi malipo ya invoice.',
  cancelled: 'Malipo yameghairiwa.',
  failed: 'Imeshindikana kurekodi malipo.',
  tellsDeviceCheck: true,
} as const;

/** "Ripoti ya malipo ya invoice" pays nothing. */
function startsPayment(turn: Turn): boolean {
  const isStart = [turn.text, turn.words].some(isInvoicePaymentStart);
  return isStart && !startsBatchPayment(turn) && (says(turn, ORDERS) || !asksForRecords(turn));
}

const kind: MoneyKind<Draft> = {
  slot: 'invoicePaymentDraft',
  action: 'invoice_payment',
  modules: ['invoices'],
  texts: PAYMENT_TEXTS,
  changeWords: [
    ...['kiasi', 'amount', 'tarehe', 'date', 'maelezo', 'note', 'kutoka', 'from'],
    ...['benk', 'bank', 'akaunti', 'account', 'supplier', 'invoice', 'ankara', 'namba'],
  ],
  loneWords: [...WHOLE_BALANCE, ...DAY_WORDS],
  verbs: 'lip-, poke-, pay, received?',
  frames: [invoicePaymentOrder, customerPaymentOrder],
  vocabulary: `${PAYMENT_PHRASES}, cheki, hundi, cheque, slip, mteja, customer, payment received, imepokelewa, tumepokea, has, have, been, paid, our, wamemalizia, amemalizia, wamemaliza, amemaliza, waliweka, wameweka, ameweka, aliweka, waliingiza, wameingiza, ameingiza, imeingia`,
  read: readPaymentDraft,
  starts: startsPayment,
  start: ({ text, words }) => startInvoicePaymentDraft(text, words),
  merge: (draft, { text, words }) => mergeInvoicePaymentDraftFromText(draft, text, words),
  takeSlip: applySlipHintsToInvoicePayment,
  async resolve(draft, turn) {
    const token = turn.options.token ?? '';
    const hasSource = draft.accountId || draft.supplierId;
    const search = supplierSearchHintFromLabel(draft.supplierLabel);
    const [invoices, suppliers, accounts] = await Promise.all([
      unpaidInvoicesFor(turn),
      hasSource ? [] : neededList('suppliers', loadSuppliersForAssistant(token, search)),
      hasSource ? [] : neededList('akaunti za benk', loadBanks(token)),
    ]);
    const resolved = resolveInvoicePaymentDraft(draft, invoices, suppliers, accounts);
    const invoice = invoices.find((row) => paidInvoiceId(row) === resolved.draft.invoiceId);
    const doubt = invoice ? await isOfAnother(invoice, turn) : await isPaidAlready(resolved.draft, turn);
    const { draft: net, notes, unsure } = await asBooked(resolved.draft, invoice, token);
    const currency = currencyPaid(net);
    const customer = net.invoiceQuery ? undefined : customerIn(await readMessage(turn));
    const ofCustomer = invoices.filter((row) => customer && readInvoiceParty(row) === customer).map(readInvoiceNumber);
    const isSourceAsked = resolved.errors.length === 0 && draftMissingField(net) === 'source';
    return {
      draft: net,
      errors: doubt ? [doubt] : resolved.errors,
      names: isSourceAsked
        ? accountNames(accounts).filter((name) => name.endsWith(currency))
        : [...resolved.names, ...ofCustomer],
      notes,
      unsure,
    };
  },
  missing: draftMissingField,
  prompt(field, { draft }, isFirst) {
    if (field === 'date') return askForRealDay(draft.paymentDate);
    if (field === 'invoice' && draft.among) {
      return whatEachGot(formatMoneyWithCents(draft.typedAmount ?? 0, currencyPaid(draft)), draft.among);
    }
    const question = promptForMissing(field);
    // Whoever only wanted to know reads what is owed.
    if (isFirst && field === 'source' && draft.invoiceLabel) return `Invoice: ${draft.invoiceLabel}\n\n${question}`;
    return isFirst && field === 'invoice' ? `${formatInvoicePaymentIntro()}\n\n${question}` : question;
  },
  summary: ({ draft, notes }) => [formatInvoicePaymentSummary(draft), ...notes, CONFIRM].join('\n\n'),
  async owed({ invoiceId, amountUsd }, turn) {
    const invoice = (await unpaidInvoicesFor(turn)).find((each) => paidInvoiceId(each) === invoiceId);
    const [amount, currency] = amountUsd ? [invoice?.unpaid_amount_usd, 'USD'] : [invoice?.unpaid_amount, 'TZS'];
    if (!invoice) return null;
    const total = `jumla ${readInvoiceRowCurrency(invoice).toUpperCase()} ${readInvoiceRowTotal(invoice)}`;
    const facts = [readInvoiceParty(invoice), readInvoiceDate(invoice).slice(0, 10), total];
    return { name: readInvoiceNumber(invoice), facts, amount: parseMoneyDigitsOnly(amount), currency };
  },
  deviceCheck: () => 'invoice_payment',
  post: executeInvoicePayment,
};

/** The payment as the books will have it, and what is to be said of that. */
export async function asBooked(draft: Draft, invoice: JsonRecord | undefined, token: string) {
  const { draft: net, vatNote } = applyTzsVatToInvoicePaymentDraft(withoutPayer(draft, invoice), invoice);
  const isInShillings = invoice && readInvoiceRowCurrency(invoice) === 'tzs';
  const rule = net.paymentType === 'bank' && isInShillings ? formatTzsVatRuleShort() : '';
  const unsure = await intoOtherMoney(net, token);
  const alike = invoice ? await paidAlike(invoice, fieldsOf(net), token) : '';
  const notes = [
    alike,
    invoice ? moreThanOwed(net, invoice) || slightlyLess(net, invoice) : '',
    unsure,
    vatNote ?? rule,
  ];
  return { draft: net, notes: notes.filter(Boolean), unsure };
}

/** A hundredth of it may be what a bank has kept; whoever pays in parts leaves more. */
const MOST_KEPT = 0.02;

/** "Sent 6,800, credited 6,775": what is missing stays owed, and nobody sees it beside large sums. */
function slightlyLess({ amount = 0, amountUsd = 0 }: Draft, invoice: JsonRecord): string {
  const [owed, paid, currency] = amountUsd
    ? [Number(invoice.unpaid_amount_usd) || 0, amountUsd, 'USD']
    : [parseMoneyDigitsOnly(invoice.unpaid_amount), amount, 'TZS'];
  const left = owed - paid;
  return left > 1 && left < owed * MOST_KEPT ? `Angalia: ${formatMoneyWhole(left, currency)} itabaki inadaiwa.` : '';
}

function moreThanOwed({ amount = 0 }: Draft, invoice: JsonRecord): string {
  const owed = parseMoneyDigitsOnly(invoice.unpaid_amount);
  return amount > owed && owed > 0 ? `Angalia: invoice hii inadaiwa ${formatMoneyWhole(owed)} tu.` : '';
}

/** Dollars may be paid in as shillings, but never without a word. */
async function intoOtherMoney(draft: Draft, token: string): Promise<string> {
  const { accountId, accountLabel } = draft;
  const accounts = accountId ? await loadBanks(token).catch(() => []) : [];
  const account = accounts.find(({ id }) => fieldText(id) === accountId);
  const [paid, own] = [currencyPaid(draft), account && normalizeBankAccountListCurrency(account)];
  return own && own !== paid
    ? `Angalia: malipo ya invoice hii ni ya ${paid}, na ${accountLabel} ni akaunti ya ${own}.`
    : '';
}

const allInvoicesFor = oncePerMessage(async ({ options }) =>
  normalizeApiListResponse(await fetchAuthedResource('/invoices', options.token ?? '')),
);

/** "Lipa HC-0065": only invoices that owe something can be paid. */
async function isPaidAlready({ invoiceQuery = '' }: Draft, turn: Turn): Promise<string | null> {
  const invoices = invoiceQuery ? await allInvoicesFor(turn).catch(() => []) : [];
  const [paid, another] = invoicesWrittenAs(invoices, invoiceQuery).filter((row) => !owesAnything(row));
  return paid && !another
    ? `Invoice "${invoiceQuery}" (${readInvoiceParty(paid)}) imeshalipwa yote: haina salio la kulipa.`
    : null;
}

/** "Kopa Ridge" says no more than the invoice does. */
function withoutPayer(draft: Draft, invoice: JsonRecord | undefined): Draft {
  const payer = normalizeAssistantText(draft.note ?? '').replace(/^(?:mteja|customer) /, '');
  const isKnown = payer !== '' && invoice && normalizeAssistantText(readInvoiceParty(invoice)).includes(payer);
  return isKnown ? { ...draft, note: undefined, description: undefined } : draft;
}

/** "Kopa Ridge wamelipa QT-0373", which is another customer's. */
export async function isOfAnother(invoice: JsonRecord, turn: Turn): Promise<string | null> {
  const customer = turn.words && customerIn(await readMessage(turn));
  const party = readInvoiceParty(invoice);
  if (!customer || !party || normalizeAssistantText(customer) === normalizeAssistantText(party)) return null;
  return `Invoice ${readInvoiceNumber(invoice)} ni ya ${party}, si ya ${customer}. Andika namba ya invoice sahihi, au ndio kama ni hiyo.`;
}

function fieldsOf(draft: Draft): JsonRecord {
  const {
    paymentType = 'supplier',
    accountId,
    supplierId,
    paymentDate,
    amount = 0,
    amountUsd = 0,
    netOfVat,
    description,
  } = draft;
  return {
    payment_type_id: paymentType,
    payment_date: paymentDate,
    amount_paid: Math.max(0, Math.round(amount)),
    amount_paid_usd: Math.max(0, Math.round(amountUsd)),
    ...(description && { description: description.slice(0, LONGEST_DESCRIPTION) }),
    ...(paymentType === 'bank' ? { account_id: accountId } : { supplier_id: supplierId }),
    ...(paymentType === 'bank' && netOfVat === amount && { include_vat_on_bank_deposit: true }),
  };
}

/** Null where somebody else has paid the invoice since the summary. `item` tells it from others of the same yes. */
export async function bookPayment(draft: Draft, token: string, sendOnce: SendOnce, item?: string) {
  const { invoiceId = '', invoiceNumber: invoiceName = '' } = draft;
  const title = `${invoiceName} · ${paidText(draft)}`;
  const write = async (form: string) => {
    const payment = { fields: fieldsOf(draft), file: null, form, invoiceName };
    const { amounts, isEarlier } = await bookInvoicePayment(token, invoiceId, payment);
    return { record: { amount: amounts.tzs, amountUsd: amounts.usd }, isEarlier };
  };
  return sendOnce.book(title, write, item).catch((error: unknown) => paidMeanwhile(token, invoiceId, error));
}

async function executeInvoicePayment(draft: Draft, { options }: Turn, sendOnce: SendOnce): Promise<Receipt<Draft>> {
  const token = options.token ?? '';
  const booked = await bookPayment(draft, token, sendOnce);
  if (!booked) return { message: `Invoice ${draft.invoiceNumber} imeshalipwa tayari: hakuna kilichorekodiwa sasa.` };
  const { record, isEarlier } = booked;
  if (isEarlier) return tellEarlier(token, draft, record);
  // The balance was that before the payment.
  const [invoiceLabel] = draft.invoiceLabel?.split(' · salio ') ?? [];
  const summary = formatInvoicePaymentSummary({ ...draft, invoiceLabel });
  return {
    message: ['Malipo yamerekodiwa kwa mafanikio.', summary, 'Fungua Menu → Invoices kuona historia ya malipo.'].join(
      '\n\n',
    ),
    suggestions: AFTER_SUCCESS,
  };
}

/** A refused payment of an invoice that somebody else has paid since the summary is none; other failures stay. */
async function paidMeanwhile(token: string, invoiceId: string, error: unknown): Promise<null> {
  const invoice = isUnclearWriteError(error) ? null : await readInvoice(token, invoiceId).catch(() => null);
  if (!invoice || owesAnything(invoice)) throw error;
  return null;
}

/** The books hold an earlier payment of this invoice in place of this one: what is left may still be paid. */
async function tellEarlier(token: string, draft: Draft, held: JsonRecord): Promise<Receipt<Draft>> {
  const paid = paidText({ amount: Number(held.amount), amountUsd: Number(held.amountUsd) });
  const message = `Invoice: ${draft.invoiceNumber}\nKiasi: ${paid}`;
  const invoice = await readInvoice(token, draft.invoiceId ?? '').catch(() => null);
  if (!invoice) return { message, isEarlier: true };
  if (!owesAnything(invoice)) {
    const settled = 'Malipo uliyotuma awali yamerekodiwa, na invoice haina salio tena. Hakuna kingine kilichorekodiwa.';
    return { message: `${settled}\n\n${message}`, suggestions: AFTER_SUCCESS };
  }
  const { draft: rest } = resolveInvoicePaymentDraft(draft, [invoice], [], []);
  return { message, rest, isEarlier: true };
}

const talk = moneyConversation(kind);

/** "Sorry ni HC-344": the number as the invoice has it. */
export async function withNumbers(turn: Turn): Promise<Turn> {
  const { invoicePaymentDraft, batchInvoicePayDraft } = turn.session;
  if (!invoicePaymentDraft && !batchInvoicePayDraft) return turn;
  const words = await withNumbersAsWritten(turn.words, () => unpaidInvoicesFor(turn));
  return words === turn.words ? turn : { ...turn, words, text: words };
}

const SAYS_PAID = /^(?:(?:[aw]a?(?:me|li)(?:sha)?lipa|(?:has |have )?paid|invoice|ankara|yao|yake|their|ya|\W)\s*)+$/i;

/** "Twiga wamelipa invoice yao", below the summary of just that: it stands there already. */
async function tellSamePayment(turn: Turn): Promise<AssistantTurnResult | null> {
  const { words, session, options } = turn;
  const party = talk.openIn(session)?.invoiceLabel?.split(' · ')[1];
  if (!party || customerIn(await readMessage(turn)) !== party) return null;
  const named = normalizeAssistantText(party).split(' ');
  const rest = words.split(' ').filter((word) => !named.includes(normalizeAssistantText(word)));
  return SAYS_PAID.test(rest.join(' ')) ? talk.answer(createTurn('', session, options)) : null;
}

/** "Tumia 2,500", also beside the account, below shillings that pay an invoice in dollars */
async function hearRate({ words, session, options }: Turn): Promise<AssistantTurnResult | null> {
  const draft = talk.openIn(session);
  const said = draft && rateApart(words, draft);
  if (!said) return null;
  const { rate, rest } = said;
  const invoicePaymentDraft = { ...session.invoicePaymentDraft, rate };
  const shown = await talk.answer(createTurn(rest, { ...session, invoicePaymentDraft }, options));
  return shown && { ...shown, message: `${tellRateSaid(rate)}\n\n${shown.message}` };
}

/** What only says the payment again brings its summary, and the next yes books it. Which other one is meant is asked. */
async function hearOfShown({ words, session, options }: Turn): Promise<AssistantTurnResult | null> {
  const draft = talk.openIn(session);
  if (!draft?.invoiceId || !session.invoicePaymentDraft?.awaitingConfirmation) return null;
  const said = saysOnlyWhatIsShown(words, draft) ? '' : calledAnother(words);
  return said === null ? null : talk.answer(createTurn(said, session, options));
}

export const invoicePayment: MoneyConversation<Draft> = {
  ...talk,
  answer: async (turn) =>
    (await tellNotReceived(turn, talk)) ??
    (await hearRate(turn)) ??
    (await hearOfShown(turn)) ??
    talk.answer(await withNumbers(turn)),
  takes: async (turn) =>
    (await tellNotReceived(turn, talk)) ??
    (await hearRate(turn)) ??
    (await hearOfShown(turn)) ??
    (await tellSamePayment(turn)) ??
    (await talk.takes?.(await withNumbers(turn))) ??
    null,
};
