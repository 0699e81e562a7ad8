import { readEndpointFlags } from '@/resource-list/engine/endpointFlags';

import { isInvoicePayableList, isInvoicesListExact, shouldNormalizeInvoiceListRows } from './invoiceLists';

it.each([
  ['/invoices?x=1', [true, true, true]],
  ['/invoices/owners/all/7', [false, true, true]],
  ['/invoices/reports/x', [false, false, false]],
])('knows what the invoices of %s are', (endpoint, answers) => {
  const flags = readEndpointFlags(endpoint);
  const { path } = flags;
  expect([isInvoicesListExact(flags), isInvoicePayableList(flags), shouldNormalizeInvoiceListRows(path)]).toEqual(
    answers,
  );
});
