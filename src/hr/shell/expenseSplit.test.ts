/*
 * Checks when the shares of a split count as the whole expense, and what is sent for a direct cost
 * when several trucks are chosen.
 */
import { buildExpenseSplitBody, checkExpenseSplit, type SplitMethod } from './expenseSplit';

/**
 * Takes the shares as typed text and names the trucks t0, t1 and so on in that order. Without
 * shares the split has no trucks, which is how the "equal" case below fails.
 */
const split = (method: SplitMethod, total: string, ...shares: string[]) => ({
  method,
  total,
  trucks: shares.map((share, index) => ({ id: `t${index}`, label: '', share })),
});

it.each([
  [split('percent', '90,000', '33.3', '33.3', '33.4'), true],
  [split('percent', '90,000', '50', '49.9'), false],
  // Adding 0.1 ten times doesn't give exactly 1.
  [split('percent', '10', '99', ...Array<string>(10).fill('0.1')), true],
  [split('fixed', '100,000', '60,000', '39,999'), false],
  [split('fixed', '100,000', '60,000', '40,000'), true],
  [split('fixed', '100,000', '60,000', '?40.000'), false],
  [split('equal', '100,000'), false],
])('%j is whole: %s', (shared, isWhole) => {
  expect(checkExpenseSplit(shared).passes).toBe(isWhole);
});

it('puts a direct cost on the first truck alone', () => {
  expect(buildExpenseSplitBody(split('direct', '90,000', '', '', ''), 'e1', '2026-12-01')).toMatchObject({
    method: 'fixed',
    total: 90_000,
    parts: [{ truckId: 't0', percent: 100, amount: 90_000 }],
  });
});
