import { deepEqual, match } from 'node:assert/strict';
import type { Page } from 'playwright-core';

import { signInAs } from '../test/browser/signIn';
import type { BrowserTest } from './kit/browserTest';
import { drawSlip } from './kit/drawSlip';
import { expectAccessible } from './kit/expectAccessible';
import { say } from './kit/say';

const test: BrowserTest = async ({ step, openApp, service }) => {
  const moved = () =>
    service.live.records.balanceTransfers
      .filter(({ description }) => /slip|Diesel/.test(String(description)))
      .map(({ to_supplier_name: to, amount, date }) => `${to} ${amount} ${date}`);
  const desktop = await openApp({ size: 'desktop' });

  await step('twelve crooked and blurred photos give the right total, which is booked after a reload', async () => {
    await signInAs(desktop, service, 'Accountant');
    await desktop.getByRole('menuitem', { name: 'Assistant' }).click();
    const photos = [];
    for (let at = 1; at <= 12; at++) {
      const lines = ['NMB BANK PLC', `Date: ${at}/03/2026`, `Amount: TZS ${at}5,000`, `Ref No: 77001${at}90`];
      photos.push({ name: `slip ${at}.jpg`, buffer: await drawSlip(desktop, lines, { tilt: at - 6, blur: at % 4 }) });
    }
    await choose(desktop, photos);
    await desktop.getByRole('button', { name: 'Payment slip' }).click();
    await photosAreRead(desktop);
    await desktop.getByText('Jumla: TZS 840,000').waitFor();
    await say(desktop, 'kutoka Nuru Petroleum Isaka kwenda Gurudumu', 'Kiasi: TZS 840,000');
    // Gives the device time to save the chat before the reload.
    await desktop.getByRole('menuitem', { name: 'Profile' }).click();
    await desktop.getByRole('heading', { name: 'Grace' }).first().waitFor();
    await desktop.reload();
    await desktop.getByRole('menuitem', { name: 'Assistant' }).click();
    await desktop.getByRole('button', { name: 'ndio', exact: true }).click();
    await desktop.getByText('Imefanikiwa — balance transfer imekamilika.').waitFor();
    deepEqual(moved(), ['Gurudumu Tyres 840000 2026-03-12']);
  });

  await step('a PDF and a scan dropped on the page fill in the open transfer', async () => {
    await say(desktop, 'Fanya transfer kutoka Nuru Petroleum Isaka kwenda Kibaha Tyre Centre', 'Kiasi ni kipi');
    const paper = await openApp({ size: 'desktop' });
    await paper.setContent('<pre>CRDB BANK\nTotal TZS 70,000\nDate 2026-03-02\nNarration: Diesel</pre>');
    const text = await paper.pdf();
    const scan = await drawSlip(paper, ['TZS 30,000', 'Date 2026-03-02']);
    await paper.setContent(`<img height="900" src="data:image/jpeg;base64,${scan.toString('base64')}">`);
    await paper.getByRole('img').evaluate((image: HTMLImageElement) => image.decode());
    await drop(desktop, {
      'bank statement.pdf': text,
      'scan.pdf': await paper.pdf(),
      'broken.pdf': Buffer.from('%PDF'),
    });
    await desktop.getByRole('button', { name: 'Payment slip' }).click();
    await desktop.getByText('Kiasi: TZS 100,000').waitFor();
    await desktop.getByText('Hatukuweza kufungua: broken.pdf').waitFor();
    await desktop.getByRole('button', { name: 'ndio', exact: true }).click();
    await desktop.getByText('Kiasi: TZS 100,000').nth(1).waitFor();
    deepEqual(moved()[0], 'Kibaha Tyre Centre 100000 2026-03-02');
  });

  await step("a photo can't be read without a network, and a sideways photo can be read with one", async () => {
    const phone = await openApp({ colorScheme: 'dark' });
    await signInAs(phone, service, 'Admin');
    await phone.getByRole('tab', { name: 'Zaidi' }).click();
    await phone.getByRole('button', { name: 'Assistant' }).click();
    const buffer = await drawSlip(phone, ['Malipo ya mafuta', 'Jumla TZS 45,000', 'Date 2026-03-02'], { tilt: 90 });
    await choose(phone, [{ name: 'first.jpg', buffer }]);
    const purpose = phone.getByRole('button', { name: 'Payment slip' });
    await purpose.waitFor();
    await expectAccessible(phone);
    // The program that reads photos loads with the first one.
    await phone.route('**/readers/**', (request) => request.abort());
    await purpose.click();
    await phone.getByText('Kwa sasa siwezi kusoma maandishi kwenye picha.').waitFor();
    await phone.unrouteAll();
    await choose(phone, [{ name: 'second.jpg', buffer }]);
    await phone.getByRole('button', { name: 'Payment slip' }).click();
    const summary = phone.getByText('Jumla: TZS 45,000');
    await summary.waitFor();
    match(await summary.innerText(), /1\. first\.jpg — kiasi haijulikani\n2\. second\.jpg — TZS 45,000 · 2026-03-02/);
  });
};

async function choose(page: Page, photos: readonly { name: string; buffer: Buffer }[]): Promise<void> {
  const chooser = page.waitForEvent('filechooser');
  await page.getByRole('button', { name: 'Pakia slip ya malipo' }).click();
  await (await chooser).setFiles(photos.map((photo) => ({ ...photo, mimeType: 'image/jpeg' })));
}

/** Waits for one photo after the other, because all of them may take minutes. */
async function photosAreRead(page: Page): Promise<void> {
  const reading = page.getByText(/^Ninasoma slip \d+ kati ya \d+…$/);
  await reading.waitFor();
  for (let [photo] = await reading.allInnerTexts(); photo; [photo] = await reading.allInnerTexts()) {
    await page.getByText(photo).waitFor({ state: 'detached' });
  }
}

/** Drops files on the page, as if dragged from the desktop. */
async function drop(page: Page, files: Readonly<Record<string, Buffer>>): Promise<void> {
  const contents = Object.entries(files).map(([name, file]) => [name, file.toString('base64')] as const);
  for (const type of ['dragenter', 'drop']) {
    await page.evaluate(
      async ({ type, contents }) => {
        const dataTransfer = new DataTransfer();
        for (const [name, text] of contents) {
          const content = Uint8Array.from(atob(text), (letter) => letter.charCodeAt(0));
          dataTransfer.items.add(new File([content], name, { type: 'application/pdf' }));
        }
        document.body.dispatchEvent(new DragEvent(type, { dataTransfer, bubbles: true, cancelable: true }));
      },
      { type, contents },
    );
    if (type === 'dragenter') await page.getByText('3 faili zimegunduliwa — achia kuendelea').waitFor();
  }
}

export default test;
