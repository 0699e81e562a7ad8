import { render, screen } from '@testing-library/react-native';

import { OrderPaymentDetails } from './OrderPaymentDetails';

it.each([
  ['TZS', 'Amount: TZS 1,500'],
  ['USD', 'Amount: USD 1,500'],
])('says what was paid in %s, when, for which order and what for', (currency, amount) => {
  const row = {
    id: 'p-1',
    amount_paid: '1500',
    currency,
    payment_date: '2026-03-05',
    order: { order_number: 'PO-7' },
    description: 'Tyres',
  };
  render(<OrderPaymentDetails row={row} rowId="p-1" />);
  for (const fact of [amount, 'Date: 2026-03-05', 'Order: PO-7', 'Description: Tyres']) screen.getByText(fact);
});
