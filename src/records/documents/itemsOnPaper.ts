import { figuresIn, moneyPartOf } from './printedFigures';

/** One of several things that a receipt lists, and what it came to. */
export interface BoughtItem {
  readonly name: string;
  readonly total: number;
}

const LEAST_ITEMS = 2;

/** "DIESEL 80.00 L x 3,120 249,600" */
const nameIn = (line: string) => (moneyPartOf(line).match(/\p{L}{3,}/gu) ?? []).join(' ');

/** The things above a receipt's total, where they come to just that; none of a single one. */
export function itemsOnPaper(text: string, total: number): readonly BoughtItem[] {
  const figures = figuresIn(text);
  const end = figures.find(({ amount, role }) => role === 'total' && amount === total)?.line ?? 0;
  const priced = text.split(/[\n\f]/).flatMap((line, at): readonly BoughtItem[] => {
    const amount = figures.findLast((figure) => figure.line === at + 1)?.amount;
    return at + 1 < end && amount !== undefined ? [{ name: nameIn(line), total: amount }] : [];
  });
  const items: BoughtItem[] = [];
  let left = total;
  for (const item of priced.toReversed()) {
    // The head of the paper has figures, too.
    if (left === 0) break;
    left -= item.total;
    items.unshift(item);
  }
  const areNamed = items.every(({ name }) => name !== '');
  return left === 0 && areNamed && items.length >= LEAST_ITEMS ? items : [];
}
