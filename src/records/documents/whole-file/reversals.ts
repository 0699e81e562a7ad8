import { wrapped } from '@/core/text/wrapped';
import { IS_FLOAT } from '@/records/documents/expenseFileRow';
import { costKindIn } from '@/records/expenses/costKind';

/** What takes a cost back, or makes it cheaper. */
const REVERSAL = new RegExp(
  wrapped`
    \b(?:
      revers\w*|cancel\w*|void|return(?:ed)?|refund\w*|cn\d*|credit (?:note|memo)|imefutwa|imebatilishwa|
      imerudishwa|discounts?|rebates?|punguzo|(?:ime|tume|ili)pungu\w+|over ?(?:charg|bill|pric)\w*|
      price (?:adjustment|difference|correction|reduction)|tofauti ya bei
    )\b
  `,
  'i',
);

/** "Paid for T 123 ABC" */
const SAYS_PAID = new RegExp(
  wrapped`
    \b(?:
      pa(?:y|id|ie)\w*|\w{0,4}lip\w+|versement|virement|re[cç]u\w*|receiv\w*|receipt|\w{0,4}poke\w+|depos\w+|transf\w+|trf|tt|eft|rtgs|
      swift|bank|benki|cash|taslimu|cheque|chq|hundi|float|advance|top ?up
    )(?![\p{L}\d])
  `,
  'iu',
);

/** "Discount 5%", and no payment: whoever owes the costs owes less. */
export const saysCheaper = (words: string) => REVERSAL.test(words) && !IS_FLOAT.test(words.replace(/^[\d-]+ /, ''));

interface Dated {
  readonly day: string;
  readonly plate: string;
  /** Its own row names it: it isn't that of the lines above. */
  readonly hasOwnTruck: boolean;
  readonly qty: number;
  /** Below 0 for a credit. */
  readonly total: number;
  readonly words: string;
  /** "CN 3 Reversal of INV 3" */
  readonly document?: string;
}

/** "Annulation erreur de saisie", beside the truck and the day of a cost: whatever is no payment there puts that cost right. */
const correctsCost = ({ words, hasOwnTruck }: Dated) =>
  hasOwnTruck && /\p{L}{3}/u.test(words) && !SAYS_PAID.test(words);

/** "Less WHT 2% INV 77": the cost stays what it was. */
const WITHHELD = /(?<!\p{L})(?:wht|withh\w+|kodi|tax\w*|tva|vat|retenue)(?!\p{L})/iu;

/** "Avoir sur F-2210", "F-2210 remise", whatever it is called: what names a cost's own number, and is no payment, is taken off it. */
const lowersNamed = ({ words }: Dated) => !SAYS_PAID.test(words) && !WITHHELD.test(words);

/** It says so of a whole payment, and names no truck. */
const COMES_BACK =
  /\b(?:revers\w*|cancel\w*|void(?:ed)?|returned|\w{0,3}rejesh\w*|\w{0,3}me(?:rudi\w*|futwa|batilishwa)|kurudi\w*)\b/i;

const namesIn = (words: string) => new Set(words.toLowerCase().match(/\p{L}{4,}/gu));

const isCalledCredit = ({ words, document = '' }: Dated) => REVERSAL.test(`${words} ${document}`);

/** "Credit note air hose wrong size" shares its words with the hose, and "Payment received" with nothing. */
function wordsShared(credit: Dated, line: Dated): number {
  if (SAYS_PAID.test(credit.words) || WITHHELD.test(credit.words)) return 0;
  const names = namesIn(credit.words);
  const shared = [...namesIn(line.words)].filter((name) => names.has(name));
  // "Sent" tells nothing of what was sold.
  return costKindIn(shared.join(' ')) === null ? 0 : shared.length;
}

/** The places of lines from the one right before another back to the first: nothing takes back what comes after it. */
function placesBefore(lines: readonly Dated[], place: number): readonly number[] {
  const isNewestFirst = (lines[0]?.day ?? '') > (lines.at(-1)?.day ?? '');
  const places = [...lines.keys()];
  return isNewestFirst ? places.slice(place + 1) : places.slice(0, place).toReversed();
}

