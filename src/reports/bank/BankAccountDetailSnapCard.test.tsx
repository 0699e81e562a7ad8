import { fireEvent, render, screen } from '@testing-library/react-native';
import { Image } from 'react-native';

import { BankAccountDetailSnapCard } from './BankAccountDetailSnapCard';
import { buildBankAccountCustomerDetailModel, buildBankAccountDetailSnapModel } from './bankDetails';

const account = { account_name: 'Operations', current_balance: 1500 };

it('is ready at once for customers, and shows them no balance', () => {
  const onAssetsReady = jest.fn();
  render(
    <BankAccountDetailSnapCard model={buildBankAccountCustomerDetailModel(account)} onAssetsReady={onAssetsReady} />,
  );
  expect(onAssetsReady).toHaveBeenCalled();
  expect(screen.queryByText(/1,500/)).toBeNull();
});

it('waits for the logo above the balances', () => {
  const onAssetsReady = jest.fn();
  const model = buildBankAccountDetailSnapModel(account, 'Main account');
  render(<BankAccountDetailSnapCard model={model} showBalances onAssetsReady={onAssetsReady} />);
  expect(onAssetsReady).not.toHaveBeenCalled();
  fireEvent(screen.UNSAFE_getByType(Image), 'load');
  expect(onAssetsReady).toHaveBeenCalledTimes(1);
  screen.getByText('TZS 1,500.00');
});
