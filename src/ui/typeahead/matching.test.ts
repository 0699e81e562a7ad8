import { findOptions, matchesTypeaheadQuery, rankTypeaheadOptions } from './matching';
import type { TypeaheadOption } from './types';

const options: readonly TypeaheadOption[] = [
  { id: 1, label: 'T 908 QRZ', subtitle: 'Kilimanjaro Transport' },
  { id: 2, label: 'QRZ 908' },
  { id: 3, label: '908 Uhuru Road' },
  { id: 4, label: 'A B Traders' },
  { id: 0, label: 'No id 908' },
  { id: 5, label: '' },
];
const search = { options, limit: 10, showInitialOnFocus: false, filtered: false };
const labels = (rows: readonly TypeaheadOption[]) => rows.map(({ label }) => label);

it.each([
  ['908 qr', ['T 908 QRZ']],
  ['908', ['908 Uhuru Road', 'QRZ 908', 'T 908 QRZ']],
  ['kili tran', ['T 908 QRZ']],
  ['ab', ['A B Traders']],
  ['  ', []],
])('finds "%s" in order of the labels', (value, found) => {
  expect(labels(findOptions({ ...search, value }).rows)).toEqual(found);
});

it('lists everything at once on request, and counts what it leaves out', () => {
  const { rows, total } = findOptions({ ...search, value: '', showInitialOnFocus: true, limit: 2 });
  expect([labels(rows), total]).toEqual([['908 Uhuru Road', 'A B Traders'], 4]);
});

it('lists what can not be chosen after the others, and last what seldom fits', () => {
  const papers = [
    { id: 1, label: 'Latra A', selectable: false },
    { id: 2, label: 'Latra B', comesLater: true },
    { id: 3, label: 'Latra C' },
  ];
  expect(labels(findOptions({ ...search, options: papers, value: 'latra' }).rows)).toEqual([
    'Latra C',
    'Latra A',
    'Latra B',
  ]);
});

it("shows a server's answer as it comes", () => {
  const { rows } = findOptions({ ...search, value: '+255 712', filtered: true });
  expect(labels(rows)).toEqual(['T 908 QRZ', 'QRZ 908', '908 Uhuru Road', 'A B Traders']);
});

it('matches words in any order, and ranks by the label before the second line', () => {
  expect(matchesTypeaheadQuery('qrz 908', 'T 908 QRZ')).toBe(true);
  expect(labels(rankTypeaheadOptions('kili-ma', options)).slice(0, 2)).toEqual(['T 908 QRZ', '']);
  expect(rankTypeaheadOptions('k', options)).toBe(options);
});
