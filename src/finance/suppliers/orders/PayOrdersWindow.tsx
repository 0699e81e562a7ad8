/*
 * Shows the payment review for a set of supplier orders inside a sheet dialog. The orders come in
 * as a prop and are turned into review lines with an id, a label and the unpaid amount. The
 * supplier's balance and the settlement accounts, split into cash and bank, are passed along with
 * them. Closing goes to the list's dialog directly, while a completed payment is reported through
 * the callback of whoever opened the window.
 */
import { useEffect } from 'react';

import { ObligationPayReview } from '@/finance/payments/settlement/ObligationPayReview';
import { useSupplierSelectedBalance } from '@/finance/payments/supplier-funds/useSupplierSelectedBalance';
import { settlementAccounts } from '@/records/funding/settlementAccounts';
import {
  formatSupplierOrderPayLabel,
  readOrderUnpaidTzs,
  readStockOrderId,
  sortSupplierOrdersOldestFirst,
} from '@/records/orders/stockOrders';
import type { Row } from '@/resource-list/contract/row';
import { loadReferenceLists, readReferenceList } from '@/resource-list/engine/referenceLists';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { SheetWindow } from '@/ui/dialogs/SheetWindow';
import { FieldError } from '@/ui/inputs/FieldError';

interface PayOrdersWindowProps {
  readonly supplierId: string;
  readonly payee: string;
  /**
   * May come in any sequence, because the lines are sorted while rendering.
   */
  readonly orders: readonly Row[];
  /**
   * Kept apart from closing: cancelling the review closes the dialog without clearing the
   * selection or reloading anything.
   */
  onSettled(): void;
}

/** Pays the selected orders of one supplier, oldest first. */
export function PayOrdersWindow({ supplierId, payee, orders, onSettled }: PayOrdersWindowProps) {
  const list = useOpenList();
  const token = useListState((open) => open.getSetup().session.token);
  // While there is no balance, the review gets null instead of 0, which keeps "not known" apart
  // from "nothing left".
  const { balance } = useSupplierSelectedBalance(token, supplierId, payee);
  const { rows, error } = useListState((open) => readReferenceList(open, 'bankAccounts'));
  // Every payment changes the accounts' balances.
  useEffect(() => void loadReferenceLists(list, ['bankAccounts'], { priority: true, forced: true }), [list]);
  // One reference list serves both channels. An account whose kind is neither cash nor bank
  // reaches neither of them.
  const accounts = settlementAccounts(rows);
  return (
    <SheetWindow title="Pay orders" onClose={list.closeDialog}>
      <FieldError message={error} />
      <ObligationPayReview
        token={token}
        lines={sortSupplierOrdersOldestFirst(orders).map((order) => ({
          id: readStockOrderId(order),
          kind: 'stock_order',
          label: formatSupplierOrderPayLabel(order),
          outstanding: readOrderUnpaidTzs(order),
        }))}
        creditorName={payee}
        supplierAvailable={balance?.tzs.available ?? null}
        cashAccounts={accounts.filter(({ kind }) => kind === 'cash')}
        bankAccounts={accounts.filter(({ kind }) => kind === 'bank')}
        onClose={list.closeDialog}
        onSettled={onSettled}
      />
    </SheetWindow>
  );
}
