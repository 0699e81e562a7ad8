/*
 * Turns the record of a transfer between own accounts into the HTML of a printable voucher. The
 * record is first reduced to a model of display texts, and the page is then built from that model
 * alone, so the wording of a missing value is settled in one place before any HTML exists.
 */
import type { JsonRecord } from '@/core/json/jsonRecord';
import { formatMoneyTwoDecimals } from '@/core/money/moneyText';
import {
  cashTransferAccountName,
  cashTransferDescription,
  formatCashTransferAmount,
} from '@/records/treasury/cashTransfers';
import { transferVoucherDateLabel } from '@/records/treasury/transferDay';
import { buildVoucherHtml } from '@/reports/documents/voucherHtml';
import { buildVoucherLines } from '@/reports/documents/voucherPage';

/** The content of a voucher for a transfer between the company's own accounts. "—" means unknown. */
export interface CashTransferVoucherModel {
  readonly fromAccount: string;
  readonly toAccount: string;
  readonly amountStr: string;
  readonly transferDate: string;
  readonly description: string | null;
}

/** Also the name of the PDF file. */
export const CASH_TRANSFER_VOUCHER_TITLE = 'Cash transfer voucher';

/**
 * The `||` fallbacks also replace an empty text, which `??` would let through as a blank. A
 * missing description becomes null instead of a dash.
 */
export function getCashTransferVoucherModel(transfer: JsonRecord): CashTransferVoucherModel {
  return {
    fromAccount: cashTransferAccountName(transfer, 'from') || '—',
    toAccount: cashTransferAccountName(transfer, 'to') || '—',
    amountStr: formatCashTransferAmount(transfer, formatMoneyTwoDecimals) || '—',
    transferDate: transferVoucherDateLabel(transfer),
    description: cashTransferDescription(transfer) || null,
  };
}

export function buildCashTransferVoucherHtml(transfer: JsonRecord, logoDataUri?: string | null): string {
  const { fromAccount, toAccount, amountStr, transferDate, description } = getCashTransferVoucherModel(transfer);
  // The amount has a place of its own on the page, so it is not repeated among the lines.
  const page = {
    documentType: 'Cash transfer',
    title: 'Voucher',
    amountLabel: 'Amount transferred',
    amount: amountStr,
    lines: buildVoucherLines({
      'From account': fromAccount,
      'To account': toAccount,
      Date: transferDate,
      Description: description,
    }),
    pictureUri: null,
  };
  return buildVoucherHtml(page, logoDataUri, { footer: true });
}
