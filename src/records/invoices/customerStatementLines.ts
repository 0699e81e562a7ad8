import { twoDigits } from '@/core/time/businessTime';
import { addCalendarDays, isCalendarDay } from '@/core/time/calendarDays';

import { printedDay } from '../documents/printedDay';
import { extractDate } from './invoiceHints';
import { invoiceNumbersIn } from './invoiceReferences';

/** An invoice on the list that a customer keeps of what it has received. */
export type CustomerStatementLine = {
  /** Where it stands, counting from 1. */
  readonly rowIndex: number;
  readonly invoiceNumber: string;
  /** In shillings. */
  readonly amount?: number;
  readonly amountUsd?: number;
  readonly date?: string;
  readonly truckHint?: string;
  readonly routeTypeHint?: string;
  /** The company that issued it. */
  readonly registrationNameHint?: string;
  /** Several numbers stand on one line: its amounts are those of all of them together. */
  readonly sharesAmount?: true;
};

type Cell = string | number;

const HEADING_ROWS = 24;
/** Stands below the numbers. */
const TOTAL = /^(?:grand |sub ?-?)?(?:total|jumla)\b/i;
const SPREADSHEET_START = '1899-12-30';

function cellText(cell: Cell | undefined): string {
  return String(cell ?? '').trim();
}

function parseMoney(cell: Cell | undefined): number | undefined {
  const amount = Math.round(Number(cellText(cell).replace(/[,\s]/g, '')));
  return amount > 0 ? amount : undefined;
}

const SHORT_DAY = /(?<![\w/.-])\d{1,2}([/.-])(?:\d{1,2}|[a-z]{3,9})\1(?:20)?\d\d(?![\w/-])/i;

/** Also "05-03-2026" and "5-Mar-26", as workbooks show days. */
function dayIn(text: string): string | undefined {
  return extractDate(text) ?? (printedDay(SHORT_DAY.exec(text)?.[0] ?? '') || undefined);
}

function parseDate(cell: Cell | undefined): string | undefined {
  const text = cellText(cell);
  const serial = Number(text.replaceAll(',', ''));
  if (serial > 20_000 && serial < 80_000) return addCalendarDays(SPREADSHEET_START, Math.floor(serial));
  const [, day = '', month = '', year = ''] = /^(\d{1,2})[/-](\d{1,2})[/-](\d{2,4})$/.exec(text.slice(0, 10)) ?? [];
  const written = day
    ? [year.length === 2 ? `20${year}` : year, twoDigits(Number(month)), twoDigits(Number(day))].join('-')
    : text.slice(0, 10);
  return /^\d{4}-/.test(written) && isCalendarDay(written) ? written : dayIn(text);
}

interface Amounts {
  readonly amount?: number;
  readonly amountUsd?: number;
}

/** An amount, and whether its currency stands beside it or above it. */
interface Stated {
  readonly value?: number;
  readonly isNamed: boolean;
}

/** No dollar is had for less: of two such figures one is a price, a tax or a balance. */
const LEAST_RATE = 500;

/** One figure may be read as both: an invoice is in dollars when its shillings are that many more. */
function amountsOf(shillings: Stated, dollars: Stated): Amounts {
  const [amount, amountUsd] = [shillings.value, dollars.value];
  const leastRate = shillings.isNamed && dollars.isNamed ? 1 : LEAST_RATE;
  if (amount === undefined || amountUsd === undefined || amount > amountUsd * leastRate) return { amount, amountUsd };
  return dollars.isNamed && !shillings.isNamed ? { amountUsd } : { amount };
}

type Column = 'invoice' | 'date' | 'truck' | 'routeType' | 'registration' | 'tzs' | 'usd' | 'revenue' | 'amount';

function normalizeHeader(cell: Cell | undefined): string {
  return cellText(cell)
    .toLowerCase()
    .replace(/[^a-z0-9]+/g, ' ')
    .trim();
}

/** "Rate (USD)" and "Balance TZS" stand beside what the invoice is for. */
const NO_AMOUNT = /\b(?:rate|balance|salio|(?<!be )paid)\b|^(?:vat|tax)\b(?! (?:incl|excl))/;

