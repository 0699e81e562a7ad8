import { useEffect, useState } from 'react';

import type { VoucherPictureRequest } from '@/reports/personal/PersonalVoucherPicture';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';

import { registerVoucherPictures } from '../money/personal/voucherPictures';

const Picture = createLazyComponent(
  async () => (await import('@/reports/personal/PersonalVoucherPicture')).PersonalVoucherPicture,
);

/** Draws vouchers that the user wants as a picture. */
export function VoucherPictures() {
  const [picture, setPicture] = useState<VoucherPictureRequest | null>(null);
  useEffect(() => {
    registerVoucherPictures(async (model) => {
      try {
        await new Promise<void>((settle) => setPicture({ model, settle }));
      } finally {
        setPicture(null);
      }
    });
    return () => registerVoucherPictures(null);
  }, []);
  return picture && <Picture picture={picture} />;
}
