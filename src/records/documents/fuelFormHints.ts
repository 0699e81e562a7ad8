/*
 * Turns the text of a fuel form, or the name of its file, into hints for an expense. A text is
 * split into lines, and its currencies decide how litres, price and total are read: from a table
 * row first, then from figures that prove each other, then from labels. A missing price or total
 * is calculated, and a general search for a total is the last resort. Plate, customer, date and
 * product are read separately, and empty hints are dropped at the end. That matters when two sets
 * of hints are merged, because a dropped hint can't hide a value in the other set.
 */
import type { Currency } from '@/core/money/currencyMentions';
import { formatDeviceNumber } from '@/core/money/moneyText';
import { isValidDate } from '@/core/time/calendarDays';
import { extractInvoiceTotal, pickLargestAmountFromLine } from '@/records/invoices/new-invoices/invoiceHintAmounts';
import {
  extractCustomerName,
  extractDate,
  parseInvoiceHintsFromText,
} from '@/records/invoices/new-invoices/invoiceHints';
import { readCostKind } from '../expenses/costKind';
import {
  detectCurrency,
  detectOtherCurrency,
  type ExpenseCurrency,
  extractLitersFromText,
  extractPlate,
  extractTotal,
  extractUnitPrice,
  isFuelLabel,
  removeLitres,
  splitFuelProductLabel,
  titleCaseWord,
} from './fuelWords';
import { removeNonMoneyNumbers } from './printedFigures';
import { DATE_IN_TEXT_PATTERN, readCellDate } from './sheetDates';

/** All amounts are in the same currency. */
export interface ExpenseDocumentHints {
  readonly truck_plate?: string;
  readonly customer_name?: string;
  /** The invoice from which the cost is deducted. */
  readonly invoice_number?: string;
  /** YYYY-MM-DD */
  readonly expense_date?: string;
  /** Litres. */
  readonly quantity?: number;
  /**
   * The price of one litre. For another cost, such as an allowance, the quantity is 1 and this
   * equals the total.
   */
  readonly unit_price?: number;
  /** The paid amount, including VAT. */
  readonly total_amount?: number;
  /**
   * In small letters: a kind of fuel, or the name of another cost.
   */
  readonly expense_type_hint?: string;
  readonly location_hint?: string;
  /**
   * Composed from the type, the litres and the place, not copied from the document.
   */
  readonly description?: string;
  readonly currency?: ExpenseCurrency;
  /** The document's currency, if it has no amounts in shillings or dollars. Then all amounts are left out. */
  readonly other_currency?: Currency;
}

type Amounts = Pick<ExpenseDocumentHints, 'quantity' | 'unit_price' | 'total_amount'>;

const DATE_LABEL = /\b(?:(?:report|delivery|expense|order|dispatch|fuel) date|tarehe|date)\b\s*[:-]?\s*(.+)/i;
const PRODUCT_LABEL = /\b(?:product|bidhaa|item|nama ya bidhaa)\b\s*[:-]?\s*(.+)/i;
const PRODUCT = /^(?:diesel|petrol|fuel|mafuta|gas\s*oil)\b/i;
const PRODUCT_ANYWHERE = /\b(?:diesel|petrol|fuel|mafuta|gas\s*oil)\s+[a-z]{3,24}\b/i;
/**
 * In a heading such as "Product Litres Price Amount", the words after "Product" are other columns,
 * not a product.
 */
const OF_TABLE = /\b(?:qty|quantity|lit(?:re|er)s?|lita|price|bei|amount|jumla)\b/i;
/** A table row with price, litres and total, or with the litres first. */
const FIGURE = String.raw`(\d{1,3}(?:,\d{3})+(?:\.\d{1,2})?|\d+(?:\.\d{1,2})?)`;
/**
 * The lookahead consumes nothing, so overlapping groups are tried. In "1 200 4,399 879,800", the
 * group that starts with the row number fails, and the one that starts with 200 is still found.
 */
const ROW = new RegExp(String.raw`(?<![\d,./-])(?=${FIGURE} ${FIGURE} ${FIGURE}(?![\d,/-]))`, 'g');
/**
 * If "total" or "jumla" follows the word, the line's amount is a sum and not the tax.
 */
