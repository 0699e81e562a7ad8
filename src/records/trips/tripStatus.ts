import { fieldText } from '@/core/json/jsonRecord';

/** The many words for the state of a trip or a route, folded into a few. */
export type TrackingStatusBucket = 'planned' | 'active' | 'completed' | 'cancelled' | 'other';

const LABELS: Readonly<Record<Exclude<TrackingStatusBucket, 'other'>, string>> = {
  planned: 'Planned',
  active: 'Active',
  completed: 'Completed',
  cancelled: 'Cancelled',
};

export function trackingStatusBucket(status: unknown): TrackingStatusBucket {
  const word = fieldText(status)
    .toLowerCase()
    .replace(/[\s-]+/g, '_');
  if (/cancel|fail/.test(word)) return 'cancelled';
  if (/not_started|planned/.test(word)) return 'planned';
  // Before the completed ones: "not completed" is still under way.
  if (/not_complete|open|ongoing|progress|^active$/.test(word)) return 'active';
  return /closed|complete|^done$/.test(word) ? 'completed' : 'other';
}

export function trackingStatusLabel(status: unknown): string {
  const bucket = trackingStatusBucket(status);
  return bucket === 'other' ? fieldText(status) : LABELS[bucket];
}

/** "open" is planned or active, "closed" is completed; a cancelled trip is neither. */
export function trackingStatusMatches(status: unknown, filter: string): boolean {
  const bucket = trackingStatusBucket(status);
  if (filter === 'open') return bucket === 'planned' || bucket === 'active';
  return filter === 'all' || bucket === (filter === 'closed' ? 'completed' : filter);
}

/** True for a trip that nobody can close any more. */
export function tripStatusLooksTerminal(status: string | null | undefined): boolean {
  return trackingStatusBucket(status) !== 'active' && /closed|ended|fail|complete|cancel/i.test(status ?? '');
}
