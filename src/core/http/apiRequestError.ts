import type { ApiReply, ApiRequest } from './apiRequest';

interface FailureParts {
  readonly code?: string;
  readonly request?: ApiRequest;
  readonly response?: ApiReply;
  readonly isUnconfirmedWrite?: boolean;
}

/**
 * The error of every failed server call. `request` and `response` contain the session token, so they are left out when
 * the error is printed or turned into JSON.
 */
export class ApiRequestError extends Error {
  override readonly name = 'ApiRequestError';
  readonly code: string;
  /** The write may have been saved although it failed. See `isUnconfirmedWriteError`. */
  readonly isUnconfirmedWrite: boolean;
  readonly request?: ApiRequest;
  readonly response?: ApiReply;

  constructor(message: string, { code = '', request, response, isUnconfirmedWrite = false }: FailureParts = {}) {
    super(message);
    this.code = code;
    this.isUnconfirmedWrite = isUnconfirmedWrite;
    Object.defineProperty(this, 'request', { value: request, enumerable: false });
    Object.defineProperty(this, 'response', { value: response, enumerable: false });
  }

  get status(): number | undefined {
    return this.response?.status;
  }
}
