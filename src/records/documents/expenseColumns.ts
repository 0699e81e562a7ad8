import type { Currency } from '@/core/money/currencyMentions';
import { businessDay } from '@/core/time/businessTime';
import { addCalendarDays } from '@/core/time/calendarDays';

import { readCostKind } from '../expenses/costKind';
import { readCellFigure } from '../statements/printedFigure';
import { readCellPlate } from '../trucks/plates';
import { findAmountColumns, findColumnSum, findLargestAmountColumn } from './figureColumns';
import {
  type Cell,
  cellAmount,
  cellQuantity,
  cellText,
  findOnlyCurrency,
  isEmptyCell,
  isTotalLabel,
  normalizeHeader,
  removeCurrencyFromHeading,
} from './sheetCells';
import { createDateReader, readCellDate } from './sheetDates';
import type { SheetCell, SheetGrid } from './workbookRows';

type Row = readonly SheetCell[];
export type ExpenseColumn =
  | 'date'
  | 'description'
  | 'type'
  | 'qty'
  | 'unitPrice'
  | 'total'
  /** An amount in another currency, beside the amount in shillings or instead of it. */
  | 'foreign'
  | 'vat'
  | 'discount'
  /** Number of the receipt, invoice or delivery note. */
  | 'document'
  | 'currency'
  | 'route'
  | 'truck'
  | 'status'
  | 'supplier';
export type ExpenseColumns = Readonly<Partial<Record<ExpenseColumn, number>>>;
type Headings = readonly (readonly [ExpenseColumn, RegExp])[];

const MONEY = String.raw`\b(?:total|jumla|amount|amt|gharama|cost|kiasi|thamani|pesa|fedha|value|equivalent|charge[sd]?|montant|prix|cout)\b`;
/** Planned or unpaid amounts. They count as the cost only if no other column has it. */
const NOT_YET = String.raw`\b(?:outstanding|unpaid|remaining|due|owed|baki|deni|budget\w*|planned|estimated?|bajeti)\b`;
const LITRES = /\b(?:lita|li?t(?:e?rs?|res?|s)?|l)\b/;

/** The first pattern that matches a heading counts. If two columns hold the same, the later one is used. */
const HEADINGS: Headings = [
  ['date', /^(?:date|tarehe|tar)$|expense date/],
  ['description', /^(?:maelezo|details|narration|particulars)$|description/],
  [
    'type',
    /^(?:type|type name|aina|category)$|expense type|^(?:type|kind|aina) (?:of|ya) (?:expenses?|costs?|gharama|matumizi)$/,
  ],
  ['qty', /^(?:qty|quantity|item number|idadi|units|lit(?:ers?|res?|r))$/],
  ['unitPrice', /^(?:unit price|price|bei|item price|rate)$/],
  ['total', /^(?:total|amount|jumla|total amount)$/],
  ['route', /^(?:dest|destination)$|route|\bfrom\b.*\bto\b|\bkutoka\b.*\b(?:kwenda|hadi)\b/],
  ['truck', /^(?:truck|truck no|registration|lori|plate)$/],
  // A payment status such as "Completed" doesn't say whether the cost is in the books.
  ['status', /^(?!.*\b(?:transaction|trans|txn|payment|malipo)\b).*status/],
  ['supplier', /^(?:supplier|supplier name|transporter|msambazaji|wasambazaji|vendor)$/],
  ['description', /^(?:memo|libelle|designation)$/],
  ['truck', /^(?:camion|vehicule|immatriculation)$/],
  ['truck', /^(?:truck number|registration number|reg no)$|truck number/],
  ['currency', /^(?:currency|ccy|curr|sarafu)$/],
  [
    'document',
    /^(?:invoice|inv|lpo|receipt|voucher|delivery note|dn|docket|ticket|slip|chit|grn|document|doc|order|ref|reference|bill)(?: (?:no|number|num|ref))?$|^(?:namba ya )?(?:risiti|stakabadhi|ankara)$/,
  ],
];

