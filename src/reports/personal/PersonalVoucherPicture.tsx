import { useState } from 'react';

import type { PictureHost } from '@/reports/sharing/PictureCaptureHost';

import { PersonalFinanceVoucherSnapHost } from './PersonalFinanceVoucherSnapHost';
import type { PersonalFinanceVoucherModel } from './personalFinanceVoucher';

export interface VoucherPicture {
  readonly model: PersonalFinanceVoucherModel;
  /** Called with how it ended. */
  settle(picture: Promise<void>): void;
}

/** Draws a voucher off-screen, and takes and shares its picture. */
export function PersonalVoucherPicture({ picture }: { readonly picture: VoucherPicture }) {
  const [taken] = useState(() => new WeakSet<object>());
  const take = (host: PictureHost<PersonalFinanceVoucherModel> | null) => {
    if (!host || taken.has(picture)) return;
    taken.add(picture);
    picture.settle(host.captureAndShare(picture.model));
  };
  return <PersonalFinanceVoucherSnapHost ref={take} />;
}
