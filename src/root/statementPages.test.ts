import { loadCustomerStatementInvoices } from '@/finance/customers/statement/customerInvoices';
import { loadRegistrationInvoices } from '@/finance/registration-names/registrationInvoices';
import { loadSupplierStatementExportData } from '@/reports/suppliers/supplierStatementData';

import { closeTestLists, openTestList } from '../../test/openTestList';
import { answerRequests } from '../../test/platform/httpTransport';

afterEach(closeTestLists);

it.each<readonly [string, () => Promise<readonly unknown[] | null>]>([
  ['a customer', () => loadCustomerStatementInvoices('t', 'c')],
  ['a registration name', () => loadRegistrationInvoices(openTestList({ endpoint: '/registration-names' }), 'r')],
  ['a supplier', async () => (await loadSupplierStatementExportData('t', 's')).orders],
])('the statement of %s is complete if the server sends it in pages', async (_party, load) => {
  answerRequests(({ url }) => {
    if (url.includes('/supplier-balances/')) return { data: { data: { available_amount: 0 } } };
    const page = Number(/[?&]page=(\d)/.exec(url)?.[1] ?? 1);
    return { data: { data: [{ id: page }], meta: { current_page: page, last_page: 3 } } };
  });
  expect(await load()).toHaveLength(3);
});
