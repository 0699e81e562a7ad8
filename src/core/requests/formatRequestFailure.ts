import { NO_ANSWER, STILL_LOADING } from '@/core/http/loadWithoutBlocking';
import { readServerMessage } from '@/core/http/readServerMessage';
import type { DriverText, TextPair } from '@/core/language/driverTexts';
import { translateToSwahili } from '@/core/language/translateToSwahili';

/**
 * The message after a failure: the server's reason, or the screen's own text if there is none. In Swahili, the screen's
 * text comes first, because the server's reason may be in English.
 */
export function formatRequestFailure(error: unknown, t: DriverText, [sw, en]: TextPair): string {
  const said = readServerMessage(error);
  if (['', STILL_LOADING, NO_ANSWER].includes(said)) return t(sw, en);
  return t(`${sw}\n${translateToSwahili(said)}`, said);
}
