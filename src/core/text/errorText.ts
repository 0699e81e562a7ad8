/** What an error says of itself, or the sentence for one that says nothing. */
export function errorText(error: unknown, otherwise: string): string {
  return (error instanceof Error && error.message) || otherwise;
}
