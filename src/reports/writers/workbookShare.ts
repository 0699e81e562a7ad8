import { createSessionCheck } from '@/core/http/sessionEpoch';
import { copyToClipboard } from '@/platform/clipboard';
import { showAlert } from '@/platform/dialogs';
import { fileStore } from '@/platform/fileStore';
import { loadHarboLogoDataUri } from '@/reports/sharing/companyLogo';
import { COMPANY_SLOGAN, HARBO_DUZADEZOZ_LIMITED_EXPORT_NAME } from '@/reports/sharing/companyName';
import { FINANCIAL_EXPORT_FROM_EMAIL } from '@/reports/sharing/mailSettings';
import { shareNativeFile } from '@/reports/sharing/nativeShareSheet';
import type { ShareTitleOptions } from '@/reports/sharing/shareTarget';

import { timeStampedFileName } from './exportNames';
import { shareLocalExportFile } from './fileHandoff';
import type { ReportRow, ReportSheet, ReportWorkbookFile } from './reportModel';
import { buildReportWorkbookBytes } from './reportWorkbook';
import { brandedTrackingWorkbookBytes, pngBytesFromDataUri } from './trackingWorkbook';
import { buildReportXlsxZipBytes } from './workbookZip';

const XLSX_TYPE = 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet';
const ZIP_TYPE = 'application/zip';

export async function shareReportXlsx(
  sheets: readonly ReportSheet[],
  fileBase: string,
  options: ShareTitleOptions = {},
): Promise<void> {
  await shareWorkbook(await buildReportWorkbookBytes(sheets), fileBase, options);
}

export async function shareTrackingReportXlsx(rows: readonly ReportRow[], reportTitle: string): Promise<void> {
  const logo = pngBytesFromDataUri(await loadHarboLogoDataUri());
  const brandRows = [['', '', HARBO_DUZADEZOZ_LIMITED_EXPORT_NAME], ['', '', COMPANY_SLOGAN], []];
  await shareWorkbook(await brandedTrackingWorkbookBytes([...brandRows, ...rows], logo), reportTitle, {});
}

async function shareWorkbook(
  bytes: Uint8Array<ArrayBuffer>,
  fileBase: string,
  { reportTitle, shareTarget }: ShareTitleOptions,
): Promise<void> {
  const location = await fileStore.write(timeStampedFileName(fileBase, '.xlsx'), bytes);
  await shareLocalExportFile(location, XLSX_TYPE, 'xlsx', 'Excel', {
    reportTitle: reportTitle || fileBase,
    shareTarget,
  });
}

export async function shareReportXlsxZip(
  files: readonly ReportWorkbookFile[],
  fileBase: string,
  { reportTitle, shareTarget }: ShareTitleOptions = {},
): Promise<void> {
  const checkSession = createSessionCheck();
  const location = await writeWorkbookZip(files, fileBase);
  // Another user may have signed in while the ZIP file was written.
  checkSession();
  await shareLocalExportFile(location, ZIP_TYPE, 'zip', 'Excel ZIP', {
    reportTitle: reportTitle || fileBase,
    shareTarget,
  });
}

export interface WorkbookZipEmail {
  readonly recipients: readonly string[];
  readonly files: readonly ReportWorkbookFile[];
  readonly fileBase: string;
  /** The share sheet can't pass on `subject` and `body`, so the user types them in the mail app. */
  readonly subject?: string;
  readonly body?: string;
}

/** Prepares an e-mail with the files, which the user sends in their own mail app. */
export async function shareReportXlsxZipByEmail({ recipients, files, fileBase }: WorkbookZipEmail): Promise<void> {
  const addresses = mailAddresses(recipients).join(',');
  if (!addresses) throw new Error('Add at least one valid email address.');
  const location = await writeWorkbookZip(files, fileBase);
  const copied = await copyToClipboard(addresses);
  await shareNativeFile(location, { mimeType: ZIP_TYPE, dialogTitle: 'Financial export ZIP' });
  const advice = copied
    ? 'Recipients copied to clipboard. Choose Mail or Gmail in the share sheet, paste into To, and send.'
    : 'Choose Mail or Gmail in the share sheet, enter the recipients, and send.';
  await showAlert('Share by email', `From: ${FINANCIAL_EXPORT_FROM_EMAIL}\nTo: ${addresses}\n\n${advice}`);
}

function mailAddresses(texts: readonly string[]): readonly string[] {
  const trimmed = texts.map((text) => text.trim());
  return [...new Set(trimmed)].filter((text) => /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(text));
}

async function writeWorkbookZip(files: readonly ReportWorkbookFile[], fileBase: string): Promise<string> {
  const { bytes } = await buildReportXlsxZipBytes(files, fileBase);
  return fileStore.write(timeStampedFileName(fileBase, '.zip'), bytes);
}
