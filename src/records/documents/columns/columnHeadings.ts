import type { Currency } from '@/core/money/namedCurrency';
import { wrapped } from '@/core/text/wrapped';
import { type Cell, cellText, currencyIn, headingWords, normalizeHeader } from '@/records/documents/sheets/sheetCells';
import { dayOfYearHeaded } from '@/records/documents/sheets/sheetDays';
import type { SheetCell } from '@/records/documents/sheets/workbookRows';

export type Row = readonly SheetCell[];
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
export const HEADINGS: Headings = [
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
export const ALSO: Headings = [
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
  [
    'total',
    /^(?:(?:cash|money|pesa|amount) )?(?:out|spent|used|paid out|expenditure|iliyotoka|imetoka|toka|iliyotumika|imetumika)$/,
  ],
  ['total', new RegExp(MONEY)],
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
export const IS_INCOME =
  /^(?:(?:cash|money|pesa|amount) )?(?:in|received|given|receipts?|advance|avance|float|imprest|iliyoingia|imeingia|ingia|a(?:me|li)(?:yo)?(?:pewa|chukua))$/;
/** They stand beside the amount: a tax, what was paid of it, what is left, or what the insured truck is worth. */
export const NO_AMOUNT = new RegExp(wrapped`
  \b(?:balance|salio|disc(?:t|ount)?|credit|amount paid|paid amount|imelipwa)\b|\bexcl|
  ^(?!.*\bincl).*\b(?:vat|tax|kodi)\b|
  \binsured\b|\b(?:vehicle|truck|market) value\b|\bthamani ya (?:ma)?(?:gari|lori)\b
`);
const LONGEST_HEADING = 40;
/** "TZS/litre", "USD per L", "@USD" */
const OF_ONE = new RegExp(String.raw`^@|(?:/|\b(?:per|kwa)\b)\s*${LITRES.source}`, 'i');

interface Heading {
  readonly at: number;
  readonly words: string;
  readonly currency: Currency | null;
}

/** One that only names a currency heads an amount. */
export function headingAt(cell: Cell, at: number): Heading {
  // "VAT 18%"
  const text = cellText(cell).replace(/\d+ ?%/, '');
  const currency = currencyIn(text);
  const words = currency && OF_ONE.test(text) ? 'price' : headingWords(cell);
  // "T1 no"
  const hasFigure = /(?<!\b[a-z])\d/i.test(text) && !dayOfYearHeaded(cell);
  const isHeading = text.length <= LONGEST_HEADING && !hasFigure && typeof cell !== 'number';
  return { at, words: isHeading ? words || (currency ? 'amount' : '') : '', currency };
}

export function kindOf({ words, currency }: Heading, headings: Headings): Column | undefined {
  const named = words ? headings.find(([, known]) => known.test(words))?.[0] : undefined;
  // "Invoice TZS" heads what each was written for, and no number.
  const column = named === 'document' && currency ? 'total' : named;
  if (column !== 'total') return column;
  if (NO_AMOUNT.test(words) || IS_INCOME.test(words)) return undefined;
  return (currency ?? 'TZS') === 'TZS' ? 'total' : 'foreign';
}

/** Beside the table, behind an empty column, another one may stand: it begins where a heading returns. */
export function ownHeadings(row: Row): readonly Heading[] {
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
