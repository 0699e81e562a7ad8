/** Waits for what no locator finds, as long as for all else: only what never comes fails. */
export async function until(isSo: () => boolean | Promise<boolean>): Promise<void> {
  const end = performance.now() + 180_000;
  while (!(await isSo())) {
    if (performance.now() > end) throw new Error(`It never came: ${isSo}`);
    await new Promise((resolve) => setTimeout(resolve, 50));
  }
}
