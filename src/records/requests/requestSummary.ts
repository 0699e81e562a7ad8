import { fieldText, isJsonRecord } from '@/core/json/jsonRecord';
import { looksLikeUuid } from '@/core/json/looksLikeUuid';
import { joinFilled } from '@/core/json/recordFields';
import { amountOrNull, amountOrZero } from '@/core/money/amounts';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { SHORT_MONTHS } from '@/core/time/businessTime';
import { parseTime } from '@/core/time/parseTime';
import { getBrowserPage } from '@/platform/browserPage';
import { getBuildSetting } from '@/platform/buildConfig';

import { isRequestKind, REQUEST_KINDS, type RequestKind } from './requestKinds';

/** A request for money or fuel, with the fields of all screens that have one. */
export interface RequestSummarySource {
  readonly id?: unknown;
  readonly display_reference?: unknown;
  readonly requester_name?: unknown;
  readonly purpose?: unknown;
  readonly truck?: unknown;
  readonly trailer?: unknown;
  readonly route?: unknown;
  readonly created_at?: unknown;
  readonly requested_at?: unknown;
  readonly requested_amount?: unknown;
  readonly amount?: unknown;
  readonly approved_amount?: unknown;
  readonly paid_amount?: unknown;
  readonly outstanding_amount?: unknown;
  readonly remaining_amount?: unknown;
  readonly currency?: unknown;
  readonly payment_state_label?: unknown;
  readonly current_status_label?: unknown;
  readonly status?: unknown;
  /** True once the provider has delivered the money. False if the record says that it wasn't sent. */
  readonly money_delivered?: unknown;
  readonly money_sent_amount?: unknown;
  /** Amount that is only recorded in the books. */
  readonly ledger_recorded_amount?: unknown;
  readonly provider_receipt?: unknown;
  readonly receipt?: unknown;
  readonly provider_ref?: unknown;
  readonly receive_destination?: unknown;
  readonly payout_destination?: unknown;
}

/** The office approves drivers' "loading_wait" as "mileage_overstay". Any other text is printed as it is. */
export type RequestSummaryKind = RequestKind | 'loading_wait' | (string & {});

type SummaryRow = readonly [label: string, value: string];

export interface RequestSummaryDocument {
  readonly title: string;
  readonly fileBase: string;
  readonly sections: readonly [{ readonly heading: string; readonly rows: readonly SummaryRow[] }];
  /** Empty if the request has no id. */
  readonly link: string;
}

export const REQUEST_SUMMARY_DOCUMENT_TYPE = 'Payment request — not proof of payment.';
export const PAYMENT_CONFIRMATION_DOCUMENT_TYPE = 'Payment confirmation / receipt';

const MASKED = /[•*]/;
const UUID_LENGTH = 36;
const MISSING = '—';

/** A summary of a request for people outside the app. Only called a receipt if the provider has issued one. */
export function buildRequestSummaryDocument(
  request: RequestSummarySource,
  kind: RequestSummaryKind,
  { exportedAt = new Date(), includeLink = true }: { readonly exportedAt?: Date; readonly includeLink?: boolean } = {},
): RequestSummaryDocument {
  const id = plainText(request.id);
  const currency = plainText(request.currency) || 'TZS';
  const title = providerConfirmedPayment(request) ? PAYMENT_CONFIRMATION_DOCUMENT_TYPE : REQUEST_SUMMARY_DOCUMENT_TYPE;
  const link = id && requestSummaryLink(kind, id);
  const money = (amount: unknown) => formatRequestAmount(amount, currency);
  const category = kindLabel(kind);
  const requested = money(request.requested_amount ?? request.amount);
  const purpose = plainText(request.purpose);
  // Long ids aren't printed, because nobody can find a request by them on paper.
  const reference =
    [plainText(request.display_reference), id].find(
      (text) => text !== '' && !looksLikeUuid(text.slice(-UUID_LENGTH)),
    ) ?? joinFilled([category, requested !== MISSING && requested, !looksLikeAccountNumber(purpose) && purpose], ' · ');
  const rows: readonly (SummaryRow | false)[] = [
    ['Field', 'Value'],
    ['Document type', title],
    ['Money movement', requestMoneyMovementLine(request)],
    typedRow('Driver / requester', plainText(request.requester_name) || MISSING),
    typedRow('Purpose', purpose || MISSING),
    ['Category', category],
    typedRow('Truck', plainText(request.truck)),
    typedRow('Trailer', plainText(request.trailer)),
    typedRow('Route / trip', plainText(request.route)),
    filledRow('Date', writtenTime(fieldText(request.created_at) || fieldText(request.requested_at))),
    ['Requested', requested],
    ['Approved', money(request.approved_amount)],
    ['Paid', money(request.paid_amount)],
    ['Outstanding', money(request.outstanding_amount ?? request.remaining_amount)],
    ['Currency', currency],
    typedRow('Current status', statusTexts(request).find(Boolean) ?? MISSING),
    ['Receiving destination', receivingDestination(request)],
    ['Request reference', reference],
    ['Exported at', formatRequestExportTimestamp(exportedAt)],
    includeLink && filledRow('Login-required link', link),
    includeLink && link !== '' && ['Link note', 'Login required. Opening this link never approves or pays.'],
  ];
  return {
    title,
    fileBase: `request-summary-${reference}`,
    sections: [{ heading: title, rows: rows.filter((row) => row !== false) }],
    link,
  };
}