const VAT = /\b(?:vat|kodi)\b(?!.*\b(?:total|jumla)\b)/i;
const TOLERANCE = 0.05;
const LITRES_FIRST = /\b(?:qty|quantity|idadi|lit(?:re|er)s?|lita|lts?|ltrs?)\b.{0,12}\b(?:unit|price|bei|rate)\b/i;
/** Nobody buys so many litres at once, so this range also tells prices from quantities. */
const SHILLINGS_A_LITRE = { least: 1500, most: 10_000 };
/** A higher price per litre can't be in dollars. */
const MOST_DOLLARS_A_LITRE = 50;
/** A lower amount per litre is the price of one litre, as in "200L 4399". */
const LEAST_SHILLINGS_A_LITRE = 100;

/** Calculates the price or the total if one of them is missing. */
export function completePriceAndTotal({ quantity, unit_price, total_amount }: Amounts): Amounts {
  // Without litres, or with zero, nothing can be calculated, and a division by zero is avoided.
  if (!quantity) return { quantity, unit_price, total_amount };
  const price = total_amount && Math.round((total_amount / quantity) * 100) / 100;
  // Values that were read are kept. A calculated price of 100 or more becomes a whole number,
  // while a smaller one keeps its cents, as in 230 / 200 = 1.15.
  return {
    quantity,
    unit_price: unit_price ?? (price && price >= 100 ? Math.round(price) : price),
    total_amount: total_amount ?? (unit_price && Math.round(quantity * unit_price)),
  };
}

/**
 * Gives, for example, "Diesel 200L Tunduma". Litres are named only for fuel, so an allowance with
 * quantity 1 doesn't become "1L".
 */
function describe({ expense_type_hint: type = 'Fuel', quantity, location_hint }: ExpenseDocumentHints): string {
  const litres = quantity && isFuelLabel(type) ? `${quantity}L` : '';
  return [titleCaseWord(type), litres, titleCaseWord(location_hint ?? '')].filter(Boolean).join(' ');
}

function filled(hints: ExpenseDocumentHints): ExpenseDocumentHints {
  // Zero is kept. Undefined values must go, because spreading them in mergeHints would overwrite
  // real ones.
  return Object.fromEntries(Object.entries(hints).filter(([, value]) => value !== undefined && value !== ''));
}

const NO_PLACE = /^(?:\d+|diesel|petrol|fuel|mafuta|form|fomu|invoice|ankara|scan|img)$/i;

/** Reads what a file's name says, as in "T123ABC 500L tunduma.pdf". */
export function parseExpenseHintsFromFilename(name: string): ExpenseDocumentHints {
  // An underscore counts as part of a word in a pattern, so "T123ABC_500L" would have no word
  // boundary between plate and litres.
  const base = name
    .trim()
    .replace(/\.[^.]*$/, '')
    .replaceAll('_', ' ');
  const rest = base
    .replace(/\b[a-z]\s*\d{2,4}\s*[a-z]{2,4}\b/i, ' ')
    .replace(/\d+(?:\.\d+)?\s*(?:lts?|lit(?:re|er)s?|lita|ltr|l)\b/i, ' ');
  const fuel = /\bdiesel\b/i.test(base) ? 'diesel' : /\bpetrol\b/i.test(base) ? 'petrol' : undefined;
  const place = rest.split(/[\s_-]+/).find((word) => word.length >= 3 && !NO_PLACE.test(word));
  // A place is given only if a plate or litres were cut out of the name. Otherwise, a word in an
  // unrelated file name could pass for a town.
  return filled({
    truck_plate: extractPlate(base),
    quantity: extractLitersFromText(base),
    expense_type_hint: fuel,
    location_hint: rest === base ? undefined : place?.toLowerCase(),
  });
}

function productIn(lines: readonly string[]): string | undefined {
  const labelled = lines
    .map((line) => PRODUCT_LABEL.exec(line)?.[1]?.trim())
    .find((text) => text && !OF_TABLE.test(text));
  // A labelled product comes first, then a line that starts with a fuel, then a fuel and the word
  // after it anywhere in a line.
  const product =
    labelled ??
    lines.find((line) => PRODUCT.test(line)) ??
    lines.map((line) => PRODUCT_ANYWHERE.exec(line)?.[0]).find(Boolean);
  return (
    product &&
    removeLitres(product)
      .replace(/[\s;]+/g, ' ')
      .trim()
  );
}

