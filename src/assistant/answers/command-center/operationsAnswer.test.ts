import { formatOperationsAnswer, operationsLanguage } from './operationsAnswer';

const trip = { tripId: '8812', tripNumber: '1051', plate: 't-125-def', driverName: 'Juma', overdueDays: 2 };
const allowed = { access: 'allowed', smartAlerts: [], tripProgress: [trip, { ...trip, overdueDays: '2' }, null] };

test.each([
  ['no document', { data: [] }, 'free_trucks', '', 'I could not read the command center. I will not invent a result.'],
  ['no access', { access: 'none' }, 'free_trucks', '', 'This operational check is not available for this sign-in.'],
  [
    'a list that nobody vouches for',
    { data: { ...allowed, availableTrucks: [] } },
    'free_trucks',
    '',
    'Available trucks could not be read. I will not call any truck free.',
  ],
  [
    'late trips',
    allowed,
    'operations',
    'delayed',
    /^Overdue trips: 1\n• t-125-def · customer was not stored · route was/,
  ],
  ['a driver', allowed, 'operations', 'call:T 125 DEF', /• t-125-def · Juma · .*\n.*\nI have not placed a call\./],
  ['another driver', allowed, 'operations', 'driver:T 1 DEF', /^No open trip for T1DEF/],
  [
    'checks that did not finish',
    { ...allowed, dataStatus: 'unavailable', customerCargo: [], customerCargoStatus: 'unavailable' },
    'operations',
    '',
    /Some checks did not finish\. An empty.*\n.*\nOpen trips 2, overdue 1\..*\nCustomer cargo could not be read\./,
  ],
])('tells only what was returned: %s', (_case, reply, topic, query, expected) => {
  expect(formatOperationsAnswer(reply, topic, 'en', query)).toEqual(
    typeof expected === 'string' ? expected : expect.stringMatching(expected),
  );
});

test('the briefing links to the trips by their numbers, in the language of the question', () => {
  const answer = formatOperationsAnswer(allowed, 'operations', operationsLanguage('Nipe ushauri wa leo'), 'briefing');
  expect(answer).toContain('Orodha ya kusimama kwa muda mrefu haikurudishwa.');
  expect(answer).toMatch(/\n\[\[evidence:trip:8812:Trip 1051\]\]$/);
});
