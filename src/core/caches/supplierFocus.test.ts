import { storedTexts } from '../../../test/platform/keyValueStore';
import { mapTabSessionStore, setTabSessionStore } from '../../../test/platform/tabSessionStore';
import { setApiEnvironment } from '../environment/apiEnvironment';
import { clearSupplierFocus, loadSupplierFocus, saveSupplierFocus } from './supplierFocus';

const HOUR = 60 * 60 * 1000;

beforeEach(async () => {
  storedTexts.clear();
  setTabSessionStore(null);
  await setApiEnvironment('live');
});

it('remembers the supplier of each user for twelve hours, until it is cleared', async () => {
  const now = Date.now();
  await saveSupplierFocus('7', { supplierId: ' s1 ', supplierName: ' ', tab: 'plans', at: now - 11 * HOUR });
  await saveSupplierFocus('8', { supplierId: 's2', at: now - 13 * HOUR });
  await saveSupplierFocus('9', { supplierId: ' ' });
  await saveSupplierFocus('', { supplierId: 's3' });
  expect(await loadSupplierFocus('7')).toEqual({ supplierId: 's1', tab: 'plans', at: now - 11 * HOUR });
  expect([await loadSupplierFocus('8'), await loadSupplierFocus('9')]).toEqual([null, null]);

  expect((await loadSupplierFocus(''))?.supplierId).toBe('s3');
  await clearSupplierFocus('');
  expect(await loadSupplierFocus('')).toBeNull();
});

it('opens a copy without a time', async () => {
  storedTexts.set('qim-supplier-focus:v1:7', '{"supplierId":5,"supplierName":"Mafuta Ltd"}');
  expect(await loadSupplierFocus('7')).toMatchObject({ supplierId: '5', supplierName: 'Mafuta Ltd' });
});

it('falls back to the copy of the browser tab, within the same service only', async () => {
  const tab = new Map<string, string>();
  setTabSessionStore(mapTabSessionStore(tab));
  await saveSupplierFocus('7', { supplierId: 's1', at: Date.now() });
  storedTexts.clear();
  await setApiEnvironment('synthetic');
  expect(await loadSupplierFocus('7')).toBeNull();

  await setApiEnvironment('live');
  expect((await loadSupplierFocus('7'))?.supplierId).toBe('s1');
  expect([tab.size, storedTexts.has('qim-supplier-focus:v1:7')]).toEqual([0, true]);
});
