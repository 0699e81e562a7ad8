import { formatMoneyWhole } from '@/core/money/moneyText';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { BottomBar } from '@/resource-list/frame/BottomBar';

import { openSupplierPayment } from './openSupplierPayment';
import { selectedPayRows, sumUnpaidExpenses } from './paySelection';

export function PayBar() {
  const list = useOpenList();
  const canPay = useListState((open) => open.getSetup().rights.canMutate);
  const rows = useListState(selectedPayRows);
  if (!canPay || rows.length === 0) return null;
  return (
    <BottomBar
      label={`Pay selected (${rows.length}) · ${formatMoneyWhole(sumUnpaidExpenses(rows))}`}
      spoken={`Pay ${rows.length} selected expenses`}
      onPress={() => openSupplierPayment(list)}
    />
  );
}
