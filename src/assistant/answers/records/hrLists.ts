/*
 * Describes the HR lists that a question can ask for: deductions, loans, leave, staff documents,
 * office bills and guarantors. In each list `read` loads and shapes the rows, and the other
 * members tell how a row is matched, filtered and written as a line or as table cells. Lists about
 * staff keep a `person` on each row, which the shared filters and cells read. Loans build on
 * deductions: if the question names no employee, the payroll tells whose loans to load.
 */
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { amountOrZero } from '@/core/money/amounts';
import { codeToWords } from '@/core/text/codeToWords';
import { businessDay } from '@/core/time/businessTime';
import { addCalendarDays } from '@/core/time/calendarDays';
import { readEmployeeWorkspaceRow } from '@/records/employees/workspaceRow';
import { type PayrollPlanRow, readPayrollPlanRow } from '@/records/payroll/planRow';

import type { Period } from '../../language/periodRanges';
import type { RecordQuestionDetails } from '../../requests/assistantAction';
import { sumOf, tzs } from '../reading/answerTexts';
import { loadApiRows } from '../reading/companyLists';
import { createCachedLoader } from '../reading/createCachedLoader';
import { type Employee, loadStaff } from '../reading/staffList';
import { asFuturePeriod } from './papers';
import { buildShillingAmount, type RecordList } from './recordList';

/** A record that belongs to an employee. */
export interface StaffRecord {
  readonly person: Pick<Employee, 'id' | 'name' | 'job' | 'department'> & Partial<Pick<Employee, 'status' | 'code'>>;
}

/** Lets questions filter any list about staff by employee, job or department. */
export const staffFilterFields = {
  employee: ({ person }: StaffRecord) => [person.name, person.id],
  job: ({ person }: StaffRecord) => [person.job],
  department: ({ person }: StaffRecord) => [person.department],
};
/**
 * Each entry pairs the Swahili words for the filter with its test. The tests look for a part of
 * the text in English or Swahili, so "Office Admin" counts as office.
 */
export const STAFF_GROUP_FILTERS = {
  drivers: ['ya madereva', ({ person }: StaffRecord) => /driver|dereva/i.test(person.job)],
  office: ['ya ofisi', ({ person }: StaffRecord) => /office|ofisi/i.test(person.department)],
} as const;
/** For questions such as "amesimamishwa na bado ana mkopo?" (is suspended and still has a loan?). */
export const SUSPENDED_STAFF_FILTER = {
  suspended: ['ya waliosimamishwa', ({ person }: StaffRecord) => person.status === 'suspended'],
} as const;
export const buildStaffCells = ({ person }: StaffRecord): JsonRecord => ({
  name: person.name,
  job_title: person.job,
  department: person.department,
});

/**
 * Prefers the entry in the staff list. For an unknown id it builds a person from the given name
 * and job, with an empty department and no status, so the office and suspended filters leave that
 * person out.
 */
export const findStaffPerson = (people: readonly Employee[], id: string, name = '', job = ''): StaffRecord['person'] =>
  people.find((person) => person.id === id) ?? { id, name, job, department: '' };

export const loadPayrollPlanRows = createCachedLoader(
  ['/hr/payroll'],
  60_000,
  async (token, month): Promise<readonly PayrollPlanRow[]> => {
    const plan = await fetchAuthedResource(`/hr/payroll/plan?month=${month}`, token, { priority: true });
    // A reply that isn't an object counts as a plan without rows.
    return isJsonRecord(plan) ? readRecords(plan.rows).map(readPayrollPlanRow) : [];
  },
);

/**
 * A period that spans several months is reduced to the month of its start: from 2025-03-28 to
 * 2025-05-02 gives "2025-03". Without a period it is the current business month.
 */
export const readQuestionMonth = ({ period }: Pick<RecordQuestionDetails, 'period'>) =>
  (period?.from ?? businessDay()).slice(0, 7);

