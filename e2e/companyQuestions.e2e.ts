import { equal, ok } from 'node:assert/strict';

import { signInAs } from '../test/browser/signIn';
import type { BrowserTest } from './kit/browserTest';
import { expectAccessible } from './kit/expectAccessible';

const ADVICE = 'Habari. Nimekagua mfumo kwa niaba yako.';

const test: BrowserTest = async ({ step, openApp, service }) => {
  const { records } = service.live;

  await step('on a phone, the chat begins with advice, and its suggestions work one after another', async () => {
    const phone = await openApp();
    await signInAs(phone, service, 'Accountant');
    const open = () => phone.getByRole('tab', { name: 'Assistant' }).click();
    await open();
    await phone.getByText(ADVICE).waitFor();
    await phone.getByRole('log').getByRole('button', { name: 'Cargo delay' }).click();
    await phone.getByText('Mizigo ya wateja (safari zilizo wazi):').waitFor();
    await phone.getByRole('button', { name: 'Summary ya leo' }).click();
    await phone.getByText(/^Summary ya CEO — 20\d\d-/).waitFor();
    // A trial click fails if something covers the suggestion.
    await phone.getByRole('button', { name: 'Nani anatudai?' }).first().click({ trial: true });
    await expectAccessible(phone);
    await phone.reload();
    await open();
    await phone.getByText(/^Summary ya CEO — /).waitFor();
    await phone.waitForLoadState('networkidle');
    equal(await phone.getByText(ADVICE).count(), 1);
  });

  await step('on a desktop, the assistant answers questions about trucks and a customer', async () => {
    const page = await openApp({ size: 'desktop' });
    await signInAs(page, service, 'CEO');
    await page.getByRole('menuitem', { name: 'Assistant' }).click();
    const [route] = records.routes.filter(({ status }) => status === 'open');
    ok(route);
    const say = async (words: string) => {
      await page.getByRole('textbox', { name: 'Message' }).fill(words);
      await page.keyboard.press('Enter');
    };
    await say('Which trucks are free?');
    await page.getByText(/^Trucks that may be available \(\d+\)\./).waitFor();
    await say(`Nipe hali ya ${route.truck_registration_number.toLowerCase()}`);
    await page.getByText(`• ${route.route_number} · ${route.initial_location} → ${route.final_location}`).waitFor();
    await say(`Customer status ${route.customer_name}`);
    await page.getByText(new RegExp(`^Mteja ${route.customer_name}\\b`)).waitFor();
  });
};

export default test;
