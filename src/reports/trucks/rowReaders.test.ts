import { dieselQtyFromExpense, readFuelDetails } from './expenseLines';
import { outstandingAmount, pickAmount } from './rowReaders';

it.each([
  [{ amount: null, total_amount: 5000 }, 5000],
  [{ amount: ' ', total_amount: '1,250.5' }, 1250.5],
  [{ amount: 0, total_amount: 5000 }, 0],
  [{ amount: 'n/a', balance: 7 }, 7],
  [{}, 0],
])('reads the amount of %j', (row, amount) => {
  expect(pickAmount(row)).toBe(amount);
});

it.each([
  [{ status: 'paid', unpaid_amount: 0 }, 0],
  [{ status: 'paid' }, 60],
  [{ status: 'open', unpaid_amount: 0 }, 60],
  [{ status: 'paid', unpaid_amount: 25 }, 25],
  [{ payments: [{ amount: 500 }] }, 0],
])('knows what is left to pay of an invoice with %j', (invoice, outstanding) => {
  expect(outstandingAmount({ amount: 100, payments: [{ amount_paid: 40 }], ...invoice })).toBe(outstanding);
});

it.each([
  [{ description: 'Diesel 1,500 L' }, 1500],
  [{ description: 'Diesel 1,5 L' }, 1.5],
  [{ description: 'Diesel 1,250,000.5 litres' }, 1_250_000.5],
  [{ description: 'Diesel 80 L', item_number: '200' }, 200],
  [{ description: 'Diesel, 3 lorries' }, 0],
])('counts the litres of %j', (expense, litres) => {
  expect(dieselQtyFromExpense(expense)).toBe(litres);
});

it.each([
  [{ expense_name: 'Border fuel' }, [true, true]],
  [{ expense_type: { type_name: 'Super' } }, [true, false]],
  [{ expense_type_name: 'Borderline', description: 'Supervisor' }, [false, false]],
])('tells fuel and borders: %j', (expense, kinds) => {
  const { isFuel, isBorder } = readFuelDetails(expense);
  expect([isFuel, isBorder]).toEqual(kinds);
});
