import type { JsonRecord } from '@/core/json/jsonRecord';

import type { AssistantDataSnapshot } from '../../actions/dataSnapshot';
import type { AskedRecords } from '../../requests/assistantAction';

/** What is told, and the rows behind it: "toa Excel" sends them. */
export interface RecordsAnswer {
  readonly message: string;
  readonly dataSnapshot?: AssistantDataSnapshot;
}

export type TellRecords = (token: string, asked: AskedRecords) => Promise<RecordsAnswer>;

const MOST_KEPT = 500;

export function rowsBehind(
  moduleId: string,
  title: string,
  rows: readonly JsonRecord[],
  endpoint = '',
): Pick<RecordsAnswer, 'dataSnapshot'> {
  if (rows.length === 0) return {};
  const kept = rows.slice(0, MOST_KEPT);
  return {
    dataSnapshot: { title, moduleId, endpoint, rows: kept, found: rows.length, fetchedAt: new Date().toISOString() },
  };
}

/** "Kopa Ridge Mining · mwezi uliopita": whose figures these are, and of which days. */
export function scopeOf({ names, plate, period }: AskedRecords): string {
  return [...names.map(({ name }) => name), plate, period?.name].filter(Boolean).join(' · ');
}

export function isWithin(day: string, { period }: Pick<AskedRecords, 'period'>): boolean {
  return !period || (period.from <= day && day <= period.to);
}

/** Records name others by their id, or only by what they are called. */
export function isNamed({ names }: AskedRecords, kind: string, name: string, id = ''): boolean {
  const wanted = names.filter((each) => each.kind === kind);
  return (
    wanted.length === 0 ||
    wanted.some((each) => (id !== '' && each.id === id) || each.name.toLowerCase() === name.toLowerCase())
  );
}
