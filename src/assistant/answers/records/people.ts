/*
 * Answers questions about employees and their salaries. The staff list first rewrites the
 * question, so that words which ask for a fact don't act as filters, and then reads the employees
 * from a source that depends on those words. The salary list joins a payroll summary with the
 * staff and the payroll plan into one row per employee. The salary handler chooses between that
 * list, for questions about people, and totals for the month. Due, paid and remaining amounts come
 * from the summary, and salaries before deductions from the plan.
 */
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { amountOrZero } from '@/core/money/amounts';
import { codeToWords } from '@/core/text/codeToWords';
import { businessDay } from '@/core/time/businessTime';

import type { RecordQuestionDetails } from '../../requests/assistantAction';
import { sumOf, tzs } from '../reading/answerTexts';
import { isToday } from '../reading/days';
import { type Employee, HR_STAFF_SOURCE, loadStaff } from '../reading/staffList';
import { createListQuestionHandler } from './createListQuestionHandler';
import {
  buildStaffCells,
  findStaffPerson,
  loadPayrollPlanRows,
  readQuestionMonth,
  STAFF_GROUP_FILTERS,
  type StaffRecord,
  SUSPENDED_STAFF_FILTER,
  staffFilterFields,
} from './hrLists';
import { buildShillingAmount, type RecordList } from './recordList';
import type { RecordQuestionHandler } from './recordsAnswer';

/**
 * Matches anywhere in the job title and in any letter case, so "Truck Driver" and "Dereva" both
 * count.
 */
const isDriver = ({ job }: Employee) => /driver|dereva/i.test(job);

/** "Turn boy na madereva, nani wengi?" (turn boys or drivers, which are more?) compares two jobs. */
function withDrivers(asked: RecordQuestionDetails): RecordQuestionDetails {
  const { says, names } = asked;
  // Left as a filter, "drivers" would hide the other job. As a second job name, it lets both be
  // counted: "drivers" and "most" with the name Turn boy become the names Turn boy and Driver with
  // neither word left. Two names also make the staff list total by job.
  const isOfJobs = says.includes('drivers') && names.some(({ kind }) => kind === 'job');
  if (!isOfJobs) return asked;
  return {
    ...asked,
    says: says.filter((word) => !['drivers', 'most', 'who'].includes(word)),
    names: [...names, { kind: 'job', name: 'Driver', id: '' }],
  };
}

/**
 * "Leo tuna madereva wangapi?" (how many drivers do we have today?) counts all drivers, not only those who joined
 * today.
 */
const ofNow = (asked: RecordQuestionDetails) =>
  isToday(asked.period) && !asked.says.includes('joined') ? { ...asked, period: undefined } : asked;

const isSuspended = ({ status }: Employee) => status === 'suspended';
/**
 * These are words of the question, not stored values: "onContract" stands for the stored term
 * "contract".
 */
const TERMS = ['permanent', 'onContract', 'casual'];
/**
 * Any of these words makes the staff list read from the HR source. "kinds" must stay here, because
 * withTermsTold puts it in place of the terms.
 */
const ONLY_IN_HR = ['suspended', 'departments', 'office', 'joined', 'kinds', ...TERMS];

/**
 * "Halima ni wa mkataba au wa kudumu?" (is Halima on contract or permanent?) asks for her employment terms, so neither
 * word filters.
 */
function withTermsTold(asked: RecordQuestionDetails): RecordQuestionDetails {
  const isOfOne = asked.names.some(({ kind }) => kind === 'employee');
  const says = asked.says.filter((word) => !TERMS.includes(word));
  // A shorter list shows that a word for terms was removed. For a named employee, "onContract" and
  // "permanent" become just "kinds", which prints the terms. Without an employee, the words stay
  // and filter.
  return isOfOne && says.length < asked.says.length ? { ...asked, says: [...says, 'kinds'] } : asked;
}

