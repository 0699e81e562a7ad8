import type { JsonRecord } from '@/core/json/jsonRecord';

import { accountNearness, supplierNearness } from '../invoice-payment/paymentSource';
import { isOfCustomer } from './batchInvoices';
import type { BatchPayRequest } from './batchRequest';

type Rows = readonly JsonRecord[];

/**
 * "Lipa invoice zote za KOPEL SELCOM": the end of the name is the source only if a supplier or an account has just that
 * name, and no customer the whole. A company that is its own supplier pays from its own funds.
 */
export function withSourceApart(
  request: BatchPayRequest,
  suppliers: Rows,
  accounts: Rows,
  invoices: Rows,
): BatchPayRequest {
  const name = request.customerQuery ?? request.supplierQuery ?? '';
  const isSource = (text: string) => supplierNearness(suppliers, text) === 2 || accountNearness(accounts, text) === 2;
  if (request.supplierQuery && supplierNearness(suppliers, name) === 2) return { ...request, sourceQuery: name };
  if (!name || invoices.some((invoice) => isOfCustomer(invoice, name))) return request;
  const words = name.split(' ');
  const isCustomer = (text: string) => invoices.some((invoice) => isOfCustomer(invoice, text));
  const start = words.findIndex((_, index) => {
    const [before, rest] = [words.slice(0, index), words.slice(index)].map((part) => part.join(' '));
    if (!before || !rest) return false;
    // "Baobab Timber Kilimo savings": behind a customer, less of a name is enough.
    return isSource(rest) || (accountNearness(accounts, rest) > 0 && isCustomer(before));
  });
  if (start < 0) return request;
  return {
    ...request,
    supplierQuery: undefined,
    customerQuery: words.slice(0, start).join(' '),
    sourceQuery: words.slice(start).join(' '),
  };
}
