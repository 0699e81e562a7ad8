import { parseGroupedNumber } from '@/core/money/groupedMoney';

import type { FigureRole } from './figureRoles';
import type { PrintedFigure } from './printedFigures';

/** Figures of a document that add up, and which of them was paid. */
export interface FigureProof {
  readonly paid: number;
  /** The other figures of the sum, none of which was paid. */
  readonly others: readonly number[];
  readonly beforeVat?: number;
  /** The fee of a bank or mobile wallet. */
  readonly fee?: number;
}

export interface PaymentDocumentKind {
  /** On a transfer, the fee comes on top of the amount. */
  readonly isTransfer: boolean;
  /** The document may be a transfer. Then an amount without a label was sent, and one with a label was bought. */
  readonly mayBeTransfer: boolean;
  /** On a bill, the full amount counts, not what is already paid or still open. */
  readonly isBill: boolean;
}

/** VAT rates in the countries on the company's routes. */
const VAT_RATES = [0.18, 0.16, 0.165, 0.15];
/** Only the last figures are checked: totals are at the end, and more figures would take too long. */
const MOST_FIGURES = 80;

/** The highest fee of a bank or wallet, as a share of the amount. */
const MOST_FEE = 0.1;

/** Allows for amounts that were rounded to whole shillings. */
function agree(one: number, other: number): boolean {
  return Math.abs(one - other) <= (Math.max(one, other) >= 1000 ? 1 : 0.05);
}

function isVatOf(vat: number, net: number): boolean {
  return VAT_RATES.some((rate) => agree(vat, net * rate));
}

function sumOf(figures: readonly PrintedFigure[], ...roles: readonly FigureRole[]): number {
  const counted = figures.filter(({ role }) => roles.length === 0 || (role && roles.includes(role)));
  return counted.reduce((sum, { amount }) => sum + amount, 0);
}

/** Discounts are subtracted. */
function sumOfLines(figures: readonly PrintedFigure[]): number {
  return figures.reduce((sum, { amount, role }) => (role === 'off' ? sum - amount : sum + amount), 0);
}

/** A transfer fee is always a smaller share than this. "Seal 150,000, late exit fee 75,000" are two purchases. */
export const MAX_FEE_SHARE = 1 / 3;

/** True if a fee came on top of this amount. In a shop, a fee is part of the price. */
function isMoved(
  { role, hasWordsBefore, amount }: PrintedFigure,
  { isTransfer, mayBeTransfer }: PaymentDocumentKind,
  fee = 0,
): boolean {
  return fee < MAX_FEE_SHARE * amount && (isTransfer || (mayBeTransfer && !role && !hasWordsBefore));
}

/** A purchase or a transfer: a fee beside the amount may be included or not. */
function mayBeEither({ role, hasWordsBefore }: PrintedFigure): boolean {
  return role === 'amount' || (!role && !hasWordsBefore);
}

/** `part` and `rest` add up to `whole`. The label of `part` tells which of them was paid. */
function proofOfSum(
  { role, amount: part }: PrintedFigure,
  left: PrintedFigure,
  { role: wholeRole, amount: whole }: PrintedFigure,
  kind: PaymentDocumentKind,
): readonly FigureProof[] {
  const { role: restRole, amount: rest } = left;
  const ofRest = { paid: rest, others: [part, whole] };
  const ofWhole = { paid: whole, others: [part, rest] };
  if (role === 'due' && restRole === 'moved') return [kind.isBill ? ofWhole : ofRest];
  // An invoice counts in full, even if an advance was paid.
  if (role === 'advance') return [kind.isBill ? ofWhole : ofRest];
  if (role === 'off' || role === 'balance') return [ofRest];
  // The total of goods with VAT plus the total of goods without it.
  if (role === 'total' && restRole === 'total' && wholeRole === 'total') return [ofWhole];
  if (role === 'fee') {
    if (wholeRole === 'balance' || part >= rest) return [];
    if (wholeRole === 'debited' || isMoved(left, kind, part)) return [{ ...ofRest, fee: part }];
    // Otherwise we can't tell whether the fee is included, so both amounts remain possible.
    return mayBeEither(left) || wholeRole === 'moved'
      ? [ofRest, ofWhole].map((proof) => ({ ...proof, others: [] }))
      : [ofWhole];
  }
  // Banks charge VAT on their fee only.
  if (role === 'tax' && wholeRole === 'debited' && part < MOST_FEE * rest) return [{ ...ofRest, fee: part }];
  const isVat = isVatOf(part, rest) || (role === 'tax' && part < rest);
  return isVat && restRole !== 'balance' && restRole !== 'fee' ? [{ ...ofWhole, beforeVat: rest }] : [];
}

