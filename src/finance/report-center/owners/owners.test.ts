/*
 * Tests the owner list, the balance loader, the excluded owners and the export against a fake
 * server, fake storage and a fake clock. The tests set answers by path, start the work, move the
 * clock on and then compare state, requests or written files. Storage is not cleared between the
 * steps of a test, which some steps depend on: a second view model finds what the first one saved.
 */
import { fieldText } from '@/core/json/jsonRecord';
import { keyValueStore } from '@/platform/keyValueStore';
import { defaultTruckOwnerPeriod, selectTruckOwnerPeriod } from '@/records/owners/truckOwnerPeriod';

import { setBuildConfig } from '../../../../test/platform/buildConfig';
import { storedFiles } from '../../../../test/platform/fileStore';
import { type Answer, answerRequests, sentRequests } from '../../../../test/platform/httpTransport';
import { storedTexts } from '../../../../test/platform/keyValueStore';
import { setShareSheet } from '../../../../test/platform/shareSheet';
import { createExcludedOwners } from './excludedOwners';
import { exportTruckOwnersListBalances, splitOwnerExport } from './exportOwnerBalances';
import { createOwnerBalanceLoader, getOwnerBalance } from './ownerBalanceLoader';
import { createOwnersViewModel } from './ownersViewModel';

// Pauses between requests pass only when a test advances the clock, so no test really waits.
beforeAll(() => jest.useFakeTimers({ now: Date.parse('2026-06-30T09:00:00Z') }));
beforeEach(() => {
  setBuildConfig({ settings: { defaultApiBase: 'http://api.test/api' } });
  setShareSheet();
});

const ALL_TIME = defaultTruckOwnerPeriod();
/**
 * An answer that refuses the request, as opposed to a missing connection, so its own message is
 * shown and not the hint about saved data.
 */
const REFUSED: Answer = { status: 422, data: { message: 'Not now.' } };
/**
 * Takes one digit only. The helper that lists the requested reports recognises an owner by this
 * last digit.
 */
const idOf = (number: number) => `0b6f2d9c-1111-4c3e-9d5e-00000000000${number}`;
/**
 * No owner states a balance, so the loader has to ask for each. The name starting with "=" checks
 * that the CSV doesn't pass it on as a formula.
 */
const OWNERS = ['Asha', '=Bakari', 'Chuma'].map((full_name, index) => ({
  id: idOf(index + 1),
  full_name,
  phone_number: '',
}));

/** Answers by the end of the request's path, without its query. */
function answer(answers: Readonly<Record<string, Answer>>): void {
  answerRequests(({ url }) => {
    const { pathname } = new URL(url, 'http://api.test');
    // The first matching ending wins. Any other path gets an empty list, so a test names only the
    // answers it cares about.
    return Object.entries(answers).find(([end]) => pathname.endsWith(end))?.[1] ?? { data: { data: [] } };
  });
}

const listOf = (...owners: readonly object[]): Answer => ({ data: { data: owners } });
/**
 * Gives two entries per report request: the last digit of the owner's id and the query, which is
 * undefined if there is none.
 */
const reportsAsked = () =>
  sentRequests.flatMap(({ url }) => /truck-owners\/[^?]*(\d)(\?.*)?$/.exec(url)?.slice(1) ?? []);

