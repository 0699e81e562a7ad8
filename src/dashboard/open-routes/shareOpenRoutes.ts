import { shareText } from '@/platform/textShare';
import { reportCellText } from '@/reports/writers/reportModel';
import { formatQuotedCsv } from '@/resource-list/exports/exportParts';
import { MAX_SHARED_TEXT_LENGTH } from '@/resource-list/exports/shareExportContent';

import { shareFile } from '../shareFile';
import type { DashboardOpenRouteRow } from './openRouteRows';
import type { OpenRouteType } from './openRouteStatus';
import { openRoutesExportTable, openRoutesSheetTitle } from './openRoutesExport';

export function shareOpenRoutesFile(
  format: 'pdf' | 'xlsx',
  type: OpenRouteType,
  search: string,
  rows: readonly DashboardOpenRouteRow[],
): Promise<void> {
  const filter = [
    ['Search', search.trim() || '(all)'],
    ['Rows (visible)', String(rows.length)],
  ];
  return shareFile(format, {
    title: openRoutesSheetTitle(type),
    fileBase: 'open-routes-dashboard',
    tables: [
      { heading: 'Filter', rows: filter },
      { heading: 'Routes', rows: openRoutesExportTable(rows) },
    ],
  });
}

/** Shares the list as a text with tabs between the columns. If that isn't possible, shares a CSV file. */
export async function shareOpenRoutesText(rows: readonly DashboardOpenRouteRow[]): Promise<void> {
  const title = 'Open routes — posted + live';
  const table = openRoutesExportTable(rows, 'Live location (Wialon / Navirec)');
  const message = table
    .map((cells) => cells.map((cell) => reportCellText(cell).replaceAll('\t', ' ')).join('\t'))
    .join('\n');
  const isShared = message.length <= MAX_SHARED_TEXT_LENGTH && (await shareText(title, message).catch(() => true));
  if (!isShared) await shareFile('csv', { title, csv: formatQuotedCsv(table) });
}
