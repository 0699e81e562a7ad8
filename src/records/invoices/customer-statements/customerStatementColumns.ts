import type { Currency } from '@/core/money/namedCurrency';
import { type Cell, cellText, currencyIn, normalizeHeader } from '@/records/documents/sheetCells';
import { printedFigure } from '@/records/statements/printedFigure';

export type Column =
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
export const NO_AMOUNT =
  /^your\b|\b(?:rate|difference|tofauti|balance|solde|salio|baki|deni|outstanding|unpaid|remaining|overdue|owed|owing|(?<!be )paid)\b|^(?:vat|tax)\b(?! (?:incl|excl))/;

/** Amount columns without a currency, the most likely one first. */
export const PLAIN = ['revenue', 'amount', 'credit', 'due'] as const;
export const MONEY = ['tzs', 'usd', ...PLAIN] as const;
export const isMoney = (column: Column) => MONEY.some((each) => each === column);
export const IS_DUE = /\b(?:due|payable)\b/;

function pickAmountColumn(heading: string, currency: Currency | null): Column | null {
  if (NO_AMOUNT.test(heading) || /\b(?:date|days?)\b/.test(heading)) return null;
  if (IS_DUE.test(heading)) return 'due';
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
export const isMoneyText = (cell: Cell) => currencyIn(cellText(cell)) !== null && printedFigure(cell) !== null;

/** A date below a heading about payment isn't the invoice date. */
export const OF_PAYMENT = /\b(?:paid|pay|payment|paiement|malipo|settled|cleared|clearing)\b/;

/** One heading may fit two columns, such as "Truck registration name". */
export function columnsNamed(cell: Cell): readonly Column[] {
  const heading = normalizeHeader(cell);
  if (!heading || isMoneyText(cell)) return [];
  const isRegistration = /registration name|invoice person|registration owner|registration.*name|name.*registration/;
  const named: readonly (readonly [Column, boolean])[] = [
    [
      'invoice',
      /invoice number|invoice no|namba ya invoice|ankara/.test(heading) ||
        /^(?:(?:(?:your|our) )?(?:invoice|inv)(?: no| number| ref)?|(?:document|doc|bill) (?:no|number))$/.test(
          heading,
        ),
    ],
    ['date', /date|tarehe/.test(heading) && !OF_PAYMENT.test(heading) && !/\bdue\b/.test(heading)],
    ['truck', /truck|lori|plate|vehicle|\b(?:gari|horse)\b/.test(heading)],
    ['routeType', heading === 'route' || /route type|trip type/.test(heading)],
    ['registration', isRegistration.test(heading)],
    ['currency', /^(?:currency|ccy|curr|sarafu)$/.test(heading)],
  ];
  const money = pickAmountColumn(heading, currencyIn(cellText(cell)));
  return [...named.flatMap(([column, isNamed]) => (isNamed ? column : [])), ...(money ? [money] : [])];
}

/** Finds the currency behind an invoice number, as in "HC-0319 (TZS)". */
export const BESIDE_NUMBER = /\s*\(?\b(?:tzs|tshs?|usd)\b\)?\s*$/i;

/** True for the headings of another page or table of invoices. */
export function isInvoiceHeadingRow(row: readonly Cell[]): boolean {
  const named = row.map(columnsNamed);
  return (
    named.some((columns) => columns.includes('invoice')) && named.filter((columns) => columns.length > 0).length > 1
  );
}
