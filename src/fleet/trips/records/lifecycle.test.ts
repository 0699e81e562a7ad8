import {
  lifecycleConfirmation,
  routeLifecycleAction,
  routeStatusLabel,
  runLifecycleAction,
  tripLifecycleAction,
  tripStatusLabel,
} from './lifecycle';

it.each([
  [' OPEN ', 'Active', 'complete'],
  ['not_started', 'Planned', 'start'],
  ['not_complete', 'Cancelled', null],
  ['Ended', 'ended', null],
  [undefined, 'Unknown', null],
])('words the status %j of a trip and offers its next step', (status, label, action) => {
  expect([tripStatusLabel(status), tripLifecycleAction(status)]).toEqual([label, action]);
});

it.each([
  ['not_started', 'open', 'Not started', 'start'],
  ['not_started', 'not_started', 'Not started', null],
  ['open', 'closed', 'Active', 'complete'],
  ['not_complete', 'open', 'Failed', null],
])('offers the next step of a route: %s on a trip that is %s', (status, tripStatus, label, action) => {
  expect([routeStatusLabel(status), routeLifecycleAction(status, tripStatus)]).toEqual([label, action]);
});

it('asks in whole sentences', () => {
  const labels = { tripLabel: ' ', truckLabel: '' };
  expect(lifecycleConfirmation({ kind: 'trip', action: 'start', ...labels }).message).toBe(
    'Start trip this trip on truck the assigned truck? The trip becomes Active. The truck and driver are marked on a trip.',
  );
  expect(lifecycleConfirmation({ kind: 'route', action: 'complete', ...labels, tripLabel: '41' })).toEqual({
    title: 'Complete Route',
    message:
      'Complete route this route on trip 41, truck the assigned truck? Only this route becomes Completed. The other routes and the trip stay unchanged.',
    confirmText: 'Complete Route',
  });
});

it('sends a step once, and again after a failure', async () => {
  const inFlight = new Set<string>();
  const sent: string[] = [];
  const run = (isSure: boolean, submit: () => Promise<unknown> = async () => {}) =>
    runLifecycleAction({
      kind: 'trip',
      id: ' 41 ',
      action: 'start',
      tripLabel: '',
      truckLabel: '',
      inFlight,
      confirm: async () => isSure,
      submit: ({ path }) => {
        sent.push(path);
        return submit();
      },
    });
  expect(await Promise.all([run(true), run(true)])).toEqual(['saved', 'ignored']);
  expect(await run(false)).toBe('cancelled');
  await expect(run(true, () => Promise.reject(new Error('no network')))).rejects.toThrow('no network');
  expect(await run(true)).toBe('saved');
  expect(sent).toEqual(Array(3).fill('/trips/41/start'));
});
