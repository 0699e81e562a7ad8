import { findCurrencies } from '@/core/money/currencyMentions';
import { businessDay } from '@/core/time/businessTime';

import { readCostKind } from '../expenses/costKind';
import { levenshtein } from '../matching/editDistance';
import { formatSystemTruckPlate, readCellPlate } from '../trucks/plates';
import { type ExpenseFileRow, roundCostFigures, type StatedTotal } from './expenseFileRow';
import { hasOneDifferentDigit } from './figureProofs';
import { findNonPaymentReason } from './findNonPaymentReason';
import { findOnlyTruckPlate, TANZANIAN_PLATE } from './fleetPlates';
import { hasCutOffAmounts, readPrintedFigures } from './printedFigures';
import { calculateFuelTotal, readPurchasedLitres, readPurchasedPieces } from './purchasedQuantity';
import { DATE_IN_TEXT_PATTERN } from './sheetDates';
import { parseSlipHintsFromText, type SlipHints } from './slipHints';
import { isReversedSlip } from './slipReversals';
import { splitIntoSlips } from './splitIntoSlips';

const LEAST_ENTRIES = 2;
/** An amount at the end of a line. The border of a table may follow it. */
const AMOUNT_AT_END = /\d{1,3}(?:,\d{3})+(?:\.\d\d)?(?:\s*\/[=-])?[\s|\]]*$/;

const linesWithAmount = (text: string) => text.split('\n').filter((line) => AMOUNT_AT_END.test(line));

/** True for a list of costs: its lines have a date or a truck beside their amounts. */
function isList(text: string): boolean {
  const isNamed = (line: string) => line.match(DATE_IN_TEXT_PATTERN) !== null || readCellPlate('', line) !== '';
  return linesWithAmount(text).filter(isNamed).length >= LEAST_ENTRIES;
}

function hasSeveralKinds(text: string): boolean {
  return new Set(linesWithAmount(text).flatMap((line) => readCostKind(line) ?? [])).size >= LEAST_ENTRIES;
}

const HEAD_LINES = 6;

/** "Pump 4" belongs to a filling station, not to a truck, and "Visa debit" isn't a border fee. */
const NO_GOODS = /\b(?:pump|nozzle)(?: island| no\.?)?\W*\d+|\bvisa (?:debit|credit|card|electron)\b/gi;

const withoutNoGoods = ({ rawText = '' }: SlipHints) => rawText.replace(NO_GOODS, ' ');
const linesOf = (slip: SlipHints) => withoutNoGoods(slip).split(/[\n\f]/);

/** Names above this line are the seller's: "TUNDUMA BORDER STATION" sells diesel. */
const OF_SELLER = /\b(?:tin|vrn|p\.?\s?o\.?\s?box|tel|simu|0[67]\d{8})\b/i;

/** Quantities and prices. The size of a tyre, such as "12R22.5", isn't one. */
const HOW_MUCH =
  /(?<![a-z\d.])(?:k|\$)?\d[\d.,]*\s*(?:l|lts?|ltrs?|lita|lit(?:re|er)s?|pcs?|kgs?)?(?![a-z\d])|(?<!\w)[x@|[\]](?!\w)/gi;
const NO_THING =
  /^\W*(?:being|maelezo|details|narration)\b(?: payment)?(?: (?:of|for|ya|za))?|[.,:/=]+(?=\s|$)|\b(?:tzs|tshs?|usd)\b/gi;

/** Removes quantity, price, truck and date. "DIESEL 250.00 L @ 3,110" becomes "DIESEL". */
function thingIn(line: string): string {
  return [TANZANIAN_PLATE, DATE_IN_TEXT_PATTERN, HOW_MUCH, NO_THING]
    .reduce((left, other) => left.replace(other, ' '), line)
    .replace(/\s+/g, ' ')
    .replace(/^\W+|(?:\b(?:truck|gari|lori|vehicle)\b|[^\p{L}\d)])+$/giu, '');
}

const AS_LABELLED = /^\W*(?:aina|product|item|bidhaa)\b(?: ya \w+)?\s*:?\s*(.+?)(?:\s+\w+:.*)?$/i;

