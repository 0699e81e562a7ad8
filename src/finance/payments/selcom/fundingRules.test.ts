/*
 * Checks the rules for the funding form and the way its draft is stored. The sources are built
 * with the reader that also reads server rows, so defaults such as the currency TZS are part of
 * what is tested.
 */
import { emptySelcomFundDraft, parseSelcomFundDraft, serializeSelcomFundDraft } from './fundingDraft';
import {
  canRecordSelcomFunding,
  compactFundingSummary,
  fundingReviewReady,
  readFundingSource,
  visibleFundingSources,
} from './fundingRules';

/**
 * The balance is one shilling below the refused amount of 500,001.
 */
const BANK = readFundingSource({ id: 1, name: 'Operations', number: '0661 923 6980', available: 500_000 });
const DOLLARS = readFundingSource({ id: 2, name: 'Dollars', available: '500.50', currency: 'USD', payable_debt: 20 });
const TEST = readFundingSource({ id: 3, name: 'Trial', qa: true });

// The order of the checks matters: date, then amount, then reference. An empty amount with the
// date "2026-3-5" reports the date, and 500,001 without a reference reports the amount.
it.each([
  ['12,000', '2026-03-05', 'SLIP', ''],
  ['500,001', '2026-03-05', '', 'Not enough available funds. Available TZS 500,000.'],
  ['1.200.000', '2026-03-05', 'SLIP', 'Enter an amount greater than zero.'],
  ['', '2026-03-05', 'SLIP', 'Enter an amount greater than zero.'],
  ['', '2026-3-5', 'SLIP', 'Enter the transfer date.'],
  ['5', '2026-03-05', ' ab ', 'Reference is too short.'],
  ['5', '2026-03-05', 'OPENING RECLASS 7', 'Do not use the opening reclass for a new deposit.'],
])('reviews "%s" of %s with the reference "%s"', (amount, date, reference, issue) => {
  expect(fundingReviewReady({ amount, date, reference }, BANK)).toBe(issue);
});

// "9236-980" is reduced to 9236980, which is part of 06619236980. "disposable" is in no field, but
// the search adds it for test records. A blank search matches every source.
it.each([
  ['9236-980', [BANK]],
  ['disposable', [TEST]],
  [' ', [BANK, DOLLARS, TEST]],
])('finds sources by "%s"', (search, found) => {
  expect(visibleFundingSources([BANK, DOLLARS, TEST], search)).toEqual(found);
});

it('names the currency of a source', () => {
  expect(compactFundingSummary(DOLLARS)).toMatchObject({
    available: 'Available USD 500.50',
    payable: 'Payable debt USD 20 is not funding.',
  });
});

// "Super-Admin" passes because it contains "admin" once it is in lower case. "management" contains
// none of the accepted words.
it('lets those record who pay', () => {
  const roles = [['viewer', ' Super-Admin '], 'finance', 'management', []];
  expect(roles.map(canRecordSelcomFunding)).toEqual([true, true, false, false]);
});

// An unknown kind becomes "bank" and a numeric amount becomes text. The space after the reference
// survives.
it('reads only drafts with an id back from the device, as they were typed', () => {
  const draft = emptySelcomFundDraft({ reference: 'SLIP 1 ', amount: 5000, kind: 'cash', reviewing: true });
  expect(draft).toMatchObject({ reference: 'SLIP 1 ', amount: '5000', kind: 'bank' });
  expect(parseSelcomFundDraft(serializeSelcomFundDraft(draft))).toEqual(draft);
  expect(['', 'null', '{', '{"submissionId":"abc"}'].map(parseSelcomFundDraft)).toEqual([null, null, null, null]);
});
