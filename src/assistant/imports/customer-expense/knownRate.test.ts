import type { CustomerExpenseDraft } from './expenseDraft';
import { withoutKnownRate } from './knownRate';

const draft = { request: { content: { exchange_rate_tzs_per_usd: 2600 } } } as unknown as CustomerExpenseDraft;

test.each([
  ['dola ni 2,600 kama kawaida', ''],
  ['rate 2600. post zinazowezekana', 'post zinazowezekana'],
  // Another rate, an amount, and what is said of a line must be heard.
  ['rate 2,650. post zote', 'rate 2,650. post zote'],
  ['dola 2,600 wamelipa', 'dola 2,600 wamelipa'],
  ['rate ni 2600 ila ya 671 iache', 'rate ni 2600 ila ya 671 iache'],
])('beside the rate that is known, "%s" says "%s"', (words, left) => {
  expect(withoutKnownRate(words, draft)).toBe(left);
});
