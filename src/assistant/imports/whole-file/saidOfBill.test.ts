/*
 * Checks that paidSomehow tells "it was paid" from "in cash", and gives null once an account is
 * named, the payment denied or a question asked.
 */
import { paidSomehow } from './saidOfBill';

it.each([
  ['zimelipwa kutoka akaunti ya dola', { isSaid: true, isInCash: false }],
  ['all paid from the company account', { isSaid: true, isInCash: false }],
  ['ni cash', { isSaid: false, isInCash: true }],
  ['zimelipwa kutoka akaunti ya dola ya HARBO', null],
  ['hazijalipwa', null],
  ['zote zimelipwa?', null],
])('"%s" says that costs were paid, and not from where: %j', (words, said) => {
  expect(paidSomehow(words)).toEqual(said);
});
