import type { Currency } from '@/core/money/currencyMentions';
import { type Cell, cellText, findOnlyCurrency, normalizeHeader } from '@/records/documents/sheetCells';
import { readCellFigure } from '@/records/statements/printedFigure';

export type StatementColumn =
  | 'invoice'
  | 'date'
  | 'truck'
  | 'routeType'
  | 'registration'
  | 'tzs'
  | 'usd'
  | 'revenue'
  | 'amount'
  | 'credit'
  /** Used only if there is no other amount column. Beside one, it's what is still unpaid. */
  | 'due'
  | 'foreign'
  | 'currency';

/** Headings such as "Rate (USD)" and "Balance TZS", which aren't the invoice amount. */
export const NON_AMOUNT_HEADING =
  /^your\b|\b(?:rate|difference|tofauti|balance|solde|salio|baki|deni|outstanding|unpaid|remaining|overdue|owed|owing|(?<!be )paid)\b|^(?:vat|tax)\b(?! (?:incl|excl))/;

/** Amount columns without a currency, the most likely one first. */
export const PLAIN_AMOUNT_COLUMNS = ['revenue', 'amount', 'credit', 'due'] as const;
export const STATEMENT_AMOUNT_COLUMNS = ['tzs', 'usd', ...PLAIN_AMOUNT_COLUMNS] as const;
export const isAmountColumn = (column: StatementColumn) => STATEMENT_AMOUNT_COLUMNS.some((each) => each === column);
export const AMOUNT_DUE_WORDS = /\b(?:due|payable)\b/;

function pickAmountColumn(heading: string, currency: Currency | null): StatementColumn | null {
  if (NON_AMOUNT_HEADING.test(heading) || /\b(?:date|days?)\b/.test(heading)) return null;
  if (AMOUNT_DUE_WORDS.test(heading)) return 'due';
  if (currency && currency !== 'TZS' && currency !== 'USD') return 'foreign';
  if (/tzs|tsh|^shilingi$/.test(heading)) return 'tzs';
  if (/usd|dola/.test(heading)) return 'usd';
  if (/revenue|rev /.test(heading) || heading === 'rev') return 'revenue';
  if (/total exp/.test(heading)) return null;
  // A customer's own books have our invoices on the credit side.
  if (heading === 'credit' || heading === 'cr') return 'credit';
  return /amount|jumla|kiasi|\bvalue\b/.test(heading) || /^(?:total|debit|dr|original)$/.test(heading)
    ? 'amount'
    : null;
}

/** "USD 4,900" is an amount, not a heading. */
export const isAmountWithCurrency = (cell: Cell) =>
  findOnlyCurrency(cellText(cell)) !== null && readCellFigure(cell) !== null;

/** A date below a heading about payment isn't the invoice date. */
export const PAYMENT_HEADING_WORDS = /\b(?:paid|pay|payment|paiement|malipo|settled|cleared|clearing)\b/;

/** One heading may fit two columns, such as "Truck registration name". */
export function findColumnsForHeading(cell: Cell): readonly StatementColumn[] {
  const heading = normalizeHeader(cell);
  if (!heading || isAmountWithCurrency(cell)) return [];
  const isRegistration = /registration name|invoice person|registration owner|registration.*name|name.*registration/;
  const named: readonly (readonly [StatementColumn, boolean])[] = [
    [
      'invoice',
      /invoice number|invoice no|namba ya invoice|ankara/.test(heading) ||
        /^(?:(?:(?:your|our) )?(?:invoice|inv)(?: no| number| ref)?|(?:document|doc|bill) (?:no|number))$/.test(
          heading,
        ),
    ],
    ['date', /date|tarehe/.test(heading) && !PAYMENT_HEADING_WORDS.test(heading) && !/\bdue\b/.test(heading)],
    ['truck', /truck|lori|plate|vehicle|\b(?:gari|horse)\b/.test(heading)],
    ['routeType', heading === 'route' || /route type|trip type/.test(heading)],
    ['registration', isRegistration.test(heading)],
    ['currency', /^(?:currency|ccy|curr|sarafu)$/.test(heading)],
  ];
  const money = pickAmountColumn(heading, findOnlyCurrency(cellText(cell)));
  return [...named.flatMap(([column, isNamed]) => (isNamed ? column : [])), ...(money ? [money] : [])];
}

/** Finds the currency behind an invoice number, as in "HC-0319 (TZS)". */
export const CURRENCY_AFTER_NUMBER = /\s*\(?\b(?:tzs|tshs?|usd)\b\)?\s*$/i;

/** True for the headings of another page or table of invoices. */
export function isInvoiceHeadingRow(row: readonly Cell[]): boolean {
  const named = row.map(findColumnsForHeading);
  return (
    named.some((columns) => columns.includes('invoice')) && named.filter((columns) => columns.length > 0).length > 1
  );
}
