import { buildDynamicObjectRowsSheet, exportListDateCell } from './recordSheet';

it('writes every field that any record has', () => {
  const rows = [
    { amount: 1, paid: false },
    { amount: null, created_at: '2026-01-05T10:00:00Z', owner: { id: 1 } },
  ];
  expect(buildDynamicObjectRowsSheet(rows)).toEqual([
    ['amount', 'created at', 'owner', 'paid'],
    [{ text: '1', amount: 1 }, '', '', 'false'],
    ['', '2026-01-05', '{"id":1}', ''],
  ]);
  expect(buildDynamicObjectRowsSheet([])).toEqual([['(no rows)']]);
  expect(exportListDateCell({ date: ' ', invoice_date: '2026-01-05 10:00' })).toBe('2026-01-05');
});