function pickAmountColumn(heading: string): Column | null {
  if (NO_AMOUNT.test(heading)) return null;
  if (/tzs|tsh/.test(heading)) return 'tzs';
  if (/usd|dola/.test(heading)) return 'usd';
  if (/revenue|rev /.test(heading) || heading === 'rev') return 'revenue';
  if (/total exp/.test(heading)) return null;
  return /amount|jumla|kiasi/.test(heading) || heading === 'total' ? 'amount' : null;
}

/** A heading may say several things: "Invoice amount TZS". */
function columnsNamed(heading: string): readonly Column[] {
  if (!heading) return [];
  const isRegistration = /registration name|invoice person|registration owner|registration.*name|name.*registration/;
  const named: readonly (readonly [Column, boolean])[] = [
    [
      'invoice',
      /invoice number|invoice no|namba ya invoice|ankara/.test(heading) ||
        /^(?:invoice|inv(?: no| number)?)$/.test(heading),
    ],
    ['date', /date|tarehe/.test(heading) && !/\bdue\b/.test(heading)],
    ['truck', /truck|lori|plate/.test(heading)],
    ['routeType', heading === 'route' || /route type|trip type/.test(heading)],
    ['registration', isRegistration.test(heading)],
  ];
  const money = pickAmountColumn(heading);
  return [...named.flatMap(([column, isNamed]) => (isNamed ? column : [])), ...(money ? [money] : [])];
}

interface Headings {
  readonly columns: ReadonlyMap<Column, number>;
  /** Of the first row below them. */
  readonly firstRow: number;
}

function findHeadings(rows: readonly (readonly Cell[])[]): Headings {
  const named = rows.slice(0, HEADING_ROWS).map((row) => row.map((cell) => columnsNamed(normalizeHeader(cell))));
  const withInvoice = named.flatMap((row, index) => (row.some((each) => each.includes('invoice')) ? index : []));
  // A title such as "Taarifa ya ankara" stands alone in its row.
  const isRowOfHeadings = (index: number) => (rows[index]?.filter((cell) => cellText(cell)).length ?? 0) > 1;
  const row = withInvoice.find(isRowOfHeadings) ?? withInvoice[0];
  const columns = new Map<Column, number>();
  // Headings may take two rows; those beside the invoice number count first.
  const searched = row === undefined ? named : [named[row] ?? [], ...named.slice(0, row)];
  for (const headings of searched) {
    for (const [index, each] of headings.entries()) {
      for (const column of each) if (!columns.has(column)) columns.set(column, index);
    }
  }
  return { columns, firstRow: row === undefined ? 0 : row + 1 };
}

