import { masterDataForms, saveMasterDataEdit, startMasterDataEdit } from '@/administration/master-data/masterData';
import { saveUserEdit, toggleUserEdit, userForms } from '@/administration/users/users';
import { LATEST_NOT_LOADED } from '@/core/json/mergeWithLatest';
import { beginCustomerEdit, customerForms, updateCustomer } from '@/finance/customers/customers';
import { invoiceEditForms, saveInvoiceEdit, startInvoiceEdit } from '@/finance/invoices/edit/invoiceActions';
import { saveStockOrder, stockOrderForms } from '@/finance/orders/form/saveStockOrder';
import { buildStockOrderDraft } from '@/finance/orders/form/stockOrderForm';
import { updatePersonalFinanceRecord } from '@/finance/personal/forms/personalActions';
import { beginPersonalRecordEdit, getPersonalForms } from '@/finance/personal/forms/personalForms';
import { saveSupplierEdit, startSupplierEdit, supplierForms } from '@/finance/suppliers/records/supplierWrites';
import { bankAccountForms, saveBankAccountEdit, startBankAccountEdit } from '@/finance/treasury/accounts/bankAccounts';
import { cashEditForms, saveCashEdit, startCashEdit } from '@/finance/treasury/movements/cashCorrections';
import { openTrailerEdit, trailerForms, updateTrailer } from '@/fleet/trucks/trailers/trailers';
import { currentDialog } from '@/platform/dialogs';
import type { RowAction } from '@/resource-list/contract/cardHeader';
import type { OpenList } from '@/resource-list/contract/openList';
import { loadReferenceLists } from '@/resource-list/engine/referenceLists';

import { closeTestLists, openTestList } from '../../test/openTestList';
import { setBuildConfig } from '../../test/platform/buildConfig';
import { answerRequests, sentRequests } from '../../test/platform/httpTransport';

const ID = '0f0d1c3e-5b7a-4c21-9d3e-1a2b3c4d5e6f';
const OWNER = '1f0d1c3e-5b7a-4c21-9d3e-1a2b3c4d5e6f';

beforeAll(() => jest.useFakeTimers());
beforeEach(() => setBuildConfig({ settings: { defaultApiBase: 'http://api.test/api' } }));
afterEach(() => {
  closeTestLists();
  for (let dialog = currentDialog(); dialog; dialog = currentDialog()) dialog.choices.forEach(dialog.answer);
});

/** Serves one record, at its own address and in its list. */
function serve(record: object): void {
  answerRequests(({ url }) => ({ data: { success: true, data: url.endsWith(ID) ? record : [record] } }));
}

async function written(): Promise<readonly unknown[]> {
  await jest.advanceTimersByTimeAsync(5000);
  return sentRequests.filter(({ method }) => method === 'PUT').map(({ body }) => body);
}

interface Correction {
  readonly endpoint: string;
  readonly record: object;
  readonly actions: readonly [start: RowAction, save: RowAction];
  type(list: OpenList): void;
  readonly sent: object;
}

it.each<Correction>([
  {
    endpoint: '/users',
    record: { role_id: 'r', first_name: 'Asha', last_name: 'Mushi', phone_number: '["0711000001","0711000002"]' },
    actions: [toggleUserEdit, saveUserEdit],
    type: (list) => userForms.getForm(list, ID).updateText('middle_name', 'Juma'),
    sent: { middle_name: 'Juma' },
  },
  {
    endpoint: '/stock-items',
    record: { name: 'Tyre', status: 'active', note: 'Old' },
    actions: [startMasterDataEdit, saveMasterDataEdit],
    type: (list) => masterDataForms.getForm(list, ID).updateText('note', ''),
    sent: { note: '', description: '' },
  },
  {
    endpoint: '/registration-names',
    record: { name: 'Nyota', company: 'Nyota Ltd', description: 'Old' },
    actions: [startMasterDataEdit, saveMasterDataEdit],
    type: (list) => masterDataForms.getForm(list, ID).updateText('name', 'Jua'),
    sent: { name: 'Jua' },
  },
  {
    endpoint: '/brands',
    record: { brand_name: 'cimc', brand_type: 'truck', brand_description: 'Old' },
    actions: [startMasterDataEdit, saveMasterDataEdit],
    type: (list) => masterDataForms.getForm(list, ID).updateText('status', 'trailer'),
    sent: { status: 'trailer', brand_type: 'trailer' },
  },
  {
    endpoint: '/cash-deposit',
    record: { amount: '1500.75', date: '2026-03-05', reference: 'R7', notes: 'Tyres' },
    actions: [startCashEdit, saveCashEdit],
    type: (list) => cashEditForms.getForm(list, ID).updateText('reference', ''),
    sent: { reference: '', reference_id: '' },
  },
  {
    endpoint: '/customers',
    record: { customer_name: 'Maua', phone_number: '0711000001', location: 'Tanga', email: 'a@maua.test' },
    actions: [beginCustomerEdit, updateCustomer],
    type: (list) => customerForms.getForm(list, ID).updateText('email', ''),
    sent: { email: '' },
  },
  {
    endpoint: '/suppliers',
    record: { supplier_name: 'Fundi', phone_number: '0711000001', location: 'Tanga' },
    actions: [startSupplierEdit, saveSupplierEdit],
    type: (list) => supplierForms.getForm(list, ID).updateText('location', 'Moshi'),
    sent: { location: 'Moshi' },
  },
])('a correction in $endpoint sends what was typed or emptied, and nothing else', async (correction) => {
  const { endpoint, record, actions, type, sent } = correction;
  const list = openTestList({ endpoint });
  const [start, save] = actions;
  const row = { id: ID, ...record };
  serve(row);
  start(list, row, list.reload);
  save(list, row, list.reload);
  expect(await written()).toEqual([]);
  start(list, row, list.reload);
  type(list);
  save(list, row, list.reload);
  expect(await written()).toEqual([sent]);
});

