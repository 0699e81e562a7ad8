import { inDigits } from './ocrGlyphs';
import { paperStateOf } from './paperState';
import type { SlipHints } from './slipHints';

/** Shorter numbers may stand in any text. */
const OWN_NUMBER = 6;
/** Messages break their lines anywhere, and no two lines make up so long a number by chance. */
const LONG_NUMBER = 9;

/** Does a slip say the number of another one? */
export function namesSlip(
  { rawText = '' }: Pick<SlipHints, 'rawText'>,
  { reference = '' }: Pick<SlipHints, 'reference'>,
): boolean {
  const number = inDigits(reference);
  const between = number.length >= LONG_NUMBER ? /[^a-z\d]/gi : /[^a-z\d\n]/gi;
  return number.length >= OWN_NUMBER && inDigits(rawText.replace(between, '')).includes(number);
}

/** "TZS 400,000 has been reversed", right below a payment of as much: no number says which one it means. */
function undoes({ reference, beneficiary, rawText = '' }: SlipHints, { amount }: SlipHints): boolean {
  const isNameless = !reference && !beneficiary && amount !== undefined;
  const figures: readonly string[] = rawText.replace(/[,\n]/g, '').match(/\d+/g) ?? [];
  return isNameless && figures.includes(String(amount)) && paperStateOf(rawText)?.is === 'back';
}

/** "Muamala DJJ1T60PLM umerudishwa" takes back the payment of that number, whose own message knows nothing of it. */
export function takesBack(slip: SlipHints, other: SlipHints, all: readonly SlipHints[]): boolean {
  const isBelow = all.indexOf(slip) === all.indexOf(other) + 1;
  return slip !== other && slip.isFailed === true && (namesSlip(slip, other) || (isBelow && undoes(slip, other)));
}

export function isTakenBack(slip: SlipHints, all: readonly SlipHints[]): boolean {
  return all.some((other) => takesBack(other, slip, all));
}
