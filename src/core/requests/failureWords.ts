import { NO_ANSWER, STILL_READING } from '@/core/http/loadWithoutBlocking';
import { serverWords } from '@/core/http/serverWords';
import type { DriverText, TextPair } from '@/core/language/driverTexts';
import { inSwahili } from '@/core/language/inSwahili';

/**
 * The message after a failure: the server's reason, or the screen's own text if there is none. In Swahili, the screen's
 * text comes first, because the server's reason may be in English.
 */
export function failureWords(error: unknown, t: DriverText, [sw, en]: TextPair): string {
  const said = serverWords(error);
  if (['', STILL_READING, NO_ANSWER].includes(said)) return t(sw, en);
  return t(`${sw}\n${inSwahili(said)}`, said);
}
