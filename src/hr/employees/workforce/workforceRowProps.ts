import type { EmployeeWorkspaceRow } from '@/records/employees/workspaceRow';
import type { InstallmentDueDates } from '@/records/payroll/installmentCells';
import type { PayFact, PayFacts } from '@/records/payroll/payFacts';

import type { WorkforceFilters } from './workforceFilter';
import type { WorkforceViewStore } from './workforceView';

/** Rows of one page. The table, the cards and the short list all take these. */
export interface WorkforceRowsProps {
  readonly rows: readonly EmployeeWorkspaceRow[];
  readonly payById: PayFacts;
  /** False until the month's payroll has loaded. */
  readonly isPayRead: boolean;
  readonly dueDates: InstallmentDueDates;
  readonly filters: WorkforceFilters;
  readonly view: WorkforceViewStore;
}

export interface WorkforceRowProps extends Pick<WorkforceRowsProps, 'isPayRead' | 'dueDates' | 'filters' | 'view'> {
  readonly row: EmployeeWorkspaceRow;
  readonly fact: PayFact | undefined;
}
