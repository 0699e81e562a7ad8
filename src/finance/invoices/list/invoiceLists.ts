import type { EndpointFlags } from '@/resource-list/engine/endpointFlags';

/** The list of all invoices, not that of one owner or customer. */
export function isInvoicesListExact({ path }: EndpointFlags): boolean {
  return path === '/invoices';
}

/** Its invoices have records of their own, which say more than the list. */
export function isInvoicePayableList({ path }: EndpointFlags): boolean {
  return !path.includes('/reports/') && (path === '/invoices' || path.startsWith('/invoices/owners/'));
}

/** Its rows are invoices, not lines of a report about them. */
export function shouldNormalizeInvoiceListRows(path: string): boolean {
  return path === '/invoices' || (path.startsWith('/invoices/') && !path.includes('/reports'));
}
