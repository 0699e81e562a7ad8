import type { JsonRecord } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { amountOrZero } from '@/core/money/amounts';
import { pickAuthorisedSupplierNameFromTransfer } from '@/records/treasury/balanceTransfers';
import type { BalanceTransferVoucherModel } from './balanceTransferVoucher';

/** File name with the receiver and the amount, such as "Pwani Fuel 1500000". */
export function balanceTransferExportFileSlug(transfer: JsonRecord): string {
  return receiverAndAmount(pickAuthorisedSupplierNameFromTransfer(transfer, 'to'), transfer.amount);
}

export function balanceTransferVoucherFileSlugFromModel({ toName, amount }: BalanceTransferVoucherModel): string {
  return receiverAndAmount(toName === '—' ? '' : toName.trim(), amount);
}

function receiverAndAmount(name: string, amount: unknown): string {
  const whole = Math.round(amountOrZero(amount));
  return joinFilled([name || 'supplier', whole > 0 && String(whole)], ' ');
}
