import { utils, write } from '@e965/xlsx';
import type { Page } from 'playwright-core';

import type { Records } from '../review-service/records/records';
import { exportWeb } from '../scripts/exportWeb';
import { APP_FOLDER, openSeat } from '../test/browser/openSeat';
import { signInAs } from '../test/browser/signIn';
import type { Bench } from './figures';
import { median } from './median';
import { SLOWDOWN_FACTORS, slowDown } from './pageTimes';

const READ_LINES = 5_000;
const LINES = 2_000;
const ENTRIES = 5_000;
const RUNS = 3;

/** Repeats after 400 lines, so that many lines have the same amount. */
const amountOf = (index: number) => 1_000 * (1 + ((index * 37) % 400));
const dayOf = (index: number) => new Date(Date.UTC(2026, 0, 1 + (index % 90)));

/** Users repeat the reconciliation again and again while they correct the books. */
const bench: Bench = async () => {
  const reading = await timeReading();
  await exportWeb(APP_FOLDER);
  const seat = await openSeat();
  try {
    const number = fillBooks(seat.service.live.records);
    const page = await seat.openApp({ size: 'desktop' });
    await signInAs(page, seat.service, 'Accountant');
    await page.getByRole('menuitem', { name: 'Assistant' }).click();
    await handOver(page, number);
    const processor = await page.context().newCDPSession(page);
    const figures: string[] = [];
    for (const rate of SLOWDOWN_FACTORS) {
      await slowDown(processor, rate);
      const times: number[] = [];
      for (let run = 0; run < RUNS; run += 1) times.push(await runAgain(page));
      figures.push(median(times).toFixed(0));
    }
    return {
      title: `Reconciliation of ${LINES} statement lines with ${ENTRIES} entries in the books, at normal speed / on a processor slowed six times`,
      lines: [
        ['from "Linganisha tena" to the report, ms', figures.join(' / ')],
        [`reading and checking a statement of ${READ_LINES} lines, ms`, reading],
      ],
    };
  } finally {
    await seat.close();
  }
};

/**
 * Without debit and credit columns, the direction of each amount has to be worked out from the balances. This takes the
 * longest.
 */
async function timeReading(): Promise<string> {
  const { readBankStatementFromAsset } = await import('@/assistant/reconciliation/statementFile');
  let balance = 500_000_000;
  const rows = Array.from({ length: READ_LINES }, (_, index) => {
    const amount = amountOf(index) * (index % 3 ? -1 : 2);
    balance += amount;
    return [dayOf(Math.floor(index / 56)), `PAYMENT ${index}`, Math.abs(amount), balance];
  });
  const book = utils.book_new(utils.aoa_to_sheet([['Date', 'Details', 'Amount', 'Balance'], ...rows]), 'Quarter');
  const file = new Blob([write(book, { type: 'array', bookType: 'xlsx' })]);
  const times: number[] = [];
  for (let run = 0; run < RUNS; run += 1) {
    const start = performance.now();
    await readBankStatementFromAsset({ uri: '', file });
    times.push(performance.now() - start);
  }
  return median(times).toFixed(0);
}

async function handOver(page: Page, number: string): Promise<void> {
  const rows = Array.from({ length: LINES }, (_, index) => {
    const amount = amountOf(index) + (index % 10 === 0 ? 7 : 0);
    return [dayOf(index), `PAYMENT ${index}`, index % 2 ? amount : '', index % 2 ? '' : amount];
  });
  const book = utils.book_new();
  const head = [[`Account No: ${number}`], ['Date', 'Details', 'Debit', 'Credit']];
  utils.book_append_sheet(book, utils.aoa_to_sheet([...head, ...rows]), 'Quarter');
  const chooser = page.waitForEvent('filechooser');
  await page.getByRole('button', { name: 'Pakia taarifa ya benki' }).click();
  const buffer: Buffer = write(book, { type: 'buffer', bookType: 'xlsx' });
  await (await chooser).setFiles([{ name: 'quarter.xlsx', buffer, mimeType: 'application/octet-stream' }]);
  const purposes = page.getByRole('group', { name: 'Faili zimepakiwa' });
  await purposes.getByRole('button', { name: 'Bank reconciliation' }).click();
  await page.getByText('🏦 Bank reconciliation').waitFor();
}

async function runAgain(page: Page): Promise<number> {
  await page.getByRole('textbox', { name: 'Message' }).fill('Linganisha tena');
  const reports = await page.getByText('🏦 Bank reconciliation').count();
  return page.getByRole('button', { name: 'Send message' }).evaluate(async (button: HTMLElement, before) => {
    const start = performance.now();
    button.click();
    while (
      (document.querySelector('[role=log]')?.textContent?.split('🏦 Bank reconciliation').length ?? 0) - 1 <=
      before
    ) {
      await new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)));
    }
    return performance.now() - start;
  }, reports);
}

/** Fills the books with entries of one bank account, and returns its number. */
function fillBooks({ bankAccounts, bankLines }: Records): string {
  const [account, [like]] = [bankAccounts[0], bankLines];
  if (!account || !like) throw new Error('The books are empty.');
  const others = bankLines.filter(({ account_id }) => account_id !== account.id);
  const entries = Array.from({ length: ENTRIES }, (_, index) => ({
    ...like,
    ...{ id: `entry-${index}`, reference: `entry-${index}`, account_id: account.id, amount: amountOf(index) },
    ...{ date: dayOf(index).toISOString().slice(0, 10), description: `Payment ${index}`, links: {} },
    ...({ category: index % 2 ? 'withdraw' : 'deposit', direction: index % 2 ? 'debit' : 'credit' } as const),
  }));
  bankLines.splice(0, bankLines.length, ...others, ...entries);
  return account.account_number;
}

export default bench;
