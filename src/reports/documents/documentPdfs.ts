import type { JsonRecord } from '@/core/json/jsonRecord';
import type { PersonalFinanceRefLookups } from '@/records/expenses/personal/personalRefs';
import { bankAccountCustomerDetailFileSlug, buildBankAccountCustomerDetailModel } from '@/reports/bank/bankDetails';
import { buildBankAccountCustomerDetailHtml } from '@/reports/bank/bankDetailsHtml';
import type { PurchaseOrderAudience } from '@/reports/orders/purchaseOrderFields';
import {
  buildPurchaseOrderHtml,
  purchaseOrderPageLayout,
  purchaseOrderPdfFileSlug,
  purchaseOrderPdfShareTitle,
} from '@/reports/orders/purchaseOrderHtml';
import {
  buildPersonalFinanceVoucherHtml,
  type PersonalFinanceKind,
  personalFinanceVoucherFileBase,
} from '@/reports/personal/personalFinanceVoucher';
import { loadHarboLogoDataUri, loadLogoForReport } from '@/reports/sharing/companyLogo';
import type { ShareTitleOptions } from '@/reports/sharing/shareTarget';
import {
  buildTrackingReportHtml,
  type TrackingReportInput,
  trackingReportLayout,
} from '@/reports/tracking/trackingReportHtml';
import { balanceTransferExportFileSlug } from '@/reports/transfers/balanceTransferNames';
import { buildBalanceTransferVoucherHtml } from '@/reports/transfers/balanceTransferVoucher';
import { buildCashTransferVoucherHtml, CASH_TRANSFER_VOUCHER_TITLE } from '@/reports/transfers/cashTransferVoucher';
import type { OptionalTransferLedger } from '@/reports/transfers/transferLedgers';
import { sharePrintableHtml } from '@/reports/writers/printableHtml';

/**
 * The functions in this file each share one document as a PDF, and return when the share sheet has closed. Callers show
 * the errors.
 */

export async function sharePurchaseOrderPdf(
  order: JsonRecord,
  audience: PurchaseOrderAudience = 'supplier',
): Promise<void> {
  const html = buildPurchaseOrderHtml(order, audience, await loadHarboLogoDataUri());
  await sharePrintableHtml(
    { html, layout: purchaseOrderPageLayout(order) },
    purchaseOrderPdfFileSlug(order, audience),
    { reportTitle: purchaseOrderPdfShareTitle(order, audience) },
  );
}

export async function shareBalanceTransferVoucherPdf(
  transfer: JsonRecord,
  from?: OptionalTransferLedger,
  to?: OptionalTransferLedger,
): Promise<void> {
  const html = buildBalanceTransferVoucherHtml(transfer, from, to, await loadHarboLogoDataUri());
  await sharePrintableHtml({ html }, balanceTransferExportFileSlug(transfer));
}

export async function shareCashTransferVoucherPdf(transfer: JsonRecord): Promise<void> {
  const html = buildCashTransferVoucherHtml(transfer, await loadHarboLogoDataUri());
  await sharePrintableHtml({ html }, CASH_TRANSFER_VOUCHER_TITLE, { reportTitle: CASH_TRANSFER_VOUCHER_TITLE });
}

export async function shareBankAccountCustomerDetailPdf(account: JsonRecord, label: string): Promise<void> {
  const html = buildBankAccountCustomerDetailHtml(buildBankAccountCustomerDetailModel(account));
  await sharePrintableHtml({ html }, bankAccountCustomerDetailFileSlug(label));
}

export async function sharePersonalFinanceVoucherPdf(
  record: JsonRecord,
  titleField: string,
  kind: PersonalFinanceKind,
  lookups?: PersonalFinanceRefLookups,
): Promise<void> {
  const html = buildPersonalFinanceVoucherHtml(record, titleField, kind, await loadHarboLogoDataUri(), lookups);
  await sharePrintableHtml({ html }, personalFinanceVoucherFileBase(record, titleField, kind, lookups));
}

export interface TrackingReportPdfInput
  extends Omit<TrackingReportInput, 'logoDataUri'>,
    Pick<ShareTitleOptions, 'shareTarget'> {
  readonly fileBase: string;
}

export async function shareTrackingReportPdf({
  fileBase,
  shareTarget,
  ...report
}: TrackingReportPdfInput): Promise<void> {
  const html = buildTrackingReportHtml({ ...report, logoDataUri: await loadLogoForReport() });
  const document = { html, landscape: true, layout: trackingReportLayout(report) };
  await sharePrintableHtml(document, fileBase, { reportTitle: report.title, shareTarget });
}

/** Pictures of these documents are captured from their cards on the screen. */
async function refusePicture(): Promise<never> {
  throw new Error('Use the native snapshot exporter for image sharing.');
}

export const shareBalanceTransferVoucherImage = refusePicture;
export const shareBankAccountCustomerDetailImage = refusePicture;
export const sharePersonalFinanceVoucherImage = refusePicture;
export const shareCashTransferVoucherImage = shareCashTransferVoucherPdf;
