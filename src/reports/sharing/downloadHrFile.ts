import { fetchAuthedResource } from '@/core/http/authedCalls';
import type { JsonRecord } from '@/core/json/jsonRecord';

import { BROWSER_DOWNLOAD_MESSAGE, readServerFile } from './serverFile';

/**
 * Downloads a file from the server, and returns the server's whole answer. Always throws in the phone app, which
 * sends users to the browser for these files.
 */
export async function downloadHrFile(path: string, token: string): Promise<JsonRecord> {
  const isThere = readServerFile(await fetchAuthedResource(path, token))?.name;
  throw new Error(isThere ? BROWSER_DOWNLOAD_MESSAGE : 'The file was not returned.');
}
