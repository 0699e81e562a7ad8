import type { BrowserTest } from './kit/browserTest';
import { until } from './kit/until';

const test: BrowserTest = async ({ step, openTestPage }) => {
  const page = await openTestPage('school-diary');
  const field = (name: string) => page.getByRole('textbox', { name, exact: true });
  const press = (name: string) => page.getByRole('button', { name, exact: true }).click();
  const openTab = (name: string) => page.getByRole('tab', { name }).click();
  const photo = page.getByRole('button', { name: 'Choose profile picture' }).locator('img');
  const colours = page.getByRole('img', { name: 'Colouring page' }).locator('path');

  await step('a child fills its diary', async () => {
    await field('Name').fill('Amina');
    const chooser = page.waitForEvent('filechooser');
    await press('Upload profile picture');
    await (await chooser).setFiles('assets/icon.png');
    await photo.waitFor({ state: 'attached' });
    await openTab('Timetable');
    for (const [name, text] of Object.entries({ Day: 'Monday', Time: '8:00 AM', Subject: 'Math' })) {
      await field(name).fill(text);
    }
    await press('Add class');
    await openTab('Diary');
    await field('Diary').fill('We planted beans.');
    await press('Add diary');
  });
  await step("drawing with a finger doesn't scroll the page", async () => {
    await openTab('Draw');
    const area = page.getByRole('img', { name: 'Colouring page' });
    await area.scrollIntoViewIfNeeded();
    const before = await area.boundingBox();
    if (!before) throw new Error('The colouring page is not shown.');
    const touch = await page.context().newCDPSession(page);
    const send = (type: 'touchStart' | 'touchMove' | 'touchEnd', y?: number) =>
      touch.send('Input.dispatchTouchEvent', {
        type,
        touchPoints: y === undefined ? [] : [{ x: before.x + 100, y: before.y + y }],
      });
    await send('touchStart', 200);
    for (let y = 195; y >= 20; y -= 5) await send('touchMove', y);
    await send('touchEnd');
    await colours.waitFor({ state: 'attached' });
    const after = await area.boundingBox();
    if (after?.y !== before.y) throw new Error('The page scrolled.');
    // The picture may still be drawing the last movements.
    await until(async () => ((await colours.getAttribute('d'))?.match(/M/g)?.length ?? 0) >= 15);
  });
  await step('the diary is complete after a restart', async () => {
    await page.reload();
    await page.getByRole('heading', { name: 'Amina' }).waitFor();
    await photo.waitFor({ state: 'attached' });
    await openTab('Timetable');
    await page.getByText('Math').waitFor();
    await openTab('Diary');
    await page.getByText('We planted beans.').waitFor();
    await openTab('Draw');
    await colours.waitFor({ state: 'attached' });
  });
};

export default test;
