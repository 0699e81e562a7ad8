import { groupedNumber } from '@/core/money/groupedMoney';
import { isLitrePrice, NAMES_LITRES } from '@/records/documents/fuelWords';
import { isVatOf } from './figureProofs';
import type { FigureRole } from './figureRoles';
import { agree, isBorneOut, partsOf, sumOf, withoutPrices } from './figureSums';
import type { PrintedFigure } from './printedFigures';

const EACH_NUMBER = /(?<![\d,.-])(?:\d{1,3}(?:,\d{3})+|\d{4,9})(?![\d,])/g;

/** "1, 1,180,000 000" and "48500": what all items come to is their total, however badly it was printed or read. */
export function totalOfItems(items: readonly PrintedFigure[], text: string): number | undefined {
  const numbers = (text.match(EACH_NUMBER) ?? []).map(groupedNumber);
  return numbers.find((whole) => {
    const others = withoutPrices(items.filter(({ amount }) => !`${amount}`.startsWith(`${whole}`)));
    return others.length > 1 && agree(sumOf(others), whole);
  });
}

/** The same number of digits, and one of them another */
export function isMisread(one: number, other: number): boolean {
  const [digits, others] = [`${one}`, `${other}`];
  const different = [...digits].filter((digit, place) => digit !== others[place]);
  return digits.length === others.length && different.length === 1;
}

/** "150,000" of "1,550,000" */
export function hasLostDigit(read: number, whole: number): boolean {
  const [digits, all] = [`${read}`, `${whole}`];
  return digits.length > 1 && [...all].some((_, place) => all.slice(0, place) + all.slice(place + 1) === digits);
}

const OF_LINE: readonly (FigureRole | undefined)[] = [undefined, 'product', 'beside'];
/** No discount is that small. */
const SMALL_CHANGE = 1000;

/**
 * "50,000, 12,000, 23,000, total 25,000" and "140,000, 170,000, 30,000, total 340,008", hardly seen: what can't be right is
 * a digit away from what all lines come to.
 */
function totalMeant(total: PrintedFigure, above: readonly PrintedFigure[]): number | undefined {
  const rows = above.slice(above.findLastIndex(({ role }) => !OF_LINE.includes(role)) + 1);
  const lines = withoutPrices(rows.filter(({ role }) => role !== 'beside'));
  // "Less: old casings -30,000"
  const sum = sumOf(lines) - 2 * sumOf(lines.filter(({ isTakenOff }) => isTakenOff));
  const isNearly = total.isHardlySeen && lines.length > 1 && Math.abs(sum - total.amount) < SMALL_CHANGE;
  const isImpossible = isNearly || lines.some(({ amount }) => amount > total.amount);
  return total.role === 'total' && isImpossible && isMisread(sum, total.amount) ? sum : undefined;
}

/**
 * A total is what its lines come to where it can't be right, or can hardly be read and the paper also says that so much was
 * paid. One that they prove as it is needs no other: "15,000" may be a price, and what two of them come to.
 */
export function withTotalOfLines(figures: readonly PrintedFigure[]): readonly PrintedFigure[] {
  return figures.map((total, at) => {
    const lines = figures.slice(0, at);
    if (isBorneOut(total, figures)) return total;
    const isTotal = ({ amount }: PrintedFigure) =>
      (isMisread(amount, total.amount) || hasLostDigit(total.amount, amount)) && partsOf(amount, lines).length > 0;
    const paid = total.role === 'total' && total.isHardlySeen ? figures.find(isTotal) : undefined;
    const amount = paid?.amount ?? totalMeant(total, lines);
    return amount ? { ...total, amount, isHardlySeen: false } : total;
  });
}

const MISNAMED: readonly (FigureRole | undefined)[] = ['beside', 'fee'];

/**
 * "Tyre 340,000, tyre 200,000, bei yote 540,000", "Kiasi 600,000, ada 5,000, jumla ya makato 605,000": what the figures above
 * come to is neither a price nor a fee, whatever it is called.
 */
export function withSumsNamed(figures: readonly PrintedFigure[]): readonly PrintedFigure[] {
  const isMoney = ({ role }: PrintedFigure) => role !== 'beside' && role !== 'name' && role !== 'balance';
  return figures.map((figure, at) => {
    const parts = MISNAMED.includes(figure.role) ? partsOf(figure.amount, figures.slice(0, at).filter(isMoney)) : [];
    const isSum = parts.some(({ role }) => role !== 'fee' && role !== 'tax');
    return isSum ? { ...figure, role: figure.role === 'fee' ? 'debited' : 'total' } : figure;
  });
}

/** "Value 5,342,400, levy -160,272, paid 5,182,128": what something is taken off is no mere price. */
export function withGross(figures: readonly PrintedFigure[]): readonly PrintedFigure[] {
  return figures.map((figure, at) => {
    // "Sacks 68 x 1,400 -95,200"
    const below = figures.slice(at + 1).filter(({ role, isTakenOff }) => isTakenOff || role !== 'beside');
    const end = below.findIndex(({ isTakenOff }) => !isTakenOff);
    const left = figure.amount - sumOf(below.slice(0, end));
    const isGross = figure.role === 'beside' && end > 0 && agree(left, below[end]?.amount ?? 0);
    return isGross ? { ...figure, role: 'amount' } : figure;
  });
}

/** "TOTAL 425,000, INCL. VAT 18% 64,830.51": what is just the VAT within a total is no other one. */
export function withVatInTotal(figures: readonly PrintedFigure[]): readonly PrintedFigure[] {
  const totals = figures.filter(({ role }) => role === 'total');
  return figures.map((figure) =>
    figure.role === 'total' && totals.some(({ amount }) => isVatOf(figure.amount, amount - figure.amount))
      ? { ...figure, role: 'tax' }
      : figure,
  );
}