/** Less common headings, used only if no column has a usual one. The first such column counts. */
const ALSO: Headings = [
  ['vat', /^(?!.*\b(?:incl|excl|no|number|reg)).*\b(?:vat|tax|kodi)\b/],
  ['discount', /\b(?:discount|rebate|punguzo)\b/],
  ['date', /\b(?:date|tarehe|siku)\b(?! of birth)|^(?:day|lini|when)$/],
  ['truck', /\b(?:trucks?|trk|lori|lorry|magari|gari|vehicle|plate|horse)\b(?!.*\b(?:type|name|aina)\b)|^reg\b/],
  ['unitPrice', /\b(?:price|bei|rate|unit cost|kiwango)\b|\b(?:per|kwa) li?t/],
  ['qty', new RegExp(String.raw`\b(?:qty|quantity|idadi)\b|${LITRES.source}`)],
  ['total', new RegExp(`^(?!.*${NOT_YET}).*${MONEY}|^(?:debit|dr|gross)$`)],
  ['total', new RegExp(MONEY)],
  [
    'total',
    /^(?:(?:cash|money|pesa|amount) )?(?:out|spent|used|paid out|expenditure|iliyotoka|imetoka|toka|iliyotumika|imetumika)$/,
  ],
  ['total', /^(?:paid|unpaid|overpaid)$/],
  ['route', /\b(?:trip|safari)\b(?!.*\b(?:date|day|days|cost|amount|expenses?|tarehe)\b)/],
  ['type', /^(?:product|bidhaa)$/],
  ['description', /^(?:items?|vitu|kitu|nini|what|kazi|purpose|remarks|matumizi|expenses?)$/],
  [
    'supplier',
    /\b(?:supplier|vendor|msambazaji|paid (?:to|through)|payee|mlipwaji|aliyelipwa)\b|^(?:kwa )?nani$|^agents?$|^(?:(?:garage|gereji|fundi|station|kituo|sheli|shop|duka)(?: |$))+$/,
  ],
];
/** Money received, for example for a trip, isn't a cost. */
const IS_INCOME =
  /^(?:(?:cash|money|pesa|amount) )?(?:in|received|given|receipts?|iliyoingia|imeingia|ingia|aliyopewa)$/;
/** Figures beside the amount that aren't the cost: taxes, payments and balances. */
const NO_AMOUNT =
  /\b(?:balance|salio|discount|credit|amount paid|paid amount|imelipwa)\b|\bexcl|^(?!.*\bincl).*\b(?:vat|tax|kodi)\b/;
/** These columns say how a cost was paid. They aren't kinds of cost. */
const IS_SETTLED = /\b(?:paid|unpaid|due|outstanding|cash|bank|net|gross)\b/;
const LONGEST_HEADING = 40;

interface Heading {
  readonly at: number;
  readonly words: string;
  readonly currency: Currency | null;
}

/** Reads a heading. If it only names a currency, it counts as "amount". */
function headingAt(cell: Cell, at: number): Heading {
  const text = cellText(cell).replace(/\d+ ?%/, '');
  const currency = findOnlyCurrency(text);
  const words = removeCurrencyFromHeading(cell);
  // Headings contain no digits, except after a single letter as in "T1 no".
  const isHeading = text.length <= LONGEST_HEADING && !/(?<!\b[a-z])\d/i.test(text) && typeof cell !== 'number';
  return { at, words: isHeading ? words || (currency ? 'amount' : '') : '', currency };
}

function kindOf({ words, currency }: Heading, headings: Headings): ExpenseColumn | undefined {
  const column = words ? headings.find(([, known]) => known.test(words))?.[0] : undefined;
  if (column !== 'total') return column;
  if (NO_AMOUNT.test(words) || IS_INCOME.test(words)) return undefined;
  return (currency ?? 'TZS') === 'TZS' ? 'total' : 'foreign';
}

/** Another table may follow after an empty column. It begins where a heading is repeated. */
function ownHeadings(row: Row): readonly Heading[] {
  const headings = row.map(headingAt);
  const kinds = headings.map((heading) => kindOf(heading, HEADINGS) ?? kindOf(heading, ALSO));
  const end = headings.findIndex((_, at) => {
    const isBehindGap = at > 1 && cellText(row[at - 1]) === '' && kinds[at] !== undefined;
    return isBehindGap && kinds.slice(0, at).includes(kinds[at]);
  });
  return end < 0 ? headings : headings.slice(0, end);
}

