import type { Currency } from '@/core/money/namedCurrency';
import { wrapped } from '@/core/text/wrapped';
import { businessDay } from '@/core/time/businessTime';
import { addCalendarDays } from '@/core/time/calendarDays';

import { costKindIn } from '../expenses/costKind';
import { printedFigure } from '../statements/printedFigure';
import { plateNamedIn } from '../trucks/plates';
import { SAYS_RETURNED } from './expenseFileRow';
import { amountColumns, findColumnSum } from './figureColumns';
import { tellOutcomes } from './lineStatus';
import {
  type Cell,
  cellAmount,
  cellQuantity,
  cellText,
  currencyIn,
  headingWords,
  isNothing,
  normalizeHeader,
  saysSum,
} from './sheetCells';
import { dayOfYearHeaded, dayReader, readDay } from './sheetDays';
import { columnOfAmounts, provenInstead, totalledColumns } from './totalledColumns';
import type { SheetCell, SheetGrid } from './workbookRows';

type Row = readonly SheetCell[];
export type Column =
  | 'date'
  | 'description'
  | 'type'
  | 'qty'
  | 'unitPrice'
  | 'total'
  /** In another currency, beside an amount in shillings or in its place. */
  | 'foreign'
  | 'vat'
  | 'discount'
  /** The number of the receipt, invoice or delivery note. */
  | 'document'
  | 'currency'
  | 'route'
  | 'truck'
  | 'status'
  | 'supplier';
export type Columns = Readonly<Partial<Record<Column, number>>>;
type Headings = readonly (readonly [Column, RegExp])[];

const MONEY = String.raw`\b(?:total|jumla|amount|amt|gharama|cost|kiasi|thamani|pesa|fedha|value|equivalent|charge[sd]?|montant|prix|cout)\b`;
/** What was planned, or is still owed, counts where no other column tells the cost. */
const NOT_YET = String.raw`\b(?:outstanding|unpaid|remaining|due|owed|baki|deni|budget\w*|planned|estimated?|bajeti)\b`;
const LITRES = /\b(?:lita|li?t(?:e?rs?|res?|s)?|l)\b/;

/** The first that fits a heading says what its column holds; of two such columns the later one counts. */
const HEADINGS: Headings = [
  ['date', /^(?:date|tarehe|tar|trh|dt)$|expense date/],
  ['description', /^(?:maelezo|details|narration|particulars)$|description/],
  [
    'type',
    /^(?:type|type name|aina|category)$|expense type|^(?:type|kind|aina) (?:of|ya) (?:expenses?|costs?|gharama|matumizi)$/,
  ],
  ['qty', /^(?:qty|quantity|item number|idadi|units|lit(?:ers?|res?|r))$/],
  ['unitPrice', /^(?:unit price|price|bei|item price|rate)$/],
  ['total', /^(?:total|amount|jumla|total amount)$/],
  // Of what was claimed, this is paid.
  ['total', /^(?:approved(?: amount)?|amount approved)$/],
  // Beside what was paid of it, and what is due.
  ['total', /^(?:amount )?(?:invoiced|billed)(?: amount)?$/],
  ['route', /^(?:dest|destination)$|route|\bfrom\b.*\bto\b|\bkutoka\b.*\b(?:kwenda|hadi)\b/],
  ['truck', /^(?:truck|truck no|registration|lori|plate)$/],
  // "Completed" is how a payment went, and says nothing of the books.
  ['status', /^(?!.*\b(?:transaction|trans|txn|payment|malipo)\b).*status/],
  ['supplier', /^(?:supplier|supplier name|transporter|msambazaji|wasambazaji|vendor)$/],
  ['description', /^(?:memo|libelle|designation)$/],
  ['truck', /^(?:camion|vehicule|immatriculation)$/],
  ['truck', /^(?:truck number|registration number|reg no)$|truck number/],
  ['currency', /^(?:currency|ccy|curr|sarafu)$/],
  [
    'document',
    new RegExp(wrapped`
      ^(?:your |our )?(?:
        invoice|inv|lpo|receipt|voucher|vocha|hati|kuponi|coupon|pv|delivery note|dn|docket|ticket|slip|chit|grn|
        document|doc|order|ref|reference|bill
      )(?: (?:no|number|num|ref))?$|^(?:namba ya )?(?:risiti|stakabadhi|ankara)$
    `),
  ],
];

