import type { SupplierSelectedBalance } from './supplierSelectedBalance';

export interface TransferPreviewLine {
  readonly side: 'from' | 'to';
  readonly name: string;
  readonly currency: string;
  readonly before: number;
  readonly amount: number;
  /** Can be negative. */
  readonly after: number;
}

export interface TransferSides {
  readonly from: SupplierSelectedBalance | null;
  readonly to: SupplierSelectedBalance | null;
  readonly amount: number;
  readonly currency?: string;
}

/** Both sides of a transfer. Null if the amount or a balance is missing. */
export function buildTransferBalancePreview(
  transfer: TransferSides,
): readonly [TransferPreviewLine, TransferPreviewLine] | null {
  const { from, to, currency = 'TZS' } = transfer;
  const amount = Math.round(transfer.amount);
  const [fromBefore, toBefore] = [spendable(from, currency), spendable(to, currency)];
  if (!(amount > 0) || fromBefore === null || toBefore === null) return null;
  return [
    { side: 'from', name: from?.name || 'From', currency, before: fromBefore, amount, after: fromBefore - amount },
    { side: 'to', name: to?.name || 'To', currency, before: toBefore, amount, after: toBefore + amount },
  ];
}

function spendable(balance: SupplierSelectedBalance | null, currency: string): number | null {
  if (!balance?.supplierId || balance.status !== 'ready') return null;
  return balance[currency === 'USD' ? 'usd' : 'tzs'].available;
}