/** What was bought, without the seller's name. Empty if there are several kinds of things: then the user decides. */
function boughtOn(slip: SlipHints): string {
  const sellers = (slip.beneficiary ?? '').split(' ').filter((word) => word.length > 3);
  const [, ...lines] = linesOf(slip).filter((line) => !sellers.some((word) => line.includes(word)));
  const below = lines.slice(lines.slice(0, HEAD_LINES).findLastIndex((line) => OF_SELLER.test(line)) + 1);
  const isNamed = (line: string) => readCostKind(line) !== null;
  const labelled = lines.map((line) => AS_LABELLED.exec(line)?.[1] ?? '').find(isNamed);
  if (labelled) return thingIn(labelled);
  const named = below.some(isNamed) ? below.filter(isNamed) : lines.filter(isNamed);
  const kinds = new Set(named.map(readCostKind));
  return kinds.size === 1 ? thingIn(named[0] ?? '') : '';
}

const headOf = (slip: SlipHints) =>
  [...withoutNoGoods(slip).split('\n').slice(0, HEAD_LINES), slip.beneficiary ?? ''].join(' ');

/** The description of a cost in the books. The number helps to find the receipt again. */
export function buildCostDescription(bought: string, number = ''): string {
  return [bought, number && `Receipt ${number}`].filter(Boolean).join(' · ');
}

/** Shops add up by hand. Returns the sum of the items if it differs from the printed total. */
function itemsAbove(text: string, total: number): StatedTotal | undefined {
  // The last figure of a line is its amount, after quantity and price.
  const figures = text.split('\n').flatMap((line) => readPrintedFigures(line).slice(-1));
  const end = figures.findIndex(({ amount, role }) => amount === total && role === 'total');
  const first = figures.slice(0, Math.max(0, end)).findLastIndex(({ role }) => role !== undefined) + 1;
  const items = figures.slice(first, Math.max(0, end));
  const read = items.reduce((sum, { amount }) => sum + amount, 0);
  return items.length >= LEAST_ENTRIES && read !== total ? { stated: total, read } : undefined;
}

/** Corrects a misread digit by litres times price: "1,251,260" with 400 litres at 3,128 is 1,251,200. */
function asLitresProve(slip: SlipHints): SlipHints {
  const { amount, amountsFound = [], isAmountGuessed: _, amountNeedsReview: __, rawText = '', ...hints } = slip;
  const litres = readCostKind(boughtOn(slip)) === 'fuel' ? calculateFuelTotal(rawText) : undefined;
  const read = amount ? [amount] : amountsFound;
  const isProven =
    litres !== undefined &&
    read.length > 0 &&
    read.every((each) => each === litres || hasOneDifferentDigit(each, litres)) &&
    readPrintedFigures(rawText).some((figure) => figure.amount === litres);
  return isProven ? { ...hints, rawText, amount: litres } : slip;
}

/** The cost on a receipt or an unpaid bill. Null if the amount is uncertain. */
export function readSlipCost(read: SlipHints, rowIndex: number): ExpenseFileRow | null {
  const slip = asLitresProve(read);
  const { amount: paid, amountsFound: [found, another] = [], isUnpaid } = slip;
  const total = paid ?? (isUnpaid && !another ? found : undefined);
  return total && !slip.isAmountGuessed && !slip.saysAlso ? costOf(slip, total, rowIndex) : null;
}

/** A cost whose amount the user has to check. */
function doubtfulCost(slip: SlipHints, rowIndex: number): ExpenseFileRow | null {
  const { amount, amountsFound = [], amountNeedsReview, isAmountGuessed, rawText = '' } = slip;
  const bought = boughtOn(slip);
  if (!isAmountGuessed && !slip.saysAlso && !(amountNeedsReview && (slip.truckPlate || bought))) return null;
  const litres = readCostKind(bought) === 'fuel' ? calculateFuelTotal(rawText) : undefined;
  const amounts = [...new Set([litres ?? [], amount ?? amountsFound].flat())];
  const [likely = 0, another] = amounts;
  return { ...costOf(slip, litres || !another ? likely : 0, rowIndex), doubt: 'amount', amounts };
}

function costOf(slip: SlipHints, total: number, rowIndex: number): ExpenseFileRow {
  const { rawText = '', date, reference } = slip;
  const [currency = 'TZS'] = findCurrencies(slip.currency ?? '');
  const bought = boughtOn(slip);
  const count =
    readCostKind(bought) === 'fuel' ? readPurchasedLitres(rawText, total) : readPurchasedPieces(rawText, total);
  const qty = total > 0 ? count : 1;
  const totalBelow = qty === 1 ? itemsAbove(rawText, total) : undefined;
  return {
    rowIndex,
    expenseDate: date ?? businessDay(),
    ...(!date && { isUndated: true as const }),
    description: buildCostDescription(bought, reference) || 'Receipt',
    expenseTypeName: bought || 'Expense',
    ...roundCostFigures({ qty, unitPrice: total / qty, total }, currency),
    routeHint: '',
    truckHint: formatSystemTruckPlate(slip.truckPlate),
    supplierName: '',
    letterhead: headOf(slip),
    ...(currency !== 'TZS' && { currency }),
    ...(reference && { documentNumber: reference }),
    ...(totalBelow && { totalBelow }),
    // Nothing can have been bought on a future date.
    ...(date && date > businessDay() && { doubt: 'no day' as const }),
  };
}

