import { useState } from 'react';

import type { PictureHost } from '@/reports/sharing/PictureCaptureHost';
import { BalanceTransferVoucherSnapHost } from '@/reports/transfers/BalanceTransferVoucherSnapHost';
import type { BalanceTransferVoucherModel } from '@/reports/transfers/balanceTransferVoucher';
import { useListState } from '@/resource-list/engine/useOpenList';

import { transferVoucherPictureSlice } from './transferVouchers';

/** Draws a voucher off-screen and shares it as a picture. */
export function TransferPicture() {
  const { picture } = useListState((list) => list.read(transferVoucherPictureSlice));
  const [taken] = useState(() => new WeakSet<object>());
  const take = (host: PictureHost<BalanceTransferVoucherModel> | null) => {
    if (!host || !picture || taken.has(picture)) return;
    taken.add(picture);
    picture.settle(host.captureAndShare(picture.model));
  };
  return picture && <BalanceTransferVoucherSnapHost ref={take} />;
}
