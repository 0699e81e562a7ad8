import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { looksLikeUuid } from '@/core/json/looksLikeUuid';

import { ApiRequestError } from './apiRequestError';
import { hideDatabaseDetails } from './databaseErrors';

/** Fields of an envelope that aren't names of form fields. */
const NO_FIELDS = new Set(['success', 'code', 'message', 'exception', 'file', 'line', 'trace']);

/** Why the server refused, wherever it put its sentence. Empty if it gave no reason. */
export function readRefusalReason(body: unknown): string {
  if (!isJsonRecord(body)) return '';
  const { data, error, errors, detail, reason } = body;
  const parts = [body.message ?? body.Message, isJsonRecord(data) && data.message, error, errors, detail, reason];
  const sentences = parts.map((part) => {
    const texts = [isJsonRecord(part) ? part.message : part].flat().map(fieldText);
    return texts.filter(Boolean).join('\n');
  });
  return sentences.find(Boolean) ?? '';
}

/** The server's messages about single fields, one per line. */
export function flattenLaravelValidationPayload(value: unknown): string {
  const messages = isJsonRecord(value) && isJsonRecord(value.errors) ? value.errors : value;
  const lines = messageLines(messages, '').map((line) => line.trim());
  return [...new Set(lines)].filter(Boolean).join('\n');
}

function messageLines(value: unknown, path: string): readonly string[] {
  // Don't show the id of a record to users.
  if (typeof value === 'string' && looksLikeUuid(value)) return [];
  if (typeof value === 'string') return [path ? `${humanizeValidationFieldLabel(path)}: ${value}` : value];
  if (Array.isArray(value)) {
    return value.flatMap((item) => {
      if (!isJsonRecord(item) || !fieldText(item.message)) return messageLines(item, path);
      // Some lists have a record for each error, which also says where the error is.
      return messageLines(item.message, [item.field ?? item.path ?? item.row ?? path].flat().join('.'));
    });
  }
  if (!isJsonRecord(value)) return [];
  if (isLikelyZodFlatten(value)) return collectZodFlattenLines(value);
  return Object.entries(value)
    .filter(([field]) => !NO_FIELDS.has(field))
    .flatMap(([field, messages]) => messageLines(messages, path ? `${path}.${field}` : field));
}

/** Turns "items.amount_tzs" into "Items — amount tzs", and "account_id" into "Account". */
export function humanizeValidationFieldLabel(path: string): string {
  const words = path
    .replace(/\[\d+\]/g, '')
    .replaceAll('.', ' — ')
    .replaceAll('_', ' ')
    .replace(/\s+/g, ' ')
    .replace(/ (id|uuid)$/i, '')
    .trim();
  return words ? words.charAt(0).toUpperCase() + words.slice(1) : 'Field';
}

/** True for the other format of validation errors: {formErrors, fieldErrors}. */
export function isLikelyZodFlatten(value: unknown): value is JsonRecord & { readonly fieldErrors: JsonRecord } {
  return isJsonRecord(value) && isJsonRecord(value.fieldErrors);
}

export function collectZodFlattenLines({ formErrors, fieldErrors }: JsonRecord): readonly string[] {
  const fields = isJsonRecord(fieldErrors) ? Object.entries(fieldErrors) : [];
  return [
    ...(Array.isArray(formErrors) ? filledTexts(formErrors) : []),
    ...fields.flatMap(([field, messages]) => {
      return fieldTexts(messages).map((message) => `${humanizeValidationFieldLabel(field)}: ${message}`);
    }),
  ];
}

/** The messages of a field may be in lists inside another record. */
function fieldTexts(messages: unknown): readonly string[] {
  return filledTexts((isJsonRecord(messages) ? Object.values(messages).filter(Array.isArray) : [messages]).flat());
}

function filledTexts(values: readonly unknown[]): readonly string[] {
  return values.flatMap((value) => (typeof value === 'string' && value.trim() ? [value.trim()] : []));
}

/** The server's sentence, a blank line, and the field messages that the sentence doesn't contain. */
export function combineUserFacingApiMessage(message: string, extraLines: string): string {
  const extra = extraLines.trim();
  const trimmed = message.trim();
  const sentence = extra && trimmed.toLowerCase() === 'validation error' ? 'Some fields need attention' : trimmed;
  const lines = extra
    .split('\n')
    .map((line) => line.trim())
    .filter((line) => line && !sentence.includes(line))
    .join('\n');
  return hideDatabaseDetails([sentence, lines].filter(Boolean).join('\n\n'));
}

/** All field messages of a reply, wherever the server put them. */
export function flattenApiErrorSidecars({ data, errors, details }: JsonRecord): string {
  const parts = [data, typeof errors === 'string' ? null : errors, details];
  return parts.map(flattenLaravelValidationPayload).filter(Boolean).join('\n');
}

/** For forms that mark wrong fields: the name of each field, with the first message about it. */
export function parseApiValidationFieldMap(error: unknown): Readonly<Record<string, string>> {
  const body = error instanceof ApiRequestError ? error.response?.data : null;
  const messages = new Map<string, string>();
  if (!isJsonRecord(body)) return {};
  for (const part of [body.errors, body.details, body.data]) {
    for (const [field, message] of fieldMessages(part)) {
      if (field && message && !messages.has(field)) messages.set(field, message);
    }
  }
  return Object.fromEntries(messages);
}

function fieldMessages(part: unknown): readonly (readonly [string, string])[] {
  if (!isJsonRecord(part)) return [];
  if (isLikelyZodFlatten(part)) {
    return Object.entries(part.fieldErrors).map(([field, messages]) => [field, fieldTexts(messages)[0] ?? ''] as const);
  }
  return Object.entries(part)
    .filter(([field]) => !NO_FIELDS.has(field) && field !== 'formErrors' && field !== 'fieldErrors')
    .map(([field, messages]) => [field, filledTexts([messages].flat())[0] ?? ''] as const);
}
