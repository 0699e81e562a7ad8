import { csvCell } from './csv';

it.each([
  ['=HYPERLINK("x")', `"'=HYPERLINK(""x"")"`],
  ['+255 712 345 678', `"'+255 712 345 678"`],
  ['  @juma', `"'  @juma"`],
  ['\tTruck', `"'\tTruck"`],
  ['-1,500', `"'-1,500"`],
  [' -1500.5 ', '" -1500.5 "'],
  [-1500, '"-1500"'],
  ['Wakala "Ngũgĩ", Dar', '"Wakala ""Ngũgĩ"", Dar"'],
  [null, '""'],
])('writes %p as %s', (value, cell) => {
  expect(csvCell(value)).toBe(cell);
});
