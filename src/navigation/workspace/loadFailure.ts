export const NOTHING_LOST = 'You are still signed in. Nothing was paid.';

export function loadFailureText(error: unknown, otherwise: string): string {
  return (error instanceof Error && error.message) || otherwise;
}
