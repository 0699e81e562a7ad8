/*
 * Walks one conversation from a customer's fuel whose trip has no invoice, through creating that
 * invoice, to booking the fuel against it. The messages share one talk, and each needs what the
 * one before it left in the session, so their order matters.
 */
import { startTalk } from '../../../../test/talk';

beforeAll(() => jest.useFakeTimers());

test('fuel goes on after the invoice that its trip lacked', async () => {
  const talk = startTalk('Accountant');
  const { routes, invoices } = talk.side.records;
  const route = routes.find(({ status }) => status === 'open');
  if (!route) throw new Error('No such trip.');
  const own = { id: 'leg', trip_id: 'leg', truck_registration_number: 'T 777 XYZ', invoice_number: null };
  routes.push({ ...route, ...own });
  const asked = await talk.says(`expense kwa mteja T777XYZ 200L bei 4399 tarehe ${route.start_date}`);
  expect(asked.message).toContain('unda invoice kwanza');
  await talk.says('Unda invoice KP-900 invoice person QIM TRANSPORT kiasi 9000000');
  expect((await talk.says('ndio')).message).toMatch(/^Invoice imeundwa[\s\S]*Itakatwa kwenye invoice: TZS 879,800/);
  expect((await talk.says('ndio')).message).toMatch(/^✓ Expense imechapishwa/);
  // 200 litres at 4,399 make 879,800, which leaves 8,120,200 of the 9,000,000 unpaid.
  const owed = invoices.filter(({ route_id }) => route_id === 'leg').map(({ unpaid_amount }) => unpaid_amount);
  expect(owed).toEqual([9_000_000 - 879_800]);
});
