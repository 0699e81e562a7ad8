/*
 * Runs the list caches, the screen snapshots and the wipe against two test stores, whose maps
 * `storedTexts` (small) and `longTexts` (long) the tests fill and inspect directly. A list can sit
 * in the memory map, in the read-ahead slot and in the long store, so tests call
 * `clearModuleListMemory` where a read has to start from the store. The service is set before the
 * maps are emptied, so that nothing this writes is left when a test begins.
 */
import { keyValueStore, storedTexts } from '../../../test/platform/keyValueStore';
import { longTextStore, longTexts } from '../../../test/platform/longTextStore';
import { setApiEnvironment } from '../environment/apiEnvironment';
import {
  clearModuleListMemory,
  forgetModuleListCache,
  loadFirstCachedRows,
  loadModuleListCache,
  peekModuleListMemory,
  preloadModuleList,
  saveModuleListCache,
} from './listCaches';
import {
  loadDashboardCache,
  loadReportRowsCache,
  loadReportsOwnersSnapshot,
  loadTripsScreenSnapshot,
  saveReportRowsCache,
} from './screenSnapshots';
import { clearSessionDataCaches, deleteObsoleteListCaches } from './sessionWipe';

const OWNERS = '/trucks/owners/all';
/**
 * Written out in full, so that a change of the key format, which would orphan the lists on
 * devices, fails here. Slashes become underscores and the user follows the last colon; the live
 * service adds no suffix.
 */
const OWNERS_KEY = 'qim_list_cache:v4:_trucks_owners_all:42';

beforeEach(async () => {
  await setApiEnvironment('live');
  storedTexts.clear();
  longTexts.clear();
  clearModuleListMemory();
});
afterEach(() => jest.restoreAllMocks());

it('keeps the lists of each user and each service apart', async () => {
  await saveModuleListCache(OWNERS, [{ id: 1 }], '42');
  // A blank user key is trimmed to nothing, so this list gets a key without the last colon.
  await saveModuleListCache(OWNERS, [], ' ');
  await setApiEnvironment('synthetic');
  // Same endpoint and same user, but the other service: neither memory nor the store may give the
  // live list.
  expect([peekModuleListMemory(OWNERS, '42'), await loadModuleListCache(OWNERS, '42')]).toEqual([null, null]);
  await saveModuleListCache(OWNERS, [], '42');
  await saveReportRowsCache('owner', 'a/b:c', []);
  // A map keeps its keys in the order of insertion, so this is the order of the saves above. The
  // two made after the switch end in `.review`, and `a/b:c` has become `a_b_c`.
  expect([...longTexts.keys()]).toEqual([
    OWNERS_KEY,
    'qim_list_cache:v4:_trucks_owners_all',
    `${OWNERS_KEY}.review`,
    'qim_report_rows:v1:owner:a_b_c.review',
  ]);
});

it('shows no list as it was read ahead when it has changed since', async () => {
  const changes = [
    [() => saveModuleListCache(OWNERS, [{ id: 2 }], '42'), [{ id: 2 }]],
    [() => forgetModuleListCache(OWNERS, '42'), undefined],
  ] as const;
  for (const [change, now] of changes) {
    await saveModuleListCache(OWNERS, [{ id: 1 }], '42');
    // `preloadModuleList` does nothing while memory holds the list, so memory has to be emptied
    // first. The read ahead then starts on the row with id 1, and the change has to discard it, or
    // the load below would return that row.
    clearModuleListMemory();
    preloadModuleList(OWNERS, '42');
    await change();
    expect((await loadModuleListCache(OWNERS, '42'))?.items).toEqual(now);
  }
});

it('mixes no rows of a list that another tab has saved meanwhile with those that it began with', async () => {
  const saved = async (note: string) => {
    // 5000 rows with notes of 100 letters make the text long enough to have a separate start.
    const rows = Array.from({ length: 5000 }, (_, id) => ({ id, note: note.repeat(100) }));
    await saveModuleListCache(OWNERS, rows, '42');
    return { rows, text: String(longTexts.get(OWNERS_KEY)) };
  };
  const later = await saved('b');
  await saved('a');
  clearModuleListMemory();
  // This also fails if there is no early start at all, since `undefined` isn't less than 5000. The
  // start with the `a` notes now waits in the read-ahead slot.
  expect((await loadFirstCachedRows(OWNERS, '42'))?.items.length).toBeLessThan(5000);
  // Written past the cache, as another tab would do it. The new text doesn't begin with the start
  // that was read, so `goesOn` is false and the rows come from the new text alone; otherwise the
  // first rows would say `a` and the rest `b`.
  longTexts.set(OWNERS_KEY, later.text);
  expect((await loadModuleListCache(OWNERS, '42'))?.items).toEqual(later.rows);
});

