/*
 * Runs the chat dialogue that books a payment on one invoice, either alone or as one of a batch.
 * `kind` supplies the hooks for `createMoneyConversation`: they match the draft with the unpaid
 * invoices, ask for what is missing, sum up and post. The exported conversation wraps the result,
 * so that short invoice numbers are completed first and replies about other invoices of the batch
 * are handled before the open payment sees them. The session carries the state between messages:
 * `invoicePaymentDraft` is the open payment and `batchInvoicePayDraft` the batch around it.
 */
import { isUnconfirmedWriteError } from '@/core/http/unconfirmedWrite';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { fetchCompleteList } from '@/core/server-calls/pagedLists';
import { readInvoiceRowCurrency } from '@/records/invoices/invoiceBalance';
import { readInvoiceNumber, readInvoiceParty } from '@/records/invoices/invoiceParties';
import { bookInvoicePayment, loadInvoice } from '@/records/invoices/payments/bookInvoicePayment';
import { readInvoiceTransactions } from '@/records/invoices/payments/paymentLines';
import { matchesSentPayment } from '@/records/invoices/payments/unconfirmedPayment';
import { normalizeAssistantText } from '@/records/matching/assistantText';
import { parseMoneyDigitsOnly } from '@/records/rowAmounts';
import { createStartPhraseRegex } from '../../language/phrases';
import { isRecordViewRequest } from '../../language/questionChecks';
import { loadRequiredList } from '../../lists/loadRequiredList';
import { loadBanks } from '../../lists/moneyLists';
import { loadSuppliersForAssistant, supplierSearchHintFromLabel } from '../../lists/supplierLists';
import { FULL_BALANCE_REPLIES } from '../../reading/fullBalance';
import { readMentionedAmounts } from '../../reading/mentionedAmounts';
import { findAllInvoiceReferences } from '../../reading/readInvoiceReference';
import { invalidDateMessage, RELATIVE_DAY_WORDS } from '../../reading/readReplyDate';
import { findOnlyCustomerName, readWithCompanyNames } from '../../requests/readWithCompanyNames';
import { oncePerMessage } from '../../turn/oncePerMessage';
import { type AssistantTurnResult, mentionsPhrase, type Turn } from '../../turn/turn';
import { accountNameSuggestions } from '../accounts';
import { isBatchPaymentStart } from '../batch-payment/batchRequest';
import { readInvoiceAccountNames } from '../batch-payment/invoiceAccountNames';
import { removeExcludedInvoices } from '../batch-payment/removeExcludedInvoices';
import type { SendOnce } from '../confirmAndPost';
import { createMoneyConversation, type MoneyConversation } from '../moneyConversation';
import type { BookingReceipt, MoneyConversationConfig } from '../moneyConversationConfig';
import { applyTzsVatToInvoicePaymentDraft, formatTzsVatRuleShort } from './bankVat';
import { customerPaymentCommandFrame, invoicePaymentCommandFrame } from './invoicePaymentCommandFrames';
import {
  applySlipHintsToInvoicePayment,
  draftMissingField,
  formatInvoicePaymentIntro,
  formatInvoicePaymentSummary,
  formatPaidAmount,
  type InvoicePaymentDraft,
  mergeInvoicePaymentDraftFromText,
  promptForMissing,
  readPaymentDraft,
  startInvoicePaymentDraft,
} from './paymentDraft';
import { invoiceIdForPayment, resolveInvoicePaymentDraft } from './paymentResolution';
import { isInvoicePaymentStart, PAYMENT_PHRASES } from './paymentWords';
import { completeInvoiceNumbers, findInvoicesByTypedNumber } from './typedInvoiceNumbers';
import { hasUnpaidAmount, loadUnpaidInvoicesOnce } from './unpaidInvoices';

type Draft = InvoicePaymentDraft;

/**
 * The keys `first` and `next` are values of `draft.series`; a draft without a series gets `alone`.
 * A new series value needs its own text here, or the summary ends in "undefined".
 */
