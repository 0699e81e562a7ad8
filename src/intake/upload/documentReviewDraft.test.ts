/*
 * Checks how a draft becomes the fields sent to the server, and which amounts survive when a new
 * document arrives. Both are pure functions, so no requests are needed.
 */
import { readDocumentReview } from './documentReview';
import { buildDocumentReviewEdit, EMPTY_REVIEW_DRAFT, withExtractedAmounts } from './documentReviewDraft';

/**
 * Built through the real reader, so the numeric amount passes through text and back: 250000
 * becomes "250000" in the draft and a number again in the edit.
 */
const review = readDocumentReview({
  id: 'r1',
  extracted: { amount: 250000, date: '2026-12-20', reference: 'TX-1', currency: 'TZS' },
});
const at = (id: string) => ({ id, label: id });

it.each([
  [
    { bank: at('b'), fromSupplier: at('s') },
    { paid_from: 'bank', from_account_id: 'b', from_supplier_id: 's' },
  ],
  [{ fromSupplier: at('s') }, { paid_from: 'supplier', currency: 'TZS', usd_amount: null }],
  [{}, { paid_from: 'none', amount: 250000, date: '2026-12-20', reference: 'TX-1' }],
  [
    { usdAmount: '1,200', rate: '2,500', tzsAmount: '3,000,000' },
    { currency: 'USD', bank_currency: 'USD', usd_amount: 1200, exchange_rate: 2500, tzs_amount: 3_000_000 },
  ],
  [{ action: 'route_expense', route: at('r') }, { route_id: 'r' }],
  [{ action: 'monthly_expense', route: at('r') }, { route_id: null }],
] as const)('sends %j', (typed, sent) => {
  // Only the listed fields are compared, so each row names just those that its case is about.
  expect(
    buildDocumentReviewEdit({ ...withExtractedAmounts(EMPTY_REVIEW_DRAFT, review), ...typed }, review),
  ).toMatchObject(sent);
});

it('never books the next document in the dollars of the one before', () => {
  const before = { ...EMPTY_REVIEW_DRAFT, usdAmount: '1200', rate: '2500', tzsAmount: '3000000', truck: at('t') };
  expect(buildDocumentReviewEdit(withExtractedAmounts(before, review), review)).toMatchObject({
    amount: 250000,
    currency: 'TZS',
    usd_amount: null,
    exchange_rate: null,
    tzs_amount: null,
    truck_id: 't',
  });
  // The USD amount differs from the draft before the upload, so 900 stays. The rate is still the
  // earlier 2500 and is emptied.
  const typedMeanwhile = { ...before, usdAmount: '900' };
  expect(withExtractedAmounts(typedMeanwhile, review, before)).toMatchObject({ usdAmount: '900', rate: '' });
});
