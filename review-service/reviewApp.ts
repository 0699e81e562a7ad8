import { Hono } from 'hono';
import { cors } from 'hono/cors';
import { createMiddleware } from 'hono/factory';

import { answerInStyle } from './answerStyles';
import { answerFailure, type CallEnvironment, pathOf, refuseUnknownRoute } from './call';
import { activityLogEndpoints } from './endpoints/activityLogs';
import { allocationBoardEndpoints } from './endpoints/allocationBoard';
import { approvalEndpoints } from './endpoints/approvals';
import { assistantEndpoints } from './endpoints/assistant';
import { balanceTransferEndpoints } from './endpoints/balanceTransfers';
import { boardReportEndpoints } from './endpoints/boardReports';
import { breakdownEndpoints } from './endpoints/breakdowns';
import { cargoJobEndpoints } from './endpoints/cargoJobs';
import { cashMovementEndpoints } from './endpoints/cashMovements';
import { commandCenterEndpoints } from './endpoints/commandCenter';
import { customerEndpoints } from './endpoints/customers';
import { dailyWorkEndpoints } from './endpoints/dailyWork';
import { deliveryProofEndpoints } from './endpoints/deliveryProofs';
import { dieselRequestEndpoints } from './endpoints/dieselRequests';
import { documentReviewEndpoints } from './endpoints/documentReviews';
import { driverTripEndpoints } from './endpoints/driverTrips';
import { driverWaitingEndpoints } from './endpoints/driverWaiting';
import { expenseChangeEndpoints } from './endpoints/expenseChanges';
import { expensePaymentEndpoints } from './endpoints/expensePayments';
import { expensePlanEndpoints } from './endpoints/expensePlans';
import { expenseEndpoints } from './endpoints/expenses';
import { fleetEndpoints } from './endpoints/fleet';
import { homeScreenEndpoints } from './endpoints/homeScreen';
import { hrBillEndpoints } from './endpoints/hrBills';
import { hrCostGroupEndpoints } from './endpoints/hrCostGroups';
import { hrEmployeeEndpoints } from './endpoints/hrEmployees';
import { hrFileEndpoints } from './endpoints/hrFiles';
import { hrImportEndpoints } from './endpoints/hrImports';
import { hrLoanEndpoints } from './endpoints/hrLoans';
import { hrMileageEndpoints } from './endpoints/hrMileage';
import { hrMonthControlEndpoints } from './endpoints/hrMonthControl';
import { hrOnboardingEndpoints } from './endpoints/hrOnboarding';
import { hrPaperEndpoints } from './endpoints/hrPapers';
import { hrPayrollEndpoints } from './endpoints/hrPayroll';
import { hrPlanEndpoints } from './endpoints/hrPlan';
import { hrSalaryCostEndpoints } from './endpoints/hrSalaryCosts';
import { hrSalaryPaymentEndpoints } from './endpoints/hrSalaryPayments';
import { hrSelfServiceEndpoints } from './endpoints/hrSelfService';
import { hrStaffEndpoints } from './endpoints/hrStaff';
import { hrWorkspaceEndpoints } from './endpoints/hrWorkspace';
import { integrationEndpoints } from './endpoints/integrations';
import { invoicePaymentEndpoints } from './endpoints/invoicePayments';
import { invoiceSubmissionEndpoints } from './endpoints/invoiceSubmissions';
import { invoiceEndpoints } from './endpoints/invoices';
import { invoiceWriteEndpoints } from './endpoints/invoiceWrites';
import { locationShareEndpoints } from './endpoints/locationShares';
import { maintenanceEndpoints } from './endpoints/maintenance';
import { masterDataEndpoints } from './endpoints/masterData';
import { menuEndpoints } from './endpoints/menus';
import { mileageSetupEndpoints } from './endpoints/mileageSetup';
import { monthlyExpenseEndpoints } from './endpoints/monthlyExpenses';
import { notificationEndpoints } from './endpoints/notifications';
import { orderEndpoints } from './endpoints/orders';
import { ownAccountEndpoints } from './endpoints/ownAccount';
import { ownerFinanceLineEndpoints } from './endpoints/ownerFinanceLines';
import { ownerPortalEndpoints } from './endpoints/ownerPortal';
import { ownerReportEndpoints } from './endpoints/ownerReports';
import { partnerEndpoints } from './endpoints/partners';
import { paymentQueueEndpoints } from './endpoints/paymentQueue';
import { payoutDestinationEndpoints } from './endpoints/payoutDestinations';
import { payoutRequestEndpoints } from './endpoints/payoutRequests';
import { personalFinanceEndpoints } from './endpoints/personalFinance';
import { plannerEndpoints } from './endpoints/planner';
import { recordSearchEndpoints } from './endpoints/recordSearch';
import { reportEndpoints } from './endpoints/reports';
import { salesStatementEndpoints } from './endpoints/salesStatements';
import { selcomAccountEndpoints } from './endpoints/selcomAccount';
import { serviceRequestEndpoints } from './endpoints/serviceRequests';
import { requireToken, sessionEndpoints } from './endpoints/session';
import { settlementEndpoints } from './endpoints/settlements';
import { staffExpenseEndpoints } from './endpoints/staffExpenses';
import { stockEndpoints } from './endpoints/stock';
import { supplierEndpoints } from './endpoints/suppliers';
import { trackingEndpoints } from './endpoints/tracking';
import { treasuryEndpoints } from './endpoints/treasury';
import { tripEndpoints } from './endpoints/trips';
import { tripWriteEndpoints } from './endpoints/tripWrites';
import { truckCostEndpoints } from './endpoints/truckCosts';
import { truckDocumentEndpoints } from './endpoints/truckDocuments';
import { truckWorkspaceEndpoints } from './endpoints/truckWorkspace';
import { truckWriteEndpoints } from './endpoints/truckWrites';
import { userScopeEndpoints } from './endpoints/userScopes';
import { userEndpoints } from './endpoints/users';
import { type Faults, injectFaults } from './faults';
import { bookWritesOnce } from './keyedWrites';
import { gatherOwnRequests } from './records/ownRequests';
import { checkRights } from './rights';
import { hideLaterAddresses } from './serverAges';
import type { Side } from './side';

