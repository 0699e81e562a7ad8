import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, fieldTexts, firstFilledText } from '@/core/json/recordFields';
import { LONG_MONTHS, padTwoDigits } from '@/core/time/businessTime';

/** Payroll costs of owners are saved as personal expenses. Their month is in one of these fields, or inside a text. */
const MONTH_FIELD = fieldList('payroll_month', 'payrollMonth', 'month');
const TEXTS = fieldList('harbo_title', 'harboTitle', 'expense_name', 'revenue_name', 'description', 'name', 'title');
const NAMED_MONTH = new RegExp(`\\b(${LONG_MONTHS.join('|')})\\s+(\\d{4})\\b`, 'i');

/** Turns "2026-03" and "march 2026" into "March 2026". Other text stays as it is. */
export function formatPayrollMonthLabel(text: string): string {
  const [whole, year, month] = /^(\d{4})-(\d\d)$/.exec(text) ?? monthInWords(text) ?? [];
  const name = LONG_MONTHS[Number(month) - 1];
  return whole === text && name ? `${name} ${year}` : text;
}

function monthInWords(text: string): readonly string[] | null {
  const [whole, word, year] = NAMED_MONTH.exec(text) ?? [];
  if (!whole || !word || !year) return null;
  const month = LONG_MONTHS.findIndex((name) => name.toLowerCase() === word.toLowerCase()) + 1;
  return [whole, year, padTwoDigits(month)];
}

/** As YYYY-MM, or an empty text. */
export function extractPayrollMonthFromPersonalItem(record: JsonRecord): string {
  const field = firstFilledText(record, MONTH_FIELD);
  if (/^\d{4}-\d\d$/.test(field)) return field;
  const text = fieldTexts(record, TEXTS).filter(Boolean).join(' ');
  const [, year, month] =
    /\b(20\d\d)-(\d\d)\b/.exec(text) ?? /(?:^|[:\s])(20\d\d)(0[1-9]|1[0-2])\b/.exec(text) ?? monthInWords(text) ?? [];
  return year && month ? `${year}-${month}` : '';
}
