import { findNonPaymentReason } from './findNonPaymentReason';
import { correctOcrDigits } from './ocrGlyphs';
import type { SlipHints } from './slipHints';

/** Shorter numbers may occur in any text. */
const OWN_NUMBER = 6;
/** Numbers of this length are also found across a line break, because messages may break a line anywhere. */
const LONG_NUMBER = 9;

export function mentionsSlipReference(
  { rawText = '' }: Pick<SlipHints, 'rawText'>,
  { reference = '' }: Pick<SlipHints, 'reference'>,
): boolean {
  const number = correctOcrDigits(reference);
  const between = number.length >= LONG_NUMBER ? /[^a-z\d]/gi : /[^a-z\d\n]/gi;
  return number.length >= OWN_NUMBER && correctOcrDigits(rawText.replace(between, '')).includes(number);
}

/** "TZS 400,000 has been reversed" has no number, but means a payment of the same amount. */
function undoes({ reference, beneficiary, rawText = '' }: SlipHints, { amount }: SlipHints): boolean {
  const isNameless = !reference && !beneficiary && amount !== undefined;
  const figures: readonly string[] = rawText.replace(/[,\n]/g, '').match(/\d+/g) ?? [];
  return isNameless && figures.includes(String(amount)) && findNonPaymentReason(rawText)?.is === 'back';
}

/** "Muamala DJJ1T60PLM umerudishwa" (transaction … was returned) reverses the payment with that number. */
export function isReversalOfSlip(slip: SlipHints, other: SlipHints, all: readonly SlipHints[]): boolean {
  const isBelow = all.indexOf(slip) === all.indexOf(other) + 1;
  return (
    slip !== other && slip.isFailed === true && (mentionsSlipReference(slip, other) || (isBelow && undoes(slip, other)))
  );
}

export function isReversedSlip(slip: SlipHints, allSlips: readonly SlipHints[]): boolean {
  return allSlips.some((other) => isReversalOfSlip(other, slip, allSlips));
}
