import { closeTestLists, openTestList } from '../../../test/openTestList';
import { buildTitleColumnStyle } from './buildTitleColumnStyle';

beforeAll(() => jest.useFakeTimers());
afterEach(closeTestLists);

it('has room for most titles of the first page, and stays when the next page arrives', () => {
  const list = openTestList({ endpoint: '/brands' });
  const widthAfter = (count: number, name: string) => {
    const from = list.rows('loaded').length;
    list.putRows(Array.from({ length: count }, (_, index) => ({ id: from + index, name })));
    return buildTitleColumnStyle(list).flexBasis;
  };

  const narrow = widthAfter(40, 'Tembo');
  expect(widthAfter(4, 'Delivery note 1055 · Dar es Salaam - Lubumbashi')).toBe(narrow);
  const wide = widthAfter(6, 'Delivery note 1055 · Dar es Salaam - Lubumbashi');
  expect(wide).toBeGreaterThan(narrow);
  expect(widthAfter(50, 'Delivery note 1055 · Dar es Salaam - Lubumbashi - Ndola')).toBe(wide);
});
