/*
 * Wraps panels from other HR folders so that screens can use them like ordinary components without
 * importing their modules up front. Each loader awaits a dynamic import and picks one named
 * export, which createLazyComponent turns into a component. The import has to stay inside the
 * loader, since a static one would load the panel's module together with this one. The wrappers
 * that the employee panel needs are also gathered in EMPLOYEE_PANELS, under the same names.
 */
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';

import type * as Props from './hrPanelProps';

/** The HR panels from other folders. Each one is loaded when it is first shown. */

// Payroll
export const PayrollSummaryPanel = createLazyComponent(
  async () => (await import('@/hr/payroll/summary/PayrollSummaryPanel')).PayrollSummaryPanel,
);
/**
 * Like the other wrappers, this is created once at module level. React tells components apart by
 * identity, so creating one during a render would remount the panel and lose its state each time.
 */
export const OctoberControlPanel = createLazyComponent(
  async () => (await import('@/hr/payroll/month-control/OctoberControlPanel')).OctoberControlPanel,
);

// Salary payments
export const SalaryRecordingForm = createLazyComponent(
  async () => (await import('@/hr/salary-payments/SalaryRecordingForm')).SalaryRecordingForm,
);
/**
 * PayrollTab hands this same wrapper to the summary panel as PaymentPanel, and it is also part of
 * EMPLOYEE_PANELS, so its props must suit both places.
 */
export const PayrollPaymentPanel = createLazyComponent(
  async () => (await import('@/hr/salary-payments/PayrollPaymentPanel')).PayrollPaymentPanel,
);
export const FundingAccountPicker = createLazyComponent(
  async () => (await import('@/hr/funding/FundingAccountPicker')).FundingAccountPicker,
);
/**
 * PayrollTab passes its whole content to this one as children, so the loaded desk decides where
 * they appear.
 */
export const HrPaymentDesk = createLazyComponent(async () => (await import('@/hr/bills/HrPaymentDesk')).HrPaymentDesk);

// Employees
export const EmployeeProfilePanel = createLazyComponent(
  async () => (await import('@/hr/employees/EmployeeProfilePanel')).EmployeeProfilePanel,
);
/**
 * Shares its module with AllocationSheetPanel. A module is evaluated once, so whichever of the two
 * is shown second reuses it.
 */
export const OnboardingExcelPanel = createLazyComponent(
  async () => (await import('@/hr/onboarding/WorkbookPanels')).OnboardingExcelPanel,
);
export const AllocationSheetPanel = createLazyComponent(
  async () => (await import('@/hr/onboarding/WorkbookPanels')).AllocationSheetPanel,
);
/**
 * The path is a literal because the bundler resolves dynamic imports at build time and can't
 * follow a computed one.
 */
export const SalaryExcelImportPanel = createLazyComponent(
  async () => (await import('@/hr/salary-import/SalaryExcelImportPanel')).SalaryExcelImportPanel,
);

// Loans and documents
export const LoansTab = createLazyComponent(async () => (await import('@/hr/loans/LoansTab')).LoansTab);
export const HrDocumentsTab = createLazyComponent(
  async () => (await import('@/hr/documents/HrDocumentsTab')).HrDocumentsTab,
);
export const EmployeeDocumentsPanel = createLazyComponent(
  async () => (await import('@/hr/documents/EmployeeDocumentsPanel')).EmployeeDocumentsPanel,
);
export const EmployeeDeductionsLoansPanel = createLazyComponent(
  async () => (await import('@/hr/loans/EmployeeDeductionsLoansPanel')).EmployeeDeductionsLoansPanel,
);

// Salary costs
export const MonthlyCostBatchPanel = createLazyComponent(
  async () => (await import('@/hr/salary-costs/month/MonthlyCostBatchPanel')).MonthlyCostBatchPanel,
);
export const MonthEndCostPreviewPanel = createLazyComponent(
  async () => (await import('@/hr/salary-costs/month/MonthEndCostPreviewPanel')).MonthEndCostPreviewPanel,
);
export const HrMonthEndReconPanel = createLazyComponent(
  async () => (await import('@/hr/salary-costs/month/HrMonthEndReconPanel')).HrMonthEndReconPanel,
);
export const PostedSalaryTruckCostPanel = createLazyComponent(
  async () => (await import('@/hr/salary-costs/month/PostedSalaryTruckCostPanel')).PostedSalaryTruckCostPanel,
);
export const SalaryCostGroupPanel = createLazyComponent(
  async () => (await import('@/hr/salary-costs/groups/SalaryCostGroupPanel')).SalaryCostGroupPanel,
);
/**
 * The export is picked by name, so renaming it in its module breaks this line at type checking and
 * not only when the panel opens.
 */
export const SalaryCostAllocationPanel = createLazyComponent(
  async () => (await import('@/hr/salary-costs/employee-month/SalaryCostAllocationPanel')).SalaryCostAllocationPanel,
);
export const DirectTruckAssign = createLazyComponent(
  async () => (await import('@/hr/salary-costs/assignment/DirectTruckAssign')).DirectTruckAssign,
);
export const SalaryCostGroupAssign = createLazyComponent(
  async () => (await import('@/hr/salary-costs/assignment/SalaryCostGroupAssign')).SalaryCostGroupAssign,
);
/**
 * EMPLOYEE_PANELS reads this and its other members while the module is being evaluated. They must
 * stay declared above it, or the read throws a ReferenceError.
 */
export const OwnerPersonalAllocationPanel = createLazyComponent(
  async () => (await import('@/hr/salary-costs/assignment/OwnerPersonalAllocationPanel')).OwnerPersonalAllocationPanel,
);

// Mileage
export const MileageConfigPanel = createLazyComponent(
  async () => (await import('@/hr/mileage-setup/MileageConfigPanel')).MileageConfigPanel,
);

/** Panels that open inside the employee panel. */
export const EMPLOYEE_PANELS: Props.EmployeePanels = {
  OctoberControlPanel,
  PayrollPaymentPanel,
  EmployeeDocumentsPanel,
  EmployeeDeductionsLoansPanel,
  DirectTruckAssign,
  SalaryCostGroupPanel,
  SalaryCostGroupAssign,
  OwnerPersonalAllocationPanel,
};
