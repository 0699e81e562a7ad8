import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { showAlert } from '@/platform/dialogs';
import { normalizeInvoiceListRow } from '@/records/invoices/invoiceListRow';
import { invoiceListRowNeedsDetailEnrichment } from '@/records/invoices/invoiceParties';
import { hasInvoiceTransactionData } from '@/records/invoices/payments/paymentLines';
import { normalizeSingleEntityRecord } from '@/records/replyRows';
import type { ListSlice, OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';

import { readInvoiceId } from './invoiceId';
import { isInvoicesListExact } from './invoiceLists';

export interface InvoiceDetailState {
  /** Ids of the invoices whose details are loading. */
  readonly invoicesInDetail: ReadonlySet<string>;
}

export const invoiceDetailSlice: ListSlice<InvoiceDetailState> = {
  id: 'invoiceDetail',
  createInitialState: () => ({ invoicesInDetail: new Set() }),
};

/** Rows whose details are loaded. What they still lack isn't on the server either. */
const completed = new WeakSet<Row>();

/** Loads details that the list leaves out, when a card opens. Ignores errors. */
export async function loadMissingInvoiceDetails(list: OpenList, invoice: Row): Promise<void> {
  const isLacking =
    !completed.has(invoice) && (invoiceListRowNeedsDetailEnrichment(invoice) || !hasInvoiceTransactionData(invoice));
  if (!isLacking || !isInvoicesListExact(list.getSetup().flags)) return;
  await putWholeInvoice(list, invoice).catch(() => {});
}

/** Reloads an invoice's payments and balance. Ignores errors. */
export async function reloadInvoiceBalance(list: OpenList, invoiceId: string): Promise<void> {
  const shown = list.rows('loaded').find((row) => readInvoiceId(row) === invoiceId);
  if (shown) await putWholeInvoice(list, shown).catch(() => {});
}

/** Loads an invoice's details at the user's request, and shows an error if that fails. */
export async function loadInvoiceDetail(list: OpenList, invoice: Row): Promise<void> {
  try {
    const isFound = await putWholeInvoice(list, invoice);
    if (!isFound) await showAlert('Invoice', 'Could not read invoice details from the server.');
  } catch (error) {
    await showAlert('Invoice', parseApiError(error, 'Could not load full invoice details.'));
  }
}

/** Returns false if the answer contains no invoice. */
async function putWholeInvoice(list: OpenList, invoice: Row): Promise<boolean> {
  const id = readInvoiceId(invoice);
  const { token, userKey } = list.getSetup().session;
  const { invoicesInDetail } = list.read(invoiceDetailSlice);
  if (!token || !id || invoicesInDetail.has(id)) return true;
  list.write(invoiceDetailSlice, { invoicesInDetail: new Set([...invoicesInDetail, id]) });
  try {
    const detail = normalizeSingleEntityRecord(await fetchAuthedResource(apiPath`/invoices/${id}`, token));
    // The list may have reloaded meanwhile, so update its current row, and don't bring back a deleted one.
    const shown = list.rows('loaded').find((row) => readInvoiceId(row) === id);
    if (detail && shown && list.getSetup().session.userKey === userKey) {
      const whole = normalizeInvoiceListRow({ ...shown, ...detail });
      completed.add(whole);
      list.putRows([whole]);
    }
    return detail !== null;
  } finally {
    list.write(invoiceDetailSlice, ({ invoicesInDetail: open }) => ({
      invoicesInDetail: new Set([...open].filter((other) => other !== id)),
    }));
  }
}
