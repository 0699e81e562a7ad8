import { viewStateSlice } from '@/resource-list/engine/viewStateSlice';
import { closeTestLists, openTestList } from '../../../../test/openTestList';
import { setBuildConfig } from '../../../../test/platform/buildConfig';
import { answerRequests, sentRequests } from '../../../../test/platform/httpTransport';
import { storedTexts } from '../../../../test/platform/keyValueStore';

import { balanceTransferKind } from './balanceTransferKind';
import { changeTestTransferSetting, transferSlice } from './transferSlice';

beforeAll(() => jest.useFakeTimers());
beforeEach(() => {
  setBuildConfig({ settings: { defaultApiBase: 'http://api.test/api' } });
  storedTexts.clear();
  answerRequests(() => ({ data: { data: [{ id: 1 }, { id: 2, notes: 'QA-BT-NAMES' }] } }));
});
afterEach(closeTestLists);

const queries = () => sentRequests.map(({ url }) => url.split('?')[1]);
const settle = (ms = 0) => jest.advanceTimersByTimeAsync(ms);

it('asks only once it knows whether the user wants test transfers, and asks for them then', async () => {
  storedTexts.set('qim-bt-include-qa:v1:7', 'on');
  const list = openTestList({ endpoint: '/balance-transfer', kinds: [balanceTransferKind] });
  expect(sentRequests).toEqual([]);
  await settle();
  expect([queries(), list.rows('visible').length]).toEqual([['limit=80&offset=0&include_qa=1'], 2]);

  changeTestTransferSetting(list, false);
  await settle(280);
  expect([queries()[1], list.rows('visible')]).toEqual(['limit=80&offset=0', [{ id: 1 }]]);
  expect(storedTexts.get('qim-bt-include-qa:v1:7')).toBe('0');
});

it('asks once for a row of changes, when they have settled', async () => {
  const list = openTestList({ endpoint: '/balance-transfer', kinds: [balanceTransferKind], userId: '8' });
  await settle(1000);
  list.write(viewStateSlice, { query: 'juma' });
  await settle(200);
  list.write(transferSlice, { transferFirstSupplier: { id: 's 1', label: 'Juma' } });
  await settle(279);
  expect(queries()).toHaveLength(1);
  await settle(1);
  expect(queries().slice(1)).toEqual(['limit=80&offset=0&q=juma&from_supplier_id=s+1']);
});
