import type { ReportRow, ReportSection } from '@/reports/writers/reportModel';

const CUSTOMERS = [
  'Wakala wa Mizigo & Wenzake',
  'Société Minière du Katanga',
  'Ngũgĩ <Spares> "Kariakoo"',
  'Mwanza Cold Stores Ltd',
];
const NARRATIONS = [
  'Mafuta – Tunduma',
  'Safari ya kwenda na kurudi; mzigo umechelewa mpakani siku tatu kwa sababu ya foleni ya malori na ukaguzi wa forodha',
  '',
  'Paid in part — balance due in April…',
];

export const PRINTED_INFORMATION: ReportSection = {
  heading: 'Report information',
  rows: [
    ['Field', 'Value'],
    ['Generated', '2026-03-31'],
    ['Route', 'Dar es Salaam → Lubumbashi'],
    ['Dates', 'Custom calendar range 2026-03-01 → 2026-03-31 (inclusive)'],
    ['Balance', 'TZS −1,250,000'],
  ],
};

/** A list of payments, as the company prints it. */
export function printedPayments(rowCount: number): ReportSection {
  const rows = Array.from({ length: rowCount }, (_, index): ReportRow => {
    const amount = 1_250_000 + ((index * 7919) % 900_000);
    return [
      index + 1,
      `2026-03-${String((index % 28) + 1).padStart(2, '0')}`,
      `INV-2026-${String(index).padStart(6, '0')}`,
      CUSTOMERS[index % CUSTOMERS.length],
      `T ${100 + (index % 120)} ABC`,
      `TZS ${amount.toLocaleString('en-US')}`,
      index % 3 === 0 ? 'Paid' : 'Part paid',
      NARRATIONS[index % NARRATIONS.length],
    ];
  });
  const header = ['S/N', 'Date', 'Invoice number', 'Customer', 'Truck', 'Amount (TZS)', 'Status', 'Narration'];
  return { heading: 'Payments', rows: [header, ...rows] };
}

/** A table that is too wide for the page, with long ids that have no space for a line break. */
export function printedTransfers(rowCount: number): ReportSection {
  const header = ['Id', 'From supplier', 'To supplier', 'Reference', 'Created by'];
  const months = ['January', 'February', 'March', 'April', 'May', 'June', 'July', 'August', 'September', 'October'];
  const rows = Array.from({ length: rowCount }, (_, index): ReportRow => {
    const id = `0f8fad5b-d9cb-469f-a165-${String(index).padStart(12, '0')}`;
    const sums = months.map((_month, month) => (index * 104_729 + month * 7919).toLocaleString('en-US'));
    return [id, CUSTOMERS[index % 4], CUSTOMERS[(index + 1) % 4], id, 'juma.ally@harbo.example', ...sums];
  });
  return { heading: 'Balance transfers', rows: [[...header, ...months], ...rows] };
}
