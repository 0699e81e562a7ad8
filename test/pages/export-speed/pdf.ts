import { runInSlices } from '@/core/actions/runInSlices';
import { renderHtmlToPdfBlob } from '@/reports/writers/browser-pdf/browserPdf';
import { brandHeaderHtml, buildReportHtml } from '@/reports/writers/reportHtml';
import { measureExport } from './measureExport';
import { paymentsSheet } from './workbook';

/** Enough rows for 200 landscape pages, the maximum for a PDF. */
const ROWS = 3950;

export function measurePdf(): Promise<string> {
  const { rows } = paymentsSheet(ROWS);
  const layout = { landscape: true };
  return measureExport(async () => {
    const report = buildReportHtml('Payments', [{ heading: 'Payments', rows }], brandHeaderHtml(null), layout);
    return renderHtmlToPdfBlob(await runInSlices(report), layout);
  });
}
