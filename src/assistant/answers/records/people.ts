import { fetchAuthedResource } from '@/core/http/authedCalls';
import { fieldText, isJsonRecord, type JsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { readableAmount } from '@/core/money/amounts';
import { businessDay } from '@/core/time/businessTime';

import type { CompanyName } from '@/records/matching/mentions';

import { firstLines, sumOf, tzs } from '../reading/answerTexts';
import { readList } from '../reading/companyLists';
import { type Employee, loadStaff } from '../reading/staffList';
import type { RecordList } from './recordList';
import type { TellRecords } from './recordsAnswer';

/** Who works for the company. */
export const staff: RecordList<Employee> = {
  title: 'Wafanyakazi',
  moduleId: 'employees',
  read: (token) => loadStaff(token),
  only: [
    {
      permanent: ['wa kudumu', ({ terms }) => terms === 'permanent'],
      onContract: ['wa mkataba', ({ terms }) => terms === 'contract'],
      casual: ['wa muda', ({ terms }) => terms === 'casual'],
    },
    { joined: ['walioajiriwa', ({ joined }) => joined !== ''] },
  ],
  of: { employee: ({ name, id }) => [name, id], job: ({ job }) => [job] },
  dayOf: ({ joined }) => joined,
  sums: ({ says, names }) =>
    names.length === 0 && says.every((said) => ['staff', 'count'].includes(said)) ? ['job'] : [],
  lineOf: ({ name, job, phone, joined }, says) =>
    joinFilled([name, job, phone, says.includes('joined') && joined && `tangu ${joined}`], ' · '),
  cellsOf: ({ name, job, terms, joined, phone }) => ({
    name,
    job_title: job,
    employment_type: terms,
    joined_on: joined,
    phone,
  }),
};

const MOST_PEOPLE = 8;
const INSTALLMENTS: Readonly<Record<string, string>> = {
  '15th': 'Tarehe 15',
  'Month end': 'Mwisho wa mwezi',
  Monthly: 'Kwa mwezi',
};

const dueOf = (rows: readonly JsonRecord[]) => sumOf(rows, (row) => readableAmount(row.due));

function salaryLine(rows: readonly JsonRecord[]): string {
  const sum = (field: string) => tzs(sumOf(rows, (row) => readableAmount(row[field])));
  return `${sum('due')} · imelipwa ${sum('paid')} · bado ${sum('remaining')}`;
}

/** What a month's salaries come to, or those of somebody. Of several people, each has a line. */
export const tellSalaries: TellRecords = async (token, { period, names }) => {
  const month = (period?.from ?? businessDay()).slice(0, 7);
  const reply = await fetchAuthedResource(`/hr/payroll/summary?period_start=${month}-01`, token, { priority: true });
  const summary = isJsonRecord(reply) ? reply : {};
  const installments = recordsIn(summary.installments);
  const rowsOf = (part: JsonRecord, { id, name }: CompanyName) =>
    recordsIn(part.employees).filter(
      (row) => fieldText(row.employeeId) === id || fieldText(row.employeeName).toLowerCase() === name.toLowerCase(),
    );
  const parts = (
    names.length > 1
      ? names.map((person) => ({ name: person.name, rows: installments.flatMap((part) => rowsOf(part, person)) }))
      : installments.map((part) => ({
          name: INSTALLMENTS[fieldText(part.label)] ?? fieldText(part.label),
          rows: names[0] ? rowsOf(part, names[0]) : [part],
        }))
  ).filter(({ rows }) => dueOf(rows) > 0);
  const [person, another] = names;
  const title = joinFilled(
    ['Mishahara', person && !another && `ya ${person.name}`, `— ${fieldText(summary.label) || month}`],
    ' ',
  );
  if (parts.length === 0) return { message: `${title}: haijaandaliwa.` };
  const people = person ? '' : ` · watu ${recordsIn(summary.employees).length}`;
  const lines = another ? parts.sort((a, b) => dueOf(b.rows) - dueOf(a.rows)) : parts;
  const salary = person && !another ? await readSalary(token, person.id) : '';
  return {
    message: [
      another ? `${title}:` : `${title}: ${salaryLine(parts.flatMap(({ rows }) => rows))}${people}`,
      ...(salary ? [salary] : []),
      ...firstLines(
        lines.map(({ name, rows }) => `• ${name}: ${salaryLine(rows)}`),
        MOST_PEOPLE,
      ),
    ].join('\n'),
  };
};

/** What somebody earns, and what is taken off before it is paid. */
async function readSalary(token: string, id: string): Promise<string> {
  const address = `/hr/employees/${encodeURIComponent(id)}/profile/salary`;
  const reply = await fetchAuthedResource(address, token, { priority: true }).catch(() => null);
  if (!isJsonRecord(reply)) return '';
  const { nssf, loanDeduction } = isJsonRecord(reply.preview) ? reply.preview : {};
  const taken = [
    ['NSSF', readableAmount(nssf)],
    ['mkopo', readableAmount(loanDeduction)],
  ] as const;
  const earned = readableAmount(reply.salary_amount);
  const off = taken.flatMap(([name, amount]) => (amount > 0 ? `${name} ${tzs(amount)}` : []));
  return earned > 0
    ? joinFilled([`Mshahara kwa mwezi ${tzs(earned)}`, off.length > 0 && `makato: ${off.join(', ')}`], ' · ')
    : '';
}

/** What somebody still owes the company. */
export const tellLoans: TellRecords = async (token, { names }) => {
  const replies = names.map(async ({ id, name }) => {
    const loans = await readList(`/hr/employees/${encodeURIComponent(id)}/profile/loans`, token);
    const owed = loans.filter((loan) => readableAmount(loan.outstanding) > 0);
    if (owed.length === 0) return `Mkopo wa ${name}: hana.`;
    const lines = owed.map(
      (loan) =>
        `• ${fieldText(loan.loan_date)} · ${tzs(readableAmount(loan.principal))} · makato ${tzs(readableAmount(loan.monthly_deduction))} kwa mwezi`,
    );
    return [`Mkopo wa ${name}: bado ${tzs(sumOf(owed, (loan) => readableAmount(loan.outstanding)))}`, ...lines].join(
      '\n',
    );
  });
  return { message: (await Promise.all(replies)).join('\n\n') };
};
