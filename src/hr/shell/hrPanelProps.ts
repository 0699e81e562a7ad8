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

import type { HrEmployeeRow, HrMessage, WantedSalaries } from './hrShell';
import type { PayrollMonthSummary } from './payrollMonthSummary';

/** What the panels of HR are given. `hrPanels.ts` says where each one is loaded from. */

interface WithToken {
  readonly token: string;
}

interface Tells extends WithToken {
  readonly onMessage: HrMessage;
}

// Payroll

export interface PayrollSummaryPanelProps extends Tells {
  /** The month of the payroll tab, YYYY-MM: there is one for both. */
  readonly month: string;
  /** A whole month that was chosen in the panel. */
  onMonth(month: string): void;
  /** What the user came to pay; null when that is open, and once its payment was opened. */
  readonly wanted: WantedSalaries | null;
  onWantedOpened(): void;
  /** When the second installment of its month is due, as soon as that is known, and again when it changes. */
  onSecondInstallment(day: string): void;
  /** Opens in the panel for those who were chosen. */
  readonly PaymentPanel: ComponentType<PayrollPaymentPanelProps>;
}

/** Opens the payment of an installment for those of these employees who can be paid. */
type PayFromBoard = (kind: PayKind, employeeIds: readonly string[]) => void;

export interface OctoberControlPanelProps extends Tells {
  /** "data" shows nothing and only gives the summary. */
  readonly variant?: 'overview' | 'data' | 'allocations';
  /** Asks the host to show only these employees; null for no such list. Without it nothing here leads to a list. */
  readonly onFocus?: (title: string, employeeIds: readonly string[] | null) => void;
  readonly onSummary?: (summary: MonthControlSummary) => void;
  /** Only with the allocations. */
  readonly onEditGroup?: (groupName: string) => void;
  readonly onRemoveGroup?: (groupName: string) => void;
  readonly canPay?: boolean;
  readonly onPay?: PayFromBoard;
}

// Salary payments

/** The clerk's form. */
export interface SalaryRecordingFormProps extends Tells {
  readonly period: PayrollMonthPeriod;
  /** The day by which the month was chosen. */
  readonly periodDay: string;
  readonly secondInstallmentOn: string;
  onPeriodDay(day: string): void;
  readonly summary: Loaded<PayrollMonthSummary>;
  /** Reads the summary again; ends with the newest answer. */
  readSummary(): Promise<Loaded<PayrollMonthSummary>>;
  readonly employeeId: string;
  onEmployeeId(id: string): void;
}

export interface PayrollPaymentResult {
  readonly recorded: true;
  readonly count: number;
  readonly amount: number;
  /** What is left of the installment; null when it isn't known. */
  readonly remainingAfter: number | null;
}

export interface PayrollPaymentPanelProps extends Tells {
  readonly month: string;
  /** The month in words. */
  readonly payrollMonth: string;
  readonly installment: InstallmentChoice;
  readonly installmentDueOn: string;
  readonly periodStart: string;
  readonly periodEnd: string;
  /** The host's query for the payroll plan. */
  readonly query: string;
  /** Who of the chosen people can be paid now. */
  readonly rows: readonly PayrollPaymentRow[];
  /** Everybody who is chosen, also those to whom nothing is left to be paid. */
  readonly chosen: readonly PayrollPaymentRow[];
  /** Without a result after a reversal or a deletion. */
  onRecorded(result?: PayrollPaymentResult): Promise<void>;
  readonly onCancel?: () => void;
}

export interface FundingAccountPickerProps extends WithToken {
  readonly onMessage?: HrMessage;
  /** What is to be paid, in shillings; without it, the host itself tells what the account has and keeps. */
  readonly amount?: number;
  readonly includeCash?: boolean;
  readonly forbidSalaryAccount?: boolean;
  readonly selected: FundingSource | null;
  onSelect(source: FundingSource | null): void;
}

/** The lists of what HR pays. Its children are the list "Employee payments". */
export interface HrPaymentDeskProps extends Tells {
  readonly canPay: boolean;
  /** Who only pays doesn't see what the trucks carry of the salaries. */
  readonly viewsSalaries: boolean;
  /** Counts how often the user came to pay salaries: the desk then opens on "Employee payments". */
  readonly salaryVisits: number;
  readonly children: ReactNode;
}

// Employees

export interface EmployeeProfilePanelProps extends Tells {
  readonly employeeId: string;
  /** Empty when nobody is selected any more. */
  onEmployeeId(id: string): void;
  readonly canPay: boolean;
  /** For the control month. */
  readonly onOpenPayroll: PayFromBoard;
  readonly surface: 'overview' | 'employees';
  /** A day in the payroll month, YYYY-MM-DD. */
  readonly payrollOn: string;
  readonly secondInstallmentOn: string;
  /** The one that the user followed last. */
  readonly notice: HrNotice | null;
  readonly panels: EmployeePanels;
}

/** What opens inside the panel of employees. */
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

/** Workbooks that are brought in. */
export type WorkbookPanelProps = Tells;

// Loans and documents

/** Additional loans, and the upload of an employee's papers. */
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
}

export interface EmployeeDeductionsLoansPanelProps extends WithToken {
  readonly employeeId: string;
  readonly employeeName: string;
  readonly nssfLabel: string;
  readonly nssfNote: string;
  readonly advanceNote: string;
  readonly canEdit: boolean;
  /** Whether a loan is half typed: it would be gone with the panel. */
  readonly onTyped?: (isTyped: boolean) => void;
  readonly onChanged?: (message: string, extra?: { readonly loanDeduction: number }) => void;
}

// What salaries cost

/** Of a payroll month, YYYY-MM, or a day in it. */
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
  /** The second makes a group for an employee who is being assigned. */
  readonly intent?: 'manage' | 'return-to-employee';
  readonly onCreated?: (group: { readonly id: string; readonly name: string }) => void;
  readonly onCancel?: () => void;
  /** The group that the host wants edited, or removed. */
  readonly focusName?: string;
  readonly removalName?: string;
  /** Counts these wishes: the same group may be wanted again. */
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
  /** Null while it has no end. */
  readonly effectiveTo: string | null;
}

/** The editors below belong to one employee, or to one who isn't saved yet. */
interface AllocationEditorProps<Pending> extends Tells {
  readonly employeeId?: string;
  /** The employee's form saves what is chosen, with its own button. */
  readonly isInForm?: boolean;
  /** Hears of every change of what is chosen; null while something of it is missing. */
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
  /** The employee's share in percent; null when the group decides. */
  readonly employeePercent: number | null;
  /** Only for a group that is split by amounts. */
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
  /** One of the two. */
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
