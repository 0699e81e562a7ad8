import type { ListExport } from '@/resource-list/contract/listExport';
import { matchingRows } from '@/resource-list/engine/matchingRows';
import { lazyCode } from '@/ui/lazy/lazyCode';

import { matchingExports } from './exportParts';

const files = lazyCode(() => import('./generalFiles'));

const exportOf = matchingExports(matchingRows);

export const generalCsv = exportOf('CSV', { format: 'csv', label: 'Export CSV' }, async (list, found) =>
  (await files.load()).generalText(list, found),
);

/** A picture has room for the first rows only, so those on screen will do. */
export const generalPicture: ListExport = {
  format: 'picture',
  content: async (list) => (await files.load()).shortContent(list, list.rows('visible')),
};

/** For every list whose kind has no exports of its own. */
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
