/*
 * Finds an icon for any id, be it a module, another screen or something unknown. A module's own
 * icon comes first, then the table of exact ids, then the patterns, and last a general icon.
 */
import { isModuleId } from '@/core/navigation/moduleIds';
import type { IconName } from '@/ui/icons/Icon';

import { findModule } from './registry';

/** Icons for screens and reports that aren't modules. */
const OTHER_ICONS: ReadonlyMap<string, IconName> = new Map<string, IconName>([
  ['corridor-expense-anomalies', 'warning-outline'],
  ['trip-analysis', 'analytics-outline'],
  ['trips-monthly', 'calendar-outline'],
  ['invoices-monthly', 'calendar-outline'],
  ['my-unpaid-invoices', 'hourglass-outline'],
  ['transactions-monthly', 'calendar-outline'],
  ['expenses-monthly', 'calendar-outline'],
  ['positions-monthly', 'calendar-outline'],
  ['routes-tracker-all', 'navigate-circle-outline'],
  ['routes-active-all', 'navigate-outline'],
  ['routes-monthly', 'calendar-outline'],
]);

/**
 * The first match wins, so the order matters: 'truck-invoice' gets the car, not the receipt. Exact
 * ids are tried before this list, or else 'routes-monthly' would get the map instead of the
 * calendar.
 */
const ICONS_BY_PART: readonly (readonly [RegExp, IconName])[] = [
  [/^reports-/, 'document-text-outline'],
  [/^route/, 'map-outline'],
  [/truck/, 'car-outline'],
  [/trailer/, 'bus-outline'],
  [/invoice/, 'receipt-outline'],
  [/bank|cash|balance/, 'wallet-outline'],
  [/supplier/, 'storefront-outline'],
  [/expense/, 'cash-outline'],
  [/customer/, 'person-outline'],
  [/stock|order/, 'cube-outline'],
  [/document/, 'document-outline'],
  [/payment|transactions/, 'card-outline'],
  [/tracking/, 'navigate-outline'],
];

export function getModuleIconName(id: string): IconName {
  // The check also narrows the type, as `findModule` takes only known ids.
  if (isModuleId(id)) return findModule(id).icon;
  return OTHER_ICONS.get(id) ?? ICONS_BY_PART.find(([part]) => part.test(id))?.[1] ?? 'apps-outline';
}