interface Deduction extends StaffRecord {
  readonly label: string;
  readonly amount: number;
}

/**
 * Gives one row per deduction, not per employee. Somebody with deductions of 50,000, 0 and 20,000
 * gets two rows, because missing and zero amounts are left out.
 */
async function readDeductions(
  token: string,
  asked: Pick<RecordQuestionDetails, 'period'>,
): Promise<readonly Deduction[]> {
  const [rows, people] = await Promise.all([loadPayrollPlanRows(token, readQuestionMonth(asked)), loadStaff(token)]);
  return rows.flatMap(({ employeeId, employeeName, jobTitle, deductions }) =>
    deductions
      .filter(({ amount }) => (amount ?? 0) > 0)
      .map(({ label, amount }) => ({
        person: findStaffPerson(people, employeeId, employeeName, jobTitle),
        label,
        amount: amount ?? 0,
      })),
  );
}

/**
 * Payroll has no separate mark for loans here, so the label decides. `readLoans` uses the same
 * test to find who is repaying one.
 */
const isOfLoan = ({ label }: Deduction) => /loan|mkopo/i.test(label);

export const deductions: RecordList<Deduction> = {
  title: 'Makato ya mishahara',
  moduleId: 'hr',
  read: readDeductions,
  // Without a period `readDeductions` takes the current month, and this text says so.
  state: ({ period }) => (period ? '' : 'ya mwezi huu'),
  only: [
    STAFF_GROUP_FILTERS,
    { loans: ['ya mikopo', isOfLoan], nssf: ['ya NSSF', ({ label }) => /nssf/i.test(label)] },
  ],
  of: { ...staffFilterFields, kind: ({ label }) => [label] },
  moneyOf: ({ amount }) => buildShillingAmount(amount),
  // "kind" is the deduction's label, as given in `of`. For named employees there is no split by
  // kind.
  sums: ({ names }) => (names.length > 0 ? [] : ['kind']),
  lineOf: ({ person, label, amount }) => `${person.name} · ${label} · ${tzs(amount)}`,
  cellsOf: (row) => ({ ...buildStaffCells(row), deduction: row.label, amount: row.amount }),
};

interface Loan extends StaffRecord {
  readonly day: string;
  readonly principal: number;
  /**
   * What is still to be paid back. It is 0 for a loan that waits for payout, so code that looks
   * for debts must check `waits` as well.
   */
  readonly owed: number;
  readonly monthly: number;
  /** The loan is approved, but not paid out yet. */
  readonly waits?: boolean;
}

/**
 * Loads the loans in one employee's profile, including those already repaid. `readLoans` drops the
 * repaid ones later.
 */
async function readLoansOf(token: string, person: StaffRecord['person']): Promise<readonly Loan[]> {
  const loans = await loadApiRows(apiPath`/hr/employees/${person.id}/profile/loans`, token);
  return loans.map((loan) => ({
    person,
    day: fieldText(loan.loan_date),
    principal: amountOrZero(loan.principal),
    owed: amountOrZero(loan.outstanding),
    monthly: amountOrZero(loan.monthly_deduction),
  }));
}

/**
 * Matches parts of words, so "declin" covers both "declined" and "declining". A status with none
 * of these parts counts as approved, even an empty one.
 */
const NOT_APPROVED = /request|pending|reject|declin|cancel|void/i;

/**
 * Reads the loan account, whose fields have other names than the profile's loans, and brings them
 * into the same `Loan` shape. The principal is kept, but nothing is owed before the payout.
 */
async function readApprovedLoans(token: string, person: StaffRecord['person']): Promise<readonly Loan[]> {
  const account = await fetchAuthedResource(apiPath`/hr/employees/${person.id}/loan-account`, token, {
    priority: true,
  });
  // A payout date means that the loan no longer waits, whatever its status says.
  const approved = readRecords(isJsonRecord(account) ? account.loans : []).filter(
    ({ disbursedOn, status }) => !disbursedOn && !NOT_APPROVED.test(fieldText(status)),
  );
  return approved.map((loan) => ({
    person,
    day: fieldText(loan.datedOn),
    principal: amountOrZero(loan.principal),
    owed: 0,
    monthly: amountOrZero(loan.installmentAmount),
    waits: true,
  }));
}

