import type { ApiReply, ApiRequest } from './apiRequest';

interface FailureParts {
  readonly code?: string;
  readonly request?: ApiRequest;
  readonly response?: ApiReply;
  readonly unclearWrite?: boolean;
}

/**
 * The failure of any server call. The request and the reply are for the code that handles the
 * failure: they stay out of everything that prints or serialises it, since they hold the token.
 */
export class ApiRequestError extends Error {
  override readonly name = 'ApiRequestError';
  readonly code: string;
  /** The write may have been done; see `isUnclearWriteError`. */
  readonly unclearWrite: boolean;
  readonly request?: ApiRequest;
  readonly response?: ApiReply;

  constructor(message: string, { code = '', request, response, unclearWrite = false }: FailureParts = {}) {
    super(message);
    this.code = code;
    this.unclearWrite = unclearWrite;
    Object.defineProperty(this, 'request', { value: request, enumerable: false });
    Object.defineProperty(this, 'response', { value: response, enumerable: false });
  }

  get status(): number | undefined {
    return this.response?.status;
  }
}
