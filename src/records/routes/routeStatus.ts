const CLOSED: ReadonlySet<string> = new Set(['closed', 'completed', 'complete', 'ended', 'finished']);

/** True for the status of a trip or route that is over. */
export function isClosedDuzadezozStatus(status: string | null | undefined): boolean {
  return CLOSED.has((status ?? '').trim().toLowerCase());
}
