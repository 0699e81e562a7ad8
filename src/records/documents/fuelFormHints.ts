import { formatDeviceNumber } from '@/core/money/moneyText';
import type { Currency } from '@/core/money/namedCurrency';
import { isCalendarDay } from '@/core/time/calendarDays';
import { extractPlainAmount, pickLargestAmountFromLine } from '@/records/invoices/new-invoices/invoiceHintAmounts';
import {
  extractCustomerName,
  extractDate,
  parseInvoiceHintsFromText,
} from '@/records/invoices/new-invoices/invoiceHints';
import { costKindIn } from '../expenses/costKind';
import {
  detectCurrency,
  detectOtherCurrency,
  type ExpenseCurrency,
  extractLitersFromText,
  extractPlate,
  extractTotal,
  extractUnitPrice,
  isFuelLabel,
  splitFuelProductLabel,
  titleCaseWord,
  withoutLitres,
} from './fuelWords';
import { moneyPartOf } from './printedFigures';
import { DAY_IN_LINE, readDay } from './sheetDays';

/** What a fuel form, a delivery note or a typed line tells. All amounts are in its one currency. */
export interface ExpenseDocumentHints {
  readonly truck_plate?: string;
  readonly customer_name?: string;
  /** From which it shall come off. */
  readonly invoice_number?: string;
  /** YYYY-MM-DD */
  readonly expense_date?: string;
  /** Litres. */
  readonly quantity?: number;
  readonly unit_price?: number;
  /** What was paid, with VAT. */
  readonly total_amount?: number;
  readonly expense_type_hint?: string;
  readonly location_hint?: string;
  readonly description?: string;
  readonly currency?: ExpenseCurrency;
  /** The paper's own, when it names no amount in shillings or dollars: then no amount is known. */
  readonly other_currency?: Currency;
}

type Amounts = Pick<ExpenseDocumentHints, 'quantity' | 'unit_price' | 'total_amount'>;

const DATE_LABEL = /\b(?:(?:report|delivery|expense|order|dispatch|fuel) date|tarehe|date)\b\s*[:-]?\s*(.+)/i;
const PRODUCT_LABEL = /\b(?:product|bidhaa|item|nama ya bidhaa)\b\s*[:-]?\s*(.+)/i;
const PRODUCT = /^(?:diesel|petrol|fuel|mafuta|gas\s*oil)\b/i;
const PRODUCT_ANYWHERE = /\b(?:diesel|petrol|fuel|mafuta|gas\s*oil)\s+[a-z]{3,24}\b/i;
const OF_TABLE = /\b(?:qty|quantity|lit(?:re|er)s?|lita|price|bei|amount|jumla)\b/i;
/** Price, litres and total of a table's row, or litres before the price. They may begin behind a row's number. */
const FIGURE = String.raw`(\d{1,3}(?:,\d{3})+(?:\.\d{1,2})?|\d+(?:\.\d{1,2})?)`;
const ROW = new RegExp(String.raw`(?<![\d,./-])(?=${FIGURE} ${FIGURE} ${FIGURE}(?![\d,/-]))`, 'g');
const VAT = /\b(?:vat|kodi)\b(?!.*\b(?:total|jumla)\b)/i;
const TOLERANCE = 0.05;
const LITRES_FIRST = /\b(?:qty|quantity|idadi|lit(?:re|er)s?|lita|lts?|ltrs?)\b.{0,12}\b(?:unit|price|bei|rate)\b/i;
/** Between them lie the shillings that a litre costs; nobody buys as many litres at once. */
const SHILLINGS_A_LITRE = { least: 1500, most: 10_000 };
/** Above this, a litre isn't priced in dollars. */
const MOST_DOLLARS_A_LITRE = 50;
/** No litre is that cheap: "200L 4399" names its price. */
const LEAST_SHILLINGS_A_LITRE = 100;

