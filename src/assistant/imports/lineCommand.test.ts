import type { ExpenseImportSession } from './importTypes';
import { commandIn, ordersIn } from './lineCommand';

const row = (truckHint: string) => ({ file: { truckHint } });
const open = { rows: [row('T 123 ABC'), row('T 977 DCF'), row('T 123 ABC')] } as unknown as ExpenseImportSession;

test.each([
  ['ya pili iwe 30,000', 'mstari 2 jumla 30,000'],
  ['subiri, ya T 977 DCF ni 30,000 halafu weka', 'mstari 2 jumla 30,000'],
  ['mstari 2 ni 25,000 si 20,000', 'mstari 2 jumla 25,000'],
  ['T 977 DCF usiweke', 'mstari 2 usiweke'],
  ['ya T 123 ABC ni 30,000', 'ya T 123 ABC ni 30,000'],
  ['hii ya Ulinzi Escort Services ni mstari 1 tu', 'mstari 1 supplier Ulinzi Escort Services'],
  ['post zote', 'post zote'],
])('"%s" orders "%s"', (words, command) => {
  expect(commandIn(words, open)).toBe(command);
});

test('a sentence may hold two orders', () => {
  expect(ordersIn('mstari 2 ni 25,000 na mstari 3 usiweke', open)).toEqual([
    'mstari 2 jumla 25,000',
    'mstari 3 usiweke',
  ]);
});