function kindLabel(kind: RequestSummaryKind): string {
  if (kind === 'loading_wait') return 'Loading waiting allowance';
  return isRequestKind(kind) ? REQUEST_KINDS[kind].one : kind;
}

/** Opens the request among the approvals in the web app. The reader must sign in first. */
export function requestSummaryLink(kind: string, id: string): string {
  const page = getBrowserPage();
  return buildRequestLink(page ? new URL(page.address()).origin : getBuildSetting('webOrigin'), kind, id);
}

export function buildRequestLink(origin: string, kind: string, id: string): string {
  return `${origin}/?open=requests-approvals&kind=${encodeURIComponent(kind)}&id=${encodeURIComponent(id)}`;
}

/** The only proof that money has arrived: the provider confirms it, with an amount and a receipt. */
export function providerConfirmedPayment(request: RequestSummarySource): boolean {
  return (
    request.money_delivered === true && amountOrZero(request.money_sent_amount) > 0 && providerReceipt(request) !== ''
  );
}

/** What the record proves about money that was sent. */
export function requestMoneyMovementLine(request: RequestSummarySource): string {
  if (providerConfirmedPayment(request)) return `Provider-confirmed payment. Receipt ${providerReceipt(request)}.`;
  const status = statusTexts(request).join(' ').toLowerCase();
  const isDelivered = request.money_delivered === true;
  if (status.includes('approved') && !isDelivered) {
    return 'Approved is not money delivered. Payment request — not proof of payment.';
  }
  const isOnlyBooked = request.money_delivered === false && amountOrZero(request.ledger_recorded_amount) > 0;
  if (isOnlyBooked || status.includes('money not sent') || status.includes('not externally delivered')) {
    return 'Ledger-only recording. This is not money delivered.';
  }
  if (amountOrZero(request.paid_amount) > 0 && amountOrZero(request.money_sent_amount) <= 0 && !isDelivered) {
    return 'Paid amount is recorded on the request. This is not a payment receipt.';
  }
  return 'Payment request — not proof of payment. Saving or sharing does not pay, resubmit, or create an expense.';
}

/** Such as "05 Mar 2026, 09:07 EAT", the same on every device. */
export function formatRequestExportTimestamp(moment: Date | number, timeZone = 'Africa/Dar_es_Salaam'): string {
  const format = new Intl.DateTimeFormat('en-GB', {
    timeZone,
    year: 'numeric',
    month: 'numeric',
    day: '2-digit',
    hour: '2-digit',
    minute: '2-digit',
    hourCycle: 'h23',
  });
  const parts = new Map(format.formatToParts(moment).map(({ type, value }) => [type, value]));
  const month = SHORT_MONTHS[Number(parts.get('month')) - 1];
  return `${parts.get('day')} ${month} ${parts.get('year')}, ${parts.get('hour')}:${parts.get('minute')} EAT`;
}

/** Makes times such as "2026-12-24T09:15:00Z" readable. Dates without a time stay as they are. */
function writtenTime(text: string): string {
  const moment = /\dT\d/.test(text) ? parseTime(text) : Number.NaN;
  return Number.isFinite(moment) ? formatRequestExportTimestamp(moment) : text;
}

function plainText(value: unknown): string {
  return fieldText(value).replace(/\s+/g, ' ');
}

function providerReceipt({ provider_receipt, receipt, provider_ref }: RequestSummarySource): string {
  return [provider_receipt, receipt, provider_ref].map(plainText).find(Boolean) ?? '';
}

function statusTexts({ payment_state_label, current_status_label, status }: RequestSummarySource): readonly string[] {
  return [payment_state_label, current_status_label, status].map(plainText);
}

/** An amount of a request. Shows "—" if it isn't known, and never 0. */
export function formatRequestAmount(value: unknown, currency = 'TZS'): string {
  const amount = amountOrNull(value);
  return amount === null ? MISSING : formatMoneyWhole(amount, currency);
}

/** An account number may only leave the app if it is masked. */
function receivingDestination({ receive_destination: account, payout_destination }: RequestSummarySource): string {
  if (isJsonRecord(account) && MASKED.test(plainText(account.account_masked))) {
    const { nickname, institution_name, lookup_name, account_masked, verification_label } = account;
    const texts = [nickname, institution_name, lookup_name, account_masked, verification_label].map(plainText);
    return joinFilled(texts, ' · ');
  }
  const written = plainText(payout_destination);
  return MASKED.test(written) ? written : 'Not provided — cash is not assumed';
}

function filledRow(label: string, value: string): SummaryRow | false {
  return value !== '' && [label, value];
}

/** Leaves out typed text that looks like an account number, because those must not leave the app. */
function typedRow(label: string, value: string): SummaryRow | false {
  return !looksLikeAccountNumber(value) && filledRow(label, value);
}

function looksLikeAccountNumber(text: string): boolean {
  const digits = text.replace(/\D/g, '').length;
  if (digits >= 8) return true;
  if (digits < 6) return false;
  const words = text.toLowerCase().split(/[^\p{L}\p{N}_]+/u);
  const prefixes = getBuildSetting('accountNumberPrefixes').split(',').map(plainText);
  return ['account', 'iban', 'wallet', 'msisdn', ...prefixes].some((word) => word !== '' && words.includes(word));
}
