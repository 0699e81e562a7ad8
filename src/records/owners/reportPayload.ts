import { isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { looksLikeUuid } from '@/core/json/looksLikeUuid';
import { fieldList, firstFilledText, firstPresentText } from '@/core/json/recordFields';

/** A record with any of these fields is an owner's financial report. */
export const OWNER_REPORT_MARKER_KEYS = [
  'income',
  'direct_expenses',
  'directExpenses',
  'indirect_expenses',
  'indirectExpenses',
  'profit',
  'net_profit',
  'netProfit',
  'owner_amount',
  'truck_owner_amount',
  'company_amount',
  'personal_expenses',
  'personalExpenses',
  'personal_revenue',
  'personal_revenues',
  'balance_available',
  'availableBalance',
  'balance_when_paid',
  'unpaid_invoices_amount',
  'owner_unpaid_invoices',
  'total_trucks',
  'total_trucks_value',
  'total_asset_values',
];
const OUTER_MARKS = ['income', 'direct_expenses', 'indirect_expenses', 'truck_owner_amount'];
const INNER_MARKS = ['income', 'direct_expenses', 'directExpenses', 'truck_owner_amount'];
/** Fields that may contain the rows of an answer, in the order in which we try them. */
const ROW_LISTS = ['data', 'items', 'results', 'rows', 'owner', 'owners', 'details', 'report'];

export function looksLikeOwnerFinancialReport(record: JsonRecord): boolean {
  return holdsAny(record, OWNER_REPORT_MARKER_KEYS);
}

function holdsAny(record: JsonRecord, names: readonly string[]): boolean {
  return names.some((name) => name in record);
}

/** Moves the nested parts of a report to its top level. What is already there takes precedence. */
export function flattenOwnerFinancialPayload(payload: JsonRecord): JsonRecord {
  const parts = ['summary', 'report', 'financial', 'data'].map((name) => payload[name]);
  const nested = parts.filter((part) => isJsonRecord(part) && looksLikeOwnerFinancialReport(part));
  return Object.assign({}, ...nested, payload);
}

export function normalizeTruckOwnerDetailPayload(payload: unknown): JsonRecord {
  if (!isJsonRecord(payload)) return {};
  const flat = flattenOwnerFinancialPayload(payload);
  const { data } = payload;
  const lacksFigures = !holdsAny(flat, OUTER_MARKS) && isJsonRecord(data) && holdsAny(data, INNER_MARKS);
  return lacksFigures ? { ...data, ...flat } : flat;
}

/** The rows of any report: the owners' reports in it, or else the answer itself as the only row. */
export function toRows(payload: unknown): readonly JsonRecord[] {
  if (!isJsonRecord(payload)) return readRecords(payload);
  const flat = flattenOwnerFinancialPayload(payload);
  if (looksLikeOwnerFinancialReport(flat)) return [flat];
  const lists = ROW_LISTS.map((name) => readRecords(flat[name]));
  return lists.find(([first]) => first && looksLikeOwnerFinancialReport(first)) ?? [flat];
}

const LABEL = fieldList(
  'name',
  'title',
  'customer_name',
  'full_name',
  'label',
  'supplier_name',
  'account_name',
  'registration_number',
);
const ROLE = fieldList('role_name', 'role');
const PERSON = fieldList('full_name', 'name', 'owner_name');
/** Columns of ids, and the fields that we show instead. */
const SPOKEN: Readonly<Record<string, typeof ROLE>> = { role_id: ROLE, id: PERSON, owner_id: PERSON, user_id: PERSON };

/** Any value as text for a table. Ids are shown as a dash. */
export function cellValue(value: unknown): string {
  if (value === null || value === undefined) return '';
  if (Array.isArray(value)) return value.length > 0 ? `${value.length} item(s)` : '';
  if (!isJsonRecord(value)) return unlessId(String(value).trim());
  return unlessId(firstPresentText(value, LABEL)) || '—';
}

function unlessId(text: string): string {
  return looksLikeUuid(text) ? '—' : text;
}

export function previewCellValue(column: string, row: JsonRecord): string {
  const spoken = SPOKEN[column.toLowerCase()];
  const words = spoken ? firstFilledText(row, spoken, (text) => text === '-') : '';
  return words || cellValue(row[column]);
}