/** What a paper or its name leaves out is worked out from the others. */
export function completeAmounts({ quantity, unit_price, total_amount }: Amounts): Amounts {
  if (!quantity) return { quantity, unit_price, total_amount };
  const price = total_amount && Math.round((total_amount / quantity) * 100) / 100;
  return {
    quantity,
    unit_price: unit_price ?? (price && price >= 100 ? Math.round(price) : price),
    total_amount: total_amount ?? (unit_price && Math.round(quantity * unit_price)),
  };
}

function describe({ expense_type_hint: type = 'Fuel', quantity, location_hint }: ExpenseDocumentHints): string {
  const litres = quantity && isFuelLabel(type) ? `${quantity}L` : '';
  return [titleCaseWord(type), litres, titleCaseWord(location_hint ?? '')].filter(Boolean).join(' ');
}

function filled(hints: ExpenseDocumentHints): ExpenseDocumentHints {
  return Object.fromEntries(Object.entries(hints).filter(([, value]) => value !== undefined && value !== ''));
}

const NO_PLACE = /^(?:\d+|diesel|petrol|fuel|mafuta|form|fomu|invoice|ankara|scan|img)$/i;

/** "T123ABC 500L tunduma.pdf" tells a lot; "form.pdf" names no place. */
export function parseExpenseHintsFromFilename(name: string): ExpenseDocumentHints {
  const base = name
    .trim()
    .replace(/\.[^.]*$/, '')
    .replaceAll('_', ' ');
  const rest = base
    .replace(/\b[a-z]\s*\d{2,4}\s*[a-z]{2,4}\b/i, ' ')
    .replace(/\d+(?:\.\d+)?\s*(?:lts?|lit(?:re|er)s?|lita|ltr|l)\b/i, ' ');
  const fuel = /\bdiesel\b/i.test(base) ? 'diesel' : /\bpetrol\b/i.test(base) ? 'petrol' : undefined;
  const place = rest.split(/[\s_-]+/).find((word) => word.length >= 3 && !NO_PLACE.test(word));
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
  const product =
    labelled ??
    lines.find((line) => PRODUCT.test(line)) ??
    lines.map((line) => PRODUCT_ANYWHERE.exec(line)?.[0]).find(Boolean);
  return (
    product &&
    withoutLitres(product)
      .replace(/[\s;]+/g, ' ')
      .trim()
  );
}

/** Papers have the day first, but for those that can't be read so. */
function dateIn(lines: readonly string[]): string | undefined {
  const labelled = lines.map((line) => extractDate(DATE_LABEL.exec(line)?.[1] ?? '')).find(Boolean);
  const written = () =>
    lines.map((line) => readDay(line.match(DAY_IN_LINE)?.[0])).find((day) => day && isCalendarDay(day));
  return labelled ?? extractDate(lines.join('\n')) ?? written() ?? undefined;
}

/** Is that what a litre of fuel costs? */
export function isLitrePrice(price: number, currency: Currency = 'TZS'): boolean {
  return currency === 'TZS' ? isPrice(price) : price < MOST_DOLLARS_A_LITRE;
}

function isPrice(figure: number): boolean {
  return figure >= SHILLINGS_A_LITRE.least && figure <= SHILLINGS_A_LITRE.most;
}

/** The first row whose price and litres make its total. */
function rowIn(lines: readonly string[]): Amounts {
  const flat = lines.join(' ').replace(/\s+/g, ' ');
  for (const [, ...cells] of flat.matchAll(ROW)) {
    const [first = 0, second = 0, total = 0] = cells.map((cell) => Number(cell.replaceAll(',', '')));
    const product = first * second;
    if (Math.min(first, second) <= 1 || Math.abs(product - total) > product * TOLERANCE) continue;
    const areLitresFirst = isPrice(first) === isPrice(second) ? LITRES_FIRST.test(flat) : isPrice(second);
    const [price, litres] = areLitresFirst ? [second, first] : [first, second];
    return { unit_price: price, quantity: Math.round(litres), total_amount: Math.round(total) };
  }
  return {};
}

