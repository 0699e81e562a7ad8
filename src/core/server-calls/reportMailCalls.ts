/*
 * Asks the server to send mails: documents, reports, exports and daily digests. The exported
 * functions only choose the address, the body and the time limit, and hand them to one private
 * function, which posts them and makes sure that callers get a record.
 */
import { mutateAuthedResource, type WriteOptions } from '@/core/http/authedCalls';
import { isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';

import type { TruckOwnerReportRequest } from './assistantCalls';

export interface DocumentMail {
  readonly subject: string;
  readonly text: string;
  readonly attachments: readonly {
    readonly filename: string;
    readonly content_base64: string;
    readonly content_type: string;
  }[];
}

export interface FinancialExportMail {
  readonly recipients: readonly string[];
  readonly subject: string;
  readonly body: string;
  readonly filename: string;
  readonly zip_base64: string;
}

const MAIL_TIMEOUT_MS = 45_000;
/**
 * The fleet digest alone gets this longer limit, three minutes instead of 45 seconds.
 */
const FLEET_TIMEOUT_MS = 180_000;

export function assistantSendDocumentEmail(token: string, mail: DocumentMail): Promise<JsonRecord> {
  return sendMail('/assistant/send-email', token, mail);
}

export function assistantEmailTruckOwnerReport(token: string, request: TruckOwnerReportRequest): Promise<JsonRecord> {
  return sendMail('/assistant/email-truck-owner-report', token, request);
}

export function sendFinancialExportZipEmail(token: string, mail: FinancialExportMail): Promise<JsonRecord> {
  return sendMail('/reports/financial-export/email', token, mail);
}

/** Without a date, the server uses its current day. */
export function sendDailyActivityDigestEmail(token: string, date = ''): Promise<JsonRecord> {
  // The day travels in the address, so the body stays empty.
  return sendMail(`/activity-logs/send-daily-digest${dayQuery(date)}`, token, {});
}

export function sendDailyFleetKmDigestEmail(token: string, date = ''): Promise<JsonRecord> {
  const options = { timeoutMs: FLEET_TIMEOUT_MS, priority: true };
  return sendMail(`/fleet/send-daily-km-digest${dayQuery(date)}`, token, {}, options);
}

/**
 * A blank date gives an empty text and so no query at all; '2026-10-01 ' gives ?date=2026-10-01.
 */
function dayQuery(date: string): string {
  return date.trim() && `?date=${encodeURIComponent(date.trim())}`;
}

/** Sends a mail and returns the server's answer. Throws if the server refuses to send the mail, whatever the status. */
async function sendMail(url: string, token: string, body: object, options: WriteOptions = {}): Promise<JsonRecord> {
  const defaults = { timeoutMs: MAIL_TIMEOUT_MS, priority: false };
  // The caller's options come last and so replace the defaults.
  const answer = await mutateAuthedResource('POST', url, token, body, { ...defaults, ...options });
  // Any answer that is no record, such as null, becomes an empty one.
  return isJsonRecord(answer) ? answer : {};
}