/** Reads dates with the day first, unless that isn't possible. */
function dateIn(lines: readonly string[]): string | undefined {
  const labelled = lines.map((line) => extractDate(DATE_LABEL.exec(line)?.[1] ?? '')).find(Boolean);
  // A function, so that this search runs only if the other two find no date.
  const written = () =>
    lines.map((line) => readCellDate(line.match(DATE_IN_TEXT_PATTERN)?.[0])).find((day) => day && isValidDate(day));
  return labelled ?? extractDate(lines.join('\n')) ?? written() ?? undefined;
}

/**
 * Any currency other than TZS is held to the dollar limit.
 */
export function isLitrePrice(price: number, currency: Currency = 'TZS'): boolean {
  return currency === 'TZS' ? isPrice(price) : price < MOST_DOLLARS_A_LITRE;
}

function isPrice(figure: number): boolean {
  return figure >= SHILLINGS_A_LITRE.least && figure <= SHILLINGS_A_LITRE.most;
}

/** The first table row in which price times litres is the total. */
function rowIn(lines: readonly string[]): Amounts {
  // Joined lines let a row be found even if its cells stand on separate lines. ROW expects exactly
  // one space between figures.
  const flat = lines.join(' ').replace(/\s+/g, ' ');
  for (const [, ...cells] of flat.matchAll(ROW)) {
    const [first = 0, second = 0, total = 0] = cells.map((cell) => Number(cell.replaceAll(',', '')));
    const product = first * second;
    // A factor of 1 proves nothing, since 1 times any figure is that figure. It is often just a
    // row number.
    if (Math.min(first, second) <= 1 || Math.abs(product - total) > product * TOLERANCE) continue;
    // For 200 and 4,399, only the second is in the price range, so the litres come first. If both
    // or neither are in it, the heading decides, and without a fitting heading the price comes
    // first.
    const areLitresFirst = isPrice(first) === isPrice(second) ? LITRES_FIRST.test(flat) : isPrice(second);
    const [price, litres] = areLitresFirst ? [second, first] : [first, second];
    return { unit_price: price, quantity: Math.round(litres), total_amount: Math.round(total) };
  }
  return {};
}

/**
 * Parts of dates such as 18/05/2026 don't match, nor does a piece of a number with three decimals
 * such as "4.399".
 */
const MONEY = /(?<![\d.,/-])(?:\d{1,3}(?:,\d{3})+(?:\.\d{1,2})?|\d+(?:\.\d{1,2})?)(?![\d/-]|[.,]\d)/g;
const MOST_LITRES = 5000;

/** Finds litres and price anywhere in a document, if only one pair gives a printed total. */
function provenIn(lines: readonly string[]): Amounts {
  // Days and years would otherwise be tried as litres.
  const words = lines.map((line) => line.replace(DATE_IN_TEXT_PATTERN, ' ; '));
  // A figure printed twice in the same way counts once, so it can't look like a second pair.
  const figures = [...new Set(words.flatMap((line) => line.match(MONEY) ?? []))].map((each) =>
    Number(each.replaceAll(',', '')),
  );
  const named = lines.map(extractLitersFromText).find(Boolean);
  const found = figures.filter(isPrice).flatMap((price) =>
    figures.flatMap((litres) => {
      // Stricter than in a table row, because these figures may come from unrelated places. For
      // example, 180 × 3,080 is exactly the printed 554,400.
      const total = figures.find((each) => Math.abs(each - price * litres) <= 1);
      // If a line names the litres, no other figure may take their place.
      const isNamed = named === undefined || named === Math.round(litres);
      const isCount = isNamed && litres > 1 && litres <= MOST_LITRES && litres !== price;
      return isCount && total !== undefined
        ? { unit_price: price, quantity: Math.round(litres), total_amount: total }
        : [];
    }),
  );
  // With two possible pairs, neither is used.
  const [only, another] = found;
  return only && !another ? only : {};
}

