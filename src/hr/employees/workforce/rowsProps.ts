import type { EmployeeWorkspaceRow } from '@/records/employees/workspaceRow';
import type { DueDates } from '@/records/payroll/installmentCells';
import type { PayFact, PayFacts } from '@/records/payroll/payFacts';

import type { WorkforceFilters } from './workforceFilter';
import type { WorkforceViewStore } from './workforceView';

/** The rows of one page, for each way to show them. */
export interface RowsProps {
  readonly rows: readonly EmployeeWorkspaceRow[];
  readonly payById: PayFacts;
  /** Whether that is all of the month's payroll. */
  readonly isPayRead: boolean;
  readonly dueDates: DueDates;
  readonly filters: WorkforceFilters;
  readonly view: WorkforceViewStore;
}

export interface RowProps extends Pick<RowsProps, 'isPayRead' | 'dueDates' | 'filters' | 'view'> {
  readonly row: EmployeeWorkspaceRow;
  readonly fact: PayFact | undefined;
}
