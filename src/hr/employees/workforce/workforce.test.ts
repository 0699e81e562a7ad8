import type { JsonRecord } from '@/core/json/jsonRecord';
import { readEmployeeWorkspaceRow } from '@/records/employees/workspaceRow';
import { payrollCardAction, payrollCardInstallments } from '@/records/payroll/installmentCells';
import { IDENTITY_EXCLUSION_FLAG, type PayFact, readRosterPayFact } from '@/records/payroll/payFacts';

import { setBuildConfig } from '../../../../test/platform/buildConfig';
import { answerRequests, sentRequests } from '../../../../test/platform/httpTransport';
import { buildUnpaidEmployeeRows } from './selectedEmployeeRows';
import {
  DEFAULT_WORKFORCE_FILTERS,
  filterWorkspaceEmployees,
  type WorkforceFilters,
  workspaceScopeTotals,
} from './workforceFilter';
import { buildPayrollMonth } from './workforceInternals';
import { buildWorkforcePage, findPayableEmployees, formatPayMethod, sortWorkforce, statusOf } from './workforceRules';
import { createWorkforceViewModel } from './workforceViewModel';

beforeEach(() => setBuildConfig({ settings: {} }));

const DUE = { fifteenth: '2027-03-15', monthEnd: '2027-03-31' };

function person(id: string, row: JsonRecord = {}) {
  return readEmployeeWorkspaceRow({
    id,
    fullName: id,
    employmentStatus: 'active',
    allocationKind: 'direct',
    directs: [{ plate: 'T123 ABC' }],
    salaryState: 'configured',
    salaryAmount: 300_000,
    ...row,
  });
}

const fact = (id: string, pay: JsonRecord): PayFact =>
  readRosterPayFact({ employeeId: id, method: 'Bank', linked: true, ...pay });
const factsOf = (...facts: readonly PayFact[]) => new Map(facts.map((each) => [each.employeeId, each]));

const OWNER = { ownerName: 'Juma', plate: 'T9', amount: 50_000 };
const PEOPLE = [
  person('driver'),
  person('guard', { allocationKind: 'none', directs: [] }),
  person('maid', { allocationKind: 'none', directs: [], ownerPersonal: [OWNER] }),
  person('clerk', { allocationKind: 'group', directs: [], groups: [{ id: '1', name: 'Head Office Staff' }] }),
  person('gone', { employmentStatus: 'ARCHIVED' }),
  person('lost', { allocationKind: 'unavailable', directs: [] }),
];

it.each([
  ['', {}, 'driver guard maid clerk lost'],
  ['t 123', {}, 'driver'],
  ['', { employment: 'archived' }, 'gone'],
  ['', { allocation: 'allocated' }, 'driver clerk'],
  ['', { allocation: 'unallocated' }, 'guard'],
  ['', { place: 'personal' }, 'maid'],
  ['', { place: 'office' }, 'clerk'],
  ['', { place: 't-123 abc', employment: 'all' }, 'driver gone'],
  ['', { owner: ' JUMA' }, 'maid'],
  ['', { installment: 'month_end' }, 'driver'],
  ['', { method: 'Needs confirmation' }, 'guard maid clerk lost'],
] as const)('finds by "%s" and %j', (search, filters, found) => {
  const payById = factsOf(fact('driver', { fifteenth: 100, monthEnd: 100 }));
  const rows = filterWorkspaceEmployees(
    PEOPLE,
    search,
    { ...DEFAULT_WORKFORCE_FILTERS, ...(filters as Partial<WorkforceFilters>) },
    payById,
  );
  expect(rows.map(({ id }) => id).join(' ')).toBe(found);
});

it('knows no sum with a salary in it that is not stored', () => {
  const missing = person('new', { salaryState: 'missing', salaryAmount: null });
  const unknown = person('odd', { salaryAmount: null });
  const totalOf = (...rows: ReturnType<typeof person>[]) =>
    workspaceScopeTotals(rows, rows, DEFAULT_WORKFORCE_FILTERS).companySalary;
  expect([totalOf(person('a'), missing), totalOf(person('a'), missing, unknown)]).toEqual([300_000, null]);
});

