import { closeTestLists, openTestList } from '../../../../test/openTestList';
import { answerRequests } from '../../../../test/platform/httpTransport';
import { addSupplierBalanceEntry, balanceEntryForms, toggleSupplierBalanceEntry } from './manualBalance';

beforeAll(() => jest.useFakeTimers());
afterEach(closeTestLists);

it('starts the next balance of a supplier in the currency of the last one', async () => {
  answerRequests(() => ({ data: { success: true, data: { id: 'new' } } }));
  const list = openTestList({ endpoint: '/suppliers' });
  const supplier = { id: 's', balance_books: 'both' };
  const draft = () => balanceEntryForms.getForm(list, 's').state.draft;
  toggleSupplierBalanceEntry(list, supplier, list.reload);
  expect(draft().currency).toBe('TZS');
  balanceEntryForms.getForm(list, 's').updateDraft({ amount: '5,000', currency: 'USD' });
  addSupplierBalanceEntry(list, supplier, list.reload);
  await jest.advanceTimersByTimeAsync(5000);
  toggleSupplierBalanceEntry(list, supplier, list.reload);
  expect(draft()).toMatchObject({ amount: '', currency: 'USD' });
});
