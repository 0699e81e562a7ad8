import { parseApiError } from '@/core/http/errorSentences';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { businessDay } from '@/core/time/businessTime';
import { readInvoiceRowCurrency } from '@/records/invoices/invoiceBalance';
import { type AccountCurrency, normalizeAccountCurrency } from '@/records/treasury/accountCurrency';
import { loadRequiredList } from '../../lists/loadRequiredList';
import { loadBanks } from '../../lists/moneyLists';
import { loadSuppliersForAssistant } from '../../lists/supplierLists';
import { readReplyDate } from '../../reading/readReplyDate';
import { readYesOrNo } from '../../reading/readYesOrNo';
import type { Conversation } from '../../turn/conversation';
import { clearOtherConfirmations, withOpenDraft } from '../../turn/draftSlots';
import type { AssistantSession } from '../../turn/session';
import type { AssistantTurnResult, EndedDraft, Turn } from '../../turn/turn';
import { readCommandInPieces } from '../command-frame/readCommandInPieces';
import { INVOICE_PAYMENT_TEXTS, invoicePaymentConversation } from '../invoice-payment/invoicePaymentConversation';
import { type InvoicePaymentDraft, readPaymentDraft } from '../invoice-payment/paymentDraft';
import { invoiceIdForPayment } from '../invoice-payment/paymentResolution';
import { findInvoicesByTypedNumber } from '../invoice-payment/typedInvoiceNumbers';
import { loadUnpaidInvoicesOnce } from '../invoice-payment/unpaidInvoices';
import { loadPartyNames } from '../knownNames';
import { missingPermissionMessage } from '../missingPermissionMessage';
import { filterInvoicesForBatch, formatBatchPayPreview, invoiceNumberLabel } from './batchInvoices';
import {
  type BatchPayRequest,
  isBatchPaymentStart,
  parseBatchRequestWithCustomers,
  readNewPaymentSource,
} from './batchRequest';
import { matchAccountsToInvoices } from './invoiceAccountNames';
import { splitCustomerAndSource } from './splitCustomerAndSource';

type PaymentSource = Pick<
  InvoicePaymentDraft,
  'paymentType' | 'accountId' | 'accountLabel' | 'supplierId' | 'supplierLabel'
>;

/** Invoices that are paid one after another. The user confirms each payment. Ids and labels have the same order. */
export type BatchInvoicePayDraft = {
  readonly invoiceIds: readonly string[];
  readonly invoiceLabels: readonly string[];
  readonly customerQuery?: string;
  /** The source that the user named. After the first payment, its source is used for the others. */
  readonly source: PaymentSource;
  /** One account for each currency: "dollars into harbo dollars, shillings into operations". */
  readonly accounts?: Readonly<Partial<Record<AccountCurrency, string>>>;
  /**
   * Accounts by invoice number, if the user names one for each: "HL one into harbo dollars, QT one into QIM dollars".
   */
  readonly accountOf?: Readonly<Partial<Record<string, string>>>;
  /** Index of the invoice that is being paid. */
  readonly position: number;
  readonly bookedCount: number;
  /** Invoices that a colleague has paid meanwhile. */
  readonly skipped: readonly string[];
  /** The date that the user named. Otherwise, each payment gets the current date. */
  readonly paymentDate?: string;
  readonly awaitingConfirmation: boolean;
};

const ANSWERS = ['ndio', 'ghairi'];
const STILL_WAITS = 'Malipo ya pamoja bado yanasubiri. Jibu "ndio" kuanza, au "ghairi".';
const THEY_PAID = /\b(?:wamelipa|amelipa|paid)\b/i;
const WHOSE_INVOICES = 'Ni invoice za mteja gani? Taja jina lake, mfano "lipa invoice zote za …".';
const AFTER_LAST = ['Kuna invoice ngapi hazijalipwa?', 'Fungua invoice hazijalipwa'];

function textsIn(stored: unknown): readonly string[] {
  return Array.isArray(stored) ? stored.map(fieldText) : [];
}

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

function sourceOf({ paymentType, accountId, accountLabel, supplierId, supplierLabel }: PaymentSource): PaymentSource {
  return { paymentType, accountId, accountLabel, supplierId, supplierLabel };
}