export const staff: RecordList<Employee> = {
  // Each step looks for its own words and leaves those of the others alone, so their order doesn't
  // matter.
  meant: (asked) => withTermsTold(withDrivers(ofNow(asked))),
  title: 'Wafanyakazi',
  fields: {
    jobTitle: { called: 'kazi', of: ({ job }) => job },
    departments: { called: 'idara', of: ({ department }) => department },
    contact: { called: 'simu', of: ({ phone }) => phone },
    email: { called: 'email', of: ({ email }) => email },
    joined: { called: 'tangu', of: ({ joined }) => joined },
    kinds: { called: 'ajira', of: ({ terms }) => codeToWords(terms) },
  },
  moduleId: 'employees',
  // Passing undefined leaves the choice of source to loadStaff.
  read: (token, { says }) =>
    loadStaff(token, ONLY_IN_HR.some((word) => says.includes(word)) ? HR_STAFF_SOURCE : undefined),
  only: [
    {
      permanent: ['wa kudumu', ({ terms }) => terms === 'permanent'],
      onContract: ['wa mkataba', ({ terms }) => terms === 'contract'],
      casual: ['wa muda', ({ terms }) => terms === 'casual'],
    },
    { joined: ['walioajiriwa', ({ joined }) => joined !== ''] },
    { suspended: ['waliosimamishwa', isSuspended], isOpen: ['walio kazini', (person) => !isSuspended(person)] },
    { noPhone: ['bila simu', ({ phone }) => !phone] },
    { drivers: ['madereva', isDriver] },
    { office: ['wa ofisi', ({ department }) => /office|ofisi/i.test(department)] },
  ],
  of: {
    employee: ({ name, id }) => [name, id],
    job: ({ job }) => [job],
    department: ({ department }) => [department],
  },
  // A period in the question is matched with the day of joining, which is why ofNow drops "today"
  // from plain counts.
  dayOf: ({ joined }) => joined,
  // Totals by job serve a comparison of several names or a plain count of staff. "staff" with
  // "count" and no names qualifies, but adding "drivers" doesn't. A question with no names and no
  // words qualifies too, since every is true for an empty list.
  sums: ({ says, names }) =>
    names.length > 1 || (names.length === 0 && says.every((said) => ['staff', 'count', 'office'].includes(said)))
      ? ['job']
      : [],
  // Name, job and phone are told whatever was asked. The code, email, terms and joining day need
  // their word in the question, while a suspension is told without being asked for.
  lineOf(person, says) {
    const { name, code, job, phone, joined, email, terms } = person;
    const state = isSuspended(person) && 'amesimamishwa';
    return joinFilled(
      [
        name,
        job,
        says.includes('who') && code,
        phone,
        says.includes('contact') && email,
        says.includes('kinds') && codeToWords(terms),
        says.includes('joined') && joined && `tangu ${joined}`,
        state,
      ],
      ' · ',
    );
  },
  cellsOf: ({ name, job, department, terms, joined, phone }) => ({
    name,
    job_title: job,
    department,
    employment_type: terms,
    joined_on: joined,
    phone,
  }),
};

/**
 * Must equal the label in the payroll summary, because installmentsOf finds the first installment
 * by it.
 */
const FIRST_HALF = '15th';
/**
 * Labels of the summary with the words shown for them. A label that isn't listed is shown as
 * received.
 */
const INSTALLMENTS: Readonly<Record<string, string>> = {
  [FIRST_HALF]: 'Tarehe 15',
  'Month end': 'Mwisho wa mwezi',
  Monthly: 'Kwa mwezi',
};

interface Dues {
  /**
   * The amount after deductions, for the chosen installments only.
   */
  readonly due: number;
  readonly paid: number;
  /**
   * Taken from the payroll data as given, not worked out as due minus paid.
   */
  readonly remaining: number;
}

interface Salary extends Dues, StaffRecord {
  /** Monthly salary before deductions. */
  readonly gross: number;
}

/**
 * Works for an employee's rows and for whole installments alike, since both carry the same three
 * fields. Dues of 300,000 and 250,000 add up to 550,000.
 */
const duesOf = (rows: readonly JsonRecord[]): Dues => ({
  due: sumOf(rows, (row) => amountOrZero(row.due)),
  paid: sumOf(rows, (row) => amountOrZero(row.paid)),
  remaining: sumOf(rows, (row) => amountOrZero(row.remaining)),
});
const duesText = ({ due, paid, remaining }: Dues) => `${tzs(due)} · imelipwa ${tzs(paid)} · bado ${tzs(remaining)}`;

