import { formatMoneyWhole } from '@/core/money/moneyText';
import type { SupplierSelectedBalance } from '@/finance/payments/supplier-funds/supplierSelectedBalance';

/** Why the sender can't transfer this amount, or null. Unknown funds count neither as zero nor as enough. */
export function senderFundsError(balance: SupplierSelectedBalance | null, amount: number): string | null {
  if (!balance) return null;
  const { status, tzs } = balance;
  if (status === 'loading') return 'From supplier balance is still loading. Wait or tap Refresh.';
  if (status === 'error' || status === 'unavailable') {
    return 'From supplier balance is not available. Tap Retry before transferring.';
  }
  if (status !== 'ready') return null;
  if (tzs.available === null) {
    return 'From supplier TZS available balance is not available (not treated as zero).';
  }
  return amount > tzs.available ? `Amount exceeds available TZS balance (${formatMoneyWhole(tzs.available)}).` : null;
}
