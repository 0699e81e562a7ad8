import { hasLostDigit, isMisread } from '@/records/documents/amounts/figureRepairs';
import { figuresIn } from '@/records/documents/amounts/printedFigures';
import { inDigits } from '@/records/documents/photo-text/ocrGlyphs';
import type { SlipHints } from '@/records/documents/slipHints';
import { vehiclesIn } from '@/records/documents/truck-papers/fleetPlates';
import { invoiceNumbersIn } from '@/records/invoices/numbers/invoiceReferences';
import { normalizeAssistantText } from '@/records/matching/assistantText';
import { levenshtein } from '@/records/matching/editDistance';

type Printed = Pick<
  SlipHints,
  'rawText' | 'reference' | 'amount' | 'amountsFound' | 'date' | 'payer' | 'accountNumber' | 'beneficiary' | 'narration'
>;

const TIME = /\b\d{1,2}:\d\d(?::\d\d)?\b/g;
/** "8:40 PM" in a message is "20:40" in its app. */
const AFTERNOON = /\b(0?[1-9]|1[01])(?=:\d\d(?::\d\d)? ?pm\b)/gi;
/** Above a message, the phone's own clock only tells when its picture was taken. */
const CLOCK = /^\s*\d{1,2}:\d\d\b.{0,12}\n/;

