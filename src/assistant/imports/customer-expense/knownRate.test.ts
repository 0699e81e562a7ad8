/*
 * Checks which clauses withoutRateSaid drops as merely telling a dollar rate, what text it hands
 * on, and when it adds a note, for an invoice whose own rate is 2,600.
 */
import type { CustomerExpenseDraft } from './expenseDraft';
import { withoutRateSaid } from './knownRate';

const draft = { request: { content: { exchange_rate_tzs_per_usd: 2600 } } } as unknown as CustomerExpenseDraft;

test.each([
  ['dola ni 2,600 kama kawaida', '', ''],
  ['kwa invoice za dola tumia rate 2600', '', ''],
  ['rate 2600. post zinazowezekana', 'post zinazowezekana', ''],
  // Another rate is told about.
  ['dola tumekubaliana nao 2,650. post zote', 'post zote', 'si 2,650'],
  ['rate ya kopa ni 2,650 kwa dola 1, post zote', 'post zote', 'si 2,650'],
  // An amount, and what is said of a line, must be heard.
  ['dola 2,600 wamelipa', 'dola 2,600 wamelipa', ''],
  ['rate ni 2600 ila ya 671 iache', 'rate ni 2600 ila ya 671 iache', ''],
])('where the invoice has a rate, "%s" says "%s"', (typed, left, told) => {
  const { words, note } = withoutRateSaid(typed, draft);
  // An empty third column demands exactly no note; any other needs only to occur in it, so the
  // rest of the wording may change.
  expect([words, note]).toEqual([left, told ? expect.stringContaining(told) : '']);
});
