/*
 * Parses a payment message and a later one together, then checks that only a true reversal marks
 * the payment as reversed.
 */
import { parseSlipHintsFromText } from './slipHints';
import { isReversedSlip } from './slipReversals';

const PAID = 'Kumb KS628990114. TZS 400,000 imetolewa kwenda IRINGA GARAGE 17/10/2026 10:05';

it.each([
  ['its number on two lines', 'Muamala KS6289\n90114 umerudishwa 17/10/2026', true],
  ['as much and no number', 'TZS 400,000 imerejeshwa 17/10/2026 10:48', true],
  ['another amount', 'TZS 40,000 imerejeshwa 17/10/2026 10:48', false],
  ['another number', 'Muamala KS628990777 wa TZS 400,000 umerudishwa 17/10/2026 10:48', false],
  ['a second try that failed', 'TZS 400,000 imeshindikana 17/10/2026 10:48', false],
])('a reversal with %s', (_, reversal, isBack) => {
  // The order matters: a reversal without a number counts only directly below its payment.
  const all = [PAID, reversal].map(parseSlipHintsFromText);
  // The second result stays false, since a reversal isn't itself reversed.
  expect(all.map((slip) => isReversedSlip(slip, all))).toEqual([isBack, false]);
});
