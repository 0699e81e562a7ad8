/*
 * Carries a request to pay many invoices through a preview and then through one payment at a time,
 * keeping its place in the session's `batchInvoicePayDraft`. `preview` finds the invoices and the
 * source, and `showBatch` either asks for a yes or, for invoices named by number, goes straight to
 * `prepareNext`. That hands the next unpaid invoice to `invoicePayment`; when its draft ends,
 * `goOnAfter` moves the position and calls `prepareNext` again until nothing is left.
 * `awaitingConfirmation` tells the waiting preview from the running series.
 */
import { parseApiError } from '@/core/http/errorSentences';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { businessDay } from '@/core/time/businessTime';
import { readInvoiceRowCurrency } from '@/records/invoices/invoiceBalance';
import { type AccountCurrency, accountCurrencyOf } from '@/records/treasury/accountCurrency';

import { loadBanks } from '../../lists/moneyLists';
import { neededList } from '../../lists/neededList';
import { loadSuppliersForAssistant } from '../../lists/supplierLists';
import { readAnswer } from '../../reading/readAnswer';
import { readReplyDate } from '../../reading/readReplyDate';
import type { Conversation } from '../../turn/conversation';
import { askToConfirm, openDraft } from '../../turn/draftSlots';
import type { AssistantSession } from '../../turn/session';
import type { AssistantTurnResult, EndedDraft, Turn } from '../../turn/turn';
import { invoicePayment, PAYMENT_TEXTS } from '../invoice-payment/invoicePayment';
import { type InvoicePaymentDraft, readPaymentDraft } from '../invoice-payment/paymentDraft';
import { paidInvoiceId } from '../invoice-payment/paymentResolution';
import { invoicesWrittenAs } from '../invoice-payment/typedNumbers';
import { unpaidInvoicesFor } from '../invoice-payment/unpaidInvoices';
import { moneyRefusal } from '../moneyRights';
import { readOrderInPieces } from '../order-frame/readOrder';
import { accountsByInvoice } from './accountsNamedIn';
import { batchLabel, filterInvoicesForBatch, formatBatchPayPreview } from './batchInvoices';
import { type BatchPayRequest, otherSourceIn, parseBatchInvoicePayRequest, startsBatchPayment } from './batchRequest';
import { withSourceApart } from './sourceAtEnd';

type PaymentSource = Pick<
  InvoicePaymentDraft,
  'paymentType' | 'accountId' | 'accountLabel' | 'supplierId' | 'supplierLabel'
>;

/** Invoices on their way to being paid, each after a yes of its own. The lists run in parallel. */
export type BatchInvoicePayDraft = {
  readonly invoiceIds: readonly string[];
  readonly invoiceLabels: readonly string[];
  readonly customerQuery?: string;
  /** As asked for; once the first payment is booked, the rest comes from where that came. */
  readonly source: PaymentSource;
  /** An account for shillings and one for dollars: "ya dola iende harbo dollars, ya shilingi operations". */
  readonly accounts?: Readonly<Partial<Record<AccountCurrency, string>>>;
  /** By the number of an invoice: "HL one into harbo dollars, QT one into QIM dollars". */
  readonly accountOf?: Readonly<Partial<Record<string, string>>>;
  /** Of the invoice in hand. */
  readonly position: number;
  /**
   * Counts payments booked in their turn, not invoices passed, so it can lag behind `position`
   * when some were skipped. While it is 0, the next payment still counts as the first of the
   * series.
   */
  readonly bookedCount: number;
  /** Somebody else had paid them meanwhile. */
  readonly skipped: readonly string[];
  /** As asked for; else each is of the day on which it is paid. */
  readonly paymentDate?: string;
  /**
   * True only while the preview waits for its yes. `prepareNext` sets it to false, and from then
   * on another source is no longer accepted here.
   */
  readonly awaitingConfirmation: boolean;
};