/** What offices write, too. It counts where no column has the usual heading; the first one does. */
const ALSO: Headings = [
  ['vat', /^(?!.*\b(?:incl|excl|no|number|reg)).*\b(?:vat|tax|kodi)\b/],
  ['discount', /\b(?:disc(?:t|ount)?|rebate|remise|punguzo)\b/],
  ['date', /\b(?:date|tarehe|siku)\b(?! of birth)|^(?:day|lini|when)$/],
  ['truck', /\b(?:trucks?|trk|lori|lorry|magari|gari|vehicle|plate|horse)\b(?!.*\b(?:type|name|aina)\b)|^reg\b/],
  ['unitPrice', /\b(?:price|bei|rate|unit cost|kiwango)\b|\b(?:per|kwa) li?t/],
  // Beside what was asked for, this is what the truck got.
  [
    'qty',
    new RegExp(
      String.raw`^(?=.*(?:${LITRES.source})).*\b(?:(?:ku|ili|zili)?(?:yo|zo)?jaz\w+|filled|issued|dispensed|delivered|pumped)\b`,
    ),
  ],
  ['qty', new RegExp(String.raw`\b(?:qty|quantity|idadi)\b|${LITRES.source}`)],
  ['total', new RegExp(`^(?!.*${NOT_YET}).*${MONEY}|^(?:debit|dr|gross)$`)],
  ['total', new RegExp(MONEY)],
  [
    'total',
    /^(?:(?:cash|money|pesa|amount) )?(?:out|spent|used|paid out|expenditure|iliyotoka|imetoka|toka|iliyotumika|imetumika)$/,
  ],
  ['total', /^(?:paid|unpaid|overpaid|how much|(?:shilingi|sh|pesa) ngapi|kiasi gani)$/],
  ['route', /\b(?:trip|safari)\b(?!.*\b(?:date|day|days|cost|amount|expenses?|tarehe)\b)/],
  ['type', /^(?:product|bidhaa)$/],
  [
    'description',
    /^(?:items?|vitu|kitu|nini|what|kazi|purpose|reasons?|sababu|remarks|notes?|comments?|matumizi|expenses?)$/,
  ],
  [
    'supplier',
    new RegExp(wrapped`
      \b(?:supplier|vendor|msambazaji|paid (?:to|through)|payee|mlipwaji|aliyelipwa)\b|^(?:kwa )?nani$|^agents?$|
      ^(?:(?:garage|gereji|fundi|station|kituo|sheli|shop|duka)(?: |$))+$
    `),
  ],
];
/** What somebody got for the way. */
const IS_INCOME =
  /^(?:(?:cash|money|pesa|amount) )?(?:in|received|given|receipts?|iliyoingia|imeingia|ingia|aliyopewa)$/;
/** They stand beside the amount: a tax, what was paid of it, what is left, or what the insured truck is worth. */
const NO_AMOUNT = new RegExp(wrapped`
  \b(?:balance|salio|disc(?:t|ount)?|credit|amount paid|paid amount|imelipwa)\b|\bexcl|
  ^(?!.*\bincl).*\b(?:vat|tax|kodi)\b|
  \binsured\b|\b(?:vehicle|truck|market) value\b|\bthamani ya (?:ma)?(?:gari|lori)\b
`);
/** How a cost was paid, and no cost of its own. */
const IS_SETTLED = /\b(?:paid|unpaid|due|outstanding|cash|bank|net|gross)\b/;
const LONGEST_HEADING = 40;
/** "TZS/litre", "USD per L", "@USD" */
const OF_ONE = new RegExp(String.raw`^@|(?:/|\b(?:per|kwa)\b)\s*${LITRES.source}`, 'i');

