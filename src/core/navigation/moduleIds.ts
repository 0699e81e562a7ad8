import { fieldText } from '@/core/json/jsonRecord';

/** Every module of the app, in the default order of menus. Each has an entry in `navigation/modules/groups/`. */
export const MODULE_IDS = [
  'reports-center',
  'suppliers',
  'customers',
  'creditors',
  'debtors',
  'truck-owners',
  'reports-invoices',
  'reports-trips',
  'reports-trucks',
  'reports-expenses',
  'reports-expense-type-export',
  'reports-operating-expenses',
  'reports-financial-exceptions',
  'reports-truck-profit',
  'reports-trip-control',
  'reports-diesel-duplicates',
  'reports-personal-expenses',
  'reports-orders',
  'reports-truck-indirect',
  'reports-route-expenses',
  'reports-tracking',
  'reports-stocks',
  'trucks',
  'truck-allocation-board',
  'cargo-jobs',
  'trailers',
  'trips',
  'routes',
  'invoices',
  'staff-expenses',
  'requests-approvals',
  'my-invoices',
  'banks',
  'selcom-disbursement',
  'bank-transfers',
  'cash-transfers',
  'cash-deposits',
  'cash-withdraws',
  'supplier-topups',
  'supplier-balances',
  'payments',
  'transactions',
  'monthly-expenses',
  'payment-plans',
  'expenses',
  'expense-search-by-truck',
  'expense-types',
  'personal-revenues',
  'personal-expenses',
  'users',
  'roles',
  'employees',
  'guarantors',
  'brands',
  'designations',
  'registration-names',
  'sales-by-registration',
  'pl-by-registration',
  'payment-types',
  'document-types',
  'positions',
  'gps-ops',
  'document-review',
  'planner',
  'hr',
  'fleet-maintenance',
  'document-inbox',
  'registration-name-360',
  'permit-providers',
  'permit-provider-brands',
  'tracking-summaries',
  'stock-items',
  'stocks',
  'stock-orders',
  'long-due-orders',
  'order-payments',
  'route-documents',
  'truck-documents',
  'trailer-documents',
  'routes-open',
  'routes-needing-invoice',
  'routes-closed',
  'monthly-payments',
  'owner-assets',
  'stats',
  'metadata-trucks',
] as const;

/** `& string` changes nothing, but errors then say "ModuleId" instead of all ids. */
export type ModuleId = (typeof MODULE_IDS)[number] & string;

const KNOWN_IDS: ReadonlySet<string> = new Set(MODULE_IDS);
const MODULE_ALIASES: ReadonlyMap<string, ModuleId> = new Map([['balance-transfer-hub', 'bank-transfers']]);

/** The current id of a module. Addresses and stored data may contain an older id, or one of another version. */
export function resolveModuleId(id: unknown): string {
  const text = fieldText(id);
  return MODULE_ALIASES.get(text) ?? text;
}

export function isModuleId(id: string): id is ModuleId {
  return KNOWN_IDS.has(id);
}

/** For ids from the server, an address or the device. Undefined if this version of the app has no such module. */
export function readModuleId(id: unknown): ModuleId | undefined {
  const current = resolveModuleId(id);
  return isModuleId(current) ? current : undefined;
}
