import {
  addEmailAddresses,
  customerOptions,
  formatPositionPostingReport,
  getRouteCustomers,
} from './trackingScreenRules';

it('marks the customers with an open route, and offers only those while the others are not here', () => {
  const open = getRouteCustomers([
    { customer_id: 2, customer_name: 'Twiga' },
    { customer_id: 2, customer_name: 'TWIGA LTD' },
    { customer: { id: 1, customer_name: 'Asas' } },
    { customer_name: '-' },
  ]);
  expect(open).toEqual([
    { id: '1', label: 'Asas' },
    { id: '2', label: 'Twiga' },
  ]);
  const all = [{ id: 2, customer_name: ' twiga ' }, { id: 3, name: 'Baobab' }, { name: 'without an id' }];
  expect(customerOptions(all, open).map(({ label, subtitle }) => [label, subtitle])).toEqual([
    ['Baobab', ''],
    ['twiga', 'Open route'],
  ]);
  expect(customerOptions([], open)).toEqual(open);
});

it('adds pasted addresses, each once', () => {
  expect(addEmailAddresses(['a@x.tz'], ' b@x.tz, c@x.tz;B@X.TZ\nA@x.tz')).toEqual(['a@x.tz', 'b@x.tz', 'c@x.tz']);
});

it('names the first problems of a bulk posting, and counts no truck that was fine among them', () => {
  const problems = Array.from({ length: 20 }, (_, index) => ({
    plate: `T ${index}`,
    outcome: index < 5 ? 'eligible' : 'stale',
  }));
  const blocks = formatPositionPostingReport({ posted: 5, problems }).split('\n\n');
  expect(blocks).toHaveLength(2);
  expect(blocks[0]).toMatch(/^Posted successfully: 5\n.*no Live GPS: 0\n/);
  expect(blocks[1]?.split('\n')).toHaveLength(12);
  expect(blocks[1]).toMatch(/^T 5 — stale/);
});
