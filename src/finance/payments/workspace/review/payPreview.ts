import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { nestedRecord } from '@/core/json/recordFields';
import { amountValue } from '@/core/money/amounts';

import { type PayAttempt, readPayAttempt } from '@/records/payouts/payAttempt';

/** One of the transfers that a payment consists of. */
export interface PaymentGroup {
  readonly key: string;
  readonly requesterName: string;
  readonly reason: string;
  readonly maskedDestination: string;
}

/** The server's preview of a payment. Amounts that aren't known yet are null, never 0. */
export interface PayPreview {
  readonly verifiedRecipient: string;
  readonly groups: readonly PaymentGroup[];
  readonly fees: number | null;
  readonly totalDebit: number | null;
  readonly availableFunds: number | null;
  readonly shortfall: number | null;
  readonly expectedBalance: number | null;
  readonly feePayerLabel: string;
  readonly lastAttempt: PayAttempt | null;
  readonly quoteComplete: boolean;
  readonly canExecute: boolean;
  /** Why some of the selected items are left out. */
  readonly skipped: readonly string[];
  /** Null if the server hasn't said. */
  readonly selcomConfigured: boolean | null;
  readonly sendsLive: boolean;
  readonly sendsSandbox: boolean;
  readonly lookupThrottled: boolean;
  readonly quoteUnavailable: string;
  /** HTTP status of the recipient's look-up with Selcom. Null if there was none. */
  readonly lookupHttp: number | null;
  readonly lookupMessage: string;
  readonly lookupDiagnostics: string;
  readonly storedQuoteCopy: string;
  readonly supportQuestion: string;
  /** Whether the server allows a look-up now. */
  readonly isVerifyPermitted: boolean;
  /** Whether any look-ups are left. Only `isVerifyPermitted` says if one is allowed now. */
  readonly hasLookupsLeft: boolean;
}

export function readPayPreview(reply: unknown): PayPreview {
  const preview = isJsonRecord(reply) ? reply : {};
  const text = (name: string) => fieldText(preview[name]);
  return {
    verifiedRecipient: text('verified_recipient'),
    groups: readRecords(preview.payment_groups).map(readGroup),
    fees: quoted(preview, 'fees'),
    totalDebit: quoted(preview, 'total_debit'),
    availableFunds: readFigure(preview.available_funds),
    shortfall: readFigure(preview.shortfall),
    expectedBalance: readFigure(preview.expected_balance),
    feePayerLabel: text('fee_payer_label'),
    lastAttempt: readPayAttempt(preview.last_attempt),
    quoteComplete: preview.quote_complete === true,
    canExecute: preview.can_execute === true,
    skipped: readRecords(preview.skipped).map(({ reason }) => fieldText(reason) || 'Skipped'),
    selcomConfigured: 'selcom_configured' in preview ? preview.selcom_configured === true : null,
    sendsLive: preview.live_selcom_send === true,
    sendsSandbox: preview.sandbox_process_enabled === true,
    lookupThrottled: preview.lookup_throttled === true,
    quoteUnavailable: text('quote_unavailable'),
    lookupHttp: readFigure(preview.lookup_http),
    lookupMessage: text('lookup_message'),
    lookupDiagnostics: text('lookup_diagnostics'),
    storedQuoteCopy: text('stored_quote_copy'),
    supportQuestion: text('support_question'),
    isVerifyPermitted: preview.explicit_verification_permitted === true,
    hasLookupsLeft: (readFigure(preview.remaining_explicit_lookups) ?? 0) > 0,
  };
}

function readGroup(group: JsonRecord): PaymentGroup {
  return {
    key: fieldText(group.key),
    requesterName: fieldText(group.requester_name),
    reason: fieldText(group.reason),
    maskedDestination: fieldText(group.masked_destination),
  };
}

function quoted(preview: JsonRecord, name: string): number | null {
  const money = nestedRecord(preview, name);
  return money?.known === true ? readFigure(money.amount) : null;
}

function readFigure(value: unknown): number | null {
  const text = fieldText(value);
  const figure = text === '' ? Number.NaN : amountValue(text);
  return Number.isFinite(figure) ? figure : null;
}
