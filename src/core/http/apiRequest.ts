export type ApiMethod = 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE';

/**
 * Settings of a request and its retries that are never sent to the server. Callers set the first group, the client sets
 * the second.
 */
export interface RequestFlags {
  /** For what the user is waiting for: sent without waiting for a free slot or a cool-down. */
  __qimPriorityRequest?: boolean;
  /** For sign-in, sign-out and token refresh: no token is added, and a refused token isn't renewed. */
  __qimSkipAuthRefresh?: boolean;
  /** How often to retry after a busy answer (429 or 503). The default is 2. */
  __qimMax429Retries?: number;
  /** For a POST that changes nothing or may safely be repeated. It is retried if its answer is lost. */
  __qimRepeatable?: boolean;
  /** Only the user may send this write again, even with a key, because some servers ignore keys. */
  __qimSentOnce?: boolean;
  /** For requests that end a session. Neither the end of the session nor the next session cancels them. */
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

/** What a caller can set for a request, besides its method and URL. */
export interface ApiRequestOptions extends RequestFlags {
  headers?: Record<string, string>;
  body?: unknown;
  timeoutMs?: number;
  responseType?: 'json' | 'bytes' | 'blob';
  signal?: AbortSignal;
}

export interface ApiRequest extends ApiRequestOptions {
  method: ApiMethod;
  /** A path below `baseURL`, with its query, or an absolute address. */
  url: string;
  baseURL: string;
  headers: Record<string, string>;
  timeoutMs: number;
}

export interface ApiReply {
  readonly status: number;
  readonly statusText: string;
  /** The names are in lower case. */
  readonly headers: Readonly<Record<string, string>>;
  /** Parsed JSON, other text, an ArrayBuffer or a blob. */
  readonly data: unknown;
  readonly request: ApiRequest;
}

/** Sends requests to the server. Each method throws only `ApiRequestError`. */
export interface ApiClient {
  request(method: ApiMethod, url: string, options?: ApiRequestOptions): Promise<ApiReply>;
  get(url: string, options?: ApiRequestOptions): Promise<ApiReply>;
  post(url: string, body?: unknown, options?: ApiRequestOptions): Promise<ApiReply>;
  put(url: string, body?: unknown, options?: ApiRequestOptions): Promise<ApiReply>;
  patch(url: string, body?: unknown, options?: ApiRequestOptions): Promise<ApiReply>;
  delete(url: string, options?: ApiRequestOptions): Promise<ApiReply>;
}
