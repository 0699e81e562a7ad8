export function errorText(error: unknown, otherwise: string): string {
  return (error instanceof Error && error.message) || otherwise;
}
