import { memoizeLast } from '@/core/json/memoizeLast';
import { isUnpaidInvoiceRow } from '@/records/invoices/invoiceStatus';
import type { RowAction } from '@/resource-list/contract/cardHeader';
import type { ListSlice, OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';

import { readInvoiceId } from './invoiceId';

interface InvoiceSelection {
  /** Ids in the order in which the user selected them. Invoices stay selected while a filter hides them. */
  readonly invoiceSelection: ReadonlySet<string>;
}

const NOTHING: InvoiceSelection = { invoiceSelection: new Set() };

export const invoiceSelectionSlice: ListSlice<InvoiceSelection> = {
  id: 'invoiceSelection',
  createInitialState: () => NOTHING,
  follow: (_state, now, before) =>
    now.flags === before.flags && now.session.userKey === before.session.userKey ? {} : NOTHING,
};

export function isInvoiceSelected(list: OpenList, invoice: Row): boolean {
  return list.read(invoiceSelectionSlice).invoiceSelection.has(readInvoiceId(invoice));
}

export const toggleInvoiceSelected: RowAction = (list, invoice) => {
  const id = readInvoiceId(invoice);
  if (!id) return;
  list.write(invoiceSelectionSlice, ({ invoiceSelection }) => {
    const others = [...invoiceSelection].filter((other) => other !== id);
    return { invoiceSelection: new Set(invoiceSelection.has(id) ? others : [...others, id]) };
  });
};

/** Replaces the current selection. */
export function selectInvoices(list: OpenList, invoices: readonly Row[]): void {
  const ids = invoices.map(readInvoiceId).filter((id) => id !== '');
  list.write(invoiceSelectionSlice, { invoiceSelection: new Set(ids) });
}

/** The invoices that "Pay selected" pays, in the order of selection. A filter may hide them, but not the search. */
export function selectedUnpaidInvoices(list: OpenList): readonly Row[] {
  return unpaidAmong(list.read(invoiceSelectionSlice).invoiceSelection, list.rows('sorted'));
}

/** Cached, because the buttons count the invoices after every change of the list. */
const unpaidAmong = memoizeLast((selection: ReadonlySet<string>, rows: readonly Row[]): readonly Row[] => {
  if (selection.size === 0) return [];
  const found = new Map(rows.map((row) => [readInvoiceId(row), row]));
  return [...selection].flatMap((id) => {
    const row = found.get(id);
    return row && isUnpaidInvoiceRow(row) ? [row] : [];
  });
});
