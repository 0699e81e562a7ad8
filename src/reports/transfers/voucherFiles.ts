/*
 * Prepares and shares the files of a transfer between two supplier balances: the content of a
 * voucher, a workbook and a PDF with the details. Callers pass the ledgers of both sides, and
 * either may be missing; they go unchanged to the builders, whose sheets or sections are then
 * handed to the writers.
 */
import type { JsonRecord } from '@/core/json/jsonRecord';
import { readBalanceTransferSupplierId } from '@/records/treasury/balanceTransfers';
import { balanceTransferExportFileSlug } from '@/reports/transfers/balanceTransferNames';
import {
  buildBalanceTransferExcelSections,
  buildBalanceTransferExportSheets,
} from '@/reports/transfers/balanceTransferSheets';
import {
  describeBalanceTransferVoucherExportBlocker,
  enrichBalanceTransferRowForVoucher,
  getBalanceTransferVoucherModel,
} from '@/reports/transfers/balanceTransferVoucher';
import type { OptionalTransferLedger } from '@/reports/transfers/transferLedgers';
import { safeExportFileBase } from '@/reports/writers/exportNames';
import { shareReportPdf } from '@/reports/writers/reportPdf';
import { shareReportXlsx } from '@/reports/writers/workbookShare';

export { shareBalanceTransferVoucherPdf } from '@/reports/documents/documentPdfs';

interface KnownNames {
  readonly fromName: string;
  readonly toName: string;
}

/** The content of the voucher. `blocker` says why it can't be made yet, or is null. */
export function prepareTransferVoucher(
  transfer: JsonRecord,
  names: KnownNames,
  from: OptionalTransferLedger,
  to: OptionalTransferLedger,
) {
  // The names must be added first, because the model is read from the enriched record, and the
  // blocker in turn is decided from the model.
  const named = enrichBalanceTransferRowForVoucher(transfer, names);
  const model = getBalanceTransferVoucherModel(named, from, to);
  // The ids come from the transfer as it was passed in. The order of the sides fixes which id is
  // `fromId`.
  const [fromId, toId] = (['from', 'to'] as const).map((side) => readBalanceTransferSupplierId(transfer, side));
  return { named, model, blocker: describeBalanceTransferVoucherExportBlocker(model, fromId, toId) };
}

export async function shareTransferWorkbook(
  transfer: JsonRecord,
  from: OptionalTransferLedger,
  to: OptionalTransferLedger,
): Promise<void> {
  const sheets = buildBalanceTransferExportSheets(transfer, from, to);
  await shareReportXlsx(sheets, safeExportFileBase(balanceTransferExportFileSlug(transfer)));
}

export async function shareTransferDetailsPdf(
  transfer: JsonRecord,
  from: OptionalTransferLedger,
  to: OptionalTransferLedger,
): Promise<void> {
  // The slug serves as the title as it is, but goes through `safeExportFileBase` to become a file
  // name.
  const title = balanceTransferExportFileSlug(transfer);
  await shareReportPdf(title, buildBalanceTransferExcelSections(transfer, from, to), safeExportFileBase(title));
}