/**
 * Limits how many employees' loans are requested at the same time.
 */
const AT_ONCE = 10;

/** If the question names nobody, loads the loans of all employees whose salary has a loan deduction. */
async function readLoans(token: string, { names }: RecordQuestionDetails): Promise<readonly Loan[]> {
  const people = await loadStaff(token);
  // Names of other kinds, such as customers, are skipped. If no employee is left, the question is
  // treated as one that names nobody.
  const named = names.flatMap(({ kind, id, name }) => (kind === 'employee' ? findStaffPerson(people, id, name) : []));
  // The empty question makes `readDeductions` use the current month, even if the user asked about
  // another period.
  const repaid = named.length > 0 ? [] : (await readDeductions(token, {})).filter(isOfLoan);
  const debtors = named.length > 0 ? named : repaid.map(({ person }) => person);
  const all: Loan[] = [];
  // Each group must finish before the next one starts: 25 employees are loaded as 10, 10 and 5.
  for (let at = 0; at < debtors.length; at += AT_ONCE) {
    const next = debtors.slice(at, at + AT_ONCE).map((person) => readLoansOf(token, person));
    all.push(...(await Promise.all(next)).flat());
  }
  // Loans waiting for payout are looked up for named employees only. Otherwise `named` is empty
  // and no request is sent.
  const waiting = await Promise.all(named.map((person) => readApprovedLoans(token, person)));
  // Repaid loans go out here. Waiting loans are added after this filter, because their `owed` of 0
  // would remove them.
  return [...all.filter(({ owed }) => owed > 0), ...waiting.flat()];
}

/** Loans that employees are paying back, and approved loans that aren't paid out yet. */
export const loans: RecordList<Loan> = {
  title: 'Mikopo',
  fields: {
    paid: { called: 'amelipa', of: ({ principal, owed }) => tzs(principal - owed) },
    deducted: { called: 'makato kwa mwezi', of: ({ monthly }) => tzs(monthly) },
    when: { called: '', of: ({ day }) => day },
  },
  titleOf: (name) => `Mkopo wa ${name}`,
  moduleId: 'hr',
  read: readLoans,
  // Without a name the list covers only employees whose salary has a loan deduction, so the
  // heading says that.
  state: ({ names }) => (names.length > 0 ? '' : 'inayokatwa kwenye mishahara'),
  only: [STAFF_GROUP_FILTERS, SUSPENDED_STAFF_FILTER],
  of: staffFilterFields,
  dayOf: ({ day }) => day,
  // A question about deductions adds up the monthly amounts, any other question what is still
  // owed.
  moneyOf: ({ owed, monthly }, says) => buildShillingAmount(says.includes('deducted') ? monthly : owed),
  count: (all) => (all.length > 1 ? `${all.length}` : ''),
  // Keeps money already paid out apart from money that is only approved. With debts of 200,000 and
  // 50,000 and a waiting loan of 300,000, it tells 250,000 and 300,000 separately. A question
  // about deductions gets no such text.
  total(all, says) {
    if (says.includes('deducted')) return;
    const waiting = sumOf(all, ({ waits, principal }) => (waits ? principal : 0));
    // "bado" appears if at least one loan is paid out, so a list of waiting loans alone doesn't
    // claim a debt of zero.
    return joinFilled(
      [
        all.some(({ waits }) => !waits) && `bado ${tzs(sumOf(all, ({ owed }) => owed))}`,
        waiting > 0 && `umeidhinishwa, haujatolewa ${tzs(waiting)}`,
      ],
      ' · ',
    );
  },
  lineOf: ({ person, day, principal, owed, monthly, waits }) =>
    `${person.name} · ${day} · ${tzs(principal)} · ${waits ? 'haujatolewa' : `bado ${tzs(owed)}`} · makato ${tzs(monthly)} kwa mwezi`,
  cellsOf: (loan) => ({
    ...buildStaffCells(loan),
    loan_date: loan.day,
    principal: loan.principal,
    outstanding: loan.owed,
    monthly_deduction: loan.monthly,
  }),
};