/** The number of columns in the first table. Infinity if there is no other table beside it. */
export function countFirstTableColumns(headings: Row): number {
  const { length } = ownHeadings(headings);
  return length < headings.length ? length : Number.POSITIVE_INFINITY;
}

export function detectColumns(row: Row): ExpenseColumns {
  const headings = ownHeadings(row);
  const columns: Partial<Record<ExpenseColumn, number>> = {};
  const taken = new Set<number>();
  for (const heading of headings) {
    const column = kindOf(heading, HEADINGS);
    if (!column) continue;
    columns[column] = heading.at;
    taken.add(heading.at);
  }
  for (const rule of ALSO) {
    const found = headings.find((heading) => !taken.has(heading.at) && kindOf(heading, [rule]));
    const column = found && kindOf(found, [rule]);
    if (!column || columns[column] !== undefined) continue;
    columns[column] = found.at;
    taken.add(found.at);
  }
  return withoutExchangeRate(columns, headings);
}

/** Finds columns by their headings, or by the cells below if no heading names the amount. */
export function findTableColumns(headings: Row, below: SheetGrid): ExpenseColumns {
  const detect = (row: Row) =>
    withTypes(
      withTrucks(
        withCurrencies(withDays(withoutCountOfDays(withoutCosts(detectColumns(row), below), below), row, below), below),
        row,
        below,
      ),
      headings,
      below,
    );
  const named = withFactors(detect(withoutWordsAsMoney(headings, below)), headings, below);
  const isPriced = named.unitPrice !== undefined && named.qty !== undefined;
  if (named.total !== undefined || named.foreign !== undefined || isPriced)
    return withDescription(named, headings, below);
  const { description, type, ...others } = named;
  const taken = Object.values(others);
  const left = findAmountColumns(headings, below).filter((at) => !taken.includes(at));
  const isAmount = (words: string) => !NO_AMOUNT.test(words) && !IS_INCOME.test(words);
  const costs = left.filter((at) => isAmount(removeCurrencyFromHeading(headings[at])));
  const free = costs.length > 0 ? costs : left;
  const total = findColumnSum(free, below)?.whole ?? findLargestAmountColumn(free, below);
  if (total === undefined) return withDescription(named, headings, below);
  // "Expenses" may be the heading of amounts or descriptions. Here, it has the amounts.
  const beside = detect(headings.map((cell, at) => (at === total ? '' : cell)));
  return withDescription({ ...beside, total }, headings, below);
}

const isFee = (heading: Cell) => /\b(?:fees?|ada|malipo)\b/.test(removeCurrencyFromHeading(heading));

/** "Gharama" (cost) may be a description beside the amount "Kiasi". Then there are no figures below it. */
function withoutWordsAsMoney(headings: Row, below: SheetGrid): Row {
  // A single figure below a column of words may be a sum.
  const hasFigures = (at: number) => {
    const cells = below.flatMap((row) => (cellText(row[at]) ? row[at] : []));
    const figures = cells.filter((cell) => (readCellFigure(cell)?.size ?? 0) > 0);
    return figures.length > 0 && (figures.length > 1 || cells.length < 3);
  };
  const headsMoney = headings.map(
    (cell, at) => (kindOf(headingAt(cell, at), HEADINGS) ?? kindOf(headingAt(cell, at), ALSO)) === 'total',
  );
  // True if another column has the amounts. For example, "Paid" may only say "Yes".
  const isOther = headings.some((_, at) => hasFigures(at) && (headsMoney[at] || isFee(headings[at])));
  return headings.map((cell, at) => (isOther && headsMoney[at] && !hasFigures(at) ? '' : cell));
}

/** Removes a date column that counts days. "Siku" (days) can be the length of a trip. */
function withoutCountOfDays({ date, ...columns }: ExpenseColumns, below: SheetGrid): ExpenseColumns {
  const counted = below.filter((row) => cellAmount(row[date ?? -1]) > 1);
  const isCount = (row: Row) => {
    const [days, figures] = [cellAmount(row[date ?? -1]), row.map((cell) => cellAmount(cell))];
    return (
      days < 100 && figures.some((rate) => rate > 99 && figures.some((total) => Math.abs(days * rate - total) < 1))
    );
  };
  // Half of the lines are enough, because the sum below them has no rate.
  const areCounts = counted.length > 0 && counted.filter(isCount).length * 2 >= counted.length;
  return areCounts || date === undefined ? columns : { ...columns, date };
}

