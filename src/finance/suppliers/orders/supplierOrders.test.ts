/*
 * Checks that selecting all unpaid orders also fetches the pages not loaded yet, and that a
 * failing page leaves the selection empty instead of partly filled. A fake server hands out 120
 * orders in pages of 50.
 */
import { closeTestLists, openTestList } from '../../../../test/openTestList';
import { setBuildConfig } from '../../../../test/platform/buildConfig';
import { answerRequests } from '../../../../test/platform/httpTransport';
import { loadSupplierOrders, selectedSupplierOrders, selectUnpaidSupplierOrders } from './supplierOrders';

beforeAll(() => jest.useFakeTimers());
afterEach(closeTestLists);

it('selects all unpaid orders of a supplier, also those of later pages, or none', async () => {
  setBuildConfig({ settings: { defaultApiBase: 'http://api.test/api' } });
  const orders = Array.from({ length: 120 }, (_, id) => ({ id: `o${id}`, order_type: 'direct', unpaid_amount: 5 }));
  let isBroken = true;
  answerRequests(({ url }) => {
    const offset = Number(new URL(url, 'http://api.test').searchParams.get('offset'));
    // Offsets 0 and 50 succeed, so the failure hits the third and last page, when 100 orders are
    // already loaded.
    if (isBroken && offset === 100) return { status: 400, data: { message: 'Not today.' } };
    return { data: { data: { items: orders.slice(offset, offset + 50), offset, total: 120 } } };
  });
  const list = openTestList({ endpoint: '/suppliers' });
  // The work has already started when it is passed in. The fake clock is moved before waiting for
  // it, as timers do not run by themselves here.
  const run = async (work: Promise<void>) => {
    await jest.advanceTimersByTimeAsync(10_000);
    await work;
  };
  await run(loadSupplierOrders(list, 's1', 'first'));
  await run(selectUnpaidSupplierOrders(list, 's1'));
  expect(selectedSupplierOrders(list, 's1')).toEqual([]);
  isBroken = false;
  await run(selectUnpaidSupplierOrders(list, 's1'));
  // The second try continues at offset 100 and fetches the missing 20 orders.
  expect(selectedSupplierOrders(list, 's1')).toHaveLength(120);
});
