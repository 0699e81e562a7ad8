import type { Currency } from '@/core/money/currencyMentions';
import { readCostKind } from '../expenses/costKind';
import { INVOICE_EXPORT_VAT_RATE as VAT_RATE } from '../invoices/invoiceMoney';
import { readCellPlate } from '../trucks/plates';
import { extractLitersFromText } from './fuelWords';
import { type Cell, cellAmount, cellText, findOnlyCurrency, isTotalLabel } from './sheetCells';
import { DATE_IN_TEXT_PATTERN } from './sheetDates';

type Row = readonly Cell[];

/** In words, not letters. */
const LONGEST_SECTION = 6;

export function joinCellTexts(cells: Row): string {
  return cells.map(cellText).filter(Boolean).join(' ');
}

export function isTitleRow(row: Row): boolean {
  return row.filter((cell) => cellText(cell)).length <= 2;
}

const SAYS_TRUCK = /^(?:(?:gari|lori|trucks?|vehicle|no|namba)\b\W*)+/i;

/** "T 103 DNG Tunduma Juma" (plate, route and driver) is the title of that truck's lines. */
export function startsWithPlate(row: Row): boolean {
  const [first = '', second = ''] = joinCellTexts(row)
    .replace(SAYS_TRUCK, '')
    .split(/(?<=^T? ?\d{3} ?[A-Z]{3}\b)/);
  return readCellPlate(first) !== '' && !/^\s*\d/.test(second);
}

const SHORT_PLATE =
  /(?:^|\b(?:[Gg]ari|GARI|[Ll]ori|LORI|[Tt]ruck|TRUCK|[Vv]ehicle|VEHICLE)\W{1,3})(\d{3} ?(?!TZS|USD|TSH|PCS|LTR)[A-Z]{3})\b/;

/** The title of a truck's lines may be "744 DBK Esther" or "Gari 816DQV" (truck 816DQV). */
export function readTitlePlate(title: string): string {
  return readCellPlate('', title) || readCellPlate(SHORT_PLATE.exec(title)?.[1] ?? '');
}

export function readSectionTitle(row: Row): string {
  const words = joinCellTexts(row.filter((cell) => !/\d/.test(cellText(cell))));
  // Long texts and those in brackets are remarks on one line, such as "(Hii ililipwa)" (this one was paid).
  const isRemark = words.startsWith('(') || words.split(' ').length > LONGEST_SECTION;
  return isTotalLabel(words) || isRemark ? '' : words;
}

/** Removes plates. The rest may say what was bought, as in "Tube + flap T617DAR". */
export function removePlates(text: string): string {
  return text.replace(/\b(?:[a-z] ?)?\d{2,4} ?[a-z]{2,4}\b/gi, ' ').trim();
}

/** True for "T402DAB & T504DWS". A plate after a slash is the trailer. */
export function hasSeveralTrucks(cell: Cell): boolean {
  const plates = cellText(cell)
    .split(/[,;&+]|\b(?:na|and)\b/i)
    .flatMap((part) => readCellPlate(part) || []);
  return new Set(plates).size > 1;
}

const PLATE = /\bT ?\d{3} ?[A-Z]{3}\b/gi;

/** The amount in a cell. Credits such as "250,000 CR" are negative. */
export function readSignedCellAmount(cell: Cell): number {
  if (typeof cell !== 'string') return cellAmount(cell);
  // The digits of dates and plates aren't amounts, as in "Date: 12/03/2026" or "Reg. T 938 DBQ".
  const amount = cell.match(DATE_IN_TEXT_PATTERN) ? 0 : cellAmount(cell.replace(PLATE, ' '));
  return /\d\s*cr\b/i.test(cell) ? -Math.abs(amount) : amount;
}

export const isWithinOnePercent = (one: number, other: number) => Math.abs(one - other) <= Math.abs(other) * 0.01;

/** Finds quantity and price in a description, if they fit the total: "AGO 150 LTRS @ 3,095" for 464,250. */
export function readQuantityAndPrice(words: string, total: number): { readonly qty: number; readonly price: number } {
  const figures = (words.match(/(?<![\w.,/-])\d[\d,]*(?:\.\d+)?(?![\d/-]|[.,]\d)/g) ?? []).map((each) =>
    cellAmount(each),
  );
  for (const [at, qty] of figures.entries()) {
    const price = figures.slice(at + 1).find((each) => qty > 1 && each > 1 && Math.abs(qty * each - total) < 1);
    if (price !== undefined) return qty < price ? { qty, price } : { qty: price, price: qty };
  }
  // The litres are enough if there is no price, as in "Diesel lita 300" (300 litres).
  const litres = readCostKind(words) === 'fuel' ? (extractLitersFromText(words) ?? 0) : 0;
  return litres > 1 && litres < total ? { qty: litres, price: total / litres } : { qty: 0, price: 0 };
}

/** A text such as "Diesel Kitwe ZMW 8,550" gives the currency only for an amount of 8,550. */
export function findForeignCurrencyForAmount(texts: readonly string[], amount: number): Currency | null {
  for (const text of texts) {
    const currency = /[a-z]/i.test(text) ? findOnlyCurrency(text) : null;
    if (!currency || currency === 'TZS') continue;
    const figures = (text.match(/\d[\d,.]*/g) ?? []).map((figure) => cellAmount(figure));
    if (figures.some((figure) => isWithinOnePercent(figure, amount))) return currency;
  }
  return null;
}

/** Subtracts the discount if the row also states the reduced amount. */
export function subtractDiscount(total: number, discount: number, row: Row): number {
  const left = total - Math.sign(total) * Math.abs(discount);
  const isStated = row.some((cell) => Math.abs(readSignedCellAmount(cell) - left) < 1);
  return discount !== 0 && Math.abs(left) > Math.abs(discount) && isStated ? left : total;
}

export function addMissingVat(total: number, net: number, vat: number): number {
  const isOnTop =
    vat !== 0 && isWithinOnePercent(vat, total * VAT_RATE) && (net === 0 || isWithinOnePercent(total, net));
  return isOnTop ? total + vat : total;
}