const NAMES_WITHHELD = /\b(?:withh[eo]ld(?:ing)?|wht|w\/tax|zuio)\b/i;
/** Of a price without VAT, though the sum that it is taken off may have some. */
const WITHHELD_RATES = [0.02, 0.03, 0.05, 0.1, 0.15].flatMap((rate) => [rate, rate / 1.18]);

/** "Gross, WHT 2%, net", and somewhere below "1,350,000 27,000 1,323,000": what has come in without the tax. */
export function paidWithoutTax(figures: readonly PrintedFigure[], text: string): PrintedFigure | undefined {
  if (!NAMES_WITHHELD.test(text)) return undefined;
  const rests = figures.flatMap(({ amount: gross }, at) =>
    figures.slice(at + 1).flatMap(({ amount: tax }, count) => {
      const isWithheld = WITHHELD_RATES.some((rate) => agree(tax, gross * rate));
      return isWithheld ? figures.slice(at + count + 2).filter(({ amount }) => agree(gross - tax, amount)) : [];
    }),
  );
  const nets = [...new Set(rests.map(({ amount }) => amount))];
  const most = Math.max(...nets);
  // Of several invoices, the last row has the sum.
  const isWhole =
    nets.length === 1 ||
    agree(
      nets.reduce((sum, net) => sum + net, 0),
      2 * most,
    );
  return isWhole ? rests.find(({ amount }) => amount === most) : undefined;
}

const BOUGHT: readonly (FigureRole | undefined)[] = [undefined, 'product', 'off'];

/** "Change | air valve 65,000, welding 120,000, total 185,000": what a total is made of was bought, and not given back. */
export function withChangesBought(figures: readonly PrintedFigure[]): readonly PrintedFigure[] {
  const total = figures.findIndex(({ role }) => role === 'total');
  const lines = figures.slice(0, Math.max(0, total)).filter(({ role }) => BOUGHT.includes(role));
  const sum = lines.reduce((all, { amount }) => all + amount, 0);
  const areBought = lines.length > 1 && agree(sum, figures[total]?.amount ?? 0);
  return areBought
    ? figures.map((figure, at) => (figure.role === 'off' && at < total ? { ...figure, role: undefined } : figure))
    : figures;
}

/** "Toll fee 400.09" is the 400.00 that stands there too: nobody prints such cents. */
export function withClearCents(figures: readonly PrintedFigure[]): readonly PrintedFigure[] {
  return figures.map((figure) => {
    const { amount, role } = figure;
    const whole = Math.floor(amount);
    const clear = amount > whole ? figures.find((other) => other.amount === whole) : undefined;
    return clear ? { ...clear, role } : figure;
  });
}

/** "Kiasi 175, ee, ada 2,600, jumla 177,600": an amount that breaks off is what the fee leaves of the total, where that begins so. */
export function withWholeAmount(figures: readonly PrintedFigure[]): readonly PrintedFigure[] {
  const total = figures.find(({ role }) => role === 'total' || role === 'debited')?.amount ?? 0;
  const left = total - sumOf(figures, 'fee');
  const isBegun = ({ role, amount }: PrintedFigure) =>
    role === 'amount' && left < total && [1000, 1_000_000].some((lost) => Math.floor(left / lost) === amount);
  return figures.map((figure) => (isBegun(figure) ? { ...figure, amount: left } : figure));
}

/** "400L @ 3,128", "2 x 60,000" */
const MULTIPLIED = /(\d[\d,]*(?:\.\d+)?)\s*(?:l|lts?|lt[re]{2}s?|litres?|pcs)?\s*[@x×]\s*(\d[\d,]*(?:\.\d+)?)/gi;

/** An amount that can hardly be read is what count and price come to, where only one digit of it differs. */
export function withProducts(figures: readonly PrintedFigure[], text: string): readonly PrintedFigure[] {
  const products = [...text.matchAll(MULTIPLIED)].map(([, count = '', price = '']) => {
    return Math.round(groupedNumber(count) * groupedNumber(price));
  });
  return figures.map((figure) => {
    // The price is none of them, and what other figures bear out was read rightly.
    const isOpen = figure.isHardlySeen && figure.role !== 'beside' && !isBorneOut(figure, figures);
    const amount = isOpen ? products.find((product) => isMisread(product, figure.amount)) : undefined;
    return amount ? { ...figure, amount, isHardlySeen: false } : figure;
  });
}

/**
 * "TOTAL 830 2,564,700", below "Price per litre 3,090" or a column of litres: how many there were is no money, and what the
 * label says is said of the amount behind it.
 */
export function withCountsAside(figures: readonly PrintedFigure[], text: string): readonly PrintedFigure[] {
  const prices = figures.filter(({ role }) => role === 'beside').map(({ amount }) => amount);
  const isOfLitres = NAMES_LITRES.test(text);
  const isCount = (count?: PrintedFigure, whole?: PrintedFigure) =>
    count?.role === 'total' &&
    !count.currency &&
    count.line === whole?.line &&
    (prices.some((price) => agree(count.amount * price, whole.amount)) ||
      (isOfLitres && isLitrePrice(whole.amount / count.amount)));
  return figures.map((figure, at) => {
    if (isCount(figure, figures[at + 1])) return { ...figure, role: 'beside' };
    return isCount(figures[at - 1], figure) ? { ...figure, role: 'total' } : figure;
  });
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
