import { createTurns } from '@/core/actions/turns';
import { createKeptEntries } from '@/core/caches/keptEntries';
import { apiPath } from '@/core/http/apiPath';
import { ApiRequestError } from '@/core/http/apiRequestError';
import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { isUnknownSaveStatus } from '@/core/http/submissionKey';
import { UNCLEAR_WRITE_MESSAGE } from '@/core/http/unclearWrite';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import type { ChosenDocument } from '@/platform/documentPicker';

import { normalizeSingleEntityRecord } from '../replyRows';
import type { DualAmount } from './invoiceBalance';
import {
  findBooked,
  findTried,
  isPaymentOf,
  isSame,
  openPaymentOn,
  paidAmounts,
  readOpenPayment,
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
}

export interface BookedPayment {
  readonly amounts: DualAmount;
  /** It was sent before and had no answer. What was sent now is not in the books. */
  readonly isEarlier: boolean;
}

const DETAIL_TIMEOUT_MS = 60_000;
const UPLOAD_TIMEOUT_MS = 120_000;

const openPayments = createKeptEntries('harbo.invoice-open-payments.v1', readOpenPayment);
/** What was booked of each form, for one that doesn't know yet: another may have found it in the books. */
const bookedOf = new Map<string, TriedPayment>();
const turns = new Map<string, ReturnType<typeof createTurns>>();

/** Payments of the same invoice go out one after another: each is known by what it changed. */
function inTurn<T>(invoiceId: string, work: () => Promise<T>): Promise<T> {
  const turn = turns.get(invoiceId) ?? createTurns();
  turns.set(invoiceId, turn);
  return turn(work);
}

/**
 * Books what a customer paid, once however often it is sent. When no clear answer comes, the invoice tells whether it
 * was booked; where that can't be seen either, it fails as an unclear write, and its key stays for the next try.
 */
export function bookInvoicePayment(token: string, invoiceId: string, payment: NewPayment): Promise<BookedPayment> {
  return inTurn(invoiceId, async () => {
    const sent: TriedPayment = { form: payment.form, fields: payment.fields };
    const known = bookedOf.get(payment.form);
    if (known) return outcome(known, sent);
    const before = await readInvoice(token, invoiceId);
    const open = await openPayments.get(invoiceId);
    const earlier = open && findBooked(open, before);
    if (earlier) return confirm(invoiceId, earlier, sent);

    const others = open?.tries.filter((other) => !isSamePayment(other, sent)) ?? [];
    const tried = openPaymentOn(before, [...others, sent]);
    await openPayments.change(invoiceId, () => tried);
    const idempotencyKey = await postingKeyForInvoice(invoiceId);
    const answer = await send(apiPath`/transactions/${invoiceId}`, token, payment, idempotencyKey);
    if ('refusal' in answer) {
      await openPayments.change(invoiceId, () => open);
      throw answer.refusal;
    }
    if ('doubt' in answer) {
      const now = await readInvoice(token, invoiceId).catch(() => null);
      const booked = now && findBooked(tried, now);
      if (!booked) throw answer.doubt;
      return confirm(invoiceId, booked, sent);
    }
    if (!open) return confirm(invoiceId, sent, sent);
    // It may be the answer to an earlier try.
    const told = isJsonRecord(answer.reply) && findTried(tried.tries, [answer.reply]);
    if (told) return confirm(invoiceId, told, sent);
    const now = await readInvoice(token, invoiceId).catch((error) => Promise.reject(unclear(error)));
    return confirm(invoiceId, findBooked(tried, now) ?? sent, sent);
  });
}

async function confirm(invoiceId: string, booked: TriedPayment, sent: TriedPayment | null): Promise<BookedPayment> {
  bookedOf.set(booked.form, booked);
  await releaseInvoicePostingKey(invoiceId);
  await openPayments.change(invoiceId, () => null);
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
    const open = await openPayments.get(invoiceId);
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
    if (!isDoubtful(error)) throw error;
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

/** Undefined when the invoice no longer has it, null when it doesn't say. */
async function findPayment(token: string, invoiceId: string, paymentId: string) {
  const invoice = await readInvoice(token, invoiceId);
  if (!knowsInvoiceTransactions(invoice)) return null;
  return readInvoiceTransactions(invoice).find(({ id }) => fieldText(id) === paymentId);
}

type Answer = { readonly reply: unknown } | { readonly refusal: unknown } | { readonly doubt: ApiRequestError };

async function send(path: string, token: string, payment: SentPayment, idempotencyKey?: string): Promise<Answer> {
  const { fields, file } = payment;
  const body = file ? formOf(fields, file) : fields;
  const timeoutMs = file ? UPLOAD_TIMEOUT_MS : undefined;
  try {
    return { reply: await mutateAuthedResource('POST', path, token, body, { idempotencyKey, timeoutMs }) };
  } catch (error) {
    return isDoubtful(error) ? { doubt: unclear(error) } : { refusal: error };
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

/** The server says "unexpected error occurred" also after it has booked a payment. */
function isDoubtful(error: unknown): boolean {
  return isUnknownSaveStatus(error) || /unexpected error occurr?ed/i.test(parseApiError(error, ''));
}

function unclear(error: unknown): ApiRequestError {
  const { request, response } = error instanceof ApiRequestError ? error : {};
  return new ApiRequestError(UNCLEAR_WRITE_MESSAGE, { request, response, unclearWrite: true });
}
