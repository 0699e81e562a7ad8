import { fetchAuthedResource } from '@/core/http/authedCalls';
import { fieldText, isJsonRecord, type JsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { readableAmount } from '@/core/money/amounts';
import { businessDay } from '@/core/time/businessTime';

import type { AskedRecords } from '../../requests/assistantAction';
import { sumOf, tzs } from '../reading/answerTexts';
import { readList } from '../reading/companyLists';
import { type Employee, loadStaff } from '../reading/staffList';
import { inShillings, type RecordList, tellList } from './recordList';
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
  of: {
    employee: ({ name, id }) => [name, id],
    job: ({ job }) => [job],
    department: ({ department }) => [department],
  },
  dayOf: ({ joined }) => joined,
  sums: ({ says, names }) =>
    names.length === 0 && says.every((said) => ['staff', 'count'].includes(said)) ? ['job'] : [],
  lineOf: ({ name, job, phone, joined }, says) =>
    joinFilled([name, job, phone, says.includes('joined') && joined && `tangu ${joined}`], ' · '),
  cellsOf: ({ name, job, department, terms, joined, phone }) => ({
    name,
    job_title: job,
    department,
    employment_type: terms,
    joined_on: joined,
    phone,
  }),
};

const INSTALLMENTS: Readonly<Record<string, string>> = {
  '15th': 'Tarehe 15',
  'Month end': 'Mwisho wa mwezi',
  Monthly: 'Kwa mwezi',
};

interface Dues {
  readonly due: number;
  readonly paid: number;
  readonly remaining: number;
}

interface Salary extends Dues {
  readonly id: string;
  readonly name: string;
}

const duesOf = (rows: readonly JsonRecord[]): Dues => ({
  due: sumOf(rows, (row) => readableAmount(row.due)),
  paid: sumOf(rows, (row) => readableAmount(row.paid)),
  remaining: sumOf(rows, (row) => readableAmount(row.remaining)),
});
const duesText = ({ due, paid, remaining }: Dues) => `${tzs(due)} · imelipwa ${tzs(paid)} · bado ${tzs(remaining)}`;

async function readMonth(token: string, { period }: AskedRecords): Promise<JsonRecord> {
  const month = (period?.from ?? businessDay()).slice(0, 7);
  const reply = await fetchAuthedResource(`/hr/payroll/summary?period_start=${month}-01`, token, { priority: true });
  const summary = isJsonRecord(reply) ? reply : {};
  return { ...summary, label: fieldText(summary.label) || month };
}

/** What each is to be paid for a month. */
export const salaries: RecordList<Salary> = {
  title: 'Mishahara',
  moduleId: 'hr',
  async read(token, asked) {
    const people = new Map<string, JsonRecord[]>();
    for (const row of recordsIn((await readMonth(token, asked)).installments).flatMap((part) =>
      recordsIn(part.employees),
    )) {
      const id = fieldText(row.employeeId);
      people.set(id, [...(people.get(id) ?? []), row]);
    }
    return [...people].map(([id, rows]) => ({ id, name: fieldText(rows[0]?.employeeName), ...duesOf(rows) }));
  },
  // "Nani analipwa mshahara mkubwa?" asks what people earn, and not who has got it.
  meant: (asked) =>
    asked.says.some((word) => ['most', 'least'].includes(word))
      ? { ...asked, says: asked.says.filter((word) => word !== 'paid') }
      : asked,
  state: ({ period }) => (period ? '' : 'ya mwezi huu'),
  only: [
    {
      unpaid: ['ambayo haijalipwa', ({ remaining }) => remaining > 0],
      paid: ['iliyolipwa', ({ due, remaining }) => due > 0 && remaining === 0],
    },
  ],
  of: { employee: ({ name, id }) => [name, id] },
  moneyOf: ({ due, remaining }, says) => inShillings(says.includes('unpaid') ? remaining : due),
  lineOf: (salary) => `${salary.name}: ${duesText(salary)}`,
  cellsOf: ({ name, due, paid, remaining }) => ({ name, due, paid, remaining }),
};

const ASKS_PEOPLE = ['who', 'which', 'most', 'least', 'count'];

/** What a month's salaries come to; of whom is asked, what each is paid. */
export const tellSalaries: TellRecords = async (token, asked) => {
  const [person, another] = asked.names;
  if (person || ASKS_PEOPLE.some((word) => asked.says.includes(word))) {
    const told = await tellList(salaries)(token, asked);
    const earned = person && !another ? await readSalary(token, person.id) : '';
    return { ...told, message: joinFilled([told.message, earned], '\n') };
  }
  const summary = await readMonth(token, asked);
  const parts = recordsIn(summary.installments).filter(({ due }) => readableAmount(due) > 0);
  const title = `Mishahara — ${fieldText(summary.label)}`;
  if (parts.length === 0) return { message: `${title}: haijaandaliwa.` };
  const lines = parts.map((part) => {
    const label = fieldText(part.label);
    return `• ${INSTALLMENTS[label] ?? label}: ${duesText(duesOf([part]))}`;
  });
  const people = recordsIn(summary.employees).length;
  return { message: [`${title}: ${duesText(duesOf(parts))} · watu ${people}`, ...lines].join('\n') };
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
