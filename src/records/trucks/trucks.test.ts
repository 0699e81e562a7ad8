/*
 * Checks how typed plates are scored, matched to trucks and written, and how registration names
 * and plates in free text are recognized. The tables fix exact scores and orders, so a change to
 * the scoring shows up in the suggestions and alerts as well.
 */
import { formatTypoAlert, matchTruckByPlate, plateSimilarityScore, truckMatchHints } from './plateMatch';
import { formatPlateForDisplay, formatSystemTruckPlate, readCellPlate, truckPlatesMatch } from './plates';
import { pickRegistrationName } from './registrationNames';

// Blanks cost nothing. A wrong digit costs slightly more than a wrong last letter, 86 against 88,
// and both together give 71. Scores can have decimals, as the beginning "T 12" shows.
it.each([
  ['T123ABC', 100],
  ['T123ABD', 88],
  ['T123AB', 88],
  ['123ABC', 78],
  ['T 128 ABC', 86],
  ['T124ABD', 71],
  ['T 12', 76.5],
  ['T 123 XYZ', 57],
  ['KBX 900Q', 0],
  ['--', 0],
])('scores %j against T 123 ABC', (plate, score) => {
  expect(plateSimilarityScore(plate, 'T 123 ABC')).toBe(score);
});

/**
 * Trucks 2 and 3 each differ from truck 1 in one character. Truck 4 has its plate in another
 * field.
 */
const trucks = [
  { id: 1, registration_number: 'T 123 ABC' },
  { id: 2, registration_number: 'T 128 ABC' },
  { id: 3, registration_number: 'T 123 ABD' },
  { id: 4, truck_no: 'T 900 XYZ' },
];

// Typed text, chosen truck, exactness and suggestions, best first. Equal scores keep the order of
// the trucks: "t 123 abe" is as close to ABC as to ABD, so truck 1 is chosen. Reordering the
// trucks would change these results.
it.each([
  ['T123ABC', 1, true, []],
  [
    't 123 abe',
    1,
    false,
    [
      ['T 123 ABC', 88],
      ['T 123 ABD', 88],
      ['T 128 ABC', 71],
    ],
  ],
  [
    'T 12',
    1,
    false,
    [
      ['T 123 ABC', 76.5],
      ['T 128 ABC', 76.5],
      ['T 123 ABD', 76.5],
    ],
  ],
  ['T 900 XY', 4, false, [['T 900 XYZ', 88]]],
  ['T 555 QQQ', undefined, false, []],
  [' ', undefined, false, []],
])('finds the truck of %j', (typed, id, exact, suggestions) => {
  // An inexact match has a truck too, so callers must look at `exact` before they take it for the
  // typed one.
  const match = matchTruckByPlate(trucks, typed);
  expect([match.truck?.id, match.exact]).toEqual([id, exact]);
  expect(match.suggestions.map(({ plate, score }) => [plate, score])).toEqual(suggestions);
});

it('offers one first choice and at most three others', () => {
  // Four plates differ only in the last letter and fill all places in list order. The wrong digit
  // in T 128 ABC and the two wrong letters in AXY rank lower and drop out.
  const plates = ['T 123 ABD', 'T 123 AXY', 'T 128 ABC', 'T 123 ABF', 'T 123 ABG', 'T 123 ABH'];
  const { suggestions } = matchTruckByPlate(
    plates.map((truck_no, id) => ({ id, truck_no })),
    't123abc',
  );
  // The Swahili text says that the truck doesn't exist, offers the best choice and then the
  // others, and asks for "ndio" (yes) or the right number. The count is that of characters that
  // may be wrong.
  expect(formatTypoAlert('t123abc', suggestions).split('\n')).toEqual([
    '⚠ Lori "t123abc" haipo — labda ulimaanisha:',
    '• T 123 ABD (herufi 1 inaweza kuwa makosa)',
    '',
    'Chaguo nyingine:',
    '• T 123 ABF — herufi 1 inaweza kuwa makosa',
    '• T 123 ABG — herufi 1 inaweza kuwa makosa',
    '• T 123 ABH — herufi 1 inaweza kuwa makosa',
    '',
    'Jibu ndio kutumia T 123 ABD, au andika namba sahihi ya lori.',
  ]);
  expect(formatTypoAlert('t123abc', [])).toBe('');
  // The limit counts trucks, not hints: the empty one takes a place but gives no text. A truck
  // without a plate is named by its id.
  expect(truckMatchHints([{}, { id: 'trk-9' }, ...trucks], 3)).toBe('TRK9, T 123 ABC');
});

// Input, system form, display form. Only the system form adds the missing T to "123 abc". Only the
// display form puts gaps into "tz1234abcd".
it.each([
  ['t-123-abc', 'T 123 ABC', 't-123-abc'],
  ['123 abc', 'T 123 ABC', '123 abc'],
  ['T12AB', 'T 12 AB', 'T 12 AB'],
  ['T 1234 ABC', 'T 1234 ABC', 'T 1234 ABC'],
  [' kbx  123A', 'KBX 123A', 'kbx  123A'],
  ['tz1234abcd', 'TZ1234ABCD', 'TZ 1234 ABCD'],
  ['abc12', 'ABC12', 'ABC 12'],
  ['AB1234', 'AB1234', 'AB1234'],
  ['T 12', 'T 12', 'T 12'],
  ['', '', ''],
])('writes %j the company way and for display', (plate, system, display) => {
  expect([formatSystemTruckPlate(plate), formatPlateForDisplay(plate)]).toEqual([system, display]);
});

// Every text contains the empty one, so without its own rule a blank plate would match all trucks.
it('takes a part of a plate for the same truck, but never an empty one', () => {
  expect([truckPlatesMatch('T 12', 'T 123 ABC'), truckPlatesMatch('', 'T 123 ABC')]).toEqual([true, false]);
});

it('finds the registration name that fits best', () => {
  // "qim" fits two names, and the exact one wins although it comes later. A query may also be
  // longer than the name, as with "ltd".
  const names = [{ name: '' }, { name: 'Qim Haulage' }, { company: 'Qim' }];
  expect(['qim', 'QIM  haulage ltd', 'x', ''].map((query) => pickRegistrationName(names, query))).toEqual([
    names[2],
    names[1],
    null,
    null,
  ]);
});

// The truck isn't simply the first code in the text: T 938 DBQ wins over BLT215K. Form alone
// doesn't decide either, as PCV101A is built like KBZ123A but gives nothing.
test.each([
  ['BLT215K Transfer, pancha T 938 DBQ', 'T938DBQ'],
  ['PCV101A Stationery', ''],
  ['Parking KBZ123A', 'KBZ123A'],
])('"%s" names the truck "%s"', (text, plate) => {
  expect(readCellPlate('', text)).toBe(plate);
});
