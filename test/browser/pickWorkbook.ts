/*
 * Builds a salary workbook in memory and hands it to the page's file chooser, so that no file has
 * to exist on disk.
 */
import { utils, write } from '@e965/xlsx';
import type { Page } from 'playwright-core';

export type SalaryLine = readonly [employee: string, truck: string, salary: number];

/** Chooses a salary workbook in the button's file dialog. Returns the time of the choice. */
export async function pickWorkbook(page: Page, button: string, lines: readonly SalaryLine[]): Promise<number> {
  const book = utils.book_new();
  utils.book_append_sheet(
    book,
    utils.aoa_to_sheet([['Employee', 'Truck', 'Salary'], ...lines.map((line) => [...line])]),
  );
  const data: ArrayBuffer = write(book, { type: 'array', bookType: 'xlsx' });
  // The wait has to start before the click, because the event could otherwise pass unnoticed.
  const [chooser] = await Promise.all([
    page.waitForEvent('filechooser'),
    page.getByRole('button', { name: button, exact: true }).click(),
  ]);
  const mimeType = 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet';
  // Read before the file is handed over, so the page can't have received it any earlier.
  const chosenAt = Date.now();
  await chooser.setFiles({ name: 'salaries.xlsx', mimeType, buffer: Buffer.from(data) });
  return chosenAt;
}