interface Leave extends StaffRecord {
  readonly from: string;
  /**
   * The day after the leave, calculated from its start and length.
   */
  readonly back: string;
  readonly days: number;
  readonly status: string;
}

/**
 * Builds a filter for one exact status. "unapproved" and "waiting" both use "requested", so
 * rejected leave isn't counted as unapproved.
 */
const isDecided = (status: string) => (leave: Leave) => leave.status === status;

/** Employees' leave. The server lists it for one employee at a time only. */
export const leave: RecordList<Leave> = {
  title: 'Likizo',
  fields: {
    when: { called: 'kuanzia', of: ({ from }) => from },
    returning: { called: 'anarudi', of: ({ back }) => back },
    howLong: { called: 'siku', by: ['lasts', 'count'], of: ({ days }) => `${days}` },
    report: {
      called: '',
      by: ['approved', 'unapproved', 'rejected', 'waiting'],
      of: ({ status }) => codeToWords(status),
    },
  },
  moduleId: 'hr',
  // Sends one request per name, all at once. If nobody is named, it sends none and the list is
  // empty.
  async read(token, { names }) {
    const read = names.map(async ({ id, name }) => {
      const rows = await loadApiRows(apiPath`/hr/employees/${id}/profile/leave`, token);
      return rows.map((row) => {
        const [from, days] = [fieldText(row.from), amountOrZero(row.days)];
        // The person comes from the question, not from the staff list. Job and department stay
        // empty, which is why `of` offers only the employee.
        const person = { id, name, job: '', department: '' };
        // Five days from 2025-03-10 cover the 10th to the 14th, so `back` is 2025-03-15.
        return { person, from, days, back: addCalendarDays(from, days), status: fieldText(row.status) };
      });
    });
    return (await Promise.all(read)).flat();
  },
  only: [
    {
      approved: ['iliyoidhinishwa', isDecided('approved')],
      unapproved: ['ambayo haijaidhinishwa', isDecided('requested')],
      waiting: ['ambayo haijaidhinishwa', isDecided('requested')],
      rejected: ['iliyokataliwa', isDecided('rejected')],
    },
  ],
  of: { employee: staffFilterFields.employee },
  dayOf: ({ from }) => from,
  daysOf: ({ days }) => days,
  lineOf: ({ person, from, back, days, status }) =>
    `${person.name} · ${from} · siku ${days} · anarudi ${back} · ${codeToWords(status)}`,
  cellsOf: ({ person, from, back, days, status }) => ({ name: person.name, from, back, days, status }),
};

interface StaffPaper extends StaffRecord {
  readonly type: string;
  /**
   * Cut to the date part, or empty if the document has no expiry date.
   */
  readonly expires: string;
}

/**
 * Dates are compared as text, which works because the year comes first. On 2025-03-10 a paper
 * ending 2025-03-09 is over, and one ending 2025-03-10 isn't. An empty date is never over.
 */
const isOver = ({ expires }: StaffPaper) => expires !== '' && expires < businessDay();
const endOf = (paper: StaffPaper) =>
  paper.expires ? `${isOver(paper) ? 'iliisha' : 'inaisha'} ${paper.expires}` : 'haina mwisho';

