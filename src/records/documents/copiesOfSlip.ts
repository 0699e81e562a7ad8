import { invoiceNumbersIn } from '../invoices/invoiceReferences';
import { normalizeAssistantText } from '../matching/assistantText';
import { vehiclesIn } from './fleetPlates';
import { inDigits } from './ocrGlyphs';
import type { SlipHints } from './slipHints';

type Printed = Pick<SlipHints, 'rawText' | 'reference' | 'amount' | 'date' | 'payer' | 'accountNumber'>;

const TIME = /\b\d{1,2}:\d\d(?::\d\d)?\b/g;
/** Above a message, the phone's own clock only tells when its picture was taken. */
const CLOCK = /^\s*\d{1,2}:\d\d\b.{0,12}\n/;

function timesIn({ rawText = '' }: Printed): ReadonlySet<string> {
  return new Set(rawText.replace(CLOCK, '').match(TIME));
}

export const haveOneTime = (one: Printed, other: Printed): boolean =>
  [...timesIn(one)].some((time) => timesIn(other).has(time));

export const areAtOtherTimes = (one: Printed, other: Printed): boolean =>
  timesIn(one).size > 0 && timesIn(other).size > 0 && !haveOneTime(one, other);

/** "CUSTOMER COPY", "AGENT COPY": machines print a payment once for each who is to have it. */
const COPY =
  /\b(?:customer|client|cardholder|agent|merchant|shop|office|bank|driver|file|duplicate|second|mteja|wakala)(?:['’]?s)? copy\b|\b(?:nakala|copy) ya \w+/i;

const copyOf = ({ rawText = '' }: Printed) => COPY.exec(rawText)?.[0].toLowerCase();

export const isCopy = (slip: Printed): boolean => copyOf(slip) !== undefined;

/** The same payer has paid into the same account. */
function isSameDeposit({ accountNumber = '', payer = '' }: Printed, { rawText = '' }: Printed): boolean {
  const text = normalizeAssistantText(rawText);
  return [accountNumber, payer].every((fact) => fact !== '' && text.includes(normalizeAssistantText(fact)));
}

/** What no two papers of one payment say otherwise */
function factsOf({ rawText = '', reference = '', amount, date }: Printed): readonly unknown[] {
  return [amount, date, inDigits(reference), invoiceNumbersIn(rawText).join(' '), vehiclesIn(rawText).truckPlate];
}

/** Two papers on one picture that tell of one payment: a copy for each side, of which one may have lost its number. */
export function areCopies(one: Printed, other: Printed): boolean {
  const others = factsOf(other);
  const areApart = factsOf(one).some((fact, at) => fact && others[at] && fact !== others[at]);
  if (areApart || areAtOtherTimes(one, other)) return false;
  const [copy, second] = [one, other].map(copyOf);
  if (copy && second && copy !== second) return true;
  const lacksNumber = !(one.reference && other.reference);
  return (
    ((isCopy(one) || isCopy(other)) && haveOneTime(one, other)) ||
    (lacksNumber && (isSameDeposit(one, other) || isSameDeposit(other, one)))
  );
}
