import { fieldText, isJsonRecord, isNoValue, isYesValue, type JsonRecord } from '@/core/json/jsonRecord';

import type { ApiReply } from './apiRequest';
import { ApiRequestError } from './apiRequestError';
import { isLikelyHtmlPayload, SECURITY_CHECK_MESSAGE } from './replyDetection';
import { combineUserFacingApiMessage, flattenApiErrorSidecars, readRefusalReason } from './validationMessages';

/** The fields of the envelope around most replies. Any of them may be missing. */
const ENVELOPE_KEYS = new Set(['success', 'Success', 'code', 'Code', 'message', 'Message', 'data', 'Data']);
const ERROR_KEYS = new Set(['message', 'error', 'errors', 'exception', 'file', 'line', 'trace', 'traceString']);
/** The fields of a refusal. An answer with any other field contains data. */
const REFUSAL_KEYS = new Set([...ENVELOPE_KEYS, ...ERROR_KEYS, 'status', 'details', 'request_id', 'timestamp']);

/** The fields in which servers send the rows of a list, in the order in which they are tried. */
const LIST_KEYS = [
  'data',
  'results',
  'items',
  'transfers',
  'balance_transfers',
  'balanceTransfers',
  'tracks',
  'routes',
  'rows',
  'records',
];
/** The lists of `toArray` come from more servers, which use more names for this field. */
const RECORD_LIST_KEYS = [...LIST_KEYS, 'Rows', 'result', 'payload'];

/** Returns the reply's body. Throws if a web page came instead of data, whatever the status. */
export function ensureJsonLikeResponse(reply: ApiReply): unknown {
  if (!isLikelyHtmlPayload(reply.data)) return reply.data;
  throw new ApiRequestError(SECURITY_CHECK_MESSAGE, {
    code: 'ERR_BAD_RESPONSE',
    request: reply.request,
    response: reply,
  });
}

/** Removes one envelope. If `data` is missing or blank, returns the body unchanged. */
export function unwrapLaravelApiData(body: unknown): unknown {
  return isJsonRecord(body) && isFilled(body.data) ? body.data : body;
}

/** False for null, undefined and blank text. */
export function isFilled(value: unknown): boolean {
  return typeof value === 'string' ? value.trim() !== '' : (value ?? null) !== null;
}

/** The rows of a list reply, wherever the server put them. Entries that aren't records are left out. */
export function normalizeApiListResponse(body: unknown): readonly JsonRecord[] {
  return rowsUnder(LIST_KEYS, body);
}

/** Like `normalizeApiListResponse`, for the generic list screen and the records that its rows refer to. */
export function toArray(body: unknown): readonly JsonRecord[] {
  return rowsUnder(RECORD_LIST_KEYS, body);
}

function rowsUnder(keys: readonly string[], body: unknown, depth = 0): readonly JsonRecord[] {
  if (depth > 6) return [];
  if (Array.isArray(body)) return body.filter(isJsonRecord);
  if (!isJsonRecord(body)) return [];
  for (const key of keys) {
    const value = body[key];
    if (Array.isArray(value)) return value.filter(isJsonRecord);
    const rows = isJsonRecord(value) ? rowsUnder(keys, value, depth + 1) : [];
    if (rows.length) return rows;
  }
  return [];
}

export function readEnvelopeDataField(envelope: JsonRecord): unknown {
  return envelope.data ?? envelope.Data ?? null;
}

/** Some servers send their data as JSON inside a text. */
export function tryParseJsonString(value: unknown): unknown {
  if (typeof value !== 'string' || !/^\s*[{[]/.test(value)) return value;
  try {
    return JSON.parse(value);
  } catch {
    return value;
  }
}

export function objectKeysAreOnlyLaravelEnvelope(value: JsonRecord): boolean {
  return hasOnlyKeysOf(value, ENVELOPE_KEYS);
}

/** True for a server error that contains no field of a report. */
export function looksLikeLaravelErrorPayload(value: JsonRecord): boolean {
  return hasOnlyKeysOf(value, ERROR_KEYS);
}

function hasOnlyKeysOf(value: JsonRecord, allowed: ReadonlySet<string>): boolean {
  const keys = Object.keys(value);
  return keys.length > 0 && keys.every((key) => allowed.has(key));
}

export function looksLikeLaravelHttpEnvelope(value: JsonRecord): boolean {
  const success = value.success ?? value.Success;
  const code = value.code ?? value.Code;
  return (
    typeof success === 'boolean' ||
    typeof success === 'number' ||
    (typeof success === 'string' && ['1', '0', 'true', 'false', 'True', 'False'].includes(success)) ||
    typeof code === 'number' ||
    typeof code === 'string' ||
    objectKeysAreOnlyLaravelEnvelope(value)
  );
}

/** The body and the content of each envelope in it, from the outside in. */
export function unwrapLaravelApiDataChain(body: unknown, maxLevels = 5): readonly unknown[] {
  const levels: unknown[] = [];
  let level = body;
  while (typeof level === 'object' && level !== null && levels.length < maxLevels && !levels.includes(level)) {
    levels.push(level);
    level = unwrapLaravelApiData(level);
  }
  return levels.length ? levels : [body];
}

/** Removes all nested envelopes, even if their content is JSON inside a text. */
export function stripLaravelSuccessEnvelopeChain(body: unknown, maxLevels = 8): unknown {
  let value = body;
  for (let level = 0; level < maxLevels; level += 1) {
    if (!isJsonRecord(value) || !looksLikeLaravelHttpEnvelope(value)) break;
    const data = readEnvelopeDataField(value);
    if (!isFilled(data)) break;
    value = tryParseJsonString(data);
  }
  return value;
}

/** The server's message if the reply refuses the request, whatever its status. Null for any other reply. */
export function readLaravelEnvelopeFailureMessage(body: unknown): string | null {
  if (!isJsonRecord(body) || !isRefusal(body)) return null;
  const data = tryParseJsonString(readEnvelopeDataField(body));
  const sentence = readRefusalReason({ ...body, data }) || 'Request failed';
  return combineUserFacingApiMessage(sentence, flattenApiErrorSidecars({ ...body, data }));
}

/**
 * The part of a reply that refuses the request. Some servers put it into `data`, in the envelope of a success. Only
 * `success` counts there: a status or an error may belong to a saved record.
 */
export function findRefusal(body: unknown, looksInData = true): JsonRecord | null {
  if (!isJsonRecord(body)) return null;
  if (isRefusal(body)) return body;
  const data = tryParseJsonString(readEnvelopeDataField(body));
  if (!looksInData || !isJsonRecord(data) || !hasOnlyKeysOf(data, REFUSAL_KEYS)) return null;
  return isNoValue(data.success ?? data.Success) ? data : null;
}

/** Some servers refuse without `success`: the answer contains an error, but no data. */
function isRefusal(body: JsonRecord): boolean {
  const success = body.success ?? body.Success;
  if (isNoValue(success)) return true;
  const hasData = hasContent(readEnvelopeDataField(body)) || !hasOnlyKeysOf(body, REFUSAL_KEYS);
  if (isYesValue(success) || hasData) return false;
  const isError = /^(error|fail|failed)$/i.test(fieldText(body.status));
  return isError || [body.error, body.errors, body.exception].some((error) => hasContent(error) && !isNoValue(error));
}

/** False for an empty list or record, too. */
function hasContent(value: unknown): boolean {
  return isFilled(value) && (typeof value !== 'object' || Object.keys(value ?? {}).length > 0);
}
