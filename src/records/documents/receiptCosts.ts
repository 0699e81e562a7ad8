import { groupedNumber } from '@/core/money/groupedMoney';
import { currenciesIn } from '@/core/money/namedCurrency';
import { businessDay } from '@/core/time/businessTime';

import { costKindIn } from '../expenses/costKind';
import { formatSystemTruckPlate, plateNamedIn } from '../trucks/plates';
import { type ExpenseFileRow, type StatedTotal, wholeFigures } from './expenseFileRow';
import { onlyTruckIn } from './fleetPlates';
import { paperStateOf } from './paperState';
import { titleOf } from './paperTitle';
import { figuresIn, isCutAtEdge } from './printedFigures';
import { DAY_IN_LINE } from './sheetDays';
import { parseSlipHintsFromText, type SlipHints } from './slipHints';
import { slipsInText } from './slipsInText';
import { isTakenBack } from './takenBack';

const LEAST_ENTRIES = 2;
const AMOUNT_AT_END = /\d{1,3}(?:,\d{3})+(?:\.\d\d)?(?:\s*\/[=-])?\s*$/;

const linesWithAmount = (text: string) => text.split('\n').filter((line) => AMOUNT_AT_END.test(line));

/** Its lines have a day or a truck of their own beside their amounts. */
function isList(text: string): boolean {
  const isNamed = (line: string) => line.match(DAY_IN_LINE) !== null || plateNamedIn('', line) !== '';
  return linesWithAmount(text).filter(isNamed).length >= LEAST_ENTRIES;
}

function hasSeveralKinds(text: string): boolean {
  return new Set(linesWithAmount(text).flatMap((line) => costKindIn(line) ?? [])).size >= LEAST_ENTRIES;
}

const HEAD_LINES = 6;

/** "Pump 4" is a station's and no part of a truck, and "Visa debit" pays for no border. */
const NO_GOODS = /\b(?:pump|nozzle)(?: island| no\.?)?\W*\d+|\bvisa (?:debit|credit|card|electron)\b/gi;

function linesOf({ rawText = '' }: SlipHints): readonly string[] {
  return rawText.replace(NO_GOODS, ' ').split('\n');
}

/** The last line of a letterhead: "TUNDUMA BORDER STATION" above it sells diesel. */
const OF_SELLER = /\b(?:tin|vrn|p\.?\s?o\.?\s?box|tel|simu|0[67]\d{8})\b/i;

/** What was bought: no seller's name says it, and of several things the user says which. */
function boughtOn(slip: SlipHints): string {
  const sellers = (slip.beneficiary ?? '').split(' ').filter((word) => word.length > 3);
  const [, ...lines] = linesOf(slip).filter((line) => !sellers.some((word) => line.includes(word)));
  const below = lines.slice(lines.slice(0, HEAD_LINES).findLastIndex((line) => OF_SELLER.test(line)) + 1);
  const isNamed = (line: string) => costKindIn(line) !== null;
  const named = below.some(isNamed) ? below.filter(isNamed) : lines.filter(isNamed);
  const kinds = new Set(named.map(costKindIn));
  return kinds.size === 1
    ? (named[0] ?? '')
        .replace(/[\d.,:/=]+|\b(?:tzs|tshs?|usd)\b/gi, ' ')
        .replace(/\s+/g, ' ')
        .trim()
    : '';
}

const headOf = (slip: SlipHints) => [...linesOf(slip).slice(0, HEAD_LINES), slip.beneficiary ?? ''].join(' ');

const LEAST_PRICE = 500;
const MOST_PRICE = 20_000;

/** Litres and their price, which make the total. */
function litresOf(text: string, total: number): number {
  const numbers = (text.replace(DAY_IN_LINE, ' ').match(/\d[\d,]*(?:\.\d+)?/g) ?? []).map(groupedNumber);
  const prices = numbers.filter((number) => number >= LEAST_PRICE && number <= MOST_PRICE);
  const isCount = (count: number) =>
    count > 1 && prices.some((price) => price !== count && Math.abs(count * price - total) <= total * 0.001);
  const [price = 0, another] = new Set(prices);
  // The litres can't be read.
  const count = another ? 1 : Math.round(total / price);
  return numbers.find(isCount) ?? (count > 1 && Math.abs(count * price - total) < 1 ? count : 1);
}

/** "2 … 720,000 … 1,440,000": pieces of the only thing that was bought, where their number and price are printed. */
function piecesOf(text: string, total: number): number {
  const others = figuresIn(text).filter(({ amount, role }) => amount !== total && (!role || role === 'beside'));
  const [price, another] = others.map(({ amount }) => amount);
  const count = price && !another ? total / price : 1;
  if (!Number.isInteger(count)) return 1;
  return new RegExp(String.raw`(?<![\w.,/-])${count}(?:\.0+)?(?![\w,/-]|\.\d)`).test(text) ? count : 1;
}

