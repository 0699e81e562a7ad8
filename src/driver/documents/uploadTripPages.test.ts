import { isJsonRecord } from '@/core/json/jsonRecord';

import { fastForward } from '../../../test/fastForward';
import { setBuildConfig } from '../../../test/platform/buildConfig';
import { answerRequests, sentRequests, TransportFailure } from '../../../test/platform/httpTransport';
import { keptLocations } from '../../../test/platform/keptPictures';
import { addTripPage, changeTripPages, documentsOf, readTripPages } from './tripPages';
import { closedRoadWords, uploadTripPages } from './uploadTripPages';

const ROUTE = 'route 7';
const upload = () => fastForward(uploadTripPages({ token: 'token', routeId: ROUTE, expenseId: 'e1', blocked: '' }));

it('sends only the pages that are missing after a lost line, and forgets them when the office has all', async () => {
  jest.useFakeTimers();
  setBuildConfig({ settings: {} });
  const records: { id: string; documentKind: unknown; linked: unknown; files: unknown[] }[] = [];
  let isBroken = true;
  answerRequests(({ method, url, body }) => {
    const sent: unknown = typeof body === 'string' ? JSON.parse(body) : body;
    const fields = isJsonRecord(sent) ? sent : {};
    if (method === 'GET') return { data: { success: true, data: { items: records, upload: { allowed: true } } } };
    if (!url.endsWith('/files-json')) {
      const { documentKind, linkedExpenseId: linked } = fields;
      records.push({ id: `p${records.length}`, documentKind, linked, files: [] });
      return { data: { success: true, data: records.at(-1) } };
    }
    const record = records.find(({ id }) => url.includes(`/${id}/`));
    if (isBroken && record?.files.length === 1) return new TransportFailure('ERR_NETWORK', 'Network Error');
    record?.files.push(fields.filename);
    return { data: { success: true, data: {} } };
  });
  for (const page of ['1', '2', '3']) await addTripPage(ROUTE, `file:///cache/${page}.jpg`);
  await upload();
  expect(documentsOf(ROUTE)).toMatchObject({ isUploading: false, confirmed: 0, told: { isError: true } });
  expect(documentsOf(ROUTE).draft.pages.map(({ sentTo }) => sentTo)).toEqual(['p0', '', '']);

  isBroken = false;
  sentRequests.length = 0;
  await readTripPages(ROUTE);
  await upload();
  expect(records).toEqual([
    {
      id: 'p0',
      documentKind: 'delivery_note_pod',
      linked: null,
      files: ['delivery_note_pod-1.jpg', 'delivery_note_pod-2.jpg', 'delivery_note_pod-3.jpg'],
    },
  ]);
  expect([documentsOf(ROUTE).draft.pages, keptLocations.size]).toEqual([[], 0]);

  // Receipts go into a record of their own, and to their expense.
  await addTripPage(ROUTE, 'file:///cache/4.jpg');
  await changeTripPages(ROUTE, (draft) => ({ ...draft, kind: 'fuel' }));
  await upload();
  expect(records[1]).toEqual({ id: 'p1', documentKind: 'fuel', linked: 'e1', files: ['fuel-1.jpg'] });
});

it('says why a closed route takes nothing', () => {
  expect(closedRoadWords({ routeStatus: 'open', tripStatus: 'open' })).toBe('');
  expect(closedRoadWords({ routeStatus: 'Closed', tripStatus: '' })).toMatch(
    /this completed route \(route Closed, trip unknown\)/,
  );
  expect(closedRoadWords({ routeStatus: 'open', tripStatus: 'not_complete' })).toMatch(/on this trip /);
});
