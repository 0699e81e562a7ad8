import {
  trackingStatusBucket,
  trackingStatusLabel,
  trackingStatusMatches,
  tripStatusLooksTerminal,
} from './tripStatus';

it.each([
  ['Not started', 'planned', 'Planned'],
  ['in-progress', 'active', 'Active'],
  ['not completed', 'active', 'Active'],
  ['CLOSED', 'completed', 'Completed'],
  ['Failed', 'cancelled', 'Cancelled'],
  [' Parked ', 'other', 'Parked'],
  ['inactive', 'other', 'inactive'],
  [null, 'other', ''],
])('takes %j as %s', (status, bucket, label) => {
  expect([trackingStatusBucket(status), trackingStatusLabel(status)]).toEqual([bucket, label]);
});

it('counts a cancelled trip as neither open nor closed', () => {
  const filters = ['all', 'open', 'closed', 'completed', 'cancelled'];
  expect(filters.filter((filter) => trackingStatusMatches('cancelled', filter))).toEqual(['all', 'cancelled']);
  expect(filters.filter((filter) => trackingStatusMatches('closed', filter))).toEqual(['all', 'closed', 'completed']);
});

it('lets a trip be closed until it is over', () => {
  const statuses = ['Completed', 'cancelled', 'trip_ended', 'not_complete', 'In progress', null];
  expect(statuses.filter(tripStatusLooksTerminal)).toEqual(['Completed', 'cancelled', 'trip_ended']);
});
