import { isLiveTrackingListEndpoint, readTrackingReportFilter } from './trackingLists';

it('reads which trucks an endpoint lists', () => {
  expect(['/tracking/', '/tracking?x=1'].map(isLiveTrackingListEndpoint)).toEqual([false, true]);
  expect(['/reports/tracking', '/reports/tracking?a=1&filter=open_routes'].map(readTrackingReportFilter)).toEqual([
    undefined,
    'open_routes',
  ]);
});
