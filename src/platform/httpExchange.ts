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

/** A browser leaves JSON of so many characters as text: read at once, it would hold up every tap. */
export const LONG_ANSWER = 400_000;

/** Any answer of the server, whatever its status. Header names are in lower case. */
export interface TransportReply {
  readonly status: number;
  readonly statusText: string;
  readonly headers: Readonly<Record<string, string>>;
  /** Parsed JSON, the text as it came when it is no JSON, bytes (an ArrayBuffer) or a blob. */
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
