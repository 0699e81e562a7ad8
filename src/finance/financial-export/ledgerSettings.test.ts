/*
 * Checks the ledger settings through their real storage path as well as through the pure
 * functions. The first two tests seed one storage key, restore a store from it and then look at
 * the store's state or at what was written back. Since that key outlives a single store, each of
 * these tests sets it before restoring. The last test needs no storage and works on the default
 * settings.
 */
import { keyValueStore } from '@/platform/keyValueStore';

import {
  assignExpenseTypes,
  categorizeExpenseTypes,
  filterAssignableExpenseTypes,
  readExpenseTypes,
  renameLedgerCategory,
  withLedgerCategory,
} from './ledgerSettings';
import { createLedgerSettingsStore } from './ledgerSettingsStore';

const KEY = 'qim_financial_export_ui_v1';

async function restored() {
  // A new store on each call starts from the defaults, so what a test sees after the call can only
  // have come from storage, as after a restart of the app.
  const ledger = createLedgerSettingsStore();
  await ledger.restore();
  return ledger;
}

it('keeps what the company decided on the device, and mends what is stored there', async () => {
  // ' fuel ' repeats 'Fuel' once trimmed and compared without case, the empty name is dropped, and
  // so is `x`, whose category is blank.
  const stored = { categories: ['detention', 'Fuel', ' fuel ', ''], assignments: { 'Brake-Pad': 'detention', x: ' ' } };
  await keyValueStore.set(KEY, JSON.stringify(stored));
  const ledger = await restored();
  const { settings, resolve } = ledger.store.getState();
  expect(settings.categories.slice(0, 4)).toEqual(['Detection', 'Fuel', 'Others', 'Insurance']);
  expect([resolve('Brake pad'), resolve('Piston'), resolve('Oil & Gas')]).toEqual(['Detection', 'Spare', 'Others']);

  ledger.change(assignExpenseTypes(withLedgerCategory(settings, 'Brakes'), ['brake pad'], 'Brakes'));
  // `change` returns no promise, so the test yields once to let the queued save start before the
  // key is read again.
  await Promise.resolve();
  const again = (await restored()).store.getState();
  expect([again.resolve('Brake pad'), again.settings.categories.includes('Brakes')]).toEqual(['Brakes', true]);
});

it('replaces a text that is no naming, and never what could not be read', async () => {
  await keyValueStore.set(KEY, 'not JSON');
  await restored();
  expect(await keyValueStore.get(KEY)).toContain('"Others"');

  const kept = JSON.stringify({ categories: ['Mine'], assignments: {} });
  await keyValueStore.set(KEY, kept);
  // Only the next read fails. `restore` uses it up, so the stored text can still be read at the
  // end, and the rename changes the state in memory alone.
  jest.spyOn(keyValueStore, 'get').mockRejectedValueOnce(new Error('The store is locked.'));
  const ledger = await restored();
  const { settings, isRestored } = ledger.store.getState();
  ledger.change(renameLedgerCategory(settings, 'Fuel', 'Diesel'));
  await Promise.resolve();
  expect([isRestored, await keyValueStore.get(KEY)]).toEqual([true, kept]);
});

it('shows the types of a category with those that stand nowhere', () => {
  const { settings } = createLedgerSettingsStore().store.getState();
  const types = categorizeExpenseTypes(
    readExpenseTypes([{ name: 'Piston' }, { name: 'Escort' }, { name: 'Bank charges' }]),
    settings,
  );
  const shown = (category: string, search = '') =>
    filterAssignableExpenseTypes(types, category, search).map(({ label }) => label);
  // 'Escort' has no category yet, so it is offered under 'Spare' and also under 'Others', which it
  // falls back to. 'Bank charges' really belongs to 'Others' and stays out of 'Spare'.
  expect([shown('Spare'), shown('Others'), shown('Spare', 'pis')]).toEqual([
    ['Escort', 'Piston'],
    ['Bank charges', 'Escort'],
    ['Piston'],
  ]);
});
