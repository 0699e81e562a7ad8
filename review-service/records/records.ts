/*
 * Builds the complete set of sample records from one seed and gathers it in a single object. The
 * order of the steps follows the dependencies: accounts, then people, trucks and routes, then
 * invoices, expenses and payments, and from those the bank lines. Later steps receive the very
 * arrays that are stored, so ids and names agree across lists, and a change made to a truck by one
 * step is seen by the next. Collections that only later writes fill start empty.
 */
import type { RouteRecordings } from '../reports/trackedRoutes';
import type { Trip } from '../reports/trips';
import { type Account, accountWithRole, seedAccounts } from './accounts';
import { type ActivityLog, seedActivityLogs } from './activityLogs';
import { type BalanceTransfer, seedBalanceTransfers } from './balanceTransfers';
import { type BankAccount, seedBankAccounts, seedSalaryAccount } from './bankAccounts';
import { type BankLine, seedBankLines } from './bankLines';
import { type Boards, seedBoards } from './boards';
import { type ContactNumbers, seedContactNumbers } from './contactNumbers';
import { type Customer, seedCustomers } from './customers';
import type { DeliveryProof } from './deliveryProofs';
import { type DieselRequest, seedDieselRequests } from './dieselRequests';
import type { DocumentReview } from './documentReviews';
import type { ExpenseMove } from './expenseMoves';
import { type ExpensePayment, seedExpensePayments } from './expensePayments';
import type { ExpensePlan } from './expensePlans';
import {
  countedExpenses,
  type Expense,
  type ExpenseType,
  seedExpenses,
  seedExpenseTypes,
  seedRequestedExpenses,
} from './expenses';
import { type HrBook, seedHrBook } from './hrBook';
import { type Integrations, seedIntegrations } from './integrations';
import { type InvoicePayment, seedInvoicePayments } from './invoicePayments';
import type { InvoiceSubmission } from './invoiceSubmissions';
import { type Invoice, seedInvoices } from './invoices';
import { type Maintenance, seedMaintenance } from './maintenance';
import { type MonthlyExpense, seedMonthlyExpenses } from './monthlyExpenses';
import { type Notification, type NotificationRoute, seedNotificationRoutes, seedNotifications } from './notifications';
import { type OrderPayment, seedOrderPayments } from './orderPayments';
import type { OrderPlan } from './orderPlans';
import { type OwnerRequest, seedOwnerRequests } from './ownerRequests';
import { type PaymentRequest, seedPaymentRequests } from './paymentRequests';
import { type PayoutDestination, seedPayoutDestinations } from './payoutDestinations';
import { type Person, seedDrivers, seedOwners } from './people';
import {
  type PersonalExpense,
  type PersonalRevenue,
  seedPersonalExpenses,
  seedPersonalRevenues,
} from './personalFinance';
import { type PickLists, seedPickLists } from './pickLists';
import { type Planner, seedPlanner } from './planner';
import { type RegistrationPeriod, seedRegistrationPeriods } from './registrationPeriods';
import { type Route, seedRoutes } from './routes';
import type { Seed } from './seed';
import { type SelcomAccount, seedSelcomAccount } from './selcomAccount';
import { type SpeedMonitor, seedSpeedMonitor } from './speedMonitor';
import { type Employee, type Guarantor, seedEmployees, seedGuarantors } from './staff';
import { type StaffExpenses, seedStaffExpenses } from './staffExpenses';
import { type Stock, type StockItem, type StockOrder, seedStockItems, seedStockOrders, seedStocks } from './stock';
import { type SupplierMovement, seedSupplierFunds } from './supplierMovements';
import { type BalanceEntry, type Supplier, seedSuppliers } from './suppliers';
import { seedTrailers, type Trailer } from './trailers';
import { seedTrucks, type Truck } from './trucks';
import { seedUserScopes, type UserScopes } from './userScopes';
import { seedTrailerDocuments, seedTruckDocuments, type VehicleDocument } from './vehicleDocuments';
import type { WaitRequest } from './waitRequests';

