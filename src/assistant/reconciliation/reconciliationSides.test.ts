import { readReconciliationSides } from './reconciliationSides';

test.each([
  ['mistari yote imetoka isipokuwa ya 2, hiyo imeingia', '1 out, 2 in, 3 out'],
  ['yote imetoka isipokuwa 2', '1 out, 2 in, 3 out'],
  ['isipokuwa ya 2 yote imetoka', '1 out, 2 in, 3 out'],
  ['1 na 3 zimetoka, 2 imeingia', '1 out, 2 in, 3 out'],
  ['2,3 zimetoka, 1 imeingia', '1 in, 2 out, 3 out'],
  ['mstari 2 umeingia, zingine zimetoka', '1 out, 2 in, 3 out'],
  ['zote zimeingia', '1 in, 2 in, 3 in'],
  ['mstari 2 imetoka', ''],
  ['zote zimeingia lini?', ''],
  ['post zote', ''],
])('"%s" tells %s', (words, sides) => {
  const said = [...readReconciliationSides(words, [1, 2, 3])].toSorted(([a], [b]) => a - b);
  expect(said.map(([line, side]) => `${line} ${side === 'came_in' ? 'in' : 'out'}`).join(', ')).toBe(sides);
});
