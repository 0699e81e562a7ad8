import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { looksLikeUuid } from '@/core/json/looksLikeUuid';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { amountOrZero } from '@/core/money/amounts';
import { formatMoneyTwoDecimals } from '@/core/money/moneyText';
import { isAuthorisedSupplierDisplayName } from '@/records/suppliers/supplierNames';
import { pickAuthorisedSupplierNameFromTransfer, type TransferSide } from '@/records/treasury/balanceTransfers';
import { transferVoucherDateLabel } from '@/records/treasury/transferDay';
import { withTransferSupplierName } from '@/records/treasury/transferSuppliers';
import { readOptionalAttachmentImageUri } from '@/reports/documents/attachedPicture';
import { buildVoucherHtml } from '@/reports/documents/voucherHtml';
import { buildVoucherLines, type VoucherPage } from '@/reports/documents/voucherPage';
import { buildBalanceTransferLedgerRowLookup, type OptionalTransferLedger, readTransferId } from './transferLedgers';

/** The content of a voucher for a transfer between two suppliers. "—" means unknown. */
export interface BalanceTransferVoucherModel {
  readonly fromName: string;
  readonly toName: string;
  readonly amountStr: string;
  /** 0 if the record has no readable amount. */
  readonly amount: number;
  readonly transferDate: string;
  readonly referenceLabel: string;
  readonly description: string | null;
  readonly attachmentImageUri: string | null;
}

const REFERENCE = fieldList(
  'reference',
  'reference_number',
  'bank_reference',
  'transfer_reference',
  'voucher_number',
  'transaction_reference',
);

export function getBalanceTransferVoucherModel(
  transfer: JsonRecord,
  fromLedger?: OptionalTransferLedger,
  toLedger?: OptionalTransferLedger,
  ledgerRows = buildBalanceTransferLedgerRowLookup(fromLedger, toLedger),
): BalanceTransferVoucherModel {
  const ledgerRow = ledgerRows.get(readTransferId(transfer));
  const nameOf = (side: TransferSide) =>
    pickAuthorisedSupplierNameFromTransfer(transfer, side) ||
    (ledgerRow && pickAuthorisedSupplierNameFromTransfer(ledgerRow, side)) ||
    '—';
  return {
    fromName: nameOf('from'),
    toName: nameOf('to'),
    amountStr: formatTransferAmount(transfer),
    amount: amountOrZero(transfer.amount),
    transferDate: transferVoucherDateLabel(transfer),
    referenceLabel: referenceOf(transfer),
    description: fieldText(transfer.description) || null,
    attachmentImageUri: readOptionalAttachmentImageUri(transfer),
  };
}

/** The formatted amount. Text that isn't a plain number stays unchanged. */
export function formatTransferAmount({ amount }: JsonRecord): string {
  const text = fieldText(amount);
  const value = Number(text);
  return text && Number.isFinite(value) ? formatMoneyTwoDecimals(value) : text || '—';
}

/** A transfer without a reference number gets one such as "BT-20260305-150000". */
function referenceOf(transfer: JsonRecord): string {
  const reference = firstFilledText(transfer, REFERENCE);
  if (reference && !looksLikeUuid(reference)) return reference;
  const day = digitsOf(transferVoucherDateLabel(transfer)) || 'transfer';
  return `BT-${day}-${digitsOf(fieldText(transfer.amount)) || 'amount'}`;
}

function digitsOf(text: string): string {
  return text.replace(/\D/g, '');
}

/** Why the voucher can't be made yet, or null. Only sides with a supplier's id need a name. */
export function describeBalanceTransferVoucherExportBlocker(
  { amountStr, transferDate, fromName, toName }: BalanceTransferVoucherModel,
  fromSupplierId?: string,
  toSupplierId?: string,
): string | null {
  if (isMissing(amountStr)) {
    return 'This transfer has no amount on the record. Pull to refresh or open Details, then try again.';
  }
  if (isMissing(transferDate)) {
    return 'This transfer has no date on the record. Pull to refresh or open Details, then try again.';
  }
  if (fromSupplierId && isMissing(fromName)) {
    return 'Could not resolve the from-supplier name for the voucher. Open Details to load supplier data, then try again.';
  }
  if (toSupplierId && isMissing(toName)) {
    return 'Could not resolve the to-supplier name for the voucher. Open Details to load supplier data, then try again.';
  }
  return null;
}

function isMissing(text: string): boolean {
  return text.trim() === '' || text === '—';
}

/** A copy of the transfer with the supplier names that the caller knows. */
export function enrichBalanceTransferRowForVoucher(
  transfer: JsonRecord,
  { fromName, toName }: { readonly fromName?: string; readonly toName?: string },
): JsonRecord {
  const named = (row: JsonRecord, side: TransferSide, name: string | undefined) =>
    isAuthorisedSupplierDisplayName(name) ? withTransferSupplierName(row, side, fieldText(name)) : row;
  return named(named({ ...transfer }, 'from', fromName), 'to', toName);
}

export function balanceTransferVoucherPage(model: BalanceTransferVoucherModel): VoucherPage {
  return {
    documentType: 'Supplier balance transfer',
    title: 'Voucher',
    amountLabel: 'Amount transferred',
    amount: model.amountStr,
    lines: buildVoucherLines({
      From: model.fromName,
      To: model.toName,
      Date: model.transferDate,
      Reference: model.referenceLabel,
      Description: model.description,
    }),
    pictureUri: model.attachmentImageUri,
  };
}

export function buildBalanceTransferVoucherHtml(
  transfer: JsonRecord,
  fromLedger?: OptionalTransferLedger,
  toLedger?: OptionalTransferLedger,
  logoDataUri?: string | null,
): string {
  const model = getBalanceTransferVoucherModel(transfer, fromLedger, toLedger);
  return buildVoucherHtml(balanceTransferVoucherPage(model), logoDataUri);
}
