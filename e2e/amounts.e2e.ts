import { equal } from 'node:assert/strict';

import type { BrowserTest } from './kit/browserTest';

const test: BrowserTest = async ({ step, openTestPage }) => {
  const page = await openTestPage('form-fields?section=amounts', { size: 'desktop' });
  const amount = page.getByRole('textbox', { name: 'Amount in shillings' });

  await step('the cursor stays in place when the commas of an amount move', async () => {
    await amount.fill('1234567');
    await amount.press('Home');
    for (const key of ['ArrowRight', 'ArrowRight', '8', '9']) await amount.press(key);
    equal(await amount.inputValue(), '189,234,567');
    for (const key of ['Backspace', 'Backspace', 'Backspace']) await amount.press(key);
    equal(await amount.inputValue(), '234,567');
  });

  for (const [typed, shown] of [
    ['50.000', '50.000'],
    ['2500,50', '2,500,50'],
  ] as const) {
    await step(`"${typed}" is refused, because its last digits could be thousands or decimals`, async () => {
      await amount.fill('');
      await amount.pressSequentially(typed);
      await amount.press('Tab');
      const refused = amount.and(page.locator('[aria-invalid=true]'));
      await refused.waitFor();
      equal(await amount.inputValue(), shown);
      await amount.fill('50,000');
      await refused.waitFor({ state: 'detached' });
    });
  }

  await step('digits can be deleted and added behind the commas of the field', async () => {
    await amount.fill('');
    await amount.pressSequentially('2,500,');
    for (const key of ['Backspace', 'Backspace', '7', '5']) await amount.press(key);
    equal(await amount.inputValue(), '25,075');
  });
};

export default test;
