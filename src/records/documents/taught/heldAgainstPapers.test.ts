/*
 * Holds heldAgainst to its rule for open choices, with chances given by hand instead of learned
 * weights.
 */
import { heldAgainst } from './heldAgainstPapers';

const chancesOf = (chance: number) => ({ chance, chanceOfWorth: chance });

test('of several amounts, the one that other papers mostly have was paid only where a second line bears it out', () => {
  const read = { oneOf: [450_000, 45_000] };
  const other = { amount: 45_000, ...chancesOf(0.1) };
  // 0.9 reaches BORNE_OUT (0.85) but not SURE (0.97), so here isRepeated alone decides.
  const likely = { amount: 450_000, ...chancesOf(0.9) };
  expect(heldAgainst(read, [likely, other])).toEqual(read);
  expect(heldAgainst(read, [{ ...likely, isRepeated: true }, other])).toEqual({ paid: 450_000 });
});
