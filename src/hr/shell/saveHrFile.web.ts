/*
 * Downloads an HR file in the browser and puts its file name into the returned message.
 */
import { fieldText } from '@/core/json/jsonRecord';
import { downloadHrFile } from '@/reports/sharing/downloadHrFile';

export async function saveHrFile(path: string, token: string, what: string): Promise<string> {
  const { filename } = await downloadHrFile(path, token);
  return `Saved the ${what}: ${fieldText(filename)}.`;
}