/** Salaries are paid in two installments. "Mshahara wa tarehe 15" (salary of the 15th) means only the first one. */
const installmentsOf = (summary: JsonRecord, { period }: RecordQuestionDetails) => {
  // Only a period of that single day counts. One from the 15th to the end of the month keeps all
  // installments.
  const isOfFirst = period !== undefined && period.from === period.to && period.from.endsWith('-15');
  const all = readRecords(summary.installments);
  const first = all.filter(({ label }) => fieldText(label) === FIRST_HALF);
  // A month without such an installment, for example one with a single monthly payment, gives all
  // of its installments instead of none.
  return isOfFirst && first.length > 0 ? first : all;
};

async function readMonth(token: string, { period }: RecordQuestionDetails): Promise<JsonRecord> {
  // Only the start of the period matters: 2024-05-15 gives 2024-05, and the request then asks from
  // 2024-05-01. A period of several months is read as its first month.
  const month = (period?.from ?? businessDay()).slice(0, 7);
  const reply = await fetchAuthedResource(`/hr/payroll/summary?period_start=${month}-01`, token, { priority: true });
  const summary = isJsonRecord(reply) ? reply : {};
  // The label comes after the spread so that it replaces an empty one, and the title then shows
  // the month instead.
  return { ...summary, label: fieldText(summary.label) || month };
}

/**
 * Shared by three words of the question, so that they filter alike.
 */
const UNPAID = ['ambayo haijalipwa', ({ remaining }: Salary) => remaining > 0] as const;

/** What each employee is paid for a month. */
export const salaries: RecordList<Salary> = {
  title: 'Mishahara',
  fields: {
    amount: {
      called: '',
      by: ['count', 'gross'],
      of: ({ gross, due }) => `${tzs(gross)} kwa mwezi, ${tzs(due)} baada ya makato`,
    },
    paid: { called: '', by: ['unpaid', 'owing', 'balance'], of: duesText },
  },
  moduleId: 'hr',
  async read(token, asked) {
    // An employee may appear in several installments, so rows are gathered by employee id before
    // they are added up.
    const people = new Map<string, JsonRecord[]>();
    const [known, plan] = await Promise.all([loadStaff(token), loadPayrollPlanRows(token, readQuestionMonth(asked))]);
    // A plan row without a configured salary counts as 0, as does an employee who isn't in the
    // plan.
    const earned = new Map(plan.map(({ employeeId, configuredSalary }) => [employeeId, configuredSalary ?? 0]));
    const parts = installmentsOf(await readMonth(token, asked), asked);
    for (const row of parts.flatMap((part) => readRecords(part.employees))) {
      const id = fieldText(row.employeeId);
      people.set(id, [...(people.get(id) ?? []), row]);
    }
    // Someone due 300,000 on the 15th and 250,000 at month end becomes one row of 550,000. If only
    // the first installment was asked for, the row has 300,000, but gross remains the full monthly
    // salary.
    return [...people].map(([id, rows]) => ({
      person: findStaffPerson(known, id, fieldText(rows[0]?.employeeName)),
      ...duesOf(rows),
      gross: earned.get(id) ?? 0,
    }));
  },
  // "Nani analipwa mshahara mkubwa?" (who is paid the highest salary?) doesn't ask who has already been paid.
  meant: (asked) =>
    asked.says.some((word) => ['most', 'least'].includes(word))
      ? { ...asked, says: asked.says.filter((word) => word !== 'paid') }
      : asked,
  // Says "this month" only when no period was given, which is when readMonth falls back to the
  // current day.
  state: ({ period }) => (period ? '' : 'ya mwezi huu'),
  only: [
    {
      unpaid: UNPAID,
      owing: UNPAID,
      owed: UNPAID,
      paid: ['iliyolipwa', ({ due, remaining }) => due > 0 && remaining === 0],
    },
    STAFF_GROUP_FILTERS,
    SUSPENDED_STAFF_FILTER,
    { gross: ['kabla ya makato', () => true] },
  ],
  of: staffFilterFields,
  moneyOf({ due, remaining, gross }, says) {
    const isSaid = (words: readonly string[]) => words.some((word) => says.includes(word));
    // Comes first, so a question with both "unpaid" and "most" ranks by what remains. With gross
    // 900,000, due 700,000 and remaining 200,000, "unpaid" gives 200,000, "most" alone gives
    // 900,000, and other questions give 700,000.
    if (isSaid(['unpaid', 'owing', 'owed'])) return buildShillingAmount(remaining);
    // Employees are compared by their salary before deductions.
    return buildShillingAmount(isSaid(['gross', 'most', 'least', 'average']) ? gross : due);
  },
  // Totals by department suit only general questions. Once a name is given or people are asked
  // about, there are none.
  sums: ({ says, names }) =>
    names.length > 0 || ['who', 'which', 'drivers'].some((word) => says.includes(word)) ? [] : ['department'],
  lineOf(salary, says) {
    const isOfGross = ['gross', 'most', 'least'].some((word) => says.includes(word));
    const earned = isOfGross ? `${tzs(salary.gross)} kabla ya makato · ya kulipwa ` : '';
    const { name, code = '', job } = salary.person;
    return `${joinFilled([name, job, code], ' · ')}: ${earned}${duesText(salary)}`;
  },
  cellsOf: (salary) => ({
    ...buildStaffCells(salary),
    gross: salary.gross,
    due: salary.due,
    paid: salary.paid,
    remaining: salary.remaining,
  }),
};

