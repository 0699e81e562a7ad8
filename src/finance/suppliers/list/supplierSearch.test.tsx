import { toggleRowDetails } from '@/resource-list/engine/rowDetails';
import { viewStateSlice } from '@/resource-list/engine/viewStateSlice';
import { closeTestLists, openTestList } from '../../../../test/openTestList';
import { answerRequests } from '../../../../test/platform/httpTransport';
import { focusSupplierFromCatalogue } from './supplierFocus';
import { supplierKind } from './supplierKind';
import { showAllSuppliers } from './supplierSearch';
import { supplierSlice } from './supplierSlice';
import { getOpenSupplier } from './watchOpenSupplier';

beforeAll(() => jest.useFakeTimers());
afterEach(closeTestLists);

it('keeps the chosen supplier while its name is typed, and lets go of it for another', () => {
  answerRequests(() => ({ data: { data: [] } }));
  const list = openTestList({ endpoint: '/suppliers', kinds: [supplierKind] });
  const choose = () =>
    focusSupplierFromCatalogue(list, {
      id: '2',
      name: 'Baraka Fuel',
      subtitle: '',
      raw: { id: 2, name: 'Baraka Fuel' },
    });
  const focusAfter = (query: string) => {
    choose();
    list.write(viewStateSlice, { query });
    return list.read(supplierSlice).focusedSupplierId;
  };
  expect(['bara', 'Baraka Fuel Ltd', 'Asas', ''].map(focusAfter)).toEqual(['2', '2', '', '']);
  choose();
  showAllSuppliers(list);
  expect([list.read(supplierSlice).focusedSupplierId, list.read(viewStateSlice).query]).toEqual(['', '']);
});

it('narrows the list, and tells the forms of other lists who is open', async () => {
  const rows = [
    { id: 1, supplier_name: 'Asas' },
    { id: 2, supplier_name: 'Baraka Fuel' },
  ];
  answerRequests(({ url }) => ({ data: { data: url.endsWith('/suppliers') ? rows : [] } }));
  const list = openTestList({ endpoint: '/suppliers', kinds: [supplierKind] });
  await jest.advanceTimersByTimeAsync(1000);
  list.write(viewStateSlice, { query: 'fuel' });
  expect(list.rows('visible')).toEqual([rows[1]]);
  const { userKey } = list.getSetup().session;
  toggleRowDetails(list, '2');
  expect(getOpenSupplier(userKey)).toEqual({ id: '2', label: 'Baraka Fuel' });
  toggleRowDetails(list, '2');
  expect(getOpenSupplier(userKey).id).toBe('');
});
