import type { JsonRecord } from '@/core/json/jsonRecord';
import type { ModuleId } from '@/core/navigation/moduleIds';

import type { NamedEntity } from '@/records/matching/mentions';
import type { RecordQuestionDetails } from '../../requests/assistantAction';

/** An answer, and the rows that it is based on. "Toa Excel" (export to Excel) sends these rows. */
export interface RecordsAnswer {
  readonly message: string;
  readonly behind?: AnswerRows;
  /** Who or what the answer is about, for a next question such as "namba yake?" (his number?). */
  readonly told?: AnswerSubjects;
}

export interface AnswerSubjects {
  readonly names: readonly NamedEntity[];
  readonly plates: readonly string[];
  readonly numbers: readonly string[];
}

export interface AnswerRows {
  readonly title: string;
  readonly moduleId: ModuleId;
  readonly endpoint: string;
  readonly rows: readonly JsonRecord[];
}

export type RecordQuestionHandler = (token: string, asked: RecordQuestionDetails) => Promise<RecordsAnswer>;

export function buildAnswerRows(
  moduleId: ModuleId,
  title: string,
  rows: readonly JsonRecord[],
  endpoint = '',
): Pick<RecordsAnswer, 'behind'> {
  return rows.length === 0 ? {} : { behind: { title, moduleId, endpoint, rows } };
}

/** Names and period of a question, for the title: "Kopa Ridge Mining · mwezi uliopita" (last month). */
export function formatQuestionScope(asked: RecordQuestionDetails): string {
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

export function isInQuestionPeriod(day: string, { period }: Pick<RecordQuestionDetails, 'period'>): boolean {
  return !period || (period.from <= day && day <= period.to);
}

/** Some records contain only a name, others also the id. */
export function isNamed({ names }: RecordQuestionDetails, kind: string, name: string, id = ''): boolean {
  const wanted = names.filter((each) => each.kind === kind);
  return (
    wanted.length === 0 ||
    wanted.some((each) => (id !== '' && each.id === id) || each.name.toLowerCase() === name.toLowerCase())
  );
}
