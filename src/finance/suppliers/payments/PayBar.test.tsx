import { render, screen } from '@testing-library/react-native';

import { expenseKind } from '@/finance/expenses/list/expenseKind';
import { OpenListContext } from '@/resource-list/engine/useOpenList';

import { closeTestLists, openTestList } from '../../../../test/openTestList';
import { expensePayKind } from './expensePayKind';
import { PayBar } from './PayBar';
import { selectExpensesToPay } from './paySelection';

afterEach(closeTestLists);

it('shows the selected expenses of two open lists', () => {
  const openSelection = (endpoint: string) => {
    const list = openTestList({ endpoint, kinds: [expenseKind, expensePayKind] });
    selectExpensesToPay(list, [{ id: endpoint, supplier_id: 's1', total_amount: 100, paid_amount: 0 }], 'replace');
    return (
      <OpenListContext value={list}>
        <PayBar />
      </OpenListContext>
    );
  };
  render(
    <>
      {openSelection('/expenses')}
      {openSelection('/monthly-expenses')}
    </>,
  );
  expect(screen.getAllByText(/^Pay selected \(1\)/)).toHaveLength(2);
});