const ANSWERS = ['ndio', 'ghairi'];
const STILL_WAITS = 'Malipo ya pamoja bado yanasubiri: ndio kuanza, au ghairi.';
const THEY_PAID = /\b(?:wamelipa|amelipa|paid)\b/i;
const WHOSE_INVOICES = 'Ni invoice za mteja gani? Taja jina lake, mfano "lipa invoice zote za …".';
const AFTER_LAST = ['Kuna invoice ngapi hazijalipwa?', 'Fungua invoice hazijalipwa'];

function textsIn(stored: unknown): readonly string[] {
  return Array.isArray(stored) ? stored.map(fieldText) : [];
}

/**
 * Rebuilds the batch from stored JSON without trusting its shape: lists that aren't arrays become
 * empty, numbers that can't be read become 0, and blank texts become undefined.
 */
function batchIn({ batchInvoicePayDraft: stored }: AssistantSession): BatchInvoicePayDraft | null {
  if (!stored) return null;
  const source = readPaymentDraft(isJsonRecord(stored.source) ? stored.source : {});
  return {
    invoiceIds: textsIn(stored.invoiceIds),
    invoiceLabels: textsIn(stored.invoiceLabels),
    customerQuery: fieldText(stored.customerQuery) || undefined,
    source: sourceOf(source),
    accounts: accountsIn(stored.accounts),
    accountOf: isJsonRecord(stored.accountOf)
      ? Object.fromEntries(Object.entries(stored.accountOf).map(([number, label]) => [number, fieldText(label)]))
      : undefined,
    position: Number(stored.position) || 0,
    bookedCount: Number(stored.bookedCount) || 0,
    skipped: textsIn(stored.skipped),
    paymentDate: fieldText(stored.paymentDate) || undefined,
    awaitingConfirmation: stored.awaitingConfirmation === true,
  };
}

function accountsIn(stored: unknown): BatchInvoicePayDraft['accounts'] {
  if (!isJsonRecord(stored)) return undefined;
  return { TZS: fieldText(stored.TZS) || undefined, USD: fieldText(stored.USD) || undefined };
}

/**
 * Picks out the five source fields, so that nothing else of a whole payment draft, such as its
 * invoice or amount, is carried into the batch.
 */
function sourceOf({ paymentType, accountId, accountLabel, supplierId, supplierLabel }: PaymentSource): PaymentSource {
  return { paymentType, accountId, accountLabel, supplierId, supplierLabel };
}

/** "NMB" alone may also be a supplier: then its name is looked up in both lists. */
function askedSource(query: string | undefined): PaymentSource {
  // Without a query the source stays open. "benk NMB" becomes a bank account, while "NMB" sets
  // only a supplier label and leaves the payment type unset.
  if (!query) return {};
  return /\b(?:bank|benki?|akaunti)\b/i.test(query)
    ? { paymentType: 'bank', accountLabel: query }
    : { supplierLabel: query };
}

/** Of the invoice in hand: by its id, whatever resembles its number. */
export function invoicePaymentDraftFromBatch(batch: BatchInvoicePayDraft): InvoicePaymentDraft {
  // Without a date from the user, the business day is taken anew for each payment, so a batch that
  // runs past midnight doesn't keep the day it began on. `series` marks the draft as one of a
  // batch, which `goOnAfter` relies on.
  const { invoiceIds, invoiceLabels, source, position, bookedCount, paymentDate = businessDay() } = batch;
  return {
    invoiceId: invoiceIds[position],
    invoiceQuery: invoiceLabels[position],
    invoiceNumber: invoiceLabels[position],
    ...source,
    paymentDate,
    series: bookedCount === 0 ? 'first' : 'next',
  };
}

export function batchPaymentProgressLabel(batch: BatchInvoicePayDraft): string {
  const { invoiceIds, invoiceLabels, position, customerQuery } = batch;
  const customer = customerQuery ? ` · ${customerQuery}` : '';
  return `Malipo ${position + 1}/${invoiceIds.length}: ${invoiceLabels[position] || '—'}${customer}`;
}

