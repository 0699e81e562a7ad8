/*
 * Checks the rules of the expense draft: which entries are refused with which messages, and what
 * the request body contains for each charge and intent. Each case changes a few fields of one
 * valid line.
 */
import {
  buildStaffExpenseBody,
  createStaffExpenseDraft,
  type StaffExpenseDraft,
  validateStaffExpenseDraft,
} from './staffExpenseDraft';

/**
 * A valid line with a total of 3 × 1,000 = 3,000. The amounts of the cases below are chosen around
 * that total.
 */
const FILLED: StaffExpenseDraft = {
  ...createStaffExpenseDraft('2026-03-02'),
  supplier: { id: 'S', label: 'Depot' },
  truck: { id: 'T', label: 'T 1' },
  item: 'Oil',
  quantity: '3',
  price: '1,000',
  currency: 'USD',
};

// Each case gives a name, the changed fields and the expected messages. An asked amount of 3,001
// is one above the total, and it is refused only if the intent asks for payment.
it.each<[string, Partial<StaffExpenseDraft>, string[]]>([
  ['a whole line', {}, []],
  ['half a litre for nothing', { quantity: '0.5', price: '' }, []],
  ['no quantity', { quantity: '' }, ['Enter quantity and unit price.']],
  ['a price that is none', { price: '?1.000' }, ['Enter quantity and unit price.']],
  ['a trip without an open route', { chargeTo: 'trip' }, ['No route is open.']],
  [
    'more asked than spent',
    { intent: 'expense_and_pay', asked: '3,001' },
    ['Requested payment cannot exceed the expense amount.'],
  ],
  ['more typed, but not asked', { asked: '3,001' }, []],
  [
    'nothing chosen',
    { supplier: { id: '', label: 'Dep' }, truck: { id: '', label: '' } },
    ['Choose an assigned supplier.', 'Choose the truck this line charges.'],
  ],
])('checks %s', (_case, part, problems) => {
  // Comparing the values as a list also checks their order.
  expect(Object.values(validateStaffExpenseDraft({ ...FILLED, ...part }, 'No route is open.'))).toEqual(problems);
});

it('sends only what its charge and its intent mean', () => {
  // The route and the expense type are set although the line is not charged to a trip, to show
  // that the body leaves them out.
  const picked = { ...FILLED, route: 'R', expenseType: 'E' };
  expect(buildStaffExpenseBody(picked, '')).toMatchObject({
    route_id: null,
    expense_type_id: null,
    requested_payment_amount: null,
    expense_date: '2026-03-02',
    currency: 'USD',
  });
  expect(buildStaffExpenseBody({ ...picked, chargeTo: 'trip', intent: 'expense_and_pay' }, 'Q')).toMatchObject({
    request_id: 'Q',
    route_id: 'R',
    expense_type_id: 'E',
    // The full price of 3,000, because the user typed no amount to be paid.
    requested_payment_amount: 3000,
  });
});
