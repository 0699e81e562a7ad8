import type { Records } from '../review-service/records/records';
import { exportWeb } from '../scripts/exportWeb';
import { APP_FOLDER, openSeat } from '../test/browser/openSeat';
import { signInAs } from '../test/browser/signIn';
import type { Bench } from './figures';
import { LONG_TASK_REPORT_MS, LONGEST_TASK, RECORD_LONG_TASKS, SLOWDOWN_FACTORS, slowDown } from './pageTimes';

const INVOICES = 10_000;

const bench: Bench = async () => {
  await exportWeb(APP_FOLDER);
  const seat = await openSeat();
  try {
    fillInvoices(seat.service.live.records);
    const page = await seat.openApp({ size: 'desktop' });
    await signInAs(page, seat.service, 'Admin');
    await page.getByRole('menuitem', { name: 'Assistant' }).click();
    const processor = await page.context().newCDPSession(page);
    await page.evaluate(RECORD_LONG_TASKS);
    const figures: number[][] = [];
    for (const rate of SLOWDOWN_FACTORS) {
      await page.getByRole('textbox', { name: 'Message' }).fill('Export all invoices Excel');
      await slowDown(processor, rate);
      await page.waitForTimeout(LONG_TASK_REPORT_MS);
      await page.evaluate(LONGEST_TASK);
      const asked = Date.now();
      const file = page.waitForEvent('download');
      await page.getByRole('button', { name: 'Send message' }).click();
      await file;
      const made = Date.now() - asked;
      await page.waitForTimeout(LONG_TASK_REPORT_MS);
      figures.push([made, await page.evaluate<number>(LONGEST_TASK)]);
    }
    const labels = ['from the message to the workbook, ms', 'longest delay of a tap meanwhile, ms (aim: 100)'];
    return {
      title: '10,000 invoices exported from the chat, at normal speed / on a processor slowed six times',
      lines: labels.map((label, index) => [label, figures.map((of) => of[index]?.toFixed(0)).join(' / ')]),
    };
  } finally {
    await seat.close();
  }
};

function fillInvoices({ invoices }: Records): void {
  const known = [...invoices];
  for (let number = invoices.length; number < INVOICES; number += 1) {
    const [invoice] = known.slice(number % known.length);
    if (!invoice) return;
    const id = `0b6f2d9c-eeee-4c3e-9d5e-${String(number).padStart(12, '0')}`;
    invoices.push({ ...invoice, id, invoice_number: `B-${number}` });
  }
}

export default bench;
