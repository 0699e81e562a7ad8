/*
 * Turns a personal expense or revenue voucher into a picture to share. It gives the generic
 * capture host what is specific to vouchers: the card built from the model's page, the dialog
 * title and the file name. The last two depend on the kind alone, so two expenses share one file
 * name.
 */
import type { Ref } from 'react';

import { VoucherSnapCard } from '@/reports/documents/VoucherSnapCard';
import { PictureCaptureHost, type PictureHost } from '@/reports/sharing/PictureCaptureHost';
import { safeExportFileBase } from '@/reports/writers/exportNames';
import {
  type PersonalFinanceVoucherModel,
  personalFinanceVoucherPage,
  personalFinanceVoucherShareTitle,
} from './personalFinanceVoucher';

export function PersonalFinanceVoucherSnapHost({
  ref,
}: {
  readonly ref: Ref<PictureHost<PersonalFinanceVoucherModel>>;
}) {
  return (
    <PictureCaptureHost
      ref={ref}
      card={(model, onAssetsReady) => (
        <VoucherSnapCard page={personalFinanceVoucherPage(model)} onAssetsReady={onAssetsReady} />
      )}
      dialogTitle={({ kind }) => personalFinanceVoucherShareTitle(kind)}
      fileBase={({ kind }) => safeExportFileBase(personalFinanceVoucherShareTitle(kind))}
      timeOutMessage="Voucher image timed out waiting for logo to load."
      missingViewMessage="Could not prepare voucher image."
    />
  );
}
