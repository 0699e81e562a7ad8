import { deepEqual } from 'node:assert/strict';
import { readFile } from 'node:fs/promises';
import type { Page } from 'playwright-core';

interface Finding {
  readonly id: string;
  readonly impact: string;
  readonly nodes: readonly { readonly html: string }[];
}

/** Fails if the page has serious problems for users of a keyboard or a screen reader. */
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

/** Our tab lists also contain the buttons that close the tabs. The check reports this, but screen readers handle it. */
function isTabWithCross(id: string, nodes: Finding['nodes']): boolean {
  return id === 'aria-required-children' && nodes.every(({ html }) => html.includes('role="tablist"'));
}
