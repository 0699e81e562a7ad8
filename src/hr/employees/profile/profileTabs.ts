/** A tab of the employee record. The server uses the same names. */
export type EmployeeProfileTab =
  | 'overview'
  | 'salary'
  | 'loans'
  | 'allocation'
  | 'documents'
  | 'history'
  | 'employment'
  | 'advances'
  | 'leave'
  | 'attendance';

interface TabChip {
  readonly tab: EmployeeProfileTab;
  readonly label: string;
}

export const MAIN_PROFILE_TABS: readonly TabChip[] = [
  { tab: 'overview', label: 'Overview' },
  { tab: 'salary', label: 'Salary & Schedule' },
  { tab: 'loans', label: 'Deductions & Loans' },
  { tab: 'allocation', label: 'Allocation' },
  { tab: 'documents', label: 'Documents' },
  { tab: 'history', label: 'History' },
];

/** Tabs behind the "More" button. */
export const MORE_PROFILE_TABS: readonly TabChip[] = [
  { tab: 'employment', label: 'Employment' },
  { tab: 'advances', label: 'Advances' },
  { tab: 'leave', label: 'Leave' },
  { tab: 'attendance', label: 'Attendance' },
];
