import { read } from '@e965/xlsx';
import { unzipSync } from 'fflate';
import { buildReportXlsxZipBytes } from './workbookZip';
import { buildStoredZip } from './zipArchive';
import { previewTruckOwnerFullZipLayout, safeZipEntryPath } from './zipNames';

it('gives each workbook an entry of its own, also when two names clean to the same text', async () => {
  const book = (name: string, text: string) => ({ name, sheets: [{ name: 'Sheet', rows: [[text]] }] });
  const { bytes, filename } = await buildReportXlsxZipBytes(
    [book('T 123 ABC', 'first'), book('t-123-abc.XLSX', 'second'), book('Mizigo ya Ngũgĩ/../T 123', 'third')],
    'financial-export',
  );
  const entries = unzipSync(bytes);
  expect(Object.keys(entries)).toEqual(['T_123_ABC.xlsx', 't_123_abc (2).xlsx', 'Mizigo_ya_Ngũgĩ/export/T_123.xlsx']);
  expect(Object.values(entries).map((entry) => read(entry).Sheets.Sheet?.A1.v)).toEqual(['first', 'second', 'third']);
  expect(filename).toMatch(/^financial_export-\d{13}\.zip$/);
});

it('writes an archive without entries as its end record alone', () => {
  expect([...buildStoredZip([])]).toEqual([0x50, 0x4b, 5, 6, ...Array(18).fill(0)]);
});

it.each([
  ['..\\..\\Trucks 2026\\T 1.XLSX', 'export/Trucks_2026/T_1.xlsx'],
  ['/', 'export.xlsx'],
  [`${'a/'.repeat(100)}b`, `${'a/'.repeat(87)}a.xlsx`],
])('stores the path %p as %p', (path, stored) => {
  expect(safeZipEntryPath(path)).toBe(stored);
});

it("tells the layout of an owner's full report before it is built", () => {
  expect(previewTruckOwnerFullZipLayout('', [], null, null).zipBase).toBe('Truck_owner_Full_Report_all_time');
  expect(previewTruckOwnerFullZipLayout('Juma & Co', ['T 1', 't-1'], '2026-01-01', '2026-03-31')).toEqual({
    zipBase: 'Juma_Co_Full_Report_20260101_20260331',
    entries: ['Owner_Summary.xlsx', 'Trucks/T_1_Full_Report.xlsx', 'Trucks/t_1_Full_Report (2).xlsx'],
  });
});
