/*
 * Tells what employees owe on loans, and which approved loans are still to be paid out. With
 * names, it reads the loans of those people together with their loan accounts. Without names there
 * is no single list to read, so likely debtors are gathered from payroll deductions and the staff
 * lists and then asked one by one, in batches, until the number on the dashboard is reached. Loans
 * not yet paid out carry `waits` and owe nothing, which keeps them apart in the totals.
 */
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { fieldText, isJsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { readableAmount } from '@/core/money/amounts';

import type { AskedRecords } from '../../../requests/assistantAction';
import { sumOf, tzs } from '../../reading/answerTexts';
import { readList } from '../../reading/companyLists';
import { loadFormerStaff, loadStaff } from '../../reading/staffList';
import { inShillings, type RecordList } from '../recordList';
import { isOfLoan, readDeductions } from './deductions';
import { loadPlan, monthOf, type OfStaff, ofStaff, readNamed, STAFF_KINDS, SUSPENDED, staffCells } from './staffRows';

interface Loan extends OfStaff {
  readonly day: string;
  readonly principal: number;
  /**
   * Is 0 for a loan that waits to be paid out, since nothing of it is owed yet.
   */
  readonly owed: number;
  readonly monthly: number;
  /** Approved, and not paid out yet. */
  readonly waits?: boolean;
}

/**
 * Returns settled loans too; both callers keep just those with something still owed.
 */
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

/**
 * A status is tested for what rules it out, so one that matches none of these words counts as
 * approved.
 */
const NOT_APPROVED = /request|pending|reject|declin|cancel|void/i;

/**
 * Reads a different address and different field names than `readLoansOf`. A loan with a day of
 * disbursement is left out here, because the other reader covers what has been paid out.
 */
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

/**
 * How many people are asked about at the same time, so that a long staff list doesn't send all its
 * requests at once.
 */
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
  // Holds those with a configured salary in this month's plan. A null salary leaves the person out
  // of the set, so he is looked up below even when no deduction shows a loan.
  const earning = new Set(
    plan.flatMap(({ employeeId, configuredSalary }) => (configuredSalary === null ? [] : employeeId)),
  );
  // The order matters: those with a loan deduction come first, so the loop below can usually stop
  // before it gets through people without a salary.
  const debtors = [
    ...repaid.filter(isOfLoan).map(({ person }) => person),
    ...[...people, ...former].filter(({ id }) => !earning.has(id)),
  ];
  // The dashboard's number is the point at which to stop. Without a readable dashboard the number
  // of debtors serves instead.
  const count = isJsonRecord(dashboard) ? readableAmount(dashboard.loansOutstanding) : debtors.length;
  const all: Loan[] = [];
  // With 25 debtors and a count of 8, the first ten are asked; if they owe 8 loans or more, the
  // other fifteen are never asked. A batch is added whole, so the result can exceed the count.
  for (let at = 0; at < debtors.length && all.length < count; at += AT_ONCE) {
    const next = debtors.slice(at, at + AT_ONCE).map((person) => readLoansOf(token, person));
    all.push(...(await Promise.all(next)).flat().filter(({ owed }) => owed > 0));
  }
  return all;
}

async function readLoans(token: string, asked: AskedRecords): Promise<readonly Loan[]> {
  // Approved loans that wait for payment are read just for named people; the list of everybody
  // holds loans with a balance.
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
      // With 500000 owed and 150000 a month this gives 4, since the last, smaller deduction counts
      // as one too. No monthly deduction means no end can be told.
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
  // "Deducted" asks for the monthly instalment; any other question sums the balance.
  moneyOf: ({ owed, monthly }, says) => inShillings(says.includes('deducted') ? monthly : owed),
  count: (all) => (all.length > 1 ? `${all.length}` : ''),
  // Loans that wait are summed apart. With 300000 left of a paid-out 1000000 and 500000 approved,
  // the text gives 300000 of 1000000, and then the 500000 not yet paid out; adding them up would
  // make the second loan look partly repaid.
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
