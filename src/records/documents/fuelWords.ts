import { roundToCents } from '@/core/money/amounts';
import { type Currency, findCurrencies } from '@/core/money/currencyMentions';

import { readCostKind } from '../expenses/costKind';

export type ExpenseCurrency = 'tzs' | 'usd';

const FUEL_WORDS = 'diesel,petrol,fuel,mafuta,gasoil,gas,super,kerosene,oil,pms,ago'.split(',');
const TOWNS =
  'tunduma,dar,dares,dodoma,mwanza,mbeya,arusha,morogoro,singida,tanga,zanzibar,kigoma,shinyanga,iringa,songea,moshi'.split(
    ',',
  );

const LITRES = '(?:lts?|lit(?:re|er)s?|lita|ltrs?|l)';
/** A number. A space only joins groups of three digits, and not if the second group belongs to litres or a date. */
const NUMBER = String.raw`\d{1,3}(?:,\d{3})+(?!\d)(?:\.\d+)?|\d{1,3}(?:\.\d{3})+(?!\d)|\d{1,3}(?: \d{3}(?!\d|[/.-]\d|\s*${LITRES}\b))+(?:\.\d{1,2}\b)?|\d+(?:\.\d+)?`;
const COUNTED = new RegExp(String.raw`(?<![\d,.])(${NUMBER})\s*${LITRES}\b`, 'i');
/** Words for "per", as in "bei ya lita 4500" (price per litre: 4,500). */
const OF_ONE = '(?:ya|kwa|per|kila)';
const LABELLED = new RegExp(
  String.raw`(?<!\b(?:unit|bei|price|rate)\s+${OF_ONE}\s+|(?:/|\bper)\s*)\b(?:qty|quantity|idadi|lita|lit(?:re|er)s?|lits?|lts?|ltrs?)\b(?:\s*\(${LITRES}\))?\s*[:)-]?\s*(${NUMBER})(?!\s*(?:tzs|tsh|usd))`,
  'i',
);
const AFTER_LABEL = String.raw`(?:\s+(?:ni|iwe)\b)?\s*[:-]?\s*(?:TZS|TSH|USD|\$)?\s*(${NUMBER})\s*(milioni|million|m|laki)?\b`;
const PRICE = new RegExp(
  String.raw`(?:(?<!\b(?:exchange|fx)\s)\b(?:unit|bei|price|rate)\b(?:\s+${OF_ONE}\s+${LITRES}\b)?|@)${AFTER_LABEL}`,
  'i',
);
/** A price before its unit. "879800 kwa lita 200" (879,800 for 200 litres) is a total instead. */
const PRICE_PER_LITRE = new RegExp(String.raw`(${NUMBER})\s*(?:/|${OF_ONE}\s)\s*${LITRES}\b(?!\s*\d)`, 'i');
const TOTAL = new RegExp(String.raw`\b(?:total|jumla|amount|kiasi|payable|due)\b${AFTER_LABEL}`, 'i');
const TOTAL_IN_SHILLINGS = /(?<![\d,.])(\d[\d,]{3,}(?:\.\d+)?)\s*(?:tzs|tsh)\b/i;
const UNITS: Readonly<Record<string, number>> = { milioni: 1e6, million: 1e6, m: 1e6, laki: 1e5 };

/** Turns "laki 9" (900,000) into "9 laki". */
function unitsLast(text: string): string {
  return text.replace(/(?<!\d\s*)\b(milioni|million|laki)\s+(\d+(?:\.\d+)?)(?![\d,])/gi, '$2 $1');
}

/** "4.399" is 4,399 shillings, but "1.750" is a price in dollars. */
const POINTS_FOR_THOUSANDS = /^(?:[2-9]|\d{2,3})\.\d{3}$|^\d{1,3}(?:\.\d{3}){2,}$/;

