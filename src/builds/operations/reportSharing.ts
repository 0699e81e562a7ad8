import { createActionGuard } from '@/core/actions/actionGuard';
import { errorText } from '@/core/text/errorText';
import { fileStore } from '@/platform/fileStore';
import { shareSheet } from '@/platform/shareSheet';

import { type OperationsPdf, parseOperationsPdf } from './operationsPdf';

const BUSY = 'Another report is being shared. Please close it first.';

const sharing = createActionGuard();

/**
 * Handles a message from a page. Returns a script that tells the page the result, or null if the message isn't a
 * report.
 */
export async function handleOperationsPageMessage(pageAddress: string, data: string): Promise<string | null> {
  const report = parseOperationsPdf(pageAddress, data);
  if (!report) return null;
  const failure = await sharing.run(() => shareReport(report));
  return resultScript(report.id, failure === undefined ? BUSY : failure);
}

/** Resolves when the share panel has closed. Returns an error message for the page, or null. */
async function shareReport({ id, name, base64 }: OperationsPdf): Promise<string | null> {
  try {
    if (!(await shareSheet.isAvailable())) return 'Sharing is unavailable on this device.';
    const location = await fileStore.writeBase64(`operations-${id}-${name}`, base64);
    await shareSheet.open(location, {
      mimeType: 'application/pdf',
      typeIdentifier: 'com.adobe.pdf',
      dialogTitle: 'Share report',
    });
    return null;
  } catch (error) {
    return errorText(error, 'Unable to share this report. Please try again.');
  }
}

function resultScript(id: string, failure: string | null): string {
  const result = `${JSON.stringify(id)}, ${JSON.stringify(failure)}`;
  return `window.__qimOperationsPdfResult && window.__qimOperationsPdfResult(${result}); true;`;
}
