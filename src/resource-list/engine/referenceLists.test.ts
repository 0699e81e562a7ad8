import { saveModuleListCache } from '@/core/caches/listCaches';

import { closeTestLists, openTestList } from '../../../test/openTestList';
import { setBuildConfig } from '../../../test/platform/buildConfig';
import { answerRequests } from '../../../test/platform/httpTransport';
import { loadReferenceLists, readReferenceList } from './referenceLists';

beforeEach(() => setBuildConfig({ settings: { defaultApiBase: 'http://api.test/api' } }));
afterEach(closeTestLists);

const saved = [{ id: 1, supplier_name: 'Pwani Fuel' }];
const owner = { id: 'o1', role_name: 'Truck Owner' };

it('shows saved entries at once and keeps them when the refresh fails', async () => {
  const list = openTestList({ endpoint: '/designations', deferListLoad: true });
  await saveModuleListCache('/suppliers', saved, list.getSetup().session.userKey);
  answerRequests(() => ({ status: 500, data: { message: 'No' } }));

  const loading = loadReferenceLists(list, ['suppliers']);
  expect(readReferenceList(list, 'suppliers')).toMatchObject({ rows: saved, status: 'loading' });
  await loading;
  expect(readReferenceList(list, 'suppliers')).toMatchObject({
    rows: saved,
    status: 'failed',
    error: expect.any(String),
  });

  answerRequests(() => ({ data: { data: [] } }));
  await loadReferenceLists(list, ['suppliers']);
  expect(readReferenceList(list, 'suppliers')).toEqual({ rows: [], isPart: false, status: 'ready', error: null });
});

it('finds the truck owners among all users where the server has no list of them', async () => {
  const asked: string[] = [];
  answerRequests(({ url }) => {
    asked.push(url);
    return url.endsWith('/users')
      ? { data: { data: [owner, { id: 'c1', role_name: 'Clerk' }] } }
      : { status: 404, data: { message: 'No' } };
  });
  const list = openTestList({ endpoint: '/designations', deferListLoad: true });
  await Promise.all([loadReferenceLists(list, ['truckOwners']), loadReferenceLists(list, ['truckOwners'])]);
  await loadReferenceLists(list, ['truckOwners']);
  expect(readReferenceList(list, 'truckOwners').rows).toEqual([owner]);
  expect(asked).toHaveLength(3);
});

it('says that the routes failed, though those on the road are there', async () => {
  const tracked = { id: 'r1', route_name: 'Dar es Salaam - Mbeya' };
  answerRequests(({ url }) => (url.endsWith('/tracking') ? { data: { data: [tracked] } } : { status: 500, data: {} }));
  const list = openTestList({ endpoint: '/designations', deferListLoad: true });
  await loadReferenceLists(list, ['routes']);
  expect(readReferenceList(list, 'routes')).toMatchObject({ rows: [tracked], status: 'failed' });
});

it('keeps the truck owners when their list fails and nobody else knows any', async () => {
  const list = openTestList({ endpoint: '/designations', deferListLoad: true });
  await saveModuleListCache('/trucks/owners/all', [owner], list.getSetup().session.userKey);
  answerRequests(({ url }) => (url.includes('/owners/all') ? { status: 500, data: {} } : { data: { data: [] } }));
  await loadReferenceLists(list, ['truckOwners']);
  expect(readReferenceList(list, 'truckOwners')).toMatchObject({ rows: [owner], status: 'failed' });
});
