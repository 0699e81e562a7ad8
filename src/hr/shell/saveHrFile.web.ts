import { fieldText } from '@/core/json/jsonRecord';
import { downloadHrFile } from '@/reports/sharing/downloadHrFile';

/** The browser's twin saves the file, and gives its name. */
export async function saveHrFile(path: string, token: string, what: string): Promise<string> {
  const { filename } = await downloadHrFile(path, token);
  return `Saved the ${what}: ${fieldText(filename)}.`;
}
