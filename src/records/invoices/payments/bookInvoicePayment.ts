import { createTaskQueue } from '@/core/actions/taskQueue';
import { createStoredEntries } from '@/core/caches/storedEntries';
import { apiPath } from '@/core/http/apiPath';
import { ApiRequestError } from '@/core/http/apiRequestError';
import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { buildSubmissionError } from '@/core/http/requireBooked';
import { isUnknownSaveStatus } from '@/core/http/submissionKey';
import { closeSubmission, loadUnconfirmedSubmissions, type Submission, submitOnce } from '@/core/http/submissionMemory';
import { describeFile, type RecordName } from '@/core/http/unconfirmedSubmission';
import { UNCONFIRMED_WRITE_MESSAGE } from '@/core/http/unconfirmedWrite';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { LATEST_NOT_LOADED } from '@/core/json/mergeWithLatest';
import type { PickedDocument } from '@/platform/documentPicker';
import { type DualAmount, formatInvoiceDualBalancePair } from '@/records/invoices/invoiceBalance';
import { normalizeSingleEntityRecord } from '@/records/replyRows';
import { hasInvoiceTransactionData, readInvoiceTransactions } from './paymentLines';
import { postingKeyForInvoice, releaseInvoicePostingKey } from './postingKeys';
import {
  buildInvoiceSnapshot,
  findBookedAttempt,
  findMatchingAttempt,
  isSameDualAmount,
  matchesSentPayment,
  type PaymentAttempt,
  readInvoiceSnapshot,
  readPaymentAmounts,
  type UnconfirmedPayment,
} from './unconfirmedPayment';

/** A payment in the format that the server expects. */
export interface InvoicePaymentRequest {
  readonly fields: JsonRecord;
  readonly file: PickedDocument | null;
}

export interface NewInvoicePayment extends InvoicePaymentRequest {
  /** Id of the form. A payment that is sent again from the same form is a retry. */
  readonly form: string;
  /** Name of the invoice, as the user knows it. */
  readonly invoiceName?: string;
}

export interface BookedPayment {
  readonly amounts: DualAmount;
  /** True if an earlier payment turned out to be booked, and the one just sent wasn't. */
  readonly isEarlier: boolean;
}

const DETAIL_TIMEOUT_MS = 60_000;
const UPLOAD_TIMEOUT_MS = 120_000;

/** Invoices as they were before their unconfirmed payment was sent. */
const invoicesBefore = createStoredEntries('harbo.invoice-open-payments.v1', readInvoiceSnapshot);
/** Booked payments by form. The form that sent a payment may not know yet that it was booked. */
const bookedOf = new Map<string, PaymentAttempt>();
const turns = new Map<string, ReturnType<typeof createTaskQueue>>();

/** Payments on the same invoice are sent one after another, because we recognise each by what it changes. */
function inTurn<T>(invoiceId: string, work: () => Promise<T>): Promise<T> {
  const turn = turns.get(invoiceId) ?? createTaskQueue();
  turns.set(invoiceId, turn);
  return turn(work);
}

const recordOf = (invoiceId: string): RecordName => `invoice:${invoiceId}`;

/** The unconfirmed payment on an invoice, whichever form has sent it. */
async function openPaymentOf(invoiceId: string): Promise<UnconfirmedPayment | null> {
  const open = (await loadUnconfirmedSubmissions()).find(({ records }) => records.includes(recordOf(invoiceId)));
  if (!open) return null;
  const before = (await invoicesBefore.get(invoiceId)) ?? { unpaid: { tzs: 0, usd: 0 }, payments: null };
  return { tries: open.contents.map((fields) => ({ form: open.form, fields })), before };
}

/**
 * Books a customer's payment only once, however often it is sent. Without a clear answer, the invoice shows whether it
 * was booked. If we still don't know, this fails as an unclear write, and the invoice takes no other payment until this
 * one is settled.
 */