/**
 * The place of the payment that a wallet's "Reversal RASHID ATHUMANI wrong amount" takes back, or of the cost that a credit
 * note does: as much, with the same name, or the only one of so much; -1 for none.
 */
function placeOfReturned(lines: readonly Dated[], place: number, reversed: ReadonlySet<number>): number {
  const credit = lines[place];
  if (!credit || !(COMES_BACK.test(credit.words) || (isCalledCredit(credit) && !SAYS_PAID.test(credit.words))))
    return -1;
  const names = namesIn(credit.words.replace(COMES_BACK, ' '));
  const isAsMuch = ({ total }: Dated, at: number) => !reversed.has(at) && Math.abs(total + credit.total) < 1;
  const isNamed = ({ words }: Dated) => [...namesIn(words)].some((name) => names.has(name));
  const named = placesBefore(lines, place).find((at) => {
    const line = lines[at];
    return line !== undefined && line.day <= credit.day && isAsMuch(line, at) && isNamed(line);
  });
  // "Credit note", without a word of what for, may come days later.
  const isNameless = namesIn(credit.words.replace(REVERSAL, ' ')).size === 0;
  const isThen = ({ day }: Dated) => day === credit.day || (isNameless && day < credit.day);
  const [only = -1, another] = lines.flatMap((line, at) => (isThen(line) && isAsMuch(line, at) ? at : []));
  return named ?? (another === undefined ? only : -1);
}

/** "INV 7715" or "F-31", among the words of its credit note */
function namesDocument({ words, document: own = '' }: Dated, document = ''): boolean {
  const [number = ''] = /\d{3,}(?=\D*$)/.exec(document) ?? /^[a-z]+[-/ ]?\d+$/i.exec(document) ?? [];
  return number !== '' && new RegExp(String.raw`(?<![\da-z])${number}(?!\d)`, 'i').test(`${words} ${own}`);
}

/** "Cancels INV 2219, entered twice": the place of the only cost of so much whose number a credit names; -1 for none. */
function placeOfNamed(lines: readonly Dated[], credit: Dated, reversed: ReadonlySet<number>): number {
  if (!isCalledCredit(credit) && !lowersNamed(credit)) return -1;
  const [only = -1, another] = lines.flatMap(({ total, document }, at) =>
    !reversed.has(at) && Math.abs(total + credit.total) < 1 && namesDocument(credit, document) ? at : [],
  );
  return another === undefined ? only : -1;
}

/**
 * The places of costs that a credit takes back: truck, day, litres and amount are the same. "Paid for T 123 ABC" takes
 * back no fill. One that is called a reversal may come days later.
 */
function findReversed(lines: readonly Dated[]): ReadonlySet<number> {
  const reversed = new Set<number>();
  for (const [place, credit] of lines.entries()) {
    const litres = Math.abs(credit.qty);
    if (credit.total >= 0 || IS_FLOAT.test(credit.words)) continue;
    const named = placeOfNamed(lines, credit, reversed);
    if (named >= 0) {
      reversed.add(named);
      continue;
    }
    if (!credit.plate) {
      const at = placeOfReturned(lines, place, reversed);
      if (at >= 0) reversed.add(at);
      continue;
    }
    const isCalledSo = isCalledCredit(credit);
    const isTakenBack = ({ plate, qty, total, words }: Dated, position: number) =>
      !reversed.has(position) &&
      Math.abs(total + credit.total) < 1 &&
      plate === credit.plate &&
      (litres > 1
        ? litres === qty
        : isCalledSo || correctsCost(credit) || (words.trim() !== '' && words === credit.words));
    const isMeant = (line: Dated, position: number) =>
      (line.day === credit.day || (isCalledSo && line.day < credit.day)) && isTakenBack(line, position);
    const before = placesBefore(lines, place).find((position) => {
      const line = lines[position];
      return line !== undefined && isMeant(line, position);
    });
    const at = before ?? lines.findIndex(isMeant);
    if (at >= 0) reversed.add(at);
  }
  return reversed;
}

