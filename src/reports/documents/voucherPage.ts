import type { ReportPictureRow } from '@/reports/sharing/pictureLines';

/** What a voucher says, on paper and on a picture alike: the company's name and logo come by themselves. */
export interface VoucherPage {
  readonly documentType: string;
  readonly title: string;
  readonly amountLabel: string;
  readonly amount: string;
  readonly lines: readonly ReportPictureRow[];
  /** The address of a photo of the proof. */
  readonly pictureUri: string | null;
}

/** The lines that a voucher shows only when there is something to say. */
export function filledVoucherLines(lines: Readonly<Record<string, string | null>>): readonly ReportPictureRow[] {
  return Object.entries(lines).flatMap(([label, text]) => {
    const value = text?.trim();
    return value ? [{ label, value }] : [];
  });
}
