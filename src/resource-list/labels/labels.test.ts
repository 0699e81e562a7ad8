import { endpointAwareMeta } from './rowMeta';
import { rowSearchText } from './rowSearchText';
import { endpointAwareStatus } from './rowStatus';
import { endpointAwareSecondary } from './rowSubtitle';
import { endpointAwarePrimary } from './rowTitle';

const UUID = '0d9e1c52-7f4b-4c8e-9b1a-2f3c4d5e6f70';
const truck = { registration_number: 'T 123 ABC' };

it.each([
  ['/users', { first_name: ' Asha ', last_name: 'Juma' }, 'Asha Juma'],
  ['/users', { email: '', phone_number: '0712' }, 'Untitled'],
  ['/trips?open=1', { truck }, 'Trip - T 123 ABC'],
  ['/trips', {}, 'Trip'],
  ['/tracking-summaries', { stage: 'Loading', slug: 'GO-1' }, 'Summary GO-1 · Loading'],
  ['/reports/tracking?filter=all', { tracking_summary: { trip_no: 45, truck_no: 'T 1' } }, 'Trip 45\nT 1'],
  ['/routes', {}, 'Route'],
  ['/suppliers/7/expenses', { supplier_name: 'Pwani Fuel', expense_name: 'Diesel' }, 'Pwani Fuel'],
  ['/invoices', { invoice_number: 'INV-17', truck }, 'INV-17 · T 123 ABC'],
  [
    '/monthly-expenses',
    { expense_name: `payroll-cost:${UUID}`, payroll_month: '2026-03' },
    'Payroll Salary Cost · March 2026',
  ],
  ['/expenses', { description: UUID, expense_type: 'Diesel' }, 'Diesel'],
  ['/reports/expenses?mode=expense_type_export', { expense_name: 'Diesel', registration_name: 'Qim' }, 'Qim'],
  [
    '/bank-accounts',
    { account_name: 'Operations', bank_name: 'CRDB', currency: 'usd', current_balance: '1,000' },
    'Operations · CRDB · USD · USD 1,000',
  ],
  ['/balance-transfers', { to_supplier: { name: 'Pwani Fuel' }, amount: 5000 }, '? → Pwani Fuel · TZS 5,000'],
  [
    '/cash-transfers',
    { from_account_name: 'Dollars', from_account_currency: 'USD', to_account: { bank_name: 'CRDB' }, amount: '250' },
    'Dollars → CRDB · USD 250',
  ],
  [
    '/cash-deposits',
    { account: { bank_name: 'NMB' }, amount: 1500.5, date: '2026-03-05T08:00' },
    'NMB · Deposit 1,500.5 · 2026-03-05',
  ],
  ['/cash-withdraws', { notes: 'x'.repeat(80) }, `${'x'.repeat(69)}…`],
  ['/stock-orders', { order_number: 9, order_date: '2026-03-05' }, 'Order 9 · 2026-03-05'],
  ['/stocks', { item: { name: 'Tyre' }, in_stock: 0 }, 'Tyre · On hand now: 0'],
  ['/stocks', {}, 'Unnamed item'],
  ['/anything', { code: UUID, trip_code: 'GO' }, 'GO'],
])('titles a row of %s', (endpoint, row, title) => {
  expect(endpointAwarePrimary(row, endpoint, 'code')).toBe(title);
});