/**
 * All records of one service. Lists with dates are sorted newest first, unless noted. Writes only change them in
 * memory.
 */
export interface Records {
  /**
   * Includes the test users that other seeders look up by role with accountWithRole.
   */
  readonly accounts: Account[];
  readonly contactNumbers: ContactNumbers;
  /**
   * The first owner shares an id with a user in accounts. The others are invented and their ids
   * are derived from the seed, not from an account.
   */
  readonly owners: Person[];
  readonly drivers: Person[];
  readonly pickLists: PickLists;
  readonly employees: Employee[];
  readonly guarantors: Guarantor[];
  /**
   * Not independent of the routes: seeding those also sets each truck's open trip count and
   * number.
   */
  readonly trucks: Truck[];
  readonly registrationPeriods: RegistrationPeriod[];
  readonly trailers: Trailer[];
  readonly truckDocuments: VehicleDocument[];
  readonly trailerDocuments: VehicleDocument[];
  /** Documents that a truck doesn't need, so they aren't reported as missing. */
  readonly ignoredPapers: { readonly truck_id: string; readonly document_type_id: string }[];
  /**
   * Starts empty, as do the ignored papers and the paper history.
   */
  readonly documentReviews: DocumentReview[];
  /** The changes to each truck document, by document id and newest first. */
  readonly paperHistory: Map<string, readonly object[]>;
  readonly customers: Customer[];
  readonly suppliers: Supplier[];
  /** Money that was added to suppliers' funds by hand, newest first. */
  readonly balanceEntries: BalanceEntry[];
  /**
   * Comes from seedSupplierFunds together with the balance entries, which is why neither is named
   * in the object that seedRecords returns.
   */
  readonly supplierMovements: SupplierMovement[];
  /**
   * The salary account is added at the end, after the payments, expenses and bank lines have been
   * generated from the list without it. None of those seeders can therefore pick it.
   */
  readonly bankAccounts: BankAccount[];
  /** Oldest first. */
  readonly bankLines: BankLine[];
  /**
   * Newest start date first. A return leg comes before the outward leg of the same trip.
   */
  readonly routes: Route[];
  /** Trips that the office has created. */
  readonly newTrips: Trip[];
  /** Changes that the office has made to trips, by trip id. Everything else about a trip comes from its routes. */
  readonly tripChanges: Map<string, Partial<Trip>>;
  /** Ids of drivers who already got their planned trip. */
  readonly plannedDrivers: Set<string>;
  /** Drivers' requests for waiting allowances. */
  readonly waitRequests: WaitRequest[];
  /** Keyed by route id. */
  readonly routeRecordings: Map<string, RouteRecordings>;
  /** The e-mail addresses for each customer's daily tracking report, by customer id. */
  readonly reportEmails: Map<string, readonly string[]>;
  /**
   * Starts empty.
   */
  readonly deliveryProofs: DeliveryProof[];
  readonly invoices: Invoice[];
  readonly invoicePayments: InvoicePayment[];
  /** Keyed by invoice id. */
  readonly invoiceSubmissions: Map<string, InvoiceSubmission>;
  readonly expenseTypes: ExpenseType[];
  /**
   * Holds the expenses of routes as well as those that arose from payment requests. The monthly
   * expenses are kept in their own list.
   */
  readonly expenses: Expense[];
  readonly expensePayments: ExpensePayment[];
  readonly expenseMoves: ExpenseMove[];
  /**
   * Joined with the counted expenses for the bank lines and the supplier funds, but not copied
   * into expenses.
   */
  readonly monthlyExpenses: MonthlyExpense[];
  readonly stockItems: StockItem[];
  readonly stocks: Stock[];
  /**
   * Derived from the order payments, the suppliers and the stocks, so the payments exist before
   * their orders do.
   */
  readonly stockOrders: StockOrder[];
  readonly orderPayments: OrderPayment[];
  /**
   * Starts empty, like the expense plans.
   */
  readonly orderPlans: OrderPlan[];
  readonly expensePlans: ExpensePlan[];
  readonly balanceTransfers: BalanceTransfer[];
  /**
   * Seeded before the expenses, because some of those are made from these requests.
   */
  readonly paymentRequests: PaymentRequest[];
  /**
   * Built from the expenses of routes only, without those that came from payment requests.
   */
  readonly staffExpenses: StaffExpenses;
  readonly dieselRequests: DieselRequest[];
  /** Truck owners' requests for money from their accounts with the company. */
  readonly ownerRequests: OwnerRequest[];
  readonly payoutDestinations: PayoutDestination[];
  readonly selcom: SelcomAccount;
  /**
   * Besides invented spending, contains one expense for each owner request with a paid amount
   * above zero, linked by the request's id.
   */
  readonly personalExpenses: PersonalExpense[];
  readonly personalRevenues: PersonalRevenue[];
  readonly activityLogs: ActivityLog[];
  /**
   * Built from the HR book, the maintenance records and the routes, so those must be complete
   * first.
   */
  readonly notifications: Notification[];
  /**
   * Built from the user accounts; unrelated to the routes that trucks drive.
   */
  readonly notificationRoutes: NotificationRoute[];
  readonly userScopes: UserScopes;
  readonly integrations: Integrations;
  readonly planner: Planner;
  readonly hr: HrBook;
  readonly maintenance: Maintenance;
  readonly boards: Boards;
  readonly speedMonitor: SpeedMonitor;
  /** Keyed by user id. */
  readonly menus: Map<
    string,
    { readonly pinnedModuleIds: readonly string[]; readonly recentModuleIds: readonly string[] }
  >;
}

