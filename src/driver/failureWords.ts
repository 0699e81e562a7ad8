import { ApiRequestError } from '@/core/http/apiRequestError';
import { parseApiError } from '@/core/http/errorSentences';
import { isUnclearWriteError } from '@/core/http/unclearWrite';

import type { DriverText, TextPair } from './trips/tripWords';

/** What the server says of a failure. Empty when it said nothing: the screen says it, in the driver's language. */
export function serverWords(error: unknown): string {
  const sentence = parseApiError(error, '');
  return error instanceof ApiRequestError && (!error.response || isUnclearWriteError(error)) ? '' : sentence;
}

/** The screen's own words, which know what the driver can do now, and the server's, which come in English. */
export function failureWords(error: unknown, t: DriverText, [sw, en]: TextPair): string {
  const said = serverWords(error);
  return said ? t(`${sw}\n${said}`, said) : t(sw, en);
}
