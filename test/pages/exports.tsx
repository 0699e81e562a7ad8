import { useState } from 'react';
import { Pressable, ScrollView, StyleSheet, Text } from 'react-native';

import type { PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { GlobalReportPictureCapture } from '@/reports/sharing/GlobalReportPictureCapture';
import { shareNumberedReportPictures, shareReportPicture } from '@/reports/sharing/reportPictures';
import { shareBrandedTransferVoucherImageWeb, sharePlainBankDetailImageWeb } from '@/reports/sharing/webPictures';
import { bytesToBase64 } from '@/reports/writers/base64';
import { csvCell } from '@/reports/writers/csv';
import { shareReportCsv } from '@/reports/writers/csvShare';
import { shareAttachmentFromBase64 } from '@/reports/writers/fileHandoff';
import type { ReportSheet } from '@/reports/writers/reportModel';
import { shareReportPdf } from '@/reports/writers/reportPdf';
import { shareReportXlsx, shareReportXlsxZip, shareTrackingReportXlsx } from '@/reports/writers/workbookShare';
import { PRINTED_INFORMATION, printedPayments, printedTransfers } from './exports/printedReports';

const PAYMENTS: ReportSheet = {
  name: 'Payments',
  rows: [
    ['Report', 'Supplier payments, March 2026'],
    ['Generated', '2026-03-31'],
    [],
    ['Date', 'Supplier', 'Truck', 'Amount (TZS)', 'Narration'],
    ['2026-03-02', 'Wakala wa Mizigo & Wenzake', 'T 123 ABC', 'TZS 1,250,000', 'Mafuta – Tunduma'],
    ['2026-03-09', 'Duka la "Ngũgĩ" <Spares>', 'T 456 DEF', '380,500', '=SUM(D5:D6)'],
    ['Grand total', '', '', '1,630,500', ''],
  ],
  freezeRows: 4,
  autoFilter: true,
  hyperlinks: [{ r: 4, c: 1, targetSheet: 'Suppliers', tooltip: 'Open the supplier' }],
};
const VOUCHER_LINES = [
  { label: 'From', value: 'Wakala wa Mizigo & Wenzake' },
  { label: 'To', value: 'Société Minière du Katanga' },
  { label: 'Date', value: '2026-03-31' },
];
const SUPPLIERS: ReportSheet = { name: 'Suppliers', rows: [['Supplier'], ['Wakala wa Mizigo & Wenzake']] };

const EXPORTS: Readonly<Record<string, () => Promise<void>>> = {
  Workbook: () => shareReportXlsx([PAYMENTS, SUPPLIERS], 'Supplier_payments'),
  'Tracking workbook': () =>
    shareTrackingReportXlsx(
      [
        ['Tracking report', '2026-03-31'],
        [],
        ['S/N', 'Truck', 'Driver', 'Loading', 'Border', 'Status'],
        ['1', 'T 123 ABC', 'Juma Ally', '2026-03-20', '2026-03-24', 'At Tunduma'],
      ],
      'Tracking_report',
    ),
  'Workbook ZIP': () =>
    shareReportXlsxZip(
      [
        { name: 'Owner summary', sheets: [SUPPLIERS] },
        { name: 'Trucks/T 123 ABC', sheets: [PAYMENTS] },
        { name: 'Trucks/t-123-abc', sheets: [PAYMENTS] },
      ],
      'Owner_report',
    ),
  CSV: () => shareReportCsv(PAYMENTS.rows.map((row) => row.map(csvCell).join(',')).join('\r\n'), 'Supplier_payments'),
  PDF: () =>
    shareReportPdf('Supplier payments, March 2026', [PRINTED_INFORMATION, printedPayments(130)], 'Payments 3/26'),
  'Landscape PDF': () => shareReportPdf('Transfers', [printedTransfers(60)], 'Transfers', { landscape: true }),
  'PDF of many columns': () => shareReportPdf('Transfers', [printedTransfers(90)], 'Many_columns'),
  'Readable PDF': () =>
    shareReportPdf('Payments', [PRINTED_INFORMATION, printedPayments(12)], 'Readable', { readablePrint: true }),
  'PDF of too many pages': () =>
    shareReportPdf(
      'Payments',
      Array.from({ length: 205 }, () => printedPayments(1)),
      'Long',
      { readablePrint: true },
    ),
  'Report picture': () =>
    shareReportPicture('Supplier payments, March 2026', [PRINTED_INFORMATION, printedPayments(20)], 'Payments'),
  'Numbered pictures': () =>
    shareNumberedReportPictures('Payments', [PRINTED_INFORMATION, printedPayments(3)], 'Payments'),
  'Voucher picture': () =>
    shareBrandedTransferVoucherImageWeb({
      rows: VOUCHER_LINES,
      docType: 'Supplier balance transfer',
      title: 'Voucher',
      amountStr: 'TZS 1,250,000.00',
      fileBase: 'Fuel stock / March',
    }),
  'Details picture': () => sharePlainBankDetailImageWeb('Mafuta – Tunduma', VOUCHER_LINES, 'details'),
  Attachment: () => shareAttachmentFromBase64(bytesToBase64(new Uint8Array([1, 2, 3])), 'Taarifa 3/2026.bin'),
};

/** A button for each kind of export. In a browser the file is downloaded, and on a phone the share sheet opens. */
export default function ExportsPage() {
  const styles = useStyles(buildStyles);
  const [failure, setFailure] = useState('');
  return (
    <ScrollView style={styles.page} contentContainerStyle={styles.content}>
      <Text style={styles.label}>{failure}</Text>
      {Object.entries(EXPORTS).map(([name, share]) => (
        <Pressable
          key={name}
          accessibilityRole="button"
          onPress={() => share().catch((error: unknown) => setFailure(String(error)))}
          style={styles.button}
        >
          <Text style={styles.label}>{name}</Text>
        </Pressable>
      ))}
      <GlobalReportPictureCapture />
    </ScrollView>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    page: { flex: 1, backgroundColor: palette.canvas },
    content: { padding: 24, gap: 12 },
    button: { minHeight: 44, justifyContent: 'center' },
    label: { fontSize: 18, color: palette.ink },
  });
