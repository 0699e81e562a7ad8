import { fieldText } from '@/core/json/jsonRecord';
import type { RecordKind } from '@/resource-list/contract/recordKind';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';

import { markSalesOutdated } from './registrationInvoices';
import { registrationNameExports } from './registrationNameExports';
import { SalesZipPanel } from './SalesZipPanel';

/** The names under which trucks are registered and invoices are issued. */
export const registrationNameKind: RecordKind = {
  onFocus: markSalesOutdated,
  exports: registrationNameExports,
  header: { panels: SalesZipPanel },
  card: {
    // Only the company, because the figures have lines of their own on the card.
    header: ({ company }) => ({ secondary: fieldText(company) }),
    workspace: createLazyComponent(async () => (await import('./RegistrationStatement')).RegistrationStatement),
  },
};
