import { deepEqual, equal } from 'node:assert/strict';
import type { Page } from 'playwright-core';

import { businessDay } from '@/core/time/businessTime';

import { openModule } from '../test/browser/openModule';
import { signInAs } from '../test/browser/signIn';
import type { BrowserTest } from './kit/browserTest';

const test: BrowserTest = async ({ step, openApp, service }) => {
  const { planner, trucks } = service.live.records;
  const titled = (title: string) => planner.tasks.list().filter((task) => task.title === title);

  await step('a task is added, moved to another day and completed', async () => {
    const page = await openApp();
    await signInAs(page, service, 'Admin');
    await openModule(page, 'Tasks & Reminders');
    await press(page, '+ Add Task');
    await press(page, 'Save Task');
    await page.getByText('Please enter a task title.').waitFor();
    await page.getByLabel('TASK TITLE').fill('Order tyres');
    await page.getByRole('button', { name: /^DUE DATE/ }).click();
    await press(page, 'Next Week');
    await press(page, 'Done');
    await press(page, 'Save Task');
    await page.getByText('Task saved.').waitFor();

    const card = () => page.locator('[data-row]:visible').filter({ hasText: 'Order tyres' });
    await card().getByRole('button', { name: 'Edit' }).click();
    await page.getByRole('button', { name: /^DUE DATE/ }).click();
    await page.locator('input[type=date]').fill('2031-05-14');
    await press(page, 'Cancel', 0);
    await page.getByRole('button', { name: /^DUE DATE/ }).click();
    await press(page, 'Today');
    await press(page, 'Done');
    await press(page, 'Save Task');
    await page.getByText('Task updated.').waitFor();
    deepEqual(
      titled('Order tyres').map(({ dueDate }) => dueDate),
      [businessDay()],
    );
    await card().getByRole('button', { name: 'Complete' }).click();
    await page.getByText('This occurrence is completed.', { exact: false }).waitFor();
    equal(titled('Order tyres')[0]?.status, 'completed');
  });

  await step('documents become reminders, once each despite a bad connection', async () => {
    const page = await openApp();
    await signInAs(page, service, 'Admin');
    await openModule(page, 'Document Inbox');
    const chooser = page.waitForEvent('filechooser');
    await press(page, 'Upload or share several documents');
    const names = ['rent.pdf', 'fuel.pdf'];
    await (await chooser).setFiles(
      names.map((name) => ({ name, mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4') })),
    );
    await page.getByText('2 documents stored separately. Nothing was posted.').waitFor();
    service.faults.add({ path: '/planner/tasks', method: 'POST', times: 1, fault: { kind: 'lost reply' } });
    const remind = page.getByRole('button', { name: 'Remind me to pay' });
    await remind.first().click();
    await page.getByText('It is not known whether this was saved.', { exact: false }).waitFor();
    await remind.first().click();
    await page.getByRole('dialog', { name: 'Saved once' }).getByRole('button', { name: 'OK' }).click();
    await page.getByText('Payment reminder linked to the document.', { exact: false }).waitFor();
    equal(titled('Pay rent.pdf').length, 1);
  });

  await step('a truck owner ties a task to one of his trucks', async () => {
    const page = await openApp();
    await signInAs(page, service, 'Truck Owner');
    await page.getByRole('tab', { name: 'Tasks' }).click();
    await press(page, '+ Add Task');
    await page.getByLabel('TASK TITLE').fill('Road licence');
    await press(page, 'Save Task');
    await page.getByText('Choose one of your trucks.').waitFor();
    await page.getByRole('group', { name: 'TRUCK' }).getByRole('button').first().click();
    await press(page, 'Save Task');
    await page.getByText('Task saved.').waitFor();
    const [task] = titled('Road licence');
    equal(task?.visibility, 'private');
    equal(trucks.filter(({ id }) => id === task?.relatedTruckId).length, 1);
  });
};

async function press(page: Page, name: string, place = -1): Promise<void> {
  await page.getByRole('button', { name, exact: true }).nth(place).click();
}

export default test;