/** Employees' documents, such as driving licences and contracts. */
export const staffPapers: RecordList<StaffPaper> = {
  // "Contract ya Grace inaisha lini?" (when does Grace's contract expire?) is answered for any date, so "expiring"
  // doesn't filter here.
  meant: (asked) => ({
    ...asked,
    says: asked.names.length > 0 || asked.period ? asked.says.filter((word) => word !== 'expiring') : asked.says,
    period: asked.period && !asked.says.includes('expired') ? asFuturePeriod(asked.period) : asked.period,
  }),
  title: 'Hati za wafanyakazi',
  fields: { when: { called: '', by: ['expired', 'expiring'], of: endOf } },
  moduleId: 'hr',
  async read(token) {
    const [rows, people] = await Promise.all([loadApiRows('/hr/employee-workspace', token), loadStaff(token)]);
    // Turns employees with nested documents into one row per document, so an employee without any
    // doesn't appear.
    return rows.map(readEmployeeWorkspaceRow).flatMap(({ id, fullName, jobTitle, documents }) =>
      documents.map((paper) => ({
        person: findStaffPerson(people, id, fullName, jobTitle),
        type: codeToWords(fieldText(paper.type)),
        expires: fieldText(paper.expiryDate).slice(0, 10),
      })),
    );
  },
  only: [
    STAFF_GROUP_FILTERS,
    {
      licences: ['za leseni', ({ type }) => /licen[cs]e/i.test(type)],
      contracts: ['za mikataba', ({ type }) => /contract/i.test(type)],
    },
    { expired: ['zilizoisha', isOver], expiring: ['zinazoisha', (paper) => paper.expires !== '' && !isOver(paper)] },
  ],
  of: staffFilterFields,
  // Empty for a paper without an end date.
  dayOf: ({ expires }) => expires,
  isOldestFirst: true,
  lineOf: (paper) => joinFilled([paper.person.name, paper.person.job, paper.type, endOf(paper)], ' · '),
  cellsOf: (paper) => ({ ...buildStaffCells(paper), document: paper.type, expired_date: paper.expires }),
};

/**
 * `bills` sends one request per month, so this also limits its requests.
 */
const MOST_MONTHS = 12;

/** All months that a period touches, but at most `MOST_MONTHS`. */
function monthsIn({ from, to }: Period): readonly string[] {
  const months: string[] = [];
  // Starts on the first of the month, so a period from 2025-01-31 to 2025-03-01 still gives
  // January, February and March.
  let first = `${from.slice(0, 7)}-01`;
  // A longer period keeps its earliest months. A period whose start month lies after its end gives
  // none.
  while (first <= to && months.length < MOST_MONTHS) {
    months.push(first.slice(0, 7));
    // 31 days after the first of a month is always in the next month: 2025-02-01 leads to
    // 2025-03-04, which is cut back to 2025-03-01.
    first = `${addCalendarDays(first, 31).slice(0, 7)}-01`;
  }
  return months;
}

const nameOf = ({ name }: JsonRecord) => fieldText(name);

/** HR writes these names in English, but users ask for them in Swahili. */
const IN_SWAHILI: readonly (readonly [written: RegExp, called: string])[] = [
  [/rent/i, 'kodi'],
  [/power/i, 'umeme'],
  [/water/i, 'maji'],
  [/cleaning/i, 'usafi'],
  [/guard/i, 'walinzi, ulinzi'],
  [/light/i, 'taa'],
  [/internet/i, 'intaneti'],
  [/uniform/i, 'sare'],
  [/gas/i, 'gesi'],
  [/tool/i, 'vifaa'],
  [/house/i, 'nyumba'],
  [/yard/i, 'yadi'],
];
/**
 * Collects the words of all patterns that match, in the order of the table: "Yard rent" gives
 * "kodi, yadi". A name that matches none gives an empty text.
 */
const swahiliOf = (row: JsonRecord) =>
  IN_SWAHILI.flatMap(([written, called]) => (written.test(nameOf(row)) ? called : [])).join(', ');

