import type { JsonRecord } from '@/core/json/jsonRecord';

import { accountNearness, supplierNearness } from '../invoice-payment/paymentSource';
import { isOfCustomer } from './batchInvoices';
import type { BatchPayRequest } from './batchRequest';

type Rows = readonly JsonRecord[];

/**
 * In "lipa invoice zote za KOPEL SELCOM" (pay all invoices of KOPEL SELCOM), the end of the name is the source if a
 * supplier or an account has exactly this name, and no customer has the whole one. A company that is also a supplier is
 * its own source.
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
    // After a customer's full name, part of an account's name is enough: "Baobab Timber Kilimo savings".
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
