import { failed, isReady, LOADING, type Loaded, ready } from '@/core/actions/loaded';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { parseApiError } from '@/core/http/errorSentences';
import { isJsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { onReadsOld } from '@/core/server-calls/followReads';
import type { ListSlice, OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';
import { isRowOpen } from '@/resource-list/engine/rowDetails';

import { readCustomerId } from '../customerForm';

interface CustomerInvoices {
  readonly invoices: Loaded<readonly Row[]>;
  readonly isReading: boolean;
  /** Something was written since they were asked for that may have changed them. */
  readonly isOutdated: boolean;
}

const UNREAD: CustomerInvoices = { invoices: LOADING, isReading: false, isOutdated: false };
const SETTLE_MS = 400;

/** By customer id, as long as the list is open. */
const customerInvoiceSlice: ListSlice<{ readonly customers: Readonly<Record<string, CustomerInvoices>> }> = {
  id: 'customerInvoices',
  first: () => ({ customers: {} }),
  follow: (_state, now, before) => (now.session.userKey === before.session.userKey ? {} : { customers: {} }),
};

/** What is being read just now: whoever needs the same waits for it. */
const underWay = new WeakMap<OpenList, Map<string, Promise<Loaded<readonly Row[]>>>>();

export function customerInvoicesOf(list: OpenList, customerId: string): CustomerInvoices {
  return list.read(customerInvoiceSlice).customers[customerId] ?? UNREAD;
}

function change(list: OpenList, customerId: string, changes: Partial<CustomerInvoices>): void {
  list.write(customerInvoiceSlice, ({ customers }) => ({
    customers: { ...customers, [customerId]: { ...(customers[customerId] ?? UNREAD), ...changes } },
  }));
}

/** The invoices of a customer: those that were read before, as long as nothing has changed since. */
export async function loadCustomerInvoices(
  list: OpenList,
  customerId: string,
  force = false,
): Promise<Loaded<readonly Row[]>> {
  const { invoices, isOutdated } = customerInvoicesOf(list, customerId);
  const { token, userKey } = list.opening().session;
  if (!token || !customerId || (isReady(invoices) && !isOutdated && !force)) return invoices;
  const reads = underWay.get(list) ?? new Map<string, Promise<Loaded<readonly Row[]>>>();
  underWay.set(list, reads);
  const key = `${customerId} ${userKey}`;
  const running = reads.get(key);
  // What was written while it ran may be missing from its answer.
  if (running) return isOutdated ? running.then(() => loadCustomerInvoices(list, customerId)) : running;
  change(list, customerId, { isReading: true, isOutdated: false });
  const read = loadCustomerStatementInvoices(token, customerId)
    .then(ready, (error: unknown) => failed(invoices, parseApiError(error, 'Unable to load customer invoices.')))
    .then((after) => {
      reads.delete(key);
      if (list.opening().session.userKey === userKey) change(list, customerId, { invoices: after, isReading: false });
      return after;
    });
  reads.set(key, read);
  return read;
}

export async function loadCustomerStatementInvoices(token: string, customerId: string): Promise<readonly Row[]> {
  const reply = await fetchAuthedResource(apiPath`/invoices/customers/${customerId}`, token);
  const named = isJsonRecord(reply) ? reply.invoices : undefined;
  return Array.isArray(named) ? recordsIn(named) : normalizeApiListResponse(reply);
}

/** A statement must show what was billed and paid in the meantime, wherever that was written. */
export function followInvoiceWrites(list: OpenList): () => void {
  return onReadsOld(
    () => ['/invoices/customers'],
    () => {
      doubtStatements(list);
      if (list.opening().props.isModuleTabActive !== false)
        list.later('customer invoices', SETTLE_MS, () => readOpenStatements(list));
    },
  );
}

/** When the list comes to the front: colleagues bill and book payments too. */
export function readStatementsAgain(list: OpenList): void {
  doubtStatements(list);
  readOpenStatements(list);
}

function doubtStatements(list: OpenList): void {
  for (const id of Object.keys(list.read(customerInvoiceSlice).customers)) change(list, id, { isOutdated: true });
}

/** Reads again what may have changed of the statements that are on view. */
function readOpenStatements(list: OpenList): void {
  for (const customer of list.rows('loaded')) {
    if (isRowOpen(list, list.rowId(customer))) void loadCustomerInvoices(list, readCustomerId(customer));
  }
}
