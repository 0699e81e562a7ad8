import { deepEqual, equal, ok } from 'node:assert/strict';
import type { Page } from 'playwright-core';

import { accountWithRole } from '../review-service/records/accounts';
import { signInAs } from '../test/browser/signIn';
import type { BrowserTest } from './kit/browserTest';
import { expectAccessible } from './kit/expectAccessible';
import { until } from './kit/until';

const test: BrowserTest = async ({ step, openApp, service }) => {
  const { records } = service.live;
  const page = await openApp({ size: 'desktop' });
  const asked: string[] = [];
  page.on('request', (request) => {
    if (request.url().endsWith('/assistant/ask')) asked.push(JSON.parse(request.postData() ?? '{}').question);
  });
  const open = () => page.getByRole('menuitem', { name: 'Assistant' }).click();
  const box = page.getByRole('textbox', { name: 'Message' });
  const unanswered = page.getByText(/^Sijapata jibu la swali hilo/);

  await step('a CEO uses the chat with the keyboard alone', async () => {
    await signInAs(page, service, 'CEO');
    await open();
    await page.getByText('Mimi ni HARBO Assistant').waitFor();
    await expectAccessible(page);
    await box.focus();
    await page.keyboard.type('Kuna invoice ngapi za Magari Spares?');
    await page.keyboard.press('Enter');
    await unanswered.waitFor();
    // The message field keeps the focus.
    await page.keyboard.type('asante');
    await page.keyboard.press('Enter');
    await page.getByText('Karibu sana!').waitFor();
    deepEqual(asked, ['Kuna invoice ngapi za Magari Spares?']);
  });

  await step('the chat scrolls to the question above a long reply, but not if the user has scrolled up', async () => {
    const talk = page.getByRole('log');
    await say(page, 'Unaweza nini?');
    await page.getByText(/^Habari! Mimi ni HARBO Assistant/).waitFor();
    await page.waitForFunction(() => {
      const list = document.querySelector('[role=log]');
      const question = [...(list?.querySelectorAll('*') ?? [])].find((part) => part.textContent === 'Unaweza nini?');
      const below = (question?.getBoundingClientRect().top ?? 0) - (list?.getBoundingClientRect().top ?? 0);
      return below >= 0 && below < 40;
    });

    service.faults.add({ path: '/assistant/ask', fault: { kind: 'held' } });
    await say(page, 'Lori zetu zina rangi gani?');
    await page.getByText('Ninafanya kazi…').waitFor();
    await talk.hover();
    const isAtTop = async () => (await talk.evaluate((list) => list.scrollTop)) === 0;
    // A slow machine may ignore a single turn of the wheel.
    await until(async () => {
      await page.mouse.wheel(0, -5000);
      return isAtTop();
    });
    service.faults.clear();
    await unanswered.nth(1).waitFor();
    ok(await isAtTop());
  });

  await step('the assistant opens a module with the requested name and filter', async () => {
    const [customer = { customer_name: '' }] = records.customers;
    await say(page, `Fungua ankara zisizolipwa za ${customer.customer_name}`);
    const search = page.getByRole('searchbox').and(page.locator(`[value="${customer.customer_name}"]`));
    await search.waitFor();
    await page
      .getByRole('button', { name: /^Unpaid/, pressed: true })
      .first()
      .waitFor();
  });

  await step('a reload brings back the chat, and each role has its own', async () => {
    const account = accountWithRole(records.accounts, 'CEO');
    await page.reload();
    await open();
    await page.getByText('Kuna invoice ngapi za Magari Spares?').waitFor();
    const playRole = async (role: string) => {
      Object.assign(account, { role_name: role, role_names: [role] });
      // Until then, the page shows the chat of the last role.
      const roleLoaded = page.waitForResponse((reply) => reply.url().endsWith('/user'));
      await page.reload();
      await roleLoaded;
      await open();
    };
    await playRole('Admin');
    await page.getByText('Kuna invoice ngapi za Magari Spares?').waitFor({ state: 'detached' });
    await page.getByText('Mimi ni HARBO Assistant').waitFor();
    await playRole('CEO');
    await page.getByText('Kuna invoice ngapi za Magari Spares?').waitFor();
  });

  await step("a user can type during a slow answer, and a failing server doesn't end the chat", async () => {
    service.faults.add({ path: '/assistant/ask', fault: { kind: 'held' } });
    await say(page, 'Lori zetu zina rangi gani?');
    await page.getByText('Ninafanya kazi…').waitFor();
    await box.fill('Habari yako');
    await page.keyboard.press('Enter');
    service.faults.clear();
    await unanswered.nth(2).waitFor();
    equal(await box.inputValue(), 'Habari yako');

    service.faults.add({ path: '/assistant/ask', fault: { kind: 'status', status: 500 } });
    await say(page, 'Lori ngapi ni nyekundu?');
    await page.getByText('Muhtasari wa mfumo (live):').waitFor();
    service.faults.clear();
  });

  await step('without a network, the assistant says so and still explains how to do things', async () => {
    await page.context().setOffline(true);
    await say(page, 'Barabara ya Iringa imefunguliwa?');
    await page
      .getByText(/^(Samahani|Could not reach|You are offline|No internet)/)
      .last()
      .waitFor();
    await say(page, 'Jinsi ya balance transfer?');
    await page.getByText('Related module: Balance Transfers').waitFor();
    await page.context().setOffline(false);
  });

  await step('a cleared chat stays cleared', async () => {
    await page.getByRole('button', { name: 'Clear chat' }).click();
    await page.getByText('Mimi ni HARBO Assistant').waitFor();
    await page.reload();
    await open();
    await page.getByText('Mimi ni HARBO Assistant').waitFor();
    equal(await page.getByText('Jinsi ya balance transfer?', { exact: true }).count(), 0);
  });

  await step('on a phone, a suggested prompt needs one tap', async () => {
    const phone = await openApp({ colorScheme: 'dark' });
    await signInAs(phone, service, 'Admin');
    await phone.getByRole('tab', { name: 'Zaidi' }).click();
    await phone.getByRole('button', { name: 'Assistant' }).click();
    await phone.getByRole('button', { name: 'Summary ya leo' }).click();
    await phone.getByText(/^Summary ya CEO/).waitFor();
    await expectAccessible(phone);
  });
};

async function say(page: Page, words: string): Promise<void> {
  await page.getByRole('textbox', { name: 'Message' }).fill(words);
  await page.getByRole('button', { name: 'Send message' }).click();
}

export default test;
