import type { JsonRecord } from '@/core/json/jsonRecord';
import { loadStateSlice } from '@/resource-list/engine/loadStateSlice';

import { closeTestLists, openTestList } from '../../../../test/openTestList';
import { setBuildConfig } from '../../../../test/platform/buildConfig';
import { answerRequests, sentRequests } from '../../../../test/platform/httpTransport';
import { invoiceKind } from '../list/invoiceKind';
import { buildInvoiceCsv } from './invoiceExportFiles';

beforeAll(() => jest.useFakeTimers());
beforeEach(() => setBuildConfig({ settings: { defaultApiBase: 'http://api.test/api' } }));
afterEach(closeTestLists);

const INVOICES = Array.from({ length: 40 }, (_, id) => ({
  id: `i${id}`,
  invoice_number: `N${id}`,
  customer_name: id === 30 ? '' : 'Beta',
  invoice_name: 'Harbo',
  registration_number: 'T 1',
  route_from: 'Dar es Salaam',
}));

it.each([
  ['the list says it all but for one row', { customer_name: 'Beta' }, 11],
  ['the list leaves a fact out', { customer_name: 'Beta', truck_registration_name: 'Harbo' }, 40],
])('waits for all pages, and asks for the invoices themselves where %s', async (_case, record, asked) => {
  answerRequests(({ url }) => {
    const id = /\/invoices\/(i\d+)$/.exec(url)?.[1];
    const invoice: JsonRecord | undefined = INVOICES.find((each) => each.id === id);
    if (invoice) return { data: { data: { ...invoice, ...record } } };
    return { data: { data: url.includes('/invoices') ? INVOICES : [] } };
  });
  const list = openTestList({ endpoint: '/invoices', kinds: [invoiceKind] });
  await jest.advanceTimersByTimeAsync(1000);
  const all = list.rows('loaded');
  list.write(loadStateSlice, { rows: all.slice(0, 5), loading: 'rest' });
  const file = buildInvoiceCsv(list);
  await jest.advanceTimersByTimeAsync(1000);
  list.write(loadStateSlice, { rows: all, loading: null });
  await jest.advanceTimersByTimeAsync(60_000);
  const answer = await file;
  expect('csv' in answer && answer.csv.match(/"Beta"/g)).toHaveLength(40);
  expect(sentRequests.filter(({ url }) => /\/invoices\/i\d+$/.test(url))).toHaveLength(asked);
});

it('asks for each invoice of which the list leaves out whether it was submitted', async () => {
  const invoices = INVOICES.map((invoice) => ({ ...invoice, customer_name: 'Beta', unpaid_amount: 5 }));
  answerRequests(({ url }) => {
    const place = invoices.findIndex(({ id }) => url.endsWith(`/invoices/${id}`));
    if (place < 0) return { data: { data: url.includes('/invoices') ? invoices : [] } };
    return { data: { data: { ...invoices[place], invoice_submitted_on: place < 20 ? null : '2026-03-05' } } };
  });
  const list = openTestList({ endpoint: '/invoices', kinds: [invoiceKind] });
  await jest.advanceTimersByTimeAsync(1000);
  const file = buildInvoiceCsv(list);
  await jest.advanceTimersByTimeAsync(60_000);
  const answer = await file;
  expect('csv' in answer && answer.csv.match(/"Submitted"/g)).toHaveLength(20);
});