const MONEY = /(?<![\d.,/-])(?:\d{1,3}(?:,\d{3})+(?:\.\d{1,2})?|\d+(?:\.\d{1,2})?)(?![\d/-]|[.,]\d)/g;
const MOST_LITRES = 5000;

/** Wherever they stand: the only litres, price and total of a paper that make each other to the shilling. */
function provenIn(lines: readonly string[]): Amounts {
  const words = lines.map((line) => line.replace(DAY_IN_LINE, ' ; '));
  const figures = [...new Set(words.flatMap((line) => line.match(MONEY) ?? []))].map((each) =>
    Number(each.replaceAll(',', '')),
  );
  const named = lines.map(extractLitersFromText).find(Boolean);
  const found = figures.filter(isPrice).flatMap((price) =>
    figures.flatMap((litres) => {
      const total = figures.find((each) => Math.abs(each - price * litres) <= 1);
      const isNamed = named === undefined || named === Math.round(litres);
      const isCount = isNamed && litres > 1 && litres <= MOST_LITRES && litres !== price;
      return isCount && total !== undefined
        ? { unit_price: price, quantity: Math.round(litres), total_amount: total }
        : [];
    }),
  );
  const [only, another] = found;
  return only && !another ? only : {};
}

function amountsIn(lines: readonly string[]): Amounts {
  const inRow = rowIn(lines);
  const row = inRow.total_amount === undefined ? provenIn(lines) : inRow;
  const totals = lines.flatMap((line) => extractTotal(line) ?? []);
  const quantity = row.quantity ?? lines.map(extractLitersFromText).find(Boolean);
  const price = row.unit_price ?? lines.map(extractUnitPrice).find(Boolean);
  // What was paid stands at the end, with VAT and all.
  const total = Math.max(0, row.total_amount ?? 0, ...totals) || undefined;
  const vat = Math.max(0, ...lines.filter((line) => VAT.test(line)).map(pickLargestAmountFromLine));
  const net = (quantity ?? 0) * (price ?? 0);
  const isWithVat = total !== undefined && vat > 0 && net > 0 && Math.abs(net + vat - total) <= total * 0.01;
  // Without its own price, what a litre cost is worked out from the total.
  return { quantity, unit_price: isWithVat ? undefined : price, total_amount: total };
}

/** Beside amounts in another currency, only those that are named as shillings or dollars. */
function amountsBeside(lines: readonly string[]): Amounts {
  const ours = lines.filter((line) => detectCurrency(line) && !detectOtherCurrency(line));
  const { unit_price = 0, total_amount } = amountsIn(ours);
  // "Equivalent TZS 840,000 (rate 120)": the rate is that of the kwacha.
  const price = unit_price >= SHILLINGS_A_LITRE.least ? unit_price : undefined;
  const stated = Math.max(0, ...ours.map(pickLargestAmountFromLine)) || undefined;
  return {
    quantity: amountsIn(lines).quantity,
    unit_price: price,
    total_amount: total_amount ?? (price === undefined ? stated : undefined),
  };
}

function agree({ quantity = 0, unit_price = 0, total_amount = 0 }: Amounts): boolean {
  return Math.abs(quantity * unit_price - total_amount) <= quantity * unit_price * 0.01;
}

/** A form in dollars often shows its shillings, too: they are no dollars. */
function amountsInDollars(text: string, read: Amounts): Amounts {
  const { amount, amount_tzs_hint: shillings } = parseInvoiceHintsFromText(text);
  const dollars = amount && amount !== shillings ? Math.round(amount) : undefined;
  const { quantity, unit_price, total_amount } = read;
  const isPrice = unit_price !== undefined && unit_price <= MOST_DOLLARS_A_LITRE;
  if (quantity && isPrice) {
    return { quantity, unit_price, total_amount: agree(read) ? total_amount : Math.round(quantity * unit_price) };
  }
  return { quantity, total_amount: shillings ? dollars : (total_amount ?? dollars) };
}

