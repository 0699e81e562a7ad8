import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { joinFilled, nestedRecord } from '@/core/json/recordFields';
import { amountOrNull } from '@/core/money/amounts';
import { readIsoDay } from '@/core/time/readIsoDay';

import { getDefaultPayrollMonth } from './defaultPayrollMonth';
import { INSTALLMENT_NAMES, type PayKind } from './installmentNames';
import { type PayFacts, readRosterPayFact } from './payFacts';
import { payrollMonthPeriod } from './payrollMonth';

/** The company's payroll month: what is due, paid and left, whose data needs correcting, and who bears the cost. */
export interface MonthControlSummary {
  /** The month as text. */
  readonly period: string;
  readonly cards: readonly ControlInstallmentCard[];
  readonly payroll: {
    readonly scheduledFifteenth: number;
    readonly scheduledMonthEnd: number;
    readonly paidFifteenth: number;
    readonly paidMonthEnd: number;
    readonly gross: number;
    readonly nssf: number;
    readonly loan: number;
    readonly other: number;
    readonly net: number;
  };
  /** Employees whose installments don't add up to their take-home pay. Null if this wasn't checked. */
  readonly discrepancy: { readonly count: number; readonly amount: number; readonly ids: readonly string[] } | null;
  readonly scope: ControlScope;
  readonly workbook: ControlWorkbook;
  /** Totals of the 15th. */
  readonly fifteenthBuckets: {
    readonly calculated: number;
    readonly planned: number;
    readonly archived: number;
  } | null;
  readonly archivedPayable: readonly ControlPerson[];
  readonly payableExclusion: readonly ControlPerson[];
  readonly directAllocations: number;
  readonly unallocated: CountedIds;
  readonly withoutLine: CountedIds;
  readonly archivedHidden: CountedIds;
  readonly nonEmployeeCosts: number;
  readonly employees: number;
  readonly methods: readonly PaymentMethodSummary[];
  readonly posting: ControlPosting | null;
  readonly groups: readonly MonthControlGroup[];
  readonly roster: PayFacts;
}

export interface ControlPerson {
  readonly employeeId: string;
  readonly code: string;
  readonly name: string;
  readonly place: string;
  readonly amount: number;
  /** Difference between installments and take-home pay. */
  readonly gap: number;
}

export interface ControlInstallmentCard {
  readonly kind: PayKind;
  readonly title: string;
  readonly dueOn: string;
  readonly scheduledCount: number;
  readonly scheduledAmount: number;
  readonly paidCount: number;
  readonly paidAmount: number;
  readonly outstandingCount: number;
  readonly outstandingAmount: number;
  readonly zeroPlanCount: number;
  readonly outstandingPeople: readonly ControlPerson[];
  readonly paidPeople: readonly ControlPerson[];
  readonly zeroPeople: readonly ControlPerson[];
}

interface ControlScope {
  readonly gap: number;
  /** NSSF contributions that are stored twice in the lines behind `gap`. */
  readonly gapNssf: number;
  readonly gapCount: number;
  readonly gapPeople: readonly ControlPerson[];
  readonly workbookSchedule: number;
  readonly workbookHeader: number | null;
  readonly workbookRows: number;
  readonly plannedSchedule: number;
  readonly outsideScheduled: number;
  readonly mixedTotal: number;
  readonly mixedOutstanding: number | null;
  readonly mixedNote: string;
}

interface ControlWorkbook {
  readonly unconfirmedCount: number;
  readonly unconfirmed: readonly {
    readonly excelRow: string;
    readonly name: string;
    readonly position: string;
    readonly salary: number;
  }[];
  readonly unnamedCount: number;
  readonly unnamedRows: readonly string[];
  readonly outsideGross: number;
  readonly installmentRows: number;
  readonly activeRows: number;
  readonly supersededRows: number;
  readonly duplicateLabels: number;
}

export interface CountedIds {
  readonly count: number;
  readonly ids: readonly string[];
}

export interface PaymentMethodSummary extends CountedIds {
  readonly method: string;
  readonly dueFifteenth: number;
  readonly dueMonthEnd: number;
  readonly paid: number;
  readonly outstanding: number;
}

interface ControlPosting {
  readonly status: string;
  readonly nextRun: string;
  readonly lastRun: string;
  readonly posted: number;
  readonly accrual: number;
  readonly blocked: number;
  readonly note: string;
}

export interface GroupAmountSource {
  readonly kind: string;
  readonly name: string;
  readonly code: string;
  readonly amount: number;
}

/** Employees whose cost is shared by a group of trucks. */
export interface MonthControlGroup {
  /** Empty if the group can't be opened. */
  readonly id: string;
  /** Unique among the groups. */
  readonly name: string;
  readonly test: boolean;
  readonly employees: number;
  readonly components: number;
  readonly costs: number;
  readonly trucks: number;
  /** Salaries, their components and the month's shared costs. */
  readonly allocated: number;
  readonly method: string;
  readonly sources: readonly GroupAmountSource[];
}

