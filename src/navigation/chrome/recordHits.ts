import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { type ModuleId, readModuleId } from '@/core/navigation/moduleIds';

/** A record found by the search, and where to open it. */
export interface RecordSearchHit {
  readonly id: string;
  readonly category: string;
  readonly title: string;
  readonly detail: string;
  readonly openModuleId: ModuleId;
  readonly openSearchQuery: string;
  readonly openItemId: string;
}

/** The server sends a list, or an object with `hits`. Hits without title or module can't be opened. */
export function readRecordHits(answer: unknown): readonly RecordSearchHit[] {
  const entries: unknown = isJsonRecord(answer) ? answer.hits : answer;
  if (!Array.isArray(entries)) return [];
  return entries.filter(isJsonRecord).flatMap((entry) => readHit(entry) ?? []);
}

function readHit(entry: JsonRecord): RecordSearchHit | null {
  const title = fieldText(entry.title);
  const openModuleId = readModuleId(entry.openModuleId);
  if (!title || !openModuleId) return null;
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
