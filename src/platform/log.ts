/**
 * The only way to write to the device's log. Pass texts and errors, but never a request, header or record: users copy
 * logs into support mails.
 */
export const log = {
  warn(text: string, error?: unknown): void {
    console.warn(text, reason(error));
  },
  error(text: string, error?: unknown): void {
    console.error(text, reason(error));
  },
};

function reason(error: unknown): string {
  if (error === undefined) return '';
  return error instanceof Error ? `${error.name}: ${error.message}` : String(error);
}
