import type { JsonRecord } from '@/core/json/jsonRecord';

import { accountMatchLevel, supplierMatchLevel } from '../invoice-payment/paymentSource';
import { isInvoiceOfCustomer } from './batchInvoices';
import type { BatchPayRequest } from './batchRequest';

type Rows = readonly JsonRecord[];

/**
 * In "lipa invoice zote za KOPEL SELCOM" (pay all invoices of KOPEL SELCOM), the end of the name is the source if a
 * supplier or an account has exactly this name, and no customer has the whole one. A company that is also a supplier is
 * its own source.
 */
export function splitCustomerAndSource(
  request: BatchPayRequest,
  suppliers: Rows,
  accounts: Rows,
  invoices: Rows,
): BatchPayRequest {
  const name = request.customerQuery ?? request.supplierQuery ?? '';
  const isSource = (text: string) =>
    supplierMatchLevel(suppliers, text) === 2 || accountMatchLevel(accounts, text) === 2;
  if (request.supplierQuery && supplierMatchLevel(suppliers, name) === 2) return { ...request, sourceQuery: name };
  if (!name || invoices.some((invoice) => isInvoiceOfCustomer(invoice, name))) return request;
  const words = name.split(' ');
  const isCustomer = (text: string) => invoices.some((invoice) => isInvoiceOfCustomer(invoice, text));
  const start = words.findIndex((_, index) => {
    const [before, rest] = [words.slice(0, index), words.slice(index)].map((part) => part.join(' '));
    if (!before || !rest) return false;
    // After a customer's full name, part of an account's name is enough: "Baobab Timber Kilimo savings".
    return isSource(rest) || (accountMatchLevel(accounts, rest) > 0 && isCustomer(before));
  });
  if (start < 0) return request;
  return {
    ...request,
    supplierQuery: undefined,
    customerQuery: words.slice(0, start).join(' '),
    sourceQuery: words.slice(start).join(' '),
  };
}
