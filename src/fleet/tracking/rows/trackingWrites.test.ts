import { currentDialog } from '@/platform/dialogs';
import { isSending } from '@/resource-list/forms/sendForm';
import { closeTestLists, openTestList } from '../../../../test/openTestList';
import { setBuildConfig } from '../../../../test/platform/buildConfig';
import { type Answer, answerRequests, sentRequests, TransportFailure } from '../../../../test/platform/httpTransport';

import {
  addTrackingBorder,
  postCurrentGpsPosition,
  postRoutePosition,
  recordTrackingMilestone,
} from './trackingWrites';

const ROW = {
  id: 'r/1',
  current_position: 'TUNDUMA',
  truck_no: 'T 1 AAA',
  active_stage: { id: 's0' },
  stages: [
    { id: 's1', stage: 'Offloading' },
    { id: 's2', stage: 'Loading' },
    { id: 's3', stage: 'Depature' },
    { id: 's4', stage: 'Border' },
  ],
};

function open(answer: Answer = { data: { data: {} } }) {
  answerRequests(({ method }) => (method === 'GET' ? { data: { data: [] } } : answer));
  return openTestList({ endpoint: '/reports/tracking' });
}
/** Waits until a write is finished, and answers all its dialogs with yes or OK. Returns the titles of these dialogs. */
async function finish(write: Promise<unknown>): Promise<readonly string[]> {
  const titles: string[] = [];
  for (let second = 0; second < 90; second += 1) {
    await jest.advanceTimersByTimeAsync(1000);
    const dialog = currentDialog();
    if (!dialog) continue;
    titles.push(dialog.title);
    dialog.choices.filter(({ label }) => ['Post Location', 'OK'].includes(label)).forEach(dialog.answer);
  }
  await write;
  return titles;
}
const writes = () =>
  sentRequests
    .filter(({ method }) => method !== 'GET')
    .map(({ method, url, body }) => [`${method} ${url.replace('http://api.test/api', '')}`, body]);

beforeAll(() => jest.useFakeTimers({ now: new Date('2026-03-05T12:00:00') }));
beforeEach(() => setBuildConfig({ settings: { defaultApiBase: 'http://api.test/api' } }));
afterEach(closeTestLists);

const AT = '2025-03-12T06:30';
it.each([
  ['loading_start', 'loading/start-date/s2', { started_at: AT }],
  ['loading_end', 'loading/end-date/s2', { started_at: AT, completed_at: AT, remark: '' }],
  ['departure', 'departure/s3', { started_at: AT, completed_at: AT, remark: '' }],
  ['offloading_start', 'offloading/start-date/s1', { started_at: AT }],
  ['arrive', 'arrive/s0', { started_at: AT, completed_at: AT, remark: '' }],
] as const)('records %s on the stage of its name, else on the active one', async (milestone, path, body) => {
  expect(await finish(recordTrackingMilestone(open(), ROW, milestone, AT))).toEqual(['Success']);
  expect(writes()).toEqual([[`PUT /tracking/${path}`, body]]);
});

it('posts the last place again with today’s day', async () => {
  await finish(postRoutePosition(open(), ROW));
  const body = { position: 'TUNDUMA', position_date: '2026-03-05', description: '', route_id: 'r/1' };
  expect(writes()).toEqual([['POST /positions/r%2F1', body]]);
});

it('sends a border once, and says so when nobody knows whether it was added', async () => {
  const adding = addTrackingBorder(open(new TransportFailure('ERR_NETWORK', 'Network Error')), ROW, 'NAKONDE', '');
  expect(await finish(adding)).toEqual(['Not confirmed']);
  expect(await adding).toBe(false);
  expect(writes()).toEqual([['POST /tracking/borders/s4', { border_name: 'NAKONDE', arrive_at: '2026-03-05' }]]);
});

it.each([
  ['without a place', { available: true }, ['GPS'], 1],
  ['with a place, once the user agrees', { available: true, place: 'Mbeya' }, ['Current GPS Location', 'Posted'], 2],
])('posts the tracker’s position only %s', async (_case, data, titles, sent) => {
  const list = open({ data: { data } });
  expect(await finish(postCurrentGpsPosition(list, ROW))).toEqual(titles);
  expect(writes()).toHaveLength(sent);
  expect(isSending(list)).toBe(false);
});
