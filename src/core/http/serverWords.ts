import { ApiRequestError } from './apiRequestError';
import { parseApiError } from './errorSentences';
import { isUnclearWriteError } from './unclearWrite';

/** What the server says of a failure. Empty when it said nothing: the screen says it, in the driver's language. */
export function serverWords(error: unknown): string {
  const sentence = parseApiError(error, '');
  return error instanceof ApiRequestError && (!error.response || isUnclearWriteError(error)) ? '' : sentence;
}