const FAMILIES = [
  userEndpoints,
  ownAccountEndpoints,
  userScopeEndpoints,
  menuEndpoints,
  recordSearchEndpoints,
  commandCenterEndpoints,
  notificationEndpoints,
  integrationEndpoints,
  activityLogEndpoints,
  masterDataEndpoints,
  // Must be before the other lists and reports, because it answers some of their paths when they ask about a truck or a
  // registration name.
  truckCostEndpoints,
  fleetEndpoints,
  allocationBoardEndpoints,
  cargoJobEndpoints,
  boardReportEndpoints,
  truckDocumentEndpoints,
  truckWriteEndpoints,
  truckWorkspaceEndpoints,
  maintenanceEndpoints,
  breakdownEndpoints,
  serviceRequestEndpoints,
  locationShareEndpoints,
  trackingEndpoints,
  // Must be before the reads of trips, where any word in the path counts as a trip's id.
  driverTripEndpoints,
  driverWaitingEndpoints,
  tripWriteEndpoints,
  deliveryProofEndpoints,
  tripEndpoints,
  customerEndpoints,
  partnerEndpoints,
  supplierEndpoints,
  homeScreenEndpoints,
  dailyWorkEndpoints,
  selcomAccountEndpoints,
  payoutDestinationEndpoints,
  // Must be before the office's endpoints, because truck owners get other answers at the same paths.
  ownerPortalEndpoints,
  paymentQueueEndpoints,
  payoutRequestEndpoints,
  approvalEndpoints,
  staffExpenseEndpoints,
  dieselRequestEndpoints,
  settlementEndpoints,
  treasuryEndpoints,
  balanceTransferEndpoints,
  cashMovementEndpoints,
  expenseEndpoints,
  expenseChangeEndpoints,
  monthlyExpenseEndpoints,
  expensePaymentEndpoints,
  expensePlanEndpoints,
  orderEndpoints,
  stockEndpoints,
  invoiceEndpoints,
  invoiceWriteEndpoints,
  invoicePaymentEndpoints,
  invoiceSubmissionEndpoints,
  personalFinanceEndpoints,
  documentReviewEndpoints,
  ownerFinanceLineEndpoints,
  ownerReportEndpoints,
  plannerEndpoints,
  hrStaffEndpoints,
  hrCostGroupEndpoints,
  hrSalaryCostEndpoints,
  hrWorkspaceEndpoints,
  hrEmployeeEndpoints,
  hrPayrollEndpoints,
  hrSalaryPaymentEndpoints,
  hrMonthControlEndpoints,
  hrPlanEndpoints,
  hrSelfServiceEndpoints,
  hrMileageEndpoints,
  hrPaperEndpoints,
  hrLoanEndpoints,
  hrOnboardingEndpoints,
  hrBillEndpoints,
  hrImportEndpoints,
  mileageSetupEndpoints,
  hrFileEndpoints,
  // Must be before the reports, because it answers the invoice report for registration names and trucks.
  salesStatementEndpoints,
  reportEndpoints,
  assistantEndpoints,
];

export interface Sides {
  readonly live: Side;
  readonly review: Side;
}

/** Both services share one port. The host name of a request decides which of them answers. */
export function createReviewApp(sides: Sides, faults: Faults): Hono<CallEnvironment> {
  const app = new Hono<CallEnvironment>().basePath('/api');
  app.use(cors({ origin: '*', exposeHeaders: ['Retry-After', 'Content-Disposition'], maxAge: 600 }));
  app.use((call, next) => {
    const side = isReviewHost(new URL(call.req.url).hostname) ? sides.review : sides.live;
    gatherOwnRequests(side.records);
    call.set('side', side);
    return next();
  });
  app.use(injectFaults(faults));
  app.route('/', sessionEndpoints);
  app.use(requireToken, answerInStyle, noteRefusals, hideLaterAddresses, checkRights, bookWritesOnce);
  for (const family of FAMILIES) app.route('/', family);
  app.notFound(refuseUnknownRoute);
  app.onError(answerFailure);
  return app;
}

/** Collects refused requests for the tests. The app shouldn't send what its user isn't allowed to do. */
const noteRefusals = createMiddleware<CallEnvironment>(async (call, next) => {
  await next();
  const { side, account } = call.var;
  const { method } = call.req;
  const { status } = call.res;
  if (![403, 422].includes(status)) return;
  const answer: unknown = await call.res.clone().json();
  side.refused.push({ role: account.role_names.join(', '), method, path: pathOf(call), status, answer });
});

/**
 * The App Review service uses 127.0.0.1, or the computer's .local name when a phone asks. All other hosts are the live
 * service.
 */
function isReviewHost(host: string): boolean {
  return host === '127.0.0.1' || host.endsWith('.local');
}
