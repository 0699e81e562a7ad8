import { printedDocuments, setHtmlPrinter } from '../../../test/platform/htmlPrinter';
import { setShareSheet, sharedFiles } from '../../../test/platform/shareSheet';
import {
  shareBankAccountCustomerDetailPdf,
  shareCashTransferVoucherImage,
  sharePersonalFinanceVoucherImage,
  sharePurchaseOrderPdf,
  shareTrackingReportPdf,
} from './documentPdfs';

beforeEach(() => {
  setShareSheet();
  setHtmlPrinter();
});

it('shares each document on its page, under its name', async () => {
  await sharePurchaseOrderPdf({ order_number: 'SO/1' });
  await shareCashTransferVoucherImage({});
  await shareBankAccountCustomerDetailPdf({}, 'Main account');
  const filters = { customer: 'All', generated: '2026-01-11', routeTypes: 'All types', items: [] };
  await shareTrackingReportPdf({ ...filters, title: 'Tracking today', fileBase: 'tracking', shareTarget: 'whatsapp' });
  expect(sharedFiles.map(({ location, dialogTitle }) => [location.replace('file:///cache/', ''), dialogTitle])).toEqual(
    [
      ['HARBO_Purchase_Order_SO_1_Supplier.pdf', 'HARBO_Purchase_Order_SO_1_Supplier.pdf'],
      ['Cash_transfer_voucher.pdf', 'Cash_transfer_voucher.pdf'],
      [expect.stringMatching(/Main_account.*\.pdf$/), expect.anything()],
      ['tracking.pdf', 'WhatsApp — Tracking today (PDF)'],
    ],
  );
  expect(
    printedDocuments.map(({ html, page }) => [html.includes('<img'), page.width, Math.round(page.margins.top)]),
  ).toEqual([
    [true, undefined, 45],
    [true, undefined, 23],
    [false, undefined, 23],
    [true, 792, 23],
  ]);
});

it('leaves pictures to the cards on the screen', async () => {
  await expect(sharePersonalFinanceVoucherImage()).rejects.toThrow('Use the native snapshot exporter');
});
