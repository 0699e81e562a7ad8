import { showAlert } from '@/platform/dialogs';
import { log } from '@/platform/log';
import { fileFailureSentence } from '@/reports/writers/fileFailure';
import type { ListExport, ListExportFormat } from '@/resource-list/contract/listExport';
import type { ListSlice, OpenList } from '@/resource-list/contract/openList';
import { listExportRange, REVERSED_RANGE } from '@/resource-list/engine/dateFilter';
import { isUnknown, type LoadState, loadSlice } from '@/resource-list/engine/loadSlice';
import { kindAt } from '@/resource-list/engine/singlePlace';
import { viewSlice } from '@/resource-list/engine/viewSlice';

import { generalExports } from './generalExports';
import { shareContent } from './shareContent';

interface ExportState {
  readonly running: ListExport | null;
}

export const exportSlice: ListSlice<ExportState> = { id: 'exports', first: () => ({ running: null }) };

/** What the user reads when nobody says more of it. */
export const EXPORT_FAILURES: Readonly<Record<ListExportFormat, string>> = {
  csv: 'Unable to export CSV right now.',
  pdf: 'Unable to create PDF.',
  xlsx: 'Unable to create Excel file.',
  picture: 'Unable to create picture.',
  zip: 'Unable to create ZIP.',
};

/** How this list leaves: as its kind says, or as a plain table. */
export function listExports(list: OpenList): readonly ListExport[] {
  return kindAt(list, 'exports')?.exports ?? generalExports;
}

/** Makes a file and shares it, one at a time: a press meanwhile does nothing. Tells about its own failure. */
export async function runExport(list: OpenList, wanted: ListExport): Promise<void> {
  if (list.read(exportSlice).running) return;
  if (list.opening().flags.usesListDateFilter && !listExportRange(list.read(viewSlice).listDateFilter)) {
    // A file must not hold other days than the list says.
    void showAlert('Date range', REVERSED_RANGE);
    return;
  }
  list.write(exportSlice, { running: wanted });
  try {
    if (listExports(list).includes(wanted)) {
      // A file would say that there are no records, or pass for all of them, or for those of today.
      const { loadError } = await allArrived(list);
      if (loadError !== null) {
        void showAlert('Export', loadError);
        return;
      }
    }
    const content = await wanted.content(list);
    if ('refusal' in content) {
      void showAlert(content.title, content.refusal);
      return;
    }
    await shareContent(content, wanted.format);
    if (content.lacks) void showAlert('Export incomplete', content.lacks);
  } catch (error) {
    log.warn('List export', error);
    const fallback = wanted.failure ?? EXPORT_FAILURES[wanted.format];
    void showAlert('Export failed', fileFailureSentence(error, fallback));
  } finally {
    list.write(exportSlice, { running: null });
  }
}

/** Ends when no more rows are on their way. */
function allArrived(list: OpenList): Promise<LoadState> {
  return new Promise((resolve) => {
    const look = () => {
      const load = list.read(loadSlice);
      const isArriving = load.loading === 'rest' || (load.loading === 'first' && isUnknown(load));
      if (isArriving) return;
      stop();
      resolve(load);
    };
    const stop = list.subscribe(look);
    look();
  });
}
