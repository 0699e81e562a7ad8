import { ApiRequestError } from '@/core/http/apiRequestError';
import { parseApiError } from '@/core/http/errorSentences';
import { isUnclearWriteError } from '@/core/http/unclearWrite';

/** What the server says of a failure. Empty when it said nothing: the screen says it, in the driver's language. */
export function serverWords(error: unknown): string {
  const sentence = parseApiError(error, '');
  return error instanceof ApiRequestError && (!error.response || isUnclearWriteError(error)) ? '' : sentence;
}
