import { layOverLatest } from './latestRecord';

const OPENED = { amount: '500,000', note: '', day: '2026-12-01' };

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
])('%s', (_case, typed, colleague, merged, clashes) => {
  const result = layOverLatest(OPENED, { ...OPENED, ...typed }, { ...OPENED, ...colleague });
  expect(result).toEqual({ fields: { ...OPENED, ...merged }, clashes });
});