export function readMonthControlSummary(reply: unknown): MonthControlSummary {
  if (!isJsonRecord(reply)) throw new Error("Couldn't load the summary of the month. Try again.");
  const part = (name: string): JsonRecord => nestedRecord(reply, name) ?? {};
  const payroll = part('payroll');
  const people = part('people');
  const allocation = part('allocation');
  const discrepancy = nestedRecord(reply, 'discrepancy');
  const buckets = nestedRecord(reply, 'fifteenthBuckets');
  const posting = nestedRecord(reply, 'monthEnd');
  const operational = nestedRecord(reply, 'operational');
  const bucket = (name: string) => money((buckets && nestedRecord(buckets, name))?.total);
  return {
    period: fieldText(operational?.period) || (payrollMonthPeriod(getDefaultPayrollMonth().start)?.label ?? ''),
    cards: operational ? operationalCards(operational) : plainCards(payroll, readRecords(reply.monthlySchedules)),
    payroll: {
      scheduledFifteenth: money(payroll.scheduledFifteenth),
      scheduledMonthEnd: money(payroll.scheduledMonthEnd),
      paidFifteenth: money(payroll.paidFifteenth),
      paidMonthEnd: money(payroll.paidMonthEnd),
      gross: money(payroll.gross),
      nssf: money(payroll.nssf),
      loan: money(payroll.loan),
      other: money(payroll.other),
      net: money(payroll.net),
    },
    discrepancy: discrepancy && {
      count: money(discrepancy.count),
      amount: money(discrepancy.amount),
      ids: idsOf(peopleIn(discrepancy.people)),
    },
    scope: readScope(part('scope')),
    workbook: readWorkbook(people, part('reconciliation'), reply.unconfirmed),
    fifteenthBuckets: buckets && {
      calculated: bucket('calculated'),
      planned: bucket('planned'),
      archived: bucket('archived'),
    },
    archivedPayable: peopleIn(part('archivedPayable').people),
    payableExclusion: peopleIn(part('payableExclusion').people),
    directAllocations: money(allocation.direct),
    unallocated: countedIds(allocation.calculatedUnallocatedIds, undefined),
    withoutLine: countedIds(allocation.withoutCalculatedLineIds, allocation.withoutCalculatedLine),
    archivedHidden: countedIds(allocation.archivedHiddenIds, allocation.archivedHidden),
    nonEmployeeCosts: money(part('nonEmployee').amount),
    employees: money(people.uniqueEmployees),
    methods: readRecords(reply.methods).map((row) => ({
      method: fieldText(row.method),
      count: money(row.count),
      ids: textsIn(row.employeeIds),
      dueFifteenth: money(row.dueFifteenth),
      dueMonthEnd: money(row.dueMonthEnd),
      paid: money(row.paid),
      outstanding: money(row.outstanding),
    })),
    posting: posting && {
      status: fieldText(posting.postingStatus),
      nextRun: fieldText(posting.nextRun),
      lastRun: fieldText(posting.lastRun) || 'none',
      posted: money(posting.postedTotal),
      accrual: money(posting.accrualTotal),
      blocked: Array.isArray(posting.blocked) ? posting.blocked.length : 0,
      note: fieldText(posting.note),
    },
    groups: readRecords(reply.groups).map(readGroup),
    roster: new Map(
      readRecords(reply.roster).map((row) => {
        const fact = readRosterPayFact(row);
        return [fact.employeeId, fact];
      }),
    ),
  };
}

function money(value: unknown): number {
  return amountOrNull(value) ?? 0;
}

function textsIn(value: unknown): readonly string[] {
  return Array.isArray(value) ? value.map(fieldText).filter(Boolean) : [];
}

function countedIds(list: unknown, count: unknown): CountedIds {
  const ids = textsIn(list);
  return { ids, count: Array.isArray(list) ? ids.length : money(count) };
}

function peopleIn(value: unknown): readonly ControlPerson[] {
  return readRecords(value).map((row) => ({
    employeeId: fieldText(row.employeeId),
    code: fieldText(row.code),
    name: fieldText(row.name),
    place: fieldText(row.place),
    amount: money(row.amount),
    gap: money(row.gap),
  }));
}

export function idsOf(people: readonly ControlPerson[]): readonly string[] {
  return people.map(({ employeeId }) => employeeId).filter(Boolean);
}

export function personLine({ name, place, code }: ControlPerson): string {
  return joinFilled([name || code, place, name && code !== name && code], ' · ');
}

const OPERATIONAL = [
  [INSTALLMENT_NAMES['15th'], 'fifteenth'],
  [INSTALLMENT_NAMES['Month end'], 'monthEnd'],
  [INSTALLMENT_NAMES.Monthly, 'monthly'],
] as const;

