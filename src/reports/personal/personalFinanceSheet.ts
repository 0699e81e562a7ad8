/*
 * Builds the rows of the personal expense or revenue list for export, with the header first.
 * Records are completed from the lookups, if there are any, and then turned into cells one by one.
 * An empty list gives the header alone.
 */
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText, firstPresentText } from '@/core/json/recordFields';
import { readPersonalFinanceOwnerDisplayName } from '@/records/expenses/personal/personalOwner';
import {
  enrichPersonalFinanceItemWithRefs,
  type PersonalFinanceRefLookups,
  resolvePersonalFinanceAccountLabel,
  resolvePersonalFinanceSupplierLabel,
} from '@/records/expenses/personal/personalRefs';
import { amountCell, type ReportRow } from '@/reports/writers/reportModel';
import { formatPersonalAmount, readPersonalAmount } from './personalAmount';

const HEADER = ['Description', 'Owner', 'Supplier', 'Account', 'Date', 'Amount', 'Narration', 'Status'];
const DATE = fieldList('expense_date', 'revenue_date', 'date');
const NARRATION = fieldList('description', 'narration');

export function buildPersonalFinanceListSheet(
  records: readonly JsonRecord[],
  titleField: string,
  lookups?: PersonalFinanceRefLookups,
): readonly ReportRow[] {
  const title = fieldList(titleField, 'expense_name', 'revenue_name', 'name');
  // The cells must keep the order of `HEADER`, because only their position ties them to a column.
  // The slice cuts a timestamp to its date, so "2026-03-05T08:00" becomes "2026-03-05". NaN stands
  // for an amount that can't be read, so that it isn't exported as 0.
  const row = (record: JsonRecord): ReportRow => [
    firstPresentText(record, title) || '-',
    readPersonalFinanceOwnerDisplayName(record, lookups) || '—',
    resolvePersonalFinanceSupplierLabel(record, lookups) || '—',
    resolvePersonalFinanceAccountLabel(record, lookups) || '—',
    firstFilledText(record, DATE).slice(0, 10) || '-',
    amountCell(formatPersonalAmount(record), readPersonalAmount(record) ?? Number.NaN) || '-',
    firstFilledText(record, NARRATION) || '-',
    fieldText(record.status) || '-',
  ];
  const named = lookups ? records.map((record) => enrichPersonalFinanceItemWithRefs(record, lookups)) : records;
  return [HEADER, ...named.map(row)];
}