function timesIn({ rawText = '' }: Printed): ReadonlySet<string> {
  return new Set(
    rawText
      .replace(CLOCK, '')
      .replace(AFTERNOON, (hour) => String(Number(hour) + 12))
      .match(TIME),
  );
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

const lettersOf = (line: string) => line.toLowerCase().replace(/\P{L}+/gu, '');
const SHORTEST_NAME = 8;
/** In minutes: so soon behind his receipt, a customer pays. */
const SOON = 15;
/** What his card has paid less was let off, or paid in cash. */
const MOST_LEFT = 1 / 100;

const minutesOf = (slip: Printed) =>
  [...timesIn(slip)].map((time) => {
    const [hours, minutes] = time.split(':');
    return Number(hours) * 60 + Number(minutes);
  });

/** "Mkuki Energies, 278 litres, 863,190", and two minutes later a slip with their name and only one figure: 860,000. */
function isPaidWith(receipt: Printed, slip: Printed): boolean {
  const { amount: total = 0, rawText: bought = '', date } = receipt;
  const { amount: paid = 0, rawText = '' } = slip;
  const [seller = ''] = bought.split('\n').map(lettersOf).filter(Boolean);
  const isNamed = seller.length >= SHORTEST_NAME && lettersOf(rawText).includes(seller);
  const hasItems = figuresIn(bought).some(({ amount }) => amount !== total);
  const isAlone = figuresIn(rawText).every(({ amount }) => amount === paid) && !vehiclesIn(rawText).truckPlate;
  const isSoon = minutesOf(receipt).some((at) => minutesOf(slip).some((other) => Math.abs(at - other) < SOON));
  const isAsMuch = paid > 0 && Math.abs(total - paid) < total * MOST_LEFT;
  return isAsMuch && isNamed && hasItems && isAlone && isSoon && date !== undefined && date === slip.date;
}

/** Two papers of one purchase: what was bought, and what has paid it. */
export const areOfOnePurchase = (one: Printed, other: Printed): boolean =>
  isPaidWith(one, other) || isPaidWith(other, one);

const sumsOf = ({ amount, amountsFound = [] }: Printed): readonly number[] => (amount ? [amount] : amountsFound);

/**
 * "365,000" and "65,000": under one number in one minute, a photo has spoiled a digit of a copy. What was paid for a purchase may be
 * less than its receipt says.
 */
export function differInAmount(one: Printed, other: Printed): boolean {
  if (one.amount !== other.amount && areOfOnePurchase(one, other)) return true;
  const [number, second] = [one, other].map(({ reference = '' }) => inDigits(reference));
  const [[sum = 0, more], [another = 0, further]] = [sumsOf(one), sumsOf(other)];
  const isDigitAway = isMisread(sum, another) || hasLostDigit(sum, another) || hasLostDigit(another, sum);
  const areOfOne = /\d{4}/.test(number ?? '') && number === second && haveOneTime(one, other);
  return !more && !further && isDigitAway && areOfOne && (isCopy(one) || isCopy(other));
}

/** What two copies may be of: an amount that has lost a digit stands whole on the other one. */
export function amountsOfCopies(one: Printed, other: Printed): readonly number[] {
  const read = [...new Set([one, other].flatMap(sumsOf))];
  return differInAmount(one, other) ? read.filter((sum) => !read.some((whole) => hasLostDigit(sum, whole))) : read;
}

/** The same payer has paid into the same account. */
function isSameDeposit({ accountNumber = '', payer = '' }: Printed, { rawText = '' }: Printed): boolean {
  const text = normalizeAssistantText(rawText);
  return [accountNumber, payer].every((fact) => fact !== '' && text.includes(normalizeAssistantText(fact)));
}

/** Each has one that the other lacks: what was misread on one alone tells nothing. */
const haveOwn = (some: readonly string[], others: readonly string[]): boolean =>
  some.some((each) => !others.includes(each)) && others.some((each) => !some.includes(each));

/** What no two papers of one payment say otherwise */
function factsOf({ rawText = '', reference = '', amount, date }: Printed): readonly unknown[] {
  return [amount, date, inDigits(reference), vehiclesIn(rawText).truckPlate];
}

/** Each of its words stands there, but for a misread letter or a torn end: two drivers may both be called Rashid. */
function isNamedOn(name = '', { rawText = '' }: Printed): boolean {
  const wordsIn = (text: string) => text.toLowerCase().match(/\p{L}{3,}/gu) ?? [];
  const there = wordsIn(rawText);
  const words = wordsIn(name);
  const isAlike = (word: string, each: string) =>
    levenshtein(word, each, 1) <= 1 || (each.length > 3 && word.startsWith(each));
  return words.length > 0 && words.every((word) => there.some((each) => isAlike(word, each)));
}

/** "1906", "CL28M2Q9RD", and no year, day or amount */
const NUMBER = /\b(?=[A-Z]*\d)(?=\d*[A-Z])[A-Z\d]{8,}\b|(?<![\d.,/-])(?!20\d\d\b)\d{4,}(?![\d/-]|[.,]\d)/g;

/** Numbers of receipts, telephones and accounts, and what was left in the account; no year. */
function numbersOn({ rawText = '' }: Printed): readonly string[] {
  const balances = figuresIn(rawText).flatMap(({ role, amount }) => (role === 'balance' ? `left ${amount}` : []));
  return [...(rawText.match(NUMBER) ?? []), ...balances];
}

/** Shorter ones may stand on any paper. */
const LONG_NUMBER = 6;

/** A bill, and the payment of just its sum under a number that stands on both, such as its control number */
export function isPaidBy(bill: SlipHints, payment: SlipHints): boolean {
  const isPaid = !(payment.isUnpaid || payment.isFailed || payment.isWaiting) && payment.amount !== undefined;
  const numbers = numbersOn(payment).filter((number) => /^\w+$/.test(number) && number.length >= LONG_NUMBER);
  return (
    bill.isUnpaid === true &&
    isPaid &&
    sumsOf(bill).includes(payment.amount ?? 0) &&
    numbersOn(bill).some((number) => numbers.includes(number))
  );
}

/** Of one sum and day, and nothing on them tells of two payments: neither who got it, nor a number that each has alone. */
function areAlike(one: Printed, other: Printed): boolean {
  if (!one.amount || one.amount !== other.amount || !one.date || one.date !== other.date) return false;
  const nameOf = ({ beneficiary, narration }: Printed) => beneficiary ?? narration;
  return !haveOwn(numbersOn(one), numbersOn(other)) && (isNamedOn(nameOf(one), other) || isNamedOn(nameOf(other), one));
}

/** A photo may spoil a quarter of a number. */
const MOST_SPOILED = 1 / 4;

/** The merchant's copy and the customer's, of one sum and minute: of a number that a photo has spoiled, most is still the same. */
function isNumberSpoiled(one: Printed, other: Printed): boolean {
  const [number = '', second = ''] = [one, other].map(({ reference = '' }) => inDigits(reference));
  const [copy, another] = [one, other].map(copyOf);
  const most = Math.floor(number.length * MOST_SPOILED);
  const areOfOne = copy && another && copy !== another && one.amount === other.amount && haveOneTime(one, other);
  return Boolean(areOfOne) && levenshtein(number, second, most) <= most;
}

/** Two papers on one picture that tell of one payment: a copy for each side, of which one may have lost its number. */
export function areCopies(one: Printed, other: Printed): boolean {
  if (isNumberSpoiled(one, other) || areOfOnePurchase(one, other)) return true;
  const others = factsOf(other);
  const amount = differInAmount(one, other) ? other.amount : one.amount;
  const areApart = factsOf({ ...one, amount }).some((fact, at) => fact && others[at] && fact !== others[at]);
  const invoicesOn = ({ rawText = '' }: Printed) => invoiceNumbersIn(rawText);
  if (areApart || haveOwn(invoicesOn(one), invoicesOn(other)) || areAtOtherTimes(one, other)) return false;
  const [copy, second] = [one, other].map(copyOf);
  if (copy && second && copy !== second) return true;
  const lacksNumber = !(one.reference && other.reference);
  return (
    ((isCopy(one) || isCopy(other)) && haveOneTime(one, other)) ||
    (lacksNumber && (isSameDeposit(one, other) || isSameDeposit(other, one))) ||
    areAlike(one, other)
  );
}
