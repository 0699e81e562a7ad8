import { useState } from 'react';

import type { PictureHost } from '@/reports/sharing/PictureCaptureHost';

import { PersonalFinanceVoucherSnapHost } from './PersonalFinanceVoucherSnapHost';
import type { PersonalFinanceVoucherModel } from './personalFinanceVoucher';

export interface VoucherPictureRequest {
  readonly model: PersonalFinanceVoucherModel;
  /** Gets a promise that ends or fails with sharing. */
  settle(picture: Promise<void>): void;
}

/** Draws a voucher off-screen and shares a picture of it. */
export function PersonalVoucherPicture({ picture }: { readonly picture: VoucherPictureRequest }) {
  const [taken] = useState(() => new WeakSet<object>());
  const take = (host: PictureHost<PersonalFinanceVoucherModel> | null) => {
    if (!host || taken.has(picture)) return;
    taken.add(picture);
    picture.settle(host.captureAndShare(picture.model));
  };
  return <PersonalFinanceVoucherSnapHost ref={take} />;
}
