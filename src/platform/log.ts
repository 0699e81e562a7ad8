/**
 * The one way to the device's log. Texts and errors only: no request, no header and no record
 * is ever handed in, since logs are copied into support mails.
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
