import { parseDateAlone, parseTime } from './parseTime';

const MIDNIGHT = new Date(2026, 2, 5).getTime();
const MORNING = new Date(2026, 2, 5, 10, 20, 30).getTime();

it.each([
  ['2026-03-05', Date.UTC(2026, 2, 5)],
  ['2026/03/05', MIDNIGHT],
  ['2026-3-5', MIDNIGHT],
  ['03/05/2026', MIDNIGHT],
  ['5 Mar 2026', MIDNIGHT],
  ['05-MAR-26', MIDNIGHT],
  ['March 5, 2026', MIDNIGHT],
  [' 2026-03-05 10:20:30 ', MORNING],
  ['2026-03-05T10:20:30.000000', MORNING],
  ['2026/03/05 10:20:30', MORNING],
  ['Thu, 5 March 2026, 10:20:30 AM', MORNING],
  ['2026-03-05T10:20:30+0300', Date.UTC(2026, 2, 5, 7, 20, 30)],
  ['2026-03-05 10:20:30+03', Date.UTC(2026, 2, 5, 7, 20, 30)],
  ['Thu, 05 Mar 2026 07:20:30 GMT', Date.UTC(2026, 2, 5, 7, 20, 30)],
  ['Thu Mar 05 2026 10:20:30 GMT+0300 (East Africa Time)', Date.UTC(2026, 2, 5, 7, 20, 30)],
  ['0000-00-00 00:00:00', Number.NaN],
  ['2026-13-01', Number.NaN],
  ['25/03/2026', Number.NaN],
  ['2026-03-05-12', Number.NaN],
  ['Truck 12', Number.NaN],
  ['2026', Number.NaN],
  ['', Number.NaN],
])('reads the time %j', (text, time) => {
  expect(parseTime(text)).toBe(time);
});

it('finds the same day in every time zone if there is no time', () => {
  const texts = ['2026-03-05', '2026/03/05', '5 Mar 2026', '2026-03-05 10:20', 'soon'];
  expect(texts.map(parseDateAlone)).toEqual(['2026-03-05', '2026-03-05', '2026-03-05', '', '']);
});