it.each([
  ['/reports/debtors', { unpaid_amount: 0 }, 'Unpaid: TZS 0'],
  ['/trucks', { registration_name: 'Qim', owner: { first_name: 'Asha' } }, 'Qim · Owner: Asha'],
  ['/trucks', { brand_name: 'Scania' }, 'Scania'],
  [
    '/trailers',
    { owner_name: 'Asha', registration_name: UUID, trailer_value: '45,000' },
    'Mwenye: Asha · Thamani: TZS 45,000',
  ],
  ['/invoices', { invoice_date: '2026-03-05', unpaid_amount: 0 }, '2026-03-05'],
  [
    '/invoices',
    { customer: [{ name: 'Beta Freight' }], unpaid_amount: 500 },
    'Beta Freight · Unpaid Original currency TZS 500. No USD amount is stored.',
  ],
  ['/personal-expenses', { added_by: { name: 'Juma' } }, 'Juma'],
  [
    '/tracking',
    {
      route: { customer_name: 'Beta' },
      gps_stay_status: 'stopped',
      gps_stay_line: 'Stands at Tunduma',
      status: 'open',
    },
    'Customer: Beta · Current location: Stands at Tunduma · Status: open',
  ],
  ['/stock-orders', { total_order_price: 900, paid_amount: '0' }, 'Total: TZS 900'],
  ['/balance-transfers', { status: 'posted' }, ''],
  [
    '/supplier-topups',
    { from_account_currency: 'usd', amount: 1000, converted_amount: 2_600_000, rate: 2600 },
    'Debit USD 1,000 · Supplier +TZS 2,600,000 · Rate 2600',
  ],
  ['/supplier-topups', { from_account_currency: 'TZS', amount: 1000, status: 'posted' }, 'posted'],
  ['/trips/archive', { description: 'Copper', status: 'open' }, 'open'],
  ['/monthly-expenses', { date: '2026-01-31', unpaid_amount: '60,000' }, '2026-01-31 · TZS 60,000'],
])('says below the title of a row of %s: %j', (endpoint, row, subtitle) => {
  expect(endpointAwareSecondary(row, endpoint, 'status')).toBe(subtitle);
});

it.each([
  ['/trucks', { is_active: '0', open_trip_count: 2 }, 'Status: Inactive | Current trip: open'],
  ['/invoices', { invoice_number: 7 }, 'Amount: Original currency TZS 0. No USD amount is stored. | Invoice: 7'],
  ['/balance-transfers', { customer_name: 'Beta' }, ''],
  ['/cash-transfers', { status: 'posted' }, 'posted'],
  ['/expenses', { invoice_id: UUID, invoice_number: '77', amount: 5 }, 'Amount: TZS 5 | Imekatwa kwenye invoice #77'],
  [
    '/reports/expenses?mode=expense_type_export',
    { expense_type: 'A/C Filter', expense_name: 'a/c filter', date: '2026-03-05' },
    'Date: 2026-03-05 | Ledger: Spare',
  ],
  ['/anything', { supplier_name: 'Pwani', truck }, 'Supplier: Pwani | Truck: T 123 ABC'],
])('adds facts to a row of %s', (endpoint, row, meta) => {
  expect(endpointAwareMeta(row, endpoint)).toBe(meta);
});

it('asks the screen for the ledger of an exported expense', () => {
  const meta = endpointAwareMeta(
    { expense_type: 'Fuel' },
    '/reports/expenses?mode=expense_type_export',
    () => 'Energy',
  );
  expect(meta).toBe('Ledger: Energy');
});

it.each([
  ['/tracking', { trip: { status: 'open' } }, 'open'],
  ['/trips', { status: 'open', trip_status: 'closed' }, 'closed'],
  ['/payment-types', { isActive: '0', status: 'active' }, 'inactive'],
  ['/payment-types', { status: 'draft' }, 'draft'],
  ['/trucks', { status: 'parked' }, 'active'],
  ['/trucks', { is_active: 'inactive' }, 'inactive'],
  ['/trucks/documents', { status: 'expired' }, 'expired'],
  ['/stock-orders', { order_type: 'Purchase_for_customer', payment_status: 'paid' }, 'Purchase for Customer'],
  ['/reports/orders', { status: 'new' }, 'new'],
])('reads the status of a row of %s: %j', (endpoint, row, status) => {
  expect(endpointAwareStatus(row, endpoint)).toBe(status);
});

it('finds a row by everything that it shows, neighbours together', () => {
  const person = { first_name: 'Asha', last_name: 'Juma', truck, phone_number: '["0712", "0713"]' };
  const text = rowSearchText({ ...person, trip_number: 1051, type_name: 'Diesel' });
  expect(text).toContain('asha juma');
  expect(text).toContain('0712, 0713');
  expect(text).toContain('t 123 abc');
  expect(text).toContain('diesel 1051');
  expect(rowSearchText({})).toBe('- —');
});