const MOST_DAYS_OFF = 366;

/** True for a number by which a workbook stores a date within a year of today. */
function isStoredDay(cell: Cell): boolean {
  const day = typeof cell === 'number' && Number.isInteger(cell) ? (readCellDate(cell) ?? '') : '';
  const today = businessDay();
  return day >= addCalendarDays(today, -MOST_DAYS_OFF) && day <= addCalendarDays(today, MOST_DAYS_OFF);
}

/** If no heading names the date, finds a column that contains only dates. */
function withDays(columns: ExpenseColumns, headings: Row, below: SheetGrid): ExpenseColumns {
  if (columns.date !== undefined) return columns;
  // Skips sums and signatures, which have no date.
  const lines = below.filter((row) => !row.some(isTotalLabel) && row.filter((cell) => cellText(cell)).length > 1);
  const date = headings.findIndex((heading, at) => {
    const cells = lines.map((row) => row[at]).filter((cell) => cellText(cell));
    const readDay = createDateReader(cells);
    const areStored = cells.length > 1 && cells.every(isStoredDay);
    // "1", "2" and "3" are line numbers, not dates.
    const mayBeDay = (cell: Cell) => areStored || (readCellFigure(cell) === null && !/^\d{1,2}$/.test(cellText(cell)));
    const days = cells.map((cell) => (mayBeDay(cell) ? readDay(cell) : null));
    // If all dates are in the future, they are expiry dates, not payment dates.
    const areDays = !days.includes(null) && days.some((day) => day !== null && day <= businessDay());
    return cellText(heading) !== '' && areDays && !Object.values(columns).includes(at);
  });
  return date < 0 ? columns : { ...columns, date };
}

/** Finds the currency column by its cells, when no heading names it. */
function withCurrencies(columns: ExpenseColumns, below: SheetGrid): ExpenseColumns {
  if (columns.currency !== undefined) return columns;
  const width = below.reduce((most, row) => Math.max(most, row.length), 0);
  const currency = Array.from({ length: width }, (_, at) => at).find((at) => {
    const cells = below.flatMap((row) => cellText(row[at]) || []);
    return (
      cells.length > 0 &&
      cells.every((cell) => findOnlyCurrency(cell) !== null && removeCurrencyFromHeading(cell) === '')
    );
  });
  return currency === undefined ? columns : { ...columns, currency };
}

/** A column "Garage" can have names or costs. Only with names is it the supplier column. */
function withoutCosts({ supplier, ...columns }: ExpenseColumns, below: SheetGrid): ExpenseColumns {
  const isNamed = supplier !== undefined && below.some((row) => /[a-z]{3}/i.test(cellText(row[supplier])));
  return isNamed ? { ...columns, supplier } : columns;
}

const TRIED_ROWS = 60;
const LEAST_PRODUCT = 100;

/** Headings such as "Nights" or "@" are unclear, so find the columns by their figures: quantity × price = total. */
function withFactors(columns: ExpenseColumns, headings: Row, below: SheetGrid): ExpenseColumns {
  const { qty, unitPrice, total, ...others } = columns;
  const lines = below
    .filter((row) => !row.some(isTotalLabel))
    .slice(0, TRIED_ROWS)
    .map((row) => headings.map((_, at) => cellQuantity(row[at])));
  const taken = Object.values(others);
  const figures = headings.flatMap((_, at) => (taken.includes(at) || !lines.some((line) => line[at]) ? [] : at));
  const makes = (one: number, other: number, whole: number) => {
    const full = lines.filter((line) => [one, other, whole].every((at) => (line[at] ?? 0) > 0));
    const proven = full.filter((line) => {
      const product = (line[one] ?? 0) * (line[other] ?? 0);
      return product >= LEAST_PRODUCT && Math.abs(product - (line[whole] ?? 0)) < 1;
    });
    // A single line may match by chance, unless the headings agree.
    const isHeaded = whole === total && [one, other].includes(unitPrice ?? -1);
    const isTelling = proven.some((line) => line[one] !== 1 && line[other] !== 1);
    return proven.length * 10 > full.length * 6 && (isHeaded || (isTelling && proven.length > 1));
  };
  if (qty !== undefined && unitPrice !== undefined && total !== undefined && makes(qty, unitPrice, total))
    return columns;
  // Another total only counts if the one with the heading is a factor of it.
  const isWhole = (at: number, factors: readonly number[]) =>
    total === undefined || at === total || factors.includes(total);
  const products = figures.flatMap((one, place) =>
    figures
      .slice(place + 1)
      .flatMap((other) =>
        figures.flatMap((whole) =>
          whole !== one && whole !== other && isWhole(whole, [one, other]) && makes(one, other, whole)
            ? [{ factors: [one, other], whole }]
            : [],
        ),
      ),
  );
  const found = products.find(({ whole }) => whole === total) ?? products[0];
  if (!found) return columns;
  const likeness = (at: number) => (at === unitPrice ? 1 : at === qty ? -1 : 0);
  const sumOf = (at: number) => lines.reduce((sum, line) => sum + (line[at] ?? 0), 0);
  const [price, count] = found.factors.toSorted((a, b) => likeness(b) - likeness(a) || sumOf(b) - sumOf(a));
  return { ...others, qty: count, unitPrice: price, total: found.whole };
}