/**
 * Any of these words sends a salary question to the list of people instead of the month's total. A
 * name or a search text does the same.
 */
const ASKS_PEOPLE = [
  'who',
  'which',
  'most',
  'least',
  'count',
  'each',
  'drivers',
  'departments',
  'office',
  'unpaid',
  'owing',
  'average',
  'gross',
  'file',
];

/** Tells the total of a month's salaries. If the question is about people, tells what each of them is paid. */
export const answerSalaryQuestion: RecordQuestionHandler = async (token, asked) => {
  const [person, another] = asked.names;
  if (person || asked.search?.length || ASKS_PEOPLE.some((word) => asked.says.includes(word))) {
    const told = await createListQuestionHandler(salaries)(token, asked);
    // Deductions are added only when the sole name is an employee. With a second name, or a name
    // of another kind, the list answer stands alone.
    const earned = person?.kind === 'employee' && !another ? await readSalary(token, person.id) : '';
    return { ...told, message: joinFilled([told.message, earned], '\n') };
  }
  const summary = await readMonth(token, asked);
  // Installments with nothing due are dropped, so a month that has only such installments is
  // reported as not yet prepared.
  const parts = installmentsOf(summary, asked).filter(({ due }) => amountOrZero(due) > 0);
  const title = `Mishahara — ${fieldText(summary.label)}`;
  if (parts.length === 0) return { message: `${title}: haijaandaliwa.` };
  const lines = parts.map((part) => {
    const label = fieldText(part.label);
    // Uses the installment's own totals rather than adding up its employees.
    return `• ${INSTALLMENTS[label] ?? label}: ${duesText(duesOf([part]))}`;
  });
  // Counted from the summary itself, so it stays the same when only the first installment is told.
  const people = readRecords(summary.employees).length;
  // Adds up the whole plan, so this is a full month's figure even when the question is about the
  // 15th.
  const gross = sumOf(
    await loadPayrollPlanRows(token, readQuestionMonth(asked)),
    ({ configuredSalary }) => configuredSalary ?? 0,
  );
  const head = `${title}: ${duesText(duesOf(parts))} · watu ${people}`;
  return { message: [head, ...lines, `• Kabla ya makato: ${tzs(gross)}`].join('\n') };
};

/** Monthly salary of an employee, with its deductions. */
async function readSalary(token: string, id: string): Promise<string> {
  // Encoding keeps an id with a slash or other special character within its part of the path.
  const address = `/hr/employees/${encodeURIComponent(id)}/profile/salary`;
  // This line is an extra, so a failed request gives empty text and the list answer is still told.
  // A failure in readMonth does fail the answer.
  const reply = await fetchAuthedResource(address, token, { priority: true }).catch(() => null);
  if (!isJsonRecord(reply)) return '';
  const { nssf, loanDeduction } = isJsonRecord(reply.preview) ? reply.preview : {};
  const taken = [
    ['NSSF', amountOrZero(nssf)],
    ['mkopo', amountOrZero(loanDeduction)],
  ] as const;
  const earned = amountOrZero(reply.salary_amount);
  // Deductions of zero aren't mentioned. With NSSF 80,000 and no loan, only NSSF is listed.
  const off = taken.flatMap(([name, amount]) => (amount > 0 ? `${name} ${tzs(amount)}` : []));
  // Without a positive salary nothing is told, even if there are deductions.
  return earned > 0
    ? joinFilled([`Mshahara kwa mwezi ${tzs(earned)}`, off.length > 0 && `makato: ${off.join(', ')}`], ' · ')
    : '';
}
