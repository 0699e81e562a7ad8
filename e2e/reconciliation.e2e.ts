import { deepEqual, equal, match } from 'node:assert/strict';
import { utils, write } from '@e965/xlsx';
import type { Page } from 'playwright-core';

import { changeBook } from '../review-service/records/bankBook';
import { signInAs } from '../test/browser/signIn';
import type { BrowserTest } from './kit/browserTest';
import { expectAccessible } from './kit/expectAccessible';
import { until } from './kit/until';

interface Line {
  readonly day: number;
  readonly text: string;
  /** Negative if the money left the account. */
  readonly amount: number;
}

const FEE = { text: 'LEDGER FEE', amount: -1500 };
const dateOf = (day: number) => `2026-03-${String(day).padStart(2, '0')}`;

/** A daily fee, twice on some days, and a few payments from customers and by the company. */
const MARCH: readonly Line[] = Array.from({ length: 31 }, (_, index) => index + 1).flatMap((day) => [
  { day, ...FEE },
  ...(day % 9 === 0 ? [{ day, ...FEE }] : []),
  ...(day % 10 === 4 ? [{ day, text: 'IB FT FROM KOPA RIDGE MINING TO HARBO', amount: 1_000_000 + day }] : []),
  ...(day === 17 ? [{ day, text: 'CHEQUE 000123 OFFICE RENT', amount: -750_000 }] : []),
]);

const test: BrowserTest = async ({ step, openApp, service }) => {
  const { records } = service.live;
  const account = records.bankAccounts.find(({ account_name: name }) => name === 'Fuel float');
  if (!account) throw new Error('The account is missing.');
  const opening = account.current_balance;
  changeBook(records, (lines) => {
    const others = lines.filter((line) => line.account_id !== account.id || line.date < '2026-02-20');
    const [like] = lines;
    if (!like) throw new Error('The books are empty.');
    // Half of the fees are in the books already, some of them a day late.
    const booked = MARCH.filter(({ day, amount }) => amount === FEE.amount && day % 2 === 0).map((line, index) => {
      const date = dateOf(line.day % 8 === 0 ? line.day + 1 : line.day);
      const names = { id: `fee-${index}`, reference: `fee-${index}`, account_id: account.id };
      const facts = { ...names, date, created_at: `${date}T09:00:00Z`, posted: true, status: 'completed' } as const;
      return { ...like, ...facts, direction: 'debit', category: 'withdraw', amount: 1500, links: {} } as const;
    });
    lines.splice(0, lines.length, ...others, ...booked.map((line) => ({ ...line, description: 'Bank charges' })));
  });
  const inMarch = () =>
    records.bankLines
      .filter(({ account_id: id, date }) => id === account.id && date >= '2026-03-01' && date <= '2026-04-02')
      .map(({ direction, amount }) => (direction === 'debit' ? -amount : amount))
      .sort();
  const onStatement = MARCH.map(({ amount }) => amount).sort();
  const head = ['ZIWA COMMERCIAL BANK', `Account No: ${account.account_number}`, `Opening Balance ${opening}.00`];
  const desktop = await openApp({ size: 'desktop' });

  await step("a month's bank statement is booked once, despite a lost answer and a reload", async () => {
    await signInAs(desktop, service, 'Accountant');
    await desktop.getByRole('menuitem', { name: 'Assistant' }).click();
    const rows = MARCH.map(({ day, text, amount }) => [
      new Date(Date.UTC(2026, 2, day)),
      text,
      Math.max(0, -amount) || '',
      Math.max(0, amount) || '',
    ]);
    const sheet = utils.aoa_to_sheet([...head.map((line) => [line]), ['Date', 'Details', 'Debit', 'Credit'], ...rows]);
    const book = utils.book_new();
    utils.book_append_sheet(book, sheet, 'March');
    const file = { name: 'march.xlsx', buffer: write(book, { type: 'buffer', bookType: 'xlsx' }) as Buffer };
    await handOver(desktop, file);
    await desktop.getByText('🏦 Bank reconciliation — Ziwa Commercial Bank · Fuel float').waitFor();
    let posts = 0;
    service.faults.add({
      ...{ path: '/cash-withdraw', method: 'POST', fault: { kind: 'lost reply' } },
      when: () => ++posts === 5,
    });
    service.faults.add({
      ...{ path: '/cash-withdraw', method: 'GET', fault: { kind: 'status', status: 500 } },
      when: () => posts >= 5,
    });
    await say(desktop, 'Post bank charges', 'hatuna uhakika kama imerekodiwa');
    service.faults.clear();
    await desktop.reload();
    await desktop.getByRole('menuitem', { name: 'Assistant' }).click();
    await say(desktop, 'Ruhusa yangu', 'Nimepokea ruhusa yako');
    await say(desktop, 'Ilinganisha salio', 'Deposits (mapokezi): 3');
    deepEqual(inMarch(), onStatement);
    await handOver(desktop, file);
    await desktop.getByText('Bank charges: 0').last().waitFor();
    const count = service.live.bookings.length;
    await say(desktop, 'Ilinganisha salio', 'Deposits (mapokezi): 0');
    equal(service.live.bookings.length, count);
  });

  await step('two tabs that post the same month at once book it once', async () => {
    changeBook(records, (lines) => {
      const others = lines.filter(({ account_id: id, date }) => id !== account.id || date < '2026-03-01');
      lines.splice(0, lines.length, ...others);
    });
    const tab = await desktop.context().newPage();
    await tab.goto(desktop.url());
    await tab.getByRole('menuitem', { name: 'Assistant' }).click();
    const post = async (page: Page) => {
      const count = await countMessages(page);
      await send(page, 'Ilinganisha salio');
      // Waits for each third of the lines, because all of them may take longer than `until` waits.
      for (const share of [1 / 3, 2 / 3, 1]) await until(() => inMarch().length >= share * onStatement.length);
      await messagesOn(page)
        .nth(count + 1)
        .waitFor();
    };
    await Promise.all([desktop, tab].map(post));
    deepEqual(inMarch(), onStatement);
    await tab.close();
  });

  await step('on a phone, the same statement as a PDF finds the duplicates, and only they are deleted', async () => {
    changeBook(records, (lines) => {
      const [again] = lines.filter(
        ({ account_id: id, amount, date }) => id === account.id && amount === 750_000 && date === dateOf(17),
      );
      if (again) lines.push({ ...again, id: 'again', reference: 'again', created_at: '2026-04-05T09:00:00Z' });
    });
    const paper = await openApp({ size: 'desktop' });
    let balance = opening;
    const rows = MARCH.map(({ day, text, amount }) => {
      balance += amount;
      const [out, into] = [amount < 0 ? money(-amount) : '', amount > 0 ? money(amount) : ''];
      return `<tr><td>${day}/03/2026<td>${text}<td>${out}<td>${into}<td>${money(balance)}</tr>`;
    });
    await paper.setContent(`${head.map((line) => `<p>${line}</p>`).join('')}<table>${rows.join('')}</table>`);
    const phone = await openApp({ colorScheme: 'dark' });
    await signInAs(phone, service, 'Admin');
    await phone.getByRole('tab', { name: 'Zaidi' }).click();
    await phone.getByRole('button', { name: 'Assistant' }).click();
    await handOver(phone, { name: 'march.pdf', buffer: await paper.pdf() });
    await phone.getByText('Mfumo tu (hakuna kwenye benk): 1').waitFor();
    await expectAccessible(phone);
    await say(phone, 'Ruhusa yangu', 'Nimepokea ruhusa yako');
    await say(phone, 'Safisha duplicate', 'Imefutwa: deposits 0, withdraws 1');
    deepEqual(inMarch(), onStatement);
    match(await phone.getByText('Safisha duplicate — ').last().innerText(), /Fuel float/);
  });
};