/**
 * Anything that a later step needs is held in a constant, so that the step and the result share
 * the same objects. What nobody else reads is created inside the returned object. When adding a
 * list that others depend on, give it a constant above its first reader.
 */
export function seedRecords(seed: Seed): Records {
  // Must come first, since people, customers, suppliers and employees are all built from it.
  const accounts = seedAccounts(seed);
  const owners = seedOwners(seed, accounts);
  const drivers = seedDrivers(seed, accounts);
  const pickLists = seedPickLists(seed, accounts);
  // Needs both lists of people, because a truck carries its owner and its driver.
  const trucks = seedTrucks(seed, owners, drivers);
  const trailers = seedTrailers(seed, trucks);
  const customers = seedCustomers(seed, accounts);
  const suppliers = seedSuppliers(seed, accounts);
  const bankAccounts = seedBankAccounts(seed);
  // Also writes to the trucks. Steps below this line see which trucks have an open trip; the
  // trailers above were seeded before that was known.
  const routes = seedRoutes(seed, trucks, customers);
  // Passed to both expense seeders, so that they work with the same user.
  const clerk = accountWithRole(accounts, 'Clerk');
  const invoices = seedInvoices(seed, routes);
  const payments = seedInvoicePayments(seed, invoices, bankAccounts);
  // Kept apart from the merged list below because seedStaffExpenses takes only these.
  const ofRoutes = seedExpenses(seed, { routes, suppliers, bankAccounts, clerk });
  const paymentRequests = seedPaymentRequests(seed, { accounts, owners, suppliers });
  // Spreading into a new array leaves ofRoutes in its own order. The sort is stable, so on the
  // same day the expenses of routes stay ahead of the requested ones.
  const expenses = [...ofRoutes, ...seedRequestedExpenses(paymentRequests, routes, clerk)].sort((a, b) =>
    b.expense_date.localeCompare(a.expense_date),
  );
  // Read by both the bank lines and the stock orders.
  const orderPayments = seedOrderPayments(seed, suppliers, bankAccounts);
  // Takes its designations from the pick lists, so those have to exist by now.
  const employees = seedEmployees(accounts, drivers, pickLists.designations);
  const stockItems = seedStockItems(seed);
  const stocks = seedStocks(seed, stockItems);
  const ownerRequests = seedOwnerRequests(seed, owners);
  const monthlyExpenses = seedMonthlyExpenses(seed, trucks, suppliers);
  const balanceTransfers = seedBalanceTransfers(seed, suppliers);
  // The bank lines and the supplier funds both work from this one list. Giving them different
  // lists could make an account and a fund disagree about the same cost.
  const costs = [...countedExpenses({ expenses }), ...monthlyExpenses];
  // Here accounts means the bank accounts, not the users, and payments means those received for
  // invoices.
  const business = { accounts: bankAccounts, payments, expenses, costs, orderPayments, suppliers };
  // Comes after everything it is given in business, and before seedSupplierFunds, which reads the
  // finished lines.
  const bankLines = seedBankLines(seed, business);
  // Spread together with the maintenance records and the routes for the notifications. If two of
  // them ever had a key in common, the later one would win there.
  const hr = seedHrBook(seed, { accounts, employees, trucks, routes, suppliers, owners });
  const maintenance = seedMaintenance(seed, trucks, routes, accounts);
  return {
    accounts,
    contactNumbers: seedContactNumbers(seed, accounts),
    owners,
    drivers,
    pickLists,
    employees,
    guarantors: seedGuarantors(seed, drivers),
    trucks,
    registrationPeriods: seedRegistrationPeriods(seed, trucks),
    trailers,
    truckDocuments: seedTruckDocuments(seed, pickLists, trucks),
    trailerDocuments: seedTrailerDocuments(seed, pickLists, trailers),
    ignoredPapers: [],
    documentReviews: [],
    paperHistory: new Map(),
    customers,
    suppliers,
    ...seedSupplierFunds(seed, { suppliers, costs, bankLines, balanceTransfers }),
    bankAccounts: [...bankAccounts, seedSalaryAccount(seed)],
    bankLines,
    routes,
    newTrips: [],
    tripChanges: new Map(),
    plannedDrivers: new Set(),
    waitRequests: [],
    routeRecordings: new Map(),
    reportEmails: new Map(),
    deliveryProofs: [],
    invoices,
    invoicePayments: payments,
    invoiceSubmissions: new Map(),
    expenseTypes: seedExpenseTypes(seed),
    expenses,
    expensePayments: seedExpensePayments(seed, expenses),
    expenseMoves: [],
    monthlyExpenses,
    stockItems,
    stocks,
    stockOrders: seedStockOrders(seed, orderPayments, suppliers, stocks),
    orderPayments,
    orderPlans: [],
    expensePlans: [],
    balanceTransfers,
    paymentRequests,
    staffExpenses: seedStaffExpenses(seed, { accounts, suppliers, trucks, expenses: ofRoutes }),
    dieselRequests: seedDieselRequests(seed, routes),
    ownerRequests,
    payoutDestinations: seedPayoutDestinations(seed, suppliers, accounts),
    selcom: seedSelcomAccount(seed),
    personalExpenses: seedPersonalExpenses(seed, owners, ownerRequests),
    personalRevenues: seedPersonalRevenues(seed, owners),
    activityLogs: seedActivityLogs(seed, accounts, expenses),
    integrations: seedIntegrations(seed),
    notifications: seedNotifications(seed, accounts, { ...hr, ...maintenance, routes }),
    notificationRoutes: seedNotificationRoutes(accounts),
    userScopes: seedUserScopes(accounts, suppliers, trucks),
    planner: seedPlanner(seed, accounts),
    hr,
    maintenance,
    boards: seedBoards(seed, trucks, routes),
    speedMonitor: seedSpeedMonitor(),
    menus: new Map(),
  };
}
