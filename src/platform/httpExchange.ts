export interface TransportRequest {
  readonly method: string;
  /** The full address. */
  readonly url: string;
  readonly headers: Readonly<Record<string, string>>;
  readonly body?: unknown;
  readonly timeoutMs: number;
  readonly responseType: 'json' | 'bytes' | 'blob';
  readonly signal?: AbortSignal;
}

/** JSON of so many characters stays text: read at once, it would hold up every tap. */
export const LONG_ANSWER = 400_000;

/**
 * Signs that nobody sees and that turn round what stands behind them, be it an amount. They come with names that were
 * copied from other apps, and may be escaped. A backslash that is escaped itself begins none.
 */
const DIRECTION_SIGNS =
  /[\u061C\u200E\u200F\u202A-\u202E\u2066-\u2069]|\\(?:\\|u(?:061[cC]|200[eEfF]|202[a-eA-E]|206[6-9]))/g;
const BACKSLASH = '\\\\';

/** What the text of an answer says: the value of its JSON, or the text itself. */
export function readAnswerText(text: string): unknown {
  const plain = text.replace(DIRECTION_SIGNS, (sign) => (sign === BACKSLASH ? sign : ''));
  if (plain.length >= LONG_ANSWER) return plain;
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
  /** Parsed JSON, the text when it is no JSON or a long one, bytes (an ArrayBuffer) or a blob. */
  readonly data: unknown;
}

export type TransportFailureCode = 'ERR_NETWORK' | 'ECONNABORTED' | 'ERR_CANCELED';

/** No answer: the server was not reached, took too long, or the request was called off. */
export class TransportFailure extends Error {
  override readonly name = 'TransportFailure';

  constructor(
    readonly code: TransportFailureCode,
    message: string,
  ) {
    super(message);
  }
}