const money = (amount: number) => amount.toLocaleString('en-US', { minimumFractionDigits: 2 });

async function handOver(page: Page, { name, buffer }: { readonly name: string; readonly buffer: Buffer }) {
  const chooser = page.waitForEvent('filechooser');
  await page.getByRole('button', { name: 'Pakia taarifa ya benki' }).click();
  await (await chooser).setFiles([{ name, buffer, mimeType: 'application/octet-stream' }]);
  const purposes = page.getByRole('group', { name: 'Faili zimepakiwa' });
  await purposes.getByRole('button', { name: 'Bank reconciliation' }).click();
}

/** The copy buttons ("Nakili"). Each message has one. */
const messagesOn = (page: Page) => page.getByRole('button', { name: 'Nakili' });

/** After a reload, the earlier messages appear together. */
async function countMessages(page: Page): Promise<number> {
  await messagesOn(page).first().waitFor();
  return messagesOn(page).count();
}

async function send(page: Page, words: string): Promise<void> {
  await page.getByRole('textbox', { name: 'Message' }).fill(words);
  await page.keyboard.press('Enter');
}

async function say(page: Page, words: string, reply: string): Promise<void> {
  const count = await countMessages(page);
  await send(page, words);
  // An earlier reply may contain the same text, so that we first wait for a new message.
  await messagesOn(page)
    .nth(count + 1)
    .waitFor();
  await page.getByText(reply).last().waitFor();
}

export default test;
