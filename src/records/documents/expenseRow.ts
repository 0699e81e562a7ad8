import type { Currency } from '@/core/money/namedCurrency';
import { costKindIn } from '../expenses/costKind';
import { INVOICE_EXPORT_VAT_RATE as VAT_RATE } from '../invoices/invoiceMoney';
import { plateNamedIn } from '../trucks/plates';
import { extractLitersFromText } from './fuelWords';
import { type Cell, cellAmount, cellText, currencyIn, saysSum } from './sheetCells';
import { DAY_IN_LINE } from './sheetDays';

type Row = readonly Cell[];

/** In words. */
const LONGEST_SECTION = 6;

export function wordsOf(cells: Row): string {
  return cells.map(cellText).filter(Boolean).join(' ');
}

export function isTitle(row: Row): boolean {
  return row.filter((cell) => cellText(cell)).length <= 2;
}

const SAYS_TRUCK = /^(?:(?:gari|lori|trucks?|vehicle|no|namba)\b\W*)+/i;

/** "T 103 DNG", with its way and its driver beside it, above the lines of that truck */
export function beginsWithPlate(row: Row): boolean {
  const [first = '', second = ''] = wordsOf(row)
    .replace(SAYS_TRUCK, '')
    .split(/(?<=^T? ?\d{3} ?[A-Z]{3}\b)/);
  return plateNamedIn(first) !== '' && !/^\s*\d/.test(second);
}

const SHORT_PLATE =
  /(?:^|\b(?:[Gg]ari|GARI|[Ll]ori|LORI|[Tt]ruck|TRUCK|[Vv]ehicle|VEHICLE)\W{1,3})(\d{3} ?(?!TZS|USD|TSH|PCS|LTR)[A-Z]{3})\b/;

/** "744 DBK Esther", "Gari 816DQV": above the lines of that truck. */
export function plateInTitle(title: string): string {
  return plateNamedIn('', title) || plateNamedIn(SHORT_PLATE.exec(title)?.[1] ?? '');
}

export function sectionIn(row: Row): string {
  const words = wordsOf(row.filter((cell) => !/\d/.test(cellText(cell))));
  // "(Hii ililipwa)", or a whole sentence, is a remark on one line.
  const isRemark = words.startsWith('(') || words.split(' ').length > LONGEST_SECTION;
  return saysSum(words) || isRemark ? '' : words;
}

/** "Tube + flap T617DAR" also says what was bought. */
export function withoutPlate(text: string): string {
  return text.replace(/\b(?:[a-z] ?)?\d{2,4} ?[a-z]{2,4}\b/gi, ' ').trim();
}

/** "T402DAB & T504DWS": behind a slash stands the trailer. */
export function severalTrucksIn(cell: Cell): boolean {
  const plates = cellText(cell)
    .split(/[,;&+]|\b(?:na|and)\b/i)
    .flatMap((part) => plateNamedIn(part) || []);
  return new Set(plates).size > 1;
}

const PLATE = /\bT ?\d{3} ?[A-Z]{3}\b/gi;

/** "250,000 CR" on a supplier's paper is money that came back. */
export function amountOf(cell: Cell): number {
  // "Date: 12/03/2026", where the paper is signed; "Reg. T 938 DBQ", above the work on that truck.
  const isText = typeof cell === 'string';
  const amount = cellText(cell).match(DAY_IN_LINE) ? 0 : cellAmount(isText ? cell.replace(PLATE, ' ') : cell);
  return /\d\s*cr\b/i.test(cellText(cell)) ? -Math.abs(amount) : amount;
}

export const isNear = (one: number, other: number) => Math.abs(one - other) <= Math.abs(other) * 0.01;

/** "AGO 150 LTRS @ 3,095" beside 464,250: how many, and at which price. */
export function countedInWords(words: string, total: number): { readonly qty: number; readonly price: number } {
  const figures = (words.match(/(?<![\w.,/-])\d[\d,]*(?:\.\d+)?(?![\d/-]|[.,]\d)/g) ?? []).map((each) =>
    cellAmount(each),
  );
  for (const [at, qty] of figures.entries()) {
    const price = figures.slice(at + 1).find((each) => qty > 1 && each > 1 && Math.abs(qty * each - total) < 1);
    if (price !== undefined) return qty < price ? { qty, price } : { qty: price, price: qty };
  }
  // "Diesel lita 300"
  const litres = costKindIn(words) === 'fuel' ? (extractLitersFromText(words) ?? 0) : 0;
  return litres > 1 && litres < total ? { qty: litres, price: total / litres } : { qty: 0, price: 0 };
}

/** "Diesel Kitwe ZMW 8,550" tells of an amount of 8,550; one of 950,000 beside it is worked out in shillings. */
export function currencyInWords(texts: readonly string[], amount: number): Currency | null {
  for (const text of texts) {
    const currency = /[a-z]/i.test(text) ? currencyIn(text) : null;
    if (!currency || currency === 'TZS') continue;
    const figures = (text.match(/\d[\d,.]*/g) ?? []).map((figure) => cellAmount(figure));
    if (figures.some((figure) => isNear(figure, amount))) return currency;
  }
  return null;
}

/** A row that also states what is left after its discount was paid at that. */
export function withoutDiscount(total: number, discount: number, row: Row): number {
  const left = total - Math.sign(total) * Math.abs(discount);
  const isStated = row.some((cell) => Math.abs(amountOf(cell) - left) < 1);
  return discount !== 0 && Math.abs(left) > Math.abs(discount) && isStated ? left : total;
}

/** What was paid: a total that is without the VAT beside it gets it. */
export function withVat(total: number, net: number, vat: number): number {
  const isOnTop = vat !== 0 && isNear(vat, total * VAT_RATE) && (net === 0 || isNear(total, net));
  return isOnTop ? total + vat : total;
}
