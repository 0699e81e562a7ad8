import { ready } from '@/core/actions/loaded';
import { supplierRollupSlice } from '@/finance/suppliers/list/supplierRollupSlice';
import type { RecordKind } from '@/resource-list/contract/recordKind';
import { loadSlice } from '@/resource-list/engine/loadSlice';
import { readCardHeader } from '@/resource-list/frame/readCardHeader';
import { closeTestLists, openTestList } from '../../test/openTestList';

import { recordKinds } from './recordKinds';

beforeAll(() => jest.useFakeTimers());
afterEach(closeTestLists);

const NOTHING = () => {};

/** Whatever a button calls is there. */
const allHandlers: RecordKind = {
  id: 'debts',
  fits: () => false,
  handlers: () => ({
    openTransactionDetailModal: NOTHING,
    openBankAccountQuickDeposit: NOTHING,
    openInvoicePayment: NOTHING,
    exportProfessionalInvoicePdf: NOTHING,
    toggleInvoiceSelected: NOTHING,
    toggleSupplierPaySelected: NOTHING,
    startBankFlowEdit: NOTHING,
    deleteBankFlow: NOTHING,
  }),
};

function openCards(endpoint: string, role = 'Admin') {
  return openTestList({ endpoint, role, kinds: [...recordKinds, allHandlers] });
}

function buttons(endpoint: string, row: object, role?: string): string {
  const { titleAction, actions, moreActions } = readCardHeader(openCards(endpoint, role), { ...row });
  return [titleAction, ...actions, ...moreActions].flatMap((action) => action?.label ?? []).join(', ');
}

it.each([
  ['/invoices', { id: 1, status: 'open' }, 'Pay, Select, Invoice PDF', 'Select, Invoice PDF'],
  ['/invoices', { id: 1, status: 'Paid' }, 'Invoice PDF', 'Invoice PDF'],
  ['/bank-accounts', { id: 1 }, 'Deposit', ''],
  ['/balance-transfer', { id: 1 }, 'Edit, Delete', ''],
  ['/transactions', { id: 1 }, 'Show, Full detail', 'Show, Full detail'],
  ['/customers', { id: 1 }, '', ''],
])('offers on %s %j only what is there and allowed', (endpoint, row, forClerk, forViewer) => {
  expect(buttons(endpoint, row)).toBe(forClerk);
  expect(buttons(endpoint, row, 'Viewer')).toBe(forViewer);
});

it('shows what people say in the colours of what the record says', () => {
  const { status, rawStatus } = readCardHeader(openCards('/trips'), { id: 1, trip_status: 'closed' });
  expect([status, rawStatus]).toEqual(['Completed', 'closed']);
});

function figures(list: ReturnType<typeof openCards>, row: object): string {
  const { lines } = readCardHeader(list, { ...row });
  return lines.flatMap(({ value }) => value ?? []).join(' | ');
}

it('takes no unknown figure of a truck for zero', () => {
  const list = openCards('/trucks');
  const waiting = { id: 1, open_trip_count: 2 };
  expect(figures(list, waiting)).toBe('number was not stored | Loading | Loading | Loading | Loading | Loading');
  list.write(loadSlice, { loading: null });
  expect(figures(list, waiting)).toMatch(/^number was not stored( \| Unavailable){5}$/);
  expect(
    figures(list, { isOnTrip: 1, total_truck_invoice: 10, total_truck_expenses: '4', total_truck_monthly_indirect: 7 }),
  ).toBe('yes | TZS 4 | TZS 7 | TZS 11 | TZS 10 | TZS -1');
});

it('says what must be deposited for a supplier once the sums are there', () => {
  const list = openCards('/suppliers');
  const supplier = { id: 's', available_amount: '1,000' };
  expect(figures(list, supplier)).toBe('— | — | TZS 1,000');
  const rollups = new Map([['s', { total: 0, paid: 0, unpaid: 1500 }]]);
  list.write(supplierRollupSlice, { supplierExpenseRollups: ready(rollups) });
  expect(figures(list, supplier)).toBe('TZS 1,500 | TZS 500 | TZS 1,000');
  expect(figures(list, { ...supplier, available_amount: 9000 })).toBe('TZS 1,500 | TZS 0 | TZS 9,000');
  expect(figures(list, { id: 'other' })).toBe('TZS 0 | — | —');
});
