import { ApiRequestError } from '@/core/http/apiRequestError';
import { parseApiError } from '@/core/http/errorSentences';
import { isUnconfirmedWriteError } from '@/core/http/unconfirmedWrite';
import { fieldText, isJsonRecord } from '@/core/json/jsonRecord';
import { getBuildSetting } from '@/platform/buildConfig';

const OUTDATED = "Couldn't save the GPS suppliers. The server may need an update.";

/** Explains why a GPS supplier wasn't saved or tested, and how to update an outdated server. */
export function parseTrackingSaveError(error: unknown): string {
  // Always runs, because it also saves the error for support.
  const sentence = parseApiError(error, 'Request failed.');
  if (isUnconfirmedWriteError(error)) return sentence;
  const [command, packageName] = [
    getBuildSetting('trackingMigrationCommand'),
    getBuildSetting('serverPackageFileName'),
  ];
  const hint = (text: string, deploy: string) => `${text}\n\nOn the server, run:\n${command}\n\n${deploy}`;
  const deploy = `Then deploy ${packageName} and retry.`;

  if (error instanceof ApiRequestError) {
    const message = messageIn(error.response?.data);
    const isBare = message === '' || message.toLowerCase() === 'server error';
    if (!isBare)
      return /run database migration|tracking_provider_profiles/i.test(message) ? hint(message, deploy) : message;
    if ((error.status ?? 0) >= 500 || message) return hint(OUTDATED, deploy);
  }
  if (!/server error|tracking_provider_profiles|table missing|run database migration/i.test(sentence)) return sentence;
  const runner = command.toLowerCase().split(' ').slice(0, 2).join(' ');
  if (runner && sentence.toLowerCase().includes(runner)) return sentence;
  return hint(sentence, deploy);
}

function messageIn(body: unknown): string {
  return isJsonRecord(body) ? fieldText(body.message) : typeof body === 'string' ? body.trim() : '';
}
