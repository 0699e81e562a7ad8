import { tryParseJsonString } from '@/core/http/envelope';
import { isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { codeToWords } from '@/core/text/codeToWords';
import { amountCell, type ReportCell, type ReportRow } from '@/reports/writers/reportModel';

/** Fields that are removed from every record before it goes into a file or the chat. */
const SECRETS: ReadonlySet<string> = new Set([
  'password',
  'password_hash',
  'remember_token',
  'api_token',
  'token',
  'content_base64',
]);

export function removeSecrets(record: JsonRecord): JsonRecord {
  const kept = Object.entries(record).filter(([name]) => !SECRETS.has(name.toLowerCase()));
  return Object.fromEntries(kept.map(([name, value]) => [name, cleaned(value)]));
}

function cleaned(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(cleaned);
  if (isJsonRecord(value)) return removeSecrets(value);
  // Some servers send a whole record as text.
  const parsed = tryParseJsonString(value);
  return typeof parsed === 'object' && parsed !== null ? JSON.stringify(cleaned(parsed)) : value;
}

/** All values in a record as one text to search in. */
export function buildSearchableText(value: unknown): string {
  if (Array.isArray(value)) return value.map(buildSearchableText).join(' ');
  if (isJsonRecord(value)) return Object.values(value).map(buildSearchableText).join(' ');
  return value === null || value === undefined ? '' : String(value).toLowerCase();
}

/** Table of any records for Excel and CSV, with a column for each field. */
export function buildGenericModuleListSheet(rows: readonly JsonRecord[]): readonly ReportRow[] {
  if (rows.length === 0) return [['No data']];
  const columns = [...new Set(rows.flatMap((row) => Object.keys(removeSecrets(row))))];
  if (columns.length === 0) return [['No columns']];
  return [
    ['#', ...columns.map(codeToWords)],
    ...rows.map((row, place) => [place + 1, ...columns.map((name) => cellOf(row[name]))]),
  ];
}

function cellOf(value: unknown): ReportCell {
  if (value === null || value === undefined) return '';
  if (typeof value === 'number') return amountCell(String(value), value);
  return typeof value === 'object' ? JSON.stringify(cleaned(value)) : String(cleaned(value));
}
