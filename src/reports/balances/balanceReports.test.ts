import type { JsonRecord } from '@/core/json/jsonRecord';

import { fastForward } from '../../../test/fastForward';
import { setBuildConfig } from '../../../test/platform/buildConfig';
import { type Answer, answerRequests } from '../../../test/platform/httpTransport';
import { setShareSheet, sharedFiles } from '../../../test/platform/shareSheet';
import { runExportBankBalanceReport } from './bankBalanceReport';
import { runExportTruckOwnerReport } from './ownerBalanceReport';
import { runExportSupplierBalanceReport } from './supplierBalanceReport';

beforeEach(() => {
  jest.useFakeTimers();
  setBuildConfig({ settings: {} });
  setShareSheet();
});
afterEach(() => jest.useRealTimers());

const ASHA = '0b6f2d9c-0000-4c3e-9d5e-000000000001';
const FILE = { content_base64: btoa('%PDF'), filename: 'report.pdf' };

function answer(answers: Readonly<Record<string, Answer | JsonRecord | readonly JsonRecord[]>>): void {
  answerRequests(({ url }) => {
    const found = Object.entries(answers).find(([address]) => url.startsWith(address))?.[1];
    if (!found) return { data: { success: true, data: [] } };
    return 'status' in found ? found : { data: { success: true, data: found } };
  });
}

const names = () => sharedFiles.map(({ location }) => location.replace(/.*\/|-?\d{4,}.*(?=\.)/g, ''));

it.each([
  ['its own report', 'ASHA  Juma', 'report.pdf'],
  ["a stranger's", 'Asha Juma Kweka', 'ASHA_JUMA_'],
])('shares the file of the server when that is %s, else one made here', async (_, owner_name, file) => {
  answer({
    '/assistant/export-truck-owner-report': { ...FILE, owner_name },
    '/reports/truck-owners/': { income: 5, owner_unpaid_invoices: [], trucks: [{ id: 't' }] },
    '/reports/truck-owners': [{ id: ASHA, full_name: 'Asha Juma' }],
  });
  const wish = { ownerQuery: 'asha juma', format: 'pdf', scope: 'owner' } as const;
  const { message } = await fastForward(runExportTruckOwnerReport('token', wish));
  expect(message).toBe('Truck owner report exported for Asha Juma (PDF).');
  expect(names()).toEqual([expect.stringContaining(file)]);
});

it('lists forty owners, and those that could not be read without a figure', async () => {
  const owners = Array.from({ length: 45 }, (_, place) => ({
    id: ASHA.replace(/1$/, String(place).padStart(2, '0')).slice(-36),
    full_name: `Owner ${place}`,
  }));
  answer({ '/reports/truck-owners/': { status: 403 }, '/reports/truck-owners': owners });
  const wish = { ownerQuery: '', format: 'csv', scope: 'all_balances' } as const;
  const { message } = await fastForward(runExportTruckOwnerReport('token', wish));
  expect(message).toBe('Truck owners balance report exported (40 owner(s), CSV).');
  expect(names()).toEqual(['truck_owners_balances.csv']);
});

it('tells what an account or a supplier has, and stops at a statement that lacks a part', async () => {
  const answers = {
    '/bank-accounts/b/statement': { rows: [{ id: 'l', date: '2026-03-01', amount: 5, direction: 'credit' }] },
    '/bank-accounts': [{ id: 'b', bank_name: 'NMB', currency: 'USD', current_balance: '1200' }],
    '/supplier-balances/s': { available_amount: null },
    '/supplier-balances': [{ id: 's', supplier_name: 'Puma' }],
    '/expenses/suppliers/s': { items: [], total: 0 },
  };
  answer(answers);
  const bank = { bankQuery: 'nmb usd', format: 'xlsx', scope: 'account' } as const;
  expect(await fastForward(runExportBankBalanceReport('token', bank))).toEqual({
    message: [
      'Bank balance report exported (XLSX).',
      'Account: NMB · USD',
      'Current balance: 1,200 USD',
      'Statement lines: 1',
    ].join('\n'),
  });
  const supplier = { supplierQuery: 'puma', format: 'xlsx', scope: 'supplier' } as const;
  expect(await fastForward(runExportSupplierBalanceReport('token', supplier))).toEqual({
    message: 'Supplier balance report exported for Puma (XLSX).\nAvailable: —',
  });
  answer({ '/stock-orders': { status: 403 }, ...answers });
  await expect(fastForward(runExportSupplierBalanceReport('token', supplier))).rejects.toThrow();
  expect(sharedFiles).toHaveLength(2);
});
