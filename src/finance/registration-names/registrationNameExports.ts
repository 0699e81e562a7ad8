import { fetchProfitLossByRegistrationReport } from '@/core/server-calls/profitLossReport';
import { codeToWords } from '@/core/text/codeToWords';
import { buildDynamicObjectRowsSheet, printedFieldCell } from '@/reports/writers/recordSheet';
import { reportCellText } from '@/reports/writers/reportModel';
import type { ListExport, ListExportResult } from '@/resource-list/contract/listExport';
import type { OpenList } from '@/resource-list/contract/openList';
import { buildExportInfoTable } from '@/resource-list/exports/exportParts';
import { generalCsvExport } from '@/resource-list/exports/generalExports';
import { lazyCode } from '@/ui/lazy/lazyCode';

import { salesZipGuidance, salesZipRefusal, salesZipSlice } from './salesZip';

/** The code that writes statements, loaded with the first export. */
export const lazyStatementFiles = lazyCode(() => import('./statementFiles'));

/** Number of summary figures at the top of the report. */
const FIGURES = 28;

/** The report of sales, costs and profit by registration name. It doesn't export the list on screen. */
async function salesContent(list: OpenList): Promise<ListExportResult> {
  const { token } = list.getSetup().session;
  if (!token) return { title: 'Export', refusal: 'Not signed in.' };
  const { summary, rows } = await fetchProfitLossByRegistrationReport(token, '/reports/pl-by-registration');
  const figures = Object.entries(summary).slice(0, FIGURES);
  const [header = [], generated = []] = buildExportInfoTable(list).rows;
  return {
    title: `Export sales — by registration (${rows.length})`,
    fileBase: 'export-sales-by-registration',
    tables: [
      {
        heading: 'Report information',
        sheet: 'Summary',
        rows: [
          header,
          generated,
          ['Report', 'Sales / P&L by registration'],
          ['Rows', rows.length],
          ...figures.map(([name, figure]) => [
            codeToWords(name),
            printedFieldCell(name, figure, reportCellText(figure)),
          ]),
        ],
      },
      { heading: 'Detail rows', sheet: 'Rows', rows: buildDynamicObjectRowsSheet(rows) },
    ],
    options: { landscape: true, compactUuids: true },
  };
}

async function shareSalesZip(list: OpenList): Promise<void> {
  const { exportRegistrationSalesZip } = await lazyStatementFiles.load();
  await exportRegistrationSalesZip(list);
}

/** If nothing is loaded yet, opens the panel and says what to do first. */
export const salesZipExport: ListExport = {
  format: 'zip',
  label: 'Export sales ZIP',
  busyLabel: 'Building ZIP…',
  buildContent(list) {
    const guidance = salesZipGuidance(list);
    if (guidance) list.write(salesZipSlice, { isOpen: true });
    return guidance ?? { share: () => shareSalesZip(list) };
  },
};

const salesZipOfMenu: ListExport = {
  format: 'zip',
  buildContent: (list) => salesZipRefusal(list) ?? { share: () => shareSalesZip(list) },
};

export const registrationNameExports: readonly ListExport[] = [
  { ...generalCsvExport, label: 'CSV' },
  {
    format: 'pdf',
    label: 'Export sales PDF',
    buildContent: salesContent,
    failure: 'Could not build sales / P&L export.',
  },
  {
    format: 'xlsx',
    label: 'Export sales Excel',
    buildContent: salesContent,
    failure: 'Could not build sales / P&L Excel export.',
  },
  // The export menu uses the first ZIP export.
  salesZipOfMenu,
  salesZipExport,
];