const CONFIRM = {
  alone: 'Thibitisha? Jibu ndio / yes kurekodi malipo (simu: Face ID / alama ya kidole), au ghairi.',
  first: 'Thibitisha? Jibu ndio (+ Face ID). Baada ya hii nitaendelea invoice inayofuata kiotomatiki.',
  next: 'Thibitisha? Jibu ndio (+ Face ID) kwa invoice hii.',
};
/**
 * With one of these words a message still counts as a payment even if it also reads like a request
 * to view records.
 */
const ORDERS = createStartPhraseRegex('lipa, pay, rekodi, record, fanya, andika, post, nataka');
const AFTER_SUCCESS = ['Kuna invoice ngapi hazijalipwa?', 'Fungua invoice hazijalipwa'];

export const INVOICE_PAYMENT_TEXTS = {
  signIn: 'Tafadhali ingia tena ili kurekodi malipo.',
  refusal: 'Akaunti yako haina ruhusa ya kurekodi malipo ya invoice.',
  cancelled: 'Malipo yameghairiwa.',
  failed: 'Imeshindikana kurekodi malipo.',
  tellsDeviceCheck: true,
} as const;

/** "Ripoti ya malipo ya invoice" (a report on invoice payments) isn't a payment. */
function startsPayment(turn: Turn): boolean {
  // One match is enough, so a phrase that is recognised in just one of the two forms of the text
  // still starts a payment.
  const isStart = [turn.normalizedText, turn.typedText].some(isInvoicePaymentStart);
  return isStart && !isBatchPaymentStart(turn) && (mentionsPhrase(turn, ORDERS) || !isRecordViewRequest(turn));
}

/**
 * Function declarations further down, such as `executeInvoicePayment`, are hoisted and can be
 * named here, while a `const` from below may be used only inside a hook that runs later.
 */
