import { ApiRequestError } from './apiRequestError';
import { parseApiError } from './errorSentences';
import { isUnconfirmedWriteError } from './unconfirmedWrite';

/** The server's own message about a failure. If it is empty, the screen shows its own text in the driver's language. */
export function readServerMessage(error: unknown): string {
  const sentence = parseApiError(error, '');
  return error instanceof ApiRequestError && (!error.response || isUnconfirmedWriteError(error)) ? '' : sentence;
}
