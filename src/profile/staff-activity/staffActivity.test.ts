import { rankActiveStaff, readActivityDay, readActivityEvents, readStaffUsers } from './staffActivity';

it('lists who did something, the busiest first', () => {
  const users = readStaffUsers([
    { id: 1, first_name: 'Zuberi', status: 'Active' },
    { uuid: 'b', first_name: 'Asha', last_name: ' Omari ', status: 'suspended' },
    { id: 3, first_name: 'Idle' },
    { id: 4 },
    { first_name: 'Nobody' },
  ]);
  const day = readActivityDay(
    {
      users: [
        { user_id: 1, event_count: '2', events: [{}, {}] },
        { user_id: 'b', event_count: 2 },
        { user_id: 4, event_count: 9 },
      ],
    },
    '2026-03-21',
  );
  expect(rankActiveStaff(users, day)).toMatchObject([
    { name: 'User', eventCount: 9 },
    { name: 'Asha Omari', isActive: false },
    { name: 'Zuberi', isActive: true },
  ]);
  expect([day.date, day.totalEvents]).toEqual(['2026-03-21', 2]);
});

it('reads events as any server writes them', () => {
  const event = { created_at: '2026-03-21T07:15:09.123Z', path: '/expenses', http_method: 'post', amount: 'TZS 5' };
  const sorted = { users: [{ events: [event] }, {}, { events: [{ action: 'login', created_at_local: '10:15' }] }] };
  expect(readActivityEvents(sorted)).toMatchObject([
    { time: '2026-03-21 07:15:09', summary: '/expenses', method: 'POST', details: 'TZS 5', origin: 'Activity' },
    { time: '10:15', origin: 'Signed in' },
  ]);
  expect(readActivityEvents({ ...sorted, events_flat: [] })).toEqual([]);
});
