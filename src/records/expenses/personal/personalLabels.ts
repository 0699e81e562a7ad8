import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, fieldTexts, firstPresentText, joinFilled } from '@/core/json/recordFields';
import { amountValue } from '@/core/money/amounts';
import { LONG_MONTHS } from '@/core/time/businessTime';

import { normalizeStatementYmd } from '@/records/statementDays';
import { extractPayrollMonthFromPersonalItem, formatPayrollMonthLabel } from './payrollMonthLabel';

/** Titles of personal records leave out the ids and keys that payroll adds to their names. */
const UUID = /[0-9a-f]{8}-[0-9a-f]{4}-[1-5][0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}/i;
const PAYROLL_KEY = /\bpayroll-cost:\S+/gi;
const ALLOCATION_KEY = /\b(?:personal|group|direct|employees):\S+/gi;
const PAYROLL_COST = 'Payroll Salary Cost';

const NAMES = fieldList('harbo_title', 'harboTitle', 'expense_name', 'revenue_name', 'name', 'title', 'description');
const PAYROLL_TEXTS = fieldList('description', 'expense_name', 'harbo_title', 'harboTitle', 'name');
const AMOUNT = fieldList('amount', 'total_amount', 'expense_amount');
const DATE = fieldList('expense_date', 'revenue_date', 'date', 'created_at');

function looksInternal(text: string): boolean {
  return text.length <= 40 && UUID.test(text);
}

/** True for a title that users shouldn't see, such as an id. */
export function financePrimaryLooksInternal(title: string): boolean {
  const text = title.trim();
  return looksInternal(text) || /^payroll-cost:/i.test(text) || (UUID.test(text) && /payroll-cost:/i.test(text));
}

function stripInternalTokens(text: string): string {
  return text
    .replace(PAYROLL_KEY, ' ')
    .replace(ALLOCATION_KEY, ' ')
    .replace(UUID, ' ')
    .replace(/\s+/g, ' ')
    .replace(/\s*[·|]\s*$/, '')
    .trim();
}

export function isPayrollPersonalExpenseItem(record: JsonRecord): boolean {
  const text = fieldTexts(record, PAYROLL_TEXTS).join(' ');
  if (/payroll-cost:|payroll salary cost/i.test(text)) return true;
  return record.cost_classification === 'personal' && fieldText(record.payroll_month) !== '';
}

export function personalExpenseDisplayName(record: JsonRecord): string {
  for (const text of fieldTexts(record, NAMES)) {
    const name = looksInternal(text) || /^payroll-cost:/i.test(text) ? '' : stripInternalTokens(text);
    if (name && !looksInternal(name)) return withoutPayrollMonth(name);
  }
  return isPayrollPersonalExpenseItem(record) ? PAYROLL_COST : 'Personal expense';
}

/** Removes the month, because the title adds it anyway. */
function withoutPayrollMonth(name: string): string {
  const [whole, rest = ''] = /^payroll salary cost(?:\s*·\s*(.*))?$/i.exec(name) ?? [];
  if (whole === undefined) return name;
  const isMonth = /^\d{4}-\d\d$/.test(rest);
  return joinFilled([PAYROLL_COST, !isMonth && formatPayrollMonthLabel(rest)], ' · ');
}

export function personalExpenseCardPrimary(record: JsonRecord): string {
  const month = formatPayrollMonthLabel(extractPayrollMonthFromPersonalItem(record));
  if (isPayrollPersonalExpenseItem(record)) return joinFilled([PAYROLL_COST, month], ' · ');
  const name = personalExpenseDisplayName(record);
  return name.toLowerCase().includes(month.toLowerCase()) ? name : `${name} · ${month}`;
}

/** Such as "5 March 2026". If the value isn't a valid date, its first 10 characters. */
export function formatPersonalExpenseDateLabel(value: unknown): string {
  const text = fieldText(value);
  if (text === '-' || text === '—') return '';
  const day = normalizeStatementYmd(text) ?? '';
  const [year = '', month, date] = day.split('-');
  const name = year >= '1990' && year <= '2100' ? LONG_MONTHS[Number(month) - 1] : undefined;
  return name ? `${Number(date)} ${name} ${year}` : text.slice(0, 10);
}

export type MoneyFormatter = (amount: number) => string;

export function personalAmountLabel(record: JsonRecord, formatMoney: MoneyFormatter): string {
  const text = firstPresentText(record, AMOUNT);
  const amount = text ? amountValue(text) : Number.NaN;
  return Number.isFinite(amount) ? formatMoney(amount) : '';
}

export function personalDateLabel(record: JsonRecord): string {
  return formatPersonalExpenseDateLabel(firstPresentText(record, DATE));
}

export function personalExpenseCardMeta(record: JsonRecord, formatMoney: MoneyFormatter): string {
  return joinFilled([personalAmountLabel(record, formatMoney), personalDateLabel(record)], ' · ');
}
