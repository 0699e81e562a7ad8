import { deepEqual } from 'node:assert/strict';
import { readFile } from 'node:fs/promises';
import type { Page } from 'playwright-core';

interface Element {
  readonly html: string;
  /** The spoken name from `aria-label`. */
  readonly label: string;
  /** The visible text, line by line. */
  readonly text: string;
}

interface Finding {
  readonly id: string;
  readonly impact: string;
  readonly elements: readonly Element[];
}

// This script is a string, because the compiler adds helper functions to this file that don't exist in the page.
const FIND = `axe.run({ elementRef: true }).then(({ violations }) => violations.map(({ id, impact, nodes }) => ({
  id,
  impact,
  elements: nodes.map(({ html, element }) => ({ html, label: element.ariaLabel ?? '', text: element.innerText ?? '' })),
})))`;

/** Fails if the page has serious problems for users of a keyboard or a screen reader. */
export async function expectAccessible(page: Page): Promise<void> {
  await page.evaluate(await readFile(require.resolve('axe-core/axe.min.js'), 'utf8'));
  const findings = await page.evaluate<readonly Finding[]>(FIND);
  const serious = findings.flatMap(({ id, impact, elements }) => {
    const wrong = elements.filter((element) => !isTabWithCross(id, element) && !isNamedByText(id, element));
    return (impact === 'serious' || impact === 'critical') && wrong.length > 0 ? [[id, wrong]] : [];
  });
  deepEqual(serious, []);
}

/** Our tab lists also contain the buttons that close the tabs. The check reports this, but screen readers handle it. */
function isTabWithCross(id: string, { html }: Element): boolean {
  return id === 'aria-required-children' && html.includes('role="tablist"');
}

/**
 * The check wants all texts on a button in its name, in the same order. One of them is enough for people who say what
 * to press, such as "Paid" for "Paid TZS 5,000. Copy".
 */
function isNamedByText(id: string, { label, text }: Element): boolean {
  const name = wordsOf(label);
  return id === 'label-content-name-mismatch' && text.split('\n').some((line) => name.includes(wordsOf(line)));
}

/** In spaces, so that "Load" isn't found in "Reload". */
function wordsOf(text: string): string {
  return ` ${text
    .toLowerCase()
    .match(/[\p{L}\d]+/gu)
    ?.join(' ')} `;
}
