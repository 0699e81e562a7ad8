import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { AS_TODAY, areWorthAlike, isAboutWorth, isWorthMany } from '@/core/money/aboutWorth';
import { currenciesIn, ownerSaid } from '@/core/money/namedCurrency';
import { type ExpenseFileRow, wholeFigures } from '@/records/documents/expenseFileRow';

/** "Hela yetu", "81,000 ya kwetu", "270,000 ya kibongo" */
export const OUR_MONEY =
  /\b(?:(?:hela|pesa|fedha) [yz]etu|[yz]a (?:kwetu|nyumbani|tz|bongo|tanzania)|kibongo|our (?:money|shillings))\b|(?<=\d )[yz]etu\b/i;

const isWorth = (value: number, { total, currency }: ExpenseFileRow, isAsked: boolean) =>
  currency !== undefined &&
  currency !== 'USD' &&
  (isAsked || isWorthMany(currency)) &&
  isAboutWorth(value, total, currency, AS_TODAY);

/**
 * "Dola 300, iandike kwa shilingi 780,000": what a cost in another currency is booked with, where its user says so, or answers
 * what it was.
 */
export function inShillingsSaid(row: ExpenseFileRow, words: string, isAsked = false): ExpenseFileRow {
  const { currency, amounts, ...file } = row;
  if (!currency) return row;
  const isOurs = OUR_MONEY.test(words);
  const said = readNamedAmounts(words).filter(
    (named) =>
      !named.isDoubtful &&
      (named.currency === 'TZS' || (named.currency === null && (isOurs || isWorth(named.value ?? 0, row, isAsked)))),
  );
  const [total, another] = new Set(
    said.flatMap(({ value }) => (value && (isAsked ? value !== row.total : value > row.total) ? value : [])),
  );
  if (!total || another) return row;
  // However badly the paper's own amount was read, this one is sure.
  const doubt = file.doubt === 'amount' ? undefined : file.doubt;
  return { ...file, doubt, ...wholeFigures({ qty: file.qty, unitPrice: total / file.qty, total }, 'TZS') };
}

/** "Ni sawa na dola 520", of a cost in francs: the only amount in a third money that may be what it was worth. */
export function worthInOtherMoney({ total, currency }: ExpenseFileRow, words: string): string | null {
  const [said, another] = readNamedAmounts(words).filter((named) => named.currency !== null);
  if (!currency || !said?.value || !said.currency || another || said.isDoubtful) return null;
  const isOther = said.currency !== 'TZS' && said.currency !== currency;
  const worth = { amount: said.value, currency: said.currency };
  return isOther && areWorthAlike(worth, { amount: total, currency }) ? `${said.value} ${said.currency}` : null;
}

/** Whoever speaks of dollars beside so little means no shillings. */
const FEW_SHILLINGS = 10_000;
/** "Weka kwa shilingi", beside 150: the paper has other money. */
const TOO_FEW = 2000;

/** "Clearance ya T 876 DGX, dola", beside a paper on which no currency could be read, or "permit ya Malawi" beside "K". */
export function inCurrencySaid(row: ExpenseFileRow, words: string): ExpenseFileRow {
  const owner = row.isCurrencyShared && ownerSaid(row.currency, words);
  if (owner && owner !== 'TZS') return { ...row, currency: owner, isCurrencyShared: undefined };
  const [currency, another] = currenciesIn(words);
  const most = Math.max(row.total, ...(row.amounts ?? []));
  if (row.currency || !currency || another || most >= FEW_SHILLINGS) return row;
  if (currency === 'TZS') return most < TOO_FEW && !row.doubt ? { ...row, doubt: 'too small' } : row;
  return { ...row, currency, doubt: row.doubt === 'too small' ? undefined : row.doubt };
}
