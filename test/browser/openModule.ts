import type { Page } from 'playwright-core';

/** Opens a module from the menu by its title. This also works while another module is open. */
export async function openModule(page: Page, title: string): Promise<void> {
  const search = page.getByPlaceholder('Search modules by name…');
  if (!(await search.isVisible())) {
    const back = page.getByRole('button', { name: 'Back to module list' });
    if (await back.isVisible()) await back.click();
    else await page.getByRole('tab', { name: 'Menu' }).click();
  }
  await search.fill(title);
  await page.getByRole('button', { name: title, exact: true }).last().click();
}
