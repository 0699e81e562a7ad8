import { signInAs } from '../test/browser/signIn';
import type { BrowserTest } from './kit/browserTest';

const test: BrowserTest = async ({ step, openApp, service }) => {
  const page = await openApp({ size: 'desktop' });
  await signInAs(page, service, 'Admin');
  const search = page.getByPlaceholder(/^Search trucks, plates/);

  await step('a card on the module list opens its module with the right filter', async () => {
    await page.getByRole('menuitem', { name: 'Modules' }).click();
    await page.getByRole('group', { name: "Today's work" }).getByRole('button', { name: 'Unpaid invoices' }).click();
    await page.getByRole('button', { name: /^Unpaid \(/, pressed: true }).waitFor();
  });

  await step('a search finds a record, and a failed search keeps the earlier results', async () => {
    const [, truck] = service.live.records.trucks;
    const plate = truck?.registration_number ?? '';
    await page.getByRole('button', { name: 'Back to module list' }).click();
    await search.fill(plate);
    const hit = page.getByRole('listitem').getByRole('button', { name: `TRUCK ${plate}` });
    await hit.waitFor();
    service.faults.add({ path: '/command-center/search', fault: { kind: 'status', status: 500 } });
    await search.fill(`${plate} x`);
    await page.getByText('Search could not be loaded.').waitFor();
    service.faults.clear();
    await hit.click();
    await page.getByRole('tab', { name: 'Trucks', selected: true }).waitFor();
    await page.getByText('Records: 1', { exact: true }).waitFor();
  });
};

export default test;
