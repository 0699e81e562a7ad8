import { fireEvent, render, screen, waitFor } from '@testing-library/react-native';

import { answerRequests, sentRequests } from '../../../test/platform/httpTransport';
import { PaymentReceipts } from './PaymentReceipts';
import { createPaymentDesk } from './paymentDesk';

const TARGET = {
  month: '2027-03',
  payrollMonth: 'March 2027',
  installmentDueOn: '2027-03-15',
  periodStart: '2027-03-01',
  periodEnd: '2027-03-31',
  rows: [],
  chosen: [],
};

it.each([
  ['15th', 'fifteenth'],
  ['Month end', 'second'],
  ['Monthly', 'monthly'],
] as const)('the receipt of the installment "%s" is its own', async (installment, view) => {
  answerRequests(() => ({ data: {} }));
  const desk = createPaymentDesk('token', { ...TARGET, installment }, { onMessage() {}, async onRecorded() {} });
  const state = desk.store.getState();
  render(
    <PaymentReceipts view={{ desk, state, recordedIds: ['e1'] }} people={[]} token="token" query="month=2027-03" />,
  );
  fireEvent.press(screen.getByRole('button', { name: 'PDF payment receipt' }));
  await waitFor(() => expect(sentRequests).toHaveLength(1));
  expect(sentRequests[0]?.url).toContain(`format=pdf&view=${view}&employee_ids=e1`);
});