const kind: MoneyConversationConfig<Draft> = {
  slot: 'invoicePaymentDraft',
  action: 'invoice_payment',
  modules: ['invoices'],
  texts: INVOICE_PAYMENT_TEXTS,
  changeWords: [
    ...['kiasi', 'amount', 'tarehe', 'date', 'maelezo', 'note', 'kutoka', 'from'],
    ...['benk', 'bank', 'akaunti', 'account', 'supplier', 'invoice', 'ankara', 'namba'],
  ],
  loneWords: [...FULL_BALANCE_REPLIES, ...RELATIVE_DAY_WORDS],
  verbs: 'lip-, poke-, pay, received?',
  frames: [invoicePaymentCommandFrame, customerPaymentCommandFrame],
  vocabulary: `${PAYMENT_PHRASES}, cheki, hundi, cheque, slip, mteja, customer, payment received, imepokelewa, tumepokea, has, have, been, paid, our, wamemalizia, amemalizia, wamemaliza, amemaliza, waliweka, wameweka, ameweka, aliweka, waliingiza, wameingiza, ameingiza, imeingia`,
  read: readPaymentDraft,
  starts: startsPayment,
  start: ({ normalizedText, typedText }) => startInvoicePaymentDraft(normalizedText, typedText),
  merge: (draft, { normalizedText, typedText }) => mergeInvoicePaymentDraftFromText(draft, normalizedText, typedText),
  takeSlip: applySlipHintsToInvoicePayment,
  // Matches what the user has said so far with real invoices, accounts and suppliers. The returned
  // `draft` replaces the old one, `errors` hold what blocks it, `names` are suggestions, and
  // `notes` go into the summary without blocking.
  async resolve(draft, turn) {
    const token = turn.options.token ?? '';
    // Once an id is set, the source is settled, so neither list is loaded and the resolver gets
    // two empty ones. Whoever changes the source must therefore clear both ids, as
    // `intoOwnAccounts` does.
    const hasSource = draft.accountId || draft.supplierId;
    const search = supplierSearchHintFromLabel(draft.supplierLabel);
    // The three loads don't depend on each other, so they run at the same time. If one of them
    // fails, the whole step fails.
    const [invoices, suppliers, accounts] = await Promise.all([
      loadUnpaidInvoicesOnce(turn),
      hasSource ? [] : loadRequiredList('suppliers', loadSuppliersForAssistant(token, search)),
      hasSource ? [] : loadRequiredList('akaunti za benk', loadBanks(token)),
    ]);
    const resolved = resolveInvoicePaymentDraft(draft, invoices, suppliers, accounts);
    // Stays undefined if the draft matched no invoice. The checks below depend on this.
    const invoice = invoices.find((row) => invoiceIdForPayment(row) === resolved.draft.invoiceId);
    // With an invoice, the doubt is whether it belongs to the customer named; without one, whether
    // the number typed is of an invoice that is already settled.
    const doubt = invoice ? await isOfAnother(invoice, turn) : await isPaidAlready(resolved.draft, turn);
    // The payer's name is taken out before VAT is applied, and everything after this must read
    // `net`, because `resolved.draft` still has the amount and note from before both steps.
    const { draft: net, vatNote } = applyTzsVatToInvoicePaymentDraft(withoutPayer(resolved.draft, invoice), invoice);
    const isInShillings = invoice && readInvoiceRowCurrency(invoice) === 'tzs';
    // A reminder of the VAT rule for bank payments on shilling invoices. It gives way to
    // `vatNote`, which tells what was done to this very amount.
    const rule = net.paymentType === 'bank' && isInShillings ? formatTzsVatRuleShort() : '';
    const currency = net.amountUsd ? 'USD' : 'TZS';
    // Without an invoice number, the customer's name is the next best clue: the numbers of that
    // customer's unpaid invoices are then offered as suggestions.
    const customer = net.invoiceQuery ? undefined : findOnlyCustomerName(await readWithCompanyNames(turn));
    const ofCustomer = invoices.filter((row) => customer && readInvoiceParty(row) === customer).map(readInvoiceNumber);
    // When the source is the next thing to ask for, accounts are suggested instead of invoices,
    // and just those whose name ends in the payment's currency: with `amountUsd` 500, "USD"
    // accounts are kept and "TZS" ones dropped.
    const isSourceAsked = resolved.errors.length === 0 && draftMissingField(net) === 'source';
    return {
      draft: net,
      errors: doubt ? [doubt] : resolved.errors,
      names: isSourceAsked
        ? accountNameSuggestions(accounts).filter((name) => name.endsWith(currency))
        : [...resolved.names, ...ofCustomer],
      notes: [invoice ? moreThanOwed(net, invoice) : '', vatNote ?? rule].filter(Boolean),
    };
  },
  missing: draftMissingField,
  // The intro and the invoice label are shown with the first question only, so later questions
  // stay short. In a batch the label is left out as well.
  prompt(field, { draft }, isFirst) {
    if (field === 'date') return invalidDateMessage(draft.paymentDate);
    const question = promptForMissing(field);
    // Shows the unpaid amount, which may be all that the user wanted to know.
    if (isFirst && field === 'source' && draft.invoiceLabel && !draft.series)
      return `Invoice: ${draft.invoiceLabel}\n\n${question}`;
    return isFirst && field === 'invoice' ? `${formatInvoicePaymentIntro()}\n\n${question}` : question;
  },
  summary: ({ draft, notes }) =>
    [formatInvoicePaymentSummary(draft), ...notes, CONFIRM[draft.series ?? 'alone']].join('\n\n'),
  isBookedAlready: isPaidAlike,
  deviceCheck: () => 'invoice_payment',
  post: executeInvoicePayment,
};

/**
 * A note, not an error, so the user can still confirm. With `amount` 500,000 and an unpaid amount
 * of 450,000 it names 450,000. An unpaid amount of 0 gives no warning, and a missing `amount`
 * counts as 0.
 */
function moreThanOwed({ amount = 0 }: Draft, invoice: JsonRecord): string {
  const owed = parseMoneyDigitsOnly(invoice.unpaid_amount);
  return amount > owed && owed > 0 ? `Angalia: invoice hii inadaiwa ${formatMoneyWhole(owed)} tu.` : '';
}

/**
 * Includes paid invoices, unlike `loadUnpaidInvoicesOnce`. It is requested only when a typed
 * number matched no unpaid invoice.
 */
const allInvoicesFor = oncePerMessage(({ options }) => fetchCompleteList(options.token ?? '', '/invoices'));

