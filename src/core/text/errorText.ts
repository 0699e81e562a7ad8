/**
 * An empty message, or a thrown value that isn't an Error, gives the fallback.
 */
export function errorText(error: unknown, fallback: string): string {
  return (error instanceof Error && error.message) || fallback;
}
