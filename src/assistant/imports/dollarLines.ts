import { formatMoneyWithCents, formatWithCents } from '@/core/money/moneyText';
import { type Currency, currenciesIn, currencyPlacesIn } from '@/core/money/namedCurrency';

import { lastRate, readRate } from '../statements/dollarRate';
import { analyseRows } from './expenseComparison';
import { type ExpenseImportRow, type ExpenseImportSession, isRowAlreadyPosted } from './importTypes';

/** What one of a currency is worth in shillings. */
interface Rate {
  readonly currency: Currency;
  readonly rate: number;
}

function isIn(row: ExpenseImportRow, currency: Currency): boolean {
  return row.file.currency === currency && !row.isSkipped && !isRowAlreadyPosted(row);
}

const AROUND =
  /\b(?:rate|kurs|kursi|kiwango|exchange|moja|one|ni|is|ya|kwa|at|shilingi|kwacha)\b|(?<![\d.,])1(?![\d.,])|[^\p{L}\d.,]+/giu;

/** "Kwacha moja ni shilingi 100": its name and a figure, and nothing else. */
function rateOfOther(words: string): Rate | null {
  const [currency, another] = currenciesIn(words).filter((each) => each !== 'TZS' && each !== 'USD');
  const rest = currencyPlacesIn(words).reduceRight(
    (left, { from, to }) => `${left.slice(0, from)} ${left.slice(to)}`,
    words,
  );
  const figure = rest.replace(AROUND, ' ').trim();
  const rate = /^\d[\d,]*(?:\.\d+)?$/.test(figure) ? Number(figure.replaceAll(',', '')) : 0;
  return currency && !another && rate > 0 ? { currency, rate } : null;
}

/** What a dollar or a kwacha is worth, where lines wait for that; "kurs 2,600", or a bare figure once it was asked for. */
export function rateFor(words: string, open: ExpenseImportSession): Rate | null {
  const other = rateOfOther(words);
  if (other) return open.rows.some((row) => isIn(row, other.currency)) ? other : null;
  const isBare = /^\W*\d/.test(words);
  const isAwaited =
    open.rows.some((row) => isIn(row, 'USD')) && !(isBare && (open.askedRate === undefined || open.heldEdit));
  const rate = isAwaited ? readRate(words) : null;
  return rate ? { currency: 'USD', rate } : null;
}

/** All lines in that currency as the shillings that are booked. */
export function inShillings(open: ExpenseImportSession, { currency: of, rate }: Rate): ExpenseImportSession {
  const rows = open.rows.map((row): ExpenseImportRow => {
    if (!isIn(row, of)) return row;
    const { currency: _, ...file } = row.file;
    const total = Math.round(file.total * rate);
    return { ...row, file: { ...file, total, unitPrice: Math.round(total / file.qty) } };
  });
  return analyseRows({ ...open, rows, ...(of === 'USD' && { askedRate: undefined }) });
}

function sumIn(open: ExpenseImportSession, currency: Currency) {
  const rows = open.rows.filter((row) => isIn(row, currency));
  return { count: rows.length, sum: rows.reduce((all, { file }) => all + file.total, 0) };
}

/** Only of the dollar the books know the last rate. */
function askForOthers(open: ExpenseImportSession): readonly string[] {
  const others = new Set(
    open.rows.flatMap(({ file }) => (file.currency && file.currency !== 'USD' ? file.currency : [])),
  );
  return [...others].flatMap((currency) => {
    const { count, sum } = sumIn(open, currency);
    return count > 0
      ? `Mistari ${count} iko kwa ${currency} (${formatMoneyWithCents(sum, currency)}). Sema "${currency} 1 ni shilingi …".`
      : [];
  });
}

/** One question for the rate of all lines in each currency; null where there are none. */
export async function askForRate(open: ExpenseImportSession, token: string) {
  const others = askForOthers(open);
  const { count, sum } = sumIn(open, 'USD');
  if (count === 0) return others.length > 0 ? { message: others.join('\n'), askedRate: undefined } : null;
  const askedRate = await lastRate(token);
  const proposal = askedRate > 0 ? `rate ${formatWithCents(askedRate)}` : 'rate 2600';
  const last = askedRate > 0 ? ' (ya mwisho kwenye mfumo)' : '';
  const message =
    `Mistari ${count} iko kwa dola (${formatMoneyWithCents(sum, 'USD')}). Dola moja ni shilingi ngapi? ` +
    `Andika **${proposal}**${last}: yote itabadilishwa kuwa TZS.`;
  return { message: [message, ...others].join('\n'), askedRate };
}
