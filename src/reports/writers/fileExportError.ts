import { ApiRequestError } from '@/core/http/apiRequestError';
import { parseApiError } from '@/core/http/errorSentences';

/** An error whose message tells the user why a file wasn't made. */
export class FileExportError extends Error {
  override readonly name = 'FileRefusal';
}

/** The message for a failed export. If the error has no message for users, this is `fallback`. */
export function fileExportErrorMessage(error: unknown, fallback: string): string {
  if (error instanceof FileExportError) return error.message;
  return error instanceof ApiRequestError ? parseApiError(error, fallback) : fallback;
}
