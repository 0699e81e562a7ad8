import { masterDataForms, saveMasterDataEdit, startMasterDataEdit } from '@/administration/master-data/masterData';
import { saveUserEdit, toggleUserEdit, userForms } from '@/administration/users/users';
import { beginCustomerEdit, customerForms, updateCustomer } from '@/finance/customers/customers';
import { saveStockOrder, stockOrderForms } from '@/finance/orders/form/saveStockOrder';
import { stockOrderDraftOf } from '@/finance/orders/form/stockOrderForm';
import { saveSupplierEdit, startSupplierEdit, supplierForms } from '@/finance/suppliers/records/supplierWrites';
import { cashEditForms, saveCashEdit, startCashEdit } from '@/finance/treasury/movements/cashCorrections';
import { openTrailerEdit, trailerForms, updateTrailer } from '@/fleet/trucks/trailers/trailers';
import type { RowAction } from '@/resource-list/contract/cardHeader';
import type { OpenList } from '@/resource-list/contract/openList';

import { closeTestLists, openTestList } from '../../test/openTestList';
import { setBuildConfig } from '../../test/platform/buildConfig';
import { answerRequests, sentRequests } from '../../test/platform/httpTransport';

const ID = 'x1';

beforeAll(() => jest.useFakeTimers());
beforeEach(() => setBuildConfig({ settings: { defaultApiBase: 'http://api.test/api' } }));
afterEach(closeTestLists);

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
    type: (list) => userForms.at(list, ID).typeText('middle_name', 'Juma'),
    sent: { middle_name: 'Juma' },
  },
  {
    endpoint: '/stock-items',
    record: { name: 'Tyre', status: 'active', note: 'Old' },
    actions: [startMasterDataEdit, saveMasterDataEdit],
    type: (list) => masterDataForms.at(list, ID).typeText('note', ''),
    sent: { note: '', description: '' },
  },
  {
    endpoint: '/registration-names',
    record: { name: 'Nyota', company: 'Nyota Ltd', description: 'Old' },
    actions: [startMasterDataEdit, saveMasterDataEdit],
    type: (list) => masterDataForms.at(list, ID).typeText('name', 'Jua'),
    sent: { name: 'Jua' },
  },
  {
    endpoint: '/brands',
    record: { brand_name: 'cimc', brand_type: 'truck', brand_description: 'Old' },
    actions: [startMasterDataEdit, saveMasterDataEdit],
    type: (list) => masterDataForms.at(list, ID).typeText('status', 'trailer'),
    sent: { status: 'trailer', brand_type: 'trailer' },
  },
  {
    endpoint: '/cash-deposit',
    record: { amount: '1500.75', date: '2026-03-05', reference: 'R7', notes: 'Tyres' },
    actions: [startCashEdit, saveCashEdit],
    type: (list) => cashEditForms.at(list, ID).typeText('reference', ''),
    sent: { reference: '', reference_id: '' },
  },
  {
    endpoint: '/customers',
    record: { customer_name: 'Maua', phone_number: '0711000001', location: 'Tanga', email: 'a@maua.test' },
    actions: [beginCustomerEdit, updateCustomer],
    type: (list) => customerForms.at(list, ID).typeText('email', ''),
    sent: { email: '' },
  },
  {
    endpoint: '/suppliers',
    record: { supplier_name: 'Fundi', phone_number: '0711000001', location: 'Tanga' },
    actions: [startSupplierEdit, saveSupplierEdit],
    type: (list) => supplierForms.at(list, ID).typeText('location', 'Moshi'),
    sent: { location: 'Moshi' },
  },
])('a correction in $endpoint sends what was typed or emptied, and nothing else', async (correction) => {
  const { endpoint, record, actions, type, sent } = correction;
  answerRequests(() => ({ data: { success: true, data: {} } }));
  const list = openTestList({ endpoint });
  const [start, save] = actions;
  const row = { id: ID, ...record };
  start(list, row, list.reload);
  save(list, row, list.reload);
  expect(await written()).toEqual([]);
  start(list, row, list.reload);
  type(list);
  save(list, row, list.reload);
  expect(await written()).toEqual([sent]);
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
  const line = { item_id: 'diesel', quantity: '250.50', price: 2950 };
  const order = { id: ID, supplier_id: 's', order_person_id: 'p', order_date: '2026-03-05', ordered_items: [line] };
  answerRequests(({ url }) => {
    const now = url.includes('/trailers') ? [{ ...trailer, trailer_value: 1000 }] : { ...order, supplier_id: 's2' };
    return { data: { success: true, data: now } };
  });

  const trailers = openTestList({ endpoint: '/trailers' });
  openTrailerEdit(trailers, trailer, trailers.reload);
  trailerForms.at(trailers, ID).typeText('trailer_decription', '');
  updateTrailer(trailers, trailer, trailers.reload);
  expect(await written()).toMatchObject([{ trailer_value: 1000, trailer_decription: '', owner_id: 'o' }]);

  const orders = openTestList({ endpoint: '/stock-orders' });
  stockOrderForms.at(orders, ID).open(stockOrderDraftOf(order));
  stockOrderForms.at(orders, ID).typeText('description', 'Tunduma');
  saveStockOrder(orders, ID);
  const [, sent] = await written();
  expect(sent).toMatchObject({
    supplier_id: 's2',
    description: 'Tunduma',
    total_order_price: 738_975,
    ordered_items: [{ quantity: 250.5, price: 2950 }],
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
  expect(masterDataForms.at(list, ID).state.draft.name).toBe(name);
});
