import { onlyTruckIn } from '@/records/documents/fleetPlates';
import { inferSlipActionFromHints } from '@/records/documents/slipHints';
import { formatPlateForDisplay } from '@/records/trucks/plates';

import { invoiceRefsIn } from '../../reading/readInvoiceReference';
import { type SlipBatchDraft, type SlipBatchItem, slipShillings } from './slipBatch';
import type { SlipBatchAction } from './slipFlows';

/** A truck's own cost is that of the truck on all slips, unless the user names another one. */
export function truckOf({ items }: SlipBatchDraft, action: SlipBatchAction, reply: string): string {
  const [truck, another] = new Set(items.map(({ hints }) => hints.truckPlate));
  const isItsOwn = action === 'monthly_expense' && truck && !another && !onlyTruckIn(reply);
  return isItsOwn ? ` truck ${formatPlateForDisplay(truck)}` : '';
}

/** What a slip is recorded as, by what the company's records know of it or by its own words. */
export function likelyActionOf({ hints, invoices = [], into }: SlipBatchItem): SlipBatchAction | null {
  if (invoices.length === 1) return 'invoice_payment';
  const isOwn = slipShillings(hints) > 0 && !into;
  return isOwn ? inferSlipActionFromHints(hints) : null;
}

/** The only invoice that the slips name is paid, unless the user names another one. */
export function invoiceOf({ items }: SlipBatchDraft, action: SlipBatchAction, reply: string): string {
  const [invoice, another] = new Set(items.flatMap(({ invoices }) => invoices ?? []));
  const isMeant = action === 'invoice_payment' && invoice && !another && invoiceRefsIn(reply).length === 0;
  return isMeant ? ` ${invoice}` : '';
}
