import { fieldText, isJsonRecord } from '@/core/json/jsonRecord';

/** A file that the server has made and put into its answer. */
export interface ServerFile {
  readonly name: string;
  readonly mime: string;
  readonly content: string;
}

/** What phones say of HR's files. */
export const FILE_IS_FOR_THE_DESK = 'Download the Excel or PDF file from the web app.';

/** Null when the answer carries none. */
export function readServerFile(reply: unknown, unnamed = ''): ServerFile | null {
  if (!isJsonRecord(reply)) return null;
  const content = fieldText(reply.file_base64);
  if (!content) return null;
  // A name from the server must not lead into another folder.
  const name = fieldText(reply.filename).split(/[/\\]/).pop() || unnamed;
  return { name, mime: fieldText(reply.mime) || 'application/octet-stream', content };
}
