import type { PersonalFinanceVoucherModel } from '@/reports/personal/personalFinanceVoucher';

/** Takes a picture of a voucher and shares it. Resolves when the share sheet is closed. */
type TakePicture = (model: PersonalFinanceVoucherModel) => Promise<void>;

let take: TakePicture | null = null;

/** The chat registers its function for pictures while it's mounted, because it has to draw the voucher. */
export function registerVoucherPictures(next: TakePicture | null): void {
  take = next;
}

export async function takeVoucherPicture(model: PersonalFinanceVoucherModel): Promise<void> {
  if (!take) throw new Error('Could not prepare voucher image.');
  await take(model);
}
