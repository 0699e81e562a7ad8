import {
  financeListRowYmd,
  formatDisplayDateOnly,
  formatIsoDateTime,
  itemTimestamp,
  ymdFromRowValue,
  ymdFromUnknownDate,
} from './rowDates';

it.each([
  ['1989-12-31', null],
  ['2026-13-01', null],
  ['2026-02-31', '2026-02-31'],
  [' 2026-03-05T23:30:00Z ', '2026-03-05'],
  ['5 Mar 2026 10:00', '2026-03-05'],
  [new Date(2026, 2, 5, 23).getTime(), '2026-03-05'],
  [0, null],
  ['', null],
  [true, null],
])('reads the day of %j', (value, day) => {
  expect(ymdFromUnknownDate(value)).toBe(day);
});

it('dates a row by its first readable date, and orders undated ones by number', () => {
  expect(itemTimestamp({ created_at: 'soon', date: '2026-01-02 10:00:00' })).toBe(new Date(2026, 0, 2, 10).getTime());
  expect([{ id: 417 }, { id: 'b7e1' }, {}].map(itemTimestamp)).toEqual([417, 0, 0]);
});

it('places an invoice by its own date alone', () => {
  const row = { invoice_date: '', date: '2026-01-02', created_at: '2026-01-03T12:00:00Z' };
  expect([financeListRowYmd(row, '/invoices'), financeListRowYmd(row, '/expenses')]).toEqual([null, '2026-01-03']);
});

it('shows a date that it cannot read as it stands', () => {
  expect(['1985-03-01T10:00', ' soon ', null].map((value) => formatDisplayDateOnly(value))).toEqual([
    '1985-03-01',
    'soon',
    '—',
  ]);
  expect([' soon ', null].map(formatIsoDateTime)).toEqual(['soon', '-']);
  expect(['2026-03-05T10:20:00Z', '2026-03-05'].map(formatIsoDateTime)).toEqual(['5 Mar 2026, 13:20', '5 Mar 2026']);
});

it.each([
  [1_772_700_000, '2026-03-05'],
  ['1772700000000', '2026-03-05'],
  ['5/3/2026', '2026-03-05'],
  ['2026-03-05 23:30', '2026-03-05'],
  [{ date: '', formatted: '05-03-2026' }, '2026-03-05'],
  [123, ''],
  [1e300, ''],
  ['soon', ''],
  [null, ''],
])('finds the day of %j', (value, day) => {
  expect(ymdFromRowValue(value)).toBe(day);
});
