import type { Ref } from 'react';

import { PictureCaptureHost, type PictureHost } from '@/reports/sharing/PictureCaptureHost';
import { BankAccountDetailSnapCard } from './BankAccountDetailSnapCard';
import {
  type BankAccountCustomerDetail,
  bankAccountCustomerDetailFileSlug,
  bankAccountCustomerDetailShareTitle,
} from './bankDetails';

interface BankAccountDetailSnapHostProps {
  readonly ref: Ref<PictureHost<BankAccountCustomerDetail>>;
}

export function BankAccountDetailSnapHost({ ref }: BankAccountDetailSnapHostProps) {
  return (
    <PictureCaptureHost
      ref={ref}
      card={(model, onAssetsReady) => <BankAccountDetailSnapCard model={model} onAssetsReady={onAssetsReady} />}
      dialogTitle={bankAccountCustomerDetailShareTitle}
      fileBase={({ accountName }) => bankAccountCustomerDetailFileSlug(accountName)}
      timeOutMessage="Bank details image timed out waiting for logo to load."
      missingViewMessage="Could not prepare bank details image."
    />
  );
}
