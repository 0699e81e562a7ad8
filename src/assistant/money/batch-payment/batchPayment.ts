import { moneyRefusal } from '@/assistant/money/booking/moneyRights';
import { payEach } from '@/assistant/money/booking/payEach';
import type { SendOnce } from '@/assistant/money/booking/postOnce';
import { knownNames } from '@/assistant/money/names/knownNames';
import { askForRealDay, DAY_WORDS, readReplyDate, withoutDays } from '@/assistant/reading/amounts-days/readReplyDate';
import { invoiceRefsIn } from '@/assistant/reading/names/readInvoiceReference';
import { type LeftWords, leftOver, turnsRound } from '@/assistant/reading/words-left/wordAccount';
import { withOthersNamed, withPlacesNamed } from '@/assistant/reading/yes-no/chosenPlace';
import { parseApiError } from '@/core/http/errorSentences';
import { isSameData } from '@/core/json/isSameData';
import { isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { businessDay } from '@/core/time/businessTime';
import { readInvoiceRowCurrency } from '@/records/invoices/invoiceBalance';
import { readInvoiceParty } from '@/records/invoices/invoiceParties';
import { type AccountCurrency, accountCurrencyOf } from '@/records/treasury/accountCurrency';
import { loadBanks } from '../../lists/moneyLists';
import { neededList } from '../../lists/neededList';
import { loadSuppliersForAssistant, supplierSearchHintFromLabel } from '../../lists/supplierLists';
import type { AssistantTurnResult, Turn } from '../../turn/turn';
import {
  AFTER_SUCCESS,
  asBooked,
  bookPayment,
  CONFIRM,
  invoicePayment,
  isOfAnother,
  PAYMENT_TEXTS,
  withNumbers,
} from '../invoice-payment/invoicePayment';
import { mergeInvoicePaymentDraftFromText, promptForMissing } from '../invoice-payment/paymentDraft';
import { invoicePaymentOrder } from '../invoice-payment/paymentOrder';
import { paidInvoiceId, resolveInvoicePaymentDraft } from '../invoice-payment/paymentResolution';
import { PAYMENT_PHRASES } from '../invoice-payment/paymentWords';
import { invoicesWrittenAs } from '../invoice-payment/typedNumbers';
import { unpaidInvoicesFor } from '../invoice-payment/unpaidInvoices';
import { type MoneyConversation, moneyConversation } from '../moneyConversation';
import type { MoneyKind, Receipt } from '../moneyKind';
import { readOrderInPieces } from '../order-frame/readOrder';
import { paragraphs } from '../talk/moneyTexts';
import { type AccountOf, accountsByInvoice } from './accountsNamedIn';
import {
  type BatchPaymentDraft,
  formatBatchPayment,
  missingOfBatch,
  type PaymentSource,
  paymentLine,
  paymentsOf,
  readBatchPayment,
  type SourceOf,
  sourceIn,
  withPayments,
} from './batchDraft';
import { batchLabel, filterInvoicesForBatch, noneFound } from './batchInvoices';
import { type BatchPayRequest, parseBatchInvoicePayRequest, startsBatchPayment } from './batchRequest';
import { withNumbersOfCalled } from './calledInShort';
import { changesInvoices, saidOfInvoices, sayingOnly, withoutTotal } from './saidOfInvoices';
import { withSourceApart } from './sourceAtEnd';

type Draft = BatchPaymentDraft;

const THEY_PAID = /\b(?:wamelipa|amelipa|paid)\b/i;
const SAYS_SUPPLIER = /(?<!\p{L})(?:kutoka|toka|from|kwa)\s+supplier\s+\p{L}/iu;
const WHOSE_INVOICES = 'Ni invoice za mteja gani? Taja jina lake, mfano "lipa invoice zote za …".';
const changesOf = ([first]: Draft['payments']) =>
  `Kubadilisha: "toa ${first?.invoiceNumber}" · "${first?.invoiceNumber} iwe 500000" · "kutoka …" · "tarehe …".`;

const kind: MoneyKind<Draft> = {
  slot: 'batchInvoicePayDraft',
  action: 'invoice_payment',
  modules: ['invoices'],
  texts: PAYMENT_TEXTS,
  changeWords: [
    ...['tarehe', 'date', 'maelezo', 'note', 'kutoka', 'from', 'benk', 'bank', 'akaunti', 'account', 'supplier'],
    ...['toa', 'ondoa', 'ongeza', 'add', 'remove'].map((verb) => `${verb} invoice`),
  ],
  loneWords: DAY_WORDS,
  verbs: 'lip-, poke-, pay, received?',
  frames: [
    {
      ...invoicePaymentOrder,
      reply(said) {
        const { paymentType, accountId, accountLabel, supplierId, supplierLabel, paymentDate, note } =
          invoicePaymentOrder.reply?.(said) ?? { paymentDate: businessDay() };
        const source = { paymentType, accountId, accountLabel, supplierId, supplierLabel };
        return { payments: [], ...source, paymentDate, note, ...(said.parties.source && { sourceOf: {} }) };
      },
      draft: () => null,
    },
  ],
  vocabulary: `${PAYMENT_PHRASES}, mteja, customer, zote, yote, mbili, tatu, all, both, full, jumla, total, benk, bank`,
  besides: withoutTotal,
  read: readBatchPayment,
  starts: startsBatchPayment,
  start: ({ words }) => ({ payments: [], paymentDate: readReplyDate(words) ?? businessDay() }),
  merge(draft, { text, words }) {
    const { paymentDate, note, payments } = draft;
    const alone = { ...sourceIn(draft), paymentDate, note, invoiceId: payments[0]?.invoiceId };
    const merged = mergeInvoicePaymentDraftFromText(alone, text, words);
    const source = sourceIn(merged);
    const sourceOf = isSameData(source, sourceIn(draft)) ? draft.sourceOf : undefined;
    return { ...draft, ...source, sourceOf, paymentDate: merged.paymentDate, note: merged.note };
  },
  adjusts: changesInvoices,
  own: saidOfInvoices,
  joins: (_, { words }) => invoiceRefsIn(words).length > 0,
  async resolve(draft, turn) {
    const token = turn.options.token ?? '';
    const payments = paymentsOf(draft);
    const label = payments.find(({ supplierId, supplierLabel }) => !supplierId && supplierLabel)?.supplierLabel;
    const [invoices, suppliers, accounts] = await Promise.all([
      unpaidInvoicesFor(turn),
      neededList('suppliers', loadSuppliersForAssistant(token, supplierSearchHintFromLabel(label))),
      neededList('akaunti za benk', loadBanks(token)),
    ]);
    const invoiceOf = (id: string | undefined) => invoices.find((row) => paidInvoiceId(row) === id);
    const [owed, paid] = [true, false].map((isOwed) =>
      payments.filter(({ invoiceId }) => (invoiceOf(invoiceId) !== undefined) === isOwed),
    );
    const each = await Promise.all(
      (owed ?? []).map(async (payment) => {
        const { draft: named, errors, names } = resolveInvoicePaymentDraft(payment, invoices, suppliers, accounts);
        const invoice = invoiceOf(named.invoiceId);
        const doubt = invoice && (await isOfAnother(invoice, turn));
        return { ...(await asBooked(named, invoice, token)), errors: doubt ? [doubt] : errors, names };
      }),
    );
    const once = (texts: readonly string[]) => [...new Set(texts)];
    const numbers = paid?.map(({ invoiceNumber }) => invoiceNumber).join(', ');
    const skipped = numbers ? `Zimerukwa, zimeshalipwa tayari: ${numbers}.` : '';
    return {
      draft: withPayments(
        draft,
        each.map((one) => one.draft),
      ),
      errors: once([...(each.length === 0 ? [skipped] : []), ...each.flatMap(({ errors }) => errors)]),
      names: once(each.flatMap(({ names }) => names)),
      notes: [skipped, ...notesOf(each)].filter(Boolean),
      unsure: notesOf(each.map(({ draft: one, unsure }) => ({ draft: one, notes: unsure ? [unsure] : [] }))).join('\n'),
    };
  },
  missing: missingOfBatch,
  prompt(field, { draft }) {
    if (field === 'date') return askForRealDay(draft.paymentDate);
    const listed = draft.payments.map((payment) => `• ${paymentLine(payment)}`).join('\n');
    return `${listed}\n\n${promptForMissing(field)}`;
  },
  summary: ({ draft, notes }) =>
    paragraphs(
      formatBatchPayment(draft),
      ...notes,
      CONFIRM,
      draft.payments.length > 1 ? changesOf(draft.payments) : '',
    ),
  isBeside: () => true,
  deviceCheck: () => 'invoice_payment',
  post: payAll,
};

/** What is to be said of several is said once, with their numbers. */
function notesOf(each: readonly { readonly draft: Draft['payments'][number]; readonly notes: readonly string[] }[]) {
  return [...new Set(each.flatMap(({ notes }) => notes))].map((note) => {
    const numbers = each.flatMap(({ draft, notes }) => (notes.includes(note) ? (draft.invoiceNumber ?? '') : []));
    const isOfAll = numbers.length === each.length || note.includes('invoice hii');
    return isOfAll ? note.replace('invoice hii', `invoice ${numbers.join(', ')}`) : `${numbers.join(', ')}: ${note}`;
  });
}

async function payAll(draft: Draft, { options }: Turn, sendOnce: SendOnce): Promise<Receipt<Draft>> {
  const { paid, refused, told } = await payEach(paymentsOf(draft), {
    pay: (payment) => bookPayment(payment, options.token ?? '', sendOnce, payment.invoiceId),
    nameOf: ({ invoiceNumber = '' }) => invoiceNumber,
    failed: PAYMENT_TEXTS.failed,
  });
  // What was owed is that no more.
  const payments = paid.map((payment) => ({ ...payment, invoiceLabel: payment.invoiceLabel?.split(' · salio ')[0] }));
  const success =
    paid.length > 0 ? ['Malipo yamerekodiwa kwa mafanikio.', formatBatchPayment({ ...draft, payments })] : [];
  const message = paragraphs(...success, told);
  if (refused.length === 0) return { message, suggestions: AFTER_SUCCESS };
  const rest = { ...draft, payments: refused };
  const summary = kind.summary({ draft: rest, errors: [], names: [], notes: [] });
  return { message: paragraphs(message, 'Zilizobaki:', summary), rest };
}

const talk = moneyConversation(kind);

interface Ordered {
  readonly draft: Draft;
  /** Of invoices that are called by their numbers, what else is said of them: "HL-0321 nusu tu". */
  readonly left?: readonly LeftWords[];
  /** Said where there are more of them. */
  readonly cut: string;
}

/** What a message asks to be paid; a text where there is nothing to pay, or nobody knows whose it is. */
async function ordered(turn: Turn): Promise<Ordered | string> {
  const { words, text, options } = turn;
  const read = parseBatchInvoicePayRequest(words) ?? parseBatchInvoicePayRequest(text) ?? {};
  const named = read.numbers || !(read.customerQuery || read.supplierQuery) ? await namedIn(turn, read.numbers) : {};
  const { accountOf, accounts, customer } = named;
  // "Kutoka supplier QIM" is no account of that name.
  const account = SAYS_SUPPLIER.test(words) ? undefined : named.account;
  const hasSource = Boolean(account || accountOf || accounts);
  const asked = {
    ...read,
    ...(hasSource && { sourceQuery: account && `benk ${account}` }),
    ...(customer && !read.numbers && { customerQuery: customer }),
  };
  // "Jana wamelipa invoice zote" is never of all customers.
  const isOfNobody = !(asked.numbers || asked.customerQuery || asked.supplierQuery);
  if (isOfNobody && THEY_PAID.test(words)) return WHOSE_INVOICES;
  const unpaid = await unpaidInvoicesFor(turn);
  const request = asked.sourceQuery || hasSource ? asked : await nameSourceOf(asked, options.token ?? '', unpaid);
  // "Za QIM" may name a company on the invoices, and no customer.
  const ofCompany = { ...request, customerQuery: undefined, supplierQuery: request.customerQuery };
  const ofCustomer = filterInvoicesForBatch(unpaid, request);
  const isOfCustomer = ofCustomer.all > 0 || !request.customerQuery;
  const { invoices, all } = isOfCustomer ? ofCustomer : filterInvoicesForBatch(unpaid, ofCompany);
  if (invoices.length === 0) return noneFound(request);
  const placeOf = (invoice: JsonRecord) =>
    request.numbers?.findIndex((number) => invoicesWrittenAs([invoice], number).length > 0) ?? 0;
  const inOrder = invoices.toSorted((a, b) => placeOf(a) - placeOf(b));
  const paymentDate = readReplyDate(words) ?? businessDay();
  const sourceOf: SourceOf = Object.fromEntries(
    inOrder.flatMap((invoice) => {
      const number = batchLabel(invoice);
      const accountLabel = accountOf?.[number.toLowerCase()] ?? accounts?.[currencyOf(invoice)];
      return accountLabel ? [[number, { paymentType: 'bank' as const, accountLabel }]] : [];
    }),
  );
  const payments = inOrder.map((invoice) => {
    const number = batchLabel(invoice);
    return { invoiceId: paidInvoiceId(invoice), invoiceQuery: number, invoiceNumber: number, paymentDate };
  });
  return {
    draft: { ...askedSource(request.sourceQuery, SAYS_SUPPLIER.test(words)), payments, sourceOf, paymentDate },
    ...(request.numbers && { left: await leftOf(turn, { named, parties: inOrder.map(readInvoiceParty) }) }),
    cut: all > invoices.length ? `Hizi ni ${invoices.length} za kwanza kati ya ${all}.` : '',
  };
}

async function leftOf(turn: Turn, result: JsonRecord): Promise<readonly LeftWords[]> {
  const names = await knownNames(turn);
  const rest = invoiceRefsIn(turn.words).reduce((words, number) => words.replace(number, ' '), turn.words);
  const left = leftOver(withoutDays(rest), { result, vocabulary: kind.vocabulary ?? '', names });
  return left.filter(({ text }) => turnsRound(text) || /\d/.test(text));
}

const currencyOf = (invoice: JsonRecord): AccountCurrency =>
  readInvoiceRowCurrency(invoice) === 'usd' ? 'USD' : 'TZS';

/** "NMB" alone may also be a supplier: then its name is looked up in both lists. */
function askedSource(query: string | undefined, isSupplier: boolean): PaymentSource {
  if (!query) return {};
  if (isSupplier) return { paymentType: 'supplier', supplierLabel: query };
  return /\b(?:bank|benki?|akaunti)\b/i.test(query)
    ? { paymentType: 'bank', accountLabel: query }
    : { supplierLabel: query };
}

async function begin(turn: Turn): Promise<AssistantTurnResult> {
  const { words, session } = turn;
  const refusal = moneyRefusal(turn, ['invoices'], PAYMENT_TEXTS);
  if (refusal) return { message: refusal, session };
  try {
    const order = await ordered(turn);
    if (typeof order === 'string') return { message: order, session };
    const { draft, cut, left } = order;
    // Whoever names the numbers may have mixed up whose they are.
    return sumUp(draft, left ? turn : { ...turn, words: '', text: '' }, { note: cut, left });
  } catch (error) {
    return { message: parseApiError(error, PAYMENT_TEXTS.failed), session, suggestions: [words] };
  }
}

async function sumUp(
  draft: Draft,
  turn: Turn,
  { note = '', left = [] }: { readonly note?: string; readonly left?: readonly LeftWords[] } = {},
): Promise<AssistantTurnResult> {
  const result = await talk.goOn(draft, turn, left);
  return asOne({ ...result, message: paragraphs(note, result.message) }, turn);
}

/** A single one that is left is a payment like any other, with all that may be said of that. */
async function asOne(result: AssistantTurnResult, turn: Turn): Promise<AssistantTurnResult> {
  const draft = talk.openIn(result.session);
  const [only, another] = draft ? paymentsOf(draft) : [];
  if (!only || another || result.session.batchInvoicePayDraft?.awaitingConfirmation !== true) return result;
  const { session } = await invoicePayment.goOn(only, { ...turn, words: '', text: '', session: result.session });
  return { ...result, session };
}

/** The last of them is what was paid last: "HL-0321 pia" goes on from there. */
function asLastPaid(result: AssistantTurnResult): AssistantTurnResult {
  const { ended } = result;
  if (ended?.slot !== talk.slot || !isJsonRecord(ended.draft)) return result;
  const draft = paymentsOf(readBatchPayment(ended.draft)).at(-1);
  return { ...result, ended: { ...ended, slot: invoicePayment.slot, draft } };
}

async function reply(turn: Turn, answer: (turn: Turn) => Promise<AssistantTurnResult | null>) {
  const typed = await withNumbers(turn);
  const { payments = [] } = talk.openIn(turn.session) ?? {};
  const numbers = payments.map(({ invoiceNumber }) => invoiceNumber);
  const named = withNumbersOfCalled(withPlacesNamed(typed.words, numbers), payments);
  const words = sayingOnly(withOthersNamed(named, numbers));
  const result = await answer(words === typed.words ? typed : { ...typed, words, text: words });
  return result && asLastPaid(await asOne(result, turn));
}

/** "Lipa HL-0370 na HL-0321 tu", of those that are summed up */
function isOfOpen({ words, session }: Turn): boolean {
  const draft = talk.openIn(session);
  return draft !== null && changesInvoices(draft, words);
}

/** Several invoices that one yes pays. An order in pieces is of one: `paidTogether` lays them together. */
export const batchPayment: MoneyConversation<Draft> & { readonly sumUp: typeof sumUp } = {
  ...talk,
  fitsOf: () => [],
  takes: (turn) => reply(turn, async (typed) => (await talk.takes?.(typed)) ?? null),
  answer: (turn) => (startsBatchPayment(turn) && !isOfOpen(turn) ? begin(turn) : reply(turn, talk.answer)),
  sumUp,
};

/** "Zilizolipwa NMB: HL-0372, HC-0361": wherever it stands, unless a supplier has the same name. */
async function namedIn(
  turn: Turn,
  numbers: readonly string[] = [],
): Promise<{
  readonly account?: string;
  readonly customer?: string;
  readonly accounts?: Readonly<Record<AccountCurrency, string>>;
  readonly accountOf?: AccountOf;
}> {
  const { words, pieces } = await readOrderInPieces(turn, turn.words);
  const only = (sort: 'account' | 'customer') => {
    const named = pieces.flatMap((piece) =>
      piece.is === 'name' && !piece.named.supplier ? (piece.named[sort] ?? []) : [],
    );
    const [record, another] = named.flatMap(({ doubt, records }) => (doubt < 1 ? records : []));
    return another ? undefined : record?.label;
  };
  // "QIM" alone may be several, and a supplier, too.
  const accounts = pieces.flatMap((piece) => {
    const [record, another] = (piece.is === 'name' && piece.named.account?.records) || [];
    return record && !another ? record : [];
  });
  const inCurrency = (currency: AccountCurrency) =>
    accounts.find(({ row }) => (accountCurrencyOf(row.currency) ?? 'TZS') === currency)?.label;
  const [shillings, dollars] = [inCurrency('TZS'), inCurrency('USD')];
  const isEach = accounts.length === 2 && shillings && dollars;
  const accountOf = accountsByInvoice({ words, pieces }, numbers);
  return {
    account: only('account'),
    customer: only('customer'),
    ...(accountOf && { accountOf }),
    ...(isEach && !accountOf && { accounts: { TZS: shillings, USD: dollars } }),
  };
}

async function nameSourceOf(
  request: BatchPayRequest,
  token: string,
  unpaid: readonly JsonRecord[],
): Promise<BatchPayRequest> {
  const [suppliers, accounts] = await Promise.all([
    neededList('suppliers', loadSuppliersForAssistant(token)),
    neededList('akaunti za benk', loadBanks(token)),
  ]);
  return withSourceApart(request, suppliers, accounts, unpaid);
}
