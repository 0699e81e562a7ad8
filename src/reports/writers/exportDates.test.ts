import {
  filterRecordsByStatementRange,
  formatExportDateCell,
  isStatementRangeValid,
  type ListDateFilter,
  listExportDateFilterSummary,
  listExportDateRangeFromFilter,
} from './exportDates';

it.each([
  ['2026-03-05T23:30:00Z', '2026-03-05'],
  ['Mar 5, 2026 10:00', '2026-03-05'],
  [new Date(2026, 2, 5, 23, 59), '2026-03-05'],
  [' Truck 12 ', 'Truck 12'],
  ['  ', ''],
  [null, ''],
])('shows %p in a date cell as %p', (value, shown) => {
  expect(formatExportDateCell(value)).toBe(shown);
});

it('judges records by their first readable date, both bounds included', () => {
  const rows = [
    { id: 1, paid_at: 'soon', date: '2026-03-01' },
    { id: 2, paid_at: '2026-03-31 18:00', date: '2026-01-01' },
    { id: 3, paid_at: '2026-04-01' },
    { id: 4 },
  ];
  const kept = filterRecordsByStatementRange(rows, ['paid_at', 'date'], '2026-03-01', '2026-03-31');
  expect(kept.map((row) => row.id)).toEqual([1, 2]);
  expect(filterRecordsByStatementRange(rows, ['date'], '', undefined)).toBe(rows);
  expect(isStatementRangeValid('2026-04-01', '2026-03-31')).toBe(false);
  expect(isStatementRangeValid('2026-04-01', null)).toBe(true);
});

describe('the date filter of a list export', () => {
  beforeEach(() => jest.useFakeTimers({ now: new Date(2026, 2, 5, 0, 30) }));
  afterEach(() => jest.useRealTimers());

  it.each<[ListDateFilter['mode'], string, string, string | null, string | null, string]>([
    ['all', '2026-01-01', '', null, null, 'All dates (no export date filter)'],
    ['today', '', '', '2026-03-05', '2026-03-05', 'Today (device local calendar)'],
    ['month', '', '', '2026-03-01', '2026-03-05', 'This calendar month (device local calendar)'],
    ['range', ' ', '', null, null, 'Custom range (dates not set — same as All)'],
    [
      'range',
      ' 2026-01-01 ',
      '2026-02-01',
      '2026-01-01',
      '2026-02-01',
      'Custom calendar range 2026-01-01 → 2026-02-01 (inclusive)',
    ],
    ['range', '', '2026-02-01', null, '2026-02-01', 'Up to 2026-02-01 inclusive'],
    ['range', '2026-02-01', '', '2026-02-01', null, 'From 2026-02-01 onward'],
  ])('describes and applies %s from %p to %p', (mode, from, to, fromYmd, toYmd, sentence) => {
    expect(listExportDateRangeFromFilter(mode, { from, to })).toEqual({ fromYmd, toYmd });
    expect(listExportDateFilterSummary(mode, { from, to }, { expenseRowsOnly: true })).toBe(
      `${sentence} (expense rows in export by expense date)`,
    );
  });
});
