import type { ReportPictureRow } from '@/reports/sharing/pictureLines';

/** The content of a voucher, printed or as a picture. The company's name and logo are added automatically. */
export interface VoucherPage {
  readonly documentType: string;
  readonly title: string;
  readonly amountLabel: string;
  readonly amount: string;
  readonly lines: readonly ReportPictureRow[];
  /** Address of the photo that proves the payment. */
  readonly pictureUri: string | null;
}

/** Leaves out lines without a text. */
export function buildVoucherLines(lines: Readonly<Record<string, string | null>>): readonly ReportPictureRow[] {
  return Object.entries(lines).flatMap(([label, text]) => {
    const value = text?.trim();
    return value ? [{ label, value }] : [];
  });
}
