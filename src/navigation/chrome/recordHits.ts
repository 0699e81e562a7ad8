import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';

/** A record found by the search, and where to open it. */
export interface RecordSearchHit {
  readonly id: string;
  readonly category: string;
  readonly title: string;
  readonly detail: string;
  readonly openModuleId: string;
  readonly openSearchQuery: string;
  readonly openItemId: string;
}

/** The server sends a list, or an object with `hits`. Hits without title or module can't be opened. */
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
