/*
 * Runs withOtherSides over two uploaded accounts with one line each and checks that both lines
 * point at each other or neither does. Every line has the same date, so only direction, amount,
 * rate and wording decide. The exchanges pair 13,000,000 shillings with 5,000 dollars, which is
 * 2,600 a dollar.
 */
import type { BankReconLine } from '@/assistant/reconciliation/reconciliationTypes';
import { withOtherSides } from './otherSides';

/**
 * A negative amount becomes a debit and a positive one a credit, which isSameMoney needs to see
 * money leave one side.
 */
const account = (accountId: string, currency: 'TZS' | 'USD', ...lines: readonly (readonly [string, number])[]) => ({
  ...{ accountId, currency },
  uploadedLines: lines.map(
    ([narration, amount], at): BankReconLine => ({
      ...{ id: `${accountId}${at}`, number: at + 1, date: '2026-10-20', narration },
      ...{ debit: Math.max(0, -amount), credit: Math.max(0, amount) },
    }),
  ),
});

it.each([
  ['an exchange', ['Conversion USD 5,000.00', 13_000_000], ['Conversion to TZS', -5000], 'USD', true],
  ['a rate', ['OWN TRF FROM 0348 USD 5,000 RATE 2600', 13_000_000], ['OWN TRF TO 0661', -5000], 'USD', true],
  ['one reference', ['FUNDS IN TR20-118', 400_000], ['FUNDS OUT TR20-118', -400_000], 'TZS', true],
  ['two payments of an amount', ['KOPA QT-0332', 400_000], ['MIZANI SO-0118', -400_000], 'TZS', false],
  ['money that came in on both', ['KOPA QT-0332', 400_000], ['KOPA QT-0332', 400_000], 'TZS', false],
] as const)('of %s, each side knows the other: %s and %s', (_, one, other, currency, isSame) => {
  const accounts = withOtherSides([account('a', 'TZS', one), account('b', currency, other)]);
  const sides = accounts.map(({ uploadedLines }) => uploadedLines[0]?.otherSide?.accountId);
  expect(sides).toEqual(isSame ? ['b', 'a'] : [undefined, undefined]);
});
