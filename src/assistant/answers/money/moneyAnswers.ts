/*
 * Answers questions about money owed by the company, money owed to it and what was spent today, as
 * Swahili text. Each answer loads its own records, sums them, groups or sorts them and shows the
 * largest or oldest first, with a limit on the lines. Totals are taken before the lines are cut,
 * so they can exceed the sum of what is listed. Order debts and expense debts to suppliers are
 * kept apart, because some orders appear in both.
 */
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { amountOrZero } from '@/core/money/amounts';
import { businessDay } from '@/core/time/businessTime';
import { readOrderSortDate, readOrderSupplierId, readOrderUnpaidTzs } from '@/records/orders/stockOrders';

import { readOrderSupplierName } from '../orders/unpaidOrders';
import { ANSWER_SOURCE_NAMES, createAnswerSources } from '../reading/answerSources';
import { moneyPair, sumOf, truncateLines, tzs } from '../reading/answerTexts';
import { loadApiRows, loadCostsForPeriod, loadUnpaidInvoices, loadUnpaidOrders } from '../reading/companyLists';
import { daysBetween } from '../reading/days';
import type { TripCost } from '../trip-costs/tripCost';
import { groupUnpaidInvoicesByParty, oldestDay, readUnpaidInvoices } from './unpaidInvoices';

/**
 * Gives the two supplier requests of answerWeOwe up to 60 seconds.
 */
const SLOW = { timeoutMs: 60_000, priority: true };
const ALL_PAID = 'Hakuna invoice ambayo haijalipwa kwenye mfumo.';

/**
 * An empty day gives an empty text, so the age is simply left out of the line.
 */
function ageOf(day: string, today: string): string {
  return day && ` · ya zamani siku ${daysBetween(day, today)}`;
}

export async function answerWeOwe(token: string): Promise<string> {
  const today = businessDay();
  const sources = createAnswerSources();
  // Only the orders are required: if they fail to load, the whole answer fails. Debts and supplier
  // names may be missing, and the text is built without them.
  const [orders, debts, suppliers] = await Promise.all([
    loadUnpaidOrders(token),
    sources.read(
      ANSWER_SOURCE_NAMES.supplierDebts,
      loadApiRows('/expenses/suppliers-expense-rollup-by-supplier', token, SLOW),
    ),
    sources.read(ANSWER_SOURCE_NAMES.suppliers, loadApiRows('/suppliers', token, SLOW)),
  ]);
  // If the suppliers couldn't be read, this is an empty map, and nameOf falls back to "Supplier"
  // for each id.
  const names = new Map(suppliers?.map(({ id, supplier_name }) => [fieldText(id), fieldText(supplier_name)]));
  const nameOf = (id: string) => names.get(id) || 'Supplier';
  const owed = owedForOrders(orders, nameOf);
  // The sum and the order count cover all orders, while the list stops at 8 suppliers. debtLines
  // gets null as `nameOf` when suppliers are unread, since its lines have no other source of
  // names.
  return [
    'Tunadaiwa na nani (kutoka mfumo):',
    '',
    `Order za supplier hazijalipwa: ${tzs(sumOf(owed, ({ unpaid }) => unpaid))} · order ${orders.length}`,
    ...owed
      .slice(0, 8)
      .map(({ name, unpaid, count, oldest }) => `• ${name}: ${tzs(unpaid)} · order ${count}${ageOf(oldest, today)}`),
    ...(debts ? ['', ...debtLines(debts, suppliers && nameOf)] : []),
    ...sources.unreadLines(),
  ].join('\n');
}

function owedForOrders(orders: readonly JsonRecord[], nameOf: (supplierId: string) => string) {
  const suppliers = new Map<string, { name: string; unpaid: number; count: number; oldest: string }>();
  for (const order of orders) {
    // Groups by name, not by id, so an order that carries the name joins those whose name was
    // looked up. Orders with neither end up together under "Supplier".
    const name = readOrderSupplierName(order) || nameOf(readOrderSupplierId(order));
    const known = suppliers.get(name) ?? { name, unpaid: 0, count: 0, oldest: '' };
    // Orders of 300,000 and 200,000 for one name become a single entry with 500,000 unpaid and a
    // count of 2. The oldest day starts empty and is updated with each order.
    suppliers.set(name, {
      name,
      unpaid: known.unpaid + readOrderUnpaidTzs(order),
      count: known.count + 1,
      oldest: oldestDay(known.oldest, readOrderSortDate(order)),
    });
  }
  return [...suppliers.values()].sort((a, b) => b.unpaid - a.unpaid);
}

/**
 * Unpaid expenses by supplier. Some orders are also recorded as expenses, so this sum is never added to that of the
 * orders. Without the suppliers' names, only the sum is shown.
 */