function operationalCards(operational: JsonRecord): readonly ControlInstallmentCard[] {
  return OPERATIONAL.flatMap(([{ payKind, title }, field]) => {
    const card = nestedRecord(operational, field);
    if (!card) return [];
    return {
      kind: payKind,
      title,
      dueOn: readIsoDay(card.dueOn),
      scheduledCount: money(card.scheduledCount),
      scheduledAmount: money(card.scheduledAmount),
      paidCount: money(card.paidCount),
      paidAmount: money(card.paidAmount),
      outstandingCount: money(card.outstandingCount),
      outstandingAmount: money(card.outstandingAmount),
      zeroPlanCount: money(card.zeroPlanCount),
      outstandingPeople: peopleIn(card.outstandingPeople),
      paidPeople: peopleIn(card.paidPeople),
      zeroPeople: peopleIn(card.zeroPeople),
    };
  });
}

/** Used if the server sends no finished cards. Its totals have fewer details. */
function plainCards(payroll: JsonRecord, monthly: readonly JsonRecord[]): readonly ControlInstallmentCard[] {
  const { start, secondInstallmentOn } = getDefaultPayrollMonth();
  const nobody = { zeroPlanCount: 0, outstandingPeople: [], paidPeople: [], zeroPeople: [] };
  const card = (choice: '15th' | 'Month end', dueOn: string, ids: unknown, field: 'Fifteenth' | 'MonthEnd') => {
    const count = textsIn(ids).length;
    const paidAmount = money(payroll[`paid${field}`]);
    return {
      ...nobody,
      kind: INSTALLMENT_NAMES[choice].payKind,
      title: INSTALLMENT_NAMES[choice].title,
      dueOn,
      scheduledCount: count,
      scheduledAmount: money(payroll[`scheduled${field}`]),
      paidCount: paidAmount > 0 ? count : 0,
      paidAmount,
      outstandingCount: 0,
      outstandingAmount: Math.max(0, money(payroll[`outstanding${field}`])),
    };
  };
  const monthlyAmount = monthly.reduce((sum, row) => sum + money(row.monthly), 0);
  return [
    card('15th', `${start.slice(0, 7)}-15`, payroll.fifteenthIds, 'Fifteenth'),
    card('Month end', secondInstallmentOn, payroll.monthEndIds, 'MonthEnd'),
    {
      ...nobody,
      kind: 'monthly',
      title: INSTALLMENT_NAMES.Monthly.title,
      dueOn: secondInstallmentOn,
      scheduledCount: monthly.length,
      scheduledAmount: monthlyAmount,
      paidCount: 0,
      paidAmount: 0,
      outstandingCount: monthly.length,
      outstandingAmount: monthlyAmount,
    },
  ];
}

function readScope(scope: JsonRecord): ControlScope {
  return {
    gap: money(scope.scheduleGap),
    gapNssf: money(scope.scheduleGapNssf),
    gapCount: money(scope.scheduleGapCount),
    gapPeople: peopleIn(scope.scheduleGapPeople),
    workbookSchedule: money(scope.workbookSchedule),
    workbookHeader: amountOrNull(scope.workbookHeader),
    workbookRows: money(scope.workbookImportRowCount),
    plannedSchedule: money(scope.plannedSchedule),
    outsideScheduled: money(scope.outsideScheduled),
    mixedTotal: money(scope.mixedTotal),
    mixedOutstanding: amountOrNull(scope.mixedScheduledOutstanding),
    mixedNote: fieldText(scope.mixedScheduledNote),
  };
}

function readWorkbook(people: JsonRecord, reconciliation: JsonRecord, unconfirmed: unknown): ControlWorkbook {
  return {
    unconfirmedCount: money(people.unconfirmedWorkbookRows),
    unconfirmed: readRecords(unconfirmed).map((row) => ({
      excelRow: fieldText(row.excelRow),
      name: fieldText(row.name),
      position: fieldText(row.position),
      salary: money(row.salary),
    })),
    unnamedCount: money(people.unnamedWorkbookRows),
    unnamedRows: textsIn(people.unnamedExcelRows),
    outsideGross: money(reconciliation.outsideGross),
    installmentRows: money(reconciliation.installmentRows),
    activeRows: money(reconciliation.activeOctoberRows),
    supersededRows: money(reconciliation.supersededRows),
    duplicateLabels: money(reconciliation.duplicateActiveLabels),
  };
}

function readGroup(row: JsonRecord): MonthControlGroup {
  return {
    id: fieldText(row.id),
    name: fieldText(row.name),
    test: row.test === true,
    employees: money(row.employees),
    components: money(row.components),
    costs: money(row.costs),
    trucks: money(row.trucks),
    allocated: money(row.employeeGross) + money(row.componentAmount) + money(row.costAmount),
    method: fieldText(row.method),
    sources: readRecords(row.sources).map((source) => ({
      kind: fieldText(source.kind),
      name: fieldText(source.name),
      code: fieldText(source.code),
      amount: money(source.amount),
    })),
  };
}
