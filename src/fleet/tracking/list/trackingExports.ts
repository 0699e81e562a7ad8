import { readTrackingCustomerName } from '@/records/tracking/trackingFacts';
import { csvCell } from '@/reports/writers/csv';
import { formatExportGeneratedDate } from '@/reports/writers/exportDates';
import type { ListExport } from '@/resource-list/contract/listExport';
import type { OpenList } from '@/resource-list/contract/openList';
import { viewStateSlice } from '@/resource-list/engine/viewStateSlice';
import { generalPictureExport } from '@/resource-list/exports/generalExports';
import { reportWriters } from '@/ui/lazy/reportWriters';

import { readTrackingReportFilter } from './trackingLists';
import { getAllRoutesPath } from './trackingRows';
import { type TrackingRouteTypeFilter, trackingSlice } from './trackingSlice';

const ROUTE_TYPES: Readonly<Record<TrackingRouteTypeFilter, string>> = {
  all: 'All types',
  going: 'Going',
  return: 'Return',
  service: 'Service',
};
const SCOPES = new Map([
  ['open_routes', 'Open routes only (active)'],
  ['posted_today', 'Posted today'],
  ['pending_today', 'Not posted today'],
  ['all', 'All tracked (history)'],
]);

/** The customer whose trucks a report shows, or "All customers" if there are several. */
export function trackingExportCustomerName(list: OpenList): string {
  const { trackingExportCustomerLabel = '', trackingCustomerOptions = [] } = list.getSetup().props;
  if (trackingExportCustomerLabel.trim()) return trackingExportCustomerLabel.trim();
  const names = new Set(list.rows('visible').map(readTrackingCustomerName));
  for (const nobody of ['', '-', '—']) names.delete(nobody);
  const [only] = names;
  if (only && names.size === 1) return only;
  const query = list.read(viewStateSlice).query.trim().toLowerCase();
  const found = query ? trackingCustomerOptions.filter(({ label }) => label.toLowerCase().includes(query)) : [];
  return (found.length === 1 && found[0]?.label) || 'All customers';
}

function scopeOf(list: OpenList): string {
  const filter = readTrackingReportFilter(getAllRoutesPath(list) ?? list.getSetup().props.endpoint);
  return filter ? (SCOPES.get(filter) ?? `Filter: ${filter}`) : '';
}

export const trackingExports: readonly ListExport[] = [
  {
    format: 'csv',
    label: 'Export CSV',
    async buildContent(list) {
      const customer = trackingExportCustomerName(list);
      const { buildTrackingSummaryCsvContent } = await reportWriters.load();
      const stages = buildTrackingSummaryCsvContent(list.rows('visible'));
      return { title: `Tracking report — ${customer}`, csv: `Customer,${csvCell(customer)}\n${stages}` };
    },
  },
  {
    format: 'pdf',
    label: 'Export PDF',
    failure: 'Unable to create PDF right now.',
    async buildContent(list) {
      const customer = trackingExportCustomerName(list);
      const items = list.rows('visible');
      const routeTypes = ROUTE_TYPES[list.read(trackingSlice).trackingRouteTypeFilter];
      const { shareTrackingReportPdf } = await reportWriters.load();
      return {
        share: () =>
          shareTrackingReportPdf({
            title: `Tracking report — ${customer} (${items.length} rows)`,
            customer,
            generated: formatExportGeneratedDate(),
            routeTypes,
            scope: scopeOf(list),
            items,
            fileBase: `trackingSummary-${customer}-${routeTypes}`,
          }),
      };
    },
  },
  {
    format: 'xlsx',
    label: 'Export Excel',
    async buildContent(list) {
      const customer = trackingExportCustomerName(list);
      const items = list.rows('visible');
      const { buildTrackingStageSheetRows, shareTrackingReportXlsx } = await reportWriters.load();
      const rows = [
        ['Tracking report', customer],
        ['Customer', customer],
        ['Rows', items.length],
        ['Layout', 'One truck on one line. Stage dates, idle days, and total route days.'],
        [],
        ...buildTrackingStageSheetRows(items),
      ];
      return { share: () => shareTrackingReportXlsx(rows, `tracking-${nameInFile(customer)}`) };
    },
  },
  generalPictureExport,
];

function nameInFile(customer: string): string {
  return customer.replace(/\s+/g, '_').replace(/[^\w-]/g, '') || 'all-trucks';
}
