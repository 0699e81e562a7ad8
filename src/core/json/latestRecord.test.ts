import { layOverLatest } from './latestRecord';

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
  const result = layOverLatest(OPENED, { ...OPENED, ...typed }, { ...OPENED, ...colleague }, [['amount', 'price']]);
  expect(result).toEqual({ fields: { ...OPENED, ...merged }, clashes });
});
