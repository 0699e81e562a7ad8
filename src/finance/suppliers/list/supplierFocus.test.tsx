import { isRowOpen } from '@/resource-list/engine/rowDetails';
import { viewStateSlice } from '@/resource-list/engine/viewStateSlice';
import { closeTestLists, openTestList } from '../../../../test/openTestList';
import { answerRequests } from '../../../../test/platform/httpTransport';

import { focusSupplierFromCatalogue } from './supplierFocus';
import { supplierKind } from './supplierKind';

beforeAll(() => jest.useFakeTimers());
afterEach(closeTestLists);

it('shows the chosen supplier alone and opened, also when the user comes back', async () => {
  answerRequests(({ url }) => ({
    data: { data: url.endsWith('/suppliers') ? [{ id: 1, supplier_name: 'Asas' }] : [] },
  }));
  const open = async (userId: string, initialQuery?: string) => {
    const list = openTestList({ endpoint: '/suppliers', kinds: [supplierKind], userId, initialQuery });
    list.focus();
    await jest.advanceTimersByTimeAsync(1000);
    return list;
  };
  const scrollToRow = jest.fn();
  const list = await open('7');
  list.show({ scrollToTop: () => {}, scrollToRow });
  const raw = { id: 2, supplier_name: 'Baraka' };
  focusSupplierFromCatalogue(list, { id: '2', name: 'Baraka', subtitle: '', raw });
  await jest.advanceTimersByTimeAsync(1000);
  expect(list.rows('visible')).toEqual([raw]);
  expect(scrollToRow).toHaveBeenCalledWith(0);

  const later = await open('7');
  expect(later.read(viewStateSlice).query).toBe('Baraka');
  expect(isRowOpen(later, '2')).toBe(true);
  expect((await open('8')).read(viewStateSlice).query).toBe('');
  expect((await open('7', 'Asas')).rows('visible')).toEqual([{ id: 1, supplier_name: 'Asas' }]);
});
