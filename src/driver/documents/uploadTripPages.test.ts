import { isJsonRecord } from '@/core/json/jsonRecord';

import { fastForward } from '../../../test/fastForward';
import { setBuildConfig } from '../../../test/platform/buildConfig';
import { answerRequests, sentRequests, TransportFailure } from '../../../test/platform/httpTransport';
import { storedTexts } from '../../../test/platform/keyValueStore';
import { keptLocations } from '../../../test/platform/pictureStore';
import {
  addMissingTripNames,
  addTripPage,
  changeTripPage,
  deleteTripPages,
  findRoutesWithPages,
  getRouteDocuments,
  loadTripPages,
  tripDocumentsStore,
} from './tripPages';
import { uploadTripPages } from './uploadTripPages';

const ROUTE = 'route 7';
const t = (_: string, en: string) => en;
const upload = () => fastForward(uploadTripPages({ token: 'token', routeId: ROUTE, expenses: { fuel: 'e1' }, t }));
const add = (name: string) => addTripPage(ROUTE, '31 · Dar es Salaam → Tunduma', `file:///cache/${name}.jpg`);

interface Evidence {
  readonly id: string;
  readonly documentKind: unknown;
  readonly linked: unknown;
  readonly files: unknown[];
}

let records: Evidence[];
let isBroken: boolean;
let isClosed: boolean;

beforeEach(() => {
  jest.useFakeTimers();
  setBuildConfig({ settings: {} });
  [records, isBroken, isClosed] = [[], false, false];
  answerRequests(({ method, url, body }) => {
    const sent: unknown = typeof body === 'string' ? JSON.parse(body) : body;
    const fields = isJsonRecord(sent) ? sent : {};
    if (method === 'GET') {
      return { data: { success: true, data: { items: records, upload: { allowed: !isClosed, message: 'Closed.' } } } };
    }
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
});

it('sends each kind to its own record, after a lost line only what is missing, and forgets what has arrived', async () => {
  for (const page of ['1', '2', '3']) await add(page);
  const receipt = await add('4');
  await changeTripPage(ROUTE, receipt, { kind: 'fuel' });
  isBroken = true;
  await upload();
  expect(getRouteDocuments(ROUTE)).toMatchObject({ isUploading: false, confirmed: 0, message: { isError: true } });
  expect(getRouteDocuments(ROUTE).message.text).toMatch(/upload them again/);
  // The second page is unconfirmed. If its kind could change now, the office might get a duplicate.
  expect(getRouteDocuments(ROUTE).draft.pages.map(({ sentTo, isUnclear }) => sentTo || isUnclear)).toEqual([
    'p0',
    true,
    false,
    false,
  ]);

  isBroken = false;
  sentRequests.length = 0;
  await loadTripPages();
  await upload();
  const notes = [1, 2, 3].map((number) => `delivery_note_pod-${number}.jpg`);
  expect(records).toEqual([
    { id: 'p0', documentKind: 'delivery_note_pod', linked: null, files: notes },
    { id: 'p1', documentKind: 'fuel', linked: 'e1', files: ['fuel-1.jpg'] },
  ]);
  expect([getRouteDocuments(ROUTE).draft.pages, keptLocations.size]).toEqual([[], 0]);
});

it('keeps the key of an unconfirmed page when the page before it is removed', async () => {
  for (const page of ['1', '2']) await add(page);
  isBroken = true;
  await upload();
  await deleteTripPages(ROUTE, getRouteDocuments(ROUTE).draft.pages.slice(0, 1));
  isBroken = false;
  await upload();
  const keys = sentRequests.flatMap(({ url, headers }) => (url.endsWith('-json') ? headers['Idempotency-Key'] : []));
  expect(keys.at(-1)).toBe(keys[1]);
});

it('does not call all pages sent while one that was photographed meanwhile still waits', async () => {
  await add('6');
  const sending = upload();
  await add('7');
  await sending;
  expect(getRouteDocuments(ROUTE).message.text).toMatch(
    /^Pages uploaded to this trip: 1\. New pages still on this phone: 1\./,
  );
});

it('keeps pages in sight that the office no longer takes', async () => {
  await add('5');
  isClosed = true;
  await upload();
  expect(getRouteDocuments(ROUTE)).toMatchObject({
    refusal: 'Closed.',
    draft: { trip: '31 · Dar es Salaam → Tunduma' },
  });
  expect([findRoutesWithPages(tripDocumentsStore.getState()), records]).toEqual([[ROUTE], []]);
});

it('reads the pages of an earlier version, with one kind for all and no name', async () => {
  const pages = [{ picture: 'a', rotate: 90, sentTo: '' }, { picture: 'b' }];
  storedTexts.set('harbo.tripDocuments.v1', JSON.stringify({ 'trip-docs:8': { pages, kind: 'toll' } }));
  await addMissingTripNames((routeId) => `Trip of ${routeId}`);
  const { trip, pages: read } = getRouteDocuments('8').draft;
  expect([trip, read.map(({ kind }) => kind)]).toEqual(['Trip of 8', ['toll', 'toll']]);
});
