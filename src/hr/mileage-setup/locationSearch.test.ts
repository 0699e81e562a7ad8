/*
 * Checks how typed text is turned into a chosen place, and how origins and destinations are
 * combined into pairs.
 */
import { commitSearchIntoIds, localMileagePairs } from './locationSearch';

/**
 * The ids differ from the labels, so a result that held a label in place of an id would fail.
 */
const PLACES = ['Tunduma', 'Tunduma Border', 'Dar es Salaam', 'Mbeya'].map((label) => ({
  id: label[0] + label,
  label,
}));
const [tunduma, border, dar, mbeya] = PLACES.map(({ id }) => id);

// A full name wins over a longer name that starts with it. A place already chosen is passed over,
// so "Tund" is clear once Tunduma is taken.
it.each([
  ['Tunduma', [], [tunduma], ''],
  ['daressalaam', [], [dar], ''],
  [' mbe ', [dar], [dar, mbeya], ''],
  ['', [dar], [dar], ''],
  ['tunduma', [tunduma], [tunduma], ''],
  ['Tund', [tunduma], [tunduma, border], ''],
  ['Tund', [], [], '"Tund" matches more than one location (Tunduma, Tunduma Border). Pick one result.'],
  ['M', [], [], '"M" is typed search, not a selected location. Pick a stored result or use Add location.'],
] as const)('takes a typed "%s" for the place that it means', (text, chosen, ids, error) => {
  // Drops the undefined that the type of a destructured item allows.
  const known = chosen.flatMap((id) => id ?? []);
  expect(commitSearchIntoIds(text, PLACES, known)).toEqual({ ids, error, leftoverQuery: error && text });
});

it('pairs places in one direction, and none with itself', () => {
  const [a, b, c] = PLACES;
  if (!a || !b || !c) throw new Error('There are no places.');
  const pairs = localMileagePairs([a, b], [b, c], [`${a.id}>${c.id}`]);
  expect(pairs.map(({ originName, destinationName, excluded }) => [originName, destinationName, excluded])).toEqual([
    ['Tunduma', 'Tunduma Border', false],
    ['Tunduma', 'Dar es Salaam', true],
    ['Tunduma Border', 'Dar es Salaam', false],
  ]);
});
