/*
 * Works out whether the available money covers a payment, or how many days it will last.
 * tellEnough first finds what must be paid, whose currency then decides which unnamed bank
 * accounts count, and next reads the balances at banks or suppliers. With a need it compares the
 * two sums; without one it lists the balances, for questions about use together with the days they
 * last. It only reads records and returns a message.
 */
import { banks, currencyOf, supplierFunds } from '@/assistant/answers/records/accounts-debts/balances';
import { creditors } from '@/assistant/answers/records/accounts-debts/debts';
import { COST_TYPES, COST_WORDS, expenses } from '@/assistant/answers/records/costs-invoices/expenses';
import { orders } from '@/assistant/answers/records/costs-invoices/orders';
import { salaries } from '@/assistant/answers/records/hr/people';
import { readableAmount } from '@/core/money/amounts';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { businessDay } from '@/core/time/businessTime';
import type { AskedRecords } from '../../requests/assistantAction';
import { sumOf, tzs } from '../reading/answerTexts';
import { isoDaysAgo } from '../reading/days';
import { inCurrency, type Money, rowsOf } from '../records/recordList';
import type { TellRecords } from '../records/recordsAnswer';

/** What shall be paid. */
interface Need {
  readonly name: string;
  readonly money: Money;
}

/**
 * The balance of one bank account or one supplier. For suppliers, lastsAt also uses the name to
 * find their expenses, so it must stay the name from the records.
 */
interface Funds {
  readonly name: string;
  readonly money: Money;
}

/**
 * Adds up each field on its own, without converting between currencies. The sum of `worth` is what
 * tellEnough checks to see if there is anything to pay.
 */
const allOf = (amounts: readonly Money[]): Money => ({
  tzs: sumOf(amounts, (amount) => amount.tzs),
  usd: sumOf(amounts, (amount) => amount.usd),
  worth: sumOf(amounts, ({ worth }) => worth),
});

/** Who holds the money stands on the side from which it goes. */
const holdersIn = ({ names }: AskedRecords) => names.filter(({ side }) => side !== 'to');
const isFromAccount = (asked: AskedRecords) => holdersIn(asked).some(({ kind }) => kind === 'bank');
/**
 * A name without a side passes both this filter and holdersIn, as each drops only the opposite
 * side. A supplier named without one can thus be payee and holder at once.
 */
const payeesIn = ({ names }: AskedRecords) => names.filter(({ side }) => side !== 'from');

/**
 * Given to both rowsOf and moneyOf, so the rows and the amounts taken from them follow the same
 * conditions.
 */
const OPEN: AskedRecords['says'] = ['diesel', 'unpaid'];

/** What everybody is owed, or only for diesel. */
async function allOwed(token: string, { says }: AskedRecords): Promise<Need> {
  const isOfDiesel = says.includes('diesel');
  const owed = isOfDiesel
    ? (await rowsOf(expenses, token, { names: [], says: OPEN })).map((row) => expenses.moneyOf?.(row, OPEN))
    : (await rowsOf(creditors, token, { names: [], says: [] })).map((row) => creditors.moneyOf?.(row, []));
  const name = isOfDiesel ? 'madeni yote ya mafuta' : 'yote tunayodaiwa na suppliers';
  // Rows without an amount are left out of the sum.
  return { name, money: allOf(owed.flatMap((money) => money ?? [])) };
}

/**
 * The first match wins: an exact amount, then salaries, then orders, then debts. A question that
 * gives an amount and also mentions salaries is therefore checked against that amount. Null means
 * that no payment was found, and tellEnough then shows balances.
 */
