/*
 * Puts questions to one accountant's talk, one after another, and checks the exact chips and their
 * order below each reply.
 */
import { startTalk } from '../../../test/talk';

beforeAll(() => {
  jest.useFakeTimers();
});

test('what is offered below a reply stays with whom it is about, and names only who is there', async () => {
  const talk = startTalk('Accountant');
  const cases: readonly (readonly [string, ...string[]])[] = [
    [
      'Kuna invoice ngapi hazijalipwa?',
      'Fungua invoice hazijalipwa',
      'Nani anadaiwa zaidi?',
      'Export PDF',
      'Toa Excel',
    ],
    [
      'onyesha invoice za Kopa Ridge ambazo hazijalipwa',
      'Fungua invoice hazijalipwa za Kopa Ridge Mining',
      'Safari za Kopa Ridge Mining?',
      'Export PDF',
      'Toa Excel',
    ],
    [
      'Salio la Fuel float',
      'Na HARBO LOGISTICS operations?',
      'Export bank details PDF ya Fuel float',
      'Fungua bank accounts',
    ],
    ['T 999 XYZ iko wapi?', 'Fungua trucks', 'Fungua trips'],
    ['toa 300000 fuel float', 'ndio', 'ghairi'],
  ];
  // The cases share `talk`, so each is awaited before the next. The question stands in both arrays
  // so that a failed comparison shows which case it belongs to.
  for (const [asked, ...chips] of cases)
    expect([asked, ...((await talk.says(asked)).suggestions ?? [])]).toEqual([asked, ...chips]);
});
