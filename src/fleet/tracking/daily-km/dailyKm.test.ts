import {
  buildDailyKmSheet,
  dailyKmFileBase,
  filterDailyKmRows,
  formatKm,
  readDailyKmReport,
  sumDailyKm,
} from './dailyKm';

const { rows } = readDailyKmReport(
  {
    rows: [
      { plate: 'T 1', customer_name: 'Twiga Tiles ', route_type: 'Going ', daily_km: '12.34' },
      { plate: 'T 2', customer_name: 'Twiga Tiles Ltd', route_type: 'service', daily_km: null },
      { plate: 'T 3' },
    ],
  },
  '2026-03-05',
);

it('reads what the server leaves out as not known', () => {
  expect(rows.map(({ routeTypeLabel, dailyKm }) => [routeTypeLabel, formatKm(dailyKm)])).toEqual([
    ['Going', '12.3'],
    ['—', '0'],
    ['—', '0'],
  ]);
});

it('shows one customer’s trucks, and writes their kilometres unrounded', () => {
  const shown = filterDailyKmRows(rows, ' TWIGA tiles', 'going');
  expect(buildDailyKmSheet(shown, 'Twiga Tiles', '2026-03-05').slice(3)).toEqual([
    ['Trucks', 1],
    [],
    expect.arrayContaining(['Daily km']),
    ['T 1', 'Twiga Tiles', '—', 'Going', 12.34, '—', '—'],
  ]);
  expect(sumDailyKm(shown)).toBe(12.34);
  expect(filterDailyKmRows(rows, '—', '')).toEqual([]);
});

it('names the file after the customer, without what no file name takes', () => {
  expect(dailyKmFileBase('A/B  "Traders" é', '2026-03-05')).toBe('daily-km-A_B__Traders__é-2026-03-05');
});
