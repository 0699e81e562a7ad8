import { getModalListPosition } from './placement';

const window = { windowHeight: 900, keyboardOverlap: 300, safeTop: 20, safeBottom: 0, preferBelow: false };

it.each([
  ['the room above when there is little below', 434, {}, { side: 'above', top: 88, maxHeight: 340 }],
  [
    "little room above, but not the field's place",
    100,
    { windowHeight: 500 },
    { side: 'above', top: 28, maxHeight: 66 },
  ],
  ['what is left below', 354, {}, { side: 'below', top: 404, maxHeight: 180 }],
  ['the place below on request', 514, { preferBelow: true }, { side: 'below', top: 564, maxHeight: 90 }],
])('gives the list %s', (_name, top, other, place) => {
  expect(getModalListPosition({ ...window, ...other, anchor: { top, height: 44 } })).toEqual(place);
});