/** Finds two figures that add up to a third: net and VAT, amount and fee, or price and change. */
function sumsOfTwo(figures: readonly PrintedFigure[], kind: PaymentDocumentKind): readonly FigureProof[] {
  return figures.flatMap((whole) =>
    figures.flatMap((part) => {
      const left = whole.amount - part.amount;
      const rests = left > 0 ? figures.filter((rest) => rest !== part && agree(rest.amount, left)) : [];
      return rests.flatMap((rest) => proofOfSum(part, rest, whole, kind));
    }),
  );
}

/** Finds the amount between two balances: the old balance minus the new one is the amount plus its fees. */
function betweenBalances(figures: readonly PrintedFigure[]): readonly FigureProof[] {
  const balances = figures.filter(({ role }) => role === 'balance').map(({ amount }) => amount);
  const fee = sumOf(figures, 'fee', 'tax');
  const moved = figures.filter(({ role }) => role !== 'balance' && role !== 'fee' && role !== 'tax');
  return balances.flatMap((before) =>
    balances.flatMap((after) =>
      moved
        .filter(({ amount }) => fee > 0 && agree(before - after, amount + fee))
        .map(({ amount }) => ({ paid: amount, others: [before, after], fee })),
    ),
  );
}

const SUMS: readonly (FigureRole | undefined)[] = ['total', 'due', 'moved', 'net', 'debited'];

/** Without a clear label, only the last figure can be a total. Others may be parts of a sum. */
function mayBeSum({ role }: PrintedFigure, isLast: boolean): boolean {
  return !role || role === 'unclear' ? isLast : SUMS.includes(role);
}

/** Removes the unit price of a single piece, as in "1 valve 20,000 20,000". */
function withoutPrices(figures: readonly PrintedFigure[]): readonly PrintedFigure[] {
  const isPrice = ({ role, amount }: PrintedFigure, next?: PrintedFigure) =>
    !role && next !== undefined && !next.role && next.amount === amount;
  return figures.filter((figure, place) => !isPrice(figure, figures[place + 1]));
}

function partsOf(whole: number, above: readonly PrintedFigure[]): readonly PrintedFigure[] {
  const counts = above.map((_, place) => place + 1).slice(1);
  const count = counts.find((each) => agree(sumOfLines(above.slice(-each)), whole));
  return count ? above.slice(-count) : [];
}

export function hasOneDifferentDigit(one: number, other: number): boolean {
  const [digits, others] = [`${one}`, `${other}`];
  const different = [...digits].filter((digit, place) => digit !== others[place]);
  return digits.length === others.length && different.length === 1;
}

/** Corrects a total that is hard to read, if its lines add up to a similar printed amount. */
export function correctMisreadTotal(figures: readonly PrintedFigure[]): readonly PrintedFigure[] {
  return figures.map((total, at) => {
    const lines = figures.slice(0, at);
    const isTotal = ({ amount }: PrintedFigure) =>
      hasOneDifferentDigit(amount, total.amount) && partsOf(amount, lines).length > 0;
    const paid = total.role === 'total' && total.isUncertain ? figures.find(isTotal) : undefined;
    return paid ? { ...total, amount: paid.amount, isUncertain: false } : total;
  });
}

/** A quantity and its price, such as "400L @ 3,128" or "2 x 60,000". */
const MULTIPLIED = /(\d[\d,]*(?:\.\d+)?)\s*(?:l|lts?|lt[re]{2}s?|litres?|pcs)?\s*[@x×]\s*(\d[\d,]*(?:\.\d+)?)/gi;