/** Explains that an invoice is already paid, because only unpaid ones are searched: "lipa HC-0065" (pay HC-0065). */
async function isPaidAlready({ invoiceQuery = '' }: Draft, turn: Turn): Promise<string | null> {
  // This check just improves the error message, so a failed load counts as an empty list, and the
  // resolver's own errors are shown instead.
  const invoices = invoiceQuery ? await allInvoicesFor(turn).catch(() => []) : [];
  // Exactly one paid invoice must match. If a short number fits two of them, it isn't clear which
  // was meant, and nothing is claimed.
  const [paid, another] = findInvoicesByTypedNumber(invoices, invoiceQuery).filter((row) => !hasUnpaidAmount(row));
  return paid && !another
    ? `Invoice "${invoiceQuery}" (${readInvoiceParty(paid)}) imeshalipwa yote: haina salio la kulipa.`
    : null;
}

/** The customer's name adds nothing to the note, because the invoice has it. */
function withoutPayer(draft: Draft, invoice: JsonRecord | undefined): Draft {
  const payer = normalizeAssistantText(draft.note ?? '').replace(/^(?:mteja|customer) /, '');
  // Part of the name is enough: the note "mteja Kopa" is dropped for an invoice of "Kopa Ridge".
  // An empty note is excluded first, because every string includes the empty one.
  const isKnown = payer !== '' && invoice && normalizeAssistantText(readInvoiceParty(invoice)).includes(payer);
  // Both fields must go, because `description` is the one that `fieldsOf` sends.
  return isKnown ? { ...draft, note: undefined, description: undefined } : draft;
}

/**
 * Warns if the user names a different customer than the invoice has: "Kopa Ridge wamelipa QT-0373" (Kopa Ridge have
 * paid QT-0373).
 */
async function isOfAnother(invoice: JsonRecord, turn: Turn): Promise<string | null> {
  // The text is empty when a batch step carries on with `goOn`, and then there is no name to
  // compare.
  const customer = turn.typedText && findOnlyCustomerName(await readWithCompanyNames(turn));
  const party = readInvoiceParty(invoice);
  if (!customer || !party || normalizeAssistantText(customer) === normalizeAssistantText(party)) return null;
  return `Invoice ${readInvoiceNumber(invoice)} ni ya ${party}, si ya ${customer}. Andika namba ya invoice sahihi, au ndio kama ni hiyo.`;
}

/**
 * Builds the fields of the payment request. `isPaidAlike` compares earlier payments with the same
 * fields, so a change here affects the search for duplicates too.
 */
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
  // Amounts are sent as whole numbers and never below 0. The VAT flag needs a bank payment whose
  // `amount` still equals `netOfVat`; if they differ, it is left out. Because a missing `amount`
  // becomes 0, it can't equal a missing `netOfVat` by accident.
  return {
    payment_type_id: paymentType,
    payment_date: paymentDate,
    amount_paid: Math.max(0, Math.round(amount)),
    amount_paid_usd: Math.max(0, Math.round(amountUsd)),
    ...(description && { description }),
    ...(paymentType === 'bank' ? { account_id: accountId } : { supplier_id: supplierId }),
    ...(paymentType === 'bank' && netOfVat === amount && { include_vat_on_bank_deposit: true }),
  };
}

/**
 * Whether the invoice already has the same payment. That may be intended, for example if each one is half of the
 * balance.
 */
async function isPaidAlike(draft: Draft, turn: Turn): Promise<boolean> {
  // The row in the unpaid list already tells whether anything was paid, which spares loading the
  // invoice when there is no earlier payment to compare.
  const invoice = (await loadUnpaidInvoicesOnce(turn)).find((row) => invoiceIdForPayment(row) === draft.invoiceId);
  const hasPayments = [invoice?.paid_amount, invoice?.paid_amount_usd].some((paid) => parseMoneyDigitsOnly(paid) > 0);
  if (!draft.invoiceId || !hasPayments) return false;
  // The description is left out of the comparison, so the same payment with other wording is still
  // found.
  const { description: _, ...sent } = fieldsOf(draft);
  const payments = readInvoiceTransactions(await loadInvoice(turn.options.token ?? '', draft.invoiceId));
  return payments.some((payment) => matchesSentPayment(payment, sent));
}

/**
 * Posts the confirmed payment and words the outcome. There are four: booked now, an earlier
 * attempt found to be saved, the invoice settled by someone else, or an error that is thrown on to
 * the caller.
 */
