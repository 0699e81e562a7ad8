import { narrowColumnWidths } from './columns';

it('narrows only the widest columns, and only when there is no room', () => {
  expect(narrowColumnWidths([10, 200, 20, 100], 180)).toEqual([10, 75, 20, 75]);
  expect(narrowColumnWidths([10, 200, 20, 100], 330)).toEqual([10, 200, 20, 100]);
});
