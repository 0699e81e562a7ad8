/*
 * Gathers the customers, suppliers and stock orders that statement lines may name, and builds the
 * lookups over them. Suppliers are loaded only if some line has a debit, and orders only if an
 * order is named as well. A list that fails to load counts as empty, so the reading goes on
 * without it.
 */
import { loadStockOrders } from '@/assistant/answers/reading/companyLists';
import { loadList } from '@/assistant/lists/listCache';
import { loadSuppliersForAssistant } from '@/assistant/lists/supplierLists';
import type {
  BankReconDraft,
  BankReconLine,
  BankReconSystemLine,
} from '@/assistant/reconciliation/reconciliationTypes';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { payerReader } from './depositCustomer';
import { payeeReader, supplierReader } from './namedPayments';
import { hasOrder } from './ownTransfers';

export type StatementParties = Awaited<ReturnType<typeof readParties>>;

/** Whom the lines of a statement may name: who pays the company, and whom it pays. */
export async function readParties(
  token: string,
  draft: Pick<BankReconDraft, 'uploadedLines' | 'said'>,
  entries: readonly BankReconSystemLine[],
) {
  const payerIn = payerReader(await loadList(token, '/customers')().catch(() => []));
  const isPaidOut = draft.uploadedLines.some(({ debit }) => debit > 0);
  const suppliers = isPaidOut ? await loadSuppliersForAssistant(token).catch(() => []) : [];
  // An order may be named by the bank, by the user's reply or by a system entry; one mention is
  // enough.
  const namesOrders = [...draft.uploadedLines.flatMap((line) => asSaid(line, draft)), ...entries].some(hasOrder);
  const orders: readonly JsonRecord[] = isPaidOut && namesOrders ? await loadStockOrders(token).catch(() => []) : [];
  const supplierOf = supplierReader(suppliers);
  return { payerIn, suppliers, orders, supplierOf, payeeIn: payeeReader(supplierOf, orders) };
}

/** What its user says of a line counts as if the bank had said it. */
export function asSaid(line: BankReconLine, { said }: Pick<BankReconDraft, 'said'>): readonly BankReconLine[] {
  // Without a reply, the second copy has an empty narration but keeps the line's amounts.
  return [line, { ...line, narration: said[line.id]?.ref ?? '' }];
}
