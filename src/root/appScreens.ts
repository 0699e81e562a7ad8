import type { AppScreens } from '@/navigation/screens/appScreens';
import { lazyCode } from '@/ui/lazy/lazyCode';

import { createLazyProfileTab } from './createLazyProfileTab';
import { createLazyRecordList } from './createLazyRecordList';

/**
 * Every screen that tabs and modules open, each loaded on first use. The screens of one area share a file in the web
 * build, so import them only here and in `firstScreen.ts`.
 */
export const appScreens: AppScreens = {
  TruckOwnerCommandScreen: lazyCode(
    async () => (await import('@/owners/portal/TruckOwnerCommandScreen')).TruckOwnerCommandScreen,
  ),
  TruckOwnerTrucksScreen: lazyCode(
    async () => (await import('@/owners/portal/TruckOwnerTrucksScreen')).TruckOwnerTrucksScreen,
  ),
  DashboardScreen: lazyCode(async () => (await import('@/dashboard/DashboardScreen')).DashboardScreen),
  DriverDashboardScreen: lazyCode(
    async () => (await import('@/driver/home/DriverDashboardScreen')).DriverDashboardScreen,
  ),
  DriverMileageScreen: lazyCode(async () => (await import('@/driver/more/DriverMileageScreen')).DriverMileageScreen),
  DriverSafariScreen: lazyCode(async () => (await import('@/driver/trips/DriverSafariScreen')).DriverSafariScreen),
  DriverMoreStackNavigator: createLazyProfileTab(
    async () => (await import('@/driver/more/DriverMoreStackNavigator')).DriverMoreStackNavigator,
  ),
  TruckSalaryCosts: lazyCode(async () => (await import('@/hr/salary-costs/month/TruckSalaryCosts')).TruckSalaryCosts),
  DriverHrHome: lazyCode(async () => (await import('@/hr/self-service/DriverHrHome')).DriverHrHome),
  ProfileStackNavigator: createLazyProfileTab(
    async () => (await import('@/profile/ProfileStackNavigator')).ProfileStackNavigator,
  ),
  ResourceListScreen: ({ endpoint }, userKey) => createLazyRecordList(endpoint, userKey),
  AssistantScreen: lazyCode(async () => (await import('@/assistant/screen/AssistantScreen')).AssistantScreen),
  TripsScreen: lazyCode(async () => (await import('@/fleet/trips/screen/TripsScreen')).TripsScreen),
  TrucksStackNavigator: lazyCode(
    async () => (await import('@/fleet/trucks/TrucksStackNavigator')).TrucksStackNavigator,
  ),
  PlannerScreen: lazyCode(async () => (await import('@/fleet/planner/PlannerScreen')).PlannerScreen),
  TrackingScreen: lazyCode(async () => (await import('@/fleet/tracking/screen/TrackingScreen')).TrackingScreen),
  RoutesNeedingInvoiceScreen: lazyCode(
    async () =>
      (await import('@/finance/routes-needing-invoice/RoutesNeedingInvoiceScreen')).RoutesNeedingInvoiceScreen,
  ),
  FleetMaintenanceScreen: lazyCode(
    async () => (await import('@/fleet/maintenance/FleetMaintenanceScreen')).FleetMaintenanceScreen,
  ),
  TruckDocumentsModule: lazyCode(
    async () => (await import('@/fleet/truck-documents/TruckDocumentsModule')).TruckDocumentsModule,
  ),
  GpsOpsScreen: lazyCode(async () => (await import('@/fleet/boards/gps/GpsOpsScreen')).GpsOpsScreen),
  TruckAllocationBoardScreen: lazyCode(
    async () => (await import('@/fleet/boards/allocation/TruckAllocationBoardScreen')).TruckAllocationBoardScreen,
  ),
  CargoJobsScreen: lazyCode(async () => (await import('@/finance/cargo-jobs/CargoJobsScreen')).CargoJobsScreen),
  RegistrationName360Screen: lazyCode(
    async () => (await import('@/fleet/boards/registration-name/RegistrationName360Screen')).RegistrationName360Screen,
  ),
  OperatingExpenseReportPanel: lazyCode(
    async () => (await import('@/finance/operating-expenses/OperatingExpenseReportPanel')).OperatingExpenseReportPanel,
  ),
  ReadOnlyExceptionBoard: lazyCode(
    async () => (await import('@/fleet/boards/exceptions/ReadOnlyExceptionBoard')).ReadOnlyExceptionBoard,
  ),
  ExpenseSearchScreen: lazyCode(
    async () => (await import('@/fleet/trucks/expense-search/ExpenseSearchScreen')).ExpenseSearchScreen,
  ),
  LongDueOrdersScreen: lazyCode(
    async () => (await import('@/finance/long-due-orders/LongDueOrdersScreen')).LongDueOrdersScreen,
  ),
  OwnerInvoicesScreen: lazyCode(
    async () => (await import('@/finance/invoices/OwnerInvoicesScreen')).OwnerInvoicesScreen,
  ),
  OwnerOwnStatementScreen: lazyCode(
    async () => (await import('@/owners/own-statement/OwnerOwnStatementScreen')).OwnerOwnStatementScreen,
  ),
  ReportsCenterScreen: lazyCode(
    async () => (await import('@/finance/report-center/ReportsCenterScreen')).ReportsCenterScreen,
  ),
  FinancialExportScreen: lazyCode(
    async () => (await import('@/finance/financial-export/FinancialExportScreen')).FinancialExportScreen,
  ),
  RequestsApprovalsPanel: lazyCode(
    async () => (await import('@/finance/approvals/RequestsApprovalsPanel')).RequestsApprovalsPanel,
  ),
  StaffExpensePanel: lazyCode(
    async () => (await import('@/finance/staff-expenses/StaffExpensePanel')).StaffExpensePanel,
  ),
  PaymentPlansScreen: lazyCode(
    async () => (await import('@/finance/payments/workspace/PaymentPlansScreen')).PaymentPlansScreen,
  ),
  DailyMoneyWorkBar: lazyCode(
    async () => (await import('@/finance/payments/daily-work/DailyMoneyWorkBar')).DailyMoneyWorkBar,
  ),
  SelcomDisbursementScreen: lazyCode(
    async () => (await import('@/finance/payments/selcom/SelcomDisbursementScreen')).SelcomDisbursementScreen,
  ),
  SelcomFundingSummary: lazyCode(
    async () => (await import('@/finance/payments/selcom-balance/SelcomFundingSummary')).SelcomFundingSummary,
  ),
  HrScreen: lazyCode(async () => (await import('@/hr/shell/HrScreen')).HrScreen),
  RoleWorkQueue: lazyCode(async () => (await import('@/dashboard/home/RoleWorkQueue')).RoleWorkQueue),
  GlobalRecordSearch: lazyCode(
    async () => (await import('@/dashboard/command-center/GlobalRecordSearch')).GlobalRecordSearch,
  ),
  DocumentReviewScreen: lazyCode(async () => (await import('@/intake/DocumentReviewScreen')).DocumentReviewScreen),
};
