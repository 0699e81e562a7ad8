import { clearModuleListMemory } from '@/core/caches/listCaches';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { viewStateSlice } from '@/resource-list/engine/viewStateSlice';
import { readCardHeader } from '@/resource-list/frame/readCardHeader';

import { closeTestLists, openTestList } from '../../../../test/openTestList';
import { answerRequests, sentRequests } from '../../../../test/platform/httpTransport';
import { longTexts } from '../../../../test/platform/longTextStore';
import { invoiceKind } from './invoiceKind';
import { selectedUnpaidInvoices, selectInvoices } from './invoiceSelection';
import { invoiceSlice } from './invoiceSlice';

const INVOICES = [
  { id: 1, invoice_number: 424, customer_name: 'Alpha', status: 'paid' },
  { id: 2, invoice_number: 428, customer_name: 'Beta Freight', customer_id: 'b', status: 'open', unpaid_amount: 5 },
  { id: 3, invoice_number: 500, customer_name: 'Beta Freight', status: 'open', unpaid_amount: 5 },
];

beforeAll(() => jest.useFakeTimers());
beforeEach(() => {
  longTexts.clear();
  clearModuleListMemory();
});
afterEach(closeTestLists);

const settle = (ms = 1000) => jest.advanceTimersByTimeAsync(ms);

/** `found` has the server's answer for each search text. */
async function openInvoices(rows: readonly JsonRecord[], found: Readonly<Record<string, readonly JsonRecord[]>> = {}) {
  answerRequests(({ url }) => {
    const search = new URL(url, 'http://api.test').searchParams.get('search');
    return { data: { data: search ? (found[search] ?? []) : rows } };
  });
  const list = openTestList({ endpoint: '/invoices', kinds: [invoiceKind] });
  await settle();
  const shown = () => list.rows('visible').map(({ invoice_number }) => invoice_number);
  const search = async (query: string) => {
    list.write(viewStateSlice, { query });
    await settle();
    return shown();
  };
  return { list, shown, search };
}

it('finds several numbers at once, and what only the server knows about an invoice', async () => {
  const { search } = await openInvoices(INVOICES, { cement: [{ id: 9, invoice_number: 90 }, INVOICES[0] ?? {}] });
  expect(await search('424 428')).toEqual([428, 424]);
  expect(await search('cement')).toEqual([90, 424]);
  expect(await search('cemen')).toEqual([]);
  const asked = sentRequests.length;
  await search('c');
  expect(sentRequests).toHaveLength(asked);
});

it('keeps the payments of an open invoice when a search answers, so that they can still be edited', async () => {
  const [invoice = {}] = INVOICES;
  const { list, search } = await openInvoices(INVOICES, { '424': [{ ...invoice, customer_name: 'Alpha Ltd' }] });
  const transactions = [{ id: 'p', amount_paid: 5 }];
  list.putRows([{ ...invoice, transactions }]);
  await search('424');
  expect(list.rows('visible')).toMatchObject([{ customer_name: 'Alpha Ltd', transactions }]);
});

it('pays only those selected invoices that the search finds, also if a filter hides them', async () => {
  const { list, search } = await openInvoices(INVOICES);
  selectInvoices(list, INVOICES);
  const toPay = () => selectedUnpaidInvoices(list).map(({ invoice_number }) => invoice_number);
  list.write(invoiceSlice, { invoiceStatusFilter: 'paid' });
  expect(toPay()).toEqual([428, 500]);
  await search('428');
  expect(toPay()).toEqual([428]);
});

it('filters by state, and by a customer with or without an id', async () => {
  const { list, shown } = await openInvoices(INVOICES);
  list.write(invoiceSlice, { invoiceStatusFilter: 'not_submitted' });
  expect(shown()).toEqual([500, 428]);
  list.write(invoiceSlice, { invoiceCustomerFilterId: 'custname:beta freight' });
  expect(shown()).toEqual([500]);
  list.write(invoiceSlice, {
    invoiceStatusFilter: 'all',
    invoiceCustomerFilterId: '',
    invoiceCustomerFilterText: ' Alph',
  });
  expect(shown()).toEqual([424]);
});

it('fills in the customers that only the report names', async () => {
  const { list } = await openInvoices([{ id: 1, invoice_number: 7 }]);
  answerRequests(({ url }) => ({
    data: { data: [{ id: 1, invoice_number: 7, customer_name: url.includes('/reports/') ? 'Gamma' : '' }] },
  }));
  void list.reload();
  await settle();
  expect(list.rows('visible')).toEqual([{ id: 1, invoice_number: 7, customer_name: 'Gamma' }]);
});

it.each([
  ['Accountant', ['pay', 'select', 'pdf']],
  ['Viewer', ['select', 'pdf']],
])('lets a %s select an unpaid invoice, and pay it where they may', (role, names) => {
  answerRequests(() => ({ data: { data: [] } }));
  const list = openTestList({ endpoint: '/invoices', kinds: [invoiceKind], role });
  const [paid = {}, unpaid = {}] = INVOICES;
  const actionsOf = (invoice: JsonRecord) => readCardHeader(list, invoice).actions.map(({ name }) => name);
  expect([actionsOf(unpaid), actionsOf(paid)]).toEqual([names, ['pdf']]);
});