async function preview(turn: Turn): Promise<AssistantTurnResult> {
  const { words, text, session, options } = turn;
  const refusal = moneyRefusal(turn, ['invoices'], PAYMENT_TEXTS);
  if (refusal) return { message: refusal, session };
  // The request is looked for in `words` first and in `text` only if that gives nothing. If
  // neither can be parsed, the empty request is filled from the names found below.
  const read = parseBatchInvoicePayRequest(words) ?? parseBatchInvoicePayRequest(text) ?? {};
  try {
    // Names are read from the pieces only where the parser found numbers, or neither a customer
    // nor a supplier. Otherwise its own reading stands.
    const { account, accounts, accountOf, customer } =
      read.numbers || !(read.customerQuery || read.supplierQuery) ? await namedIn(turn, read.numbers) : {};
    // Later spreads win. A single account becomes "benk …", which `askedSource` recognizes as a
    // bank account, while accounts by currency or by invoice clear the single source. Named
    // numbers keep a customer's name from narrowing the request.
    const asked = {
      ...read,
      ...(account && { sourceQuery: `benk ${account}` }),
      ...(accounts && { sourceQuery: undefined, accounts }),
      ...(accountOf && { sourceQuery: undefined, accountOf }),
      ...(customer && !read.numbers && { customerQuery: customer }),
    };
    // "Jana wamelipa invoice zote" is never of all customers.
    const isOfNobody = !(asked.numbers || asked.customerQuery || asked.supplierQuery);
    if (isOfNobody && THEY_PAID.test(words)) return { message: WHOSE_INVOICES, session };
    const unpaid = await unpaidInvoicesFor(turn);
    // The supplier and account lists are loaded only when no source is known yet.
    const request =
      asked.sourceQuery || accounts || accountOf ? asked : await nameSourceOf(asked, options.token ?? '', unpaid);
    const found = filterInvoicesForBatch(unpaid, request);
    if (found.all > 0 || !request.customerQuery) return showBatch(request, found, turn);
    // "Za QIM" may name a company on the invoices, and no customer.
    const ofCompany = { ...request, customerQuery: undefined, supplierQuery: request.customerQuery };
    // The second reading, as a company, is used only if it finds something. Otherwise the empty
    // result for the customer is shown, so the message repeats the name as the user meant it.
    const others = filterInvoicesForBatch(unpaid, ofCompany);
    return others.all > 0 ? showBatch(ofCompany, others, turn) : showBatch(request, found, turn);
  } catch (error) {
    // The user's own words are offered as a suggestion, so that a failed load can be tried again
    // with one tap.
    return { message: parseApiError(error, PAYMENT_TEXTS.failed), session, suggestions: [words] };
  }
}

/** "Zilizolipwa NMB: HL-0372, HC-0361": wherever it stands, unless a supplier has the same name. */
async function namedIn(
  turn: Turn,
  numbers: readonly string[] = [],
): Promise<
  Pick<BatchInvoicePayDraft, 'accounts' | 'accountOf'> & { readonly account?: string; readonly customer?: string }
> {
  const { words, pieces } = await readOrderInPieces(turn, turn.words);
  const only = (sort: 'account' | 'customer') => {
    const named = pieces.flatMap((piece) =>
      piece.is === 'name' && !piece.named.supplier ? (piece.named[sort] ?? []) : [],
    );
    // Two records give undefined, even if both come from different places in the message: a choice
    // between them would be a guess. Doubtful readings are dropped before counting.
    const [record, another] = named.flatMap(({ doubt, records }) => (doubt < 1 ? records : []));
    return another ? undefined : record?.label;
  };
  const accounts = pieces.flatMap((piece) => (piece.is === 'name' ? (piece.named.account?.records ?? []) : []));
  const inCurrency = (currency: AccountCurrency) =>
    accounts.find(({ row }) => (accountCurrencyOf(row.currency) ?? 'TZS') === currency)?.label;
  const [shillings, dollars] = [inCurrency('TZS'), inCurrency('USD')];
  // Takes exactly two accounts, one in each currency, where an account of unknown currency counts
  // as shillings. Two shilling accounts therefore give no division. A division by invoice goes
  // before this one.
  const isEach = accounts.length === 2 && shillings && dollars;
  const accountOf = accountsByInvoice({ words, pieces }, numbers);
  return {
    account: only('account'),
    customer: only('customer'),
    ...(accountOf && { accountOf }),
    ...(isEach && !accountOf && { accounts: { TZS: shillings, USD: dollars } }),
  };
}

