import { read } from '@e965/xlsx';

import { closeTestLists, openTestList } from '../../../../test/openTestList';
import { storedFiles } from '../../../../test/platform/fileStore';
import { answerRequests } from '../../../../test/platform/httpTransport';
import { setShareSheet, sharedFiles } from '../../../../test/platform/shareSheet';
import { loadAllSupplierExpenses } from '../ledger/supplierLedger';
import { changeSupplierPanel } from '../ledger/supplierPanelSlice';
import { exportSupplierExpenses } from './supplierFiles';

afterEach(closeTestLists);

it('leaves out of the file what a colleague has paid since the expenses were loaded', async () => {
  setShareSheet();
  const tyres = { id: '1', amount: 500, unpaid_amount: 500, description: 'Tyres' };
  const oil = { id: '2', amount: 700, unpaid_amount: 700, description: 'Oil' };
  const list = openTestList({ endpoint: '/suppliers' });
  answerRequests(() => ({ data: { data: [tyres, oil] } }));
  await loadAllSupplierExpenses(list, 's');
  changeSupplierPanel(list, 's', { payStatus: 'unpaid' });
  answerRequests(() => ({ data: { data: [{ ...tyres, paid_amount: 500, unpaid_amount: 0 }, oil] } }));
  await exportSupplierExpenses(list, { id: 's', supplier_name: 'Pwani Fuel' }, 'xlsx');
  const { location = '' } = sharedFiles[0] ?? {};
  expect(location).toContain('Pwani_Fuel_expenses_unpaid');
  const text = JSON.stringify(read(storedFiles.get(location), { type: 'array' }).Sheets);
  expect([text.includes('Oil'), text.includes('Tyres')]).toEqual([true, false]);
});
