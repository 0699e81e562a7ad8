/*
 * Checks which rate is read from a reply about one deposit into a shilling account, whether it
 * tells the rate or the dollars sold: 26,000,000 / 10,000 = 2,600.
 */
import { exchangeRateSaid } from './exchangeRate';

it.each([
  ['2,600', 26_000_000, 2600],
  ['tulibadilisha kwa 2,600', 7_800_000, 2600],
  ['zilikuwa dola 10,000', 26_000_000, 2600],
  ['dola 3,000', 7_800_000, null],
  ['toa 2,600 petty cash Tunduma', 7_800_000, null],
])('"%s" answers at which rate %d came in: %s', (words, credit, rate) => {
  const bankLine = { id: 'a', number: 1, date: '2026-12-29', narration: 'FOREX SALE', debit: 0, credit };
  const finding = { status: 'unmatched_bank' as const, note: '', asksRate: true as const, bankLine };
  expect(exchangeRateSaid(words, { findings: [finding], currency: 'TZS' })).toBe(rate);
});
