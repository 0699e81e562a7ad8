import { exportWeb } from '../scripts/exportWeb';
import { APP_FOLDER, openSeat } from '../test/browser/openSeat';
import type { Bench } from './figures';

const bench: Bench = async () => {
  await exportWeb(APP_FOLDER);
  const seat = await openSeat();
  try {
    const page = await seat.openApp();
    await page.getByRole('button', { name: 'Log in' }).waitFor();
    const shownAfter = await page.evaluate(() => performance.now());
    // The sizes on the wire, as the page itself counted them.
    const scripts = await page.evaluate(() =>
      performance
        .getEntriesByType('resource')
        .filter((entry) => entry instanceof PerformanceResourceTiming && entry.initiatorType === 'script')
        .map((entry) => (entry instanceof PerformanceResourceTiming ? entry.encodedBodySize : 0)),
    );
    const total = scripts.reduce((sum, size) => sum + size, 0);
    return {
      title: 'First load of the web app, up to the sign-in screen',
      lines: [
        ['JavaScript, gzip', `${(total / 1024).toFixed(0)} KB in ${scripts.length} files (aim: at most 250 KB)`],
        ['sign-in screen there after', `${shownAfter.toFixed(0)} ms, on this machine`],
      ],
    };
  } finally {
    await seat.close();
  }
};

export default bench;
