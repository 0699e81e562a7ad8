import { useState } from 'react';

import { PersonalFinanceVoucherSnapHost } from '@/reports/personal/PersonalFinanceVoucherSnapHost';
import type { PersonalFinanceVoucherModel } from '@/reports/personal/personalFinanceVoucher';
import type { PictureHost } from '@/reports/sharing/PictureCaptureHost';
import { useListState } from '@/resource-list/engine/useOpenList';

import { personalVoucherSlice } from './personalVouchers';

/** Draws a voucher off-screen, and takes and shares its picture. */
export function PersonalVoucherPicture() {
  const { picture } = useListState((list) => list.read(personalVoucherSlice));
  const [taken] = useState(() => new WeakSet<object>());
  const take = (host: PictureHost<PersonalFinanceVoucherModel> | null) => {
    if (!host || !picture || taken.has(picture)) return;
    taken.add(picture);
    picture.settle(host.captureAndShare(picture.model));
  };
  return picture && <PersonalFinanceVoucherSnapHost ref={take} />;
}