/** "NMB" alone may also be a supplier, so the name is looked up in both lists. */
function askedSource(query: string | undefined): PaymentSource {
  if (!query) return {};
  return /\b(?:bank|benki?|akaunti)\b/i.test(query)
    ? { paymentType: 'bank', accountLabel: query }
    : { supplierLabel: query };
}

/** The payment of the current invoice. The id identifies it, because other invoices may have similar numbers. */
export function invoicePaymentDraftFromBatch(batch: BatchInvoicePayDraft): InvoicePaymentDraft {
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

async function preview(turn: Turn): Promise<AssistantTurnResult | null> {
  const { typedText, normalizedText, session, options } = turn;
  const refusal = missingPermissionMessage(turn, ['invoices'], INVOICE_PAYMENT_TEXTS);
  if (refusal) return { message: refusal, session };
  const { customers } = await loadPartyNames(turn);
  const read =
    parseBatchRequestWithCustomers(typedText, customers) ?? parseBatchRequestWithCustomers(normalizedText, customers);
  // "Post invoice zote za Lipa Logistics" (post all invoices of …) pays nothing.
  if (!read) return null;
  try {
    const { account, accounts, accountOf, customer } =
      read.numbers || !(read.customerQuery || read.supplierQuery) ? await namedIn(turn, read.numbers) : {};
    const asked = {
      ...read,
      ...(account && { sourceQuery: `benk ${account}` }),
      ...(accounts && { sourceQuery: undefined, accounts }),
      ...(accountOf && { sourceQuery: undefined, accountOf }),
      ...(customer && !read.numbers && { customerQuery: customer }),
    };
    // "Jana wamelipa invoice zote" (yesterday they paid all invoices) is about one customer, who has to be named.
    const isOfNobody = !(asked.numbers || asked.customerQuery || asked.supplierQuery);
    if (isOfNobody && THEY_PAID.test(typedText)) return { message: WHOSE_INVOICES, session };
    const unpaid = await loadUnpaidInvoicesOnce(turn);
    const request =
      asked.sourceQuery || accounts || accountOf ? asked : await nameSourceOf(asked, options.token ?? '', unpaid);
    const found = filterInvoicesForBatch(unpaid, request);
    if (found.all > 0 || !request.customerQuery) return showBatch(request, found, turn);
    // "Za QIM" (of QIM) may mean the company that issued the invoices, not a customer.
    const ofCompany = { ...request, customerQuery: undefined, supplierQuery: request.customerQuery };
    const others = filterInvoicesForBatch(unpaid, ofCompany);
    return others.all > 0 ? showBatch(ofCompany, others, turn) : showBatch(request, found, turn);
  } catch (error) {
    return { message: parseApiError(error, INVOICE_PAYMENT_TEXTS.failed), session, suggestions: [typedText] };
  }
}

/** Finds the accounts and the customer anywhere in the text. Names that a supplier also has are left out. */
async function namedIn(
  turn: Turn,
  numbers: readonly string[] = [],
): Promise<
  Pick<BatchInvoicePayDraft, 'accounts' | 'accountOf'> & { readonly account?: string; readonly customer?: string }
> {
  const { words, pieces } = await readCommandInPieces(turn, turn.typedText);
  const only = (sort: 'account' | 'customer') => {
    const named = pieces.flatMap((piece) =>
      piece.is === 'name' && !piece.named.supplier ? (piece.named[sort] ?? []) : [],
    );
    const [record, another] = named.flatMap(({ doubt, records }) => (doubt < 1 ? records : []));
    return another ? undefined : record?.label;
  };
  const accounts = pieces.flatMap((piece) => (piece.is === 'name' ? (piece.named.account?.records ?? []) : []));
  const inCurrency = (currency: AccountCurrency) =>
    accounts.find(({ row }) => (normalizeAccountCurrency(row.currency) ?? 'TZS') === currency)?.label;
  const [shillings, dollars] = [inCurrency('TZS'), inCurrency('USD')];
  const isEach = accounts.length === 2 && shillings && dollars;
  const accountOf = matchAccountsToInvoices({ words, pieces }, numbers);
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
  const { typedText, session } = turn;
  const placeOf = (invoice: JsonRecord) =>
    request.numbers?.findIndex((number) => findInvoicesByTypedNumber([invoice], number).length > 0) ?? 0;
  const inOrder = invoices.toSorted((a, b) => placeOf(a) - placeOf(b));
  const batch: BatchInvoicePayDraft = {
    invoiceIds: inOrder.map(invoiceIdForPayment),
    invoiceLabels: inOrder.map(invoiceNumberLabel),
    customerQuery: request.customerQuery,
    source: askedSource(request.sourceQuery),
    accounts: request.accounts,
    accountOf: request.accountOf,
    position: 0,
    bookedCount: 0,
    skipped: [],
    paymentDate: readReplyDate(typedText) ?? undefined,
    awaitingConfirmation: true,
  };
  // The user has listed the invoices, so they aren't shown for confirmation first.
  if (request.numbers) return prepareNext(batch, turn);
  const cut = all > invoices.length ? `\n\nHizi ni invoice ${invoices.length} za kwanza kati ya ${all}.` : '';
  return {
    message: message + cut,
    session: clearOtherConfirmations(withOpenDraft(session, 'batchInvoicePayDraft', batch), 'batchInvoicePayDraft'),
    suggestions: ANSWERS,
  };
}

async function nameSourceOf(
  request: BatchPayRequest,
  token: string,
  unpaid: readonly JsonRecord[],
): Promise<BatchPayRequest> {
  const [suppliers, accounts] = await Promise.all([
    loadRequiredList('suppliers', loadSuppliersForAssistant(token)),
    loadRequiredList('akaunti za benk', loadBanks(token)),
  ]);
  return splitCustomerAndSource(request, suppliers, accounts, unpaid);
}

/** Prepares the payment of the next unpaid invoice, which the user then confirms. */
async function prepareNext(batch: BatchInvoicePayDraft, turn: Turn): Promise<AssistantTurnResult> {
  const holding = (now: BatchInvoicePayDraft | null): AssistantSession => ({
    ...turn.session,
    batchInvoicePayDraft: now,
  });
  let rows: readonly JsonRecord[];
  try {
    rows = await loadUnpaidInvoicesOnce(turn);
  } catch (error) {
    const sentence = parseApiError(error, 'Hatukuweza kuandaa invoice inayofuata.');
    const message = `${sentence}\n\nMalipo ya pamoja yanasubiri. Andika "ndio" kuandaa invoice inayofuata, au "ghairi".`;
    return { message, session: holding({ ...batch, awaitingConfirmation: false }), suggestions: ANSWERS };
  }
  const unpaid = new Map(rows.map((row) => [invoiceIdForPayment(row), row]));
  const { invoiceIds, invoiceLabels, position } = batch;
  const next = invoiceIds.findIndex((id, index) => index >= position && unpaid.has(id));
  const paidMeanwhile = invoiceLabels.slice(position, next < 0 ? undefined : next);
  const now = { ...batch, awaitingConfirmation: false, skipped: [...batch.skipped, ...paidMeanwhile] };
  if (next < 0) return { message: lastText(now), session: holding(null), suggestions: AFTER_LAST };

  const currency = readInvoiceRowCurrency(unpaid.get(invoiceIds[next] ?? '') ?? {}) === 'usd' ? 'USD' : 'TZS';
  const account = batch.accountOf?.[batch.invoiceLabels[next]?.toLowerCase() ?? ''] ?? batch.accounts?.[currency];
  const source: PaymentSource = account ? { paymentType: 'bank', accountLabel: account } : now.source;
  const inHand = { ...now, source, position: next };
  const { message, session, suggestions } = await invoicePaymentConversation.goOn(
    invoicePaymentDraftFromBatch(inHand),
    turn,
  );
  const label = batchPaymentProgressLabel(inHand);
  const isReady = session.invoicePaymentDraft?.awaitingConfirmation === true;
  const heading = !isReady ? `▶ ${label} — kamilisha maelezo:` : next === 0 ? label : `▶ Endelea — ${label}`;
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
  if (bookedCount === count) return `✓ Malipo ya pamoja yamekamilika — invoice ${count} zote.`;
  return `✓ Malipo ya pamoja yamekamilika — invoice ${bookedCount} kati ya ${count}. ${skippedText(skipped)}`.trim();
}

function end({ invoiceIds, bookedCount, awaitingConfirmation }: BatchInvoicePayDraft, { session }: Turn) {
  const message = awaitingConfirmation
    ? 'Malipo ya pamoja yameghairiwa.'
    : `Malipo ya pamoja yamesitishwa: invoice ${bookedCount} kati ya ${invoiceIds.length} zimelipwa.`;
  return { message, session: { ...session, batchInvoicePayDraft: null }, suggestions: AFTER_LAST };
}

/** Removes an invoice that was paid before its turn, even if the payment didn't cover the full balance. */
function withoutPaid(batch: BatchInvoicePayDraft, paidId: unknown): BatchInvoicePayDraft {
  const at = batch.invoiceIds.findIndex((id, index) => index > batch.position && id === paidId);
  const others = (each: readonly string[]) => each.filter((_, index) => index !== at);
  return at < 0
    ? batch
    : { ...batch, invoiceIds: others(batch.invoiceIds), invoiceLabels: others(batch.invoiceLabels) };
}

/** Continues the batch after a payment. Payments of other invoices don't count as the current one. */
async function goOnAfter({ slot, draft, outcome }: EndedDraft, turn: Turn): Promise<AssistantTurnResult> {
  const batch = batchIn(turn.session);
  if (!batch) return { message: '', session: turn.session };
  if (batch.awaitingConfirmation) return { message: STILL_WAITS, session: turn.session, suggestions: ANSWERS };
  const payment = isJsonRecord(draft) ? readPaymentDraft(draft) : null;
  // If the invoice turned out to be paid already, the draft no longer has its id.
  const paidId = payment?.invoiceId ?? (payment?.series && batch.invoiceIds[batch.position]);
  const isInHand = slot === 'invoicePaymentDraft' && paidId === batch.invoiceIds[batch.position];
  const isOutOfTurn = outcome === 'booked' && payment?.series !== undefined;
  if (!isInHand || !payment) return prepareNext(isOutOfTurn ? withoutPaid(batch, paidId) : batch, turn);
  if (outcome === 'cancelled') return end(batch, turn);
  const position = batch.position + 1;
  if (outcome === 'not needed') {
    const skipped = [...batch.skipped, batch.invoiceLabels[batch.position] ?? ''];
    return prepareNext({ ...batch, position, skipped }, turn);
  }
  const source = batch.bookedCount === 0 ? sourceOf(payment) : batch.source;
  return prepareNext({ ...batch, position, source, bookedCount: batch.bookedCount + 1 }, turn);
}

/**
 * Pays many invoices, one after another. The yes to the list only starts the first payment, which needs its own yes.
 */
export const batchPaymentConversation: Conversation<unknown> = {
  slot: 'batchInvoicePayDraft',
  isStart: isBatchPaymentStart,
  belongsToDraft: (_, { typedText, session }) =>
    readYesOrNo(typedText) !== null || otherSourceOf(batchIn(session), typedText) !== undefined,
  async answer(turn) {
    if (isBatchPaymentStart(turn)) return preview(turn);
    const batch = batchIn(turn.session);
    const sourceQuery = otherSourceOf(batch, turn.typedText);
    if (batch && sourceQuery) {
      const held = { ...turn.session, batchInvoicePayDraft: { ...batch, source: askedSource(sourceQuery) } };
      return { message: `Malipo yatatoka ${sourceQuery}. ${STILL_WAITS}`, session: held, suggestions: ANSWERS };
    }
    if (batch?.awaitingConfirmation && !turn.typedText) {
      const held = { ...turn.session, batchInvoicePayDraft: { ...batch } };
      return { message: STILL_WAITS, session: held, suggestions: ANSWERS };
    }
    const said = readYesOrNo(turn.typedText);
    if (!batch || said === null) return null;
    return said === 'no' ? end(batch, turn) : (refusalOf(turn) ?? prepareNext(batch, turn));
  },
  goesOn: goOnAfter,
};

/** Once the payments have started, the source is changed in the current payment. */
function otherSourceOf(batch: BatchInvoicePayDraft | null, words: string): string | undefined {
  return batch?.awaitingConfirmation ? readNewPaymentSource(words) : undefined;
}

function refusalOf(turn: Turn): AssistantTurnResult | null {
  const message = missingPermissionMessage(turn, ['invoices'], INVOICE_PAYMENT_TEXTS);
  return message === null ? null : { message, session: { ...turn.session, batchInvoicePayDraft: null } };
}