/** Monthly costs of offices and yards, such as rent, electricity and guards. */
export const bills: RecordList<JsonRecord> = {
  // "Imelipwa?" (is it paid?) doesn't filter, because each line says how much of a bill is paid.
  meant: (asked) => ({ ...asked, says: asked.says.filter((word) => word !== 'paid') }),
  title: 'Gharama za ofisi na yard',
  moduleId: 'hr',
  async read(token, { period }) {
    // Without a period, only the current business month is read.
    const months = period ? monthsIn(period) : [businessDay().slice(0, 7)];
    const read = months.map(async (month) => {
      const reply = await fetchAuthedResource(`/hr/payroll/hr-monthly-expenses?month=${month}`, token, {
        priority: true,
      });
      // A month with an unusable reply adds no rows, but a rejected request makes the whole read
      // fail.
      return isJsonRecord(reply) ? readRecords(reply.rows) : [];
    });
    return (await Promise.all(read)).flat();
  },
  state: ({ period }) => (period ? '' : 'za mwezi huu'),
  only: [
    // "Kodi ya ofisi" (office rent) means one of the bills. Without "rent", "office" means all of them.
    { office: ['', (row, says) => !says.includes('rent') || /office|ofisi/i.test(nameOf(row))] },
    {
      rent: ['za kodi', (row) => /rent|kodi/i.test(`${nameOf(row)} ${fieldText(row.category)}`)],
    },
    {
      unpaid: ['ambazo hazijalipwa', ({ outstanding }) => amountOrZero(outstanding) > 0],
      paid: ['zilizolipwa', ({ outstanding }) => amountOrZero(outstanding) === 0],
    },
  ],
  of: { kind: (row) => [nameOf(row)] },
  // Bills have only a month, so the first day completes the date: "2025-03" becomes "2025-03-01".
  dayOf: ({ month }) => `${fieldText(month)}-01`,
  // For unpaid bills only the outstanding part counts, so a bill of 500,000 with 200,000
  // outstanding adds 200,000.
  moneyOf: ({ amount, outstanding }, says) =>
    buildShillingAmount(amountOrZero(says.includes('unpaid') ? outstanding : amount)),
  // A search or "rent" already narrows the list to certain bills, so there is no split by name
  // then.
  sums: ({ says, search = [] }) => (search.length > 0 || says.includes('rent') ? [] : ['kind']),
  lineOf: (row) =>
    `${fieldText(row.month)} · ${nameOf(row)} · ${tzs(amountOrZero(row.amount))} · ${codeToWords(fieldText(row.paymentStatus))}`,
  // Passes on the values as HR sent them. Only `jina` is added, with the Swahili words for the
  // name.
  cellsOf: (row) => ({
    month: row.month,
    name: row.name,
    jina: swahiliOf(row),
    category: row.category,
    amount: row.amount,
    paid_amount: row.paidAmount,
    outstanding: row.outstanding,
  }),
};

/**
 * Works if one of the two names is missing.
 */
const guarantorOf = (row: JsonRecord) => joinFilled([fieldText(row.first_name), fieldText(row.last_name)], ' ');

/**
 * These rows hold the employee in flat fields instead of a `person`, so the shared staff filters
 * can't be used on them.
 */
export const guarantors: RecordList<JsonRecord> = {
  title: 'Wadhamini',
  fields: { contact: { called: 'simu', of: ({ phone_number }) => fieldText(phone_number) } },
  moduleId: 'guarantors',
  read: (token) => loadApiRows('/guarantors', token),
  of: {
    employee: (row) => [fieldText(row.employee_name), fieldText(row.employee_id)],
    // Offers only the name for a driver, while `employee` above can also match by id.
    driver: (row) => [fieldText(row.employee_name)],
  },
  lineOf: (row) => `${fieldText(row.employee_name)}: ${guarantorOf(row)} · ${fieldText(row.phone_number)}`,
  cellsOf: (row) => ({ name: row.employee_name, guarantor: guarantorOf(row), phone: row.phone_number }),
};