export function bookInvoicePayment(
  token: string,
  invoiceId: string,
  payment: NewInvoicePayment,
): Promise<BookedPayment> {
  return inTurn(invoiceId, async () => {
    const sent: PaymentAttempt = { form: payment.form, fields: payment.fields };
    const known = bookedOf.get(payment.form);
    if (known) return outcome(known, sent);
    const open = await openPaymentOf(invoiceId);
    // Without the invoice, nobody knows whether an earlier payment was booked.
    const invoice = await loadInvoice(token, invoiceId).catch((error) => Promise.reject(open ? unclear(error) : error));
    const earlier = open && findBookedAttempt(open, invoice);
    if (earlier) return confirm(invoiceId, earlier, sent);

    const before = open?.before ?? buildInvoiceSnapshot(invoice);
    if (!open) {
      await invoicesBefore.change(invoiceId, () => before);
      // The last payment may have been confirmed elsewhere.
      await releaseInvoicePostingKey(invoiceId);
    }
    const tried: UnconfirmedPayment = { tries: [...(open?.tries ?? []), sent], before };
    const ending = await submitOnce(
      token,
      submissionOf(token, invoiceId, payment, await postingKeyForInvoice(invoiceId)),
    );
    switch (ending.status) {
      case 'booked':
      case 'booked before': {
        if (!open) return confirm(invoiceId, sent, sent);
        // The server may be answering an earlier attempt.
        const told = isJsonRecord(ending.answer) && findMatchingAttempt(tried.tries, [ending.answer]);
        if (told) return confirm(invoiceId, told, sent);
        const now = await loadInvoice(token, invoiceId).catch((error) => Promise.reject(unclear(error)));
        return confirm(invoiceId, findBookedAttempt(tried, now) ?? sent, sent);
      }
      case 'unknown': {
        const now = await loadInvoice(token, invoiceId).catch(() => null);
        const booked = now && findBookedAttempt(tried, now);
        if (!booked) throw unclear(ending.error);
        return confirm(invoiceId, booked, sent);
      }
      default:
        throw buildSubmissionError(ending, 'Could not record payment.');
    }
  });
}

function submissionOf(token: string, invoiceId: string, payment: NewInvoicePayment, newKey: string): Submission {
  const { fields, file, form, invoiceName = 'Invoice' } = payment;
  const path = apiPath`/transactions/${invoiceId}`;
  const paid = formatInvoiceDualBalancePair(readPaymentAmounts(fields));
  const submission = { path, title: `${invoiceName} · ${paid}`, records: [recordOf(invoiceId)], form, newKey };
  if (!file) return { ...submission, content: fields };
  const timeoutMs = UPLOAD_TIMEOUT_MS;
  return {
    ...submission,
    content: { ...fields, attachment: describeFile(file) },
    timeoutMs,
    send: (once) => mutateAuthedResource('POST', path, token, formOf(fields, file), { ...once, timeoutMs }),
  };
}

async function confirm(invoiceId: string, booked: PaymentAttempt, sent: PaymentAttempt | null): Promise<BookedPayment> {
  bookedOf.set(booked.form, booked);
  const settled = (await loadUnconfirmedSubmissions()).filter(({ records }) => records.includes(recordOf(invoiceId)));
  for (const { key } of settled) await closeSubmission(key);
  await releaseInvoicePostingKey(invoiceId);
  await invoicesBefore.change(invoiceId, () => null);
  return outcome(booked, sent);
}

function outcome(booked: PaymentAttempt, sent: PaymentAttempt | null): BookedPayment {
  return { amounts: readPaymentAmounts(booked.fields), isEarlier: !sent || !isSamePayment(booked, sent) };
}

function isSamePayment(a: PaymentAttempt, b: PaymentAttempt): boolean {
  return a.form === b.form && isSameDualAmount(readPaymentAmounts(a.fields), readPaymentAmounts(b.fields));
}

/** Checks whether the invoice's unconfirmed payment was booked. Null if there is none, or if we still don't know. */
export function checkUnconfirmedPayment(token: string, invoiceId: string): Promise<BookedPayment | null> {
  return inTurn(invoiceId, async () => {
    const open = await openPaymentOf(invoiceId);
    const booked = open && findBookedAttempt(open, await loadInvoice(token, invoiceId));
    return booked ? confirm(invoiceId, booked, null) : null;
  });
}

