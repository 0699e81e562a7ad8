/*
 * Shows the supplier balance card when ready, loading, failed and empty, and the transfer preview
 * against several of these states. The balances are fixed values built once from the real parser
 * and the real empty balance, and the later ones are made by spreading the earlier ones. No
 * request is made from here.
 */
import { View } from 'react-native';

import { BalanceTransferAmountPreview } from '@/finance/payments/supplier-funds/BalanceTransferAmountPreview';
import { SupplierSelectedBalanceCard } from '@/finance/payments/supplier-funds/SupplierSelectedBalanceCard';
import {
  emptySupplierSelectedBalance,
  parseSupplierSelectedBalance,
} from '@/finance/payments/supplier-funds/supplierSelectedBalance';

/**
 * Mixes an amount written as text with commas and amounts given as numbers, so the parser meets
 * both. The previews transfer 1,500,000, which is more than the 1,250,000 available here.
 */
const READY = parseSupplierSelectedBalance({
  supplierId: '1',
  balanceRaw: { supplier_name: 'Mkuki Energies', available_amount: '1,250,000', total_amount: 9_000_000 },
  summaryRaw: { expense_unpaid: 340_000 },
});
/**
 * Has a name but no loaded amounts. The loading and failed balances build on it.
 */
const NAMED = { ...emptySupplierSelectedBalance('2'), name: 'Nuru Petroleum' };
/**
 * The debt has a status of its own, so both must be set for the whole card to be loading.
 */
const LOADING = { ...NAMED, status: 'loading', unpaidDebtStatus: 'loading' } as const;
/**
 * Spreading this over the ready balance replaces its fields, so one card below puts the shillings
 * and the fetch time back. That card shows a failed refresh with earlier amounts still known.
 */
const FAILED = { ...NAMED, status: 'error', error: 'You are offline.' } as const;
/**
 * An empty reply carries no name, so one is passed separately as the fallback.
 */
const EMPTY = parseSupplierSelectedBalance({ supplierId: '3', balanceRaw: {}, fallbackName: 'Fundi Truck Spares' });
const refresh = () => {};

/** A supplier's balance in all its states, and previews of transfers. */
export default function Balances() {
  return (
    <View style={{ gap: 16 }}>
      <SupplierSelectedBalanceCard balance={READY} onRefresh={refresh} />
      <SupplierSelectedBalanceCard balance={LOADING} side="from" onRefresh={refresh} />
      <SupplierSelectedBalanceCard balance={FAILED} side="from" onRefresh={refresh} />
      <SupplierSelectedBalanceCard balance={{ ...READY, ...FAILED, tzs: READY.tzs, fetchedAtMs: READY.fetchedAtMs }} />
      <SupplierSelectedBalanceCard balance={EMPTY} side="to" onRefresh={refresh} />
      <BalanceTransferAmountPreview from={READY} to={{ ...READY, name: 'Gurudumu Tyres' }} amount={1_500_000} />
      <BalanceTransferAmountPreview from={READY} to={LOADING} amount={1_500_000} />
      <BalanceTransferAmountPreview from={READY} to={FAILED} amount={1_500_000} />
    </View>
  );
}