/** Corrects an amount that is hard to read by quantity times price. */
export function correctMisreadProducts(figures: readonly PrintedFigure[], text: string): readonly PrintedFigure[] {
  const products = [...text.matchAll(MULTIPLIED)].map(([, count = '', price = '']) => {
    return Math.round(parseGroupedNumber(count) * parseGroupedNumber(price));
  });
  return figures.map((figure) => {
    const amount = figure.isUncertain
      ? products.find((product) => hasOneDifferentDigit(product, figure.amount))
      : undefined;
    return amount ? { ...figure, amount, isUncertain: false } : figure;
  });
}

function sumsAbove(figures: readonly PrintedFigure[], kind: PaymentDocumentKind): readonly FigureProof[] {
  return figures.flatMap((whole, at): FigureProof | readonly FigureProof[] => {
    if (!mayBeSum(whole, at === figures.length - 1)) return [];
    const above = figures.slice(0, at);
    const parts = [above, withoutPrices(above)]
      .map((lines) => partsOf(whole.amount, lines))
      .find(({ length }) => length > 0);
    if (!parts) return [];
    // A total that includes an old balance isn't the total of this document.
    if (parts.some(({ role }) => role === 'balance')) return [];
    const [moved, another] = parts.filter(({ role }) => role !== 'fee' && role !== 'tax');
    const fee = sumOf(parts, 'fee');
    const isWithFee = fee > 0 && moved && !another && fee < moved.amount;
    if (isWithFee && (whole.role === 'debited' || isMoved(moved, kind, fee))) {
      return { paid: moved.amount, others: [whole.amount], fee: whole.amount - moved.amount };
    }
    if (isWithFee && mayBeEither(moved)) return [];
    const vat = sumOf(parts, 'tax');
    const others = parts.map(({ amount }) => amount);
    const [largest = 0] = [...others].sort((a, b) => b - a);
    const isRestSmall = whole.amount - largest < MOST_FEE * largest;
    // A transfer may have several fees, as in "Amount 27,500,000, commission 25,000, SWIFT 35,400".
    if (kind.isTransfer && fee > 0 && isRestSmall) {
      return { paid: largest, others: [whole.amount, ...others], fee: whole.amount - largest };
    }
    // A small amount with its VAT is a bank's fee, as in "Transfer charge 3,000, VAT on charge 540".
    const [part = 0, its = 0, more] = others.filter((amount) => amount !== largest);
    const isFeeWithVat = more === undefined && (isVatOf(its, part) || isVatOf(part, its));
    if (kind.isTransfer && isRestSmall && isFeeWithVat) {
      return { paid: largest, others: [whole.amount, ...others], fee: whole.amount - largest };
    }
    const mayHaveFee = whole.role === 'debited' || (isMoved(parts[0] ?? whole, kind) && !fee && !vat);
    if (mayHaveFee && isRestSmall) {
      // We can't tell whether the small amount is a fee, so both totals remain possible.
      return [largest, whole.amount].map((paid) => ({ paid, others: [] }));
    }
    return { paid: whole.amount, others, ...(vat > 0 && { beforeVat: whole.amount - vat }) };
  });
}

const NAMED_OTHERWISE: readonly (FigureRole | undefined)[] = [
  'fee',
  'tax',
  'balance',
  'off',
  'handed',
  'net',
  'debited',
];

/** Finds VAT that is included in a total, or in the only other amount. */
function vatWithin(figures: readonly PrintedFigure[]): readonly FigureProof[] {
  const isTax = ({ role }: PrintedFigure) => role === 'tax';
  const prices = new Set(figures.filter((figure) => !isTax(figure)).map(({ amount }) => amount));
  return figures.flatMap(({ amount, role }) => {
    if (role !== 'total' && role !== 'amount' && (NAMED_OTHERWISE.includes(role) || prices.size > 1)) return [];
    return figures
      .filter((tax) => (isTax(tax) || tax.role === 'total') && isVatOf(tax.amount, amount - tax.amount))
      .map(({ amount: vat }) => ({ paid: amount, others: [vat], beforeVat: amount - vat }));
  });
}

