import { ApiRequestError } from './apiRequestError';
import { parseApiError } from './errorSentences';
import { isUnclearWriteError } from './unclearWrite';

/** The server's own message about a failure. If it is empty, the screen shows its own text in the driver's language. */
export function serverWords(error: unknown): string {
  const sentence = parseApiError(error, '');
  return error instanceof ApiRequestError && (!error.response || isUnclearWriteError(error)) ? '' : sentence;
}