it('reads a damaged copy as none, and only its rows out of a list', async () => {
  const readings = async (text: string) => {
    for (const name of ['dashboard_cache', 'reports_owners_snapshot', 'trips_screen_snapshot']) {
      longTexts.set(`qim_${name}:v1`, text);
    }
    longTexts.set('qim_report_rows:v1:k:k', text);
    longTexts.set(OWNERS_KEY, text);
    return Promise.all([
      loadModuleListCache(OWNERS, '42'),
      loadReportRowsCache('k', 'k'),
      loadDashboardCache(),
      loadReportsOwnersSnapshot(),
      loadTripsScreenSnapshot(),
    ]);
  };
  // Valid JSON in which each part has the wrong type: objects where lists belong, and a list where
  // a record belongs.
  const wrong = '{"savedAt":1,"items":{},"rows":{},"payload":[],"ownerRows":{}}';
  for (const text of ['nonsense', '[]', wrong]) expect(await readings(text)).toEqual([null, null, null, null, null]);

  const rows = [{ id: 1 }, null, 'text'];
  const parts = { items: rows, rows, payload: { trips: rows }, ownerRows: rows, ownerSourceStats: { merged: 3 } };
  // A time that isn't a number reads as 0. The null and the text are dropped from lists of rows,
  // but the dashboard's payload comes back unfiltered. Missing counts become 0 and missing lists
  // empty.
  expect(await readings(JSON.stringify({ savedAt: 'then', ...parts }))).toMatchObject([
    { savedAt: 0, items: [{ id: 1 }] },
    { rows: [{ id: 1 }] },
    { payload: { trips: rows } },
    { ownerRows: [{ id: 1 }], ownerSourceStats: { merged: 3, usersEndpoint: 0 } },
    { payload: { trips: [{ id: 1 }], bankAccounts: [] } },
  ]);
});

it('keeps lists out of the small store, which drafts need', async () => {
  // The load below reads the store and not memory, so it finds the row only if the save went to
  // the long store.
  jest.spyOn(keyValueStore, 'set').mockRejectedValue(new Error('full'));
  await saveModuleListCache(OWNERS, [{ id: 1 }], '42');
  expect((await loadModuleListCache(OWNERS, '42'))?.items).toEqual([{ id: 1 }]);

  const outgrown = [
    'qim_list_cache:v3:old',
    `${OWNERS_KEY}.review`,
    'qim_report_rows:v1:k:k',
    'qim_dashboard_cache:v1',
  ];
  // The clean-up takes cached lists and snapshots out of the small store, but leaves drafts and
  // favorites. The list under the same key in the long store has to survive.
  for (const key of [...outgrown, 'draft', 'qim_module_favorites']) storedTexts.set(key, '{}');
  await deleteObsoleteListCaches();
  expect([...storedTexts.keys()]).toEqual(['draft', 'qim_module_favorites']);
  expect(longTexts.has(OWNERS_KEY)).toBe(true);
});

it('never fails a screen when the device does', async () => {
  // The spies are restored only after the test, so failures add up: first `get`, then `get` and
  // `set`, then all three.
  for (const operation of ['get', 'set', 'keys'] as const) {
    jest.spyOn(keyValueStore, operation).mockRejectedValue(new Error('full'));
    jest.spyOn(longTextStore, operation).mockRejectedValue(new Error('full'));
  }
  await saveModuleListCache(OWNERS, [{ id: 1 }], '42');
  // Memory is filled before the store is written, so a failed write still leaves the list for this
  // run. The wipe must empty memory even if the stores fail.
  expect(peekModuleListMemory(OWNERS, '42')?.items).toEqual([{ id: 1 }]);
  expect(await loadModuleListCache(OWNERS, '42')).toBeNull();
  await clearSessionDataCaches();
  expect(peekModuleListMemory(OWNERS, '42')).toBeNull();
});

describe('the wipe', () => {
  // Favorites without a user belong to the session and go; those with `:42` stay for that user's
  // next sign-in.
  const session = [OWNERS_KEY, 'qim_list_cache:v3:old', 'qim_module_favorites', '@ceo_harbo_section', 'zozorede.truck'];
  const lasting = ['qim_module_favorites:42', 'qim_last_active_at_v1', 'qim-supplier-focus:v1:42', 'draft'];
  const all = [...session, ...lasting];
  const review = all.map((key) => `${key}.review`);

  // Runs after the outer `beforeEach`, so both stores hold exactly these keys, for both services.
  beforeEach(() => {
    for (const key of [...all, ...review]) {
      storedTexts.set(key, '{}');
      longTexts.set(key, '{}');
    }
  });

  it("takes the session's data of the current service alone, out of both stores", async () => {
    await clearSessionDataCaches();
    const left = [...lasting, ...review];
    expect([[...storedTexts.keys()], [...longTexts.keys()]]).toEqual([left, left]);
  });

  it('stays with its service when the user goes over to the other one', async () => {
    // Not awaited, so the service changes while the wipe is under way. The wipe has to keep the
    // service it started with: if it looked it up later, it would take the `.review` keys and
    // leave the live ones. The last key expected below comes from the switch itself.
    const wiping = clearSessionDataCaches();
    const switching = setApiEnvironment('synthetic');
    await Promise.all([wiping, switching]);
    expect([...storedTexts.keys()]).toEqual([...lasting, ...review, 'qim_api_environment']);
  });
});
