import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { businessDay } from '@/core/time/businessTime';
import { readOrderSortDate, readOrderSupplierId, readOrderUnpaidTzs } from '@/records/orders/stockOrders';

import { orderNumber, orderSupplierName } from '../orders/unpaidOrders';
import { firstLines, moneyPair, sumOf, tzs, WHOLE_LIST } from '../reading/answerTexts';
import { loadUnpaidInvoices, loadUnpaidOrders, readCostsOf, readList } from '../reading/companyLists';
import { daysBetween } from '../reading/days';
import { createSources, SOURCE } from '../reading/sources';
import type { TripCost } from '../trip-costs/tripCost';
import { bookedTwice, readUnpaidCosts, type UnpaidCost } from './unpaidCosts';
import { groupUnpaidInvoicesByParty, oldestDay, readUnpaidInvoices } from './unpaidInvoices';

const SLOW = { timeoutMs: 60_000, priority: true };
const ALL_PAID = 'Hakuna invoice ambayo haijalipwa kwenye mfumo.';

function ageOf(day: string, today: string): string {
  return day && ` · ya zamani siku ${daysBetween(day, today)}`;
}

export async function answerWeOwe(token: string): Promise<string> {
  const today = businessDay();
  const sources = createSources();
  const [orders, costs, suppliers] = await Promise.all([
    loadUnpaidOrders(token),
    sources.read(SOURCE.supplierDebts, readUnpaidCosts(token)),
    sources.read(SOURCE.suppliers, readList('/suppliers', token, SLOW)),
  ]);
  const names = new Map(suppliers?.map(({ id, supplier_name }) => [fieldText(id), fieldText(supplier_name)]));
  const owedCosts = costs && [...costs.ofTrips, ...costs.monthly];
  const owed = owedForOrders(orders, (id) => names.get(id) || 'Supplier');
  return [
    'Tunadaiwa na nani (kutoka mfumo):',
    '',
    `Order za supplier hazijalipwa: ${tzs(sumOf(owed, ({ unpaid }) => unpaid))} · order ${orders.length} · supplier ${owed.length}`,
    ...firstLines(
      owed.map(
        ({ name, unpaid, count, oldest }) => `• ${name}: ${tzs(unpaid)} · order ${count}${ageOf(oldest, today)}`,
      ),
      WHOLE_LIST,
    ),
    ...(owedCosts ? ['', ...costLines(owedCosts), ...bookedTwice(orders.map(orderNumber), owedCosts)] : []),
    ...sources.unreadLines(),
  ].join('\n');
}

function owedForOrders(orders: readonly JsonRecord[], nameOf: (supplierId: string) => string) {
  const suppliers = new Map<string, { name: string; unpaid: number; count: number; oldest: string }>();
  for (const order of orders) {
    const name = orderSupplierName(order) || nameOf(readOrderSupplierId(order));
    const known = suppliers.get(name) ?? { name, unpaid: 0, count: 0, oldest: '' };
    suppliers.set(name, {
      name,
      unpaid: known.unpaid + readOrderUnpaidTzs(order),
      count: known.count + 1,
      oldest: oldestDay(known.oldest, readOrderSortDate(order)),
    });
  }
  return [...suppliers.values()].sort((a, b) => b.unpaid - a.unpaid);
}

function costLines(costs: readonly UnpaidCost[]): readonly string[] {
  const count = new Set(costs.map(({ supplier }) => supplier)).size;
  return [
    `Expenses zenye deni kwa supplier: ${tzs(sumOf(costs, ({ open }) => open))} · supplier ${count}`,
    ...largestSums(
      costs,
      ({ supplier }) => supplier,
      ({ open }) => open,
      WHOLE_LIST,
    ),
  ];
}

export async function answerOwedToUs(token: string): Promise<string> {
  const today = businessDay();
  const invoices = readUnpaidInvoices(await loadUnpaidInvoices(token));
  if (invoices.length === 0) return ALL_PAID;
  const lines = groupUnpaidInvoicesByParty(invoices).map(
    ({ name, count, oldest, ...owed }) =>
      `• ${name}: ${moneyPair(owed.tzs, owed.usd)} · invoice ${count}${ageOf(oldest, today)}`,
  );
  return [
    `Tunaowadai (invoice hazijalipwa ${invoices.length}): ${unpaidPair(invoices)}`,
    '',
    ...firstLines(lines, WHOLE_LIST),
  ].join('\n');
}

function unpaidPair(invoices: ReturnType<typeof readUnpaidInvoices>): string {
  return moneyPair(
    sumOf(invoices, (invoice) => invoice.tzs),
    sumOf(invoices, (invoice) => invoice.usd),
  );
}

export async function answerUnpaidInvoices(token: string): Promise<string> {
  const today = businessDay();
  const invoices = readUnpaidInvoices(await loadUnpaidInvoices(token));
  if (invoices.length === 0) return ALL_PAID;
  const oldestFirst = [...invoices].sort((a, b) => (a.day < b.day ? -1 : Number(a.day > b.day)));
  const lines = oldestFirst.map(({ number, party, day, ...owed }) => {
    const since = day && ` · ${day} (siku ${daysBetween(day, today)})`;
    return `• ${number} · ${party} · ${moneyPair(owed.tzs, owed.usd)}${since}`;
  });
  return [
    `Invoice hazijalipwa: ${invoices.length} · ${unpaidPair(invoices)}`,
    '',
    'Za zamani kwanza:',
    ...firstLines(lines, 12, ' Sema "Nani tunamdai" kuona kwa mteja.'),
  ].join('\n');
}

export async function answerSpentToday(token: string): Promise<string> {
  const today = businessDay();
  const costs = await readCostsOf(token, today);
  if (costs.length === 0) return `Hakuna expense iliyoandikwa leo (${today}).`;
  const amountOf = ({ amount }: TripCost) => amount;
  const total = sumOf(costs, amountOf);
  const paid = sumOf(costs, (cost) => cost.paid);
  return [
    `Gharama zilizoandikwa leo (${today}): ${tzs(total)} · mistari ${costs.length}`,
    `• Imelipwa: ${tzs(paid)} · bado: ${tzs(Math.max(0, total - paid))}`,
    '',
    'Kwa aina:',
    ...largestSums(costs, ({ type }) => type || 'Other', amountOf, 6),
    '',
    'Kwa lori:',
    ...largestSums(costs, ({ truck }) => truck || 'Bila lori', amountOf, 5),
    '',
    'Hizi ni expenses za safari/lori pekee (si malipo ya order wala benki).',
  ].join('\n');
}

function largestSums<Cost>(
  costs: readonly Cost[],
  nameOf: (cost: Cost) => string,
  sizeOf: (cost: Cost) => number,
  most: number,
): readonly string[] {
  const sums = new Map<string, number>();
  for (const cost of costs) sums.set(nameOf(cost), (sums.get(nameOf(cost)) ?? 0) + sizeOf(cost));
  const lines = [...sums].sort(([, a], [, b]) => b - a).map(([name, amount]) => `• ${name}: ${tzs(amount)}`);
  return firstLines(lines, most);
}