/** Deductions, as in "Gross 8,000,000, less advance 2,000,000, less fuel 1,500,000, net 4,500,000". */
function afterDeductions(figures: readonly PrintedFigure[], { isBill }: PaymentDocumentKind): readonly FigureProof[] {
  return figures.flatMap((whole, at) => {
    if (whole.role && !['amount', 'unclear', ...SUMS].includes(whole.role)) return [];
    const below = figures.slice(at + 1);
    const end = below.findIndex(
      (rest, count) => count > 1 && agree(whole.amount - sumOf(below.slice(0, count)), rest.amount),
    );
    const parts = below.slice(0, end);
    const isTakenOff = ({ role }: PrintedFigure) => !role || ['off', 'advance', 'fee', 'unclear'].includes(role);
    const rest = below[end];
    // A remaining balance hasn't been paid, so it only counts on bills.
    const isRest = rest && (rest.role === 'balance' ? isBill : rest.role !== 'unclear' || rest === figures.at(-1));
    if (!isRest || !parts.every(isTakenOff)) return [];
    const [paid, left] = isBill ? [whole, rest] : [rest, whole];
    return { paid: paid.amount, others: [left, ...parts].map(({ amount }) => amount) };
  });
}

/** Counted banknotes, as in "380 x 10,000 = 3,800,000, 20 x 5,000 = 100,000". */
function sumOfProducts(figures: readonly PrintedFigure[]): readonly FigureProof[] {
  // The bank's copy further down repeats the same figures.
  const products = [...new Set(figures.flatMap(({ role, amount }) => (role === 'product' ? amount : [])))];
  const counted = products.reduce((sum, amount) => sum + amount, 0);
  const whole = products.length > 1 ? figures.find(({ amount }) => agree(amount, counted)) : undefined;
  return whole ? [{ paid: whole.amount, others: products }] : [];
}

/**
 * Calculates an unreadable total: "subtotal 187,000, discount 7,000, cash 200,000, change 20,000" gives 180,000 twice.
 */
export function calculateMissingTotal(figures: readonly PrintedFigure[]): number | undefined {
  const wholes = figures.filter(({ role }) => role === 'handed' || role === 'net');
  const parts = figures.filter(({ role }) => role === 'off');
  const rests = wholes.flatMap((whole) => parts.map((part) => ({ whole, part, rest: whole.amount - part.amount })));
  const isAgreed = ({ whole, part, rest }: (typeof rests)[number]) =>
    rests.some((other) => other.whole !== whole && other.part !== part && agree(other.rest, rest));
  const isPrinted = (sum: number) => figures.some(({ amount }) => agree(amount, sum));
  return rests.find((way) => way.rest > 0 && isAgreed(way) && !isPrinted(way.rest))?.rest;
}

const OF_WALLET: readonly (FigureRole | undefined)[] = ['fee', 'tax', 'balance', 'off', 'handed'];

export function findFigureProofs(all: readonly PrintedFigure[], kind: PaymentDocumentKind): readonly FigureProof[] {
  const figures = all.slice(-MOST_FIGURES);
  // Fees may add up too, as in "350,000 sent. Total fee 4,850 (M-Pesa fee 4,000 + levy 850)".
  const isMoneyThere = figures.some(({ role }) => !OF_WALLET.includes(role));
  const onlyFee = ({ paid }: FigureProof) =>
    isMoneyThere && figures.every(({ role, amount }) => amount !== paid || role === 'fee');
  // The cash handed over isn't the price, as in "Total 40,000, paid 50,000, change 10,000".
  const isHandedOver = ({ paid }: FigureProof) =>
    figures.some(
      (off) =>
        off.role === 'off' && figures.some(({ role, amount }) => role === 'total' && agree(amount, paid - off.amount)),
    );
  const sums = [
    ...sumsOfTwo(figures, kind),
    ...betweenBalances(figures),
    ...sumsAbove(figures, kind),
    ...afterDeductions(figures, kind),
    ...sumOfProducts(figures),
  ].filter((proof) => !onlyFee(proof) && !isHandedOver(proof));
  return sums.length > 0 ? sums : vatWithin(figures);
}