function showBatch(
  request: BatchPayRequest & Pick<BatchInvoicePayDraft, 'accounts' | 'accountOf'>,
  { invoices, all }: ReturnType<typeof filterInvoicesForBatch>,
  turn: Turn,
): AssistantTurnResult | Promise<AssistantTurnResult> {
  const message = formatBatchPayPreview(invoices, request);
  if (invoices.length === 0) return { message, session: turn.session };
  const { words, session } = turn;
  // Puts invoices in the order in which their numbers were typed. Without numbers each gets place
  // 0, and as the sort is stable, the order of the list is kept.
  const placeOf = (invoice: JsonRecord) =>
    request.numbers?.findIndex((number) => invoicesWrittenAs([invoice], number).length > 0) ?? 0;
  const inOrder = invoices.toSorted((a, b) => placeOf(a) - placeOf(b));
  const batch: BatchInvoicePayDraft = {
    invoiceIds: inOrder.map(paidInvoiceId),
    invoiceLabels: inOrder.map(batchLabel),
    customerQuery: request.customerQuery,
    source: askedSource(request.sourceQuery),
    accounts: request.accounts,
    accountOf: request.accountOf,
    position: 0,
    bookedCount: 0,
    skipped: [],
    paymentDate: readReplyDate(words) ?? undefined,
    awaitingConfirmation: true,
  };
  // Whoever has named them knows which they are.
  if (request.numbers) return prepareNext(batch, turn);
  // Says when the limit has cut the batch: with 52 invoices of one customer, "Hizi ni 40 za kwanza
  // kati ya 52". The other 12 are not part of the batch.
  const cut = all > invoices.length ? `\n\nHizi ni ${invoices.length} za kwanza kati ya ${all}.` : '';
  return {
    message: message + cut,
    session: askToConfirm(openDraft(session, 'batchInvoicePayDraft', batch), 'batchInvoicePayDraft'),
    suggestions: ANSWERS,
  };
}

async function nameSourceOf(
  request: BatchPayRequest,
  token: string,
  unpaid: readonly JsonRecord[],
): Promise<BatchPayRequest> {
  // Both lists are needed to tell a supplier from an account. If either load fails, the error
  // reaches the `catch` in `preview`.
  const [suppliers, accounts] = await Promise.all([
    neededList('suppliers', loadSuppliersForAssistant(token)),
    neededList('akaunti za benk', loadBanks(token)),
  ]);
  return withSourceApart(request, suppliers, accounts, unpaid);
}

