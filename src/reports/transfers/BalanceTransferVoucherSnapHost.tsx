import type { Ref } from 'react';

import { VoucherSnapCard } from '@/reports/documents/VoucherSnapCard';
import { PictureCaptureHost, type PictureHost } from '@/reports/sharing/PictureCaptureHost';
import { safeExportFileBase } from '@/reports/writers/exportNames';
import { balanceTransferVoucherFileSlugFromModel } from './balanceTransferNames';
import { type BalanceTransferVoucherModel, balanceTransferVoucherPage } from './balanceTransferVoucher';

export function BalanceTransferVoucherSnapHost({
  ref,
}: {
  readonly ref: Ref<PictureHost<BalanceTransferVoucherModel>>;
}) {
  return (
    <PictureCaptureHost
      ref={ref}
      card={(model, onAssetsReady) => (
        <VoucherSnapCard page={balanceTransferVoucherPage(model)} waitsForPicture onAssetsReady={onAssetsReady} />
      )}
      dialogTitle={balanceTransferVoucherFileSlugFromModel}
      fileBase={(model) => safeExportFileBase(balanceTransferVoucherFileSlugFromModel(model))}
      timeOutMessage="Voucher image timed out waiting for logo to load."
      missingViewMessage="Could not prepare voucher image."
    />
  );
}