function amountsIn(lines: readonly string[]): Amounts {
  const inRow = rowIn(lines);
  const row = inRow.total_amount === undefined ? provenIn(lines) : inRow;
  const totals = lines.flatMap((line) => extractTotal(line) ?? []);
  const quantity = row.quantity ?? lines.map(extractLitersFromText).find(Boolean);
  const price = row.unit_price ?? lines.map(extractUnitPrice).find(Boolean);
  // The paid amount is the largest one, because it includes VAT.
  const total = Math.max(0, row.total_amount ?? 0, ...totals) || undefined;
  const vat = Math.max(0, ...lines.filter((line) => VAT.test(line)).map(pickLargestAmountFromLine));
  const net = (quantity ?? 0) * (price ?? 0);
  // For example, 350 litres at 2,500 are 875,000, and with VAT of 157,500 that is the total of
  // 1,032,500. The price is then recalculated as 1,032,500 / 350 = 2,950.
  const isWithVat = total !== undefined && vat > 0 && net > 0 && Math.abs(net + vat - total) <= total * 0.01;
  // A price without VAT is left out. It is calculated from the total instead.
  return { quantity, unit_price: isWithVat ? undefined : price, total_amount: total };
}

/** Beside another currency, only amounts marked as shillings or dollars count. */
function amountsBeside(lines: readonly string[]): Amounts {
  const ours = lines.filter((line) => detectCurrency(line) && !detectOtherCurrency(line));
  const { unit_price = 0, total_amount } = amountsIn(ours);
  // In "Equivalent TZS 840,000 (rate 120)", the rate is that of the kwacha, not the price of a litre.
  const price = unit_price >= SHILLINGS_A_LITRE.least ? unit_price : undefined;
  // Used when no total is labelled and no price was found, as with "Equivalent TZS 840,000".
  const stated = Math.max(0, ...ours.map(pickLargestAmountFromLine)) || undefined;
  // The litres are sought in all lines, because a line such as "Diesel 250 L" names no currency.
  return {
    quantity: amountsIn(lines).quantity,
    unit_price: price,
    total_amount: total_amount ?? (price === undefined ? stated : undefined),
  };
}

function agree({ quantity = 0, unit_price = 0, total_amount = 0 }: Amounts): boolean {
  return Math.abs(quantity * unit_price - total_amount) <= quantity * unit_price * 0.01;
}

/** A form in dollars often shows shillings too. They must not be read as dollars. */
function amountsInDollars(text: string, read: Amounts): Amounts {
  const { amount, amount_tzs_hint: shillings } = parseInvoiceHintsFromText(text);
  const dollars = amount && amount !== shillings ? Math.round(amount) : undefined;
  const { quantity, unit_price, total_amount } = read;
  const isPrice = unit_price !== undefined && unit_price <= MOST_DOLLARS_A_LITRE;
  if (quantity && isPrice) {
    // With totals of USD 1,000 and TZS 2,500,000, the larger one was read. It doesn't agree with
    // 200 litres at 5 dollars, so the total becomes 200 × 5 = 1,000.
    return { quantity, unit_price, total_amount: agree(read) ? total_amount : Math.round(quantity * unit_price) };
  }
  // If the form also shows shillings, the total read before may be in shillings, so only the
  // dollar amount counts.
  return { quantity, total_amount: shillings ? dollars : (total_amount ?? dollars) };
}

/** The digits of "T 742 DZG" aren't an amount. */
function withoutPlate(line: string, plate = ''): string {
  const letters = [...plate.replaceAll(' ', '')];
  // Spaces may stand between any two characters of the plate. An empty plate must return early,
  // because an empty pattern matches everywhere.
  return letters.length > 0 ? line.replace(new RegExp(letters.join(String.raw`\s*`), 'gi'), ' ; ') : line;
}

/** Finds other costs that a customer has paid for a truck, such as "Driver allowance TZS 150,000". */
function advanceIn(lines: readonly string[]): string | undefined {
  // Null means that the line is of no known kind.
  const isOther = (line: string) => !['fuel', 'border', null].includes(readCostKind(line));
  // One line about fuel is enough to rule out another cost.
  const line = lines.some((each) => readCostKind(each) === 'fuel')
    ? undefined
    : lines.find((each) => /\d/.test(each) && isOther(each));
  // Keeps the words before the currency, the first digit or a colon. The semicolons at the start
  // are left by withoutPlate.
  return (
    line
      ?.replace(/^[\s;]+/, '')
      .replace(/\b(?:tzs|tshs?|usd)\b.*|[\d:].*/i, '')
      .trim()
      .toLowerCase() || undefined
  );
}