/** Amounts below 100 keep their cents, because they may be prices in dollars. All others are rounded. */
function amountIn(digits: string | undefined, unit = ''): number | undefined {
  const plain = POINTS_FOR_THOUSANDS.test(digits ?? '') ? digits?.replaceAll('.', '') : digits?.replace(/[, ]/g, '');
  const number = Number(plain || Number.NaN) * (UNITS[unit.toLowerCase()] ?? 1);
  if (!(number > 0)) return undefined;
  return number < 100 ? roundToCents(number) : Math.round(number);
}

export function removeLitres(text: string): string {
  return [COUNTED, LABELLED].reduce((left, { source }) => left.replace(new RegExp(source, 'gi'), ' ; '), text);
}

export function extractLitersFromText(text: string): number | undefined {
  const litres = (COUNTED.exec(text) ?? LABELLED.exec(text))?.[1] ?? '';
  // "200.000" is 200 litres, because no tank takes 200,000.
  const isExact = /^\d{2,}\.\d+$/.test(litres);
  return Math.round(isExact ? Number(litres) : (amountIn(litres) ?? 0)) || undefined;
}

export function extractUnitPrice(text: string): number | undefined {
  const [, price, unit] = PRICE.exec(unitsLast(text)) ?? PRICE_PER_LITRE.exec(text) ?? [];
  return amountIn(price, unit);
}

export function extractTotal(text: string): number | undefined {
  const [, total, unit] = TOTAL.exec(unitsLast(text)) ?? TOTAL_IN_SHILLINGS.exec(text) ?? [];
  return amountIn(total, unit);
}

/** Finds a plate, for example "T123 ABC" in "t 123 abc". */
export function extractPlate(text: string): string | undefined {
  // Removes litres first, because "L 4399 kwa" looks like a plate.
  const named = removeLitres(text);
  const [, letter, digits, letters, last = ''] =
    /\b([a-z])\s*(\d{2,4})\s*([a-z]{2,4})(?:\s*([a-z]))?\b/i.exec(named) ?? [];
  return letter && `${letter}${digits} ${letters}${last}`.toUpperCase();
}

export function detectCurrency(text: string): ExpenseCurrency | undefined {
  const named = findCurrencies(text);
  if (named.includes('USD')) return 'usd';
  return named.includes('TZS') ? 'tzs' : undefined;
}

/** Amounts in such a currency are never deducted from an invoice. */
export function detectOtherCurrency(text: string): Currency | undefined {
  return findCurrencies(text).find((currency) => currency !== 'TZS' && currency !== 'USD');
}

export function isFuelLabel(label: string): boolean {
  return (
    FUEL_WORDS.includes(
      label
        .trim()
        .toLowerCase()
        .split(/[\s/]+/)[0] ?? '',
    ) || readCostKind(label) === 'fuel'
  );
}

export function titleCaseWord(text: string): string {
  const word = text.trim();
  return word.charAt(0).toUpperCase() + word.slice(1).toLowerCase();
}

export interface FuelProduct {
  /** Such as "Diesel". */
  readonly expenseType: string;
  /** Where the fuel was bought, if the label says so. */
  readonly location?: string;
}

/** Splits a label such as "Gasoil Tunduma" into diesel and the town where it was bought. */
export function splitFuelProductLabel(label: string): FuelProduct {
  const text = label.trim().replace(/\s+/g, ' ');
  const isGasoil = /^gas ?oil\b/i.test(text);
  const [first = '', ...others] = text
    .replace(/^gas ?oil\s*/i, 'diesel ')
    .trim()
    .split(' ');
  const word = first.toLowerCase();
  if (!text) return { expenseType: 'Fuel' };
  if (!FUEL_WORDS.includes(word)) {
    return { expenseType: 'Fuel', location: others.length === 0 && TOWNS.includes(word) ? titleCaseWord(word) : text };
  }
  const place = others.filter((each) => !FUEL_WORDS.includes(each.toLowerCase())).map(titleCaseWord);
  const expenseType = isGasoil ? 'Diesel' : word === 'mafuta' ? 'Fuel' : titleCaseWord(word);
  return { expenseType, location: place.join(' ') || undefined };
}
