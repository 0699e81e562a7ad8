import { fieldText, isJsonRecord } from '@/core/json/jsonRecord';

/** A file that the server has included in its answer. */
export interface ServerFile {
  readonly name: string;
  readonly mime: string;
  readonly content: string;
}

/** The phone app can't download HR files, but the phone's browser can. */
export const BROWSER_DOWNLOAD_MESSAGE = 'Open the app in a browser to download this file.';

/** Null if the answer contains no file. */
export function readServerFile(reply: unknown, unnamed = ''): ServerFile | null {
  if (!isJsonRecord(reply)) return null;
  const content = fieldText(reply.file_base64);
  if (!content) return null;
  // The server's file name must not lead into another folder.
  const name = fieldText(reply.filename).split(/[/\\]/).pop() || unnamed;
  return { name, mime: fieldText(reply.mime) || 'application/octet-stream', content };
}