/** A part of a cost that a credit takes back: "CN 0087, -20 L". Without `qty`, it only costs less. */
export type TakenBack = { readonly qty: number; readonly total: number };

/** How many of the things that a line counts were given back, at their price; 0 where that is no whole number. */
function countTakenBack(line: Dated, credit: Dated): number {
  const price = line.total / line.qty;
  const said = Math.abs(credit.qty);
  const count = said > 1 ? said : Math.round(-credit.total / price);
  return count > 0 && count < line.qty && Math.abs(count * price + credit.total) < Math.max(1, count) ? count : 0;
}

interface PartTakenBack extends TakenBack {
  /** The place of its cost */
  readonly at: number;
}

/**
 * The parts of costs that credits take back: of the cost whose number a credit names, else of the last one of its truck with
 * that price, else of the only one of its truck, or of its truck that day.
 */
function findParts(lines: readonly Dated[], credits: readonly Dated[]): readonly PartTakenBack[] {
  const parts: PartTakenBack[] = [];
  for (const credit of credits) {
    const size = -credit.total;
    const before = [...lines.entries()].filter(([at, { total, day }]) => {
      const taken = parts.reduce((sum, part) => (part.at === at ? sum + part.total : sum), 0);
      return total - taken > size && day <= credit.day;
    });
    const ofTruck = before.filter(([, { plate }]) => plate !== '' && plate === credit.plate);
    const ofDay = ofTruck.filter(([, { day }]) => day === credit.day);
    const named = before.filter(([, { document }]) => namesDocument(credit, document));
    const priced = ofTruck.filter(([, line]) => countTakenBack(line, credit) > 0);
    const isCalledSo = isCalledCredit(credit);
    const most = Math.max(1, ...before.map(([, line]) => wordsShared(credit, line)));
    const called = credit.plate ? [] : before.filter(([, line]) => wordsShared(credit, line) === most);
    // "LPO 311 - 20 L not taken"
    const isOfThings = isCalledSo || Math.abs(credit.qty) > 1;
    const [at, line] =
      ((isOfThings || lowersNamed(credit)) && named.length === 1 && named[0]) ||
      (isOfThings && priced.at(-1)) ||
      (isCalledSo && credit.hasOwnTruck && ofTruck.length === 1 && ofTruck[0]) ||
      ((isCalledSo || correctsCost(credit)) && credit.hasOwnTruck && ofDay.length === 1 && ofDay[0]) ||
      (called.length === 1 && called[0]) ||
      [];
    if (at !== undefined && line) parts.push({ at, qty: countTakenBack(line, credit), total: size });
  }
  return parts;
}

interface CreditNotes {
  readonly reversed: ReadonlySet<number>;
  readonly lowered: ReadonlyMap<number, TakenBack>;
  /** Does a credit of so much take back costs of the same file, or a part of one? Any other is money that came back. */
  readonly areOfCosts: (total: number) => boolean;
}

/** What a file itself takes back of its costs, by their places. */
export function readCreditNotes(lines: readonly Dated[]): CreditNotes {
  const reversed = findReversed(lines);
  const isOf = (size: number, total: number) => Math.abs(size + total) < 1;
  const isOfWhole = (total: number) => [...reversed].some((at) => isOf(lines[at]?.total ?? 0, total));
  const parts = findParts(
    lines,
    lines.filter(({ total, words }) => total < 0 && !isOfWhole(total) && !IS_FLOAT.test(words)),
  );
  const lowered = new Map<number, TakenBack>();
  for (const { at, qty, total } of parts) {
    const others = lowered.get(at) ?? { qty: 0, total: 0 };
    lowered.set(at, { qty: others.qty + qty, total: others.total + total });
  }
  const isOfPart = (total: number) => parts.some((part) => isOf(part.total, total));
  return { reversed, lowered, areOfCosts: (total) => isOfWhole(total) || isOfPart(total) };
}
