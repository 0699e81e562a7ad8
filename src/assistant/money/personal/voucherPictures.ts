import type { PersonalFinanceVoucherModel } from '@/reports/personal/personalFinanceVoucher';

/** Takes a picture of a voucher and shares it; ends when the share sheet has closed. */
type TakePicture = (model: PersonalFinanceVoucherModel) => Promise<void>;

let take: TakePicture | null = null;

/** The chat draws the vouchers while it is mounted. */
export function registerVoucherPictures(next: TakePicture | null): void {
  take = next;
}

export async function takeVoucherPicture(model: PersonalFinanceVoucherModel): Promise<void> {
  if (!take) throw new Error('Could not prepare voucher image.');
  await take(model);
}
