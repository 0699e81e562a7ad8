import { analyseRows } from '@/assistant/imports/books/expenseComparison';
import { type ExpenseImportRow, type ExpenseImportSession, exchangedOf } from '@/assistant/imports/importTypes';
import { kindOfLine } from '@/assistant/imports/told/partsOfLine';

import type { Fact } from '@/assistant/uploads/told/fact';
import { factsIn, TAKEN } from '@/assistant/uploads/told/factsIn';
import { wrapped } from '@/core/text/wrapped';
import { type ExpenseFileRow, wholeFigures } from '@/records/documents/expenseFileRow';
import { isLitrePrice } from '@/records/documents/fuelWords';
import { withFarAmountAsked, withPaperKept } from './amountOnPaper';

type Figure = Extract<Fact, { is: 'figure' }>;
type Figures = Pick<ExpenseFileRow, 'qty' | 'unitPrice' | 'total'>;

/** Nobody fills more litres at once, nor buys as many of anything else for a truck. */
const [MOST_LITRES, MOST_THINGS] = [3000, 100];

/** So many at that price come to the sum: a price is rounded to whole shillings, and the pump's litres to whole litres. */
const comeTo = (qty: number, unitPrice: number, total: number) =>
  Math.abs(qty * unitPrice - total) <= Math.min((qty + unitPrice) / 2, total * 0.01);

/** The amount of a line, where its paper leaves no doubt about it */
const provenTotal = ({ total, doubt, currency }: ExpenseFileRow) => (doubt === 'amount' || currency ? 0 : total);

/** Litres, what one costs, and what all of them cost: each figure is what makes these three agree. */
function litresSaid(figures: readonly Figure[], file: ExpenseFileRow): Figures | null {
  const known = provenTotal(file);
  const said = figures.map(({ value }) => value);
  // "400 litres at 3,105"
  const isOfLitres = ({ value, measure }: Figure) => measure === 'litres' && !isLitrePrice(value);
  const isPrice = ({ value, measure }: Figure) =>
    isLitrePrice(value) && (measure !== 'litres' || figures.some(isOfLitres));
  const price = figures.find(isPrice)?.value;
  const others = said.filter((value) => value !== price);
  const [least = 0, most = 0] = [Math.min(...others), Math.max(...others)];
  if (others.length > 2 || (others.length === 2 && !isLitrePrice(most / least))) return null;
  const isCount = least > 1 && least <= MOST_LITRES;
  if (price && others.length === 2)
    return comeTo(least, price, most) ? { qty: least, unitPrice: price, total: most } : null;
  if (others.length === 2) return isCount ? { qty: least, unitPrice: most / least, total: most } : null;
  if (price && others.length === 1) {
    if (!isCount)
      return isLitrePrice(price) && least > price ? { qty: least / price, unitPrice: price, total: least } : null;
    const total = comeTo(least, price, known) ? known : least * price;
    return { qty: least, unitPrice: price, total };
  }
  // One of them is enough, where the paper has the sum and lacks how many there were.
  const isUncounted = known > 0 && file.qty === 1;
  if (!isUncounted) return null;
  if (price) return { qty: known / price, unitPrice: price, total: known };
  const isCounted = figures.every(isOfLitres) && isLitrePrice(known / least);
  return isCounted ? { qty: least, unitPrice: known / least, total: known } : null;
}

/** "Tairi 4 kwa 650,000", of 2,600,000: nothing but the sum on the paper proves it. */
function thingsSaid(figures: readonly Figure[], file: ExpenseFileRow): Figures | null {
  const [qty = 0, unitPrice = 0, another] = figures.map(({ value }) => value).toSorted((one, other) => one - other);
  const total = provenTotal(file);
  const isProven = total > 0 && qty > 1 && qty <= MOST_THINGS && another === undefined && qty * unitPrice === total;
  return isProven ? { qty, unitPrice, total } : null;
}

/** What figures are, and what joins them */
const OF_FIGURES = wrapped`
  (?:
    lita|lit(?:re|er)s?|lts?|ltrs?|l|bei|price|jumla|total|kiasi|amount|kila|each|per|moja|one|kwa|at|for|by|mara|times|x|
    ya|za|ni|na|sawa|and|is|was|were|it|the|a|(?:i|zi)(?:li)?kuwa|iwe|\p{L}*jaz(?:a|wa)|filled|tzs|tshs?|sh|shilingi
  )
`;
const BESIDE_FIGURES = new RegExp(
  String.raw`(?:(?<!\p{L})${OF_FIGURES}\s+|[@×*=]\s*)*${TAKEN}+(?:\s*(?:/=|/-|[@×*=])|\s*${OF_FIGURES}(?!\p{L})|[\s,]*(?=${TAKEN}))*`,
  'giu',
);

const withoutFigures = (words: string, figures: readonly Figure[]) =>
  figures
    .reduce((said, { from, to }) => said.slice(0, from) + TAKEN.repeat(to - from) + said.slice(to), words)
    .replace(BESIDE_FIGURES, ' ')
    .split(/(?<=[,;.])\s+/)
    .filter((clause) => /[\p{L}\d]/u.test(clause))
    .join(' ')
    .trim();

/**
 * "Lita 400 kwa 3105", below a receipt of 1,242,000: quantity, price and sum prove each other, whatever they are called and in
 * whatever order they stand. `rest` is what else was said.
 */
export function withFactorsSaid(open: ExpenseImportSession, words: string) {
  const unheard = { open, rest: words };
  const [row, another] = open.rows;
  if (!row || another || row.isBooked || row.isSkipped || words.includes('?')) return unheard;
  const { facts } = factsIn(words, [], []);
  const figures = facts.filter((fact): fact is Figure => fact.is === 'figure');
  const isOther = figures.some(({ isDenied, measure }) => isDenied || measure === 'time' || measure === 'rate');
  // "Dola 20, rate 2600" says once more what 52,000 came from, and counts nothing.
  const { total: changed, rate } = exchangedOf(row) ?? {};
  const isOfExchange = figures.some(({ value }) => value === changed || value === rate);
  if (figures.length === 0 || isOther || isOfExchange) return unheard;
  const isFuel = kindOfLine(row) === 'fuel';
  const said = isFuel ? litresSaid(figures, row.file) : thingsSaid(figures, row.file);
  if (!said) return unheard;
  const file = { ...row.file, ...wholeFigures(said), doubt: row.file.doubt === 'amount' ? undefined : row.file.doubt };
  const told: ExpenseImportRow = withFarAmountAsked(withPaperKept(row, { ...row, file }));
  return { open: analyseRows({ ...open, rows: [told] }), rest: withoutFigures(words, figures) };
}
