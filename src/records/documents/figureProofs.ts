import { groupedNumber } from '@/core/money/groupedMoney';

import type { FigureRole } from './figureRoles';
import type { PrintedFigure } from './printedFigures';

/** What figures of a paper prove that add up to each other. */
export interface FigureProof {
  readonly paid: number;
  /** The others: none of them was paid. */
  readonly others: readonly number[];
  readonly beforeVat?: number;
  /** What a bank or a wallet took. */
  readonly fee?: number;
}

/** What a paper is of. */
export interface PaperKind {
  /** What a bank or a wallet takes comes on top of the amount. */
  readonly isTransfer: boolean;
  /** Then an amount that stands there without a word was moved, and one with a word was bought. */
  readonly mayBeTransfer: boolean;
  /** Its whole amount counts: what was paid of it already, and what is left, are none. */
  readonly isBill: boolean;
}

/** Of the countries on the company's roads. */
const VAT_RATES = [0.18, 0.16, 0.165, 0.15];
/** The totals stand at the end. More figures would take long to prove. */
const MOST_FIGURES = 80;

/** A wallet or a bank takes no more of an amount. */
const MOST_FEE = 0.1;

/** Whole shillings are rounded. */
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

/** What the lines above a total come to: a discount is off them. */
function sumOfLines(figures: readonly PrintedFigure[]): number {
  return figures.reduce((sum, { amount, role }) => (role === 'off' ? sum - amount : sum + amount), 0);
}

/** Not even for the smallest amount. "Seal 150,000, late exit fee 75,000" were both bought. */
export const MOST_FEE_ON_TOP = 1 / 3;

/** Whether a fee came on top of this amount: a shop's is part of its price. */
function isMoved({ role, isItem, amount }: PrintedFigure, { isTransfer, mayBeTransfer }: PaperKind, fee = 0): boolean {
  return fee < MOST_FEE_ON_TOP * amount && (isTransfer || (mayBeTransfer && !role && !isItem));
}

/** Neither bought nor clearly sent: a fee beside it may be part of a price, or come on top. */
function mayBeEither({ role, isItem }: PrintedFigure): boolean {
  return role === 'amount' || (!role && !isItem);
}

/** `part` and `rest` add up to `whole`: what the part is called tells which of them was paid. */
function proofOfSum(
  { role, amount: part }: PrintedFigure,
  left: PrintedFigure,
  { role: wholeRole, amount: whole }: PrintedFigure,
  kind: PaperKind,
): readonly FigureProof[] {
  const { role: restRole, amount: rest } = left;
  const ofRest = { paid: rest, others: [part, whole] };
  const ofWhole = { paid: whole, others: [part, rest] };
  if (role === 'due' && restRole === 'moved') return [kind.isBill ? ofWhole : ofRest];
  // An invoice is for its whole amount, whatever was paid of it before.
  if (role === 'advance') return [kind.isBill ? ofWhole : ofRest];
  if (role === 'off' || role === 'balance') return [ofRest];
  // Goods with VAT, and those without
  if (role === 'total' && restRole === 'total' && wholeRole === 'total') return [ofWhole];
  if (role === 'fee') {
    if (wholeRole === 'balance' || part >= rest) return [];
    if (wholeRole === 'debited' || isMoved(left, kind, part)) return [{ ...ofRest, fee: part }];
    // Else nobody can tell whose fee it is.
    return mayBeEither(left) || wholeRole === 'moved'
      ? [ofRest, ofWhole].map((proof) => ({ ...proof, others: [] }))
      : [ofWhole];
  }
  // A bank has VAT on its fee only.
  if (role === 'tax' && wholeRole === 'debited' && part < MOST_FEE * rest) return [{ ...ofRest, fee: part }];
  const isVat = isVatOf(part, rest) || (role === 'tax' && part < rest);
  return isVat && restRole !== 'balance' && restRole !== 'fee' ? [{ ...ofWhole, beforeVat: rest }] : [];
}