it('counts the archived ones only while they are asked for', () => {
  const countOf = (employment: WorkforceFilters['employment']) =>
    workspaceScopeTotals(PEOPLE, PEOPLE, { ...DEFAULT_WORKFORCE_FILTERS, employment }).companyCount;
  expect([countOf('active'), countOf('all')]).toEqual([5, 6]);
});

it.each([
  ['guard', undefined, 'Missing allocation'],
  ['maid', undefined, 'Personal expense'],
  ['driver', { fifteenth: 0, monthEnd: 0 }, 'Installments missing'],
  ['driver', { fifteenth: 100, monthEnd: 100, net: 300 }, 'Does not match take-home'],
  ['driver', { fifteenth: 100, flags: [IDENTITY_EXCLUSION_FLAG] }, 'Identity review'],
  ['driver', { fifteenth: 100, monthEnd: 100, net: 200 }, 'Ready'],
  ['driver', undefined, 'Payment details missing'],
])('shows what HR has to do first: %s with %j', (id, pay, label) => {
  const row = PEOPLE.find((each) => each.id === id) ?? person(id);
  expect(statusOf(row, pay && fact(id, pay)).label).toBe(label);
});

it('finds nothing missing that only the payroll knows, until it was read', () => {
  const known = fact('driver', { fifteenth: 100, monthEnd: 100, net: 200, method: '' });
  expect([statusOf(person('driver'), known, false).label, formatPayMethod(known, false)]).toEqual(['', '—']);
  expect([statusOf(person('driver'), known).label, formatPayMethod(known, true)]).toEqual([
    'Payment details missing',
    'Needs confirmation',
  ]);
});

it('pays those of a selection who have the same installment open first', () => {
  const payById = factsOf(
    fact('a', { fifteenth: 100, monthEnd: 100 }),
    fact('b', { fifteenth: 100, fifteenthPaid: 100, monthEnd: 100 }),
    fact('c', { fifteenth: 100, fifteenthPaid: 40, monthEnd: 100 }),
    fact('d', { fifteenth: 100, monthEnd: 100, flags: [IDENTITY_EXCLUSION_FLAG] }),
  );
  const people = [...payById.keys()].map((id) => person(id));
  const choose = (...ids: string[]) => findPayableEmployees(people, new Set(ids), payById, DUE);
  expect(choose('a', 'b', 'c', 'd')).toEqual({ ids: ['a', 'c'], installment: '15th' });
  expect(choose('b')).toEqual({ ids: ['b'], installment: 'Month end' });
  expect(choose('d')).toBeNull();
  const drawer = buildUnpaidEmployeeRows(
    { ids: ['c', 'b', 'x'], installment: '15th' },
    { people, payById, methodOf: () => 'cash' },
  );
  expect(drawer).toEqual([expect.objectContaining({ employeeId: 'c', remaining: 60, preferredMethod: 'cash' })]);
});

it('opens the receipt of the installment beside which it is pressed', async () => {
  answerRequests(() => ({ data: { success: true, data: {} } }));
  const viewModel = createWorkforceViewModel('token', buildPayrollMonth('2026-10-01', ''), () => {});
  const paid = fact('driver', { fifteenth: 100, fifteenthPaid: 100, monthEnd: 100, monthEndPaid: 100 });
  for (const cell of payrollCardInstallments(paid, DUE)) {
    const action = payrollCardAction(true, paid, cell);
    if (action.kind === 'receipt') await viewModel.openReceipt('driver', action.installment);
  }
  const opened = sentRequests.flatMap(({ url }) => /payslips.*view=(\w+)/.exec(url)?.[1] ?? []);
  expect(opened).toEqual(['fifteenth', 'second']);
});

it('puts unknown amounts first, and never shows a page behind the last', () => {
  const people = Array.from({ length: 45 }, (_, index) => person(`p${index}`));
  const sorted = sortWorkforce(
    people,
    { key: 'fifteenth', isDescending: false },
    factsOf(fact('p0', { fifteenth: 5 })),
  );
  expect(sorted.at(-1)?.id).toBe('p0');
  expect([0, 2, 9].map((page) => buildWorkforcePage(people, page, false).range)).toEqual([
    '1–20 of 45',
    '41–45 of 45',
    '41–45 of 45',
  ]);
  expect(buildWorkforcePage(people, 1, true).range).toBe('1–45 of 45');
});