/** A plate or part of one, such as "T 816 DQV", "DQV" or "945 DUC". */
const PLATE_PART = /^(?:T ?)?(?:\d{3} ?)?[A-Z]{3}(?: ?\d{3})?$/;
const NO_PLATE_PART = /^(?:TZS|USD|TSH|AGO|PMS|DAR|OIL|FEE)$/;

function withTrucks(columns: ExpenseColumns, headings: Row, below: SheetGrid): ExpenseColumns {
  if (columns.truck !== undefined) return columns;
  const truck = headings.findIndex((heading, at) => {
    const cells = below.map((row) => cellText(row[at])).filter(Boolean);
    const plates = cells.filter((cell) => PLATE_PART.test(cell) && !NO_PLATE_PART.test(cell));
    return cellText(heading) !== '' && plates.length > 1 && plates.length * 2 > cells.length;
  });
  return truck < 0 || Object.values(columns).includes(truck) ? columns : { ...columns, truck };
}

/** A column with a kind of cost in each line. Its heading may be "Nini" (what). */
function withTypes(columns: ExpenseColumns, headings: Row, below: SheetGrid): ExpenseColumns {
  if (columns.type !== undefined || columns.description !== undefined) return columns;
  const type = headings.findIndex((heading, at) => {
    const cells = below.map((row) => cellText(row[at])).filter((text) => text && !isTotalLabel(text));
    const areKinds = cells.length > 2 && cells.every((text) => readCostKind(text) !== null);
    return cellText(heading) !== '' && areKinds && !Object.values(columns).includes(at);
  });
  return type < 0 ? columns : { ...columns, type };
}

const PERSON = /\b(?:driver|dereva|name|jina|by|signature|sahihi)\b|^(?:ali|ame)/;

/** If no heading names the description, uses the column with the longest texts. */
function withDescription(columns: ExpenseColumns, headings: Row, below: SheetGrid): ExpenseColumns {
  const { description, type } = columns;
  if (description !== undefined || type !== undefined || isQuantityInLitres(columns, headings)) return columns;
  const lettersIn = (at: number) =>
    below.reduce(
      (sum, row) =>
        sum +
        (readCellPlate(cellText(row[at])) || isTotalLabel(row[at]) || isEmptyCell(row[at])
          ? 0
          : cellText(row[at]).replace(/[^a-z]/gi, '').length),
      0,
    );
  // "Cost" above words says what was bought, if another column has the amount.
  const isCost = (words: string) => /^(?:costs?|gharama|expenditure)$/.test(words);
  const [longest] = ownHeadings(headings)
    .filter(({ at, words }) => words && !Object.values(columns).includes(at) && !PERSON.test(words))
    .map(({ at, words }) => ({ at, letters: lettersIn(at), isCost: isCost(words) }))
    .toSorted((a, b) => Number(b.isCost && b.letters > 0) - Number(a.isCost && a.letters > 0) || b.letters - a.letters);
  return longest && longest.letters > 0 ? { ...columns, description: longest.at } : columns;
}

