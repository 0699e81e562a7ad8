export type ApiMethod = 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE';

/**
 * What travels with a request and all its re-sends but never reaches the server. Callers set the
 * first group, the client keeps the second.
 */
export interface RequestFlags {
  /** Passes the request limiter and its cool-down: what the user is waiting for. */
  __qimPriorityRequest?: boolean;
  /** No token is stamped and a refused token is not recovered: sign-in, sign-out, refresh. */
  __qimSkipAuthRefresh?: boolean;
  /** How often a busy answer (429, 503) is re-sent; 2 when absent. */
  __qimMax429Retries?: number;
  /** A POST that only reads, or that may be repeated without harm: an unknown outcome is re-sent. */
  __qimRepeatable?: boolean;
  /** A write with a key that only its user sends again: not every server heeds the key. */
  __qimSentOnce?: boolean;
  /** The request ends a session, so neither that end nor the next session calls it off. */
  __qimOutlivesSession?: boolean;

  __qimApiSlotLease?: boolean;
  __qimEpoch?: number;
  __qimAbort?: AbortController;
  __qimAuthRefreshWaited?: boolean;
  __qimAuthLiveTokenRetried?: boolean;
  __qimAuthRefreshRetried?: boolean;
  __qimRetryAttempt?: number;
  __qimBaseIdx?: number;
  __qimHttpRecoverAttempt?: number;
}

/** What a caller may say about a request beside its method and URL. */
export interface ApiRequestOptions extends RequestFlags {
  headers?: Record<string, string>;
  body?: unknown;
  timeoutMs?: number;
  responseType?: 'json' | 'bytes' | 'blob';
  signal?: AbortSignal;
}

/** A request on its way; the request stages complete it. */
export interface ApiRequest extends ApiRequestOptions {
  method: ApiMethod;
  /** A path below the base, with its query, or an absolute address. */
  url: string;
  baseURL: string;
  headers: Record<string, string>;
  timeoutMs: number;
}

export interface ApiReply {
  readonly status: number;
  readonly statusText: string;
  /** Names in lower case. */
  readonly headers: Readonly<Record<string, string>>;
  /** Parsed JSON, text that is no JSON, an ArrayBuffer or a blob. */
  readonly data: unknown;
  readonly request: ApiRequest;
}

/** The client's operations. Each fails only with `ApiRequestError`. */
export interface ApiClient {
  request(method: ApiMethod, url: string, options?: ApiRequestOptions): Promise<ApiReply>;
  get(url: string, options?: ApiRequestOptions): Promise<ApiReply>;
  post(url: string, body?: unknown, options?: ApiRequestOptions): Promise<ApiReply>;
  put(url: string, body?: unknown, options?: ApiRequestOptions): Promise<ApiReply>;
  patch(url: string, body?: unknown, options?: ApiRequestOptions): Promise<ApiReply>;
  delete(url: string, options?: ApiRequestOptions): Promise<ApiReply>;
}
