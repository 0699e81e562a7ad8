import type { JsonRecord } from '@/core/json/jsonRecord';
import { buildSalesZipFiles } from '@/finance/registration-names/statementFiles';
import { buildReportXlsxZipBytes } from '@/reports/writers/workbookZip';

import { measureExport } from './measureExport';

const NAMES = 40;
const INVOICES = 20_000;

function invoiceAt(place: number): JsonRecord {
  const day = (months: number) =>
    `2026-${String(((place + months) % 12) + 1).padStart(2, '0')}-${String((place % 28) + 1).padStart(2, '0')}`;
  const total = 4_000_000 + (place % 900) * 5000;
  const half = total / 2;
  return {
    id: `0b6f2d9c-dddd-4c3e-9d5e-${String(place).padStart(12, '0')}`,
    invoice_number: `INV-${place}`,
    invoice_date: day(0),
    invoice_type: place % 3 === 0 ? 'usd' : 'tzs',
    status: place % 4 === 0 ? 'open' : 'paid',
    customer: { customer_name: `Wakala wa Mizigo ${place % 180}` },
    truck: { registration_number: `T ${100 + (place % 400)} ABC` },
    route: { initial_location: 'Dar es Salaam', final_location: 'Lubumbashi', route_number: place % 90 },
    total_amount: total,
    paid_amount: place % 4 === 0 ? half : total,
    unpaid_amount: place % 4 === 0 ? half : 0,
    transactions: Array.from({ length: place % 4 === 0 ? 1 : 2 }, (_, payment) => ({
      id: place * 2 + payment,
      payment_date: day(payment + 1),
      amount_paid: half,
      payment_name: payment === 0 ? 'Advance' : 'Balance',
      account_id: 7,
      bank_name: 'Benki ya Pwani',
    })),
  };
}

/** Measures a ZIP file with one year's invoices, in a workbook for each registration name. */
export function measureSalesZip(): Promise<string> {
  const registrations = Array.from({ length: NAMES }, (_, name) => ({ id: `${name}`, label: `Kampuni ${name + 1}` }));
  const sales = new Map(registrations.map(({ id }) => [id, [] as JsonRecord[]]));
  for (let place = 0; place < INVOICES; place += 1) sales.get(`${place % NAMES}`)?.push(invoiceAt(place));
  const choice = { registrations, from: '2026-01-01', to: '2026-12-31', rules: [] };
  return measureExport(async () => {
    const files = await buildSalesZipFiles(choice, true, async ({ id }) => sales.get(id) ?? []);
    return { size: (await buildReportXlsxZipBytes(files, 'sales')).bytes.length };
  });
}