async function executeInvoicePayment(
  draft: Draft,
  { options }: Turn,
  sendOnce: SendOnce,
): Promise<BookingReceipt<Draft>> {
  const token = options.token ?? '';
  const { invoiceId = '', invoiceNumber: invoiceName = '' } = draft;
  const title = `${invoiceName} · ${formatPaidAmount(draft)}`;
  // The record keeps the amounts that the booking returned, not those of the draft. If the saved
  // payment is an earlier one, `tellEarlier` needs them to report what was really booked.
  const booking = sendOnce.book(title, async (form) => {
    const payment = { fields: fieldsOf(draft), file: null, form, invoiceName };
    const { amounts, isEarlier } = await bookInvoicePayment(token, invoiceId, payment);
    return { record: { amount: amounts.tzs, amountUsd: amounts.usd }, isEarlier };
  });
  // `paidMeanwhile` either throws or returns null, so a null `booked` means that the invoice is
  // settled and this payment wasn't recorded.
  const booked = await booking.catch((error: unknown) => paidMeanwhile(token, invoiceId, error));
  if (!booked) return { message: `Invoice ${invoiceName} imeshalipwa tayari: hakuna kilichorekodiwa sasa.` };
  const { record, isEarlier } = booked;
  if (isEarlier) return tellEarlier(token, draft, record);
  // Removes the balance from the label, because it's the one before the payment.
  const [invoiceLabel] = draft.invoiceLabel?.split(' · salio ') ?? [];
  const success = 'Malipo yamerekodiwa kwa mafanikio.';
  // In a batch, the summary of the next payment follows, so this message is short.
  if (draft.series)
    return { message: `${success}\n${invoiceLabel} · ${formatPaidAmount(draft)}`, suggestions: AFTER_SUCCESS };
  const summary = formatInvoicePaymentSummary({ ...draft, invoiceLabel });
  return {
    message: [success, summary, 'Fungua Menu → Invoices kuona historia ya malipo.'].join('\n\n'),
    suggestions: AFTER_SUCCESS,
  };
}

/**
 * If a payment is refused because a colleague has paid the invoice in the meantime, returns null. Other errors are
 * thrown again.
 */
async function paidMeanwhile(token: string, invoiceId: string, error: unknown): Promise<null> {
  // After an unconfirmed write the payment may itself have been saved, so a settled invoice would
  // prove nothing about a colleague. That error is passed on, as is the original one if the
  // invoice can't be loaded.
  const invoice = isUnconfirmedWriteError(error) ? null : await loadInvoice(token, invoiceId).catch(() => null);
  if (!invoice || hasUnpaidAmount(invoice)) throw error;
  return null;
}

/**
 * An earlier payment of this invoice was saved instead of this one. If there still is a balance, it can be paid next.
 */
async function tellEarlier(token: string, draft: Draft, held: JsonRecord): Promise<BookingReceipt<Draft>> {
  const paid = formatPaidAmount({ amount: Number(held.amount), amountUsd: Number(held.amountUsd) });
  const message = `Invoice: ${draft.invoiceNumber}\nKiasi: ${paid}`;
  const invoice = await loadInvoice(token, draft.invoiceId ?? '').catch(() => null);
  // Without the fresh invoice the balance is unknown, so the message says nothing about it and
  // offers no further payment.
  if (!invoice) return { message, isEarlier: true };
  if (!hasUnpaidAmount(invoice)) {
    const settled = 'Malipo uliyotuma awali yamerekodiwa, na invoice haina salio tena. Hakuna kingine kilichorekodiwa.';
    return { message: `${settled}\n\n${message}`, suggestions: AFTER_SUCCESS };
  }
  // Resolves the draft again with the freshly loaded invoice, so that the rest is based on the
  // balance after the earlier payment. The lists can be empty, because a draft that got this far
  // has its source.
  const { draft: rest } = resolveInvoicePaymentDraft(draft, [invoice], [], []);
  return { message, rest, isEarlier: true };
}

/**
 * The plain conversation for one payment. The functions below use it to read the open draft and to
 * continue it.
 */
const talk = createMoneyConversation(kind);

