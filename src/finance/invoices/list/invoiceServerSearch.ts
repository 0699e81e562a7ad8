import { fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { normalizeInvoiceListRow } from '@/records/invoices/invoiceListRow';
import type { OpenList } from '@/resource-list/contract/openList';
import { viewStateSlice } from '@/resource-list/engine/viewStateSlice';

import { readInvoiceId } from './invoiceId';
import { invoiceSlice } from './invoiceSlice';

const SETTLE_MS = 350;

/** Also searches on the server, because not all invoices may have loaded, and rows don't contain every text. */
export function searchInvoicesOnServer(list: OpenList): () => void {
  let wanted = '';
  const follow = () => {
    const query = list.read(viewStateSlice).query.trim();
    if (query === wanted) return;
    wanted = query;
    list.runLater('invoice search', SETTLE_MS, () => void search(query));
  };

  async function search(query: string): Promise<void> {
    const { token } = list.getSetup().session;
    if (!token || query.length < 2) return;
    const reply = await fetchAuthedResource(`/invoices?search=${encodeURIComponent(query)}&limit=500`, token).catch(
      () => null,
    );
    const found = normalizeApiListResponse(reply).map(normalizeInvoiceListRow).filter(readInvoiceId);
    if (query !== wanted || found.length === 0) return;
    list.write(invoiceSlice, { serverHits: { query, ids: new Set(found.map(readInvoiceId)) } });
    // Search results lack details such as the payments, which an open card may show.
    const known = new Map(list.rows('loaded').map((row) => [readInvoiceId(row), row]));
    list.putRows(found.map((row) => ({ ...known.get(readInvoiceId(row)), ...row })));
  }

  follow();
  const stop = list.subscribe(follow);
  return () => {
    stop();
    wanted = '';
  };
}