function debtLines(debts: readonly JsonRecord[], nameOf: ((supplierId: string) => string) | null): readonly string[] {
  const owed = debts
    .map(({ supplier_id, unpaid }) => ({ id: fieldText(supplier_id), unpaid: amountOrZero(unpaid) }))
    .filter(({ unpaid }) => unpaid > 0)
    .sort((a, b) => b.unpaid - a.unpaid);
  return [
    `Expenses zenye deni kwa supplier: ${tzs(sumOf(owed, ({ unpaid }) => unpaid))}`,
    ...(nameOf ? owed.slice(0, 8).map(({ id, unpaid }) => `• ${nameOf(id)}: ${tzs(unpaid)}`) : []),
    '',
    'Kumbuka: baadhi ya order (direct/indirect) pia zinaonekana kama expense, kwa hiyo usijumlishe orodha mbili hizi.',
  ];
}

export async function answerOwedToUs(token: string): Promise<string> {
  const today = businessDay();
  const invoices = readUnpaidInvoices(await loadUnpaidInvoices(token));
  if (invoices.length === 0) return ALL_PAID;
  // The amounts stay in `owed`, so that the party's `tzs` doesn't hide the imported tzs formatter.
  const lines = groupUnpaidInvoicesByParty(invoices).map(
    ({ name, count, oldest, ...owed }) =>
      `• ${name}: ${moneyPair(owed.tzs, owed.usd)} · invoice ${count}${ageOf(oldest, today)}`,
  );
  return [
    `Tunaowadai (invoice hazijalipwa ${invoices.length}): ${unpaidPair(invoices)}`,
    '',
    ...truncateLines(lines, 10),
  ].join('\n');
}

function unpaidPair(invoices: ReturnType<typeof readUnpaidInvoices>): string {
  // Shillings and dollars are summed separately and shown as a pair, without conversion.
  return moneyPair(
    sumOf(invoices, (invoice) => invoice.tzs),
    sumOf(invoices, (invoice) => invoice.usd),
  );
}

export async function answerUnpaidInvoices(token: string): Promise<string> {
  const today = businessDay();
  const invoices = readUnpaidInvoices(await loadUnpaidInvoices(token));
  if (invoices.length === 0) return ALL_PAID;
  // Sorts a copy by comparing the days as text, which needs year, month, day order. Invoices
  // without a day come first, because an empty text is less than any other.
  const oldestFirst = [...invoices].sort((a, b) => (a.day < b.day ? -1 : Number(a.day > b.day)));
  const lines = oldestFirst.map(({ number, party, day, ...owed }) => {
    // Without a day, both the date and the age are left out.
    const since = day && ` · ${day} (siku ${daysBetween(day, today)})`;
    return `• ${number} · ${party} · ${moneyPair(owed.tzs, owed.usd)}${since}`;
  });
  return [
    `Invoice hazijalipwa: ${invoices.length} · ${unpaidPair(invoices)}`,
    '',
    'Za zamani kwanza:',
    ...truncateLines(lines, 12, ' Sema "Nani tunamdai" kuona kwa mteja.'),
  ].join('\n');
}

export async function answerSpentToday(token: string): Promise<string> {
  const today = businessDay();
  const costs = await loadCostsForPeriod(token, today);
  if (costs.length === 0) return `Hakuna expense iliyoandikwa leo (${today}).`;
  const total = sumOf(costs, ({ amount }) => amount);
  // Paid can exceed the total, so the remainder below is held at zero: with 100,000 recorded and
  // 120,000 paid, it shows 0 as still due.
  const paid = sumOf(costs, (cost) => cost.paid);
  return [
    `Gharama zilizoandikwa leo (${today}): ${tzs(total)} · mistari ${costs.length}`,
    `• Imelipwa: ${tzs(paid)} · bado: ${tzs(Math.max(0, total - paid))}`,
    '',
    'Kwa aina:',
    ...formatLargestSums(costs, ({ type }) => type || 'Other', 6),
    '',
    'Kwa lori:',
    ...formatLargestSums(costs, ({ truck }) => truck || 'Bila lori', 5),
    '',
    'Hizi ni expenses za safari/lori pekee (si malipo ya order wala benki).',
  ].join('\n');
}

/**
 * Sums the costs by whatever name `nameOf` returns, so the same code serves cost types and trucks.
 * Costs of 50,000 and 30,000 for one truck give one line of 80,000. Sums beyond `most` are dropped
 * without a remark, and equal sums keep the order in which their names first appeared.
 */
export function formatLargestSums(
  costs: readonly TripCost[],
  nameOf: (cost: TripCost) => string,
  most: number,
): readonly string[] {
  const sums = new Map<string, number>();
  for (const cost of costs) sums.set(nameOf(cost), (sums.get(nameOf(cost)) ?? 0) + cost.amount);
  return [...sums]
    .sort(([, a], [, b]) => b - a)
    .slice(0, most)
    .map(([name, amount]) => `• ${name}: ${tzs(amount)}`);
}