/** Columns for kinds of cost, such as "Clearance TZS" and "Parking TZS". Empty if another column has their total. */
export function findCostTypeColumns(
  { total, qty, unitPrice }: ExpenseColumns,
  headings: Row,
  below: SheetGrid,
): readonly number[] {
  const found = findAmountColumns(headings, below).flatMap((at) => {
    const kind = at === qty || at === unitPrice ? null : readCostKind(cellText(headings[at]));
    return kind ? { at, kind } : [];
  });
  // Columns such as "Diesel" and "Posho" (allowance) may stand beside litres and their price.
  const isPriced = total === undefined && qty !== undefined && unitPrice !== undefined;
  const areKinds =
    new Set(found.map(({ kind }) => kind)).size > 1 && (isPriced || found.some(({ at }) => at === total));
  return areKinds ? found.map(({ at }) => at) : [];
}

/** The columns are kinds of cost, and the lines are trucks: "Fuel", "Toll", "Per diem", "Total". */
export function findSeparateCostColumns(columns: ExpenseColumns, headings: Row, below: SheetGrid): readonly number[] {
  const kinds = findCostTypeColumns(columns, headings, below);
  if (kinds.length > 0) return kinds;
  if (columns.description !== undefined || columns.type !== undefined || columns.total === undefined) return [];
  const taken = Object.entries(columns).flatMap(([column, at]) => (column === 'total' ? [] : at));
  const free = findAmountColumns(headings, below).filter((at) => !taken.includes(at));
  const sum = findColumnSum(free, below);
  // "Disbursements" and "Agency fee" are parts of one cost, not separate costs.
  const isKind = (at: number) => readCostKind(cellText(headings[at])) !== null || /\d/.test(cellText(headings[at]));
  if (!sum?.parts.some(isKind)) return [];
  const isCost = (at: number) =>
    !NO_AMOUNT.test(removeCurrencyFromHeading(headings[at])) &&
    !IS_SETTLED.test(removeCurrencyFromHeading(headings[at]));
  return sum?.whole === columns.total && sum.parts.every(isCost) ? sum.parts : [];
}

/** True if the quantity is in litres. Without a type column, such lines are diesel. */
export function isQuantityInLitres({ qty }: ExpenseColumns, headings: Row): boolean {
  return LITRES.test(normalizeHeader(headings[qty ?? -1]));
}

/** Each currency may have a column, and each line uses one of them. */
export function findForeignCurrencyColumns(
  row: Row,
  { total }: ExpenseColumns = {},
): readonly { readonly at: number; readonly currency: Currency }[] {
  const headings = ownHeadings(row);
  const wordsOfTotal = headings.find(({ at }) => at === total)?.words;
  return headings.flatMap((heading) => {
    // The same cost in another currency, as in "Fee USD" beside "Fee TZS".
    const isSameCost = heading.words === wordsOfTotal && (heading.currency ?? 'TZS') !== 'TZS';
    const isForeign = isSameCost || (kindOf(heading, HEADINGS) ?? kindOf(heading, ALSO)) === 'foreign';
    return isForeign && heading.currency ? { at: heading.at, currency: heading.currency } : [];
  });
}

/** Removes exchange rates, and foreign prices if the total is in shillings. */
function withoutExchangeRate(columns: ExpenseColumns, headings: readonly Heading[]): ExpenseColumns {
  const { unitPrice, total, foreign, qty, ...others } = columns;
  const isRate = foreign !== undefined && qty === undefined;
  const isInShillings = headings[total ?? -1]?.currency === 'TZS';
  const priceIn = headings[unitPrice ?? -1]?.currency ?? 'TZS';
  return isRate || (isInShillings && priceIn !== 'TZS') ? { ...others, total, foreign, qty } : columns;
}

/** The column of payments to the supplier. Its lines have neither truck nor cost. */
export function findSupplierPaymentColumn(
  { truck, total, foreign }: ExpenseColumns,
  headings: Row,
  below: SheetGrid,
): number | undefined {
  if (truck === undefined || total === undefined) return undefined;
  const others = findAmountColumns(headings, below).filter((at) => at !== total && at !== foreign);
  return others.find((at) =>
    below.every(
      (row) =>
        cellAmount(row[at]) === 0 ||
        row.some(isTotalLabel) ||
        (cellAmount(row[total]) === 0 && !readCellPlate(cellText(row[truck]))),
    ),
  );
}
