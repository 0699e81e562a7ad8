import type { ReportSheet } from '@/reports/writers/reportModel';
import { buildReportWorkbookBytes } from '@/reports/writers/reportWorkbook';
import { measureExport } from './measureExport';

/** A list of payments with 12 columns, like the company's own exports. */
export function paymentsSheet(rowCount = 10_000): ReportSheet {
  const header = [
    'S/N',
    'Date',
    'Invoice number',
    'Customer',
    'Truck',
    'Route',
    'Status',
    'Amount (TZS)',
    'Paid',
    'Balance',
    'Reference',
    'Narration',
  ];
  const rows = Array.from({ length: rowCount }, (_, index) => {
    const amount = 1_250_000 + ((index * 7919) % 900_000);
    return [
      String(index + 1),
      `2026-${String((index % 12) + 1).padStart(2, '0')}-${String((index % 28) + 1).padStart(2, '0')}`,
      `INV-2026-${String(index).padStart(6, '0')}`,
      `Wakala wa Mizigo ${index % 180} & Wenzake`,
      `T ${100 + (index % 120)} ABC`,
      index % 2 === 0 ? 'Dar es Salaam → Lubumbashi' : 'Lubumbashi → Dar es Salaam',
      index % 3 === 0 ? 'Paid' : 'Part paid',
      `TZS ${amount.toLocaleString('en-US')}`,
      `TZS ${(amount / 2).toLocaleString('en-US')}`,
      `TZS ${(amount - amount / 2).toLocaleString('en-US')}`,
      `CRDB/${(index * 104_729).toString(36).toUpperCase()}`,
      `Malipo ya safari namba ${index}, awamu ya ${(index % 4) + 1}`,
    ];
  });
  return { name: 'Payments', rows: [header, ...rows], freezeRows: 1, autoFilter: true };
}

export function measureWorkbook(): Promise<string> {
  const sheet = paymentsSheet();
  return measureExport(async () => ({ size: (await buildReportWorkbookBytes([sheet])).length }));
}
