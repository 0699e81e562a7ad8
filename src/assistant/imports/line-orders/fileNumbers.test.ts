/*
 * Checks how the numbers that a file gives its lines reach the list, and how a typed number or
 * ordinal is turned into one of them. The rows are cast and hold only the few fields these cases
 * need.
 */
import type { ExpenseImportRow, ExpenseImportSession } from '@/assistant/imports/importTypes';
import { withFileNumbers, withListNumbers } from './fileNumbers';

/**
 * Number 4 is the one that is in the books already.
 */
const rowsOf = (numbers: readonly (number | undefined)[]) =>
  withFileNumbers(
    numbers.map((ownNumber) => ({
      file: { ownNumber },
      status: ownNumber === 4 ? 'posted_ok' : 'not_posted',
    })) as unknown as readonly ExpenseImportRow[],
  );

// One falling, missing or too high number, and no line gets any.
test.each([
  [
    [2, 3, 5],
    [2, 3, 5],
  ],
  [[2, 1], []],
  [[2, undefined, 4], []],
  [[3471, 3472], []],
])('the lines that a file calls %j are called %j', (own, shown) => {
  expect(rowsOf(own).flatMap(({ line }) => line ?? [])).toEqual(shown);
});

test.each([
  ['toa mstari 3', 'toa mstari 3', []],
  ['ya kwanza ni 175,000', 'mstari 2 ni 175,000', []],
  ['ya pili ni 175,000', 'mstari 2 ni 175,000', [2, 3]],
  ['ya tatu ni 175,000', 'mstari 3 ni 175,000', []],
  ['ya T 742 DZG ni 3,000', 'ya T 742 DZG ni 3,000', []],
])('"%s" of a file that counts its payments, too, is "%s"', (typed, words, unclear) => {
  const open = { rows: rowsOf([2, 3, 4]) } as unknown as ExpenseImportSession;
  expect(withListNumbers(typed, open)).toEqual({ words, unclear });
});

test.each([
  [[4, 8, 9], 'ya pili ni 90,000', 'mstari 9 ni 90,000'],
  [[4, 5, 6], 'ya pili ni 90,000', 'mstari 6 ni 90,000'],
])('below the review of %j, of which the first is in the books, "%s" is "%s"', (own, typed, words) => {
  const open = { rows: rowsOf(own), awaitingBulkConfirm: true } as unknown as ExpenseImportSession;
  expect(withListNumbers(typed, open).words).toBe(words);
});

test.each([
  ['namba 2 T 816 DQV parking ni 15,000', 'mstari 3 T 816 DQV parking ni 15,000', []],
  ['mstari 2 ni 15,000 sio 25,000', 'mstari 3 ni 15,000 sio 25,000', []],
  ['mstari 1 ni 15,000 sio 25,000', 'mstari 1 ni 15,000 sio 25,000', [1, 3]],
  ['mstari 2 ni T 816 DQV', 'mstari 2 ni T 816 DQV', []],
])('of a file whose second row is line 3, "%s" is "%s"', (typed, words, unclear) => {
  const costs = [
    ['T 402 DAB', 20_000, 1],
    ['T 402 DAB', 40_000, 1],
    ['T 816 DQV', 25_000, 2],
  ].map(([truckHint, total, ownNumber]) => ({ file: { truckHint, total, unitPrice: total, qty: 1, ownNumber } }));
  expect(withListNumbers(typed, { rows: costs } as unknown as ExpenseImportSession)).toEqual({ words, unclear });
});
