import { parseApiError } from '@/core/http/errorSentences';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { showAlert } from '@/platform/dialogs';
import { fetchSupplierFunds, type SupplierFunds } from '@/records/suppliers/supplierFunds';
import { rememberedAuthorisedSupplierName } from '@/records/suppliers/supplierNameMemory';
import { firstAuthorisedSupplierLabel } from '@/records/suppliers/supplierNames';
import {
  pickAuthorisedSupplierNameFromTransfer,
  readBalanceTransferSupplierId,
  type TransferSide,
} from '@/records/treasury/balanceTransfers';
import type { BalanceTransferVoucherModel } from '@/reports/transfers/balanceTransferVoucher';
import type { RowAction } from '@/resource-list/contract/cardHeader';
import type { ListSlice, OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';
import { lazyCode } from '@/ui/lazy/lazyCode';

import { transferSlice } from '../list/transferSlice';
import { transferVoucherSlice } from '../movements/cashVouchers';

const writers = lazyCode(async () => await import('@/reports/transfers/voucherFiles'));

interface VoucherPicture {
  readonly model: BalanceTransferVoucherModel;
  /** Called with the promise of the finished picture. */
  settle(picture: Promise<void>): void;
}

/** The voucher that is being drawn off-screen, or null. */
export const transferVoucherPictureSlice: ListSlice<{ readonly picture: VoucherPicture | null }> = {
  id: 'transferPictures',
  createInitialState: () => ({ picture: null }),
};

type Funds = SupplierFunds | null;

/** Creates an export that runs only once at a time, and tells the user if it fails. */
function voucherAction(
  fallback: string,
  make: (list: OpenList, transfer: Row, from: Funds, to: Funds) => Promise<void>,
): RowAction {
  return async (list, transfer) => {
    const { token } = list.getSetup().session;
    if (!token) {
      void showAlert('Export', 'Not signed in.');
      return;
    }
    if (list.read(transferVoucherSlice).preparing) return;
    list.write(transferVoucherSlice, { preparing: list.rowId(transfer) });
    try {
      const fundsOf = async (side: TransferSide) => {
        const id = readBalanceTransferSupplierId(transfer, side);
        return id ? fetchSupplierFunds(token, id).catch(() => null) : null;
      };
      const [from, to] = await Promise.all([fundsOf('from'), fundsOf('to')]);
      await make(list, transfer, from, to);
    } catch (error) {
      void showAlert('Export failed', parseApiError(error, fallback));
    } finally {
      list.write(transferVoucherSlice, { preparing: '' });
    }
  };
}

/** If the transfer has only ids, the names come from the cache or the search fields. */
function namesFor(list: OpenList, transfer: JsonRecord) {
  const { transferFirstSupplier, transferSecondSupplier } = list.read(transferSlice);
  const nameOf = (side: TransferSide) => {
    const id = readBalanceTransferSupplierId(transfer, side);
    const chosen = [transferFirstSupplier, transferSecondSupplier].find((supplier) => id && supplier.id === id);
    return firstAuthorisedSupplierLabel(
      pickAuthorisedSupplierNameFromTransfer(transfer, side),
      rememberedAuthorisedSupplierName(id),
      chosen?.label,
    );
  };
  return { fromName: nameOf('from'), toName: nameOf('to') };
}

export const exportBalanceTransferPdf = voucherAction(
  'Could not create voucher PDF.',
  async (list, transfer, from, to) => {
    const { prepareTransferVoucher, shareBalanceTransferVoucherPdf } = await writers.load();
    const voucher = prepareTransferVoucher(transfer, namesFor(list, transfer), from, to);
    if (voucher.blocker) void showAlert('Voucher', voucher.blocker);
    else await shareBalanceTransferVoucherPdf(voucher.named, from, to);
  },
);

export const exportBalanceTransferVoucherImage = voucherAction(
  'Could not export voucher.',
  async (list, transfer, from, to) => {
    const { prepareTransferVoucher } = await writers.load();
    const { blocker, model } = prepareTransferVoucher(transfer, namesFor(list, transfer), from, to);
    if (blocker) {
      void showAlert('Voucher', blocker);
      return;
    }
    try {
      await new Promise<void>((settle) => list.write(transferVoucherPictureSlice, { picture: { model, settle } }));
    } finally {
      list.write(transferVoucherPictureSlice, { picture: null });
    }
  },
);

export const exportBalanceTransferExcel = voucherAction(
  'Could not create Excel file.',
  async (_list, transfer, from, to) => {
    const { shareTransferWorkbook } = await writers.load();
    await shareTransferWorkbook(transfer, from, to);
  },
);
