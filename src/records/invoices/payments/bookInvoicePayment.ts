import { createTurns } from '@/core/actions/turns';
import { createKeptEntries } from '@/core/caches/keptEntries';
import { apiPath } from '@/core/http/apiPath';
import { ApiRequestError } from '@/core/http/apiRequestError';
import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { fileFacts, type RecordName } from '@/core/http/openSubmission';
import { submissionFailure } from '@/core/http/requireBooked';
import { isUnknownSaveStatus } from '@/core/http/submissionKey';
import { closeSubmission, readSubmissions, type Submission, submitOnce } from '@/core/http/submissionMemory';
import { UNCLEAR_WRITE_MESSAGE } from '@/core/http/unclearWrite';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { LATEST_NOT_LOADED } from '@/core/json/latestRecord';
import type { ChosenDocument } from '@/platform/documentPicker';
import { type DualAmount, formatInvoiceDualBalancePair } from '@/records/invoices/invoiceBalance';
import { normalizeSingleEntityRecord } from '@/records/replyRows';
import {
  findBooked,
  findTried,
  invoiceBefore,
  isPaymentOf,
  isSame,
  type OpenPayment,
  paidAmounts,
  readInvoiceBefore,
  type TriedPayment,
} from './openPayment';
import { knowsInvoiceTransactions, readInvoiceTransactions } from './paymentLines';
import { postingKeyForInvoice, releaseInvoicePostingKey } from './postingKeys';

/** A payment as the server takes it. */
export interface SentPayment {
  readonly fields: JsonRecord;
  readonly file: ChosenDocument | null;
}

export interface NewPayment extends SentPayment {
  /** Names the form that it comes from: sent again from there, it is the same payment. */
  readonly form: string;
  /** What the user calls the invoice. */
  readonly invoiceName?: string;
}

export interface BookedPayment {
  readonly amounts: DualAmount;
  /** It was sent before and had no answer. What was sent now is not in the books. */
  readonly isEarlier: boolean;
}

const DETAIL_TIMEOUT_MS = 60_000;
const UPLOAD_TIMEOUT_MS = 120_000;

/** Of the invoices that have an open payment. */
const invoicesBefore = createKeptEntries('harbo.invoice-open-payments.v1', readInvoiceBefore);
/** What was booked of each form, for one that doesn't know yet: another may have found it in the books. */
const bookedOf = new Map<string, TriedPayment>();
const turns = new Map<string, ReturnType<typeof createTurns>>();

/** Payments of the same invoice go out one after another: each is known by what it changed. */
function inTurn<T>(invoiceId: string, work: () => Promise<T>): Promise<T> {
  const turn = turns.get(invoiceId) ?? createTurns();
  turns.set(invoiceId, turn);
  return turn(work);
}

const recordOf = (invoiceId: string): RecordName => `invoice:${invoiceId}`;

/** The payment of an invoice that has had no clear answer yet, from wherever it was sent. */
async function openPaymentOf(invoiceId: string): Promise<OpenPayment | null> {
  const open = (await readSubmissions()).find(({ records }) => records.includes(recordOf(invoiceId)));
  if (!open) return null;
  const before = (await invoicesBefore.get(invoiceId)) ?? { unpaid: { tzs: 0, usd: 0 }, payments: null };
  return { tries: open.contents.map((fields) => ({ form: open.form, fields })), before };
}

/**
 * Books what a customer paid, once however often it is sent. When no clear answer comes, the invoice tells whether it
 * was booked; where that can't be seen either, it fails as an unclear write, and nothing else pays the invoice until
 * that one is settled.
 */
export function bookInvoicePayment(token: string, invoiceId: string, payment: NewPayment): Promise<BookedPayment> {
  return inTurn(invoiceId, async () => {
    const sent: TriedPayment = { form: payment.form, fields: payment.fields };
    const known = bookedOf.get(payment.form);
    if (known) return outcome(known, sent);
    const invoice = await readInvoice(token, invoiceId);
    const open = await openPaymentOf(invoiceId);
    const earlier = open && findBooked(open, invoice);
    if (earlier) return confirm(invoiceId, earlier, sent);

    const before = open?.before ?? invoiceBefore(invoice);
    if (!open) {
      await invoicesBefore.change(invoiceId, () => before);
      // Its last payment may have been settled elsewhere.
      await releaseInvoicePostingKey(invoiceId);
    }
    const tried: OpenPayment = { tries: [...(open?.tries ?? []), sent], before };
    const ending = await submitOnce(
      token,
      submissionOf(token, invoiceId, payment, await postingKeyForInvoice(invoiceId)),
    );
    switch (ending.status) {
      case 'booked':
      case 'booked before': {
        if (!open) return confirm(invoiceId, sent, sent);
        // It may be the answer to an earlier try.
        const told = isJsonRecord(ending.answer) && findTried(tried.tries, [ending.answer]);
        if (told) return confirm(invoiceId, told, sent);
        const now = await readInvoice(token, invoiceId).catch((error) => Promise.reject(unclear(error)));
        return confirm(invoiceId, findBooked(tried, now) ?? sent, sent);
      }
      case 'unknown': {
        const now = await readInvoice(token, invoiceId).catch(() => null);
        const booked = now && findBooked(tried, now);
        if (!booked) throw unclear(ending.error);
        return confirm(invoiceId, booked, sent);
      }
      default:
        throw submissionFailure(ending, 'Could not record payment.');
    }
  });
}

