import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { fieldText, isJsonRecord, type JsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { readableAmount } from '@/core/money/amounts';
import { codeWords } from '@/core/text/codeWords';
import { businessDay } from '@/core/time/businessTime';
import { addCalendarDays } from '@/core/time/calendarDays';
import { type EmployeeWorkspaceRow, readWorkspaceRow } from '@/records/employees/workspaceRow';
import { type PayrollPlanRow, readPlanRow } from '@/records/payroll/planRow';

import type { Period } from '../../language/askedPeriod';
import type { AskedRecords } from '../../requests/assistantAction';
import { sumOf, tzs } from '../reading/answerTexts';
import { cachedRead } from '../reading/cachedRead';
import { readList } from '../reading/companyLists';
import { normPlate } from '../reading/plates';
import { type Employee, loadFormerStaff, loadStaff } from '../reading/staffList';
import { readPersonOf } from '../reading/truckOwners';
import { withDaysAhead } from './papers';
import { inShillings, type RecordList } from './recordList';
import type { TellRecords } from './recordsAnswer';
import { tellList } from './tellList';
import { tellTrips } from './trips';

/** Whose it is, and what they work as. */
export interface OfStaff {
  readonly person: Pick<Employee, 'id' | 'name' | 'job' | 'department'> & Partial<Pick<Employee, 'status' | 'code'>>;
}

/** What any list about the staff can be asked for. */
export const ofStaff = {
  employee: ({ person }: OfStaff) => [person.name, person.id],
  job: ({ person }: OfStaff) => [person.job],
  department: ({ person }: OfStaff) => [person.department],
};
export const STAFF_KINDS = {
  drivers: ['ya madereva', ({ person }: OfStaff) => /driver|dereva/i.test(person.job)],
  office: ['ya ofisi', ({ person }: OfStaff) => /office|ofisi/i.test(person.department)],
} as const;
/** "Amesimamishwa na bado ana mkopo?" */
export const SUSPENDED = {
  suspended: ['ya waliosimamishwa', ({ person }: OfStaff) => person.status === 'suspended'],
} as const;
export const staffCells = ({ person }: OfStaff): JsonRecord => ({
  name: person.name,
  job_title: person.job,
  department: person.department,
});

export const personOf = (people: readonly Employee[], id: string, name = '', job = ''): OfStaff['person'] =>
  people.find((person) => person.id === id) ?? { id, name, job, department: '' };

export const loadPlan = cachedRead(
  ['/hr/payroll'],
  60_000,
  async (token, month): Promise<readonly PayrollPlanRow[]> => {
    const plan = await fetchAuthedResource(`/hr/payroll/plan?month=${month}`, token, { priority: true });
    return isJsonRecord(plan) ? recordsIn(plan.rows).map(readPlanRow) : [];
  },
);

export const monthOf = ({ period }: Pick<AskedRecords, 'period'>) => (period?.from ?? businessDay()).slice(0, 7);

interface Deduction extends OfStaff {
  readonly label: string;
  readonly amount: number;
}

async function readDeductions(token: string, asked: Pick<AskedRecords, 'period'>): Promise<readonly Deduction[]> {
  const [rows, people] = await Promise.all([loadPlan(token, monthOf(asked)), loadStaff(token)]);
  return rows.flatMap(({ employeeId, employeeName, jobTitle, deductions }) =>
    deductions
      .filter(({ amount }) => (amount ?? 0) > 0)
      .map(({ label, amount }) => ({
        person: personOf(people, employeeId, employeeName, jobTitle),
        label,
        amount: amount ?? 0,
      })),
  );
}

const isOfLoan = ({ label }: Deduction) => /loan|mkopo/i.test(label);

/** What is taken off the salaries of a month. */
export const deductions: RecordList<Deduction> = {
  title: 'Makato ya mishahara',
  moduleId: 'hr',
  read: readDeductions,
  state: ({ period }) => (period ? '' : 'ya mwezi huu'),
  only: [STAFF_KINDS, { loans: ['ya mikopo', isOfLoan], nssf: ['ya NSSF', ({ label }) => /nssf/i.test(label)] }],
  of: { ...ofStaff, kind: ({ label }) => [label] },
  moneyOf: ({ amount }) => inShillings(amount),
  sums: ({ names }) => (names.length > 0 ? [] : ['kind']),
  lineOf: ({ person, label, amount }) => `${person.name} · ${label} · ${tzs(amount)}`,
  cellsOf: (row) => ({ ...staffCells(row), deduction: row.label, amount: row.amount }),
};

interface Loan extends OfStaff {
  readonly day: string;
  readonly principal: number;
  readonly owed: number;
  readonly monthly: number;
  /** Approved, and not paid out yet. */
  readonly waits?: boolean;
}

async function readLoansOf(token: string, person: OfStaff['person']): Promise<readonly Loan[]> {
  const loans = await readList(apiPath`/hr/employees/${person.id}/profile/loans`, token);
  return loans.map((loan) => ({
    person,
    day: fieldText(loan.loan_date),
    principal: readableAmount(loan.principal),
    owed: readableAmount(loan.outstanding),
    monthly: readableAmount(loan.monthly_deduction),
  }));
}

const NOT_APPROVED = /request|pending|reject|declin|cancel|void/i;

async function readApprovedLoans(token: string, person: OfStaff['person']): Promise<readonly Loan[]> {
  const account = await fetchAuthedResource(apiPath`/hr/employees/${person.id}/loan-account`, token, {
    priority: true,
  });
  const approved = recordsIn(isJsonRecord(account) ? account.loans : []).filter(
    ({ disbursedOn, status }) => !disbursedOn && !NOT_APPROVED.test(fieldText(status)),
  );
  return approved.map((loan) => ({
    person,
    day: fieldText(loan.datedOn),
    principal: readableAmount(loan.principal),
    owed: 0,
    monthly: readableAmount(loan.installmentAmount),
    waits: true,
  }));
}

const AT_ONCE = 10;

/** Those whose salary pays one back, and then whoever gets none: HR tells only how many loans there are. */
async function readAllLoans(token: string): Promise<readonly Loan[]> {
  const month = monthOf({});
  const [repaid, plan, people, former, dashboard] = await Promise.all([
    readDeductions(token, {}),
    loadPlan(token, month),
    loadStaff(token),
    loadFormerStaff(token),
    fetchAuthedResource('/hr/dashboard', token, { priority: true }),
  ]);
  const earning = new Set(
    plan.flatMap(({ employeeId, configuredSalary }) => (configuredSalary === null ? [] : employeeId)),
  );
  const debtors = [
    ...repaid.filter(isOfLoan).map(({ person }) => person),
    ...[...people, ...former].filter(({ id }) => !earning.has(id)),
  ];
  const count = isJsonRecord(dashboard) ? readableAmount(dashboard.loansOutstanding) : debtors.length;
  const all: Loan[] = [];
  for (let at = 0; at < debtors.length && all.length < count; at += AT_ONCE) {
    const next = debtors.slice(at, at + AT_ONCE).map((person) => readLoansOf(token, person));
    all.push(...(await Promise.all(next)).flat().filter(({ owed }) => owed > 0));
  }
  return all;
}

/** Of whoever drives, the trucks only tell the name. */
async function readNamed(token: string, { names }: AskedRecords): Promise<readonly OfStaff['person'][]> {
  const people = await loadStaff(token);
  return names.flatMap(({ kind, id, name }) => {
    if (kind !== 'employee') return [];
    return id ? personOf(people, id, name) : people.filter((person) => person.name === name);
  });
}

async function readLoans(token: string, asked: AskedRecords): Promise<readonly Loan[]> {
  if (asked.names.length === 0) return readAllLoans(token);
  const read = (await readNamed(token, asked)).map(async (person) => [
    ...(await readLoansOf(token, person)).filter(({ owed }) => owed > 0),
    ...(await readApprovedLoans(token, person)),
  ]);
  return (await Promise.all(read)).flat();
}

/** What employees still owe the company. */
export const loans: RecordList<Loan> = {
  title: 'Mikopo',
  fields: {
    paid: { called: 'amelipa', of: ({ principal, owed }) => tzs(principal - owed) },
    deducted: { called: 'makato kwa mwezi', of: ({ monthly }) => tzs(monthly) },
    expiring: {
      called: '',
      by: ['closed', 'expired'],
      of: ({ owed, monthly }) =>
        monthly > 0 ? `utaisha baada ya makato ${Math.ceil(owed / monthly)} ya kila mwezi` : '',
    },
    when: { called: '', of: ({ day }) => day },
  },
  // "Utaisha lini?" asks for no day on which it was given.
  meant: (asked) =>
    asked.says.includes('expiring') ? { ...asked, says: asked.says.filter((word) => word !== 'when') } : asked,
  titleOf: (name) => `Mkopo wa ${name}`,
  moduleId: 'hr',
  read: readLoans,
  only: [STAFF_KINDS, SUSPENDED],
  of: ofStaff,
  dayOf: ({ day }) => day,
  moneyOf: ({ owed, monthly }, says) => inShillings(says.includes('deducted') ? monthly : owed),
  count: (all) => (all.length > 1 ? `${all.length}` : ''),
  total(all, says) {
    const paidOut = all.filter(({ waits }) => !waits);
    const waiting = sumOf(all, ({ waits, principal }) => (waits ? principal : 0));
    return joinFilled(
      [
        paidOut.length > 0 &&
          `bado ${tzs(sumOf(paidOut, ({ owed }) => owed))} kati ya ${tzs(sumOf(paidOut, ({ principal }) => principal))} iliyotolewa`,
        waiting > 0 && `umeidhinishwa, haujatolewa ${tzs(waiting)}`,
        says.includes('deducted') && `makato ${tzs(sumOf(paidOut, ({ monthly }) => monthly))} kwa mwezi`,
      ],
      ' · ',
    );
  },
  lineOf: ({ person, day, principal, owed, monthly, waits }) =>
    `${person.name} · ${day} · ${tzs(principal)} · ${waits ? 'haujatolewa' : `bado ${tzs(owed)}`} · makato ${tzs(monthly)} kwa mwezi`,
  cellsOf: (loan) => ({
    ...staffCells(loan),
    loan_date: loan.day,
    principal: loan.principal,
    outstanding: loan.owed,
    monthly_deduction: loan.monthly,
  }),
};

interface Leave extends OfStaff {
  readonly from: string;
  readonly back: string;
  readonly days: number;
  readonly status: string;
}

const isDecided = (status: string) => (leave: Leave) => leave.status === status;

/** When somebody is away. The server tells it of one employee at a time. */
export const leave: RecordList<Leave> = {
  title: 'Likizo',
  fields: {
    when: { called: 'kuanzia', of: ({ from }) => from },
    returning: { called: 'anarudi', of: ({ back }) => back },
    howLong: { called: 'siku', by: ['lasts', 'count'], of: ({ days }) => `${days}` },
    report: {
      called: '',
      by: ['approved', 'unapproved', 'rejected', 'waiting'],
      of: ({ status }) => codeWords(status),
    },
  },
  moduleId: 'hr',
  async read(token, asked) {
    const read = (await readNamed(token, asked)).map(async (person) => {
      const rows = await readList(apiPath`/hr/employees/${person.id}/profile/leave`, token);
      return rows.map((row) => {
        const [from, days] = [fieldText(row.from), readableAmount(row.days)];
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
  of: { employee: ofStaff.employee },
  dayOf: ({ from }) => from,
  lastDayOf: ({ back }) => addCalendarDays(back, -1),
  daysOf: ({ days }) => days,
  lineOf: ({ person, from, back, days, status }) =>
    `${person.name} · ${from} · siku ${days} · anarudi ${back} · ${codeWords(status)}`,
  cellsOf: ({ person, from, back, days, status }) => ({ name: person.name, from, back, days, status }),
};

const NO_DAYS_LEFT = 'HR haina idadi ya siku za likizo zilizobaki. Zilizoombwa ni hizi:';

/** Of all, HR counts only the requests that nobody has answered. */
export const tellLeave: TellRecords = async (token, asked) => {
  if (asked.names.length > 0) {
    const isOfRest = asked.says.includes('balance');
    const told = await tellList(leave)(token, asked);
    if (isOfRest) return { ...told, message: `${NO_DAYS_LEFT}\n\n${told.message}` };
    if (told.behind || asked.says.includes('leave')) return told;
    // "Hamisi anarudi lini?" of a driver who is under way
    const names = asked.names.map(({ name }) => ({ kind: 'driver' as const, name, id: '' }));
    const onRoad = await tellTrips(token, { ...asked, names, says: ['underWay'] });
    return onRoad.behind ? onRoad : told;
  }
  const dashboard = await fetchAuthedResource('/hr/dashboard', token, { priority: true });
  const waiting = isJsonRecord(dashboard) ? readableAmount(dashboard.leaveRequests) : 0;
  const requests = `Maombi ya likizo ambayo hayajajibiwa: ${waiting}`;
  const isOfRequests = ['requests', 'waiting', 'unapproved'].some((word) => asked.says.includes(word));
  // Whoever is asked about comes first.
  const told = isOfRequests
    ? [requests, 'Majina yao HR hainipi kwa pamoja: taja mtu, mfano "likizo ya Juma Mwinyi".']
    : ['Orodha ya walio likizo HR hainipi kwa pamoja: taja mtu, mfano "likizo ya Juma Mwinyi".', requests];
  return { message: told.join('\n') };
};

interface StaffPaper extends OfStaff {
  readonly type: string;
  readonly expires: string;
  /** The one that was asked for. */
  readonly truck?: string;
}

/** "Leseni ya dereva wa T 504 DWS": HR knows for some who drives it, of the others the truck tells the name. */
async function staffOf(plate: string, rows: readonly EmployeeWorkspaceRow[], token: string) {
  const own = rows.filter(({ directs }) => directs.some((truck) => normPlate(truck) === normPlate(plate)));
  if (own.length > 0) return own;
  const driverOf = await readPersonOf('driver', token, { says: ['drivers'], names: [] });
  const [driver] = driverOf(plate);
  return rows.filter(({ fullName }) => fullName === driver);
}

const isOver = ({ expires }: StaffPaper) => expires !== '' && expires < businessDay();
const OVER = ['zilizoisha', isOver] as const;
const endOf = (paper: StaffPaper) =>
  paper.expires ? `${isOver(paper) ? 'iliisha' : 'inaisha'} ${paper.expires}` : 'haina mwisho';

/** Driving licences and contracts. */
export const staffPapers: RecordList<StaffPaper> = {
  // "Contract ya Grace inaisha lini?" is told with its day, whether it has one or not.
  meant(asked) {
    const isChosen = asked.names.length > 0 || asked.plate || asked.period;
    return withDaysAhead({
      ...asked,
      says: isChosen ? asked.says.filter((word) => word !== 'expiring') : asked.says,
    });
  },
  title: 'Hati za wafanyakazi',
  none: 'hakuna kwenye rekodi za HR',
  fields: { when: { called: '', by: ['expired', 'expiring'], of: endOf } },
  moduleId: 'hr',
  async read(token, { plate = '' }) {
    const [list, people] = await Promise.all([readList('/hr/employee-workspace', token), loadStaff(token)]);
    const rows = list.map(readWorkspaceRow);
    return (plate ? await staffOf(plate, rows, token) : rows).flatMap(({ id, fullName, jobTitle, documents }) =>
      documents.map((paper) => ({
        truck: plate,
        person: personOf(people, id, fullName, jobTitle),
        type: codeWords(fieldText(paper.type)),
        expires: fieldText(paper.expiryDate).slice(0, 10),
      })),
    );
  },
  only: [
    STAFF_KINDS,
    {
      licences: ['za leseni', ({ type }) => /licen[cs]e/i.test(type)],
      contracts: ['za mikataba', ({ type }) => /contract/i.test(type)],
      passports: ['za pasipoti', ({ type }) => /passport/i.test(type)],
    },
    {
      expired: OVER,
      closed: OVER,
      expiring: ['zinazoisha', (paper) => paper.expires !== '' && !isOver(paper)],
    },
  ],
  of: { ...ofStaff, truck: ({ truck = '' }) => [truck] },
  dayOf: ({ expires }) => expires,
  isOldestFirst: true,
  lineOf: (paper) => joinFilled([paper.person.name, paper.person.job, paper.type, endOf(paper)], ' · '),
  cellsOf: (paper) => ({ ...staffCells(paper), document: paper.type, expired_date: paper.expires }),
};

const MOST_MONTHS = 12;

/** The months that some days touch. */
function monthsIn({ from, to }: Period): readonly string[] {
  const months: string[] = [];
  let first = `${from.slice(0, 7)}-01`;
  while (first <= to && months.length < MOST_MONTHS) {
    months.push(first.slice(0, 7));
    first = `${addCalendarDays(first, 31).slice(0, 7)}-01`;
  }
  return months;
}

const nameOf = ({ name }: JsonRecord) => fieldText(name);

/** What offices and yards cost each month: rent, power, guards. */
export const bills: RecordList<JsonRecord> = {
  // "Ililipwa lini?", "rent ya yard imelipwa?": each line tells how it stands.
  meant(asked) {
    const choosesPaid = ['which', 'count', 'amount', 'file'].some((word) => asked.says.some((said) => said === word));
    const asksHow = asked.says.includes('when') || !choosesPaid;
    return asksHow ? { ...asked, says: asked.says.filter((word) => word !== 'paid') } : asked;
  },
  title: 'Gharama za ofisi na yard',
  moduleId: 'hr',
  async read(token, { period }) {
    const months = period ? monthsIn(period) : [businessDay().slice(0, 7)];
    const read = months.map(async (month) => {
      const reply = await fetchAuthedResource(`/hr/payroll/hr-monthly-expenses?month=${month}`, token, {
        priority: true,
      });
      return isJsonRecord(reply) ? recordsIn(reply.rows) : [];
    });
    return (await Promise.all(read)).flat();
  },
  state: ({ period }) => (period ? '' : 'za mwezi huu'),
  only: [
    // "Kodi ya ofisi" is one of them.
    {
      office: ['', (row, says) => !says.includes('rent') || /office|ofisi/i.test(nameOf(row))],
      yard: ['', (row) => /yard/i.test(nameOf(row))],
    },
    {
      rent: ['za kodi', (row) => /rent|kodi/i.test(`${nameOf(row)} ${fieldText(row.category)}`)],
    },
    {
      unpaid: ['ambazo hazijalipwa', ({ outstanding }) => readableAmount(outstanding) > 0],
      paid: ['zilizolipwa', ({ paymentStatus }) => fieldText(paymentStatus) === 'paid'],
    },
  ],
  of: { kind: (row) => [nameOf(row)] },
  dayOf: ({ month }) => `${fieldText(month)}-01`,
  moneyOf: ({ amount, outstanding }, says) =>
    inShillings(readableAmount(says.includes('unpaid') ? outstanding : amount)),
  sums: ({ says, search = [] }) => (search.length > 0 || says.includes('rent') ? [] : ['kind']),
  lineOf: (row) =>
    `${fieldText(row.month)} · ${nameOf(row)} · ${tzs(readableAmount(row.amount))} · ${codeWords(fieldText(row.paymentStatus))}`,
  cellsOf: (row) => ({
    month: row.month,
    name: row.name,
    category: row.category,
    amount: row.amount,
    paid_amount: row.paidAmount,
    outstanding: row.outstanding,
  }),
};

/** Half a year. */
const DAYS_BACK = 160;
const MOST_EARLIER = 6;

/** "Rent ya yard tumelipa?": what is still unpaid of the months before is told with this month's. */
export const tellBills: TellRecords = async (token, asked) => {
  const told = await tellList(bills)(token, asked);
  if (asked.period || asked.periods || (told.behind && asked.says.includes('paid'))) return told;
  const to = addCalendarDays(`${businessDay().slice(0, 7)}-01`, -1);
  const from = `${addCalendarDays(to, -DAYS_BACK).slice(0, 7)}-01`;
  const says = [...asked.says.filter((said) => said !== 'paid'), 'unpaid' as const];
  const earlier = await tellList(bills)(token, { ...asked, says, period: { from, to, name: 'miezi 6 iliyopita' } });
  const isLong = (earlier.behind?.rows.length ?? 0) > MOST_EARLIER;
  const message = isLong ? earlier.message.split('\n', 1)[0] : earlier.message;
  return earlier.behind ? { ...told, message: `${told.message}\n\n${message}` } : told;
};

const guarantorOf = (row: JsonRecord) => joinFilled([fieldText(row.first_name), fieldText(row.last_name)], ' ');

/** Who answers for an employee. */
export const guarantors: RecordList<JsonRecord> = {
  title: 'Wadhamini',
  fields: { contact: { called: 'simu', of: ({ phone_number }) => fieldText(phone_number) } },
  moduleId: 'guarantors',
  read: (token) => readList('/guarantors', token),
  of: {
    employee: (row) => [fieldText(row.employee_name), fieldText(row.employee_id)],
    driver: (row) => [fieldText(row.employee_name)],
  },
  lineOf: (row) => `${fieldText(row.employee_name)}: ${guarantorOf(row)} · ${fieldText(row.phone_number)}`,
  cellsOf: (row) => ({ name: row.employee_name, guarantor: guarantorOf(row), phone: row.phone_number }),
};
