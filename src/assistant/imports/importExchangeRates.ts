import { roundToCents } from '@/core/money/amounts';
import { type Currency, findCurrencies, findCurrencyMentions } from '@/core/money/currencyMentions';
import { formatMoneyWithCents, formatWithCents } from '@/core/money/moneyText';

import { loadLastDollarRate } from '../lists/lastDollarRate';
import { readRate } from '../statements/dollarRate';
import { updateImportRowStatuses } from './expenseComparison';
import { type ExpenseImportRow, type ExpenseImportSession, isRowAlreadyPosted } from './importTypes';
import { applyRowEdit, type RowEdit } from './rowEdits';

/** `rate` is the price of one dollar, kwacha or the like in shillings. */
interface Rate {
  readonly currency: Currency;
  readonly rate: number;
}

function isIn(row: ExpenseImportRow, currency: Currency): boolean {
  const isOfIt = row.file.currency === currency || (currency === 'USD' && row.dollars !== undefined);
  return isOfIt && !row.isSkipped && !isRowAlreadyPosted(row);
}

const AROUND =
  /\b(?:rate|kurs|kursi|kiwango|exchange|moja|one|ni|is|ya|kwa|at|shilingi|kwacha)\b|(?<![\d.,])1(?![\d.,])|[^\p{L}\d.,]+/giu;

/** Reads an exchange rate such as "kwacha moja ni shilingi 100" (one kwacha is 100 shillings). */
function rateOfOther(words: string): Rate | null {
  const [currency, another] = findCurrencies(words).filter((each) => each !== 'TZS' && each !== 'USD');
  const rest = findCurrencyMentions(words).reduceRight(
    (left, { from, to }) => `${left.slice(0, from)} ${left.slice(to)}`,
    words,
  );
  const figure = rest.replace(AROUND, ' ').trim();
  const rate = /^\d[\d,]*(?:\.\d+)?$/.test(figure) ? Number(figure.replaceAll(',', '')) : 0;
  return currency && !another && rate > 0 ? { currency, rate } : null;
}

/** The exchange rate in a message, if lines need one. A figure alone counts only after we have asked for it. */
export function readImportExchangeRate(words: string, open: ExpenseImportSession): Rate | null {
  const other = rateOfOther(words);
  if (other) return open.rows.some((row) => isIn(row, other.currency)) ? other : null;
  const isBare = /^\W*\d/.test(words);
  const isAwaited =
    open.rows.some((row) => isIn(row, 'USD')) && !(isBare && (open.askedRate === undefined || open.heldEdit));
  const rate = isAwaited ? readRate(words) : null;
  return rate ? { currency: 'USD', rate } : null;
}

export function convertImportToShillings(
  open: ExpenseImportSession,
  { currency: of, rate }: Rate,
): ExpenseImportSession {
  const rows = open.rows.map((row): ExpenseImportRow => {
    if (!isIn(row, of)) return row;
    const { currency: _, ...file } = row.file;
    const written = row.dollars?.total ?? file.total;
    const total = Math.round(written * rate);
    const dollars = of === 'USD' ? { dollars: { total: written, rate } } : {};
    return { ...row, ...dollars, file: { ...file, total, unitPrice: Math.round(total / file.qty) } };
  });
  return updateImportRowStatuses({ ...open, rows, ...(of === 'USD' && { askedRate: undefined }) });
}

/** Converts dollars at the last rate in the books, which the user can correct. */
export async function convertDollarsAtLastRate(
  open: ExpenseImportSession,
  token: string,
): Promise<ExpenseImportSession> {
  if (!open.rows.some(({ file }) => file.currency === 'USD')) return open;
  const rate = await loadLastDollarRate(token);
  return rate > 0 ? convertImportToShillings(open, { currency: 'USD', rate }) : open;
}

/** A correction this many times below the amount in shillings must be in dollars. */
const MANY = 20;

/** Corrects a line in dollars. If the user gives shillings, the line is booked in shillings. */
export function applyDollarRowEdit(row: ExpenseImportRow, edit: RowEdit): ExpenseImportRow {
  const { dollars, file } = row;
  if (!dollars) return applyRowEdit(row, edit);
  const { rate } = dollars;
  const isSaidIn = (figure = 0) => figure > 0 && figure * MANY < file.total;
  const [total, unitPrice] = [edit.total, edit.unitPrice].map((figure) =>
    isSaidIn(figure) ? Math.round((figure ?? 0) * rate) : figure,
  );
  const areShillings = [total, unitPrice].some(
    (figure) => figure && (figure === edit.total || figure === edit.unitPrice),
  );
  const changed = applyRowEdit(row, { ...edit, total, unitPrice });
  const left = { total: roundToCents(changed.file.total / rate), rate };
  return { ...changed, dollars: areShillings ? undefined : left };
}

export function formatExchangeRateNote({ rows }: Pick<ExpenseImportSession, 'rows'>): readonly string[] {
  const rated = rows.filter((row) => row.dollars && isIn(row, 'USD'));
  const [first] = rated;
  if (!first?.dollars) return [];
  const sum = rated.reduce((all, { dollars }) => all + (dollars?.total ?? 0), 0);
  return [
    '',
    `Mistari ${rated.length} ni ya dola (${formatMoneyWithCents(sum, 'USD')}), kwa rate ${formatWithCents(first.dollars.rate)}. Kama rate ni nyingine, andika mf. **rate 2,650**.`,
  ];
}

function sumIn(open: ExpenseImportSession, currency: Currency) {
  const rows = open.rows.filter((row) => isIn(row, currency) && row.file.currency === currency);
  return { count: rows.length, sum: rows.reduce((all, { file }) => all + file.total, 0) };
}

/** The books only have a last rate for the dollar, so we ask for the others. */
function askForOthers(open: ExpenseImportSession): readonly string[] {
  const others = new Set(
    open.rows.flatMap(({ file }) => (file.currency && file.currency !== 'USD' ? file.currency : [])),
  );
  return [...others].flatMap((currency) => {
    const { count, sum } = sumIn(open, currency);
    return count > 0
      ? `Mistari ${count} ni ya ${currency} (${formatMoneyWithCents(sum, currency)}). Rate ni ngapi? Sema mf. "${currency} 1 ni shilingi …".`
      : [];
  });
}

/** Asks for missing exchange rates. Null if no line needs one. */
export async function askForImportRate(open: ExpenseImportSession, token: string) {
  const others = askForOthers(open);
  const { count, sum } = sumIn(open, 'USD');
  if (count === 0) return others.length > 0 ? { message: others.join('\n'), askedRate: undefined } : null;
  const askedRate = await loadLastDollarRate(token);
  const proposal = askedRate > 0 ? `rate ${formatWithCents(askedRate)}` : 'rate 2600';
  const last = askedRate > 0 ? ' (ya mwisho kwenye mfumo)' : '';
  const message =
    `Mistari ${count} ni ya dola (${formatMoneyWithCents(sum, 'USD')}). Dola moja ni shilingi ngapi? ` +
    `Andika **${proposal}**${last}: yote itabadilishwa kuwa TZS.`;
  return { message: [message, ...others].join('\n'), askedRate };
}