/** Net and VAT, amount and fee, the price and the change. */
function sumsOfTwo(figures: readonly PrintedFigure[], kind: PaperKind): readonly FigureProof[] {
  return figures.flatMap((whole) =>
    figures.flatMap((part) => {
      const left = whole.amount - part.amount;
      const rests = left > 0 ? figures.filter((rest) => rest !== part && agree(rest.amount, left)) : [];
      return rests.flatMap((rest) => proofOfSum(part, rest, whole, kind));
    }),
  );
}

/** What is left of the old balance once amount and fees are off. */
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

/** Without a label, or with one that may not be its own, only the last one is sure to be no part of another sum. */
function mayBeSum({ role }: PrintedFigure, isLast: boolean): boolean {
  return !role || role === 'unclear' ? isLast : SUMS.includes(role);
}

/** "1 valve 20,000 20,000": for a single piece, its price stands beside what it comes to. */
function withoutPrices(figures: readonly PrintedFigure[]): readonly PrintedFigure[] {
  const isPrice = ({ role, amount }: PrintedFigure, next?: PrintedFigure) =>
    !role && next !== undefined && !next.role && next.amount === amount;
  return figures.filter((figure, place) => !isPrice(figure, figures[place + 1]));
}

/** The last figures of these that come to a sum. */
function partsOf(whole: number, above: readonly PrintedFigure[]): readonly PrintedFigure[] {
  const counts = above.map((_, place) => place + 1).slice(1);
  const count = counts.find((each) => agree(sumOfLines(above.slice(-each)), whole));
  return count ? above.slice(-count) : [];
}

/** The same number of digits, and one of them another */
export function isMisread(one: number, other: number): boolean {
  const [digits, others] = [`${one}`, `${other}`];
  const different = [...digits].filter((digit, place) => digit !== others[place]);
  return digits.length === others.length && different.length === 1;
}

/** A total that can hardly be read is what its lines come to, where the paper also says that so much was paid. */
export function withTotalOfLines(figures: readonly PrintedFigure[]): readonly PrintedFigure[] {
  return figures.map((total, at) => {
    const lines = figures.slice(0, at);
    const isTotal = ({ amount }: PrintedFigure) => isMisread(amount, total.amount) && partsOf(amount, lines).length > 0;
    const paid = total.role === 'total' && total.isHardlySeen ? figures.find(isTotal) : undefined;
    return paid ? { ...total, amount: paid.amount, isHardlySeen: false } : total;
  });
}

/** "400L @ 3,128", "2 x 60,000" */
const MULTIPLIED = /(\d[\d,]*(?:\.\d+)?)\s*(?:l|lts?|lt[re]{2}s?|litres?|pcs)?\s*[@x×]\s*(\d[\d,]*(?:\.\d+)?)/gi;

/** An amount that can hardly be read is what count and price come to, where only one digit of it differs. */
export function withProducts(figures: readonly PrintedFigure[], text: string): readonly PrintedFigure[] {
  const products = [...text.matchAll(MULTIPLIED)].map(([, count = '', price = '']) => {
    return Math.round(groupedNumber(count) * groupedNumber(price));
  });
  return figures.map((figure) => {
    const amount = figure.isHardlySeen ? products.find((product) => isMisread(product, figure.amount)) : undefined;
    return amount ? { ...figure, amount, isHardlySeen: false } : figure;
  });
}

