import { fetchAuthedResourcePost, mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { writeFailureTitle } from '@/core/http/unconfirmedWrite';
import { isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import type { ListChoice } from '@/navigation/screens/resourceListProps';
import { getBuildSetting } from '@/platform/buildConfig';
import { showAlert } from '@/platform/dialogs';
import { confirmAction } from '@/ui/dialogs/confirmAction';

import { formatPositionPostingReport } from './trackingScreenRules';

const BULK = '/positions/gps-current-bulk';
const POST_ALL = 'Post All Live GPS Locations';

/** Counts the trucks whose live position can be posted, but posts nothing yet. Null if that fails. */
export async function loadLivePositionCounts(token: string): Promise<JsonRecord | null> {
  try {
    const options = { timeoutMs: 90_000, priority: true, onlyReads: true };
    return recordOf(await fetchAuthedResourcePost(BULK, token, { confirm: false }, options));
  } catch (error) {
    void showAlert('GPS', parseApiError(error, 'Could not count eligible trucks.'));
    return null;
  }
}

export function confirmLivePositionPosting({ eligible = 0, noLive = 0, stale = 0 }: JsonRecord): Promise<boolean> {
  const counts = `Eligible: ${eligible} trucks\nNo Live GPS: ${noLive} trucks\nGPS stale/offline: ${stale} trucks`;
  const question = `Post current GPS locations for all eligible trucks?\n\n${counts}`;
  return confirmAction(POST_ALL, question, { confirmText: 'Post All' });
}

export async function postLivePositions(token: string): Promise<void> {
  try {
    const reply = await mutateAuthedResource('POST', BULK, token, { confirm: true }, { timeoutMs: 180_000 });
    void showAlert('GPS Current Position Update', formatPositionPostingReport(recordOf(reply)));
  } catch (error) {
    void showAlert('GPS', parseApiError(error, 'Bulk GPS posting failed.'));
  }
}

/** Emails the tracking report. Without a chosen customer, there is one file for each. */
export async function emailTrackingReport(token: string, customer: ListChoice | null): Promise<void> {
  try {
    const body = { customer_id: customer?.id ?? '' };
    const { to, files } = recordOf(await fetchAuthedResourcePost('/reports/tracking/email', token, body));
    const recipients = Array.isArray(to) ? to.join(', ') : getBuildSetting('trackingMailRecipients');
    const what = customer
      ? `Excel for ${customer.label || 'the selected customer'} was`
      : `${Array.isArray(files) ? files.length : 'Customer'} Excel file(s) for open-route trucks were`;
    void showAlert('Tracking email sent', `${what} sent to ${recipients}.`);
  } catch (error) {
    const message = parseApiError(error, 'Unable to email the tracking Excel.');
    void showAlert(writeFailureTitle(error, 'Email failed'), message);
  }
}

function recordOf(reply: unknown): JsonRecord {
  return isJsonRecord(reply) ? reply : {};
}
