import { currentDialog, subscribeDialogs } from '@/platform/dialogs';
import { subscribeNativeChromeRestore } from '@/reports/sharing/nativeChrome';
import { shareNativeFile } from '@/reports/sharing/nativeShareSheet';
import { withWhatsAppShareTarget } from '@/reports/sharing/shareTarget';

import { copiedTexts } from '../../../test/platform/clipboard';
import { storedFiles } from '../../../test/platform/fileStore';
import { setShareSheet, sharedFiles } from '../../../test/platform/shareSheet';
import { bytesToBase64 } from './base64';
import { shareReportCsv } from './csvShare';
import { shareAttachmentFromBase64 } from './fileHandoff';
import {
  shareReportXlsx,
  shareReportXlsxZip,
  shareReportXlsxZipByEmail,
  shareTrackingReportXlsx,
} from './workbookShare';

beforeEach(() => {
  setShareSheet();
  storedFiles.clear();
});

const sheets = [{ name: 'A', rows: [['x']] }];
const files = [{ name: 'A', sheets }];

it('hands over each new file with its type and title', async () => {
  await shareReportXlsx(sheets, 'Payments');
  await shareTrackingReportXlsx([['S/N', 'Truck']], 'Tracking');
  await shareReportXlsxZip(files, 'Owners', { shareTarget: 'whatsapp' });
  await withWhatsAppShareTarget(() => shareReportCsv('"a"', 'Routes', undefined, { reportTitle: 'Routes of March' }));
  expect(
    sharedFiles.map(({ location, mimeType, dialogTitle }) => [location.replace(/\d{13}/, 'T'), mimeType, dialogTitle]),
  ).toEqual([
    ['file:///cache/Payments-T.xlsx', 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet', 'Excel'],
    ['file:///cache/Tracking-T.xlsx', 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet', 'Excel'],
    ['file:///cache/Owners-T.zip', 'application/zip', 'WhatsApp — Owners (ZIP)'],
    ['file:///cache/Routes-T.csv', 'text/csv', 'WhatsApp — Routes of March (CSV)'],
  ]);
  expect([...storedFiles.values()].at(-1)).toBe('"a"');
});

it('keeps the name and the bytes of an attachment', async () => {
  const bytes = Uint8Array.from({ length: 60_000 }, (_, index) => index % 251);
  const inLines = bytesToBase64(bytes).replace(/.{76}/g, '$&\r\n');
  await shareAttachmentFromBase64(inLines, 'Taarifa 3/2026.pdf');
  expect(storedFiles.get('file:///cache/Taarifa 3_2026.pdf')).toBe(Buffer.from(bytes).toString('latin1'));
  expect(sharedFiles[0]).toMatchObject({ mimeType: 'application/octet-stream', dialogTitle: 'Taarifa 3_2026.pdf' });
  for (const damaged of ['<html>404</html>', 'AQI', '']) {
    await expect(shareAttachmentFromBase64(damaged, 'x.pdf')).rejects.toThrow('This file arrived damaged.');
  }
  expect(storedFiles.size).toBe(1);
});

it('takes a closed share sheet for no failure, and anything else for one', async () => {
  let restores = 0;
  const stop = subscribeNativeChromeRestore(() => {
    restores += 1;
  });
  setShareSheet({ failure: new Error('User did not share') });
  await shareNativeFile('file:///a');
  expect(restores).toBe(2);
  setShareSheet({ failure: new Error('Disk full') });
  await expect(shareNativeFile('file:///a')).rejects.toThrow('Disk full');
  setShareSheet({ available: false });
  await expect(shareNativeFile('file:///a')).rejects.toThrow('Sharing haijapatikana kwenye kifaa hiki.');
  expect(restores).toBe(6);
  stop();
});

it('asks for a valid e-mail recipient and says what to do next', async () => {
  const mail = { files, fileBase: 'export' };
  await expect(shareReportXlsxZipByEmail({ ...mail, recipients: ['juma@harbo', 'a b@c.d'] })).rejects.toThrow(
    'Add at least one valid email address.',
  );
  expect(storedFiles.size).toBe(0);

  const done = shareReportXlsxZipByEmail({
    ...mail,
    recipients: [' juma@harbo.example', 'juma@harbo.example ', 'x@y.z'],
  });
  await new Promise<void>((resolve) => subscribeDialogs(resolve));
  expect(copiedTexts).toEqual(['juma@harbo.example,x@y.z']);
  expect(sharedFiles).toMatchObject([{ mimeType: 'application/zip', dialogTitle: 'Financial export ZIP' }]);
  const dialog = currentDialog();
  expect(dialog?.title).toBe('Share by email');
  expect(dialog?.message).toContain('\nTo: juma@harbo.example,x@y.z\n\nRecipients copied to clipboard.');
  for (const choice of dialog?.choices ?? []) dialog?.answer(choice);
  await done;
});
