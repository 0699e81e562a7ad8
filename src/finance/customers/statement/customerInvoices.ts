import { failed, isReady, LOADING, type Loaded, ready } from '@/core/actions/loaded';
import { apiPath } from '@/core/http/apiPath';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { parseApiError } from '@/core/http/errorSentences';
import { isJsonRecord, readRecords } from '@/core/json/jsonRecord';
import { watchOutdatedAnswers } from '@/core/server-calls/autoReload';
import { fetchCompleteList } from '@/core/server-calls/pagedLists';
import type { ListSlice, OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';
import { isRowOpen } from '@/resource-list/engine/rowDetails';

import { readCustomerId } from '../customerForm';

interface CustomerInvoices {
  readonly invoices: Loaded<readonly Row[]>;
  readonly isReading: boolean;
  /** True if invoices or payments may have changed since these invoices were requested. */
  readonly isOutdated: boolean;
}

const UNREAD: CustomerInvoices = { invoices: LOADING, isReading: false, isOutdated: false };
const SETTLE_MS = 400;

/** Invoices by customer id, cached while the list is open. */
const customerInvoiceSlice: ListSlice<{ readonly customers: Readonly<Record<string, CustomerInvoices>> }> = {
  id: 'customerInvoices',
  createInitialState: () => ({ customers: {} }),
  follow: (_state, now, before) => (now.session.userKey === before.session.userKey ? {} : { customers: {} }),
};

/** Running requests, so that a second caller waits for the same answer. */
const underWay = new WeakMap<OpenList, Map<string, Promise<Loaded<readonly Row[]>>>>();

export function getCustomerInvoices(list: OpenList, customerId: string): CustomerInvoices {
  return list.read(customerInvoiceSlice).customers[customerId] ?? UNREAD;
}

function change(list: OpenList, customerId: string, changes: Partial<CustomerInvoices>): void {
  list.write(customerInvoiceSlice, ({ customers }) => ({
    customers: { ...customers, [customerId]: { ...(customers[customerId] ?? UNREAD), ...changes } },
  }));
}

/** Loads a customer's invoices, or returns the cached ones if nothing has changed since. */
export async function loadCustomerInvoices(
  list: OpenList,
  customerId: string,
  force = false,
): Promise<Loaded<readonly Row[]>> {
  const { invoices, isOutdated } = getCustomerInvoices(list, customerId);
  const { token, userKey } = list.getSetup().session;
  if (!token || !customerId || (isReady(invoices) && !isOutdated && !force)) return invoices;
  const reads = underWay.get(list) ?? new Map<string, Promise<Loaded<readonly Row[]>>>();
  underWay.set(list, reads);
  const key = `${customerId} ${userKey}`;
  const running = reads.get(key);
  // The running request may miss what was written after it started, so load once more afterwards.
  if (running) return isOutdated ? running.then(() => loadCustomerInvoices(list, customerId)) : running;
  change(list, customerId, { isReading: true, isOutdated: false });
  const read = loadCustomerStatementInvoices(token, customerId)
    .then(ready, (error: unknown) => failed(invoices, parseApiError(error, 'Unable to load customer invoices.')))
    .then((after) => {
      reads.delete(key);
      if (list.getSetup().session.userKey === userKey) change(list, customerId, { invoices: after, isReading: false });
      return after;
    });
  reads.set(key, read);
  return read;
}

export function loadCustomerStatementInvoices(token: string, customerId: string): Promise<readonly Row[]> {
  return fetchCompleteList(token, apiPath`/invoices/customers/${customerId}`, { readRows: readInvoices });
}

function readInvoices(reply: unknown): readonly Row[] {
  const named = isJsonRecord(reply) ? reply.invoices : undefined;
  return Array.isArray(named) ? readRecords(named) : normalizeApiListResponse(reply);
}

/** Reloads open statements after any write that changes invoices or payments, also in another module. */
export function watchCustomerInvoiceChanges(list: OpenList): () => void {
  return watchOutdatedAnswers(
    () => ['/invoices/customers'],
    () => {
      doubtStatements(list);
      if (list.getSetup().props.isModuleTabActive !== false)
        list.runLater('customer invoices', SETTLE_MS, () => readOpenStatements(list));
    },
  );
}

/** Called when the list comes to the front, because colleagues may have added invoices or payments. */
export function reloadOpenCustomerStatements(list: OpenList): void {
  doubtStatements(list);
  readOpenStatements(list);
}

function doubtStatements(list: OpenList): void {
  for (const id of Object.keys(list.read(customerInvoiceSlice).customers)) change(list, id, { isOutdated: true });
}

/** Reloads outdated invoices of all customers whose cards are open. */
function readOpenStatements(list: OpenList): void {
  for (const customer of list.rows('loaded')) {
    if (isRowOpen(list, list.rowId(customer))) void loadCustomerInvoices(list, readCustomerId(customer));
  }
}
