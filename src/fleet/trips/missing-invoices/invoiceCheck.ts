import type { TripsLoadPhase } from '../screen/tripsScreenState';

/** Says how far the check for missing invoices has come. Shown when there are no routes to list. */
export function invoiceCheckMessage(phase: TripsLoadPhase, count: number): string {
  switch (phase) {
    case 'loading':
      return 'Checking route invoices…';
    case 'partial':
      return 'Invoice history is incomplete. Open Routes awaiting invoices to verify the full list.';
    case 'cached':
      return 'Saved records are shown. Connect and refresh to verify missing invoices.';
    case 'error':
      return 'Invoice checks could not finish. Refresh to try again.';
    case 'ready':
      return count === 0
        ? 'All loaded active GO/RETURN routes have invoices.'
        : `${count} active GO/RETURN routes need an invoice.`;
  }
}
