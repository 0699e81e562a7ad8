/*
 * Checks that clauses about the unpaid rest of a part-paid cost are dropped, and that other words
 * come back as they were.
 */
import { withoutRestOwed } from './restOwed';

/**
 * 420,000 less the 200,000 paid leaves 220,000: "220" is read in thousands and matches, "120"
 * doesn't.
 */
const open = { rows: [{ file: { total: 420_000 }, paidBy: { label: 'Petty cash Tunduma', part: 200_000 } }] } as never;

test.each([
  ['iliyobaki tutalipa kesho', ''],
  ['220 tutawapa wiki ijayo', ''],
  ['zilizobaki ni deni', ''],
  ['the balance we pay tomorrow, truck is T 103 DNG', 'truck is T 103 DNG'],
  ['iliyobaki imelipwa na operations', 'iliyobaki imelipwa na operations'],
  ['paid 300k from petty cash dar, balance next week', 'paid 300k from petty cash dar, balance next week'],
  ['120 tutalipa kesho', '120 tutalipa kesho'],
])('below a cost that was paid in part, "%s" changes only: "%s"', (words, left) => {
  expect(withoutRestOwed(words, open)).toBe(left);
});
