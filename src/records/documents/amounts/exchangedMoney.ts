import { areWorthAlike } from '@/core/money/aboutWorth';
import { currenciesIn } from '@/core/money/namedCurrency';

import { agree } from './figureSums';
import { figuresIn, type PrintedFigure } from './printedFigures';

/** "TZS 130,000 (USD 50)" */
const IN_BOTH = /\d\W*[(=/≈]\s*(?:usd|us\$|\$|tzs|tsh)\W*\d/i;
/** Shillings for a dollar. */
const [LEAST_RATE, MOST_RATE] = [1000, 5000];

/** Of a dollar. */
export const mayBeRate = (amount: number) => amount > LEAST_RATE && amount < MOST_RATE;

/**
 * "Total 150.00, rate 2,600, TZS 390,000": whatever it is in, a total that has become shillings wasn't in them. "Total 600
 * bags, TZS 1,500,000, with VAT 1,770,000" goes on.
 */
const isTotal = ({ currency, role }: PrintedFigure) => !currency && (role === 'total' || role === 'due');

/** "USD 413.00 at 2,607.14 = TZS 1,076,750" is the same money twice: what it was in shillings. */
export function shillingsToo(figures: readonly PrintedFigure[], text: string): PrintedFigure | undefined {
  const shillings = figures.filter(({ currency }) => currency === 'TZS');
  const others = figures.filter((figure) => isTotal(figure) || (figure.currency && figure.currency !== 'TZS'));
  const most = Math.max(...figures.map(({ amount, role }) => (role === 'balance' ? 0 : amount)));
  const isWorth = (whole: number, { amount, currency }: PrintedFigure) =>
    currency
      ? (amount > 1 && isTimes(figures, whole, amount)) || (IN_BOTH.test(text) && mayBeRate(whole / amount))
      : whole === most && isTimes(figures, whole, amount, LEAST_RATE);
  return shillings.find(({ amount }) => others.some((other) => isWorth(amount, other)));
}

/** With blanks, commas or points between its groups */
const numbersIn = (text: string) =>
  (text.replace(/(?<=\d)[ ,.](?=\d{3}(?!\d))/g, '').match(/\d+(?:[.,]\d+)?/g) ?? []).map((digits) =>
    Number(digits.replace(',', '.')),
  );

const isOfElsewhere = ({ currency }: PrintedFigure) => Boolean(currency) && currency !== 'USD' && currency !== 'TZS';

interface Worth {
  readonly rate: number;
  readonly other: PrintedFigure;
}

/** What one of the dollars becomes, in money of elsewhere, at a rate that the paper prints. */
function worthOf(dollars: readonly PrintedFigure[], figures: readonly PrintedFigure[], text: string): readonly Worth[] {
  const others = figures.filter(isOfElsewhere);
  const rates = dollars.length > 0 && others.length > 0 ? numbersIn(text).filter((rate) => rate > 1) : [];
  return others.flatMap((other) => {
    const isRate = (rate: number) =>
      rate !== other.amount &&
      dollars.some(({ amount }) => rate !== amount && Math.abs(amount * rate - other.amount) <= other.amount * 0.001);
    const rate = rates.find(isRate);
    return rate ? { rate, other } : [];
  });
}

const mayBePrice = ({ amount, role }: PrintedFigure) => amount > 1 && role !== 'beside';

/** "TOTAL USD 290,00, taux 2 800, TOTAL CDF 812 000": at a rate that it prints, a paper says the same twice. */
export function isInDollarsToo(figures: readonly PrintedFigure[], text: string): boolean {
  const dollars = figures.filter((figure) => figure.currency === 'USD' && mayBePrice(figure));
  return worthOf(dollars, figures, text).length > 0;
}

/** "FOREIGN CURRENCY DEPOSIT", "Indicative rate (for information)": what it is worth in shillings was only told. */
const ONLY_TELLS_WORTH = /\b(?:foreign (?:currency|exchange) deposit|indicative|for information)\b/i;

/** "Total 25 2,450.00, 1 USD = TZS 2,600, equivalent TZS 6,370,000": these were dollars, however badly their sign was read. */
function dollarsDeposited(figures: readonly PrintedFigure[], text: string): readonly PrintedFigure[] | undefined {
  // Of "2,600.00 / TZS 6,240,000" and "USD 2,400.00", either could be the rate, but for the sign.
  const isRate = ({ amount, currency }: PrintedFigure) => currency !== 'USD' && mayBeRate(amount);
  const rates = ONLY_TELLS_WORTH.test(text) ? figures.filter(isRate) : [];
  const isWorthOf = (amount: number, other: number) =>
    rates.some((rate) => rate.amount !== amount && Math.abs(amount * rate.amount - other) < 1);
  const paid = figures.find(
    ({ amount, currency = 'USD' }) =>
      amount > 1 && currency === 'USD' && figures.some((other) => isWorthOf(amount, other.amount)),
  );
  return paid && [{ ...paid, currency: 'USD', role: 'total' }];
}

/** "300,00 USD, taux 2 280, equiv. 684 000 CDF": dollars that a rate makes the only francs are money, and count nothing. */
function isMadeFrancs(figure: PrintedFigure, figures: readonly PrintedFigure[], text: string): boolean {
  const { amount, currency, role } = figure;
  const isFactor = role === 'beside' && currency === 'USD' && amount > 1;
  const worth = isFactor ? worthOf([figure], figures, text).map(({ other }) => other) : [];
  const others = figures.filter((other) => isOfElsewhere(other) && other.role !== 'beside');
  return worth.some((other) => other.role === 'product') && others.every((other) => worth.includes(other));
}

const SAYS_WORTH = /\b(?:soit|taux|rate|kurs\w*|equiv\w*|sawa na|worth|exchange)\b|[@=≈]/i;

/** "Total due 210.00 546,000.00", above "1 USD = 2,600": the same money in both, whatever a photo has made of their heads. */
function withShillingsNamed(figures: readonly PrintedFigure[], text: string): readonly PrintedFigure[] {
  const rate = rateOn(text);
  const isWorthOf = (worth: PrintedFigure, { amount, currency, line }: PrintedFigure) =>
    rate !== undefined && !(worth.currency ?? currency) && line === worth.line && agree(amount * rate, worth.amount);
  return figures.flatMap((figure) => {
    const dollars = figures.find((other) => isWorthOf(figure, other));
    if (dollars) return { ...figure, currency: 'TZS' as const, role: dollars.role ?? figure.role };
    return figures.some((worth) => isWorthOf(worth, figure)) ? [] : figure;
  });
}

/**
 * "TOTAL 215,00, soit CDF 602.000 (taux 2.800)": what has become francs at such a rate was none before. Money that names no
 * currency is dollars there, and what it is worth is no other amount.
 */
export function withDollarsNamed(printed: readonly PrintedFigure[], text: string): readonly PrintedFigure[] {
  const figures = withShillingsNamed(printed, text).map((figure) =>
    isMadeFrancs(figure, printed, text) ? { ...figure, role: 'amount' as const } : figure,
  );
  const deposited = dollarsDeposited(figures, text);
  if (deposited) return deposited;
  if (!SAYS_WORTH.test(text) || figures.some(({ currency }) => currency === 'USD' || currency === 'TZS'))
    return figures;
  const unnamed = figures.filter((figure) => !figure.currency && mayBePrice(figure));
  // 2,800 times 215 is as much: which of them is the rate, the total tells.
  const totals = unnamed.filter(({ role }) => role !== undefined && role !== 'product');
  const worth = worthOf(totals.length > 0 ? totals : unnamed, figures, text);
  const isWorth = (figure: PrintedFigure) => worth.some(({ other }) => other === figure);
  const others = figures.filter((figure) => isOfElsewhere(figure) && figure.role !== 'beside');
  if (worth.length === 0 || !others.every(isWorth)) return figures;
  const isRate = ({ amount }: PrintedFigure) => worth.some(({ rate }) => rate === amount);
  return figures.flatMap((figure) =>
    isWorth(figure) || isRate(figure) ? [] : { ...figure, currency: 'USD' as const },
  );
}

/** Whether a rate among the figures makes the one of the other. */
function isTimes(figures: readonly PrintedFigure[], product: number, amount: number, leastRate = 1): boolean {
  return figures.some(({ amount: rate }) => rate > leastRate && Math.abs(amount * rate - product) <= product * 0.0001);
}

/** Whatever a rate makes of dollars, and is no less than this, is in shillings. */
const LEAST_EXCHANGED = 100_000;

/** "USD 3,400.00, rate 2,600, TZS 8,840,000": a bill in dollars, and what they are worth. */
export function dollarsWithWorth(text: string): readonly [dollars: number, shillings: number] | undefined {
  const figures = figuresIn(text);
  const isInDollars = currenciesIn(text).includes('USD');
  // "TZS credited: 13,000,000.00"
  const shillings = figures.filter(
    ({ currency, amount }) => currency === 'TZS' || (!currency && amount >= LEAST_EXCHANGED),
  );
  return figures
    .filter((figure) => figure.amount > 1 && (figure.currency === 'USD' || (isInDollars && isTotal(figure))))
    .flatMap(({ amount: dollars }) => {
      const worth = shillings.find(({ amount }) => isTimes(figures, amount, dollars, LEAST_RATE));
      return worth ? [[dollars, worth.amount] as const] : [];
    })
    .toSorted(([one], [other]) => other - one)[0];
}

const ACCOUNT = /(?<![\w.,/-])\d{10,16}(?![\w.,/-])/g;

/** "Account debited 03258792527 (USD), account credited 01891625371 (TZS)": money that was changed has only moved from one to the other. */
export function isMovedByExchange(text: string): boolean {
  return dollarsWithWorth(text) !== undefined && new Set(text.match(ACCOUNT)).size === 2;
}

const SAYS_RATE = /\b(?:exchange|fx|kurs\w*)\b|(?<!\d)1\s*(?:usd|us\$|\$)\s*=|(?:usd|\$)\s*1\s*=/i;

/** "1 USD = TZS 2,600", "exchange rate 2,600": the only one that a paper in dollars names. */
export function rateOn(text: string): number | undefined {
  const figures = SAYS_RATE.test(text) ? figuresIn(text) : [];
  const [rate, another] = new Set(
    figures.flatMap(({ role, amount }) => (role === 'beside' && mayBeRate(amount) ? amount : [])),
  );
  return another ? undefined : rate;
}

/**
 * "Currency USD, 1,500.00 at 2,617.45, paid 3,926,175", "Fee USD 20.80, nimelipa 55,000": what the dollars became is shillings,
 * though nothing says so.
 */
export function isExchanged(figures: readonly PrintedFigure[], paid: number): boolean {
  const isAboutAsMuch = ({ amount, currency }: PrintedFigure) =>
    currency === 'USD' && amount > 1 && areWorthAlike({ amount, currency }, { amount: paid, currency: 'TZS' });
  return (
    figures.some(isAboutAsMuch) ||
    (paid >= LEAST_EXCHANGED && figures.some(({ amount }) => amount > 1 && isTimes(figures, paid, amount, LEAST_RATE)))
  );
}
