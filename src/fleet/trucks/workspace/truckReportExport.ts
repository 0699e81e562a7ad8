import { fetchAuthedArrayQuiet } from '@/core/http/authedCalls';
import { buildUserDisplayNameMap } from '@/reports/trucks/nameReaders';
import { shareTruckDetailPdf } from '@/reports/trucks/truckReportPdf';
import { shareTruckDetailXlsx } from '@/reports/trucks/truckWorkbook';
import { formatExportGeneratedDate } from '@/reports/writers/exportDates';

import type { ReportDateRange, TruckView } from './truckView';

/** The report contains everything that the workspace shows for the applied period. */
export async function shareTruckReport(
  token: string,
  { truck, truckId, plate, lists, period, totals }: TruckView,
  { from, to }: ReportDateRange,
  format: 'pdf' | 'xlsx',
): Promise<void> {
  if (!totals) return;
  const name = plate || truckId;
  const report = {
    fileBase: `${name.trim().replace(/\s+/g, '_')}_${formatExportGeneratedDate()}`,
    displayTruck: truck,
    ...lists,
    totals,
    reportPeriod: period && { ...period, fromYmd: from, toYmd: to },
    exportContext: { userNameById: buildUserDisplayNameMap(await fetchAuthedArrayQuiet('/users', token)) },
  };
  if (format === 'xlsx') return shareTruckDetailXlsx(report);
  return shareTruckDetailPdf({ ...report, title: `Lori: ${name}${period ? ` — ${period.rangeLabel}` : ''}` });
}
