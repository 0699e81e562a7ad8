import type { ComponentType, ReactNode } from 'react';

import type { Loaded } from '@/core/actions/loaded';
import type { HrNotice } from '@/navigation/workspace/moduleTab';
import type { EmployeeWorkspaceRow } from '@/records/employees/workspaceRow';
import type { FundingSource } from '@/records/funding/fundingSources';
import type { InstallmentChoice, PayKind } from '@/records/payroll/installmentNames';
import type { MonthControlSummary } from '@/records/payroll/monthControl';
import type { PayrollPaymentRow } from '@/records/payroll/payEligibility';
import type { PayrollMonthPeriod } from '@/records/payroll/payrollMonth';
import type { TypeaheadOption } from '@/ui/typeahead/types';

import type { HrEmployeeRow, SalariesToPay, ShowHrMessage } from './hrShell';
import type { PayrollMonthSummary } from './payrollMonthSummary';

/** Properties of the HR panels. `hrPanels.ts` loads the panels themselves. */

interface WithToken {
  readonly token: string;
}

interface Tells extends WithToken {
  readonly onMessage: ShowHrMessage;
}

// Payroll

export interface PayrollSummaryPanelProps extends Tells {
  /** The month that the payroll tab and this panel share, as YYYY-MM. */
  readonly month: string;
  /** Called with a complete month that was chosen in the panel. */
  onMonth(month: string): void;
  /** The employees to pay, if the user came from another screen to pay them. Null once their payment is open. */
  readonly wanted: SalariesToPay | null;
  onWantedOpened(): void;
  /** Called with the due date of the month's second installment as soon as it is known, and after each change. */
  onSecondInstallment(day: string): void;
  /** The payment of the selected employees. It opens inside the panel. */
  readonly PaymentPanel: ComponentType<PayrollPaymentPanelProps>;
}

/** Opens the payment of an installment with those of these employees who can be paid. */
type PayFromBoard = (kind: PayKind, employeeIds: readonly string[]) => void;

export interface OctoberControlPanelProps extends Tells {
  /** "data" shows nothing. It only passes the summary to `onSummary`. */
  readonly variant?: 'overview' | 'data' | 'allocations';
  /** Asks the parent to list only these employees. Null clears its list. If missing, the panel shows no such links. */
  readonly onFocus?: (title: string, employeeIds: readonly string[] | null) => void;
  readonly onSummary?: (summary: MonthControlSummary) => void;
  /** Only for the variant "allocations". */
  readonly onEditGroup?: (groupName: string) => void;
  readonly onRemoveGroup?: (groupName: string) => void;
  readonly canPay?: boolean;
  readonly onPay?: PayFromBoard;
}

// Salary payments

/** The form in which a clerk records salaries. */
export interface SalaryRecordingFormProps extends Tells {
  readonly period: PayrollMonthPeriod;
  /** The day that was picked to choose the month. */
  readonly periodDay: string;
  readonly secondInstallmentOn: string;
  onPeriodDay(day: string): void;
  readonly summary: Loaded<PayrollMonthSummary>;
  /** Reloads the summary and returns the latest one. */
  readSummary(): Promise<Loaded<PayrollMonthSummary>>;
  readonly employeeId: string;
  onEmployeeId(id: string): void;
}

export interface PayrollPaymentResult {
  readonly recorded: true;
  readonly count: number;
  readonly amount: number;
  /** What remains to be paid of the installment. Null if it isn't known. */
  readonly remainingAfter: number | null;
  /** Says for the user what was recorded. */
  readonly message: string;
}

export interface PayrollPaymentPanelProps extends Tells {
  readonly month: string;
  /** The month's name, such as "March 2027". */
  readonly payrollMonth: string;
  readonly installment: InstallmentChoice;
  readonly installmentDueOn: string;
  readonly periodStart: string;
  readonly periodEnd: string;
  /** Query string with which the parent loads the payroll plan. */
  readonly query: string;
  /** The chosen employees who can be paid now. */
  readonly rows: readonly PayrollPaymentRow[];
  /** All chosen employees, including those who are already fully paid. */
  readonly chosen: readonly PayrollPaymentRow[];
  /** Called without a result if nothing was recorded, and after a payment was reversed or deleted. */
  onRecorded(result?: PayrollPaymentResult): Promise<void>;
  readonly onCancel?: () => void;
}

export interface FundingAccountPickerProps extends Tells {
  /** The amount to pay, in shillings. If missing, the picker doesn't show the available balance. */
  readonly amount?: number;
  readonly includeCash?: boolean;
  readonly forbidSalaryAccount?: boolean;
  readonly selected: FundingSource | null;
  onSelect(source: FundingSource | null): void;
}

/** The lists of everything that HR pays. The children are the list "Employee payments". */
export interface HrPaymentDeskProps extends Tells {
  readonly canPay: boolean;
  /** Users who only record payments don't see the trucks' salary costs. */
  readonly viewsSalaries: boolean;
  /** Counts how often the user came here to pay salaries. Each time, the list "Employee payments" opens. */
  readonly salaryVisits: number;
  readonly children: ReactNode;
}

// Employees

export interface EmployeeProfilePanelProps extends Tells {
  readonly employeeId: string;
  /** Called with an empty id when no employee is selected any more. */
  onEmployeeId(id: string): void;
  readonly canPay: boolean;
  /** Always about the current payroll month. */
  readonly onOpenPayroll: PayFromBoard;
  readonly surface: 'overview' | 'employees';
  /** A day in the payroll month, as YYYY-MM-DD. */
  readonly payrollOn: string;
  readonly secondInstallmentOn: string;
  /** The notification that the user opened last. */
  readonly notice: HrNotice | null;
  readonly panels: EmployeePanels;
}

