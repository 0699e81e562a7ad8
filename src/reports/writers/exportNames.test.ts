import { safeExportFileBase, safeExportFileName } from './exportNames';

it.each([
  ['Payments - 5/3/2026 (all).pdf', 'Payments_5_3_2026_all_pdf'],
  ['Wakala wa Ngũgĩ É', 'Wakala_wa_Ngũgĩ_É'],
  ['Ελλάδα 🚚 Dar', 'Dar'],
  [' --- ', 'export'],
  [undefined, 'export'],
])('makes %p the file name %p', (text, name) => {
  expect(safeExportFileName(text)).toBe(name);
});

it('cuts a file base at 48 characters', () => {
  expect(safeExportFileBase(`${'a'.repeat(47)} and more`)).toBe(`${'a'.repeat(47)}_`);
});
