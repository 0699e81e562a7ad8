import { memoizeByObject } from '@/core/json/memoizeByObject';
import type { EmployeeWorkspaceRow, OwnerPersonalLine } from '@/records/employees/workspaceRow';
import { identityHold, type PayFacts } from '@/records/payroll/payFacts';

/** Filters of the employee list. An empty text matches everybody. */
export interface WorkforceFilters {
  readonly employment: 'active' | 'archived' | 'all';
  readonly role: string;
  readonly missingSalary: boolean;
  readonly installment: 'all' | 'fifteenth' | 'month_end';
  /** The method as `PayFact` names it, such as "Mobile Money". */
  readonly method: string;
  /**
   * "linked" means found in the month's salary workbook. "review" means not payable until the identity is confirmed.
   */
  readonly identity: 'all' | 'linked' | 'review';
  readonly allocation: 'all' | 'allocated' | 'unallocated' | 'direct' | 'group';
  /** "personal", "unallocated", "office", or the name of a truck or group. */
  readonly place: string;
  /** The truck owner who bears part of the salary as a personal expense. */
  readonly owner: string;
}

export const DEFAULT_WORKFORCE_FILTERS: WorkforceFilters = {
  employment: 'active',
  role: '',
  missingSalary: false,
  installment: 'all',
  method: 'all',
  identity: 'all',
  allocation: 'all',
  place: '',
  owner: '',
};

/** Also the method of employees without pay data. */
export const UNKNOWN_PAY_METHOD = 'Needs confirmation';

type Test = (row: EmployeeWorkspaceRow) => boolean;

export function isEmployeeArchived({ employmentStatus }: EmployeeWorkspaceRow): boolean {
  return employmentStatus.toLowerCase() === 'archived';
}

/** Lets "t123abc" match the plate "T 123 ABC". */
function compact(text: string): string {
  return text.toLowerCase().replace(/[^a-z0-9]+/g, '');
}

function lowered(text: string): string {
  return text.trim().toLowerCase();
}

interface SearchedText {
  readonly lower: string;
  readonly compact: string;
}

function searchedText(parts: readonly string[]): SearchedText {
  const lower = parts.join(' ').toLowerCase();
  return { lower, compact: compact(lower) };
}

const everythingOf = memoizeByObject((row: EmployeeWorkspaceRow) =>
  searchedText([
    row.fullName,
    row.employeeCode,
    row.phone,
    row.jobTitle,
    ...row.directs,
    ...row.associations,
    ...row.groups.map(({ name }) => name),
    ...row.ownerPersonal.map(({ ownerName }) => ownerName),
  ]),
);

const placesOf = memoizeByObject((row: EmployeeWorkspaceRow) =>
  [...row.directs, ...row.groups.map(({ name }) => name), row.allocationLabel].map((place) => searchedText([place])),
);

function holds(text: string): (searched: SearchedText) => boolean {
  const asked = { lower: text, compact: compact(text) };
  return (searched) => searched.lower.includes(asked.lower) || searched.compact.includes(asked.compact);
}

function isUnallocated({ allocationKind, ownerPersonal }: EmployeeWorkspaceRow): boolean {
  return allocationKind === 'none' && ownerPersonal.length === 0;
}

function placeTest(place: string): Test {
  if (place === 'personal') return ({ ownerPersonal }) => ownerPersonal.length > 0;
  if (place === 'unallocated') return isUnallocated;
  if (place === 'office') {
    return ({ groups, allocationLabel }) =>
      /office|company/i.test([...groups.map(({ name }) => name), allocationLabel].join(' '));
  }
  const isThere = holds(place);
  return (row) => placesOf(row).some(isThere);
}

const ALLOCATION_TESTS: Readonly<Record<WorkforceFilters['allocation'], Test | null>> = {
  all: null,
  allocated: ({ allocationKind: kind }) => kind !== 'none' && kind !== 'unavailable',
  unallocated: isUnallocated,
  direct: ({ allocationKind: kind }) => kind === 'direct' || kind === 'both',
  group: ({ allocationKind: kind }) => kind === 'group' || kind === 'both',
};