/** Panels that open inside the employee panel. */
export interface EmployeePanels {
  readonly OctoberControlPanel: ComponentType<OctoberControlPanelProps>;
  readonly PayrollPaymentPanel: ComponentType<PayrollPaymentPanelProps>;
  readonly EmployeeDocumentsPanel: ComponentType<EmployeeDocumentsPanelProps>;
  readonly EmployeeDeductionsLoansPanel: ComponentType<EmployeeDeductionsLoansPanelProps>;
  readonly DirectTruckAssign: ComponentType<DirectTruckAssignProps>;
  readonly SalaryCostGroupPanel: ComponentType<SalaryCostGroupPanelProps>;
  readonly SalaryCostGroupAssign: ComponentType<SalaryCostGroupAssignProps>;
  readonly OwnerPersonalAllocationPanel: ComponentType<OwnerPersonalAllocationPanelProps>;
}

/** Panels that import Excel workbooks. */
export type WorkbookPanelProps = Tells;

// Loans and documents

/** For the tabs that add a loan or upload a document for one employee. */
export interface EmployeeTabProps extends Tells {
  readonly employees: readonly HrEmployeeRow[];
  readonly employeeId: string;
  onEmployeeId(id: string): void;
}

export interface EmployeeDocumentsPanelProps extends WithToken {
  readonly employee: EmployeeWorkspaceRow;
  readonly mode: 'view' | 'add';
  readonly canUpload: boolean;
  readonly canManagePhoto: boolean;
  onClose(): void;
  onChanged(message: string): Promise<void>;
  /** Also called after the panel has closed, because uploads go on. */
  onFailed(message: string): void;
}

export interface EmployeeDeductionsLoansPanelProps extends WithToken {
  readonly employeeId: string;
  readonly employeeName: string;
  readonly nssfLabel: string;
  readonly nssfNote: string;
  readonly advanceNote: string;
  readonly canEdit: boolean;
  /** Called when the draft of a loan begins or ends, so that the parent can warn before closing the panel. */
  readonly onTyped?: (isTyped: boolean) => void;
  readonly onChanged?: (message: string, extra?: { readonly loanDeduction: number }) => void;
}

// Salary costs

/** A payroll month as YYYY-MM, or a day in it. */
export interface CostMonthProps extends WithToken {
  readonly month: string;
}

export interface PostedSalaryTruckCostPanelProps extends WithToken {
  readonly month?: string;
  readonly truckId?: string;
}

export interface SalaryCostGroupPanelProps extends WithToken {
  readonly employees: readonly HrEmployeeRow[];
  readonly trucks: readonly TypeaheadOption[];
  /** "return-to-employee" creates a group for the employee who is being assigned to one. */
  readonly intent?: 'manage' | 'return-to-employee';
  readonly onCreated?: (group: { readonly id: string; readonly name: string }) => void;
  readonly onCancel?: () => void;
  /** The group to open for editing. `removalName` is the group to delete. */
  readonly focusName?: string;
  readonly removalName?: string;
  /** A new number for each request, so that the same group can be opened again. */
  readonly wish?: number;
  readonly onChanged?: () => void;
}

export interface SalaryCostAllocationPanelProps extends WithToken {
  readonly employees: readonly HrEmployeeRow[];
  readonly trucks: readonly TypeaheadOption[];
  readonly place: 'truck' | 'shared';
}

export interface PendingDirectAssignment {
  readonly truckId: string;
  readonly truckLabel: string;
  readonly role: 'Driver' | 'Helper';
  readonly effectiveFrom: string;
  /** Null if the assignment has no end date. */
  readonly effectiveTo: string | null;
}

/** For the editors that assign one employee's salary cost. Without `employeeId`, the employee isn't saved yet. */
interface AllocationEditorProps<Pending> extends Tells {
  readonly employeeId?: string;
  /** The choice is saved together with the employee's form, not by the editor itself. */
  readonly isInForm?: boolean;
  /** Called after every change of the choice. Null while it is incomplete. */
  onPending(pending: Pending | null): void;
  readonly onSaved?: () => void;
}

export interface DirectTruckAssignProps extends AllocationEditorProps<PendingDirectAssignment> {
  readonly jobTitle?: string;
}

export interface PendingGroupMembership {
  readonly groupId: string;
  readonly groupName: string;
  readonly effectiveOn: string;
  /** The employee's share in percent. Null if the group's own split applies. */
  readonly employeePercent: number | null;
  /** Only for a group that is split by fixed amounts. */
  readonly fixedAmounts: readonly { readonly truckId: string; readonly amount: number }[];
}

export interface SalaryCostGroupAssignProps extends AllocationEditorProps<PendingGroupMembership> {
  readonly onCreateGroup?: () => void;
  readonly selectGroupId?: string;
  readonly initialShare?: string;
  readonly initialEffectiveOn?: string;
  readonly onDraftChange?: (draft: { readonly share: string; readonly effectiveOn: string }) => void;
}

export interface PendingOwnerAllocation {
  readonly ownerId: string;
  readonly truckId: string | null;
  readonly label: string;
  readonly componentAmount: number;
  readonly effectiveOn: string;
  /** Exactly one of `amount` and `sharePercent` is set. */
  readonly amount: number | null;
  readonly sharePercent: number | null;
}

export interface OwnerPersonalAllocationPanelProps extends AllocationEditorProps<PendingOwnerAllocation> {
  readonly defaultSalary: number;
}

// Mileage

export interface MileageConfigPanelProps extends Tells {
  readonly supplierOptions: readonly TypeaheadOption[];
}
