import { ApiRequestError } from '@/core/http/apiRequestError';
import { parseApiError } from '@/core/http/errorSentences';

/** Why a file isn't made, in a sentence for the user. */
export class FileRefusal extends Error {
  override readonly name = 'FileRefusal';
}

/** What the user reads of a failed export: any other error says nothing that helps. */
export function fileFailureSentence(error: unknown, fallback: string): string {
  if (error instanceof FileRefusal) return error.message;
  return error instanceof ApiRequestError ? parseApiError(error, fallback) : fallback;
}
