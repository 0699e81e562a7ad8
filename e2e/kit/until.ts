/** Waits for a condition that no locator can check, with the same time limit as all other waits. */
export async function until(isSo: () => boolean | Promise<boolean>): Promise<void> {
  const end = performance.now() + 180_000;
  while (!(await isSo())) {
    if (performance.now() > end) throw new Error(`It never came: ${isSo}`);
    await new Promise((resolve) => setTimeout(resolve, 50));
  }
}
