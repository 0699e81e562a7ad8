import { parseApiError } from '@/core/http/errorSentences';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { showAlert } from '@/platform/dialogs';
import type { RowAction } from '@/resource-list/contract/cardHeader';
import type { ListSlice, OpenList } from '@/resource-list/contract/openList';
import { lazyCode } from '@/ui/lazy/lazyCode';

const documents = lazyCode(async () => await import('@/reports/documents/documentPdfs'));

/** Row id of the transfer whose voucher is being prepared, or empty. */
export const transferVoucherSlice: ListSlice<{ readonly preparing: string }> = {
  id: 'transferVouchers',
  createInitialState: () => ({ preparing: '' }),
};

export async function shareTransferVoucher(list: OpenList, transfer: JsonRecord): Promise<void> {
  if (list.read(transferVoucherSlice).preparing) return;
  list.write(transferVoucherSlice, { preparing: list.rowId(transfer) || 'voucher' });
  try {
    const { shareCashTransferVoucherPdf } = await documents.load();
    await shareCashTransferVoucherPdf(transfer);
  } catch (error) {
    void showAlert('Export failed', parseApiError(error, 'Could not export voucher.'));
  } finally {
    list.write(transferVoucherSlice, { preparing: '' });
  }
}

export const exportCashTransferVoucherImage: RowAction = (list, transfer) => void shareTransferVoucher(list, transfer);
