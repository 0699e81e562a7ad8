/**
 * Sorts the app's modules into the cards of the catalogue, with headings in Swahili and English.
 * The order of the array is the order of the groups, and each group lists its modules by id alone,
 * so titles and endpoints have to come from elsewhere. A lookup finds the group of a given module
 * by going through those lists. The ids are plain strings, so the compiler doesn't notice a
 * misspelt one or one that stands in two groups.
 */
export interface NavGroup {
  /**
   * Identifies the group apart from its headings, so a heading can be reworded without touching
   * code that compares ids, such as a check for 'reports'.
   */
  readonly id: string;
  /**
   * Holds the same text as `titleEn` in each group below, so a new English heading has to be
   * changed in both places.
   */
  readonly title: string;
  /**
   * Both languages are required here and in the subtitles, so a group can't be added with only one
   * of them.
   */
  readonly titleSw: string;
  readonly titleEn: string;
  /**
   * Sums up the modules of the group in words. It is written by hand, so it needs a look when a
   * module moves to another group.
   */
  readonly subtitleSw: string;
  readonly subtitleEn: string;
  /** Module ids in the order of the card. */
  readonly ids: readonly string[];
}

/** The groups in which the catalogue shows every module, each module in exactly one. */
export const NAV_GROUPS: readonly NavGroup[] = [
  {
    id: 'fleet',
    title: 'Fleet & operations',
    titleSw: 'Magari na uendeshaji',
    titleEn: 'Fleet & operations',
    subtitleSw: 'Lori, trela, safari, routes, GPS na matengenezo.',
    subtitleEn: 'Trucks, trailers, trips, routes, GPS and maintenance.',
    ids: [
      'trucks',
      'truck-allocation-board',
      'cargo-jobs',
      'trailers',
      'trips',
      'routes',
      'reports-trip-control',
      'routes-open',
      'routes-closed',
      'routes-needing-invoice',
      'positions',
      'gps-ops',
      'tracking-summaries',
      'fleet-maintenance',
      'metadata-trucks',
    ],
  },
  {
    id: 'orders-stock',
    title: 'Orders & stock',
    titleSw: 'Oda na stoaki',
    titleEn: 'Orders & stock',
    subtitleSw: 'Katalogi, inventory, oda na malipo ya oda.',
    subtitleEn: 'Catalog, inventory, stock orders and order payments.',
    ids: ['stock-items', 'stocks', 'stock-orders', 'long-due-orders', 'order-payments'],
  },
  {
    id: 'finance',
    title: 'Finance',
    titleSw: 'Fedha',
    titleEn: 'Finance',
    subtitleSw: 'Ankara, benki, balances na malipo.',
    subtitleEn: 'Invoices, banks, balances and transfers.',
    ids: [
      'invoices',
      'my-invoices',
      'suppliers',
      'customers',
      'creditors',
      'debtors',
      'banks',
      'selcom-disbursement',
      'bank-transfers',
      'cash-transfers',
      'cash-deposits',
      'cash-withdraws',
      'supplier-topups',
      'supplier-balances',
      'transactions',
      'payment-plans',
      'payment-types',
    ],
  },
  {
    id: 'expenses',
    title: 'Expenses',
    titleSw: 'Gharama',
    titleEn: 'Expenses',
    subtitleSw: 'Gharama za safari, monthly na personal.',
    subtitleEn: 'Trip, monthly and personal expenses.',
    ids: [
      'expenses',
      'staff-expenses',
      'payments',
      'expense-search-by-truck',
      'expense-types',
      'monthly-expenses',
      'monthly-payments',
      'personal-revenues',
      'personal-expenses',
    ],
  },
  {
    id: 'documents',
    title: 'Documents',
    titleSw: 'Nyaraka',
    titleEn: 'Documents',
    subtitleSw: 'Stakabadhi za lori, trela, route na review.',
    subtitleEn: 'Truck, trailer, route documents and review.',
    ids: [
      'truck-documents',
      'trailer-documents',
      'route-documents',
      'document-inbox',
      'document-review',
      'document-types',
      'permit-providers',
      'permit-provider-brands',
    ],
  },
  {
    id: 'people',
    title: 'People & administration',
    titleSw: 'Watu na usimamizi',
    titleEn: 'People & administration',
    subtitleSw: 'Maombi, HR, watumiaji na majukumu.',
    subtitleEn: 'Requests, HR, users and roles.',
    ids: ['requests-approvals', 'planner', 'hr', 'employees', 'guarantors', 'users', 'roles', 'brands', 'designations'],
  },
  {
    id: 'owners',
    title: 'Owners & registration',
    titleSw: 'Wenye magari na usajili',
    titleEn: 'Owners & registration',
    subtitleSw: 'Truck owners, assets na registration names.',
    subtitleEn: 'Truck owners, assets and registration names.',
    ids: [
      'truck-owners',
      'owner-assets',
      'registration-names',
      'registration-name-360',
      'sales-by-registration',
      'pl-by-registration',
    ],
  },
  {
    id: 'reports',
    title: 'Reports & reconciliation',
    titleSw: 'Ripoti na reconciliation',
    titleEn: 'Reports & reconciliation',
    subtitleSw: 'Ripoti zote unazoruhusiwa, hata zisizo na data.',
    subtitleEn: 'Every report you may open, including empty ones.',
    ids: [
      'reports-center',
      'reports-invoices',
      'reports-trips',
      'reports-trucks',
      'reports-expenses',
      'reports-personal-expenses',
      'reports-orders',
      'reports-truck-indirect',
      'reports-route-expenses',
      'reports-tracking',
      'reports-stocks',
      'reports-expense-type-export',
      'reports-operating-expenses',
      'reports-financial-exceptions',
      'reports-truck-profit',
      'reports-diesel-duplicates',
      'stats',
    ],
  },
];

/**
 * Goes through the groups in order and returns the first that lists the id. For 'stats' it passes
 * seven groups and returns 'reports', the last one. An id listed twice would belong to the earlier
 * group, and one listed nowhere gives undefined, which callers must handle.
 */
export function groupForModule(moduleId: string): NavGroup | undefined {
  return NAV_GROUPS.find((group) => group.ids.includes(moduleId));
}

/** Home, the Modules tab, the module: every module is as near as any other. */
export function clicksFromHomeToModule(_moduleId: string): number {
  // The three steps named above, counted once each. The id makes no difference: 'trucks' and
  // 'stats' both give 3, wherever their group stands in the catalogue.
  return 3;
}
