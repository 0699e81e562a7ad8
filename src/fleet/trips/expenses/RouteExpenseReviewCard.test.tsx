import { fireEvent, render, screen } from '@testing-library/react-native';

import { RouteExpenseReviewCard } from './RouteExpenseReviewCard';

const DIESEL = { id: 7, expense_name: 'Diesel', item_price: 2500, total_amount: 1_500_000, route_id: 9 };
const onDelete = jest.fn();
const onAdminVoid = jest.fn();
const all = { allowDelete: true, allowAdminVoid: true, onDelete, onAdminVoid };

it('shows what was bought, and lets an unpaid expense be deleted', () => {
  render(<RouteExpenseReviewCard expense={DIESEL} index={0} {...all} />);
  for (const text of ['1. Diesel', 'Unit price: 2,500', 'Total amount: 1,500,000 TZS']) screen.getByText(text);
  fireEvent.press(screen.getByRole('button', { name: 'Delete' }));
  expect(onDelete).toHaveBeenCalledTimes(1);
});

it('never offers to delete or void what is paid', () => {
  render(<RouteExpenseReviewCard expense={{ ...DIESEL, status: 'paid' }} closedRecord {...all} />);
  screen.getByText(/^This expense is paid or linked/);
  expect(screen.queryByRole('button', { name: /Delete|Void/ })).toBeNull();
});

it('says that the route is closed, and can be opened again', () => {
  const onReopen = jest.fn();
  render(<RouteExpenseReviewCard expense={DIESEL} closedRecord onReopen={onReopen} mutating />);
  screen.getByText(/^This route is closed/);
  fireEvent.press(screen.getByRole('button', { name: 'Reopen route (optional)' }));
  expect(onReopen).not.toHaveBeenCalled();
});
