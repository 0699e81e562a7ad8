import { useEffect, useState } from 'react';

import type { VoucherPicture } from '@/reports/personal/PersonalVoucherPicture';
import { lazyPart } from '@/ui/lazy/lazyPart';

import { registerVoucherPictures } from '../money/personal/voucherPictures';

const Picture = lazyPart(
  async () => (await import('@/reports/personal/PersonalVoucherPicture')).PersonalVoucherPicture,
);

/** Draws vouchers that the user wants as a picture. */
export function VoucherPictures() {
  const [picture, setPicture] = useState<VoucherPicture | null>(null);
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
