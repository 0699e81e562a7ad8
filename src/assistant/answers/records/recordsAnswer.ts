import type { JsonRecord } from '@/core/json/jsonRecord';

import type { CompanyName } from '@/records/matching/mentions';
import type { AskedRecords } from '../../requests/assistantAction';

/** What is told, and the rows behind it: "toa Excel" sends them. */
export interface RecordsAnswer {
  readonly message: string;
  readonly behind?: RowsBehind;
  /** Who or what it came down to: "namba yake?" asks about them. */
  readonly told?: ToldOf;
}

export interface ToldOf {
  readonly names: readonly CompanyName[];
  readonly plates: readonly string[];
  readonly numbers: readonly string[];
}

export interface RowsBehind {
  readonly title: string;
  readonly moduleId: string;
  readonly endpoint: string;
  readonly rows: readonly JsonRecord[];
}

export type TellRecords = (token: string, asked: AskedRecords) => Promise<RecordsAnswer>;

export function rowsBehind(
  moduleId: string,
  title: string,
  rows: readonly JsonRecord[],
  endpoint = '',
): Pick<RecordsAnswer, 'behind'> {
  return rows.length === 0 ? {} : { behind: { title, moduleId, endpoint, rows } };
}

/** "Kopa Ridge Mining · mwezi uliopita": whose figures these are, and of which days. */
export function scopeOf(asked: AskedRecords): string {
  const { names, leftOut = [], plate = '', number = '', period, currency, limit, search = [] } = asked;
  const others = leftOut.map(({ name }) => `bila ${name}`);
  const parts = [
    ...new Set(names.map(({ name }) => name)),
    ...others,
    ...(asked.plates ?? [plate]),
    ...(asked.numbers ?? [number]),
    ...search.map((word) => `"${word}"`),
    limit?.name ?? currency,
    period?.name,
  ];
  return parts.filter(Boolean).join(' · ');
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