interface Heading {
  readonly at: number;
  readonly words: string;
  readonly currency: Currency | null;
}

/** One that only names a currency heads an amount. */
function headingAt(cell: Cell, at: number): Heading {
  // "VAT 18%"
  const text = cellText(cell).replace(/\d+ ?%/, '');
  const currency = currencyIn(text);
  const words = currency && OF_ONE.test(text) ? 'price' : headingWords(cell);
  // "T1 no"
  const hasFigure = /(?<!\b[a-z])\d/i.test(text) && !dayOfYearHeaded(cell);
  const isHeading = text.length <= LONGEST_HEADING && !hasFigure && typeof cell !== 'number';
  return { at, words: isHeading ? words || (currency ? 'amount' : '') : '', currency };
}

function kindOf({ words, currency }: Heading, headings: Headings): Column | undefined {
  const column = words ? headings.find(([, known]) => known.test(words))?.[0] : undefined;
  if (column !== 'total') return column;
  if (NO_AMOUNT.test(words) || IS_INCOME.test(words)) return undefined;
  return (currency ?? 'TZS') === 'TZS' ? 'total' : 'foreign';
}

/** Beside the table, behind an empty column, another one may stand: it begins where a heading returns. */
function ownHeadings(row: Row): readonly Heading[] {
  const headings = row.map(headingAt);
  const kinds = headings.map((heading) => kindOf(heading, HEADINGS) ?? kindOf(heading, ALSO));
  const end = headings.findIndex((_, at) => {
    const isBehindGap = at > 1 && cellText(row[at - 1]) === '' && kinds[at] !== undefined;
    return isBehindGap && kinds.slice(0, at).includes(kinds[at]);
  });
  return end < 0 ? headings : headings.slice(0, end);
}

/** How many cells of a row belong to its table: all of them, where no other one stands beside it. */
export function ownWidth(headings: Row): number {
  const { length } = ownHeadings(headings);
  return length < headings.length ? length : Number.POSITIVE_INFINITY;
}

