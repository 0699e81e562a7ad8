/*
 * Checks that a message counts as repeating a line only when at least two things in it point to
 * that line and nothing but joining words and towns is left.
 */
import { lineToldAgain } from './toldAgain';

const line = { words: '', amount: 4900, dollars: 4900, truck: 'T 103 DQC', day: '2026-12-21', number: 'KRM-PO-2291' };
const LINES = [
  { ...line, line: 1, words: 'krm-po-2291 dqc', number: undefined },
  { ...line, line: 2, truck: 'T 133 DPA', number: 'HC-0361' },
];

test.each([
  ['ile KRM-PO-2291 ni ya safari ya Ndola ya T 103 DQC', 1],
  ['HC-0361 ni ya T 103 DQC', undefined],
  ['KRM-PO-2291 ya T 103 DQC ni ya Karanga', undefined],
  ['hiyo ya T 103 DQC', undefined],
])('"%s" tells again what line %s has', (words, told) => expect(lineToldAgain(words, LINES)?.line).toBe(told));
