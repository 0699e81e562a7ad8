import {
  contactNumbersBody,
  draftsFromApi,
  withNewNumber,
  withoutNumber,
  withPreferredWhatsApp,
} from './contactNumbers';

const ROWS = [
  { id: 1, nationalNumber: '700100118', label: 'Home', usesWhatsApp: true, isPreferredWhatsApp: true },
  { id: 2, countryCode: '260', nationalNumber: '700100119' },
  { nationalNumber: '700100120' },
];

it('keeps one number to call first, whoever comes and goes', () => {
  const numbers = draftsFromApi(ROWS);
  const first = (list: typeof numbers) => list.flatMap(({ id, isPrimaryCall }) => (isPrimaryCall ? id : []));
  expect([first(numbers), first(withoutNumber(numbers, '1'))]).toEqual([['1'], ['2']]);
  expect(withNewNumber([]).concat(withNewNumber(numbers).slice(-1))).toMatchObject([
    { isPrimaryCall: true },
    { isPrimaryCall: false },
  ]);
});

it('prefers one number for WhatsApp, which then uses it', () => {
  expect(withPreferredWhatsApp(draftsFromApi(ROWS), '2')).toMatchObject([
    { usesWhatsApp: true, isPreferredWhatsApp: false },
    { usesWhatsApp: true, isPreferredWhatsApp: true },
    { usesWhatsApp: false, isPreferredWhatsApp: false },
  ]);
});

it('sends every row whole, with ids of its own for new ones', () => {
  expect(contactNumbersBody(draftsFromApi(ROWS))).toMatchObject({
    contactNumbers: [
      { id: '1', countryCode: '255', label: 'Home' },
      { id: '2', countryCode: '260', label: null },
      { id: expect.stringMatching(/^c-\d+-[a-z0-9]+$/), isPrimaryCall: false },
    ],
  });
  expect(draftsFromApi(undefined)).toEqual([]);
});