it.each<Correction & { readonly colleague: object; readonly told: string }>([
  {
    endpoint: '/invoices',
    record: { invoice_number: 'N-1', total_amount: 5_000_000, invoice_date: '2026-03-05', status: 'open' },
    actions: [startInvoiceEdit, saveInvoiceEdit],
    type: (list) => invoiceEditForms.getForm(list, ID).updateText('amount', '4,000,000'),
    colleague: { total_amount: 6_000_000 },
    told: 'TZS 6,000,000',
    sent: { total_amount: 4_000_000, total_amount_usd: 0 },
  },
  {
    endpoint: '/bank-accounts',
    record: { bank_name: 'CRDB', account_name: 'Harbo', account_number: '0152 1', currency: 'TZS' },
    actions: [startBankAccountEdit, saveBankAccountEdit],
    type: (list) => bankAccountForms.getForm(list, ID).updateText('account_number', '0152 2'),
    colleague: { account_number: '0152 3' },
    told: '0152 3',
    sent: { account_number: '0152 2' },
  },
  {
    endpoint: '/users',
    record: { role_id: 'r', first_name: 'Asha', last_name: 'Mushi', phone_number: '0711000001' },
    actions: [toggleUserEdit, saveUserEdit],
    type: (list) => userForms.getForm(list, ID).updateDraft({ role_id: 'clerk', role_query: 'Clerk' }),
    colleague: { role_id: 'a', role_name: 'Accountant' },
    told: 'Accountant',
    sent: { role_id: 'clerk' },
  },
  {
    endpoint: '/personal-expenses',
    record: { owner_id: OWNER, amount: 1000, account_id: 'usd', account_book_amount: 2, expense_date: '2026-03-05' },
    actions: [beginPersonalRecordEdit, updatePersonalFinanceRecord],
    type: (list) =>
      getPersonalForms(list)
        .getForm(list, ID)
        .updateDraft({ exchange_rate_tzs_per_usd: '250', account_book_amount: '4' }),
    colleague: { amount: 3000, account_book_amount: 6 },
    told: 'TZS 3,000, USD 6',
    sent: { account_book_amount: 12 },
  },
])('a field in $endpoint that a colleague has changed too is only sent after the user has read it', async (both) => {
  const { endpoint, record, actions, type, colleague, told, sent } = both;
  const list = openTestList({ endpoint });
  const [start, save] = actions;
  const row = { id: ID, ...record };
  start(list, row, list.reload);
  type(list);
  serve({ ...row, ...colleague });
  save(list, row, list.reload);
  expect(await written()).toEqual([]);
  expect(currentDialog()?.message).toContain(`changed this meanwhile: ${told}.`);
  save(list, row, list.reload);
  expect(await written()).toEqual([sent]);
});

it("nothing is saved if the latest record couldn't be loaded", async () => {
  const invoice = { id: ID, invoice_number: 'N-1', total_amount: 5_000_000, invoice_date: '2026-03-05' };
  const list = openTestList({ endpoint: '/invoices' });
  startInvoiceEdit(list, invoice, list.reload);
  invoiceEditForms.getForm(list, ID).updateText('amount', '4,000,000');
  answerRequests(({ method }) => (method === 'GET' ? { status: 500 } : { data: { success: true } }));
  saveInvoiceEdit(list, invoice, list.reload);
  await jest.advanceTimersByTimeAsync(60_000);
  expect(await written()).toEqual([]);
  expect(currentDialog()?.message).toBe(LATEST_NOT_LOADED);
});