/** A total below all that it is made of. */
function sumsAbove(figures: readonly PrintedFigure[], kind: PaperKind): readonly FigureProof[] {
  return figures.flatMap((whole, at): FigureProof | readonly FigureProof[] => {
    if (!mayBeSum(whole, at === figures.length - 1)) return [];
    const above = figures.slice(0, at);
    const parts = [above, withoutPrices(above)]
      .map((lines) => partsOf(whole.amount, lines))
      .find(({ length }) => length > 0);
    if (!parts) return [];
    // With what was owed before, it is no longer the sum of this paper.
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
    // "Amount 27,500,000, commission 25,000, SWIFT 35,400"
    if (kind.isTransfer && fee > 0 && isRestSmall) {
      return { paid: largest, others: [whole.amount, ...others], fee: whole.amount - largest };
    }
    // "Transfer charge 3,000, VAT on charge 540": a small part with its VAT is what a bank takes.
    const [part = 0, its = 0, more] = others.filter((amount) => amount !== largest);
    const isFeeWithVat = more === undefined && (isVatOf(its, part) || isVatOf(part, its));
    if (kind.isTransfer && isRestSmall && isFeeWithVat) {
      return { paid: largest, others: [whole.amount, ...others], fee: whole.amount - largest };
    }
    const mayHaveFee = whole.role === 'debited' || (isMoved(parts[0] ?? whole, kind) && !fee && !vat);
    if (mayHaveFee && isRestSmall) {
      // Nobody can tell whether the small one is a fee.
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

/** VAT that is printed as part of the only other amount, or of a total. */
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

/** "Gross 8,000,000, less advance 2,000,000, less fuel 1,500,000, net 4,500,000" */
function afterDeductions(figures: readonly PrintedFigure[], { isBill }: PaperKind): readonly FigureProof[] {
  return figures.flatMap((whole, at) => {
    if (whole.role && !['amount', 'unclear', ...SUMS].includes(whole.role)) return [];
    const below = figures.slice(at + 1);
    const end = below.findIndex(
      (rest, count) => count > 1 && agree(whole.amount - sumOf(below.slice(0, count)), rest.amount),
    );
    const parts = below.slice(0, end);
    const isTakenOff = ({ role }: PrintedFigure) => !role || ['off', 'advance', 'fee', 'unclear'].includes(role);
    const rest = below[end];
    // What is left to pay was not paid.
    const isRest = rest && (rest.role === 'balance' ? isBill : rest.role !== 'unclear' || rest === figures.at(-1));
    if (!isRest || !parts.every(isTakenOff)) return [];
    const [paid, left] = isBill ? [whole, rest] : [rest, whole];
    return { paid: paid.amount, others: [left, ...parts].map(({ amount }) => amount) };
  });
}

/** "380 x 10,000 = 3,800,000, 20 x 5,000 = 100,000": so many notes were counted for the amount above them. */
function sumOfProducts(figures: readonly PrintedFigure[]): readonly FigureProof[] {
  // The bank's copy below it says the same.
  const products = [...new Set(figures.flatMap(({ role, amount }) => (role === 'product' ? amount : [])))];
  const counted = products.reduce((sum, amount) => sum + amount, 0);
  const whole = products.length > 1 ? figures.find(({ amount }) => agree(amount, counted)) : undefined;
  return whole ? [{ paid: whole.amount, others: products }] : [];
}

/**
 * A total that can't be read, where two sums below it and above it agree on one: "subtotal 187,000, discount 7,000, cash
 * 200,000, change 20,000"
 */
export function reckonedTotal(figures: readonly PrintedFigure[]): number | undefined {
  const wholes = figures.filter(({ role }) => role === 'handed' || role === 'net');
  const parts = figures.filter(({ role }) => role === 'off');
  const rests = wholes.flatMap((whole) => parts.map((part) => ({ whole, part, rest: whole.amount - part.amount })));
  const isAgreed = ({ whole, part, rest }: (typeof rests)[number]) =>
    rests.some((other) => other.whole !== whole && other.part !== part && agree(other.rest, rest));
  const isPrinted = (sum: number) => figures.some(({ amount }) => agree(amount, sum));
  return rests.find((way) => way.rest > 0 && isAgreed(way) && !isPrinted(way.rest))?.rest;
}

const OF_WALLET: readonly (FigureRole | undefined)[] = ['fee', 'tax', 'balance', 'off', 'handed'];

export function proofsIn(all: readonly PrintedFigure[], kind: PaperKind): readonly FigureProof[] {
  const figures = all.slice(-MOST_FIGURES);
  // "350,000 sent. Total fee 4,850 (M-Pesa fee 4,000 + levy 850)"
  const isMoneyThere = figures.some(({ role }) => !OF_WALLET.includes(role));
  const onlyFee = ({ paid }: FigureProof) =>
    isMoneyThere && figures.every(({ role, amount }) => amount !== paid || role === 'fee');
  // "Total 40,000, paid 50,000, change 10,000"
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
