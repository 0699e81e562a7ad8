import { businessDay } from '@/core/time/businessTime';
import { firstLines, moneyPair, sumOf, tzs, WHOLE_LIST } from '../reading/answerTexts';
import { loadUnpaidInvoices, readCostsOf } from '../reading/companyLists';
import { daysBetween } from '../reading/days';
import type { TripCost } from '../trip-costs/tripCost';
import { groupUnpaidInvoicesByParty, readUnpaidInvoices } from './unpaidInvoices';

const ALL_PAID = 'Hakuna invoice ambayo haijalipwa kwenye mfumo.';

function ageOf(day: string, today: string): string {
  return day && ` · ya zamani siku ${daysBetween(day, today)}`;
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
