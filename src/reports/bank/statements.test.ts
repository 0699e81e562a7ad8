import type { JsonRecord } from '@/core/json/jsonRecord';

import { reportCellText } from '@/reports/writers/reportModel';
import { buildBankStatementDisplayRows } from './statementDisplayRows';
import { formatBankStatementLineForList } from './statementListLine';
import { fmtMoney } from './statementMoney';
import { buildBankAccountStatementSections } from './statementSections';
import { buildBankAccountStatementSheet } from './statementSheet';

const UUID = '0d9e1c52-7f4b-4c8e-9b1a-2f3c4d5e6f70';
const PAYMENT = {
  date: '2026-10-02T09:00:00Z',
  type: 'credit',
  category: 'invoice_payment',
  reference: UUID,
  amount: 1250.5,
  invoice_number: 'HL-0007',
  customer_name: 'Beta Ltd',
  truck_registration_number: 'T 123 ABC',
  invoice_date: '2026-09-01',
  invoice_total_amount: '2,501',
  description: 'Half of it by cheque',
};
const CHARGE = {
  date: '2026-10-03',
  type: 'debit',
  category: 'bank_charge',
  amount: 50.25,
  reference: 'FEE',
  customer_name: 'Benki',
};

it('prints a statement whose lines lead from the opening to the closing balance', () => {
  const summary = {
    opening_balance: 100,
    receipts: 1250.5,
    payments: 50.25,
    closing_balance: 1300.25,
    currency: 'usd',
  };
  const period = { from: '2026-10-01', to: ' ' };
  const [facts, transactions] = buildBankAccountStatementSections('Dollars', [CHARGE, PAYMENT], period, 'TZS', summary);
  expect(facts?.rows).toEqual([
    ['Field', 'Value'],
    ['Account', 'Dollars'],
    ['Currency', 'USD'],
    ['Generated', expect.any(String)],
    ['Lines', 2],
    ['Opening balance', 'USD 100.00'],
    ['Receipts', 'USD 1,250.50'],
    ['Payments', 'USD 50.25'],
    ['Closing balance', 'USD 1,300.25'],
    ['From date', '2026-10-01'],
  ]);
  const detail =
    'Invoice HL-0007 · Customer: Beta Ltd · Truck: T 123 ABC · Invoice date: 2026-09-01 · Invoice total: USD 2,501.00' +
    ' · Half of it by cheque';
  expect(transactions?.rows.slice(1).map((row) => row.map(reportCellText))).toEqual([
    [
      '1',
      '2026-10-02',
      'credit',
      'Invoice payment',
      '',
      '',
      'USD 1,250.50',
      'USD 1,350.50',
      'Beta Ltd',
      'HL-0007',
      'T 123 ABC',
      '',
      detail,
      'Invoice HL-0007 · Truck T 123 ABC',
    ],
    ['2', '2026-10-03', 'debit', 'Bank charge', '', 'USD 50.25', '', 'USD 1,300.25', '', '', '', 'Benki', '', 'FEE'],
  ]);
});

const headers = (...lines: readonly JsonRecord[]) => buildBankAccountStatementSheet(lines)[0]?.slice(8).join();
const plain = (count: number) => Array<JsonRecord>(count).fill({ category: 'deposit' });

it.each([
  ['no lines', [], 'Customer,Invoice,Truck,Counterparty,Payment detail,Reference'],
  ['a transfer', [...plain(30), { category: 'Transfer out' }], 'Counterparty,Payment detail,Reference'],
  ['a truck on one line of 20', [...plain(19), { truck_no: 'T 1' }], 'Truck,Reference'],
  ['a truck on one line of 21', [...plain(20), { truck_no: 'T 1' }], 'Reference'],
])('leaves out columns that say nothing: %s', (_case, lines, columns) => {
  expect(headers(...lines)).toBe(columns);
});

it('says so where nothing is known about a line', () => {
  const [, payment, charge] = buildBankAccountStatementSheet([
    { category: 'invoice payment', reference: UUID, invoice_id: UUID },
    { category: 'bank_charge', reference: UUID },
  ]);
  expect([payment, charge].map((row) => row?.slice(12))).toEqual([
    ['Invoice payment (open the invoice list to match this deposit if details are missing).', '—'],
    ['', '—'],
  ]);
});

it('shows each line with its news only once', () => {
  const transfer = {
    date: '2026-10-03',
    category: 'transfer_out',
    amount: -5,
    status: 'pending',
    counterparty_detail: 'Petty cash',
  };
  expect(buildBankStatementDisplayRows([PAYMENT, transfer, { ...transfer, status: 'void' }])).toMatchObject([
    {
      key: `2026-10-02|invoice_payment|${UUID}|0`,
      isCredit: true,
      amountText: 'TZS 1,250.50',
      balanceText: 'TZS 1,250.50',
      headline: 'Invoice HL-0007 — Beta Ltd',
      detailLines: [
        'Truck: T 123 ABC',
        'Customer: Beta Ltd',
        'Invoice date: 2026-09-01',
        'Invoice total: TZS 2,501.00',
      ],
      mutate: { kind: 'invoice_payment', recordId: UUID },
    },
    { balanceText: 'Not posted', categoryLabel: 'Transfer out', headline: 'Petty cash', detailLines: [], mutate: null },
    { key: '2026-10-03|transfer_out|2|2', balanceText: 'Not posted' },
  ]);
});

it('puts a whole row into one line', () => {
  const [, row = []] = buildBankAccountStatementSheet([{ ...PAYMENT, description: '', reference_display: 'Beta' }]);
  expect(formatBankStatementLineForList(row)).toBe(
    '2026-10-02 · credit · Invoice payment · Cr TZS 1,250.50 · Bal TZS 1,250.50 · Invoice HL-0007 · Customer: Beta Ltd' +
      ' · Truck: T 123 ABC · Invoice date: 2026-09-01 · Invoice total: TZS 2,501.00 · Truck: T 123 ABC · Ref: Beta',
  );
});

it('prints money with its cents and its currency', () => {
  expect([fmtMoney('12.5', 'US$'), fmtMoney('abc', 'TZS'), fmtMoney(null, 'TZS'), fmtMoney(-0.001, 'EUR')]).toEqual([
    'USD 12.50',
    'abc',
    '',
    'TZS 0.00',
  ]);
});