/** The digits of "T 742 DZG" are no money. */
function withoutPlate(line: string, plate = ''): string {
  const letters = [...plate.replaceAll(' ', '')];
  return letters.length > 0 ? line.replace(new RegExp(letters.join(String.raw`\s*`), 'gi'), ' ; ') : line;
}

/** "Driver allowance TZS 150,000": what else a customer may give a truck on its way. */
function advanceIn(lines: readonly string[]): string | undefined {
  const isOther = (line: string) => !['fuel', 'border', null].includes(costKindIn(line));
  const line = lines.some((each) => costKindIn(each) === 'fuel')
    ? undefined
    : lines.find((each) => /\d/.test(each) && isOther(each));
  return (
    line
      ?.replace(/^[\s;]+/, '')
      .replace(/\b(?:tzs|tshs?|usd)\b.*|[\d:].*/i, '')
      .trim()
      .toLowerCase() || undefined
  );
}

/** What stands in the text alone; whoever knows the file's name holds it against that. */
export function parseExpenseDocumentHints(text: string): ExpenseDocumentHints {
  const lines = text.split(/\r?\n/).flatMap((line) => line.trim() || []);
  if (lines.length === 0) return {};
  const other = detectOtherCurrency(text);
  const read = other ? amountsBeside(lines) : amountsIn(lines);
  const isDollars = detectCurrency(text) === 'usd' && (read.unit_price ?? 0) <= MOST_DOLLARS_A_LITRE;
  const currency = isDollars ? 'usd' : detectCurrency(text) && 'tzs';
  const found = completeAmounts(isDollars ? amountsInDollars(text, read) : read);
  const plate = extractPlate(text);
  const paid =
    extractPlainAmount(lines.map((line) => moneyPartOf(withoutPlate(withoutLitres(line), plate)))) || undefined;
  const isPrice = paid !== undefined && paid < (found.quantity ?? 0) * LEAST_SHILLINGS_A_LITRE;
  const isOther = other !== undefined && found.unit_price === undefined && found.total_amount === undefined;
  const hasAmount = isOther || found.unit_price !== undefined || found.total_amount !== undefined;
  const advance = found.quantity === undefined ? advanceIn(lines.map((line) => withoutPlate(line, plate))) : undefined;
  const amount = advance && (found.total_amount ?? paid);
  const product = productIn(lines);
  const { expenseType, location } = product ? splitFuelProductLabel(product) : {};
  const isFuel = found.quantity !== undefined;
  const hints = {
    truck_plate: plate,
    customer_name: extractCustomerName(lines),
    expense_date: dateIn(lines),
    ...(hasAmount || isDollars
      ? found
      : completeAmounts({ ...found, [isPrice ? 'unit_price' : 'total_amount']: paid })),
    ...(amount && { quantity: 1, unit_price: amount, total_amount: amount }),
    expense_type_hint:
      advance ?? expenseType?.toLowerCase() ?? (isFuel ? (/\bdiesel\b/i.test(text) ? 'diesel' : 'fuel') : undefined),
    location_hint: location?.toLowerCase(),
    currency: isOther ? undefined : currency,
    other_currency: isOther ? other : undefined,
  } as const;
  return filled({ ...hints, description: describe(hints) });
}

/** The first hints win wherever they say something. */
export function mergeHints(first: ExpenseDocumentHints, second: ExpenseDocumentHints): ExpenseDocumentHints {
  const merged = { ...filled(second), ...filled(first) };
  const own = isFuelLabel(merged.expense_type_hint ?? 'fuel') ? undefined : merged.description;
  return { ...merged, description: own ?? describe(merged) };
}

export function hasAmounts({ unit_price = 0, total_amount = 0 }: ExpenseDocumentHints): boolean {
  return unit_price > 0 || total_amount > 0;
}

export function formatExpenseDocumentHintsForDisplay(hints: ExpenseDocumentHints): readonly string[] {
  const money = hints.currency === 'usd' ? 'USD' : 'TZS';
  const line = (label: string, value: string | undefined) => (value ? [`${label}: ${value}`] : []);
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
