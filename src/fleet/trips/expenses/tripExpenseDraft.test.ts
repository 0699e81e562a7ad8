import {
  buildTripExpenseAccountChange,
  buildTripExpenseBody,
  buildTripExpenseDraft,
  EMPTY_TRIP_EXPENSE_DRAFT,
  recalculateAmounts,
  validateTripExpenseDraft,
} from './tripExpenseDraft';

const ACCOUNTS = [
  { id: 'usd', currency: 'USD' },
  { id: 'tzs', currency: 'TZS' },
];
const DIESEL = {
  expense_type_id: 't',
  expense_type_name: 'Diesel',
  supplier_id: 's',
  supplier_name: 'Fuel House',
  item_number: 250.5,
  item_price: '2950.00',
  expense_date: '2026-03-02T08:00:00Z',
  description: 'Tunduma',
};

it('sends of a correction what was changed, emptied or left', () => {
  const draft = buildTripExpenseDraft(DIESEL);
  expect(buildTripExpenseBody(draft, ACCOUNTS, DIESEL)).toEqual({});
  const paidByBank = { ...draft, ...buildTripExpenseAccountChange({ id: 'tzs', label: 'CRDB' }), description: ' ' };
  expect(buildTripExpenseBody(paidByBank, ACCOUNTS, DIESEL)).toEqual({
    supplier_id: null,
    account_id: 'tzs',
    description: '',
  });
  const paidInDollars = {
    ...draft,
    ...buildTripExpenseAccountChange({ id: 'usd', label: 'Dollars' }),
    rate: '2,650',
    dollars: '278.86',
  };
  expect(buildTripExpenseBody(paidInDollars, ACCOUNTS, DIESEL)).toEqual({
    supplier_id: null,
    account_id: 'usd',
    exchange_rate_tzs_per_usd: 2650,
    account_book_amount: 278.86,
  });
});

it('keeps the dollars in step with the shillings, and asks for them only for a dollar account', () => {
  const typed = {
    ...EMPTY_TRIP_EXPENSE_DRAFT,
    ...buildTripExpenseAccountChange({ id: 'usd', label: 'Dollars' }),
    rate: '2,650',
    quantity: '10',
  };
  const draft = { ...typed, ...recalculateAmounts(typed, { price: '530' }) };
  expect(buildTripExpenseBody(draft, ACCOUNTS)).toMatchObject({
    account_book_amount: 2,
    exchange_rate_tzs_per_usd: 2650,
  });
  expect(recalculateAmounts(draft, { price: '1,060' })).toEqual({ price: '1,060', dollars: '4' });

  const errorsWith = (change: object) => Object.keys(validateTripExpenseDraft({ ...draft, ...change }, ACCOUNTS));
  const rest = ['type', 'date'];
  expect(errorsWith({})).toEqual(rest);
  expect(errorsWith({ rate: '', dollars: '0' })).toEqual([...rest, 'rate', 'dollars']);
  expect(errorsWith({ account: { id: 'tzs', label: '' }, rate: '' })).toEqual(rest);
  // This account isn't in the list yet, so we don't know whether it holds dollars.
  expect(errorsWith({ account: { id: 'unread', label: '' } })).toEqual([...rest, 'account']);
  const unreadable = { ...draft, price: '1.250.000', quantity: '' };
  expect(errorsWith(unreadable)).toEqual([...rest, 'quantity', 'price']);
  // A correction checks quantity and price only if one of them was changed.
  expect(Object.keys(validateTripExpenseDraft({ ...unreadable, description: 'Toll' }, ACCOUNTS, unreadable))).toEqual(
    rest,
  );
});
