import { getModalListPosition } from './placement';

const window = { windowHeight: 900, keyboardOverlap: 300, safeTop: 20, safeBottom: 0, preferBelow: false };

it.each([
  ['the room above when there is little below', 434, false, { side: 'above', top: 88, maxHeight: 340 }],
  ['what is left below', 354, false, { side: 'below', top: 404, maxHeight: 180 }],
  ['the place below on request', 514, true, { side: 'below', top: 564, maxHeight: 90 }],
])('gives the list %s', (_name, top, preferBelow, place) => {
  expect(getModalListPosition({ ...window, preferBelow, anchor: { top, height: 44 } })).toEqual(place);
});
