import { buildRequestUrl } from './apiBase';
import { ApiRequestError } from './apiRequestError';
import { redactDatabaseError } from './databaseErrors';
import { tryParseJsonString } from './envelope';
import { isLikelyHtmlPayload } from './replyDetection';

export interface RequestLabel {
  readonly method?: string;
  readonly url?: string;
}

const SECRET_FIELD = /token|password|secret|authorization/i;
const ACCESS_TOKEN = /\beyJ[\w-]+\.[\w-]+\.[\w-]*/g;
const HIDDEN = '[hidden]';

/**
 * What support needs to know about a failure. Users copy and send this text, so it contains no token and no password.
 */
export function buildTechnicalApiErrorDetail(error: unknown): string {
  return describe(error).replace(ACCESS_TOKEN, HIDDEN);
}

function describe(error: unknown): string {
  if (!(error instanceof ApiRequestError)) {
    return redactDatabaseError(error instanceof Error ? `${error.name}: ${error.message}` : String(error ?? ''));
  }
  const { response } = error;
  const { method, url } = requestLabelForError(error);
  return [
    `code=${error.code} message=${error.message}`,
    response ? `http_status=${response.status} ${response.statusText}`.trim() : 'http_status=(none)',
    [method, url].filter(Boolean).join(' '),
    describeBody(response?.data),
  ]
    .filter(Boolean)
    .map(redactDatabaseError)
    .join('\n');
}

function describeBody(body: unknown): string {
  if (typeof body === 'string') {
    const text = body.trim();
    if (isLikelyHtmlPayload(text)) return `body=HTML/WAF snippet:\n${text.slice(0, 600)}`;
    return text && `body=${text.slice(0, 2000)}`;
  }
  if (typeof body !== 'object' || body === null) return '';
  try {
    return `body_json=${JSON.stringify(body, withoutSecrets).slice(0, 2000)}`;
  } catch {
    return 'body_json=[unserializable]';
  }
}

/** Also hides secrets in JSON that is inside a text. */
function withoutSecrets(field: string, value: unknown): unknown {
  if (typeof value !== 'string') return value;
  return SECRET_FIELD.test(field) ? HIDDEN : tryParseJsonString(value);
}

export function requestLabelForError({ request }: ApiRequestError): RequestLabel {
  return request ? { method: request.method, url: buildRequestUrl(request) } : {};
}
