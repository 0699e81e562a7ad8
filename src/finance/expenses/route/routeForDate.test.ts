import { resolveRouteIdForTruckAndDate } from './routeForDate';

const way = { truck_id: 'A1', truck_registration_number: 'T 123 ABC', start_date: '2026-03-01', status: 'closed' };
const closed = { ...way, id: 'closed', start_date: '2026-03-04' };
const open = { ...way, id: 'open', status: 'open' };
const tracked = { ...way, id: 'tracked', tracking_date: '2026-03-05T08:00' };
const others = { ...open, id: 'others', truck_id: 'B2', truck_registration_number: 'T 9' };

it('finds the way that a truck was on: the one tracked that day, then an open one, then the later', () => {
  const found = (day: string, ...routes: readonly (typeof way)[]) =>
    resolveRouteIdForTruckAndDate('a1', '', day, routes)?.routeId;
  expect(found('2026-03-05', others, closed, open, tracked)).toBe('tracked');
  expect(found('2026-03-05', others, closed, open)).toBe('open');
  expect(found('2026-03-05', way, closed)).toBe('closed');
  expect(found('2026-02-05', open)).toBeUndefined();
});
