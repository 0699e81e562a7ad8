import { errorText } from '@/core/text/errorText';
import { isShareSheetCancel } from '@/reports/sharing/nativeShareSheet';

/** What the user reads of an export that failed; nothing when they closed the share sheet themselves. */
export function requestSummaryExportError(error: unknown, fallback: string): string {
  return isShareSheetCancel(error) ? '' : errorText(error, fallback);
}