export function detectColumns(row: Row): Columns {
  const headings = ownHeadings(row);
  const columns: Partial<Record<Column, number>> = {};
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

/** The columns of a table: where no heading names the amount or the cost, what stands below the headings tells. */
export function columnsOfTable(row: Row, below: SheetGrid): Columns {
  const headings = row.map((heading, at) => (tellOutcomes(below.map((cells) => cells[at])) ? 'status' : heading));
  const detect = (row: Row) =>
    withTypes(
      withCodes(
        withTrucks(
          withCurrencies(
            withDays(withoutCountOfDays(withoutCosts(detectColumns(row), below), below), row, below),
            below,
          ),
          row,
          below,
        ),
        row,
        below,
      ),
      headings,
      below,
    );
  const named = withFactors(detect(withoutWordsAsMoney(headings, below)), headings, below);
  const total = amountsBelow(named, headings, below);
  if (total === undefined) return withDescription(named, headings, below);
  // "Expenses" may head what was spent, or what it was.
  const { foreign, ...beside } = detect(headings.map((cell, at) => (at === total ? '' : cell)));
  return withDescription({ ...beside, total }, headings, below);
}

/** The column of amounts, where no heading tells it, or the file's own total proves another one. */
function amountsBelow(named: Columns, headings: Row, below: SheetGrid): number | undefined {
  const { description, type, document, ...others } = named;
  // "Invoice" may head the number of each, or what it is for: then "Credit" may stand beside it.
  const isNumber =
    document !== undefined &&
    totalledColumns([document], below).length === 0 &&
    otherSide(document, headings, below) === undefined;
  const taken = [...Object.values(others), ...(isNumber ? [document] : [])];
  const amounts = amountColumns(headings, below);
  // What litres are added to is a meter.
  const sum = named.qty === undefined ? null : findColumnSum(amounts, below);
  const meters = sum?.parts.includes(named.qty ?? -1) ? [sum.whole, ...sum.parts] : [];
  const left = amounts.filter((at) => !taken.includes(at) && !meters.includes(at));
  const isAmount = (words: string) => !NO_AMOUNT.test(words) && !IS_INCOME.test(words);
  const costs = left.filter((at) => isAmount(headingWords(headings[at])));
  const headed = [named.total, named.foreign].filter((at) => at !== undefined);
  const isPriced = named.unitPrice !== undefined && named.qty !== undefined;
  if (isPriced) return undefined;
  if (headed.length > 0) return provenInstead(headed, costs, headings, below, headsAmounts);
  return columnOfAmounts(costs.length > 0 ? costs : left, below);
}

function headsAmounts(heading: Cell): boolean {
  const { total, foreign } = detectColumns([cellText(heading)]);
  return total !== undefined || foreign !== undefined;
}

const isFee = (heading: Cell) => /\b(?:fees?|ada|malipo)\b/.test(headingWords(heading));

/** "Gharama" may head what it was, beside "Kiasi": an amount has figures below it. */
function withoutWordsAsMoney(headings: Row, below: SheetGrid): Row {
  const hasFigures = (at: number) => below.some((row) => (printedFigure(row[at])?.size ?? 0) > 0);
  const headsMoney = headings.map(
    (cell, at) => (kindOf(headingAt(cell, at), HEADINGS) ?? kindOf(headingAt(cell, at), ALSO)) === 'total',
  );
  // Under "Paid" may stand "Yes".
  const isOther = headings.some((_, at) => hasFigures(at) && (headsMoney[at] || isFee(headings[at])));
  return headings.map((cell, at) => (isOther && headsMoney[at] && !hasFigures(at) ? '' : cell));
}

/** "Siku" may head the days of a trip: 3, 2. */
function withoutCountOfDays({ date, ...columns }: Columns, below: SheetGrid): Columns {
  const counted = below.filter((row) => cellAmount(row[date ?? -1]) > 1);
  const isCount = (row: Row) => {
    const [days, figures] = [cellAmount(row[date ?? -1]), row.map((cell) => cellAmount(cell))];
    return (
      days < 100 && figures.some((rate) => rate > 99 && figures.some((total) => Math.abs(days * rate - total) < 1))
    );
  };
  // A sum below them has no rate.
  const areCounts = counted.length > 0 && counted.filter(isCount).length * 2 >= counted.length;
  return areCounts || date === undefined ? columns : { ...columns, date };
}

const MOST_DAYS_OFF = 366;

/** As a workbook stores a day of about now: no other column holds nothing but such figures. */
function isStoredDay(cell: Cell): boolean {
  const day = typeof cell === 'number' && Number.isInteger(cell) ? (readDay(cell) ?? '') : '';
  const today = businessDay();
  return day >= addCalendarDays(today, -MOST_DAYS_OFF) && day <= addCalendarDays(today, MOST_DAYS_OFF);
}

/** Under whichever heading, what holds nothing but days tells them. */
function withDays(columns: Columns, headings: Row, below: SheetGrid): Columns {
  if (columns.date !== undefined) return columns;
  // Sums and signatures have no day.
  const lines = below.filter((row) => !row.some(saysSum) && row.filter((cell) => cellText(cell)).length > 1);
  const date = headings.findIndex((heading, at) => {
    const cells = lines.map((row) => row[at]).filter((cell) => cellText(cell));
    const readDay = dayReader(cells);
    const areStored = cells.length > 1 && cells.every(isStoredDay);
    // "1", "2", "3" number the lines.
    const mayBeDay = (cell: Cell) => areStored || (printedFigure(cell) === null && !/^\d{1,2}$/.test(cellText(cell)));
    const days = cells.map((cell) => (mayBeDay(cell) ? readDay(cell) : null));
    // Until then something is valid: nobody has paid on that day.
    const areDays = !days.includes(null) && days.some((day) => day !== null && day <= businessDay());
    return cellText(heading) !== '' && areDays && !Object.values(columns).includes(at);
  });
  return date < 0 ? columns : { ...columns, date };
}

/** Nor does it take a heading for what holds nothing but currencies. */
function withCurrencies(columns: Columns, below: SheetGrid): Columns {
  if (columns.currency !== undefined) return columns;
  const width = Math.max(0, ...below.map((row) => row.length));
  const currency = Array.from({ length: width }, (_, at) => at).find((at) => {
    const cells = below.flatMap((row) => cellText(row[at]) || []);
    return cells.length > 0 && cells.every((cell) => currencyIn(cell) !== null && headingWords(cell) === '');
  });
  return currency === undefined ? columns : { ...columns, currency };
}

/** Under "Garage" may stand its name, or what it cost. */
function withoutCosts({ supplier, ...columns }: Columns, below: SheetGrid): Columns {
  const isNamed = supplier !== undefined && below.some((row) => /[a-z]{3}/i.test(cellText(row[supplier])));
  return isNamed ? { ...columns, supplier } : columns;
}

const TRIED_ROWS = 60;
const LEAST_PRODUCT = 100;

/** "Nights", "Ngapi", "@": two figures that make a third one are how many there were and what one cost, and that is the total. */
function withFactors(columns: Columns, headings: Row, below: SheetGrid): Columns {
  const { qty, unitPrice, total, ...others } = columns;
  const lines = below
    .filter((row) => !row.some(saysSum))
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
    // One line may do so by chance.
    const isHeaded = whole === total && [one, other].includes(unitPrice ?? -1);
    const isTelling = proven.some((line) => line[one] !== 1 && line[other] !== 1);
    return proven.length * 10 > full.length * 6 && (isHeaded || (isTelling && proven.length > 1));
  };
  if (qty !== undefined && unitPrice !== undefined && total !== undefined && makes(qty, unitPrice, total))
    return columns;
  // What only makes another amount is no total.
  const isWhole = (at: number, factors: readonly number[]) =>
    total === undefined || at === total || factors.includes(total);
  const wholes = columns.foreign === undefined ? figures : [...figures, columns.foreign];
  const products = figures.flatMap((one, place) =>
    figures
      .slice(place + 1)
      .flatMap((other) =>
        wholes.flatMap((whole) =>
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
  // "Cur, Amount, Rate, TZS": money that was changed is no count of things.
  const isChanged =
    others.currency !== undefined && found.factors.some((at) => /\bamount\b/.test(headingWords(headings[at])));
  if (isChanged) return { ...others, total: found.whole };
  const sum = found.whole === columns.foreign ? {} : { total: found.whole };
  return { ...others, qty: count, unitPrice: price, ...sum };
}

/** "T 816 DQV", "DQV", "945 DUC" */
const PLATE_PART = /^(?:T ?)?(?:\d{3} ?)?[A-Z]{3}(?: ?\d{3})?$/;
const NO_PLATE_PART = /^(?:TZS|USD|TSH|AGO|PMS|DAR|OIL|FEE)$/;

/** Whatever its heading says, a column of plates, or of parts of them, tells the trucks. */
function withTrucks(columns: Columns, headings: Row, below: SheetGrid): Columns {
  if (columns.truck !== undefined) return columns;
  const truck = headings.findIndex((heading, at) => {
    const cells = below.map((row) => cellText(row[at])).filter(Boolean);
    const plates = cells.filter((cell) => PLATE_PART.test(cell) && !NO_PLATE_PART.test(cell));
    return cellText(heading) !== '' && plates.length > 1 && plates.length * 2 > cells.length;
  });
  return truck < 0 || Object.values(columns).includes(truck) ? columns : { ...columns, truck };
}

/** "A-552", "CL-2", "F-2201" */
const CODE = /^[A-Z]{1,5}[-/ ]?\d{1,8}(?:[-/]\d+)*$/i;

/** "1183" beside "R-208" and "CN-17" */
const CODE_OR_NUMBER = /^(?:[A-Z]{1,5}[-/ ]?)?\d{2,8}$/i;

/** Under "Coupon", "Claim" or "Job": where each line has a code of its own, people name it by that. */
function withCodes(columns: Columns, headings: Row, below: SheetGrid): Columns {
  if (columns.document !== undefined) return columns;
  const taken = Object.values(columns);
  const document = headings.findIndex((heading, at) => {
    const cells = below.map((row) => cellText(row[at])).filter((text) => text && !saysSum(text));
    const isCode = (text: string) => CODE.test(text) && !plateNamedIn(text);
    const areNumbered = cells.some(isCode) && cells.every((text) => CODE_OR_NUMBER.test(text) && !plateNamedIn(text));
    const areCodes = cells.length > 1 && (cells.every(isCode) || areNumbered);
    // One may stand there twice.
    const areOwn = new Set(cells).size * 2 > cells.length;
    return cellText(heading) !== '' && areCodes && areOwn && !taken.includes(at);
  });
  return document < 0 ? columns : { ...columns, document };
}

const KIND_OF_PAPER =
  /^(?:inv(?:oice)?|bill|(?:credit|debit)(?: ?note)?|[cd]r?n|pmt|payment|rct|receipt|jnl|journal|ankara|risiti)\.?$/i;

/** "B2C", "Merchant": beside such a type of payment, another column says what was paid for. */
function withReasons(columns: Columns, headings: Row, below: SheetGrid, typed: readonly string[]): Columns {
  if (columns.type === undefined || columns.description !== undefined || typed.some(costKindIn)) return columns;
  const [reasons] = headings
    .map((heading, at) => ({
      at: cellText(heading) && !Object.values(columns).includes(at) ? at : -1,
      told: below.filter((row) => costKindIn(cellText(row[at])) !== null).length,
    }))
    .filter(({ at, told }) => at >= 0 && told > 0)
    .toSorted((one, other) => other.told - one.told);
  return reasons ? { ...columns, description: reasons.at } : columns;
}

/** Under "Nini" or "For": the first column in which each line has a kind of cost. "Type" may head those of papers. */
function withTypes(headed: Columns, headings: Row, below: SheetGrid): Columns {
  const typed = below.map((row) => cellText(row[headed.type ?? -1])).filter((text) => text && !saysSum(text));
  const areOfPapers = typed.length > 0 && typed.every((text) => KIND_OF_PAPER.test(text));
  const columns: Columns = areOfPapers ? { ...headed, type: undefined } : withReasons(headed, headings, below, typed);
  if (columns.type !== undefined || columns.description !== undefined) return columns;
  const type = headings.findIndex((heading, at) => {
    const cells = below.map((row) => cellText(row[at])).filter((text) => text && !saysSum(text));
    const areKinds = cells.length > 2 && cells.every((text) => costKindIn(text) !== null);
    return cellText(heading) !== '' && areKinds && !Object.values(columns).includes(at);
  });
  return type < 0 ? columns : { ...columns, type };
}

const PERSON = /\b(?:driver|dereva|name|jina|by|signature|sahihi)\b|^(?:ali|ame)(?!\w*(?:cho|vyo)\w)/;

/** "T229DFC clutch kit" says more than its truck. */
const WHAT_FOR = /^(?:items?|vitu|kitu|matumizi|gharama|expenses?|expenditure|costs?|purpose|kazi|what)\b/;
const PLATE = /\bT ?\d{3} ?[A-Z]{3}\b/gi;

/** "Maelezo" may head a remark on one line, beside "Matumizi", which tells what each of them is. */
function withWordsOfAll(columns: Columns, headings: Row, below: SheetGrid): Columns {
  const { description, total, foreign } = columns;
  const lines = below.filter(
    (row) => [total, foreign].some((at) => cellAmount(row[at ?? -1]) > 0) && !row.some(saysSum),
  );
  const toldIn = (at: number) => lines.filter((row) => /\p{L}{3}/u.test(cellText(row[at]))).length;
  if (description === undefined || columns.type !== undefined || toldIn(description) * 2 > lines.length) return columns;
  const other = ownHeadings(headings).find(
    ({ at, words }) =>
      !Object.values(columns).includes(at) && WHAT_FOR.test(words) && toldIn(at) * 4 >= lines.length * 3,
  );
  return lines.length > 0 && other ? { ...columns, description: other.at } : columns;
}

/** Under any other heading, the longest texts say what each line is. */
function withDescription(columns: Columns, headings: Row, below: SheetGrid): Columns {
  const { description, type } = withWordsOfAll(columns, headings, below);
  if (description !== columns.description) return { ...columns, description };
  if (description !== undefined || type !== undefined || countsLitres(columns, headings)) return columns;
  // "Prepared by the duty agent" stands alone below them.
  const lines = below.filter((row) => row.filter((cell) => cellText(cell)).length > 1);
  const lettersIn = (at: number) =>
    lines.reduce(
      (sum, row) =>
        sum +
        (saysSum(row[at]) || isNothing(row[at])
          ? 0
          : cellText(row[at])
              .replace(PLATE, ' ')
              .replace(/[^a-z]/gi, '').length),
      0,
    );
  // "Cost" above words, beside an amount, is what it was for.
  const isCost = (words: string) => /^(?:costs?|gharama|expenditure)$/.test(words);
  const [longest] = ownHeadings(headings)
    .filter(({ at, words }) => words && !Object.values(columns).includes(at) && !PERSON.test(words))
    .map(({ at, words }) => ({ at, letters: lettersIn(at), isCost: isCost(words) }))
    .toSorted((a, b) => Number(b.isCost && b.letters > 0) - Number(a.isCost && a.letters > 0) || b.letters - a.letters);
  return longest && longest.letters > 0 ? { ...columns, description: longest.at } : columns;
}

/** "Clearance TZS", "Parking TZS", "Toll ZMW": kinds of cost beside each other, and no total of them. */
export function kindColumns({ total, qty, unitPrice }: Columns, headings: Row, below: SheetGrid): readonly number[] {
  const found = amountColumns(headings, below).flatMap((at) => {
    const kind = at === qty || at === unitPrice ? null : costKindIn(cellText(headings[at]));
    return kind ? { at, kind } : [];
  });
  // Litres and their price may stand beside "Diesel" and "Posho".
  const isPriced = total === undefined && qty !== undefined && unitPrice !== undefined;
  const areKinds =
    new Set(found.map(({ kind }) => kind)).size > 1 && (isPriced || found.some(({ at }) => at === total));
  return areKinds ? found.map(({ at }) => at) : [];
}

/** Beside it, parts are what one job cost, and "Wheel bearing" is what somebody has worked on. */
export const LABOUR = /\b(?:labou?r|ufundi|workmanship)\b/;

/** "Council levy (ZMW)", beside kinds of cost in shillings, is another one: their total doesn't count it. */
function costsInOtherMoney(columns: Columns, headings: Row, below: SheetGrid): readonly number[] {
  const taken = Object.values(columns);
  return amountColumns(headings, below).filter((at) => {
    const heading = headings[at];
    const words = headingWords(heading);
    const isCost = !saysSum(heading) && !NO_AMOUNT.test(words) && !IS_SETTLED.test(words);
    return isCost && !taken.includes(at) && (currencyIn(cellText(heading)) ?? 'TZS') !== 'TZS';
  });
}

/** "Fuel", "Toll", "Per diem", "Total": each truck has a line, and each kind of cost a column. */
export function costColumns(columns: Columns, headings: Row, below: SheetGrid): readonly number[] {
  const own = ownCostColumns(columns, headings, below);
  return own.length > 0 ? [...new Set([...own, ...costsInOtherMoney(columns, headings, below)])] : own;
}

function ownCostColumns(columns: Columns, headings: Row, below: SheetGrid): readonly number[] {
  if (headings.some((cell) => LABOUR.test(normalizeHeader(cell)))) return [];
  const kinds = kindColumns(columns, headings, below);
  if (kinds.length > 0) return kinds;
  if (columns.total === undefined) return [];
  const taken = Object.entries(columns).flatMap(([column, at]) => (column === 'total' ? [] : at));
  const free = amountColumns(headings, below).filter((at) => !taken.includes(at));
  const sum = findColumnSum(free, below);
  // Beside remarks, only what each column is headed by tells its kind.
  const isNamed = columns.description !== undefined || columns.type !== undefined;
  if (isNamed && !sum?.parts.every((at) => costKindIn(cellText(headings[at])) !== null)) return [];
  // "Disbursements" and "Agency fee" are what one cost is made of.
  const isKind = (at: number) => costKindIn(cellText(headings[at])) !== null || /\d/.test(cellText(headings[at]));
  if (!sum?.parts.some(isKind)) return [];
  const isCost = (at: number) =>
    !NO_AMOUNT.test(headingWords(headings[at])) && !IS_SETTLED.test(headingWords(headings[at]));
  return sum?.whole === columns.total && sum.parts.every(isCost) ? sum.parts : [];
}

/** Of a table without types, what is counted in litres is diesel. */
export function countsLitres({ qty }: Columns, headings: Row): boolean {
  return LITRES.test(normalizeHeader(headings[qty ?? -1]));
}

/** Amounts of several currencies may stand beside each other, each line with one of them. */
export function foreignColumns(
  row: Row,
  { total }: Columns = {},
): readonly { readonly at: number; readonly currency: Currency }[] {
  const headings = ownHeadings(row);
  const wordsOfTotal = headings.find(({ at }) => at === total)?.words;
  return headings.flatMap((heading) => {
    // "Fee USD" beside "Fee TZS"
    const isSameCost = heading.words === wordsOfTotal && (heading.currency ?? 'TZS') !== 'TZS';
    const isForeign = isSameCost || (kindOf(heading, HEADINGS) ?? kindOf(heading, ALSO)) === 'foreign';
    return isForeign && heading.currency ? { at: heading.at, currency: heading.currency } : [];
  });
}

/** Beside dollars, the rate is that of the dollar; and no price in dollars makes a total in shillings. */
function withoutExchangeRate(columns: Columns, headings: readonly Heading[]): Columns {
  const { unitPrice, total, foreign, qty, ...others } = columns;
  const isRate = foreign !== undefined && qty === undefined;
  const isInShillings = headings[total ?? -1]?.currency === 'TZS';
  const priceIn = headings[unitPrice ?? -1]?.currency ?? 'TZS';
  return isRate || (isInShillings && priceIn !== 'TZS') ? { ...others, total, foreign, qty } : columns;
}

const DEBIT = /^(?:debits?|dr)\b/;
const CREDIT = /^(?:credits?|cr|cn|marejesho)\b/;

/** "Credit" or "Returns" beside "Debit" or "Invoice", or "Debit" beside "Credit": a line has only one of them. */
function otherSide(total: number, headings: Row, below: SheetGrid): number | undefined {
  const [debit = -1, credit = -1] = [[DEBIT], [CREDIT, SAYS_RETURNED, IS_INCOME]].map((side) =>
    headings.findIndex((heading) => side.some((words) => words.test(normalizeHeader(heading)))),
  );
  const other = total === credit ? debit : credit;
  const isApart = (row: Row) => row.some(saysSum) || cellAmount(row[total]) === 0 || cellAmount(row[other]) === 0;
  return other >= 0 && below.every(isApart) ? other : undefined;
}

/** Beside what each truck has cost, what the supplier has received: its lines have neither truck nor cost. */
export function receivedColumn(
  { truck, total, foreign }: Columns,
  headings: Row,
  below: SheetGrid,
): number | undefined {
  if (total === undefined) return undefined;
  const credit = otherSide(total, headings, below);
  if (truck === undefined || credit !== undefined) return credit;
  const others = amountColumns(headings, below).filter((at) => at !== total && at !== foreign);
  return others.find((at) =>
    below.every(
      (row) =>
        cellAmount(row[at]) === 0 ||
        row.some(saysSum) ||
        (cellAmount(row[total]) === 0 && !plateNamedIn(cellText(row[truck]))),
    ),
  );
}
