import { errorText } from '@/core/text/errorText';
import { isShareSheetCancel } from '@/reports/sharing/nativeShareSheet';

/** The message for a failed export. Empty if the user has only closed the share sheet. */
export function requestSummaryExportError(error: unknown, fallback: string): string {
  return isShareSheetCancel(error) ? '' : errorText(error, fallback);
}
