import { fetchAuthedResource } from '@/core/http/authedCalls';
import type { JsonRecord } from '@/core/json/jsonRecord';

import { FILE_IS_FOR_THE_DESK, readServerFile } from './serverFile';

/**
 * Hands a file that the server builds to the user, and returns all that the answer says. On phones it never does:
 * these files are for the desk.
 */
export async function downloadHrFile(path: string, token: string): Promise<JsonRecord> {
  const isThere = readServerFile(await fetchAuthedResource(path, token))?.name;
  throw new Error(isThere ? FILE_IS_FOR_THE_DESK : 'The file was not returned.');
}
