import type { ListExport } from '@/resource-list/contract/listExport';
import { matchingRows } from '@/resource-list/engine/matchingRows';
import { lazyCode } from '@/ui/lazy/lazyCode';

import { matchingExports } from './exportParts';

const files = lazyCode(() => import('./generalFiles'));

const exportOf = matchingExports(matchingRows);

export const generalCsv = exportOf('CSV', { format: 'csv', label: 'Export CSV' }, async (list, found) =>
  (await files.load()).generalCsvContent(list, found),
);

/** A picture only has room for the first rows, so the loaded ones are enough. */
export const generalPicture: ListExport = {
  format: 'picture',
  content: async (list) => (await files.load()).shortContent(list, list.rows('visible')),
};

/** For lists whose kind has no exports of its own. */
export const generalExports: readonly ListExport[] = [
  generalCsv,
  exportOf('PDF', { format: 'pdf', label: 'Export PDF' }, async (list, found) =>
    (await files.load()).generalContent(list, found),
  ),
  exportOf('Excel file', { format: 'xlsx', label: 'Excel' }, async (list, found) =>
    (await files.load()).generalContent(list, found),
  ),
  generalPicture,
];