/** The next invoice that is still owed, as a payment that waits for its yes. */
async function prepareNext(batch: BatchInvoicePayDraft, turn: Turn): Promise<AssistantTurnResult> {
  const holding = (now: BatchInvoicePayDraft | null): AssistantSession => ({
    ...turn.session,
    batchInvoicePayDraft: now,
  });
  let rows: readonly JsonRecord[];
  try {
    rows = await unpaidInvoicesFor(turn);
  } catch (error) {
    const sentence = parseApiError(error, 'Invoice inayofuata haikuandaliwa.');
    const message = `${sentence}\n\nMalipo ya pamoja yanasubiri. Andika ndio kuandaa invoice inayofuata, au ghairi.`;
    // The position stays where it was and the batch stays in the session, so a "ndio" leads
    // through `answer` back to here and tries the same invoice again.
    return { message, session: holding({ ...batch, awaitingConfirmation: false }), suggestions: ANSWERS };
  }
  // The keys come from `paidInvoiceId`, as the batch's ids do in `showBatch`; the two must stay
  // the same or no invoice would be found unpaid.
  const unpaid = new Map(rows.map((row) => [paidInvoiceId(row), row]));
  const { invoiceIds, invoiceLabels, position } = batch;
  const next = invoiceIds.findIndex((id, index) => index >= position && unpaid.has(id));
  // Whatever lies between the old position and the next unpaid invoice was settled elsewhere. From
  // position 1 with the next at 3, labels 1 and 2 are skipped; if none is left, all the remaining
  // ones are.
  const paidMeanwhile = invoiceLabels.slice(position, next < 0 ? undefined : next);
  const now = { ...batch, awaitingConfirmation: false, skipped: [...batch.skipped, ...paidMeanwhile] };
  if (next < 0) return { message: lastText(now), session: holding(null), suggestions: AFTER_LAST };

  const currency = readInvoiceRowCurrency(unpaid.get(invoiceIds[next] ?? '') ?? {}) === 'usd' ? 'USD' : 'TZS';
  // An account given for this very invoice goes before one given for its currency, and both go
  // before the common source. The label is put in lower case because the keys of `accountOf` are.
  const account = batch.accountOf?.[batch.invoiceLabels[next]?.toLowerCase() ?? ''] ?? batch.accounts?.[currency];
  const source: PaymentSource = account ? { paymentType: 'bank', accountLabel: account } : now.source;
  const inHand = { ...now, source, position: next };
  const { message, session, suggestions } = await invoicePayment.goOn(invoicePaymentDraftFromBatch(inHand), turn);
  const label = batchPaymentProgressLabel(inHand);
  const isReady = session.invoicePaymentDraft?.awaitingConfirmation === true;
  const heading = !isReady ? `▶ ${label} — kamilisha maelezo:` : next === 0 ? label : `▶ Endelea — ${label}`;
  // The batch is laid over the session that `invoicePayment` returns, which holds the new payment
  // draft. Both must be kept, or `goOnAfter` couldn't find its place when that payment ends.
  return {
    message: [skippedText(paidMeanwhile), heading, message].filter(Boolean).join('\n\n'),
    session: { ...session, batchInvoicePayDraft: inHand },
    suggestions,
  };
}

function skippedText(labels: readonly string[]): string {
  return labels.length > 0 ? `Zimerukwa, zimeshalipwa tayari: ${labels.join(', ')}.` : '';
}

function lastText({ invoiceIds, bookedCount, skipped }: BatchInvoicePayDraft): string {
  const count = invoiceIds.length;
  // An invoice paid out of turn has been removed from `invoiceIds`, so it counts on neither side:
  // five invoices with one such payment end as 4 of 4.
  if (bookedCount === count) return `✓ Malipo ya pamoja yamekamilika — invoice ${count} zote.`;
  return `✓ Malipo ya pamoja yamekamilika — invoice ${bookedCount} kati ya ${count}. ${skippedText(skipped)}`.trim();
}

function end({ invoiceIds, bookedCount, awaitingConfirmation }: BatchInvoicePayDraft, { session }: Turn) {
  const message = awaitingConfirmation
    ? 'Malipo ya pamoja yameghairiwa.'
    : `Malipo ya pamoja yamesitishwa: invoice ${bookedCount} kati ya ${invoiceIds.length} zimelipwa.`;
  return { message, session: { ...session, batchInvoicePayDraft: null }, suggestions: AFTER_LAST };
}

/** One of the batch that was paid out of turn has had its payment, whatever it still owes. */
function withoutPaid(batch: BatchInvoicePayDraft, paidId: unknown): BatchInvoicePayDraft {
  // Looks only behind the invoice in hand, so removing one never shifts the meaning of `position`.
  // Ids and labels lose the same index and stay parallel.
  const at = batch.invoiceIds.findIndex((id, index) => index > batch.position && id === paidId);
  const others = (each: readonly string[]) => each.filter((_, index) => index !== at);
  return at < 0
    ? batch
    : { ...batch, invoiceIds: others(batch.invoiceIds), invoiceLabels: others(batch.invoiceLabels) };
}