/** Callers that know the file's name compare it with these hints. */
export function parseExpenseDocumentHints(text: string): ExpenseDocumentHints {
  const lines = text.split(/\r?\n/).flatMap((line) => line.trim() || []);
  if (lines.length === 0) return {};
  const other = detectOtherCurrency(text);
  const read = other ? amountsBeside(lines) : amountsIn(lines);
  // A missing price counts as 0, so a text that names dollars is then read in dollars.
  const isDollars = detectCurrency(text) === 'usd' && (read.unit_price ?? 0) <= MOST_DOLLARS_A_LITRE;
  const currency = isDollars ? 'usd' : detectCurrency(text) && 'tzs';
  const found = completePriceAndTotal(isDollars ? amountsInDollars(text, read) : read);
  const plate = extractPlate(text);
  const paid =
    extractInvoiceTotal(lines.map((line) => removeNonMoneyNumbers(withoutPlate(removeLitres(line), plate)))) ||
    undefined;
  // In "T402KXM 200L 4399", 4,399 is less than 200 × 100, so it is the price of a litre. Without
  // litres the limit is 0, and the amount is a total.
  const isPrice = paid !== undefined && paid < (found.quantity ?? 0) * LEAST_SHILLINGS_A_LITRE;
  const isOther = other !== undefined && found.unit_price === undefined && found.total_amount === undefined;
  // The general search counts only if nothing better was found. Beside another currency, its
  // amount could be in that currency.
  const hasAmount = isOther || found.unit_price !== undefined || found.total_amount !== undefined;
  const advance = found.quantity === undefined ? advanceIn(lines.map((line) => withoutPlate(line, plate))) : undefined;
  const amount = advance && (found.total_amount ?? paid);
  const product = productIn(lines);
  const { expenseType, location } = product ? splitFuelProductLabel(product) : {};
  const isFuel = found.quantity !== undefined;
  // Later entries win, so another cost replaces the quantity, price and total spread before it.
  const hints = {
    truck_plate: plate,
    customer_name: extractCustomerName(lines),
    expense_date: dateIn(lines),
    ...(hasAmount || isDollars
      ? found
      : completePriceAndTotal({ ...found, [isPrice ? 'unit_price' : 'total_amount']: paid })),
    ...(amount && { quantity: 1, unit_price: amount, total_amount: amount }),
    expense_type_hint:
      advance ?? expenseType?.toLowerCase() ?? (isFuel ? (/\bdiesel\b/i.test(text) ? 'diesel' : 'fuel') : undefined),
    location_hint: location?.toLowerCase(),
    currency: isOther ? undefined : currency,
    other_currency: isOther ? other : undefined,
  } as const;
  return filled({ ...hints, description: describe(hints) });
}

/** If both have a value, the first one counts. */
export function mergeHints(first: ExpenseDocumentHints, second: ExpenseDocumentHints): ExpenseDocumentHints {
  const merged = { ...filled(second), ...filled(first) };
  // A fuel description is composed anew, because litres and place may come from different sets.
  const own = isFuelLabel(merged.expense_type_hint ?? 'fuel') ? undefined : merged.description;
  return { ...merged, description: own ?? describe(merged) };
}

export function hasPriceOrTotal({ unit_price = 0, total_amount = 0 }: ExpenseDocumentHints): boolean {
  return unit_price > 0 || total_amount > 0;
}

export function formatExpenseDocumentHintsForDisplay(hints: ExpenseDocumentHints): readonly string[] {
  const money = hints.currency === 'usd' ? 'USD' : 'TZS';
  const line = (label: string, value: string | undefined) => (value ? [`${label}: ${value}`] : []);
  // Zero is left out like a missing value.
  const number = (label: string, value: number | undefined, unit = '') =>
    value ? [`${label}: ${unit}${formatDeviceNumber(value)}`] : [];
  return [
    ...line('Lori', hints.truck_plate),
    ...line('Mteja kwenye fomu', hints.customer_name),
    ...line('Tarehe', hints.expense_date),
    ...line('Sarafu', hints.other_currency),
    ...number('Idadi (L)', hints.quantity),
    ...number('Bei ya unit', hints.unit_price, `${money} `),
    ...number('Jumla', hints.total_amount, `${money} `),
    ...line('Aina (expense type)', hints.expense_type_hint && titleCaseWord(hints.expense_type_hint)),
    ...line('Mahali (kwenye maelezo)', hints.location_hint && titleCaseWord(hints.location_hint)),
    ...line('Maelezo', hints.description),
  ];
}
