import { deepEqual, equal, match } from 'node:assert/strict';
import type { Page } from 'playwright-core';

import { signInAs } from '../test/browser/signIn';
import type { BrowserTest } from './kit/browserTest';
import { expectAccessible } from './kit/expectAccessible';
import {
  beginToSpeak,
  installScriptedSpeech,
  microphoneCloses,
  microphoneOpens,
  speak,
  takeSpoken,
} from './kit/scriptedSpeech';

const test: BrowserTest = async ({ step, openApp, service }) => {
  const { trucks, customers, balanceTransfers } = service.live.records;
  const page = await openApp({ size: 'desktop' });
  const microphone = (on: Page) => on.getByRole('button', { name: 'Ongea kwa sauti' });
  const handsFree = (on: Page) => on.getByRole('button', { name: 'Turn on hands-free voice' });

  await step('a spoken plate is written correctly, and the reply is read aloud in Swahili', async () => {
    await signInAs(page, service, 'Accountant');
    await installScriptedSpeech(page);
    await page.getByRole('menuitem', { name: 'Assistant' }).click();
    await page.getByText('Nimekagua mfumo').waitFor();
    await page.getByRole('textbox', { name: 'Message' }).fill('half a message');
    const [truck] = trucks.filter(({ registration_number }) => /^T \d{3} [A-Z]{3}$/.test(registration_number));
    const plate = truck?.registration_number ?? '';
    await microphone(page).click();
    await takeSpoken(page);
    await speak(page, `lori tee ${plate.slice(2).split('').join(' ').toLowerCase()} iko wapi`);
    await page.getByText(`lori ${plate} iko wapi`).waitFor();
    await page.getByText('Posted (last posted)').waitFor();
    await page.waitForFunction(() => window.scriptedSpeech.spoken.length > 0);
    match((await takeSpoken(page)).join(), new RegExp(`^sw-KE: Lori ${plate}`));
    equal(await page.getByRole('textbox', { name: 'Message' }).inputValue(), 'half a message');
    await page.getByRole('textbox', { name: 'Message' }).fill('');
  });

  await step("the app explains why the microphone doesn't work and where to fix it", async () => {
    for (const [error, sentence] of [
      ['not-allowed', 'Allow the microphone in the address bar'],
      ['audio-capture', 'No microphone was found'],
      ['busy', 'Mic is busy'],
      ['network', 'Voice needs internet'],
    ] as const) {
      await page.evaluate((next) => {
        window.scriptedSpeech.nextError = next;
      }, error);
      await microphone(page).click();
      await page.getByRole('alert').getByText(sentence).waitFor();
    }
    await microphone(page).click();
    await beginToSpeak(page, 'futa kila kitu');
    await page.getByRole('button', { name: 'Acha' }).click();
    await microphoneCloses(page);
    equal(await page.getByText('futa kila kitu').count(), 0);
  });

  await step('hands-free mode listens after each reply, but payments need a tap', async () => {
    await handsFree(page).click();
    const [customer] = customers;
    for (const [question, answer] of [
      ['habari yako', /^Habari/],
      [
        `hali ya mteja ${customer?.customer_name.toLowerCase().replaceAll(' ', '-')}`,
        `Mteja ${customer?.customer_name}`,
      ],
      ['how many trucks do we have', /^Lori: \d+/],
      ['fanya transfer kutoka nuru petroleum isaka kwenda gurudumu kiasi 500000', 'Kiasi: TZS 500,000'],
      ['ndio', 'mic ilijifungua yenyewe'],
    ] as const) {
      await speak(page, question);
      await page.getByText(answer).last().waitFor();
    }
    const before = balanceTransfers.length;
    await microphoneOpens(page);
    await page.getByRole('button', { name: 'ndio', exact: true }).click();
    await page.getByText('Imefanikiwa — balance transfer imekamilika.').waitFor();
    equal(balanceTransfers.length, before + 1);
    // Amounts are shown, but never read aloud.
    deepEqual(
      (await takeSpoken(page)).filter((text) => /500|shilingi/.test(text)),
      [],
    );
  });

  await step('the microphone closes in a background tab and in another module', async () => {
    await microphoneOpens(page);
    await setVisible(page, false);
    await microphoneCloses(page);
    await setVisible(page, true);
    await microphone(page).click();
    await microphoneOpens(page);
    await page.getByRole('menuitem', { name: 'Profile' }).click();
    await microphoneCloses(page);
  });

  await step("a phone that can't recognise Swahili listens in English, and a tap stops reading aloud", async () => {
    const phone = await openApp({ colorScheme: 'dark' });
    await signInAs(phone, service, 'Admin');
    await installScriptedSpeech(phone, { hears: ['en-GB'], speaks: ['en-US'] });
    await openOnPhone(phone);
    await phone.evaluate(() => {
      window.scriptedSpeech.readsOn = true;
    });
    await microphone(phone).click();
    await speak(phone, 'save my voice');
    await phone.getByText('Sauti yako imehifadhiwa').waitFor();
    await expectAccessible(phone);
    deepEqual(await phone.evaluate(() => window.scriptedSpeech.languages), ['sw-TZ', 'en-GB']);
    await phone.getByRole('button', { name: 'Nyamaza' }).click();
    await phone.getByRole('button', { name: 'Nyamaza' }).waitFor({ state: 'detached' });
  });

  await step('without speech recognition and voices, users can type and learn why', async () => {
    const plain = await openApp();
    await signInAs(plain, service, 'Admin');
    await installScriptedSpeech(plain, { hears: [], speaks: [] });
    await openOnPhone(plain);
    await plain.getByText('This browser has no speech recognition.').waitFor();
    equal(await microphone(plain).isDisabled(), true);
    equal(await plain.getByRole('button', { name: /hands-free|spoken replies|Listen to/ }).count(), 0);
    await plain.getByRole('textbox', { name: 'Message' }).fill('asante, jibu kwa sauti');
    await plain.getByRole('button', { name: 'Send message' }).click();
    await plain.getByText('Karibu sana!').waitFor();
  });
};

async function openOnPhone(page: Page): Promise<void> {
  await page.getByRole('tab', { name: 'Zaidi' }).click();
  await page.getByRole('button', { name: 'Assistant' }).click();
  await page.getByRole('log').getByText('Nakili').first().waitFor();
}

function setVisible(page: Page, isVisible: boolean): Promise<void> {
  return page.evaluate((isNow) => {
    const state = { hidden: !isNow, visibilityState: isNow ? 'visible' : 'hidden' };
    for (const [name, value] of Object.entries(state)) {
      Object.defineProperty(document, name, { value, configurable: true });
    }
    document.dispatchEvent(new Event('visibilitychange'));
  }, isVisible);
}

export default test;
