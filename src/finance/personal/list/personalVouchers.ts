import { parseApiError } from '@/core/http/errorSentences';
import { showAlert } from '@/platform/dialogs';
import { enrichPersonalFinanceItemWithRefs } from '@/records/expenses/personal/personalRefs';
import type { VoucherPictureRequest } from '@/reports/personal/PersonalVoucherPicture';
import type { ListSlice, OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';
import { lazyCode } from '@/ui/lazy/lazyCode';

import { isPersonalRevenues } from './personalLists';
import { getPersonalNameLookups } from './personalNames';

const vouchers = lazyCode(async () => await import('@/reports/personal/personalFinanceVoucher'));
const documents = lazyCode(async () => await import('@/reports/documents/documentPdfs'));

interface VoucherState {
  /** Row id of the record whose voucher is being exported as a picture, or empty. */
  readonly exportingId: string;
  /** The voucher that is being drawn off-screen, or null. */
  readonly picture: VoucherPictureRequest | null;
}

export const personalVoucherSlice: ListSlice<VoucherState> = {
  id: 'personalVouchers',
  createInitialState: () => ({ exportingId: '', picture: null }),
};

/** What the PDF and the picture of a voucher are made from. */
function voucherOf(list: OpenList, record: Row) {
  const { props, flags } = list.getSetup();
  const names = getPersonalNameLookups(list);
  const kind = isPersonalRevenues(flags) ? 'revenue' : 'expense';
  return [enrichPersonalFinanceItemWithRefs(record, names), props.primaryKey ?? 'description', kind, names] as const;
}

export async function exportPersonalVoucherPicture(list: OpenList, record: Row): Promise<void> {
  if (list.read(personalVoucherSlice).exportingId) return;
  list.write(personalVoucherSlice, { exportingId: list.rowId(record) });
  try {
    const { getPersonalFinanceVoucherModel } = await vouchers.load();
    const model = getPersonalFinanceVoucherModel(...voucherOf(list, record));
    await new Promise<void>((settle) => list.write(personalVoucherSlice, { picture: { model, settle } }));
  } catch (error) {
    void showAlert('Export failed', parseApiError(error, 'Unable to export voucher picture.'));
  } finally {
    list.write(personalVoucherSlice, { exportingId: '', picture: null });
  }
}

export async function exportSinglePersonalPdf(list: OpenList, record: Row): Promise<void> {
  try {
    const { sharePersonalFinanceVoucherPdf } = await documents.load();
    await sharePersonalFinanceVoucherPdf(...voucherOf(list, record));
  } catch (error) {
    void showAlert('Export failed', parseApiError(error, 'Unable to create PDF.'));
  }
}
