import { mergeListWithLatest } from './mergeListWithLatest';
import { mergeWithLatest } from './mergeWithLatest';

const OPENED = { amount: '500,000', price: '5', note: '', day: '2026-12-01', supplier: { id: '1', label: '' } };

it.each([
  [
    'keeps what a colleague has changed',
    { note: 'Diesel' },
    { amount: '400,000' },
    { amount: '400,000', note: 'Diesel' },
    [],
  ],
  [
    'finds the field that both have changed',
    { amount: '450,000' },
    { amount: '400,000' },
    { amount: '450,000' },
    ['amount'],
  ],
  [
    'has nothing to ask where both say the same',
    { amount: '400,000' },
    { amount: '400,000' },
    { amount: '400,000' },
    [],
  ],
  [
    'takes fields that only make sense together from one person',
    { amount: '450,000' },
    { price: '4' },
    { amount: '450,000' },
    ['amount', 'price'],
  ],
  [
    'tells choices apart by their ids, as names may load later',
    { supplier: { id: '2', label: 'Puma' } },
    { supplier: { id: '1', label: 'Gurudumu' } },
    { supplier: { id: '2', label: 'Puma' } },
    [],
  ],
])('%s', (_case, typed, colleague, merged, clashes) => {
  const result = mergeWithLatest(
    OPENED,
    { ...OPENED, ...typed },
    { ...OPENED, ...colleague },
    { groups: [['amount', 'price']] },
  );
  expect(result).toEqual({ fields: { ...OPENED, ...merged }, clashes });
});

it.each([
  ['leaves out what a colleague has removed', ['a 1', 'b 1', 'c 1'], ['a 1'], ['a 1', 'c 1'], false],
  ['leaves out what the user has removed', ['a 1'], ['a 1', 'b 1', 'd 1'], ['a 1', 'd 1'], false],
  ['takes each entry from whoever has changed it', ['a 2', 'b 1'], ['a 1', 'b 3'], ['a 2', 'b 3'], false],
  ['finds an entry that both have changed', ['a 2', 'b 1'], ['a 3', 'b 1'], ['a 2', 'b 1'], true],
  ['finds a changed entry that a colleague has removed', ['a 2', 'b 1'], ['b 1'], ['b 1', 'a 2'], true],
  ['follows the latest order', ['a 2', 'b 1'], ['b 1', 'a 1'], ['b 1', 'a 2'], false],
  ['keeps two entries with the same key', ['a 1', 'a 5', 'b 1'], ['a 1', 'b 4'], ['a 1', 'a 5', 'b 4'], false],
])('in a list, %s', (_case, typed, latest, list, hasClash) => {
  const key = (entry: string) => entry.slice(0, 1);
  expect(mergeListWithLatest(['a 1', 'b 1'], typed, latest, { key })).toEqual({ list, hasClash });
});
