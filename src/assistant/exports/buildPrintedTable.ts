import { runInSlices } from '@/core/actions/runInSlices';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { codeToWords } from '@/core/text/codeToWords';
import { previewCellValue } from '@/records/owners/reportPayload';
import { isTechnicalPreviewColumn } from '@/records/previewColumns';
import { buildPrintedRecordTable } from '@/reports/writers/buildPrintedRecordTable';
import type { ReportRow, ReportSection } from '@/reports/writers/reportModel';
import { withTotals } from '@/reports/writers/tableTotals';

const MOST_COLUMNS = 12;
/** Values that tell people nothing: empty ones, dashes, links and raw data. */
const UNREADABLE = /^(?:|—|https?:\S+|\/\S*|\{.*\}|\[.*\])$/s;
/** Columns to leave out if there are too many, beginning with the first pattern. */
const LESS_READ = [
  /\b(?:created|updated)\b/,
  /\b(?:phone|email|address|tin|vrn|bic|code|gender|description|notes|allow|include|is|role)\b/,
  /\b(?:type|kind|model|stage|border|brand|title|count)\b/,
  /\b(?:initial|final|trailer|item|registration name|added by)\b/,
];

/** Table of any records for people to read: only useful columns, with totals below the amounts. */
export async function buildPrintedTable(records: readonly JsonRecord[]): Promise<Pick<ReportSection, 'rows' | 'note'>> {
  const rows = await buildReadableRows(records);
  return isExchanged(records) ? { rows } : withTotals(rows);
}

/** The same table without totals. */
export async function buildReadableRows(rowsOfServer: readonly JsonRecord[]): Promise<readonly ReportRow[]> {
  const records = rowsOfServer.map(withoutInnerRecords);
  const columns = await runInSlices(readColumns(records));
  return runInSlices(buildPrintedRecordTable(records, columns));
}

/** Replaces records inside a record with their name or number. For example, "supplier" becomes the supplier's name. */
function withoutInnerRecords(record: JsonRecord): JsonRecord {
  const flat = Object.entries(record).map(([name, value]) => {
    if (Array.isArray(value)) return [name, ''];
    const names = fieldList(`${name}_number`, `${name}_name`, 'full_name', 'name', 'registration_number');
    return [name, isJsonRecord(value) ? firstFilledText(value, names) : value];
  });
  return Object.fromEntries(flat);
}

/** If the accounts in a list have different currencies, its amounts can't be added up. */
function isExchanged(records: readonly JsonRecord[]): boolean {
  const named = records.flatMap((record) =>
    Object.entries(record).flatMap(([name, value]) => (/[a-z]_currency$/.test(name) ? fieldText(value) : '')),
  );
  return new Set(named.filter(Boolean)).size > 1;
}

function* readColumns(records: readonly JsonRecord[]): Generator<void, readonly string[]> {
  const texts = new Map<string, readonly string[]>();
  for (const name of new Set(records.flatMap((record) => Object.keys(record)))) {
    const column = records.map((record) => previewCellValue(name, record));
    const isRead = !name.startsWith('_') && !isTechnicalPreviewColumn(name);
    if (isRead && column.some((text) => !UNREADABLE.test(text))) texts.set(name, column);
    yield;
  }
  const names = [...texts.keys()];
  for (const [name, column] of texts) {
    const isSaid = [...texts].some(([other, text]) => {
      if (other === name) return false;
      const isEarlier = names.indexOf(other) < names.indexOf(name);
      return isSame(text, column) ? isEarlier : lastWord(other) === lastWord(name) && saysAll(text, column);
    });
    if (records.length > 1 && isSaid) texts.delete(name);
    yield;
  }
  const columns = [...texts.keys()];
  for (const less of LESS_READ) {
    while (columns.length > MOST_COLUMNS) {
      const last = columns.findLastIndex((name) => less.test(codeToWords(name)));
      if (last < 0) break;
      columns.splice(last, 1);
    }
  }
  return columns.slice(0, MOST_COLUMNS);
}

const lastWord = (name: string) => codeToWords(name).split(' ').at(-1);

/**
 * True if two columns have the same texts. Numbers and dates never count as the same, because they can mean different
 * things.
 */
function isSame(column: readonly string[], other: readonly string[]): boolean {
  return saysAll(column, other) && saysAll(other, column);
}

/** True if one column contains the texts of the other, as "Juma Mwinyi" contains "Juma". */
function saysAll(column: readonly string[], part: readonly string[]): boolean {
  return part.every((text, at) => text === '' || (/\p{L}/u.test(text) && column[at]?.includes(text)));
}
