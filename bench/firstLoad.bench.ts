import { exportWeb } from '../scripts/exportWeb';
import { APP_FOLDER, openSeat } from '../test/browser/openSeat';
import { signInAs } from '../test/browser/signIn';
import type { Bench } from './figures';
import { countLoadedBytes, waitForCodeAhead } from './loadedBytes';

const bench: Bench = async () => {
  await exportWeb(APP_FOLDER);
  const seat = await openSeat();
  try {
    const page = await seat.openApp();
    await page.getByRole('button', { name: 'Log in' }).waitFor();
    const shownAfter = await page.evaluate(() => performance.now());
    await waitForCodeAhead(page);
    // Compressed sizes, as the browser has recorded them. The page itself names the scripts of the sign-in screen.
    const scripts = await page.evaluate(() => {
      const named = Array.from(document.scripts, ({ src }) => src);
      return performance
        .getEntriesByType('resource')
        .flatMap((entry) =>
          entry instanceof PerformanceResourceTiming && entry.initiatorType === 'script'
            ? [{ isNamed: named.includes(entry.name), size: entry.encodedBodySize }]
            : [],
        );
    });
    const sizeOf = (isNamed: boolean) => {
      const sizes = scripts.filter((script) => script.isNamed === isNamed).map(({ size }) => size);
      return `${(sizes.reduce((sum, size) => sum + size, 0) / 1024).toFixed(0)} KB in ${sizes.length} files`;
    };
    await signInAs(page, seat.service, 'Accountant');
    // Keeps the first screen's own requests out of the count.
    await page.reload();
    await page.waitForLoadState('networkidle');
    const loaded = countLoadedBytes(page);
    await page.getByRole('tab', { name: 'Assistant' }).click();
    // The advice of the day is the last thing that the chat loads.
    await page.getByText('Nimekagua mfumo kwa niaba').waitFor();
    const chat = loaded();
    await page.getByRole('textbox', { name: 'Message' }).fill('asante');
    await page.getByRole('button', { name: 'Send message' }).click();
    await page.getByText('Karibu sana!').waitFor();
    return {
      title: 'First load of the web app, up to the sign-in screen, and of the chat',
      lines: [
        ['JavaScript of the sign-in screen, gzip', `${sizeOf(true)} (aim: at most 250 KB)`],
        ['loaded while the user types the password, on a new device', sizeOf(false)],
        ['sign-in screen drawn after', `${shownAfter.toFixed(0)} ms, on this machine`],
        ['opening the chat loads', `${chat} (aim: below 400 KB of code)`],
        ['loaded up to the first reply in the chat', loaded()],
      ],
    };
  } finally {
    await seat.close();
  }
};

export default bench;
