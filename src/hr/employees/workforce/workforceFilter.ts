import { oncePer } from '@/core/json/oncePer';
import type { EmployeeWorkspaceRow, OwnerPersonalLine } from '@/records/employees/workspaceRow';
import { identityHold, type PayFacts } from '@/records/payroll/payFacts';

/** What the list of employees is narrowed to. An empty text stands for any. */
export interface WorkforceFilters {
  readonly employment: 'active' | 'archived' | 'all';
  readonly role: string;
  readonly missingSalary: boolean;
  readonly installment: 'all' | 'fifteenth' | 'month_end';
  /** As pay facts have it in words. */
  readonly method: string;
  /** In the month's salary workbook, or held back until it is clear who this is. */
  readonly identity: 'all' | 'linked' | 'review';
  readonly allocation: 'all' | 'allocated' | 'unallocated' | 'direct' | 'group';
  /** "personal", "unallocated" or "office"; else a truck or a group. */
  readonly place: string;
  /** Whose personal expense a part of the salary is. */
  readonly owner: string;
}

export const EVERYBODY: WorkforceFilters = {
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

/** Somebody without a pay fact has no method either. */
export const NO_METHOD = 'Needs confirmation';

type Test = (row: EmployeeWorkspaceRow) => boolean;

export function isArchived({ employmentStatus }: EmployeeWorkspaceRow): boolean {
  return employmentStatus.toLowerCase() === 'archived';
}

/** "T 123 ABC" and "t123abc" are one plate. */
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

const everythingOf = oncePer((row: EmployeeWorkspaceRow) =>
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

const placesOf = oncePer((row: EmployeeWorkspaceRow) =>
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

/** Those who pass, in their order. */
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
    employment !== 'all' && ((row) => isArchived(row) === (employment === 'archived')),
    role !== '' && ((row) => lowered(row.jobTitle) === role),
    filters.missingSalary && ((row) => row.salaryState === 'missing'),
    installment === 'fifteenth' && (({ id }) => (payById.get(id)?.fifteenth ?? 0) > 0),
    installment === 'month_end' && (({ id }) => (payById.get(id)?.monthEnd ?? 0) > 0),
    method !== 'all' && (({ id }) => (payById.get(id)?.method ?? NO_METHOD) === method),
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

/** What of somebody's pay this owner bears; any owner for an empty name. */
export function personalLinesFor(row: EmployeeWorkspaceRow, owner = ''): readonly OwnerPersonalLine[] {
  const asked = ownerAsked(owner);
  return asked ? row.ownerPersonal.filter(({ ownerName }) => lowered(ownerName) === asked) : row.ownerPersonal;
}

/** Null when one of them isn't stored: a sum without it would be too low. */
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

/** Null is what isn't stored. */
export interface WorkforceTotals {
  readonly companyCount: number;
  readonly companySalary: number | null;
  readonly filteredCount: number;
  readonly filteredSalary: number | null;
  readonly filteredPersonal: number | null;
}

/** The archived ones belong to the company only while the user asks for them: once read, they stay among the rows. */
export function workspaceScopeTotals(
  rows: readonly EmployeeWorkspaceRow[],
  filtered: readonly EmployeeWorkspaceRow[],
  { employment, place, owner }: Pick<WorkforceFilters, 'employment' | 'place' | 'owner'>,
): WorkforceTotals {
  const company = employment === 'active' ? rows.filter((row) => !isArchived(row)) : rows;
  return {
    companyCount: company.length,
    companySalary: salaryOf(company),
    filteredCount: filtered.length,
    filteredSalary: place === 'personal' ? null : salaryOf(filtered),
    filteredPersonal: personalComponentAmount(filtered.flatMap((row) => personalLinesFor(row, owner))),
  };
}

/** Somebody without a salary counts as 0. */
function salaryOf(rows: readonly EmployeeWorkspaceRow[]): number | null {
  return wholeSum(rows.map(({ salaryAmount, salaryState }) => salaryAmount ?? (salaryState === 'missing' ? 0 : null)));
}
