import { currentDialog } from '@/platform/dialogs';
import { toggledStatus } from '@/records/toggledStatus';

import { closeTestLists, openTestList } from '../../../../test/openTestList';
import { answerRequests, sentRequests } from '../../../../test/platform/httpTransport';
import { validateRouteExpenseFields } from '../expenseLine';
import { beginRouteExpenseEdit, routeExpenseEditForms, saveRouteExpenseEdit } from './routeExpenseActions';
import {
  buildExpenseStatusBody,
  buildRouteExpenseEditBody,
  buildRouteExpenseEditDraft,
  routeExpenseEditErrors,
} from './routeExpenseEdit';

const diesel = {
  expense_type_id: 't1',
  expense_type: 'Diesel',
  item_number: 250.5,
  item_price: 3000,
  total_amount: 751_500,
  description: 'Tunduma',
  expense_date: '2026-03-05T00:00:00Z',
  supplier: { id: 's1', supplier_name: 'Alpha Diesel Ltd' },
  status: 'unpaid',
};

it('sends what was changed of an expense, and its amounts together', () => {
  const opened = buildRouteExpenseEditDraft(diesel);
  const changesWith = (typed: object) => buildRouteExpenseEditBody(opened, { ...opened, ...typed });
  expect(validateRouteExpenseFields(opened)).toEqual({});
  expect(changesWith({})).toEqual({});
  const other = { description: '', expense_date: '2026-03-06' };
  expect(changesWith({ ...other, description: ' ' })).toEqual(other);
  const amounts = { item_number: 300, item_price: 3000, total_amount: 900_000 };
  expect(changesWith({ item_number: '300', amount: '900,000' })).toEqual(amounts);
  // A missing unit price is calculated from the total and the quantity.
  expect(changesWith({ item_number: '300', item_price: '', amount: '900,000' })).toEqual(amounts);
});

describe('after a colleague has corrected the same expense', () => {
  beforeAll(() => jest.useFakeTimers());
  afterEach(closeTestLists);

  const typed = { item_number: '300', amount: '900,000' };
  const sent = { item_number: 300, item_price: 3000, total_amount: 900_000 };
  const withNewPrice = { item_number: 300, item_price: 3100, total_amount: 930_000 };
  it.each([
    ['its price: only the second "Save"', { item_price: 3100, total_amount: 776_550 }, [[], [withNewPrice]]],
    ['to the same amounts: the first "Save"', sent, [[sent]]],
    ['its description: the first "Save"', { description: 'Nakonde' }, [[sent]]],
  ])('%s sends other amounts', async (_what, correction, sentBySave) => {
    const expense = { ...diesel, id: 'e1', truck_id: 'k1' };
    answerRequests(({ method }) => ({ data: method === 'GET' ? { data: [{ ...expense, ...correction }] } : {} }));
    const list = openTestList({ endpoint: '/expenses' });
    beginRouteExpenseEdit(list, expense, list.reload);
    routeExpenseEditForms.getForm(list, 'e1').updateDraft(typed);
    for (const bodies of sentBySave) {
      const before = sentRequests.length;
      saveRouteExpenseEdit(list, expense, list.reload);
      await jest.advanceTimersByTimeAsync(60_000);
      currentDialog()?.answer({ label: 'OK', value: undefined });
      const puts = sentRequests.slice(before).filter(({ method }) => method === 'PUT');
      expect(puts.map(({ body }) => body)).toEqual(bodies);
    }
  });
});

it('checks amounts that do not add up only when one of them is changed', () => {
  const opened = buildRouteExpenseEditDraft({ ...diesel, total_amount: 800_000 });
  const errorsWith = (change: object) => Object.keys(routeExpenseEditErrors(opened, { ...opened, ...change }));
  expect(errorsWith({ description: 'Nakonde', expense_type_query: 'Tyres' })).toEqual([]);
  expect(errorsWith({ item_price: '3,100' })).toEqual(['amount']);
});

it('toggles between open and paid what has a type and an amount', () => {
  const statuses = ['unpaid', 'partially paid', 'Closed', 'open', 'pending', undefined];
  expect(statuses.map((status) => toggledStatus({ status }))).toEqual(['open', 'open', 'open', 'paid', 'paid', 'paid']);
  const lacking = [{ expense_type_id: null }, { total_amount: 0, item_price: 0 }];
  expect(lacking.map((lack) => buildExpenseStatusBody({ ...diesel, ...lack }, 'paid'))).toEqual([null, null]);
});
