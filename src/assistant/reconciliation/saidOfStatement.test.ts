/*
 * Checks that dates vanish from the user's words only if they just tell which statement is meant.
 */
import type { BankReconDraft, BankReconLine } from './reconciliationTypes';
import { withoutOwnPeriod } from './saidOfStatement';

const draft = {
  uploadedLines: ['2026-12-14', '2026-12-16'].map((date) => ({ date }) as BankReconLine),
} as unknown as BankReconDraft;

test.each([
  ['hii ya 14 mpaka 16', true],
  ['QIM shilingi na dola 14-16 dec', true],
  ['usd statement for the week of 14 dec', true],
  ['weka 14-16', false],
  ['ile ya 16 dec', false],
])('"%s" tells only which statement it is: %s', (said, isOwn) => {
  // A digit left over means the date was kept, as in "weka 14-16".
  expect(/\d/.test(withoutOwnPeriod(said, draft))).toBe(!isOwn);
});
