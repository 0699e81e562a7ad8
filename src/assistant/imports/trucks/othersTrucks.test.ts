/*
 * Checks that words about a truck that isn't the company's point to its line in an order, and are
 * answered from the open file in a question.
 */
import type { ExpenseImportSession } from '@/assistant/imports/importTypes';
import { tellOthersTrucks, withOthersTruckNamed } from './othersTrucks';

const rows = [
  { file: { truckHint: 'T 928 DVC' } },
  { file: { truckHint: 'T 777 BQX' }, unknownPlate: 'T777BQX' },
] as unknown as ExpenseImportSession['rows'];
const open = { rows } as ExpenseImportSession;

// The last one is a question and must come back word for word.
test.each([
  ['weka mpya, ile ya gari lisilo letu acha', 'weka mpya, mstari 2 acha'],
  ["leave out the truck that's not ours, post the rest", 'leave out mstari 2, post the rest'],
  ['kuna gari si letu humo?', 'kuna gari si letu humo?'],
])("a truck that the company doesn't have names its line: %s", (words, named) => {
  expect(withOthersTruckNamed(words, open)).toBe(named);
});

test.each([
  ['kuna gari si letu humo?', /T 777 BQX/],
  ["any truck there that isn't ours?", /T 777 BQX/],
  ['magari yetu ni mangapi?', /^null$/],
])("which trucks aren't the company's: %s", (words, answer) => {
  const entries = rows.map(({ file }, at) => ({
    ...{ name: 'Diesel', line: at + 1, truck: file.truckHint, amount: 1, currency: 'TZS' as const, isInBooks: false },
  }));
  // No answer is null, which String turns into "null" so that one pattern test fits all cases.
  expect(String(tellOthersTrucks(words, open, { title: 'list', entries }))).toMatch(answer);
});
