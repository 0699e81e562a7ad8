import { fetchAuthedResource } from '@/core/http/authedCalls';
import { fieldText, isJsonRecord, type JsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { readableAmount } from '@/core/money/amounts';
import { businessDay } from '@/core/time/businessTime';

import { firstLines, sumOf, tzs } from '../reading/answerTexts';
import { readList } from '../reading/companyLists';
import type { RecordList } from './recordList';
import type { TellRecords } from './recordsAnswer';

/** Who works for the company. */
export const staff: RecordList<JsonRecord> = {
  title: 'Wafanyakazi',
  moduleId: 'employees',
  read: (token) => readList('/employees', token),
  of: { employee: (row) => [fieldText(row.name), fieldText(row.id)] },
  lineOf: (row) => [row.name, row.designation_name, row.phone_number].map(fieldText).filter(Boolean).join(' · '),
  cellsOf: (row) => row,
};

const INSTALLMENTS: Readonly<Record<string, string>> = {
  '15th': 'Tarehe 15',
  'Month end': 'Mwisho wa mwezi',
  Monthly: 'Kwa mwezi',
};

/** What a month's salaries come to, or those of somebody. */
export const tellSalaries: TellRecords = async (token, { period, names }) => {
  const month = (period?.from ?? businessDay()).slice(0, 7);
  const reply = await fetchAuthedResource(`/hr/payroll/summary?period_start=${month}-01`, token, { priority: true });
  const summary = isJsonRecord(reply) ? reply : {};
  const wanted = names.map(({ name }) => name.toLowerCase());
  const parts = recordsIn(summary.installments).map((part) => {
    const own = recordsIn(part.employees).filter((row) => wanted.includes(fieldText(row.employeeName).toLowerCase()));
    return { name: fieldText(part.label), rows: wanted.length > 0 ? own : [part] };
  });
  const told = parts.filter(({ rows }) => sumOf(rows, (row) => readableAmount(row.due)) > 0);
  const who = names.map(({ name }) => name).join(', ');
  const title = `Mishahara${who && ` ya ${who}`} — ${fieldText(summary.label) || month}`;
  if (told.length === 0) return { message: `${title}: haijaandaliwa.` };
  const all = told.flatMap(({ rows }) => rows);
  const line = (rows: readonly JsonRecord[]) => {
    const sum = (field: string) => tzs(sumOf(rows, (row) => readableAmount(row[field])));
    return `${sum('due')} · imelipwa ${sum('paid')} · bado ${sum('remaining')}`;
  };
  const people = wanted.length === 0 ? ` · watu ${recordsIn(summary.employees).length}` : '';
  return {
    message: [
      `${title}: ${line(all)}${people}`,
      ...firstLines(
        told.map(({ name, rows }) => `• ${INSTALLMENTS[name] ?? name}: ${line(rows)}`),
        3,
      ),
    ].join('\n'),
  };
};