/** The rows of a workbook's first sheet. */
export function parseCustomerInvoiceStatementSheet(
  rows: readonly (readonly Cell[])[],
): readonly CustomerStatementLine[] {
  const { columns, firstRow } = findHeadings(rows);
  return rows.slice(firstRow).flatMap((row, index) => {
    const cell = (column: Column) => row[columns.get(column) ?? -1];
    const stated = cellText(cell('invoice'));
    const invoiceNumber =
      /\d/.test(stated) && !TOTAL.test(stated)
        ? stated.replace(/^#/, '').trim()
        : invoiceNumbersIn(row.map(cellText).join(' '))[0];
    if (!invoiceNumber) return [];
    const tzs = parseMoney(cell('tzs'));
    const amounts = amountsOf(
      { value: tzs ?? parseMoney(cell('revenue')) ?? parseMoney(cell('amount')), isNamed: tzs !== undefined },
      { value: parseMoney(cell('usd')), isNamed: true },
    );
    return {
      rowIndex: firstRow + index + 1,
      invoiceNumber,
      ...amounts,
      date: parseDate(cell('date')),
      truckHint: cellText(cell('truck')) || undefined,
      routeTypeHint: cellText(cell('routeType')).toLowerCase() || undefined,
      registrationNameHint: cellText(cell('registration')) || undefined,
    };
  });
}

const AMOUNT = String.raw`(?:\d{1,3}(?:,\d{3})+|\d+)(?:\.\d{1,2})?(?![\d,]*\d)`;
const CURRENCY = String.raw`(?:\b(?:usd?|tzs|tshs?)(?![a-z])|\$)`;
const CURRENCY_FIRST = new RegExp(String.raw`(${CURRENCY})[\s.]*(${AMOUNT})`, 'gi');
const AMOUNT_FIRST = new RegExp(String.raw`(?<!\S)(${AMOUNT})\s*(${CURRENCY})`, 'gi');
/** The last currency of a line has its amount behind it. */
const ENDS_IN_AMOUNT = new RegExp(String.raw`${CURRENCY}[\s.]*\d(?!.*${CURRENCY})`, 'i');
/** Also "3,750,000/=". */
const PLAIN_AMOUNT = /(?<!\S)\d{1,3}(?:,\d{3})+(?:\.\d{1,2})?(?=(?:\/[=-]?)?(?:\s|$))/g;
const PLATE = /\b[a-z] ?\d{2,4} ?(?!tzs|tsh|usd)[a-z]{2,4}\b/i;
const COMPANY = /[a-z][a-z .'-]{8,60}?(?:\b(?:limited|ltd|llc|company)\b|\bco\.(?=[a-z\d]))/i;

function plainAmounts(line: string): readonly number[] {
  return (line.match(PLAIN_AMOUNT) ?? []).flatMap((amount) => parseMoney(amount) ?? []);
}

/** Does each line end with what is owed after it? One that adds up with the line before it shows that. */
function endInBalance(lines: readonly string[]): boolean {
  const amounts = lines.map(plainAmounts);
  return amounts.some((own, index) => {
    const before = amounts[index - 1]?.at(-1);
    const [amount, balance] = own.slice(-2);
    return before !== undefined && amount !== undefined && balance === before + amount;
  });
}

function amountsIn(line: string, endsInBalance: boolean): Amounts {
  const isFirst = ENDS_IN_AMOUNT.test(line);
  const form = isFirst ? CURRENCY_FIRST : AMOUNT_FIRST;
  const named = [...line.matchAll(form)].map(([, first = '', second = '']) => ({
    isDollar: /^(?:us|\$)/i.test(isFirst ? first : second),
    value: parseMoney(isFirst ? second : first),
  }));
  const found = plainAmounts(line.replace(form, ' '));
  const plain = endsInBalance && found.length > 1 ? found.slice(0, -1) : found;
  const dollars = named.find(({ isDollar }) => isDollar)?.value;
  const shillings = named.find(({ isDollar }) => !isDollar)?.value;
  return amountsOf(
    { value: shillings ?? plain.findLast((amount) => amount >= 10_000), isNamed: shillings !== undefined },
    { value: dollars ?? plain.find((amount) => amount < 1_000_000), isNamed: dollars !== undefined },
  );
}

/** The text of a PDF or a picture, or one that was pasted. */
export function parseCustomerInvoiceStatementText(text: string): readonly CustomerStatementLine[] {
  const lines = text
    .split(/\r?\n/)
    .map((line) => line.trim())
    .filter(Boolean);
  const hasBalance = endInBalance(lines);
  return uniqueStatementLines(
    lines.flatMap((line, index) => {
      const numbers = invoiceNumbersIn(line);
      const facts = {
        ...amountsIn(line, hasBalance),
        date: dayIn(line),
        truckHint: PLATE.exec(line)?.[0].replace(/\s+/g, ' '),
        registrationNameHint: COMPANY.exec(line)?.[0].replace(/\s+/g, ' ').trim(),
        ...(numbers.length > 1 && { sharesAmount: true as const }),
      };
      return numbers.map((invoiceNumber) => ({ rowIndex: index + 1, invoiceNumber, ...facts }));
    }),
  );
}

/** The first line of each number, in any letter case. */
export function uniqueStatementLines(lines: readonly CustomerStatementLine[]): readonly CustomerStatementLine[] {
  const first = new Map<string, CustomerStatementLine>();
  for (const line of lines) {
    const number = line.invoiceNumber.toLowerCase();
    if (!first.has(number)) first.set(number, line);
  }
  return [...first.values()];
}
