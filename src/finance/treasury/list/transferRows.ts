import { compareTexts } from '@/core/text/compareTexts';
import { balanceTransferRowTimeMs, readBalanceTransferSupplierId } from '@/records/treasury/balanceTransfers';
import { readBankFlowId } from '@/records/treasury/bankFlowId';
import type { RowPipeline } from '@/resource-list/contract/recordKind';
import type { Row } from '@/resource-list/contract/row';
import { loadStateSlice } from '@/resource-list/engine/loadStateSlice';
import { createRowKeyTest, filterRowsByText } from '@/resource-list/engine/searchStage';
import { viewStateSlice } from '@/resource-list/engine/viewStateSlice';
import { transferSlice } from './transferSlice';

interface TransferInputs {
  readonly first: string;
  readonly second: string;
  readonly query: string;
  /** False for older servers, which always send all transfers. */
  readonly isFilteredByServer: boolean;
}

export const transferRows: RowPipeline<TransferInputs> = {
  getInputs(list) {
    const { transferFirstSupplier, transferSecondSupplier } = list.read(transferSlice);
    return {
      first: transferFirstSupplier.id.trim().toLowerCase(),
      second: transferSecondSupplier.id.trim().toLowerCase(),
      query: list.read(viewStateSlice).query.trim(),
      isFilteredByServer: list.read(loadStateSlice).paging !== null,
    };
  },
  narrow(rows, { first, second, query, isFilteredByServer }) {
    if (isFilteredByServer || !(first || second || query)) return rows;
    return filterRowsByText(
      rows.filter((row) => isBetween(row, first, second)),
      query,
    );
  },
  focus(focusId, { first, second }) {
    if (first || second) return null;
    const supplierId = focusId.toLowerCase();
    const isTransfer = createRowKeyTest(focusId);
    return (row) => isTransfer(row) || sidesOf(row).includes(supplierId);
  },
  order(rows) {
    const times = new Map(rows.map((row) => [row, balanceTransferRowTimeMs(row)]));
    const idOf = (row: Row) => readBankFlowId(row).toLowerCase();
    return [...rows].sort((a, b) => (times.get(b) ?? 0) - (times.get(a) ?? 0) || compareTexts(idOf(b), idOf(a)));
  },
};

function sidesOf(row: Row): readonly string[] {
  return [readBalanceTransferSupplierId(row, 'from'), readBalanceTransferSupplierId(row, 'to')].map((id) =>
    id.toLowerCase(),
  );
}

/** With two suppliers: transfers from the first to the second. With one: all transfers from or to this supplier. */
function isBetween(row: Row, first: string, second: string): boolean {
  const [from, to] = sidesOf(row);
  if (first && second) return from === first && to === second;
  const supplier = first || second;
  return !supplier || from === supplier || to === supplier;
}
