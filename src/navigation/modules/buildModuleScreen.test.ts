/*
 * Checks which screen a module's tab gets, with which props, and what the approvals start with.
 * The screen tests go through a helper that builds a real tab and looks the module up in the
 * registry, so they cover the registry's entries as well. The approvals tests call their function
 * directly.
 */
import type { ModuleId } from '@/core/navigation/moduleIds';
import type { ModuleOpenOptions } from '@/navigation/workspace/moduleTab';
import { normalizeOpenOptions, tabFromAction } from '@/navigation/workspace/tabModel';

import { buildInitialApprovalsFilters } from './buildInitialApprovalsFilters';
import { buildModuleScreen } from './buildModuleScreen';
import { findModule } from './registry';

/**
 * Builds the screen as the workspace would, for one role and with a fixed token. The result also
 * holds `opened`, the list of calls that the screen made to open a module or a truck.
 */
function screenOf(moduleId: ModuleId, options: ModuleOpenOptions = {}, role = 'Clerk') {
  // Filled by the callbacks below with all the arguments of a call, one array for each call. Both
  // callbacks share it, so its order is the order of the calls.
  const opened: unknown[][] = [];
  const screen = buildModuleScreen({
    tab: tabFromAction('a', { moduleId, ...normalizeOpenOptions(options) }),
    module: findModule(moduleId),
    isActive: true,
    showAllModules: false,
    token: 'token',
    roles: [role],
    hrNotice: null,
    onClearFocus() {},
    onOpenModule: (...opening) => opened.push(opening),
    onOpenTruck: (...opening) => opened.push(opening),
  });
  return { ...screen, opened };
}

// Every row gets the same options, so a row also shows which of them a module ignores: customers
// keep the invoice filter 'all' although 'unpaid' is passed. Only the props named in a row are
// compared.
it.each<[ModuleId, string, string, object]>([
  ['truck-owners', 'Truck Owner', 'OwnerOwnStatementScreen', {}],
  ['truck-owners', 'Clerk', 'ReportsCenterScreen', { initialReportId: 'rpt-truck-owners' }],
  ['document-inbox', 'Clerk', 'PlannerScreen', { initialSection: 'inbox', highlightQuery: '' }],
  ['reports-trip-control', 'Clerk', 'ReadOnlyExceptionBoard', { path: '/reports/trip-control' }],
  ['invoices', 'Clerk', 'ResourceListScreen', { initialInvoiceStatusFilter: 'unpaid', initialOpenAction: '' }],
  ['customers', 'Clerk', 'ResourceListScreen', { endpoint: '/customers', initialInvoiceStatusFilter: 'all' }],
  [
    'truck-documents',
    'Clerk',
    'ResourceListScreen',
    { initialTruckDocumentFilter: 'expired', initialOpenAction: 'tiramis-check' },
  ],
])('shows %s to a %s in the %s', (moduleId, role, name, props) => {
  const options = {
    query: 'T1',
    invoiceFilter: 'unpaid',
    truckDocumentFilter: 'expired',
    openAction: 'tiramis-check',
  };
  expect(screenOf(moduleId, options, role)).toMatchObject({ name, props });
});

it('opens the details of a truck that can be told by an id', () => {
  const { name, props, opened } = screenOf('trucks', {}, 'Admin');
  // Narrows the union of screens, so that the compiler knows the props of the list below.
  if (name !== 'ResourceListScreen') throw new Error(name);
  // A plate alone is no id, so this call must leave no trace in `opened`.
  props.onTruckOpenFullDetail?.({ plate: 'T1' });
  props.onTruckOpenFullDetail?.({ uuid: ' 7 ' });
  // The id has lost its blanks, while the truck itself is passed on as it came.
  expect(opened).toEqual([['7', { uuid: ' 7 ' }]]);
  // Clerks have no "Trucks" tab, where the details would open.
  expect(screenOf('trucks', {}, 'Clerk').props).toHaveProperty('onTruckOpenFullDetail', undefined);
});

// Columns are the query, the workflow, and the expected category and task. The last row shows the
// query standing in for an empty workflow.
it.each([
  ['diesel_fuel', '', 'diesel_fuel', 'request_payment'],
  ['mileage', 'pay:requests', 'mileage', 'pay:requests'],
  ['mileage', 'request', '', 'request'],
  ['mileage', 'review', 'mileage', 'review'],
  ['mileage', '', 'mileage', 'mileage'],
])('starts the approvals opened for %j and %j with %j and %j', (query, workflow, initialCategory, initialWork) => {
  expect(buildInitialApprovalsFilters({ initialQuery: query, expenseWorkflow: workflow })).toEqual({
    initialCategory,
    initialWork,
  });
});