/** Completes short invoice numbers: "sorry ni HC-344" (sorry, it's HC-344). */
async function withNumbers(turn: Turn): Promise<Turn> {
  // Numbers are completed only while a payment is open; other messages pass through unchanged and
  // load no invoices.
  if (!talk.openIn(turn.session)) return turn;
  const words = await completeInvoiceNumbers(turn.typedText, () => loadUnpaidInvoicesOnce(turn));
  return words === turn.typedText ? turn : { ...turn, typedText: words, normalizedText: words };
}

/**
 * Gives each invoice of a batch its own account: "QT-0355 iende QIM dollars, HC-0368 iende HARBO dollars" (… goes to
 * …).
 */
async function intoOwnAccounts(turn: Turn): Promise<AssistantTurnResult | null> {
  const { typedText, session } = turn;
  const { batchInvoicePayDraft: batch } = session;
  const draft = talk.openIn(session);
  const numbers = findAllInvoiceReferences(typedText);
  const hasAmount = readMentionedAmounts(typedText).some(({ isDoubtful }) => !isDoubtful);
  // Applies only inside a batch, to a message with at least two invoice numbers and no clear
  // amount. Anything else is left to the normal reply handling.
  if (!batch || !draft || numbers.length < 2 || hasAmount) return null;
  const accountOf = await readInvoiceAccountNames(turn, numbers);
  // The names are keyed by invoice number in lower case. If the open invoice isn't among them, the
  // message isn't handled here.
  const accountLabel = accountOf?.[draft.invoiceNumber?.toLowerCase() ?? ''];
  if (!accountLabel) return null;
  // The ids are cleared so that `resolve` loads the lists again and finds the account by its new
  // label. With an old id left in place, the new label wouldn't be looked up.
  const into = { paymentType: 'bank', accountId: undefined, accountLabel, supplierId: undefined } as const;
  const held = { ...session, batchInvoicePayDraft: { ...batch, accountOf } };
  // The text is emptied because it has been used up: read again, its other invoice numbers could
  // be taken as a change to the open payment. `held` keeps the accounts for the invoices still to
  // come.
  return talk.goOn(
    { ...draft, ...into, supplierLabel: undefined },
    { ...turn, typedText: '', normalizedText: '', session: held },
  );
}

/** Removes invoices from the batch and continues with the others: "HC-0287 iache kwanza" (leave HC-0287 for now). */
async function leaveOut(turn: Turn): Promise<AssistantTurnResult | null> {
  const draft = talk.openIn(turn.session);
  const left = draft && removeExcludedInvoices(turn.typedText, turn.session);
  if (!left) return null;
  const { labels, rest, session } = left;
  // Words that weren't understood are quoted back, so the user sees that they had no effect.
  const message = `${labels.join(', ')}: haitalipwa sasa.${rest && ` Sijachukua: "${rest}".`}`;
  // If the open invoice is itself left out, its payment ends as cancelled and its draft is
  // cleared, while the updated session is kept. Otherwise the open payment goes on, with its next
  // question below the message.
  if (labels.includes(draft.invoiceNumber ?? '')) {
    const ended = { slot: talk.slot, draft, outcome: 'cancelled' } as const;
    return { message, session: { ...session, invoicePaymentDraft: null }, ended };
  }
  const next = await talk.goOn(draft, { ...turn, typedText: '', normalizedText: '', session });
  return { ...next, message: `${message}\n\n${next.message}` };
}

/** Replies that are about other invoices in the batch. */
const besidePayment = async (turn: Turn) => (await leaveOut(turn)) ?? (await intoOwnAccounts(turn));

/**
 * The spread must come first, so that the two methods below replace those of `talk`.
 */
export const invoicePaymentConversation: MoneyConversation<Draft> = {
  ...talk,
  // Numbers are completed before anything else, because the batch steps recognise invoices by
  // them. `besidePayment` returns null for a reply that concerns just the open payment, which then
  // goes to `talk`.
  async answer(typed) {
    const turn = await withNumbers(typed);
    return (await besidePayment(turn)) ?? talk.answer(turn);
  },
  // Follows the same order as `answer`, but may return null to show that the message wasn't taken;
  // `talk` may have no `takes` at all.
  async takes(typed) {
    const turn = await withNumbers(typed);
    return (await besidePayment(turn)) ?? (await talk.takes?.(turn)) ?? null;
  },
};
