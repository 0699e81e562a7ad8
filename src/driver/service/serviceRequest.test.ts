import { answerRequests, sentRequests, TransportFailure } from '../../../test/platform/httpTransport';
import { buildServiceChecklist } from './buildServiceChecklist';
import { createDriverServiceViewModel } from './driverServiceViewModel';
import { readServiceRequest, serviceRequestKey } from './serviceRequest';

beforeAll(() => jest.useFakeTimers());

it('gives the next request a key of its own once the last one was submitted', () => {
  const row = (id: string, submittedAt: string | null, truckPlate = 'T 1') =>
    readServiceRequest({ id, submittedAt, truckPlate, status: submittedAt ? 'submitted' : 'draft' });
  const key = (...rows: readonly ReturnType<typeof row>[]) => serviceRequestKey(rows, '7', 'T 1');
  const submitted = [row('1', '2026-01-05'), row('2', '2026-02-05')];
  expect([key(), key(row('1', null)), key(row('1', '2026-01-05', 'T 2'))]).toEqual(Array(3).fill('svc-draft-7'));
  // The key stays the same on a phone that lists the requests in another order and has a new draft.
  expect([key(...submitted), key(row('3', null), ...submitted.toReversed())]).toEqual(
    Array(2).fill('svc-draft-7-after-2'),
  );
});

it('opens the list that was begun for the truck', async () => {
  const data = [
    { id: '1', truckPlate: 'T 2', status: 'draft' },
    { id: '2', truckPlate: 'T 1', status: 'submitted' },
    { id: '3', truckPlate: 'T 1', status: 'draft' },
  ];
  answerRequests(() => ({ data: { success: true, data } }));
  const trip = { truckId: '7', tripId: null, truckPlate: 'T 1', tripNumber: '', driverName: '' };
  const viewModel = createDriverServiceViewModel({ token: 'token', ...trip });
  await viewModel.load();
  expect(viewModel.store.getState().current?.id).toBe('3');
});

it('keeps the typed job when a newer trip loads, and sends it with that trip', async () => {
  answerRequests(({ method }) => ({ data: { success: true, data: method === 'GET' ? [] : { id: '3' } } }));
  const trip = { truckId: '7', tripId: 'old', truckPlate: 'T 1', tripNumber: '', driverName: '' };
  const open = () => createDriverServiceViewModel({ token: 'token', ...trip });
  const viewModel = open();
  await viewModel.restore();
  viewModel.type({ description: 'Wipers' });
  await viewModel.restore('new');
  const [later, earlier] = [open(), open()];
  await Promise.all([later.restore('new'), earlier.restore('old')]);
  const typed = [viewModel, later, earlier].map(({ store }) => store.getState().draft.description);
  expect(typed).toEqual(['Wipers', 'Wipers', '']);
  void viewModel.saveDraft((_, en) => en);
  await jest.advanceTimersByTimeAsync(3000);
  expect(sentRequests.find(({ method }) => method === 'POST')?.body).toMatchObject({ trip_id: 'new' });
});

it.each([
  ['has arrived', ['Breaks'], 'Brakes'],
  ['is lost', ['Brakes'], ''],
])('adds a corrected job only once if the first one %s', async (end, jobs, left) => {
  const settle = () => jest.advanceTimersByTimeAsync(300_000);
  let isOnline = true;
  const request = { id: '3', truckPlate: 'T 1', status: 'draft', items: [] as object[] };
  answerRequests(({ method, body }) => {
    const hasArrived = isOnline || end === 'has arrived';
    if (method === 'POST' && hasArrived) request.items.push({ id: request.items.length, ...Object(body) });
    if (!isOnline) return new TransportFailure('ERR_NETWORK', 'Network Error');
    return { data: { success: true, data: method === 'GET' ? [request] : request } };
  });
  const trip = { truckId: '7', tripId: null, truckPlate: 'T 1', tripNumber: '', driverName: '' };
  const viewModel = createDriverServiceViewModel({ token: 'token', ...trip });
  void viewModel.load();
  await settle();
  for (const description of ['Breaks', 'Brakes']) {
    isOnline = description === 'Brakes';
    viewModel.type({ description });
    void viewModel.addJob((_, en) => en);
    await settle();
  }
  const { draft, current } = viewModel.store.getState();
  expect([current?.items.map(({ description }) => description), draft.description]).toEqual([jobs, left]);
});

it('prints six jobs on a page, with how far the whole request is', () => {
  const items = Array.from({ length: 7 }, (_, index) => ({
    description: `Job ${index + 1}`,
    step: index === 0 ? 'driver_confirmed' : 'work_completed',
    addedAfterSubmit: index === 6,
    mechanicCompleted: true,
  }));
  const { fileBase, sections } = buildServiceChecklist(
    readServiceRequest({ truckPlate: 'T 1', submittedAt: '2026-03-04T09:15:00Z', items }),
  );
  expect([fileBase, sections.map(({ heading }) => heading.slice(-3))]).toEqual([
    'service-checklist-draft',
    ['1/2', '2/2'],
  ]);
  expect(sections[1]?.rows).toEqual(
    expect.arrayContaining([
      ['Date', '2026-03-04'],
      ['Completed', '1 of 7 completed'],
      [
        'Item 7 (added later)',
        '☐ mechanic Job 7 · normal · Work completed — awaiting Driver / Kazi imefanyika — subiri Dereva · mechanic completed',
      ],
    ]),
  );
});

it('is not sent without a job that is typed, but not on the list', async () => {
  const data = [{ id: '3', truckPlate: 'T 1', status: 'draft', items: [{ id: 1, description: 'Oil' }] }];
  answerRequests(() => ({ data: { success: true, data } }));
  const trip = { truckId: '7', tripId: null, truckPlate: 'T 1', tripNumber: '', driverName: '' };
  const viewModel = createDriverServiceViewModel({ token: 'token', ...trip });
  await viewModel.load();
  viewModel.type({ description: 'Brakes' });
  await viewModel.submit((_, english) => english);
  expect(sentRequests.filter(({ method }) => method === 'POST')).toEqual([]);
  expect(viewModel.store.getState().message.text).toMatch(/Press "Add item" first/);
});
