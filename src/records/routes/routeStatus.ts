const CLOSED: ReadonlySet<string> = new Set(['closed', 'completed', 'complete', 'ended', 'finished']);

/** True if a trip or route with this status is over. */
export function isClosedDuzadezozStatus(status: string | null | undefined): boolean {
  return CLOSED.has((status ?? '').trim().toLowerCase());
}
