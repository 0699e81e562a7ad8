import { fieldText, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { amountOrNull } from '@/core/money/amounts';

/** A part of an employee's pay that a truck owner bears personally. */
export interface OwnerPersonalLine {
  readonly ownerName: string;
  readonly plate: string;
  /** Null if no amount is stored. */
  readonly amount: number | null;
}

type AllocationKind = 'direct' | 'group' | 'both' | 'none' | 'unavailable';

/** One employee in HR: today's salary, who bears its cost, and what is still missing. */
export interface EmployeeWorkspaceRow {
  readonly id: string;
  readonly fullName: string;
  readonly employeeCode: string;
  readonly jobTitle: string;
  readonly phone: string;
  readonly employmentStatus: string;
  readonly salaryAmount: number | null;
  /** "missing" if no salary is set up. */
  readonly salaryState: string;
  readonly salaryLabel: string;
  readonly allocationKind: AllocationKind;
  readonly allocationLabel: string;
  /** Plates of the trucks that bear the cost. `associations` has the employee's other trucks. */
  readonly directs: readonly string[];
  readonly associations: readonly string[];
  readonly groups: readonly { readonly id: string; readonly name: string }[];
  readonly ownerPersonal: readonly OwnerPersonalLine[];
  readonly associationLabel: string;
  readonly salaryCostNote: string;
  readonly nssfLabel: string;
  readonly nssfNote: string;
  readonly advanceNote: string;
  readonly documents: readonly JsonRecord[];
  readonly missingDocuments: readonly string[];
  readonly requirementsConfigured: boolean;
  readonly hasPhoto: boolean;
}

const KINDS: readonly AllocationKind[] = ['direct', 'group', 'both', 'none', 'unavailable'];

export function readEmployeeWorkspaceRow(row: JsonRecord): EmployeeWorkspaceRow {
  return {
    id: fieldText(row.id),
    fullName: fieldText(row.fullName),
    employeeCode: fieldText(row.employeeCode),
    jobTitle: fieldText(row.jobTitle),
    phone: fieldText(row.phone),
    employmentStatus: fieldText(row.employmentStatus),
    salaryAmount: amountOrNull(row.salaryAmount),
    salaryState: fieldText(row.salaryState),
    salaryLabel: fieldText(row.salaryLabel),
    allocationKind: KINDS.find((kind) => kind === row.allocationKind) ?? 'unavailable',
    allocationLabel: fieldText(row.allocationLabel),
    directs: platesIn(row.directs),
    associations: platesIn(row.associations),
    groups: readRecords(row.groups).map(({ id, name }) => ({ id: fieldText(id), name: fieldText(name) })),
    ownerPersonal: readRecords(row.ownerPersonal).map(({ ownerName, plate, amount }) => ({
      ownerName: fieldText(ownerName),
      plate: fieldText(plate),
      amount: amountOrNull(amount),
    })),
    associationLabel: fieldText(row.associationLabel),
    salaryCostNote: fieldText(row.salaryCostNote),
    nssfLabel: fieldText(row.nssfLabel),
    nssfNote: fieldText(row.nssfNote),
    advanceNote: fieldText(row.advanceNote),
    documents: readRecords(row.documents),
    missingDocuments: Array.isArray(row.missingDocuments) ? row.missingDocuments.map(fieldText).filter(Boolean) : [],
    requirementsConfigured: row.requirementsConfigured === true,
    hasPhoto: row.hasPhoto === true,
  };
}

function platesIn(trucks: unknown): readonly string[] {
  return readRecords(trucks).map(({ plate }) => fieldText(plate));
}
