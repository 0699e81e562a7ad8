import { inDigits } from './ocrGlyphs';
import type { SlipHints } from './slipHints';

/** Shorter numbers may stand in any text. */
const OWN_NUMBER = 6;

/** Does a slip say the number of another one? */
export function namesSlip(
  { rawText = '' }: Pick<SlipHints, 'rawText'>,
  { reference = '' }: Pick<SlipHints, 'reference'>,
): boolean {
  const number = inDigits(reference);
  return number.length >= OWN_NUMBER && inDigits(rawText.replace(/[^a-z\d\n]/gi, '')).includes(number);
}

/** "Muamala DJJ1T60PLM umerudishwa" takes back the payment of that number, whose own message knows nothing of it. */
export function isTakenBack(slip: SlipHints, others: readonly SlipHints[]): boolean {
  return others.some((other) => other !== slip && other.isFailed && namesSlip(other, slip));
}