it("a record on a later page of the server's list can be corrected", async () => {
  const customer = { id: ID, customer_name: 'Maua', phone_number: '0711000001', location: 'Tanga' };
  const list = openTestList({ endpoint: '/customers' });
  beginCustomerEdit(list, customer, list.reload);
  customerForms.getForm(list, ID).updateText('location', 'Moshi');
  answerRequests(({ url }) => {
    const isSecond = url.includes('page=2');
    const meta = { current_page: isSecond ? 2 : 1, last_page: 2 };
    return { data: { data: [isSecond ? customer : { ...customer, id: OWNER }], meta } };
  });
  updateCustomer(list, customer, list.reload);
  expect(await written()).toEqual([{ location: 'Moshi' }]);
});

it('a role that a colleague has taken away stays away', async () => {
  const user = { id: ID, role_id: 'r', first_name: 'Asha', last_name: 'Mushi', phone_number: '0711000001' };
  const withRoles = (...ids: readonly string[]) => ({ ...user, roles: ids.map((role_id) => ({ role_id })) });
  const list = openTestList({ endpoint: '/users' });
  toggleUserEdit(list, withRoles('pays', 'drives'), list.reload);
  userForms.getForm(list, ID).updateDraft({ additional_role_ids: ['pays', 'drives', 'plans'] });
  serve(withRoles('drives'));
  saveUserEdit(list, user, list.reload);
  expect(await written()).toEqual([{ additional_role_ids: ['drives', 'plans'] }]);
});

it("a role isn't added that can't be combined with the one a colleague has just given", async () => {
  const user = { id: ID, role_id: 'r', first_name: 'Asha', last_name: 'Mushi', phone_number: '0711000001' };
  const roles = ['Driver', 'Truck Owner'].map((name) => ({ id: name, name }));
  answerRequests(({ url }) => ({
    data: { data: url.includes('/roles') ? roles : [{ ...user, role_id: 'Truck Owner' }] },
  }));
  const list = openTestList({ endpoint: '/users' });
  await loadReferenceLists(list, ['roles']);
  toggleUserEdit(list, user, list.reload);
  userForms.getForm(list, ID).updateDraft({ additional_role_ids: ['Driver'] });
  saveUserEdit(list, user, list.reload);
  expect([await written(), currentDialog()?.message]).toEqual([[], expect.stringContaining('cannot be combined')]);
});

it('a server that takes only whole records gets the rest as a colleague has left it', async () => {
  const trailer = {
    id: ID,
    brand_id: 'b',
    owner_id: 'o',
    registration_name_id: 'n',
    registration_number: 'T 1 AAA',
    trailer_value: 900,
    trailer_decription: 'Flat',
  };
  const [diesel, oil] = [
    { item_id: 'diesel', quantity: 200, price: 2950 },
    { item_id: 'oil', quantity: 1, price: 8000 },
  ];
  const order = {
    id: ID,
    supplier_id: 's',
    order_person_id: 'p',
    order_date: '2026-03-05',
    ordered_items: [diesel, oil],
  };
  answerRequests(({ url }) => {
    const orderNow = { ...order, supplier_id: 's2', ordered_items: [{ ...diesel, quantity: '250.50' }, oil] };
    return {
      data: { success: true, data: url.includes('/trailers') ? [{ ...trailer, trailer_value: 1000 }] : orderNow },
    };
  });

  const trailers = openTestList({ endpoint: '/trailers' });
  openTrailerEdit(trailers, trailer, trailers.reload);
  trailerForms.getForm(trailers, ID).updateText('trailer_decription', '');
  updateTrailer(trailers, trailer, trailers.reload);
  expect(await written()).toMatchObject([{ trailer_value: 1000, trailer_decription: '', owner_id: 'o' }]);

  const orders = openTestList({ endpoint: '/stock-orders' });
  stockOrderForms.getForm(orders, ID).open(buildStockOrderDraft(order));
  const { lines } = stockOrderForms.getForm(orders, ID).state.draft;
  stockOrderForms.getForm(orders, ID).updateDraft({
    description: 'Tunduma',
    lines: lines.map((line) => (line.item.id === 'oil' ? { ...line, price: '9,000' } : line)),
  });
  saveStockOrder(orders, ID);
  const [, sent] = await written();
  expect(sent).toMatchObject({
    supplier_id: 's2',
    description: 'Tunduma',
    total_order_price: 747_975,
    ordered_items: [
      { quantity: 250.5, price: 2950 },
      { quantity: 1, price: 9000 },
    ],
  });
});

it.each([
  ['/employees', { name: 'Asha Mushi', title: 'Driver', designation_name: 'Driver' }, 'Asha Mushi'],
  ['/guarantors', { first_name: 'Juma', last_name: 'Ali' }, 'Juma Ali'],
  ['/stock-items', { item_name: 'Tyre', description: '12.00R20' }, 'Tyre'],
  ['/designations', { name: 'Staff', designation_name: 'Driver' }, 'Driver'],
])('the form for a record of %s opens with its name', (endpoint, record, name) => {
  const list = openTestList({ endpoint });
  startMasterDataEdit(list, { id: ID, ...record }, list.reload);
  expect(masterDataForms.getForm(list, ID).state.draft.name).toBe(name);
});
