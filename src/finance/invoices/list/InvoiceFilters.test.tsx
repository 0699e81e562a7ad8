import { act, fireEvent, render, screen } from '@testing-library/react-native';

import { OpenListContext } from '@/resource-list/engine/useOpenList';
import { closeTestLists, openTestList } from '../../../../test/openTestList';
import { answerRequests } from '../../../../test/platform/httpTransport';

import { InvoiceCustomerPicker, InvoiceStatusChips } from './InvoiceFilters';
import { invoiceKind } from './invoiceKind';

const ROWS = [
  { id: 1, status: 'paid', customer_name: 'ACME  Ltd' },
  { id: 2, status: 'open', unpaid_amount: 5, customer_name: 'Acme Ltd' },
  { id: 3, status: 'open', unpaid_amount: 5, customer_name: 'Baraka', customer_id: 9 },
];

beforeAll(() => jest.useFakeTimers());
afterEach(closeTestLists);

async function openInvoices(role: string) {
  answerRequests(() => ({ data: { data: ROWS } }));
  const list = openTestList({ endpoint: '/invoices/owners/all', kinds: [invoiceKind], role });
  await jest.advanceTimersByTimeAsync(1000);
  render(
    <OpenListContext value={list}>
      <InvoiceStatusChips />
      <InvoiceCustomerPicker />
    </OpenListContext>,
  );
  // The picker's customers are calculated shortly after the rows appear.
  await act(() => jest.advanceTimersByTimeAsync(300));
  return () =>
    list
      .rows('visible')
      .map(({ id }) => id)
      .sort();
}

it('narrows the invoices by state and by customer, however the name is written', async () => {
  const shown = await openInvoices('Accountant');
  fireEvent.press(screen.getByText('Unpaid (2)'));
  expect(shown()).toEqual([2, 3]);
  fireEvent.press(screen.getByText('All (3)'));
  const customer = screen.getByPlaceholderText('Filter by customer…');
  fireEvent(customer, 'focus');
  fireEvent.changeText(customer, 'acme');
  fireEvent.press(screen.getByLabelText('Acme Ltd'));
  await act(() => jest.advanceTimersByTimeAsync(100));
  expect(shown()).toEqual([1, 2]);
  fireEvent.changeText(customer, 'bar');
  expect(shown()).toEqual([3]);
});

it('offers no paid invoices to whoever only submits them', async () => {
  await openInvoices('Invoice Submission');
  expect(screen.queryByText('Paid (1)')).toBeNull();
  screen.getByText('Unsubmitted (2)');
});
