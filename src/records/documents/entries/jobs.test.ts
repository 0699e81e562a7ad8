/*
 * Joins the lines of garage jobs and compares the whole list, so lines outside a job must come
 * through untouched and in order.
 */
import { withJobsJoined } from './jobs';

// In the first case 45,000 + 80,000 matches the sub-total, then 22,500 of VAT moves the end on to
// the job total of 147,500. The last line repeats that sum without new costs, so it stays outside.
test.each<[string, readonly string[], readonly string[]]>([
  [
    'parts and labour become one cost, with the VAT below them',
    [
      ...['Job card 7712   11 Oct   Reg. T 403 DGH', 'Nozzle test', 'Parts 3 x 15,000  45,000', 'Labour  80,000'],
      ...['Sub-total  125,000', 'VAT 18%  22,500', 'Job total  147,500', 'TOTAL OF 1 JOB  147,500'],
    ],
    ['7712 11 Oct T 403 DGH Nozzle test, Parts, Labour, VAT, 147,500', 'TOTAL OF 1 JOB  147,500'],
  ],
  [
    'beside such a job, parts alone are one cost, too, but what a trip has cost stays apart',
    [
      ...['T 403 DGH', 'Maelezo  Kiasi', 'Parts  45,000', 'Labour  80,000', 'Total  125,000'],
      ...['T 671 DXT', 'Bracket  60,000', 'Bolts  21,000', 'Total  81,000'],
      ...['T 105 DYL', 'Parking  20,000', 'Toll  35,000', 'Total  55,000'],
    ],
    [
      ...['T 403 DGH Parts, Labour, 125,000', 'T 671 DXT Bracket, Bolts, 81,000'],
      ...['T 105 DYL', 'Parking  20,000', 'Toll  35,000', 'Total  55,000'],
    ],
  ],
  ['what a trip has cost stays apart', ['T 403 DGH', 'Parking  20,000', 'Toll  35,000', 'Total  55,000'], []],
  ['work without a total stays apart', ['T 403 DGH', 'Parts  45,000', 'Labour  80,000'], []],
])('%s', (_, lines, joined) => {
  // An empty expectation means that the lines come back unchanged.
  expect(withJobsJoined(lines)).toEqual(joined.length > 0 ? joined : lines);
});
