import { read } from '@e965/xlsx';
import { act, render, screen } from '@testing-library/react-native';

import { mutateAuthedResource } from '@/core/http/authedCalls';
import { currentDialog } from '@/platform/dialogs';
import { isPartyActive } from '@/records/parties/party';
import { OpenListContext } from '@/resource-list/engine/useOpenList';
import { viewStateSlice } from '@/resource-list/engine/viewStateSlice';

import { closeTestLists, openTestList } from '../../../test/openTestList';
import { setBuildConfig } from '../../../test/platform/buildConfig';
import { storedFiles } from '../../../test/platform/fileStore';
import { printedDocuments, setHtmlPrinter } from '../../../test/platform/htmlPrinter';
import { type Answer, answerRequests, sentRequests } from '../../../test/platform/httpTransport';
import { setShareSheet } from '../../../test/platform/shareSheet';
import { CustomerDetails } from './CustomerDetails';
import { type CustomerDraft, emptyCustomerDraft, validateCustomerFields } from './customerForm';
import { toggleCustomerStatus } from './customers';
import {
  loadCustomerInvoices,
  reloadOpenCustomerStatements,
  watchCustomerInvoiceChanges,
} from './statement/customerInvoices';
import { exportCustomerStatement } from './statement/statementExports';

beforeAll(() => jest.useFakeTimers());
beforeEach(() => setBuildConfig({ settings: { defaultApiBase: 'http://api.test/api' } }));
afterEach(closeTestLists);

const settle = () => jest.advanceTimersByTimeAsync(60_000);
const FILLED = { ...emptyCustomerDraft, customer_name: 'Beta', phone_number: '0700100100', location: 'Tanga' };

it.each<[Partial<CustomerDraft>, readonly string[]]>([
  [{}, []],
  [{ customer_name: ' ', phone_number: '', location: '' }, ['customer_name', 'location', 'phone_number']],
  [{ phone_number: '+2557001001000', email: 'beta@example' }, ['email', 'phone_number']],
  [{ customer_type: 'Company', contact_person_phone: '070010010' }, ['contact_person_name', 'contact_person_phone']],
])('checks a customer with %j', (change, wrong) => {
  expect(Object.keys(validateCustomerFields({ ...FILLED, ...change })).sort()).toEqual(wrong);
});

it.each([
  [{}, true],
  [{ status: 'Active', is_active: false }, true],
  [{ status: null, is_active: false }, false],
  [{ active: 0 }, false],
  [{ status: 'Inactive' }, false],
])('reads whether a customer is in use from %j', (customer, isActive) => {
  expect(isPartyActive(customer)).toBe(isActive);
});

it.each<[string, Answer, string, string]>([
  ['the server has no address that flips the status', { status: 404, data: {} }, 'active', 'Customer status updated.'],
  ['a colleague was faster', { data: { data: { status: 'inactive' } } }, 'active', 'Customer status updated.'],
  [
    'it stays inactive',
    { data: { data: { status: 'inactive' } } },
    'inactive',
    'The status is still inactive. Try again.',
  ],
])('names the status of a customer who is activated when %s', async (_case, flipped, status, message) => {
  answerRequests(({ url }) => (url.includes('/status/') ? flipped : { data: { data: { status } } }));
  const list = openTestList({ endpoint: '/customers' });
  toggleCustomerStatus(list, { id: 'b', status: 'inactive' }, async () => {});
  await settle();
  expect(sentRequests.findLast(({ method }) => method === 'PUT')).toMatchObject({
    body: { status: 'active', is_active: 1 },
  });
  expect(currentDialog()?.message).toBe(message);
  currentDialog()?.answer({ label: 'OK', value: undefined });
});

it('reads the invoices of a customer once, and again after a payment; without them no statement leaves', async () => {
  let answer: object = { data: { data: [{ id: 1 }] } };
  answerRequests(({ method, url }) => (method === 'GET' && url.includes('/invoices/') ? answer : { data: {} }));
  const list = openTestList({ endpoint: '/customers' });
  watchCustomerInvoiceChanges(list);
  const reads = () => sentRequests.filter(({ url }) => url.includes('/invoices/customers/b')).length;
  const load = async () => {
    void loadCustomerInvoices(list, 'b');
    void loadCustomerInvoices(list, 'b');
    await settle();
  };
  await load();
  await load();
  expect(reads()).toBe(1);
  void mutateAuthedResource('POST', '/transactions/1', 't', {});
  await settle();
  await load();
  expect(reads()).toBe(2);
  // The app gets no notice of a colleague's payment, so statements reload when the list comes to the front.
  reloadOpenCustomerStatements(list);
  await load();
  expect(reads()).toBe(3);

  void mutateAuthedResource('PUT', '/invoices/1', 't', {});
  await settle();
  answer = { status: 422, data: { message: 'Not just now.' } };
  void exportCustomerStatement(list, { id: 'b', customer_name: 'Beta' }, 'pdf');
  await settle();
  expect(currentDialog()).toMatchObject({ title: 'Export failed', message: 'Not just now.' });
});

it.each(['pdf', 'xlsx', 'screen'] as const)('has a statement of the chosen days as %s', async (format) => {
  const invoices = ['2026-02-28', '2026-03-31'].map((invoice_date) => ({
    id: invoice_date,
    invoice_number: `INV of ${invoice_date}`,
    invoice_date,
    total_amount: 5,
  }));
  answerRequests(({ url }) => ({ data: { data: url.includes('/invoices/') ? invoices : [] } }));
  setShareSheet();
  setHtmlPrinter();
  storedFiles.clear();
  const list = openTestList({ endpoint: '/customers' });
  list.write(viewStateSlice, { listDateFilter: { mode: 'range', from: '2026-03-01', to: '2026-03-31' } });
  const customer = { id: 'b', customer_name: 'Beta' };
  if (format === 'screen') {
    void loadCustomerInvoices(list, 'b');
    render(
      <OpenListContext value={list}>
        <CustomerDetails row={customer} rowId="b" />
      </OpenListContext>,
    );
  } else void exportCustomerStatement(list, customer, format);
  await act(settle);
  const texts = {
    pdf: () => printedDocuments[0]?.html,
    xlsx: () => workbookText([...storedFiles.values()][0]),
    screen: () => JSON.stringify(screen.toJSON()),
  };
  const text = texts[format]();
  expect(text).toContain('INV of 2026-03-31');
  expect(text).not.toContain('INV of 2026-02-28');
  if (format === 'pdf') expect(text).toMatch(/<h1>Customer statement — Beta: 1 Mar\w* 2026 – 31 Mar\w* 2026</);
});

function workbookText(file: string | Uint8Array | undefined): string {
  const book = read(file, { type: typeof file === 'string' ? 'binary' : 'array' });
  return JSON.stringify(Object.values(book.Sheets));
}
