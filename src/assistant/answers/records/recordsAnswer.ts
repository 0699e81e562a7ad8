import type { JsonRecord } from '@/core/json/jsonRecord';

import type { CompanyName } from '@/records/matching/mentions';
import type { AskedRecords } from '../../requests/assistantAction';
import type { Money } from './recordList';

/** What is told, and the rows behind it: "toa Excel" sends them. */
export interface RecordsAnswer {
  readonly message: string;
  /** Where nothing fits all that was asked: what there is with one condition less. */
  readonly nearest?: readonly string[];
  readonly behind?: RowsBehind;
  /** What it has listed besides: a file has a table for each. */
  readonly beside?: readonly RowsBehind[];
  /** What the rows come to: told beside a file, where that was asked for, too. */
  readonly sums?: readonly string[];
  /** Who or what it came down to: "namba yake?" asks about them. */
  readonly told?: ToldOf;
  readonly shown?: ShownRows;
}

/** A record with a number of its own, or a truck, and what else people call it by. */
export interface ShownRecord {
  readonly number: string;
  readonly names: readonly string[];
  readonly day: string;
  /** All of it, and what of it was asked for. */
  readonly sums: readonly Money[];
}

/** What is on screen: "wa mwisho kwenye list" and "zipi ziko njiani?" are among them. */
export interface ShownRows {
  /** Whom or what each line is about, as people would name it; empty where a line has no name. */
  readonly lines: readonly string[];
  /** Who or what each line is: a customer of those who owe, a truck of those at the border. */
  readonly each?: string;
  /** That of the one to which the answer came down: "za tarehe hiyo hiyo" are of the same. */
  readonly day?: string;
  /** The trucks of all rows, also of those behind the last line. */
  readonly plates: readonly string[];
  /** The numbers of all trips that are listed, each with its way. */
  readonly trips?: readonly string[];
  /** Of costs: the trip of each truck that has only one among them. */
  readonly tripOf?: Readonly<Record<string, string>>;
  /** Everybody to whom the rows belong: "namba zao?" asks about them. */
  readonly names?: readonly CompanyName[];
  /** "Ile ya Gurudumu ya 266,000" is one of them. */
  readonly records?: readonly ShownRecord[];
  /** The numbers or marks of the rows, where only a few of all were told: what is asked further is asked of these. */
  readonly few?: readonly string[];
}

export interface ToldOf {
  readonly names: readonly CompanyName[];
  readonly plates: readonly string[];
  readonly numbers: readonly string[];
  /** That for which an invoice was written. */
  readonly trip?: string;
  /** Of a truck whose place was told. */
  readonly loadOf?: CompanyName;
  /** "The third one": it was asked for by its place. */
  readonly isOfPlace?: true;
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

export const MOST_NAMED = 6;

/** "Kopa Ridge Mining · mwezi uliopita": whose figures these are, and of which days. */
export function scopeOf(asked: AskedRecords): string {
  const { names, leftOut = [], takenOut = [], plate = '', number = '', period, currency, limit, search = [] } = asked;
  const others = [...leftOut.map(({ name }) => name), ...takenOut.map(({ called }) => called)].map(
    (called) => `bila ${called}`,
  );
  const more = (asked.broughtIn ?? []).map(({ called }) => `pamoja na ${called}`);
  const called = [...new Set(names.map(({ name }) => name))];
  const parts = [
    ...(called.length > MOST_NAMED ? [`${called.slice(0, MOST_NAMED).join(' · ')} … (${called.length})`] : called),
    ...others,
    ...(asked.plates && asked.plates.length > MOST_NAMED
      ? [`lori ${asked.plates.length} za jibu lililopita`]
      : (asked.plates ?? [plate])),
    ...(asked.numbers && asked.numbers.length > MOST_NAMED
      ? [`${asked.numbers.length} za jibu lililopita`]
      : (asked.numbers ?? [number])),
    asked.rows && `${asked.rows.length} za jibu lililopita`,
    ...search.map((word) => `"${word}"`),
    limit?.name,
    limit?.currency ? '' : currency,
    period?.name,
    ...more,
  ];
  return parts.filter(Boolean).join(' · ');
}

/** "Zipi hazina safari?" chooses among several trucks; of one, the question is how it stands. */
export function ofTruck({ plate, plates = [], says }: AskedRecords): string | undefined {
  return plates.length > 1 && says.includes('which') ? undefined : plate;
}

export function isWithin(day: string, { period }: Pick<AskedRecords, 'period'>, lastDay = day): boolean {
  return !period || (period.from <= lastDay && day <= period.to);
}

/** Records name others by their id, or only by what they are called. */
export function isNamed({ names }: AskedRecords, kind: string, name: string, id = ''): boolean {
  const wanted = names.filter((each) => each.kind === kind);
  return (
    wanted.length === 0 ||
    wanted.some((each) => (id !== '' && each.id === id) || each.name.toLowerCase() === name.toLowerCase())
  );
}
