import type { Page } from 'playwright-core';

import type { Records } from '../review-service/records/records';
import { exportWeb } from '../scripts/exportWeb';
import { APP_FOLDER, openSeat } from '../test/browser/openSeat';
import { signInAs } from '../test/browser/signIn';
import type { Bench } from './figures';
import { idOf } from './manyTrucks';
import { median } from './median';
import { SLOWDOWN_FACTORS, slowDown } from './pageTimes';

const UNPAID = 5_000;
const PAYMENTS = 5;

/** After each payment, the assistant searches all unpaid invoices for the next one. */
const bench: Bench = async () => {
  await exportWeb(APP_FOLDER);
  const seat = await openSeat();
  try {
    fillInvoices(seat.service.live.records);
    const page = await seat.openApp({ size: 'desktop' });
    await signInAs(page, seat.service, 'Accountant');
    await page.getByRole('menuitem', { name: 'Assistant' }).click();
    await page.waitForLoadState('networkidle');
    await say(page, 'Lipa invoice zote za Batch Customer kutoka QIM', 'Thibitisha kwa ndio kuanza');
    let position = 1;
    await say(page, 'ndio', `Malipo ${position}/`);
    const processor = await page.context().newCDPSession(page);
    const figures: string[] = [];
    for (const rate of SLOWDOWN_FACTORS) {
      await slowDown(processor, rate);
      const times: number[] = [];
      for (let payment = 0; payment < PAYMENTS; payment += 1) {
        position += 1;
        times.push(await say(page, 'ndio', `Malipo ${position}/`));
      }
      figures.push(median(times).toFixed(0));
    }
    return {
      title: `A batch of payments among ${UNPAID} unpaid invoices, at normal speed / on a processor slowed six times`,
      lines: [['from "ndio" to the next invoice, ms', figures.join(' / ')]],
    };
  } finally {
    await seat.close();
  }
};

async function say(page: Page, words: string, reply: string): Promise<number> {
  await page.getByRole('textbox', { name: 'Message' }).fill(words);
  return page.getByRole('button', { name: 'Send message' }).evaluate(async (button: HTMLElement, text) => {
    const start = performance.now();
    button.click();
    while (!document.querySelector('[role=log]')?.textContent?.includes(text)) {
      await new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)));
    }
    return performance.now() - start;
  }, reply);
}

function fillInvoices({ invoices }: Records): void {
  const [known] = invoices;
  if (!known) return;
  for (let number = 0; number < UNPAID; number += 1) {
    invoices.push({
      ...known,
      id: idOf('bbbb', number),
      invoice_number: `B-${number}`,
      customer_name: number % 200 === 0 ? 'Batch Customer' : known.customer_name,
      status: 'open',
      unpaid_amount: known.total_amount,
      unpaid_amount_usd: known.total_amount_usd,
    });
  }
}

export default bench;
