import { render, screen } from '@testing-library/react-native';

import { OpenListContext } from '@/resource-list/engine/useOpenList';
import { closeTestLists, openTestList } from '../../../../test/openTestList';

import { TransferDetailDialog } from './TransferDetailDialog';

beforeAll(() => jest.useFakeTimers());
afterEach(closeTestLists);

it('shows no clock for a transfer that has only a day', () => {
  render(
    <OpenListContext value={openTestList({ endpoint: '/balance-transfer' })}>
      <TransferDetailDialog transfer={{ id: 1, date: '2026-12-24' }} />
    </OpenListContext>,
  );
  screen.getByText(/24 Dec 2026$/);
});
