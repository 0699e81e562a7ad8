import type { EndpointFlags } from '@/resource-list/engine/endpointFlags';

/** True for the list of all invoices, not for those of a single owner or customer. */
export function isInvoicesListExact({ path }: EndpointFlags): boolean {
  return path === '/invoices';
}

/** True if each invoice of the list can also be loaded by its id, with more details. */
export function isInvoicePayableList({ path }: EndpointFlags): boolean {
  return !path.includes('/reports/') && (path === '/invoices' || path.startsWith('/invoices/owners/'));
}

/** True if the rows are invoices, and not lines of a report about them. */
export function shouldNormalizeInvoiceListRows(path: string): boolean {
  return path === '/invoices' || (path.startsWith('/invoices/') && !path.includes('/reports'));
}
