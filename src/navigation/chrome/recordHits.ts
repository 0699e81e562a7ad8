import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';

/** A record that the search found, and where it opens. */
export interface RecordSearchHit {
  readonly id: string;
  readonly category: string;
  readonly title: string;
  readonly detail: string;
  readonly openModuleId: string;
  readonly openSearchQuery: string;
  readonly openItemId: string;
}

/** Reads the server's answer, a list or an object around it. What names no title or module can't be opened. */
export function readRecordHits(answer: unknown): readonly RecordSearchHit[] {
  const entries: unknown = isJsonRecord(answer) ? answer.hits : answer;
  if (!Array.isArray(entries)) return [];
  return entries
    .filter(isJsonRecord)
    .map(readHit)
    .filter(({ title, openModuleId }) => title && openModuleId);
}

function readHit(entry: JsonRecord): RecordSearchHit {
  const title = fieldText(entry.title);
  const openModuleId = fieldText(entry.openModuleId);
  return {
    id: fieldText(entry.id) || `${openModuleId}-${title}`,
    category: fieldText(entry.category) || 'Record',
    title,
    detail: fieldText(entry.detail),
    openModuleId,
    openSearchQuery: fieldText(entry.openSearchQuery),
    openItemId: fieldText(entry.openItemId),
  };
}
