import { showAlert } from '@/platform/dialogs';
import { log } from '@/platform/log';
import { fileExportErrorMessage } from '@/reports/writers/fileExportError';
import type { ListExport, ListExportFormat } from '@/resource-list/contract/listExport';
import type { ListSlice, OpenList } from '@/resource-list/contract/openList';
import { listExportRange, REVERSED_RANGE_MESSAGE } from '@/resource-list/engine/dateFilter';
import { findKindForSlot } from '@/resource-list/engine/findKindForSlot';
import { isRowCountUnknown, type ListLoadState, loadStateSlice } from '@/resource-list/engine/loadStateSlice';
import { viewStateSlice } from '@/resource-list/engine/viewStateSlice';

import { generalExports } from './generalExports';
import { shareExportContent } from './shareExportContent';

interface ExportState {
  readonly running: ListExport | null;
}

export const exportStateSlice: ListSlice<ExportState> = {
  id: 'exports',
  createInitialState: () => ({ running: null }),
};

/** Shown if neither the export nor the server says what went wrong. */
export const EXPORT_FAILURE_MESSAGES: Readonly<Record<ListExportFormat, string>> = {
  csv: 'Unable to export CSV right now.',
  pdf: 'Unable to create PDF.',
  xlsx: 'Unable to create Excel file.',
  picture: 'Unable to create picture.',
  zip: 'Unable to create ZIP file.',
};

/** The exports of the list's kind, or the general ones. */
export function findListExports(list: OpenList): readonly ListExport[] {
  return findKindForSlot(list, 'exports')?.exports ?? generalExports;
}

/** Makes a file and shares it. Does nothing while another export is running. Shows its own error messages. */
export async function runExport(list: OpenList, wanted: ListExport): Promise<void> {
  if (list.read(exportStateSlice).running) return;
  if (list.getSetup().flags.usesListDateFilter && !listExportRange(list.read(viewStateSlice).listDateFilter)) {
    // With a reversed range the list shows all days, so the file would have the wrong ones.
    void showAlert('Date range', REVERSED_RANGE_MESSAGE);
    return;
  }
  list.write(exportStateSlice, { running: wanted });
  try {
    if (findListExports(list).includes(wanted)) {
      // A file with missing or outdated rows would look complete. Wait for all rows, and stop if loading failed.
      const { loadError } = await waitForAllRows(list);
      if (loadError !== null) {
        void showAlert('Export', loadError);
        return;
      }
    }
    const content = await wanted.buildContent(list);
    if ('refusal' in content) {
      void showAlert(content.title, content.refusal);
      return;
    }
    await shareExportContent(content, wanted.format);
    if (content.lacks) void showAlert('Export incomplete', content.lacks);
  } catch (error) {
    log.warn('List export', error);
    const fallback = wanted.failure ?? EXPORT_FAILURE_MESSAGES[wanted.format];
    void showAlert('Export failed', fileExportErrorMessage(error, fallback));
  } finally {
    list.write(exportStateSlice, { running: null });
  }
}

/** Resolves when no more rows are arriving. */
function waitForAllRows(list: OpenList): Promise<ListLoadState> {
  return new Promise((resolve) => {
    const look = () => {
      const load = list.read(loadStateSlice);
      const isArriving = load.loading === 'rest' || (load.loading === 'first' && isRowCountUnknown(load));
      if (isArriving) return;
      stop();
      resolve(load);
    };
    const stop = list.subscribe(look);
    look();
  });
}
