import type { ListExport } from '@/resource-list/contract/listExport';
import { loadAllMatchingRows } from '@/resource-list/engine/matchingRows';
import { lazyCode } from '@/ui/lazy/lazyCode';

import { createMatchingExportBuilder } from './exportParts';

const files = lazyCode(() => import('./generalFiles'));

const exportOf = createMatchingExportBuilder(loadAllMatchingRows);

export const generalCsvExport = exportOf('CSV', { format: 'csv', label: 'Export CSV' }, async (list, found) =>
  (await files.load()).buildGeneralCsvContent(list, found),
);

/** A picture only has room for the first rows, so the loaded ones are enough. */
export const generalPictureExport: ListExport = {
  format: 'picture',
  buildContent: async (list) => (await files.load()).buildShortExportContent(list, list.rows('visible')),
};

/** For lists whose kind has no exports of its own. */
export const generalExports: readonly ListExport[] = [
  generalCsvExport,
  exportOf('PDF', { format: 'pdf', label: 'Export PDF' }, async (list, found) =>
    (await files.load()).buildGeneralExportContent(list, found),
  ),
  exportOf('Excel file', { format: 'xlsx', label: 'Excel' }, async (list, found) =>
    (await files.load()).buildGeneralExportContent(list, found),
  ),
  generalPictureExport,
];