/** What the books say of a cost: its paper is found again by its number. */
export function noteOfCost(bought: string, number = ''): string {
  return [bought, number && `Receipt ${number}`].filter(Boolean).join(' · ');
}

/** Shops add up by hand: what stands above the total may come to something else. */
function itemsAbove(text: string, total: number): StatedTotal | undefined {
  // The last figure of a line is what it comes to, behind count and price.
  const figures = text.split('\n').flatMap((line) => figuresIn(line).slice(-1));
  const end = figures.findIndex(({ amount, role }) => amount === total && role === 'total');
  const first = figures.slice(0, Math.max(0, end)).findLastIndex(({ role }) => role !== undefined) + 1;
  const items = figures.slice(first, Math.max(0, end));
  const read = items.reduce((sum, { amount }) => sum + amount, 0);
  return items.length >= LEAST_ENTRIES && read !== total ? { stated: total, read } : undefined;
}

/** Null where it isn't sure what the receipt comes to: a bill says it, though nobody has paid it yet. */
export function costOfSlip(slip: SlipHints, rowIndex: number): ExpenseFileRow | null {
  const { amount: paid, amountsFound: [found, another] = [], isUnpaid, rawText = '', date, reference } = slip;
  const total = paid ?? (isUnpaid && !another ? found : undefined);
  if (!total || slip.isAmountGuessed) return null;
  const [currency = 'TZS'] = currenciesIn(slip.currency ?? '');
  const bought = boughtOn(slip);
  const qty = costKindIn(bought) === 'fuel' ? litresOf(rawText, total) : piecesOf(rawText, total);
  const totalBelow = qty === 1 ? itemsAbove(rawText, total) : undefined;
  return {
    rowIndex,
    expenseDate: date ?? businessDay(),
    ...(!date && { isUndated: true as const }),
    description: noteOfCost(bought, reference) || 'Receipt',
    expenseTypeName: bought || 'Expense',
    ...wholeFigures({ qty, unitPrice: total / qty, total }, currency),
    routeHint: '',
    truckHint: formatSystemTruckPlate(slip.truckPlate),
    supplierName: '',
    letterhead: headOf(slip),
    ...(currency !== 'TZS' && { currency }),
    ...(reference && { documentNumber: reference }),
    ...(totalBelow && { totalBelow }),
    // Nobody has bought anything then.
    ...(date && date > businessDay() && { doubt: 'no day' as const }),
  };
}

/** What an offer, a licence or a payment that failed says has cost nothing; a supplier's bill is owed. */
function isCost({ rawText = '' }: SlipHints): boolean {
  const state = paperStateOf(rawText);
  return state === null || state.is === 'bill' || state.is === 'statement';
}

/** "Vehicle T 617 DAR" in the head of a bill is said of all its lines. */
function withTruckOf(text: string, rows: readonly ExpenseFileRow[]): readonly ExpenseFileRow[] {
  const truckHint = rows.some((row) => row.truckHint) ? '' : formatSystemTruckPlate(onlyTruckIn(text));
  return truckHint ? rows.map((row) => ({ ...row, truckHint })) : rows;
}

/**
 * A photographed receipt is one cost of what was paid, whatever else has a figure on it. `rows` are its lines: they stay
 * where they say more and come to as much, and for a list of costs.
 */
export function costsOfReceipts(text: string, rows: readonly ExpenseFileRow[]): readonly ExpenseFileRow[] {
  if (isCutAtEdge(text)) return [];
  if (isList(text)) return rows;
  const sumOfRows = rows.reduce((sum, { total }) => sum + total, 0);
  const all = slipsInText(text).map(parseSlipHintsFromText);
  const slips = all.filter((slip) => isCost(slip) && !isTakenBack(slip, all));
  if (slips.length === 0) return [];
  const paid = slips.reduce((sum, { amount = 0 }) => sum + amount, 0);
  const saysMore = rows.length === 1 || hasSeveralKinds(text);
  if (paid > 0 && sumOfRows === paid && saysMore) return withTruckOf(text, rows);
  const costs = slips.map(costOfSlip);
  const read = costs.flatMap((cost) => cost ?? []);
  if (read.length === costs.length) return read;
  const hasMoney = slips.some(({ amount, amountsFound = [] }) => amount || amountsFound.length > 0);
  return hasMoney && titleOf(text) === undefined ? rows : [];
}
