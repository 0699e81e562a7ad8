import { displayTabLabel } from './tabLabels';

it.each([
  ['Assistant', 59, 'Assistant'],
  ['Assistant', 58, 'Assist\nant'],
  ['Documents', 60, 'Docu\nments'],
  ['Nyumbani', 20, 'Nyumbani'],
])('fits %s into %d points as %j', (label, slotWidth, shown) => {
  expect(displayTabLabel(label, slotWidth)).toBe(shown);
});
