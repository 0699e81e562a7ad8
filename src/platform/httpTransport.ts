import axios, { AxiosError } from 'axios';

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

/** Sends one request, once. Fails only with `TransportFailure`. */
export async function sendOverHttp(request: TransportRequest): Promise<TransportReply> {
  try {
    const reply = await axios.request({
      method: request.method,
      url: request.url,
      headers: { ...request.headers },
      data: request.body,
      timeout: request.timeoutMs,
      responseType: request.responseType === 'bytes' ? 'arraybuffer' : request.responseType,
      signal: request.signal,
      validateStatus: () => true,
    });
    const headers: Record<string, string> = {};
    for (const [name, value] of Object.entries(reply.headers)) headers[name.toLowerCase()] = String(value);
    return { status: reply.status, statusText: reply.statusText, headers, data: reply.data };
  } catch (error) {
    throw asFailure(error);
  }
}

function asFailure(error: unknown): TransportFailure {
  const message = error instanceof Error ? error.message : String(error);
  if (axios.isCancel(error)) return new TransportFailure('ERR_CANCELED', message);
  if (error instanceof AxiosError && (error.code === 'ECONNABORTED' || error.code === 'ETIMEDOUT')) {
    return new TransportFailure('ECONNABORTED', message);
  }
  return new TransportFailure('ERR_NETWORK', 'Network Error');
}
