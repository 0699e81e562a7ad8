import {
  addContactNumber,
  buildContactNumbersBody,
  draftsFromApi,
  markPreferredWhatsAppNumber,
  markPrimaryCallNumber,
  mergeContactNumbersWithLatest,
  removeContactNumber,
} from './contactNumbers';

const ROWS = [
  { id: 1, nationalNumber: '700100118', label: 'Home', usesWhatsApp: true, isPreferredWhatsApp: true },
  { id: 2, countryCode: '260', nationalNumber: '700100119' },
  { nationalNumber: '700100120' },
];

it('keeps one number to call first, whoever comes and goes', () => {
  const numbers = draftsFromApi(ROWS);
  const first = (list: typeof numbers) => list.flatMap(({ id, isPrimaryCall }) => (isPrimaryCall ? id : []));
  expect([first(numbers), first(removeContactNumber(numbers, '1'))]).toEqual([['1'], ['2']]);
  expect(addContactNumber([]).concat(addContactNumber(numbers).slice(-1))).toMatchObject([
    { isPrimaryCall: true },
    { isPrimaryCall: false },
  ]);
});

it('prefers one number for WhatsApp, which then uses it', () => {
  expect(markPreferredWhatsAppNumber(draftsFromApi(ROWS), '2')).toMatchObject([
    { usesWhatsApp: true, isPreferredWhatsApp: false },
    { usesWhatsApp: true, isPreferredWhatsApp: true },
    { usesWhatsApp: false, isPreferredWhatsApp: false },
  ]);
});

it('sends every row whole, with ids of its own for new ones', () => {
  expect(buildContactNumbersBody(draftsFromApi(ROWS))).toMatchObject({
    contactNumbers: [
      { id: '1', countryCode: '255', label: 'Home' },
      { id: '2', countryCode: '260', label: null },
      { id: expect.stringMatching(/^c-\d+-[a-z0-9]+$/), isPrimaryCall: false },
    ],
  });
  expect(draftsFromApi(undefined)).toEqual([]);
});

it.each([
  ["a colleague's new number stays", [...ROWS, { id: 4, nationalNumber: '700100121' }], 4, false],
  ['a colleague has removed the number to call first', ROWS.slice(0, 1), 1, false],
  ['a colleague calls another number first', [...ROWS.slice(0, 2), { ...ROWS[2], isPrimaryCall: true }], 3, true],
])("puts the user's changes into the latest numbers: %s", (_case, latest, count, hasClash) => {
  const opened = draftsFromApi(ROWS);
  const merged = mergeContactNumbersWithLatest(opened, markPrimaryCallNumber(opened, '2'), draftsFromApi(latest));
  expect(merged).toMatchObject({ list: { length: count }, hasClash });
  expect(merged.list.filter(({ isPrimaryCall }) => isPrimaryCall)).toHaveLength(1);
});

it('adds the first numbers of two users to an empty list', () => {
  const [own, other] = [addContactNumber([]), draftsFromApi(ROWS.slice(0, 1))];
  const { list, hasClash } = mergeContactNumbersWithLatest([], own, other);
  expect([list.map(({ isPrimaryCall }) => isPrimaryCall), hasClash]).toEqual([[false, true], false]);
});