async function needOf(token: string, asked: AskedRecords): Promise<Need | null> {
  const { says, number, period, limit } = asked;
  if (limit?.exactly !== undefined)
    return { name: limit.name, money: inCurrency(limit.exactly, limit.currency ?? 'TZS') };
  if (says.includes('salaries')) {
    const rows = await rowsOf(salaries, token, { names: [], says: ['unpaid'], period });
    const name = `mishahara ya ${period?.name ?? 'mwezi huu'} ambayo haijalipwa`;
    return { name, money: allOf(rows.map((row) => salaries.moneyOf?.(row, ['unpaid']) ?? inCurrency(0, 'TZS'))) };
  }
  const names = payeesIn(asked).filter(({ kind }) => kind === 'supplier');
  if (number || says.includes('orders')) {
    // An order number is enough to find the order, so supplier names are dropped and can't narrow
    // the search to nothing.
    const rows = await rowsOf(orders, token, { names: number ? [] : names, number, says: ['unpaid'] });
    const name = number ?? `order ${rows.length} ambazo hazijalipwa`;
    return { name, money: allOf(rows.map((row) => orders.moneyOf?.(row, ['unpaid']) ?? inCurrency(0, 'TZS'))) };
  }
  // Debt without a named supplier means all that is owed. Without names and without debt, `owed`
  // below stays empty and the result is null.
  if (names.length === 0 && says.includes('debt')) return allOwed(token, asked);
  const owed = names.length > 0 ? await rowsOf(creditors, token, { names, says: [] }) : [];
  const money = allOf(owed.map((row) => creditors.moneyOf?.(row, []) ?? inCurrency(0, 'TZS')));
  return owed.length > 0 ? { name: `deni la ${names.map(({ name }) => name).join(' na ')}`, money } : null;
}

/** Of the accounts nobody names, those in the money that is needed. */
async function fundsOf(token: string, asked: AskedRecords, currency: string): Promise<readonly Funds[]> {
  const holders = holdersIn(asked);
  const ofSuppliers = holders.filter(({ kind }) => kind === 'supplier');
  // "Wese lipo la kutosha?": with whoever sells it.
  const sells = holders.length === 0 && asked.says.includes('diesel') && !asked.says.includes('debt') ? ['diesel'] : [];
  // Supplier balances take precedence: once a supplier is named as holder, or diesel sellers are
  // meant, bank accounts aren't read.
  if (ofSuppliers.length + sells.length > 0) {
    const rows = await rowsOf(supplierFunds, token, { names: ofSuppliers, says: sells });
    return rows.map((row) => ({
      name: supplierFunds.of?.supplier?.(row, [])[0] ?? '',
      money: supplierFunds.moneyOf?.(row, []) ?? inCurrency(0, 'TZS'),
    }));
  }
  const rows = await rowsOf(banks, token, { names: holders, leftOut: asked.leftOut, says: ['isOpen'] });
  // Accounts that somebody named are kept whatever their currency. Otherwise a payment in USD
  // looks only at USD accounts, so unlike sums aren't mixed.
  const usable = rows.filter((row) => holders.length > 0 || currencyOf(row) === currency);
  return usable.map((row) => ({
    name: banks.of?.bank?.(row, [])[0] ?? '',
    money: inCurrency(readableAmount(row.current_balance), currencyOf(row)),
  }));
}

const USED_DAYS = 30;

/**
 * How long money lasts, if as much is used each day as lately, or as somebody says: a supplier's for all that he sells, an
 * account's for what it was asked for.
 */