/** Corrects a payment. Without a clear answer, the saved payment shows whether it was changed. */
export async function correctInvoicePayment(
  token: string,
  invoiceId: string,
  paymentId: string,
  payment: InvoicePaymentRequest,
): Promise<void> {
  const corrected = { ...payment, fields: { transaction_id: paymentId, ...payment.fields } };
  const answer = await send(apiPath`/transactions/update/transaction/${paymentId}`, token, corrected);
  if ('refusal' in answer) throw answer.refusal;
  if ('reply' in answer) return;
  const now = await findPayment(token, invoiceId, paymentId).catch(() => null);
  if (!now || !matchesSentPayment(now, payment.fields)) throw answer.doubt;
}

export async function sendInvoicePaymentDeletion(token: string, invoiceId: string, paymentId: string): Promise<void> {
  try {
    await mutateAuthedResource('DELETE', apiPath`/transactions/${paymentId}`, token, {});
  } catch (error) {
    if (!isUnknownSaveStatus(error)) throw error;
    const now = await findPayment(token, invoiceId, paymentId).catch(() => null);
    if (now !== undefined) throw unclear(error);
  }
}

/** Loads the invoice with its payments. */
export async function loadInvoice(token: string, invoiceId: string): Promise<JsonRecord> {
  const options = { priority: true, timeoutMs: DETAIL_TIMEOUT_MS };
  const reply = await fetchAuthedResource(apiPath`/invoices/${invoiceId}`, token, options);
  const invoice = normalizeSingleEntityRecord(reply);
  if (!invoice) throw new Error('Could not read invoice details from the server.');
  return invoice;
}

/** Loads a payment and its invoice. Call this before you correct the payment. */
export async function loadInvoicePayment(
  token: string,
  invoiceId: string,
  paymentId: string,
): Promise<{ readonly invoice: JsonRecord; readonly payment: JsonRecord }> {
  const invoice = await loadInvoice(token, invoiceId).catch(() => null);
  const payment = invoice && paymentOf(invoice, paymentId);
  if (payment === undefined) throw new Error("Your change wasn't saved, because this payment has been deleted.");
  if (!invoice || !payment) throw new Error(LATEST_NOT_LOADED);
  return { invoice, payment };
}

async function findPayment(token: string, invoiceId: string, paymentId: string) {
  return paymentOf(await loadInvoice(token, invoiceId), paymentId);
}

/** Undefined if the invoice no longer has this payment. Null if we don't know its payments. */
function paymentOf(invoice: JsonRecord, paymentId: string): JsonRecord | null | undefined {
  if (!hasInvoiceTransactionData(invoice)) return null;
  return readInvoiceTransactions(invoice).find(({ id }) => fieldText(id) === paymentId);
}

type Answer = { readonly reply: unknown } | { readonly refusal: unknown } | { readonly doubt: ApiRequestError };

async function send(path: string, token: string, payment: InvoicePaymentRequest): Promise<Answer> {
  const { fields, file } = payment;
  const body = file ? formOf(fields, file) : fields;
  const timeoutMs = file ? UPLOAD_TIMEOUT_MS : undefined;
  try {
    return { reply: await mutateAuthedResource('POST', path, token, body, { timeoutMs }) };
  } catch (error) {
    return isUnknownSaveStatus(error) ? { doubt: unclear(error) } : { refusal: error };
  }
}

function formOf(fields: JsonRecord, file: PickedDocument): FormData {
  const form = new FormData();
  for (const [name, value] of Object.entries(fields)) {
    if (typeof value === 'boolean') form.append(name, value ? '1' : '0');
    else if (value !== null && value !== undefined) form.append(name, String(value));
  }
  file.addTo(form, 'attachment');
  return form;
}

function unclear(error: unknown): ApiRequestError {
  const { request, response } = error instanceof ApiRequestError ? error : {};
  return new ApiRequestError(UNCONFIRMED_WRITE_MESSAGE, { request, response, isUnconfirmedWrite: true });
}
