/*
 * Checks that clauses about a return are dropped where a line's credit note covers it already, and
 * that other clauses stay.
 */
import type { ExpenseImportSession } from '../importTypes';
import { withoutTakenBackSaid } from './takenBackSaid';

const tyre = (truckHint: string, total: number) => ({
  file: { truckHint, description: 'tyre 315/80', total, qty: 1, unitPrice: total, expenseDate: '2026-12-28' },
  expenseTypeLabel: 'Tyres',
});
/**
 * Only the first row has a credit note, of one tyre: "mbili" counts two and "617" points to the
 * other row, so neither is dropped.
 */
const open = {
  rows: [{ ...tyre('T 671 DXT', 690_000), takenBack: { qty: 1, total: 690_000 } }, tyre('T 617 DAR', 710_000)],
  routesCatalog: [],
} as unknown as ExpenseImportSession;

// An undefined second value falls back to the words themselves, whereas '' expects that nothing is
// left.
test.each([
  ['tairi moja ya 671 tulirudisha, ipo kwenye credit note, usiihesabu', ''],
  ['one tyre of T 671 DXT was returned, see CN 0316', ''],
  ['671 tumerudisha moja, 617 imelipwa petty cash dar', '617 imelipwa petty cash dar'],
  // The credit note has another truck, or fewer
  ['tairi ya 617 tulirudisha, usiihesabu', undefined],
  ['tairi mbili za T 671 DXT tulirudisha', undefined],
])('below a credit note that is taken off already, "%s" leaves "%s" to be done', (words, left = words) => {
  expect(withoutTakenBackSaid(words, open)).toBe(left);
});
