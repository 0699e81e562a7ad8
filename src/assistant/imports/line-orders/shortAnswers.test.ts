/*
 * Checks when a short reply settles whether a line repeats an earlier cost, and when it is left
 * unanswered.
 */
import type { ExpenseImportSession } from '@/assistant/imports/importTypes';
import { shortAnswer } from './shortAnswers';

const row = (description: string, more = {}) => ({
  file: { truckHint: 'T 491 DFG', description, total: 10_000, qty: 1, unitPrice: 10_000 },
  expenseTypeLabel: description,
  status: 'not_posted',
  ...more,
});
/**
 * Only the third line carries sameAs, so "mbili" can mean only that one.
 */
const TWICE = {
  rows: [row('Escort'), row('Parking'), row('Parking', { sameAs: 1 })],
} as unknown as ExpenseImportSession;

// 491 is dropped as the truck's number, while 12,000 stays a figure and rules the reply out.
// Escort is the kind of another line.
test.each([
  ['parking za 491 ni mbili kweli, asubuhi na mchana', 'mstari 3 ni gharama nyingine'],
  ['both are real', 'mstari 3 ni gharama nyingine'],
  ['ni ile ile', null],
  ['escort ni mbili', null],
  ['parking ni 12,000, sio mbili', null],
])('"%s" answers whether these are two costs: %s', (words, order) => {
  expect(shortAnswer(words, TWICE)).toBe(order);
});
