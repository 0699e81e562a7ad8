/*
 * Gives asUnexplained one unmatched credit at a time and checks whether it comes back doubtful; a
 * finding returned untouched has no such flag, hence the default of false.
 */
import { asUnexplained } from './namedPayments';

test.each([
  ['FRANK MBILINYI / chenji ya posho T506DAK', false],
  ['OMARY LEMA amerudisha posho', false],
  ['CREDIT INTEREST Q3', false],
  ['RASHID ATHUMANI return load Lusaka', true],
  ['JOYCE MWAKALINGA', true],
])('of "%s", money that came in, its user is asked: %s', (narration, isAsked) => {
  const bankLine = { id: '1', number: 1, date: '2026-03-02', narration, debit: 0, credit: 40_000 };
  const { isDoubtful = false } = asUnexplained({ status: 'unmatched_bank', note: '', bankLine });
  expect(isDoubtful).toBe(isAsked);
});