it('shows the first owners at once, and is done when all lists are here', async () => {
  const [asha, bakari, chuma] = OWNERS;
  answer({
    'reports/truck-owners': listOf(asha ?? {}),
    'owners/all': listOf(bakari ?? {}, { ...chuma, current_owner_position: 9 }),
  });
  const viewModel = createOwnersViewModel('token', null);
  const names = () => viewModel.store.getState().owners.map(({ full_name }) => full_name);
  void viewModel.load();
  await jest.advanceTimersByTimeAsync(100);
  expect([names(), viewModel.store.getState().isLoading]).toEqual([['Asha'], true]);
  await jest.advanceTimersByTimeAsync(5000);
  // Plain sorting goes by character code, which puts "=" before the letters.
  expect([names().sort(), viewModel.store.getState().isLoading]).toEqual([['=Bakari', 'Asha', 'Chuma'], false]);

  // On the next visit, one of the two lists fails.
  answer({ 'reports/truck-owners': listOf(asha ?? {}), 'owners/all': REFUSED });
  const next = createOwnersViewModel('token', null);
  void next.load();
  await jest.advanceTimersByTimeAsync(5000);
  // The other two owners come from the saved list, so there is something to show, but it may be
  // incomplete.
  expect(next.store.getState()).toMatchObject({ mayLackOwners: true, message: 'Not now.', isLoading: false });
  // The balances of saved owners may have changed.
  expect(next.store.getState().owners.map(({ current_owner_position }) => current_owner_position)).toEqual([
    undefined,
    undefined,
    undefined,
  ]);

  answer({ 'reports/truck-owners': REFUSED, 'owners/all': REFUSED });
  // Saved owners are used for the active status only and the change of status empties the list.
  // With both lists refused nothing is left, so there is no warning about missing owners either.
  next.chooseStatus('inactive');
  await jest.advanceTimersByTimeAsync(5000);
  expect(next.store.getState()).toMatchObject({ owners: [], mayLackOwners: false, message: 'Not now.' });
});

it('reads a balance once for a period, however much is typed', async () => {
  answer({ [idOf(1)]: { data: { data: { current_owner_position: -5 } } }, [idOf(2)]: REFUSED });
  const balances = createOwnerBalanceLoader('token');
  const states = () => [...balances.store.getState().read].map(([id, { available }]) => [id.slice(-1), available]);
  // The three calls overlap in their owners. Each owner is still asked for once, even the refused
  // one, because an unknown balance is stored as read too.
  balances.show(OWNERS.slice(0, 2), ALL_TIME);
  await jest.advanceTimersByTimeAsync(1000);
  balances.show(OWNERS.slice(1), ALL_TIME);
  await jest.advanceTimersByTimeAsync(1000);
  balances.show(OWNERS, ALL_TIME);
  await jest.advanceTimersByTimeAsync(1000);
  expect(reportsAsked().filter(Boolean)).toEqual(['1', '2', '3']);
  expect(states()).toEqual([
    ['1', -5],
    ['2', null],
    ['3', null],
  ]);

  answer({ [idOf(1)]: REFUSED, [idOf(2)]: { data: { data: { current_owner_position: 8 } } } });
  balances.renew();
  await jest.advanceTimersByTimeAsync(1000);
  // After the reload, the refused owner 1 keeps the earlier -5, while owner 2 changes from unknown
  // to 8.
  expect(states().slice(0, 2)).toEqual([
    ['1', -5],
    ['2', 8],
  ]);

  sentRequests.length = 0;
  balances.show(OWNERS.slice(0, 1), selectTruckOwnerPeriod('2026-01-01', ''));
  // Checked before the clock moves: balances of the former period disappear at once, not when the
  // new ones arrive.
  expect(states()).toEqual([]);
  await jest.advanceTimersByTimeAsync(1000);
  expect(reportsAsked()).toEqual(['1', '?from=2026-01-01']);
});

it('takes what the list states as the balance of all time only', async () => {
  answer({});
  const balances = createOwnerBalanceLoader('token');
  const owner = { ...OWNERS[0], current_owner_position: 7 };
  balances.show([owner], ALL_TIME);
  // The balance is there without waiting, as it is read from the row itself and needs no request.
  expect(getOwnerBalance(balances.store.getState(), owner)).toMatchObject({ available: 7, unpaid: null });
  expect(sentRequests).toEqual([]);
  balances.show([owner], selectTruckOwnerPeriod('2026-01-01', '2026-03-31'));
  await jest.advanceTimersByTimeAsync(1000);
  expect(sentRequests).toHaveLength(1);
  // The same two dates in reverse order give the same query dates, so this counts as the same
  // period and sends nothing.
  balances.show([owner], selectTruckOwnerPeriod('2026-03-31', '2026-01-01'));
  await jest.advanceTimersByTimeAsync(1000);
  expect(getOwnerBalance(balances.store.getState(), owner)?.available).toBeNull();
  expect(sentRequests).toHaveLength(1);
});