/** A payment of another invoice, and whatever else was done meanwhile, doesn't move the batch on. */
async function goOnAfter({ slot, draft, outcome }: EndedDraft, turn: Turn): Promise<AssistantTurnResult> {
  const batch = batchIn(turn.session);
  if (!batch) return { message: '', session: turn.session };
  if (batch.awaitingConfirmation) return { message: STILL_WAITS, session: turn.session, suggestions: ANSWERS };
  const payment = isJsonRecord(draft) ? readPaymentDraft(draft) : null;
  // One that turned out to be paid has lost its id.
  const paidId = payment?.invoiceId ?? (payment?.series && batch.invoiceIds[batch.position]);
  // Only the end of the payment in hand moves the batch. One without an id still counts as that
  // payment if it carries `series`.
  const isInHand = slot === 'invoicePaymentDraft' && paidId === batch.invoiceIds[batch.position];
  const isOutOfTurn = outcome === 'booked' && payment?.series !== undefined;
  // The position is unchanged here, so the invoice in hand is prepared again after something else
  // was done. A booked payment of the series that isn't in hand first leaves the list.
  if (!isInHand || !payment) return prepareNext(isOutOfTurn ? withoutPaid(batch, paidId) : batch, turn);
  if (outcome === 'cancelled') return end(batch, turn);
  // After the last invoice this points past the end: with three, position 2 becomes 3,
  // `prepareNext` finds none and closes the batch.
  const position = batch.position + 1;
  if (outcome === 'not needed') {
    const skipped = [...batch.skipped, batch.invoiceLabels[batch.position] ?? ''];
    return prepareNext({ ...batch, position, skipped }, turn);
  }
  // The first booked payment settles the source for the rest, including what the user chose while
  // completing it. Later payments leave the batch's source alone.
  const source = batch.bookedCount === 0 ? sourceOf(payment) : batch.source;
  return prepareNext({ ...batch, position, source, bookedCount: batch.bookedCount + 1 }, turn);
}

/** Pays many invoices, one after another: nothing is paid by the yes to the preview. */
export const batchPayment: Conversation<unknown> = {
  slot: 'batchInvoicePayDraft',
  starts: startsBatchPayment,
  continues: (_, { words, session }) =>
    readAnswer(words) !== null || otherSourceOf(batchIn(session), words) !== undefined,
  async answer(turn) {
    // Comes before any reading of answers, so a new batch request is previewed even while an older
    // batch is still open.
    if (startsBatchPayment(turn)) return preview(turn);
    const batch = batchIn(turn.session);
    const sourceQuery = otherSourceOf(batch, turn.words);
    if (batch && sourceQuery) {
      const held = { ...turn.session, batchInvoicePayDraft: { ...batch, source: askedSource(sourceQuery) } };
      return { message: `Malipo yatatoka ${sourceQuery}. ${STILL_WAITS}`, session: held, suggestions: ANSWERS };
    }
    // A turn without words is no answer. While the preview waits, the question is repeated and
    // nothing is prepared.
    if (batch?.awaitingConfirmation && !turn.words) {
      const held = { ...turn.session, batchInvoicePayDraft: { ...batch } };
      return { message: STILL_WAITS, session: held, suggestions: ANSWERS };
    }
    const said = readAnswer(turn.words);
    if (!batch || said === null) return null;
    // The right to pay is checked again at the yes, which comes in a later turn than the preview.
    // A "no" needs no such right.
    return said === 'no' ? end(batch, turn) : (refusalOf(turn) ?? prepareNext(batch, turn));
  },
  goesOn: goOnAfter,
};

/** Later on, the payment in hand says where it comes from. */
function otherSourceOf(batch: BatchInvoicePayDraft | null, words: string): string | undefined {
  return batch?.awaitingConfirmation ? otherSourceIn(words) : undefined;
}

/**
 * A refusal also drops the batch from the session, so a later "ndio" can't take it up again.
 */
function refusalOf(turn: Turn): AssistantTurnResult | null {
  const message = moneyRefusal(turn, ['invoices'], PAYMENT_TEXTS);
  return message === null ? null : { message, session: { ...turn.session, batchInvoicePayDraft: null } };
}
