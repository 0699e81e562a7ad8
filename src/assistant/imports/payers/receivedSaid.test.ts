import { payersOf } from './linePayer';
import { withReceivedSaid } from './receivedSaid';

test.each([
  ['dola 500 zilitoka harbo dollars', 'hela zilitoka harbo dollars'],
  ['weka matumizi, salio bado analo mkononi', 'weka matumizi'],
  // It is no money that anybody was given, or says nothing of an account.
  ['parking 400 kutoka harbo dollars', 'parking 400 kutoka harbo dollars'],
  ['parking ilikuwa 500', 'parking ilikuwa 500'],
])('"%s" is heard as "%s"', (said, heard) => {
  const payers = payersOf([{ id: 'usd', account_name: 'HARBO dollars', currency: 'USD' }]);
  const open = { credits: ['2026-12-20 Nilipewa ofisini USD 500'], payers };
  expect(withReceivedSaid(said, open)).toBe(heard);
});
