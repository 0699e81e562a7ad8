import { fieldText } from '@/core/json/jsonRecord';

/** The server has many words for the status of a trip or route. Each falls into one of these groups. */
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
  // Checked before "completed", because "not completed" is still active.
  if (/not_complete|open|ongoing|progress|^active$/.test(word)) return 'active';
  return /closed|complete|^done$/.test(word) ? 'completed' : 'other';
}

export function trackingStatusLabel(status: unknown): string {
  const bucket = trackingStatusBucket(status);
  return bucket === 'other' ? fieldText(status) : LABELS[bucket];
}

/** "open" means planned or active trips, "closed" completed ones. Cancelled trips are neither. */
export function trackingStatusMatches(status: unknown, filter: string): boolean {
  const bucket = trackingStatusBucket(status);
  if (filter === 'open') return bucket === 'planned' || bucket === 'active';
  return filter === 'all' || bucket === (filter === 'closed' ? 'completed' : filter);
}

/** True if the trip has ended. */
export function tripStatusLooksTerminal(status: string | null | undefined): boolean {
  return trackingStatusBucket(status) !== 'active' && /closed|ended|fail|complete|cancel/i.test(status ?? '');
}
