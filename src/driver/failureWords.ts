import { serverWords } from '@/core/http/serverWords';

import type { DriverText, TextPair } from './trips/tripWords';

/** The screen's own words, which know what the driver can do now, and the server's, which come in English. */
export function failureWords(error: unknown, t: DriverText, [sw, en]: TextPair): string {
  const said = serverWords(error);
  return said ? t(`${sw}\n${said}`, said) : t(sw, en);
}
