import type { RecordKindEntry } from '@/resource-list/contract/recordKind';

/**
 * Every record kind of the generic list. Several kinds can fit an endpoint: if a place has room for only one, the first
 * kind that fills it wins. A list loads only the code of the kinds that fit.
 */
export const recordKinds: readonly RecordKindEntry[] = [
  {
    id: 'suppliers',
    matchesEndpoint: (flags) => flags.isSuppliersEndpoint,
    load: async () => (await import('@/finance/suppliers/list/supplierKind')).supplierKind,
  },
  {
    id: 'supplierBalances',
    matchesEndpoint: (flags) => flags.isSupplierBalancesList,
    load: async () => (await import('@/finance/suppliers/list/supplierBalanceKind')).supplierBalanceKind,
  },
  {
    id: 'users',
    matchesEndpoint: (flags) => flags.isUsersEndpoint,
    load: async () => (await import('@/administration/users/userKind')).userKind,
  },
  {
    id: 'customers',
    // A list of one customer's invoices belongs to the kind `invoices`.
    matchesEndpoint: (flags) => flags.isCustomersEndpoint && !flags.isInvoicesEndpoint,
    load: async () => (await import('@/finance/customers/customerKind')).customerKind,
  },
  {
    id: 'personal',
    matchesEndpoint: (flags) => flags.isPersonalList,
    load: async () => (await import('@/finance/personal/list/personalKind')).personalKind,
  },
  {
    id: 'otherPersonal',
    matchesEndpoint: (flags) => flags.isPersonalEndpoint && !flags.isPersonalList,
    load: async () => (await import('@/finance/personal/list/personalKind')).otherPersonalKind,
  },
  {
    id: 'balanceTransfers',
    matchesEndpoint: (flags) => flags.isBalanceTransferList,
    load: async () => (await import('@/finance/treasury/list/balanceTransferWithFormKind')).balanceTransferWithFormKind,
  },
  {
    id: 'bankFlows',
    matchesEndpoint: (flags) => flags.isBankFlowEndpoint && !flags.isBalanceTransferList,
    load: async () => (await import('@/finance/treasury/list/bankFlowKind')).bankFlowKind,
  },
  {
    id: 'bankAccounts',
    matchesEndpoint: (flags) => flags.isBankAccountsEndpoint,
    load: async () => (await import('@/finance/treasury/list/bankAccountKind')).bankAccountKind,
  },
  {
    id: 'registrationNames',
    matchesEndpoint: (flags) => flags.isRegistrationNamesList,
    load: async () => (await import('@/finance/registration-names/registrationNameKind')).registrationNameKind,
  },
  {
    id: 'masterData',
    matchesEndpoint: (flags) => flags.isMasterDataEndpoint,
    load: async () => (await import('@/administration/master-data/masterDataKind')).masterDataKind,
  },
  {
    id: 'financialExport',
    matchesEndpoint: (flags) => flags.isFinancialExpenseExport,
    load: async () => (await import('@/finance/financial-export/list/financialExportKind')).financialExportKind,
  },
  {
    id: 'expenses',
    matchesEndpoint: (flags) => flags.isRouteExpensesEndpoint,
    load: async () => (await import('@/finance/expenses/list/expenseKind')).expenseKind,
  },
  {
    id: 'routeExpenseReport',
    matchesEndpoint: ({ path }) => path === '/reports/route-expenses',
    load: async () => (await import('@/finance/expenses/list/expenseKind')).routeExpenseReportKind,
  },
  {
    id: 'indirectExpenses',
    matchesEndpoint: (flags) => flags.isIndirectExpensesEndpoint,
    load: async () => (await import('@/finance/expenses/list/indirectExpenseKind')).indirectExpenseKind,
  },
  {
    id: 'expensePayments',
    matchesEndpoint: ({ path }) => path === '/expense-payments' || path === '/monthly-expense-payments',
    load: async () => (await import('@/finance/expenses/list/expensePaymentKind')).expensePaymentKind,
  },
  {
    id: 'expensePay',
    matchesEndpoint: (flags) => flags.isExpenseLikeEndpoint,
    load: async () => (await import('@/finance/suppliers/payments/expensePayKind')).expensePayKind,
  },
  {
    id: 'invoices',
    matchesEndpoint: (flags) => flags.isInvoicesEndpoint,
    load: async () => (await import('@/finance/invoices/list/invoiceKind')).invoiceKind,
  },
  {
    id: 'trucks',
    matchesEndpoint: (flags) => flags.isTrucksEndpoint,
    load: async () => (await import('@/fleet/trucks/list/truckKind')).truckKind,
  },
  {
    id: 'trailers',
    matchesEndpoint: (flags) => flags.isTrailersEndpoint,
    load: async () => (await import('@/fleet/trucks/trailers/trailerKind')).trailerKind,
  },
  {
    id: 'orders',
    matchesEndpoint: (flags) => flags.isOrdersListEndpoint,
    load: async () => (await import('@/finance/orders/list/orderKinds')).orderKind,
  },
  {
    id: 'orderPayments',
    matchesEndpoint: (flags) => flags.isOrderPaymentsEndpoint,
    load: async () => (await import('@/finance/orders/list/orderKinds')).orderPaymentKind,
  },
  {
    id: 'stocks',
    matchesEndpoint: (flags) => flags.isStocksEndpoint,
    load: async () => (await import('@/finance/orders/list/stockKind')).stockKind,
  },
  {
    id: 'transactions',
    matchesEndpoint: (flags) => flags.isTransactionsListExact,
    load: async () => (await import('@/finance/treasury/list/transactionKind')).transactionKind,
  },
  {
    id: 'registrationSales',
    matchesEndpoint: (flags) => flags.isRegistrationSalesReport,
    load: async () => (await import('@/finance/registration-sales/registrationSalesKind')).registrationSalesKind,
  },
  {
    id: 'debts',
    matchesEndpoint: (flags) => flags.isDebtReport,
    load: async () => (await import('@/finance/debts/list/debtKind')).debtKind,
  },
  {
    id: 'figures',
    matchesEndpoint: (flags) => flags.isFigureSummary,
    load: async () => (await import('@/dashboard/figures/figureKind')).figureKind,
  },
  {
    id: 'trips',
    matchesEndpoint: (flags) => flags.isTripLikeEndpoint,
    load: async () => (await import('@/fleet/trips/list/tripKind')).tripKind,
  },
  {
    id: 'tracking',
    matchesEndpoint: (flags) => flags.isTrackingEndpoint,
    load: async () => (await import('@/fleet/tracking/list/trackingKind')).trackingKind,
  },
  {
    id: 'trackingSummaries',
    matchesEndpoint: (flags) => flags.isTrackingSummariesEndpoint,
    load: async () => (await import('@/fleet/tracking/list/trackingSummaryKind')).trackingSummaryKind,
  },
];
