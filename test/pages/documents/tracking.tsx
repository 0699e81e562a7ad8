import type { JsonRecord } from '@/core/json/jsonRecord';
import { shareTrackingReportPdf } from '@/reports/documents/documentPdfs';
import { buildTrackingStageSheetRows } from '@/reports/tracking/stageSheet';
import { formatExportGeneratedDate } from '@/reports/writers/exportDates';
import { shareTrackingReportXlsx } from '@/reports/writers/workbookShare';
import { DocumentButtons, type ReviewRecords } from '../kit/DocumentButtons';

/** 40 recent routes. One of them has two border crossings. */
async function trackedRoutes(records: ReviewRecords): Promise<readonly JsonRecord[]> {
  const routes = (await records.list('/tracking')).slice(20, 60);
  const { tracking_date: day } = routes[0] ?? {};
  return routes.map((route, index) => {
    const borders = [{ border_name: 'Tunduma', arrive_at: day, arrive_when: `${day} 07:40` }, { name: 'Kasumbalesa' }];
    return index === 1 ? { ...route, stages: [{ stage: 'Border', borders }] } : route;
  });
}

function report(items: readonly JsonRecord[]) {
  return {
    title: `Tracking report — All customers (${items.length} rows)`,
    customer: 'All customers',
    generated: formatExportGeneratedDate(),
    routeTypes: 'All types',
    scope: 'Open routes only (active)',
    items,
    fileBase: 'Tracking',
  };
}

export default function Tracking() {
  return (
    <DocumentButtons
      documents={{
        'Tracking report': async (records) => shareTrackingReportPdf(report(await trackedRoutes(records))),
        'Empty tracking report': () => shareTrackingReportPdf(report([])),
        'Tracking report workbook': async (records) => {
          const stages = buildTrackingStageSheetRows(await trackedRoutes(records));
          await shareTrackingReportXlsx([['Tracking report', 'All customers'], [], ...stages], 'Tracking');
        },
      }}
    />
  );
}