async function lastsAt(token: string, asked: AskedRecords, { name, money }: Funds): Promise<string> {
  const period = { from: isoDaysAgo(businessDay(), USED_DAYS), to: businessDay(), name: '' };
  const isOfAccount = isFromAccount(asked);
  const names = isOfAccount ? [] : [{ kind: 'supplier', name, id: '' } as const];
  // For a bank account, use is measured by the cost types asked about, whoever sold them. For a
  // supplier it's the other way round: the name above narrows the costs, not the type.
  const says = isOfAccount ? COST_TYPES.filter((type) => asked.says.includes(type)) : [];
  const used = await rowsOf(expenses, token, { names, says, period });
  const spent = sumOf(used, (cost) => expenses.moneyOf?.(cost, []).tzs ?? 0) / USED_DAYS;
  // With "each", the stated amount is the daily use; otherwise it's the average of the past days.
  // For example, 3,000,000 spent gives 100,000 a day, so a balance of 1,250,000 lasts 12.5 days
  // and 1,200,000 shows as 12.
  const aDay = asked.says.includes('each') ? (asked.limit?.exactly ?? 0) : Math.round(spent);
  const how = asked.says.includes('each') ? 'kwa siku' : `kwa siku, kama siku ${USED_DAYS} zilizopita`;
  // Each part ends with a space because the amount follows directly. For suppliers the text is
  // empty.
  const spentOn = says.map((type) => `gharama ${COST_WORDS[type][0]} `).join('na ');
  // Without daily use there is no number of days, and this test also prevents a division by zero.
  return aDay > 0
    ? `${name}: ${tzs(money.tzs)} · siku ${(money.tzs / aDay).toFixed(1).replace('.0', '')} (${spentOn}${tzs(aDay)} ${how})`
    : `${name}: ${tzs(money.tzs)} · hakuna matumizi ya siku ${USED_DAYS} zilizopita`;
}

/** Does what lies somewhere suffice for what shall be paid? Nothing is moved. */
export const tellEnough: TellRecords = async (token, asked) => {
  const isOfDays = asked.says.includes('lasts');
  // A question about how long money lasts has no payment to compare with, so needOf is skipped.
  const need = isOfDays ? null : await needOf(token, asked);
  // Without a need this is TZS, which also decides which unnamed accounts fundsOf keeps.
  const currency = need && need.money.usd > 0 ? 'USD' : 'TZS';
  const funds = await fundsOf(token, asked, currency);
  if (funds.length === 0) return { message: 'Salio la kulipia halijasomeka.' };
  // A need of zero is reported as nothing to pay, not as enough money, and the balances follow.
  if (!need || need.money.worth === 0) {
    const none = need ? [`Hakuna cha kulipa: ${need.name}.`] : [];
    const isOfUse =
      isOfDays || asked.says.includes('diesel') || holdersIn(asked).some(({ kind }) => kind === 'supplier');
    // Sorts by balance in TZS, before the days are known. toSorted returns a copy, so `funds`
    // keeps its order.
    const shortestFirst = funds.toSorted((a, b) => a.money.tzs - b.money.tzs);
    const lines = isOfUse
      ? await Promise.all(shortestFirst.map((each) => lastsAt(token, asked, each)))
      : funds.map(({ name, money }) => `${name}: ${moneyIn(money, currency)}`);
    return { message: [...none, 'Salio lililopo:', ...lines.map((line) => `• ${line}`)].join('\n') };
  }
  const amountIn = ({ tzs: inTzs, usd }: Money) => (currency === 'USD' ? usd : inTzs);
  const there = sumOf(funds, ({ money }) => amountIn(money));
  // Exactly enough counts as enough. With 5,000,000 there and 6,200,000 to pay, this is
  // -1,200,000, and the message turns the sign to show a shortfall of 1,200,000.
  const left = there - amountIn(need.money);
  const text = (amount: number) => formatMoneyWhole(amount, currency);
  const [first] = funds;
  const whose = funds.length === 1 ? first?.name : `akaunti ${funds.length}`;
  return {
    message: [
      left >= 0 ? `Inatosha: itabaki ${text(left)}.` : `Haitoshi: pungufu ${text(-left)}.`,
      `• Salio, ${whose}: ${text(there)}`,
      `• Ya kulipa${asked.limit ? '' : `, ${need.name}`}: ${text(amountIn(need.money))}`,
      'Ni hesabu tu: sijahamisha wala kulipa kitu.',
    ].join('\n'),
  };
};

const moneyIn = (money: Money, currency: string) =>
  formatMoneyWhole(currency === 'USD' ? money.usd : money.tzs, currency);
