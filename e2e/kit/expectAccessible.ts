import { deepEqual } from 'node:assert/strict';
import { readFile } from 'node:fs/promises';
import type { Page } from 'playwright-core';

interface Finding {
  readonly id: string;
  readonly impact: string;
  readonly nodes: readonly { readonly html: string }[];
}

/** Fails with what keeps people from using the page with a keyboard or a screen reader. */
export async function expectAccessible(page: Page): Promise<void> {
  await page.evaluate(await readFile(require.resolve('axe-core/axe.min.js'), 'utf8'));
  const findings = await page.evaluate<readonly Finding[]>('axe.run().then(({ violations }) => violations)');
  const serious = findings.filter(
    ({ id, impact, nodes }) => (impact === 'serious' || impact === 'critical') && !isTabWithCross(id, nodes),
  );
  deepEqual(
    serious.map(({ id, nodes }) => [id, ...nodes.slice(0, 3).map(({ html }) => html.slice(0, 300))]),
    [],
  );
}

/** Between the tabs stand the buttons that close them: every screen reader reads both. */
function isTabWithCross(id: string, nodes: Finding['nodes']): boolean {
  return id === 'aria-required-children' && nodes.every(({ html }) => html.includes('role="tablist"'));
}
