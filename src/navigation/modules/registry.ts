/** A part of the app that opens as a tab of its own. */
export interface ModuleEntry {
  readonly id: string;
  readonly title: string;
  /** The server's list; the generic list screen chooses what it offers by it. */
  readonly endpoint: string;
  /** The fields that a row of the generic list shows first and second: a name and a status when not given. */
  readonly primaryKey?: string;
  readonly secondaryKey?: string;
  /** Nothing can be created here. */
  readonly listOnly?: true;
}

function list(id: string, title: string, endpoint: string, primaryKey: string, secondaryKey: string): ModuleEntry {
  return { id, title, endpoint, primaryKey, secondaryKey };
}

/** Every module of the app, in the order in which lists without an order of their own show them. */
export const ALL_MODULES: readonly ModuleEntry[] = [
  { id: 'reports-center', title: 'Reports Center', endpoint: '/reports' },
  list('suppliers', 'Suppliers', '/suppliers', 'supplier_name', 'phone_number'),
  list('customers', 'Customers', '/customers', 'customer_name', 'phone_number'),
  list('creditors', 'Creditors', '/reports/creditors', 'full_name', 'phone_number'),
  list('debtors', 'Debtors', '/reports/debtors', 'full_name', 'phone_number'),
  list('truck-owners', 'Truck Owners', '/reports/truck-owners', 'full_name', 'phone_number'),
  list('reports-invoices', 'Ripoti: Invoices', '/reports/invoices', 'id', 'invoice_date'),
  list('reports-trips', 'Ripoti: Trips', '/reports/trips', 'id', 'trip_name'),
  list('reports-trucks', 'Ripoti: Trucks', '/reports/trucks', 'id', 'registration_number'),
  list('reports-expenses', 'Ripoti: Expenses', '/reports/expenses', 'id', 'expense_date'),
  list(
    'reports-expense-type-export',
    'Financial Export',
    '/reports/expenses?mode=expense_type_export',
    'registration_name',
    'expense_type',
  ),
  list(
    'reports-operating-expenses',
    'Direct / Indirect expense report',
    '/reports/operating-expenses',
    'truckNumber',
    'expenseType',
  ),
  list('reports-financial-exceptions', 'Financial reconciliation', '/reports/financial-exceptions', 'title', 'kind'),
  list('reports-truck-profit', 'Truck profit and loss', '/reports/truck-profit', 'plate', 'profit'),
  list('reports-trip-control', 'Trip control center', '/reports/trip-control', 'plate', 'current'),
  list('reports-diesel-duplicates', 'Diesel and spare parts review', '/reports/diesel-duplicates', 'plate', 'date'),
  list('reports-personal-expenses', 'Ripoti: Personal expenses', '/reports/personal-expenses', 'id', 'expense_date'),
  list('reports-orders', 'Ripoti: Orders', '/reports/orders', 'id', 'date'),
  list('reports-truck-indirect', 'Ripoti: Truck indirect', '/reports/truck-indirect-expenses', 'id', 'expense_date'),
  list('reports-route-expenses', 'Ripoti: Route expenses', '/reports/route-expenses', 'id', 'date'),
  list('reports-tracking', 'Ripoti: Tracking', '/reports/tracking', 'id', 'date'),
  list('reports-stocks', 'Ripoti: Stocks', '/reports/stocks', 'id', 'date'),
  list('trucks', 'Trucks', '/trucks', 'registration_number', 'registration_name'),
  list('truck-allocation-board', 'Truck allocation board', '/trucks/allocation-board', 'plate', 'statusLabel'),
  list('cargo-jobs', 'Cargo jobs / subcontracts', '/cargo-jobs', 'jobNumber', 'status'),
  list('trailers', 'Trailers', '/trailers', 'registration_number', 'trailer_model'),
  list('trips', 'Trips', '/trips', 'trip_number', 'status'),
  list('routes', 'Routes', '/tracking', 'route_name', 'trip_status'),
  list('invoices', 'Invoices', '/invoices', 'invoice_number', 'invoice_date'),
  list('staff-expenses', 'Supplier expense entries', '/staff-expenses', 'item_description', 'status'),
  list('requests-approvals', 'Requests & Approvals', '/requests-approvals/inbox', 'id', 'status'),
  list('my-invoices', 'My Invoices (owner)', '/invoices/owners/all', 'invoice_number', 'invoice_date'),
  list('banks', 'Bank Accounts', '/bank-accounts', 'bank_name', 'account_name'),
  list('selcom-disbursement', 'Selcom disbursement', '/payments/selcom/statement', 'reference', 'status'),
  list('bank-transfers', 'Balance Transfers', '/balance-transfer', 'id', 'date'),
  list('cash-transfers', 'Cash Transfers', '/cash-transfer', 'id', 'date'),
  list('cash-deposits', 'Cash Deposits', '/cash-deposit', 'id', 'date'),
  list('cash-withdraws', 'Cash Withdraws', '/cash-withdraw', 'id', 'date'),
  list('supplier-topups', 'Supplier Topups', '/supplier-topups', 'id', 'date'),
  list('supplier-balances', 'Supplier Balances', '/supplier-balances', 'supplier_name', 'available_amount'),
  list('payments', 'Expense Payments', '/expense-payments', 'id', 'date'),
  list('transactions', 'Transactions', '/transactions', 'id', 'date'),
  list('monthly-expenses', 'Monthly expenses', '/monthly-expenses', 'expense_name', 'expense_date'),
  list('payment-plans', 'Payment Plans', '/order-payment-plans', 'order_number', 'next_payment_date'),
  list('expenses', 'Expenses', '/expenses', 'expense_name', 'expense_date'),
  list('expense-search-by-truck', 'Search expenses by truck', '/expenses', 'expense_name', 'expense_date'),
  list('expense-types', 'Expense Types', '/expense-types', 'type_name', 'type_description'),
  list('personal-revenues', 'Personal Revenue', '/personal-revenues', 'description', 'revenue_date'),
  list('personal-expenses', 'Personal Expenses', '/personal-expenses', 'expense_name', 'owner_name'),
  list('users', 'Users', '/users', 'name', 'role_name'),
  list('roles', 'Roles', '/roles', 'role_name', 'id'),
  list('employees', 'Employees', '/employees', 'name', 'phone_number'),
  list('guarantors', 'Guarantors', '/guarantors', 'name', 'phone_number'),
  list('brands', 'Brands', '/brands', 'brand_name', 'brand_type'),
  list('designations', 'Designations', '/designations', 'designation_name', 'designation_description'),
  list('registration-names', 'Registration Names', '/registration-names', 'name', 'company'),
  list('sales-by-registration', 'Sales by registration', '/reports/sales-by-registration', 'row_title', 'row_subtitle'),
  list('pl-by-registration', 'P/L by registration', '/reports/pl-by-registration', 'row_title', 'row_subtitle'),
  list('payment-types', 'Payment Types', '/payment-types', 'payment_name', 'description'),
  list('document-types', 'Document Types', '/document-types', 'name', 'status'),
  { ...list('positions', 'Truck Positions', '/positions', 'name', 'status'), listOnly: true },
  list('gps-ops', 'Navirec operations', '/gps/operations', 'plate', 'bucket'),
  list('document-review', 'Document Review', '/document-reviews', 'original_filename', 'status'),
  list('planner', 'Tasks & Reminders', '/planner/tasks', 'title', 'due_date'),
  list('hr', 'HR & Payroll', '/hr/me', 'full_name', 'job_title'),
  list('fleet-maintenance', 'Maintenance, service & tyres', '/fleet/mine', 'status', 'description'),
  list('document-inbox', 'Document Inbox', '/planner/inbox', 'filename', 'status'),
  list('registration-name-360', 'Registration Name 360°', '/registration-names', 'name', 'company'),
  list('permit-providers', 'Permit Providers', '/permit-providers', 'name', 'status'),
  list('permit-provider-brands', 'Permit Provider Brands', '/permit-provider-brands', 'name', 'status'),
  list('tracking-summaries', 'Tracking Summaries', '/tracking-summaries', 'slug', 'stage'),
  list('stock-items', 'Stock Items (catalog)', '/stock-items', 'item_name', 'status'),
  list('stocks', 'Stocks (inventory)', '/stocks', 'item_name', 'in_stock'),
  list('stock-orders', 'Stock Orders', '/stock-orders', 'order_number', 'order_date'),
  list('long-due-orders', 'Long due orders', '/stock-orders', 'order_number', 'order_date'),
  list('order-payments', 'Order Payments', '/order-payments', 'id', 'payment_date'),
  list('route-documents', 'Route Documents', '/routes/documents', 'name', 'status'),
  list('truck-documents', 'Truck Documents', '/trucks/documents', 'name', 'status'),
  list('trailer-documents', 'Trailer Documents', '/trailers/documents', 'name', 'status'),
  list('routes-open', 'Open Routes', '/routes/active/tracking', 'route_name', 'trip_status'),
  { id: 'routes-needing-invoice', title: 'Going/return bila invoice', endpoint: '/routes/without-invoice' },
  list('routes-closed', 'All Routes', '/routes', 'route_name', 'trip_status'),
  list('monthly-payments', 'Monthly Expense Payments', '/monthly-expense-payments', 'id', 'date'),
  list('owner-assets', 'Owner Asset Values', '/dashboard/owners/asset-values', 'totalTrucks', 'totalTrucksValue'),
  list('stats', 'System Stats', '/stats', 'total_expenses', 'total_profit'),
  list('metadata-trucks', 'Truck Metadata (picker)', '/metadata/trucks', 'registration_number', 'truck_model'),
];

const MODULES_BY_ID: ReadonlyMap<string, ModuleEntry> = new Map(ALL_MODULES.map((entry) => [entry.id, entry]));

export function findModule(id: string): ModuleEntry | undefined {
  return MODULES_BY_ID.get(id);
}
