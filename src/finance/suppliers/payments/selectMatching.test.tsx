import { expenseKind } from '@/finance/expenses/list/expenseKind';
import { currentDialog } from '@/platform/dialogs';

import { closeTestLists, openTestList } from '../../../../test/openTestList';
import { answerRequests } from '../../../../test/platform/httpTransport';
import { expensePayKind } from './expensePayKind';
import { changeSupplierFilter, payFilterSlice } from './payFilter';
import { selectedPayRows } from './paySelection';
import { selectAllMatchingUnpaidExpenses } from './selectMatching';

beforeAll(() => jest.useFakeTimers());
afterEach(closeTestLists);

const cost = (id: string, supplier_id: string, expense_date: string, paid_amount = 0) => ({
  id,
  supplier_id,
  expense_date,
  total_amount: 100,
  amount: 100,
  paid_amount,
});
const ROWS = [
  cost('1', 'asas', '2026-03-05'),
  cost('2', 'baraka', '2026-03-05'),
  cost('3', 'asas', '2026-02-05'),
  cost('4', 'asas', '2026-03-06', 100),
];

it.each([
  // The device has none of these expenses loaded. The monthly list is loaded completely.
  ['/expenses', (url: string) => url.includes('pay_status=unpaid')],
  ['/monthly-expenses', () => true],
])('selects on %s only what is payable to the chosen supplier on the chosen days', async (endpoint, gives) => {
  answerRequests(({ url }) => {
    const items = gives(url) ? ROWS : [];
    return {
      data: { data: url.includes('limit=') ? { items, paging: { matched: items.length, complete: true } } : items },
    };
  });
  const list = openTestList({ endpoint, kinds: [expenseKind, expensePayKind] });
  await jest.advanceTimersByTimeAsync(10_000);
  changeSupplierFilter(list, 'ASAS', 'Asas');
  list.write(payFilterSlice, { from: '2026-03-01' });
  void selectAllMatchingUnpaidExpenses(list);
  await jest.advanceTimersByTimeAsync(10_000);
  expect(currentDialog()?.message).toMatch(/^Selected 1 matching/);
  expect(selectedPayRows(list).map(({ id }) => id)).toEqual(['1']);
  const dialog = currentDialog();
  if (dialog?.choices[0]) dialog.answer(dialog.choices[0]);
  changeSupplierFilter(list, 'baraka', 'Baraka');
  expect(selectedPayRows(list)).toEqual([]);
});
