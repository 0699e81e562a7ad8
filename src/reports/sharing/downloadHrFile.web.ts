import { fetchAuthedResource } from '@/core/http/authedCalls';
import { isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { shareAttachmentFromBase64 } from '@/reports/writers/fileHandoff';

import { readServerFile } from './serverFile';

/** The browser's version, which does download the file. */
export async function downloadHrFile(path: string, token: string): Promise<JsonRecord> {
  const reply = await fetchAuthedResource(path, token);
  const file = readServerFile(reply);
  if (!isJsonRecord(reply) || !file?.name) throw new Error('The file was not returned.');
  await shareAttachmentFromBase64(file.content, file.name, file.mime);
  return reply;
}
