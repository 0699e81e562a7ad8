import type { LoadedCosts } from '@/finance/financial-export/exportState';
import { DEFAULT_LEDGER_SETTINGS } from '@/finance/financial-export/ledgerSettings';
import { buildFinancialExportZipFiles } from '@/finance/financial-export/zipExport';
import { ledgerCategoryForExpenseTypeName } from '@/records/expenses/ledgerCategories';
import { FINANCIAL_EXPORT_REGISTRATION_TAG } from '@/records/expenses/registrationExport';
import { bytesToBase64 } from '@/reports/writers/base64';
import { buildReportXlsxZipBytes } from '@/reports/writers/workbookZip';

import { measureExport } from './measureExport';

const TYPES = ['Diesel', 'Piston', 'Posho', 'Tyre 315', 'Border Tunduma', 'Escort', 'Insurance', 'Engine oil'];

/** 30,000 costs: one year of a company with ten registration names. */
function yearOfCosts(count = 30_000): LoadedCosts {
  const names = Array.from({ length: 10 }, (_, index) => `Kampuni ya Usafirishaji ${index + 1}`);
  const rows = Array.from({ length: count }, (_, index) => ({
    id: `cost-${index}`,
    [FINANCIAL_EXPORT_REGISTRATION_TAG]: names[index % names.length],
    expense_type_name: TYPES[index % TYPES.length],
    expense_date: `2026-${String((index % 12) + 1).padStart(2, '0')}-${String((index % 28) + 1).padStart(2, '0')}`,
    item_number: (index % 9) + 1,
    item_price: 12_500 + (index % 700) * 50,
    total_amount: 112_500 + (index % 7000) * 50,
    truck_registration_number: `T ${100 + (index % 400)} ABC`,
    route: {
      initial_location: 'Dar es Salaam',
      final_location: 'Lubumbashi',
      route_number: index % 90,
      route_type: 'going',
    },
    status: index % 3 === 0 ? 'paid' : 'unpaid',
    supplier_name: `Muuzaji ${index % 180}`,
    description: `Gharama ya safari namba ${index}`,
  }));
  const choice = { names, from: '2026-01-01', to: '2026-12-31', rules: [] };
  return { choice, rows, done: names.length, errors: [], incomplete: [], isHistoryMissing: false };
}

/** Measures everything from the loaded costs to the finished e-mail attachment. */
export function measureRegistrationZip(): Promise<string> {
  const costs = yearOfCosts();
  const heads = {
    settings: DEFAULT_LEDGER_SETTINGS,
    resolve: ledgerCategoryForExpenseTypeName,
    moduleTitle: 'Financial Export',
  };
  return measureExport(async () => {
    const { files } = await buildFinancialExportZipFiles(costs, heads);
    const { bytes } = await buildReportXlsxZipBytes(files, 'costs');
    bytesToBase64(bytes);
    return { size: bytes.length };
  });
}