/** Offers, licences and failed payments aren't costs. A supplier's bill is one, because it is owed. */
function isCost({ rawText = '' }: SlipHints): boolean {
  const state = findNonPaymentReason(rawText);
  return state === null || ['bill', 'statement', 'unclear'].includes(state.is);
}

const TIME = /\b\d{1,2}:\d\d\b/;

/** One digit of the amount may differ, because a photo may lose or misread it. */
function isCopy(one: SlipHints, other: SlipHints): boolean {
  const [facts, others] = [one, other].map(({ reference, date, truckPlate, rawText = '' }) =>
    [reference, date, truckPlate, TIME.exec(rawText)?.[0]].join(),
  );
  const isNumbered = /\d{4}/.test(one.reference ?? '');
  return isNumbered && facts === others && levenshtein(`${one.amount}`, `${other.amount}`, 1) <= 1;
}

/** If copies of a receipt have different amounts, the user has to choose the right one. */
function withoutCopies([first, ...others]: readonly SlipHints[]): readonly SlipHints[] {
  if (!first) return [];
  const copies = others.filter((other) => isCopy(first, other));
  const amounts = [...new Set([first, ...copies].flatMap(({ amount }) => amount ?? []))].toSorted((a, b) => b - a);
  if (amounts.length < 2) return [first, ...withoutCopies(others)];
  const unsure = { ...first, amount: undefined, amountsFound: amounts, isAmountGuessed: true as const };
  return [unsure, ...withoutCopies(others.filter((other) => !copies.includes(other)))];
}

/** "Litres in all 1,350" below 400, 450 and 500 litres isn't a cost. */
function withoutCount(rows: readonly ExpenseFileRow[]): readonly ExpenseFileRow[] {
  const counted = (row: ExpenseFileRow) => rows.reduce((sum, { qty }, at) => (row === rows[at] ? sum : sum + qty), 0);
  return rows.filter((row) => row.truckHint || rows.length <= LEAST_ENTRIES || row.total !== counted(row));
}

/** A truck at the top of a bill applies to all its lines, as in "Vehicle T 617 DAR". */
function withTruckOf(text: string, rows: readonly ExpenseFileRow[]): readonly ExpenseFileRow[] {
  const truckHint = rows.some((row) => row.truckHint) ? '' : formatSystemTruckPlate(findOnlyTruckPlate(text));
  return truckHint ? rows.map((row) => ({ ...row, truckHint })) : rows;
}

/**
 * A photographed receipt is one cost. Its lines (`rows`) only count for lists of costs, or if they tell more and add up
 * to the paid amount.
 */
export function readReceiptCosts(text: string, rows: readonly ExpenseFileRow[]): readonly ExpenseFileRow[] {
  if (hasCutOffAmounts(text)) return [];
  if (isList(text)) return withoutCount(rows);
  const sumOfRows = rows.reduce((sum, { total }) => sum + total, 0);
  const all = splitIntoSlips(text).map((each) => asLitresProve(parseSlipHintsFromText(each)));
  const slips = withoutCopies(all.filter((slip) => isCost(slip) && !isReversedSlip(slip, all)));
  if (slips.length === 0) return [];
  const paid = slips.reduce((sum, { amount = 0 }) => sum + amount, 0);
  const [row, another] = rows;
  const saysMore = another ? hasSeveralKinds(text) : readCostKind(row?.description ?? '') !== null;
  // An offer such as "PROFORMA" counts as bought if it has a stamp "PAID".
  const bought = rows.map(({ doubt, ...each }) => (doubt && doubt !== 'planned' ? { ...each, doubt } : each));
  if (paid > 0 && sumOfRows === paid && saysMore) return withTruckOf(text, bought);
  const read = slips.flatMap((slip, place) => readSlipCost(slip, place) ?? doubtfulCost(slip, place) ?? []);
  return read.length > 1 ? read.map((cost) => ({ ...cost, isOwnPaper: true })) : read;
}