export function filterWorkspaceEmployees(
  rows: readonly EmployeeWorkspaceRow[],
  search: string,
  filters: WorkforceFilters,
  payById: PayFacts,
): readonly EmployeeWorkspaceRow[] {
  const { employment, installment, method, identity } = filters;
  const role = lowered(filters.role);
  const place = lowered(filters.place);
  const owner = ownerAsked(filters.owner);
  const text = lowered(search);
  const isSearched = holds(text);
  const tests: readonly (Test | null | false)[] = [
    employment !== 'all' && ((row) => isEmployeeArchived(row) === (employment === 'archived')),
    role !== '' && ((row) => lowered(row.jobTitle) === role),
    filters.missingSalary && ((row) => row.salaryState === 'missing'),
    installment === 'fifteenth' && (({ id }) => (payById.get(id)?.fifteenth ?? 0) > 0),
    installment === 'month_end' && (({ id }) => (payById.get(id)?.monthEnd ?? 0) > 0),
    method !== 'all' && (({ id }) => (payById.get(id)?.method ?? UNKNOWN_PAY_METHOD) === method),
    identity === 'review' && (({ id }) => identityHold(payById.get(id)).held),
    identity === 'linked' && (({ id }) => payById.get(id)?.linked === true),
    ALLOCATION_TESTS[filters.allocation],
    place !== '' && place !== 'all' && placeTest(place),
    owner !== '' && ((row) => row.ownerPersonal.some(({ ownerName }) => lowered(ownerName) === owner)),
    text !== '' && ((row) => isSearched(everythingOf(row))),
  ];
  const asked = tests.filter((test) => typeof test === 'function');
  return rows.filter((row) => asked.every((test) => test(row)));
}

function ownerAsked(owner: string): string {
  const asked = lowered(owner);
  return asked === 'all' ? '' : asked;
}

/** The parts of an employee's salary that this truck owner bears. An empty name matches all owners. */
export function personalLinesFor(row: EmployeeWorkspaceRow, owner = ''): readonly OwnerPersonalLine[] {
  const asked = ownerAsked(owner);
  return asked ? row.ownerPersonal.filter(({ ownerName }) => lowered(ownerName) === asked) : row.ownerPersonal;
}

/** Null if one of the amounts is missing, because the sum would be too low. */
export function personalComponentAmount(lines: readonly OwnerPersonalLine[]): number | null {
  if (lines.length === 0) return null;
  return wholeSum(lines.map(({ amount }) => amount));
}

function wholeSum(amounts: readonly (number | null)[]): number | null {
  let sum = 0;
  for (const amount of amounts) {
    if (amount === null) return null;
    sum += amount;
  }
  return sum;
}

/** Null means that an amount is missing on the server. */
export interface WorkforceTotals {
  readonly companyCount: number;
  readonly companySalary: number | null;
  readonly filteredCount: number;
  readonly filteredSalary: number | null;
  readonly filteredPersonal: number | null;
}

/** Counts archived employees only while the user asks for them. They stay in `rows` once they are loaded. */
export function workspaceScopeTotals(
  rows: readonly EmployeeWorkspaceRow[],
  filtered: readonly EmployeeWorkspaceRow[],
  { employment, place, owner }: Pick<WorkforceFilters, 'employment' | 'place' | 'owner'>,
): WorkforceTotals {
  const company = employment === 'active' ? rows.filter((row) => !isEmployeeArchived(row)) : rows;
  return {
    companyCount: company.length,
    companySalary: salaryOf(company),
    filteredCount: filtered.length,
    filteredSalary: place === 'personal' ? null : salaryOf(filtered),
    filteredPersonal: personalComponentAmount(filtered.flatMap((row) => personalLinesFor(row, owner))),
  };
}

/** Employees without a salary count as 0. */
function salaryOf(rows: readonly EmployeeWorkspaceRow[]): number | null {
  return wholeSum(rows.map(({ salaryAmount, salaryState }) => salaryAmount ?? (salaryState === 'missing' ? 0 : null)));
}
