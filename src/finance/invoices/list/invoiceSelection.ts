import { keepWhile } from '@/core/json/keepWhile';
import { isUnpaidInvoiceRow } from '@/records/invoices/invoiceStatus';
import type { RowAction } from '@/resource-list/contract/cardHeader';
import type { ListSlice, OpenList, RowStage } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';

import { readInvoiceId } from './invoiceId';

interface InvoiceSelection {
  /** Ids in the order in which the user selected them. Invoices stay selected while a filter hides them. */
  readonly invoiceSelection: ReadonlySet<string>;
}

const NOTHING: InvoiceSelection = { invoiceSelection: new Set() };

export const invoiceSelectionSlice: ListSlice<InvoiceSelection> = {
  id: 'invoiceSelection',
  first: () => NOTHING,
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

/** The invoices that "Pay selected" pays. A filter may hide them, but they must match the search. */
export function selectedUnpaidInvoices(list: OpenList): readonly Row[] {
  return unpaidAmong(list.read(invoiceSelectionSlice).invoiceSelection, ...SHOWN.map((stage) => list.rows(stage)));
}

/** Also counts invoices that don't match the search, so that the user sees they are still selected. */
export function selectedUnpaidInvoiceCount(list: OpenList): number {
  const { invoiceSelection } = list.read(invoiceSelectionSlice);
  if (invoiceSelection.size === 0) return 0;
  return countUnpaid(invoiceSelection, ...SHOWN.map((stage) => list.rows(stage)), list.rows('loaded'));
}

const SHOWN: readonly RowStage[] = ['visible', 'dated', 'sorted'];

/** Cached, because it is called after every change of the list. */
const countUnpaid = keepWhile(
  (selection: ReadonlySet<string>, ...groups: readonly (readonly Row[])[]) => unpaidAmong(selection, ...groups).length,
);

function unpaidAmong(selection: ReadonlySet<string>, ...groups: readonly (readonly Row[])[]): readonly Row[] {
  const found = new Map<string, Row>();
  for (const rows of groups) {
    if (found.size === selection.size) break;
    for (const row of rows) {
      const id = readInvoiceId(row);
      if (selection.has(id) && !found.has(id)) found.set(id, row);
    }
  }
  return [...selection].flatMap((id) => {
    const row = found.get(id);
    return row && isUnpaidInvoiceRow(row) ? [row] : [];
  });
}
