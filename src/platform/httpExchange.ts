export interface TransportRequest {
  readonly method: string;
  readonly url: string;
  readonly headers: Readonly<Record<string, string>>;
  readonly body?: unknown;
  readonly timeoutMs: number;
  readonly responseType: 'json' | 'bytes' | 'blob';
  readonly signal?: AbortSignal;
}

/** JSON of this many characters or more stays text, because parsing it in one go would delay every tap. */
export const LONG_RESPONSE_LENGTH = 400_000;

/**
 * Invisible characters that reverse the text after them, even an amount. They come with names copied from other apps,
 * and may be escaped. An escaped backslash matches too, because the letters after it are plain text.
 */
const DIRECTION_SIGNS =
  /[\u061C\u200E\u200F\u202A-\u202E\u2066-\u2069]|\\(?:\\|u(?:061[cC]|200[eEfF]|202[a-eA-E]|206[6-9]))/g;
const BACKSLASH = '\\\\';

/** Parses an answer as JSON. Returns the text itself if it is long or isn't JSON. */
export function parseJsonOrText(text: string): unknown {
  const plain = text.replace(DIRECTION_SIGNS, (sign) => (sign === BACKSLASH ? sign : ''));
  if (plain.length >= LONG_RESPONSE_LENGTH) return plain;
  try {
    return JSON.parse(plain);
  } catch {
    return plain;
  }
}

/** Any answer of the server, whatever its status. Header names are in lower case. */
export interface TransportReply {
  readonly status: number;
  readonly statusText: string;
  readonly headers: Readonly<Record<string, string>>;
  /** Depending on `responseType`: parsed JSON (or text, if it is long or isn't JSON), an ArrayBuffer, or a blob. */
  readonly data: unknown;
}

export type TransportFailureCode = 'ERR_NETWORK' | 'ECONNABORTED' | 'ERR_CANCELED';

/** The request got no answer: the server wasn't reached or took too long, or the request was cancelled. */
export class TransportFailure extends Error {
  override readonly name = 'TransportFailure';

  constructor(
    readonly code: TransportFailureCode,
    message: string,
  ) {
    super(message);
  }
}
