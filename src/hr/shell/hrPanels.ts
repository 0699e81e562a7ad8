import { lazyPart } from '@/ui/lazy/lazyPart';

import type * as Props from './hrPanelProps';

/** The HR panels from other folders. Each one is loaded when it is first shown. */

// Payroll
export const PayrollSummaryPanel = lazyPart(
  async () => (await import('@/hr/payroll/summary/PayrollSummaryPanel')).PayrollSummaryPanel,
);
export const OctoberControlPanel = lazyPart(
  async () => (await import('@/hr/payroll/month-control/OctoberControlPanel')).OctoberControlPanel,
);

// Salary payments
export const SalaryRecordingForm = lazyPart(
  async () => (await import('@/hr/salary-payments/SalaryRecordingForm')).SalaryRecordingForm,
);
export const PayrollPaymentPanel = lazyPart(
  async () => (await import('@/hr/salary-payments/PayrollPaymentPanel')).PayrollPaymentPanel,
);
export const FundingAccountPicker = lazyPart(
  async () => (await import('@/hr/funding/FundingAccountPicker')).FundingAccountPicker,
);
export const HrPaymentDesk = lazyPart(async () => (await import('@/hr/bills/HrPaymentDesk')).HrPaymentDesk);

// Employees
export const EmployeeProfilePanel = lazyPart(
  async () => (await import('@/hr/employees/EmployeeProfilePanel')).EmployeeProfilePanel,
);
export const OnboardingExcelPanel = lazyPart(
  async () => (await import('@/hr/onboarding/WorkbookPanels')).OnboardingExcelPanel,
);
export const AllocationSheetPanel = lazyPart(
  async () => (await import('@/hr/onboarding/WorkbookPanels')).AllocationSheetPanel,
);
export const SalaryExcelImportPanel = lazyPart(
  async () => (await import('@/hr/salary-import/SalaryExcelImportPanel')).SalaryExcelImportPanel,
);

// Loans and documents
export const LoansTab = lazyPart(async () => (await import('@/hr/loans/LoansTab')).LoansTab);
export const HrDocumentsTab = lazyPart(async () => (await import('@/hr/documents/HrDocumentsTab')).HrDocumentsTab);
export const EmployeeDocumentsPanel = lazyPart(
  async () => (await import('@/hr/documents/EmployeeDocumentsPanel')).EmployeeDocumentsPanel,
);
export const EmployeeDeductionsLoansPanel = lazyPart(
  async () => (await import('@/hr/loans/EmployeeDeductionsLoansPanel')).EmployeeDeductionsLoansPanel,
);

// Salary costs
export const MonthlyCostBatchPanel = lazyPart(
  async () => (await import('@/hr/salary-costs/month/MonthlyCostBatchPanel')).MonthlyCostBatchPanel,
);
export const MonthEndCostPreviewPanel = lazyPart(
  async () => (await import('@/hr/salary-costs/month/MonthEndCostPreviewPanel')).MonthEndCostPreviewPanel,
);
export const HrMonthEndReconPanel = lazyPart(
  async () => (await import('@/hr/salary-costs/month/HrMonthEndReconPanel')).HrMonthEndReconPanel,
);
export const PostedSalaryTruckCostPanel = lazyPart(
  async () => (await import('@/hr/salary-costs/month/PostedSalaryTruckCostPanel')).PostedSalaryTruckCostPanel,
);
export const SalaryCostGroupPanel = lazyPart(
  async () => (await import('@/hr/salary-costs/groups/SalaryCostGroupPanel')).SalaryCostGroupPanel,
);
export const SalaryCostAllocationPanel = lazyPart(
  async () => (await import('@/hr/salary-costs/employee-month/SalaryCostAllocationPanel')).SalaryCostAllocationPanel,
);
export const DirectTruckAssign = lazyPart(
  async () => (await import('@/hr/salary-costs/assignment/DirectTruckAssign')).DirectTruckAssign,
);
export const SalaryCostGroupAssign = lazyPart(
  async () => (await import('@/hr/salary-costs/assignment/SalaryCostGroupAssign')).SalaryCostGroupAssign,
);
export const OwnerPersonalAllocationPanel = lazyPart(
  async () => (await import('@/hr/salary-costs/assignment/OwnerPersonalAllocationPanel')).OwnerPersonalAllocationPanel,
);

// Mileage
export const MileageConfigPanel = lazyPart(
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
