import { AS_TODAY, isAboutRate } from '@/core/money/aboutWorth';
import { formatMoneyWithCents } from '@/core/money/moneyText';
import { type Currency, currenciesIn } from '@/core/money/namedCurrency';
import { countedInWords } from '@/records/documents/columns/rowWords';
import { type ExpenseFileRow, ownWords } from '@/records/documents/expenseFileRow';
import { cellAmount } from '@/records/documents/sheets/sheetCells';

interface PaperRate {
  readonly from: Currency;
  readonly into: 'TZS' | 'USD';
  /** What one of the others is worth. */
  readonly worth: number;
}

const isOurs = (currency: Currency | undefined) => currency === 'TZS' || currency === 'USD';

/** "1 RWF = TSH 1.80", "Taux: 1 USD = 2 850 FC": what money of elsewhere is worth in dollars or shillings, if a line says so. */
export function rateOnPaper(text: string): PaperRate | null {
  const sides = text.split('=').map((side) => ({
    currencies: currenciesIn(side),
    // What stands before it, such as "Rate 1 RWF", has no figures.
    amount: cellAmount(side),
  }));
  const [one, other, more] = sides;
  const [first, second] = [one?.currencies[0], other?.currencies[0]];
  if (!one || !other || more || !first || !second || sides.some(({ currencies }) => currencies.length > 1)) return null;
  if (isOurs(first) === isOurs(second) || one.amount <= 0 || other.amount <= 0) return null;
  const [own, foreign] = isOurs(first) ? [one, other] : [other, one];
  const [into, from] = isOurs(first) ? [first, second] : [second, first];
  return into === 'TZS' || into === 'USD' ? { from, into, worth: own.amount / foreign.amount } : null;
}

const LONE_RATE = /^\W*(?:exchange\s+)?(?:rate|kiwango|kursi?|taux)\W+(\d[\d,]*(?:\.\d+)?)\W*$/i;

/** "Rate 110", below kwacha alone: what one of them may well be worth in shillings is said of nothing else. */
function loneRate(lines: readonly string[], rows: readonly ExpenseFileRow[]): readonly PaperRate[] {
  const [from, another] = new Set(rows.flatMap(({ currency }) => currency ?? []));
  if (!from || another || from === 'USD') return [];
  return lines.flatMap((line) => {
    const worth = cellAmount(LONE_RATE.exec(line)?.[1] ?? '');
    return worth > 0 && isAboutRate(worth, from, AS_TODAY) ? { from, into: 'TZS' as const, worth } : [];
  });
}

/** "CDF 50 000, TZS 45 000": at the rate of their paper, both are one amount. */
function withoutOneSaidTwice(row: ExpenseFileRow, rates: readonly PaperRate[]): ExpenseFileRow {
  const { doubt, amounts, ...others } = row;
  const [own = 0, other = 0, another] = amounts ?? [];
  const isWorthIt = rates.some(({ into, worth }) => into === 'TZS' && Math.abs(other * worth - own) < 1);
  return doubt === 'amount' && !row.currency && own === row.total && !another && isWorthIt ? others : row;
}

/** Costs in money of which their own paper tells the rate, in dollars or shillings; their words keep what was paid. */
export function atRatesOfPaper(read: readonly ExpenseFileRow[], lines: readonly string[]): readonly ExpenseFileRow[] {
  const told = lines.flatMap((line) => rateOnPaper(line) ?? []);
  const rates = told.length > 0 ? told : loneRate(lines, read);
  const isRate = ({ description, total }: ExpenseFileRow) =>
    rates.some(({ worth }) => worth === total) && LONE_RATE.test(`${description} ${total}`);
  const rows = read.filter((row) => !isRate(row)).map((row) => withoutOneSaidTwice(row, rates));
  const exchanged = rows.map((row) => {
    const { currency, rate: own, ...others } = row;
    // That of a dollar is left to whoever books it in dollars.
    const ofLine = own && currency && currency !== 'USD' ? [{ from: currency, into: 'TZS' as const, worth: own }] : [];
    const [rate, another] = ofLine.length > 0 ? ofLine : rates.filter(({ from }) => from === currency);
    if (!rate || another || !currency) return row;
    const inCents = (amount: number) => Math.round(amount * rate.worth * 100) / 100;
    const total = rate.into === 'TZS' ? Math.round(row.total * rate.worth) : inCents(row.total);
    // "Mafuta lita 40": only in shillings does the price of a litre prove itself.
    const qty = row.qty > 1 ? row.qty : countedInWords(row.description, total).qty || 1;
    const description = `${ownWords(row.description)} (${formatMoneyWithCents(row.total, currency)})`.trim();
    return {
      ...others,
      ...{ description, total, qty, unitPrice: total / qty },
      ...(rate.into === 'USD'
        ? { currency: rate.into }
        : { exchanged: { currency, total: row.total, rate: rate.worth } }),
    };
  });
  return exchanged.some((row, at) => row !== rows[at]) ? provenAnew(exchanged) : rows;
}

/** "Total en USD 205": only at the rate do the lines come to it. A total in the other money proves nothing of these any more. */
function provenAnew(rows: readonly ExpenseFileRow[]): readonly ExpenseFileRow[] {
  const sum = rows.reduce((all, { total }) => all + total, 0);
  const isOfSum = ({ totalBelow }: ExpenseFileRow) => Math.abs((totalBelow?.stated ?? 0) - sum) < 0.05;
  const isProven = rows.some(isOfSum) && new Set(rows.map(({ currency }) => currency)).size === 1;
  return rows.map(({ totalBelow, doubt, ...row }) => ({
    ...row,
    ...(doubt && !(isProven && doubt === 'total') && { doubt }),
    ...(isProven && totalBelow && isOfSum({ ...row, totalBelow }) && { totalBelow: { stated: sum, read: sum } }),
  }));
}