function submissionOf(token: string, invoiceId: string, payment: NewPayment, newKey: string): Submission {
  const { fields, file, form, invoiceName = 'Invoice' } = payment;
  const path = apiPath`/transactions/${invoiceId}`;
  const paid = formatInvoiceDualBalancePair(paidAmounts(fields));
  const submission = { path, title: `${invoiceName} · ${paid}`, records: [recordOf(invoiceId)], form, newKey };
  if (!file) return { ...submission, content: fields };
  const timeoutMs = UPLOAD_TIMEOUT_MS;
  return {
    ...submission,
    content: { ...fields, attachment: fileFacts(file) },
    timeoutMs,
    send: (once) => mutateAuthedResource('POST', path, token, formOf(fields, file), { ...once, timeoutMs }),
  };
}

async function confirm(invoiceId: string, booked: TriedPayment, sent: TriedPayment | null): Promise<BookedPayment> {
  bookedOf.set(booked.form, booked);
  const settled = (await readSubmissions()).filter(({ records }) => records.includes(recordOf(invoiceId)));
  for (const { key } of settled) await closeSubmission(key);
  await releaseInvoicePostingKey(invoiceId);
  await invoicesBefore.change(invoiceId, () => null);
  return outcome(booked, sent);
}

function outcome(booked: TriedPayment, sent: TriedPayment | null): BookedPayment {
  return { amounts: paidAmounts(booked.fields), isEarlier: !sent || !isSamePayment(booked, sent) };
}

function isSamePayment(a: TriedPayment, b: TriedPayment): boolean {
  return a.form === b.form && isSame(paidAmounts(a.fields), paidAmounts(b.fields));
}

/** What became of an earlier payment of this invoice that had no answer; null when there is none, or still no answer. */
export function settleOpenPayment(token: string, invoiceId: string): Promise<BookedPayment | null> {
  return inTurn(invoiceId, async () => {
    const open = await openPaymentOf(invoiceId);
    const booked = open && findBooked(open, await readInvoice(token, invoiceId));
    return booked ? confirm(invoiceId, booked, null) : null;
  });
}

/** Corrects a payment. Without a clear answer, the payment's own record tells whether it was done. */
export async function correctInvoicePayment(
  token: string,
  invoiceId: string,
  paymentId: string,
  payment: SentPayment,
): Promise<void> {
  const corrected = { ...payment, fields: { transaction_id: paymentId, ...payment.fields } };
  const answer = await send(apiPath`/transactions/update/transaction/${paymentId}`, token, corrected);
  if ('refusal' in answer) throw answer.refusal;
  if ('reply' in answer) return;
  const now = await findPayment(token, invoiceId, paymentId).catch(() => null);
  if (!now || !isPaymentOf(now, payment.fields)) throw answer.doubt;
}

export async function removeInvoicePayment(token: string, invoiceId: string, paymentId: string): Promise<void> {
  try {
    await mutateAuthedResource('DELETE', apiPath`/transactions/${paymentId}`, token, {});
  } catch (error) {
    if (!isUnknownSaveStatus(error)) throw error;
    const now = await findPayment(token, invoiceId, paymentId).catch(() => null);
    if (now !== undefined) throw unclear(error);
  }
}

/** The invoice with its payments, as the server has it now. */
export async function readInvoice(token: string, invoiceId: string): Promise<JsonRecord> {
  const options = { priority: true, timeoutMs: DETAIL_TIMEOUT_MS };
  const reply = await fetchAuthedResource(apiPath`/invoices/${invoiceId}`, token, options);
  const invoice = normalizeSingleEntityRecord(reply);
  if (!invoice) throw new Error('Could not read invoice details from the server.');
  return invoice;
}

/** A payment and its invoice as they are now. Ask for them before you correct the payment. */
export async function readInvoicePayment(
  token: string,
  invoiceId: string,
  paymentId: string,
): Promise<{ readonly invoice: JsonRecord; readonly payment: JsonRecord }> {
  const invoice = await readInvoice(token, invoiceId).catch(() => null);
  const payment = invoice && paymentOf(invoice, paymentId);
  if (payment === undefined) throw new Error('Nothing was saved, because this payment was deleted meanwhile.');
  if (!invoice || !payment) throw new Error(LATEST_NOT_LOADED);
  return { invoice, payment };
}

async function findPayment(token: string, invoiceId: string, paymentId: string) {
  return paymentOf(await readInvoice(token, invoiceId), paymentId);
}

/** Undefined when the invoice no longer has it, null when it doesn't say. */
function paymentOf(invoice: JsonRecord, paymentId: string): JsonRecord | null | undefined {
  if (!knowsInvoiceTransactions(invoice)) return null;
  return readInvoiceTransactions(invoice).find(({ id }) => fieldText(id) === paymentId);
}

type Answer = { readonly reply: unknown } | { readonly refusal: unknown } | { readonly doubt: ApiRequestError };

async function send(path: string, token: string, payment: SentPayment): Promise<Answer> {
  const { fields, file } = payment;
  const body = file ? formOf(fields, file) : fields;
  const timeoutMs = file ? UPLOAD_TIMEOUT_MS : undefined;
  try {
    return { reply: await mutateAuthedResource('POST', path, token, body, { timeoutMs }) };
  } catch (error) {
    return isUnknownSaveStatus(error) ? { doubt: unclear(error) } : { refusal: error };
  }
}

function formOf(fields: JsonRecord, file: ChosenDocument): FormData {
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
  return new ApiRequestError(UNCLEAR_WRITE_MESSAGE, { request, response, unclearWrite: true });
}
