/*
 * Shows a bottom button that corrects the overpaid expenses selected for one supplier, the first
 * one in ledger order that has any. The count comes from list state at each render, and a press
 * hands the supplier's id to fixSelectedOverpayments. Nothing appears without the right to change
 * data or without a selection.
 */
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { BottomBar } from '@/resource-list/frame/BottomBar';

import {
  countSelectedOverpaidBySupplier,
  createSupplierReloader,
  fixSelectedOverpayments,
  overpaymentFixSlice,
} from './fixOverpaid';

/** Corrects the selected overpaid expenses, one supplier at a time. */
export function FixBar() {
  const list = useOpenList();
  const canFix = useListState((open) => open.getSetup().rights.canMutate);
  // Only the first supplier's expenses, because a press corrects no others.
  const count = useListState((open) => countSelectedOverpaidBySupplier(open)[0]?.count ?? 0);
  const { fixed } = useListState((open) => open.read(overpaymentFixSlice));
  if (!canFix || count === 0) return null;
  const fix = () => {
    // Read again at the press, because the ledger or the selection may have moved on since the
    // count was drawn.
    const [first] = countSelectedOverpaidBySupplier(list);
    if (first) void fixSelectedOverpayments(list, first.supplierId, createSupplierReloader(list, first.supplierId));
  };
  return (
    <BottomBar
      label={`Fix selected (${count})`}
      busyLabel={fixed ? `Fixing… (${fixed.done}/${fixed.total})` : undefined}
      spoken={`Fix ${count} selected overpaid expenses`}
      tone="danger"
      onPress={fix}
    />
  );
}