it('writes nothing over excluded owners that it could not read', async () => {
  const [name, kept] = ['qim_truck_owner_export_excluded_ids', '["a","b"]'];
  storedTexts.set(name, kept);
  // Only the first read fails, the one that happens on creation.
  const reading = jest.spyOn(keyValueStore, 'get').mockRejectedValueOnce(new Error('locked'));
  const blind = createExcludedOwners();
  await blind.setIncluded(['c'], false);
  // The choice applies on screen, but the stored text stays as it was.
  expect([[...blind.store.getState()], storedTexts.get(name)]).toEqual([['c'], kept]);
  reading.mockRestore();

  const excluded = createExcludedOwners();
  await excluded.setIncluded(['a', 'c'], false);
  // Starts from the stored a and b: adding a and c gives a, b, c, and including b again leaves a
  // and c.
  await excluded.setIncluded(['b'], true);
  expect([[...excluded.store.getState()], storedTexts.get(name)]).toEqual([['a', 'c'], '["a","c"]']);
});

it('exports who owes most first, and no total of what is not known', async () => {
  const owes = (position: number, unpaid: number) => ({
    data: {
      data: { owner_position_when_paid: position, current_owner_position: position, unpaid_invoices_amount: unpaid },
    },
  });
  answer({ [idOf(1)]: owes(50, 0), [idOf(2)]: owes(-1500, 20), [idOf(3)]: REFUSED });
  // Four found and three active owners make the one excluded owner expected below.
  const owners = { token: 'token', period: ALL_TIME, search: '', found: 4, active: OWNERS, mayLackOwners: true };
  storedFiles.clear();
  // Not awaited yet, because a timer inside the export would never fire while the clock stands
  // still.
  const exporting = exportTruckOwnersListBalances(owners, 'csv');
  await jest.advanceTimersByTimeAsync(5000);
  await exporting;
  const lines = fieldText([...storedFiles.values()][0]).split('\n');
  expect(lines).toContain('Excluded from export,1');
  expect(lines).toContain("Note,Some owners may be missing. We couldn't load the full list.");
  // The first empty line ends the report information. Adding 2 skips it and the header row of the
  // table.
  const sheet = lines.slice(lines.indexOf('') + 2);
  // Sorted from -1500 to 50, with the unknown owner last. That one unknown balance also makes the
  // totals unavailable.
  expect(sheet).toEqual([
    `'=Bakari,,"This owner owes HARBO / HARBO inamdai mwenye gari · TZS 1,500.00",TZS 20.00,"This owner owes HARBO / HARBO inamdai mwenye gari · TZS 1,500.00"`,
    'Asha,,HARBO owes this owner / Mwenye gari anaidai HARBO · TZS 50.00,TZS 0.00,HARBO owes this owner / Mwenye gari anaidai HARBO · TZS 50.00',
    'Chuma,,POSITION UNAVAILABLE,—,POSITION UNAVAILABLE',
    'TOTAL,,POSITION UNAVAILABLE,—,POSITION UNAVAILABLE',
  ]);
});

it('splits a long list into files', () => {
  const rows = (owners: number) => splitOwnerExport(owners).map(({ firstRow, lastRow }) => `${firstRow}–${lastRow}`);
  // Exactly 800 owners still fit in one file.
  expect([rows(800), rows(1750)]).toEqual([['1–800'], ['1–800', '801–1600', '1601–1750']]);
});
