import { exportWeb } from '../scripts/exportWeb';
import { APP_FOLDER, openSeat } from '../test/browser/openSeat';
import { signInAs } from '../test/browser/signIn';
import type { Bench } from './figures';

const LINES = 200;
/** Time from each request to its answer. */
const SLOW_MS = 400;

/** The app searches for each invoice number with its own request. */
const bench: Bench = async () => {
  await exportWeb(APP_FOLDER);
  const seat = await openSeat();
  try {
    const { service } = seat;
    const { invoices, customers } = service.live.records;
    const page = await seat.openApp({ size: 'desktop' });
    await signInAs(page, service, 'Accountant');
    await page.getByRole('menuitem', { name: 'Assistant' }).click();
    await page.waitForLoadState('networkidle');
    const held = invoices.slice(0, LINES / 2).map(({ invoice_number }) => invoice_number);
    const missing = Array.from({ length: LINES - held.length }, (_, index) => `CS-${7000 + index}`);
    const lines = [...held, ...missing].map((number) => `${number} 2,500,000`);
    const text = [`Statement ya invoice ${customers[0]?.customer_name}`, ...lines].join('\n');
    service.faults.add({ fault: { kind: 'slow', ms: SLOW_MS } });
    await page.getByRole('textbox', { name: 'Message' }).fill(text);
    const start = Date.now();
    await page.getByRole('button', { name: 'Send message' }).click();
    await page.getByText(`(${LINES})`).waitFor({ timeout: 300_000 });
    const seconds = (Date.now() - start) / 1000;
    return {
      title: `A customer's statement of ${LINES} invoices, on a line that takes ${SLOW_MS} ms for each answer`,
      lines: [['from the press to the report', `${seconds.toFixed(1)} s`]],
    };
  } finally {
    await seat.close();
  }
};

export default bench;
